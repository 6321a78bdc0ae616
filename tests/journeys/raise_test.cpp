/*
 * Plays the hero pages by tapping, as a player would: heroes are fed, given stars and awakened,
 * and equipment is worn, strengthened and sold. HeroPage adds to the world ways to find a hero in
 * the scrolling list and to ask the server for a value. The start scripts leave heroes and pieces
 * in Lua globals, and later lines fetch their guids by these names. The usual path is a tap, a
 * wait for a window or for a change in the client's data, and then a look at the client, the
 * server or both.
 */
#include <gtest/gtest.h>

#include "data/hero/server_hero_data.h"
#include "data/item/server_bag_data.h"
#include "data/server_data.h"
#include "data/team/server_team_data.h"
#include "support/world.h"
#include "toolkit/button.h"
#include "toolkit/list.h"
#include "ui/ui_manager.h"
#include "widgets/equip_item.h"
#include "widgets/hero_heads.h"

namespace Orvane {
namespace {

/// The hero page, played.
struct HeroPage : World {
    using World::World;
    static const ServerHeroData& Roster() { return ServerData<ServerHeroData>(); }
    static const ServerBagData& Bag() { return ServerData<ServerBagData>(); }
    // False if the city, the button or the window doesn't come. The comma only serves to wait 1.2
    // seconds for the open page and still yield true.
    bool Open() {
        if (!EnterCity(*this)) return false;
        player.Wait(1);
        return Tap("HeroButton") && WaitForObject("HeroDevelopWindow") && (player.Wait(1.2f), true);
    }
    // Has the server work out a Lua expression, which may use the globals of the start script. The
    // result must begin with a number: std::stoll throws on "nil".
    int64_t Guid(const std::string& line) { return std::stoll(server.Run("return " + line)); }
    // Takes the commas out of a shown amount, so that "12,500" becomes 12500; std::stoll would
    // stop at the first comma.
    static int64_t Amount(std::string text) {
        std::erase(text, ',');
        return std::stoll(text);
    }
    // Hands back the server's text as it is, so "nil" and "true" can be compared as well as
    // numbers.
    std::string Number(const std::string& line) { return server.Run("return " + line); }
    // Looks through the hero list for this guid and taps the hero's head. False if there is no
    // such list or the hero isn't in it.
    bool TapHero(int64_t guid) {
        auto* list = dynamic_cast<List*>(Player::Find("HeroBagCompone/HeroList"));
        for (int index = 0; list && index < list->ItemCount(); ++index) {
            // An item that isn't on view has no child, which shows as a negative index. It must be
            // scrolled in before its head can be asked for its hero.
            if (list->ItemIndexToChildIndex(index) < 0) list->ScrollToView(index);
            auto* head = dynamic_cast<HeroDevelopHead*>(list->GetChildAt(list->ItemIndexToChildIndex(index)));
            if (!head || head->Hero()->GetGUID() != guid) continue;
            // Scrolling may give the item another child, so the index is worked out again for the
            // tap and the head found above is not reused.
            list->ScrollToView(index);
            return player.Tap(list->GetChildAt(list->ItemIndexToChildIndex(index)));
        }
        return false;
    }
    // Belongs at the end of a test, as it sees only what has been logged until then. Each line
    // becomes a failure of its own.
    void EndWithoutLogLines() {
        for (const std::string& line : log.lines) ADD_FAILURE() << line;
    }
};

/// Sylva grows by a rare teacher and by Brom, who keeps what he wears in the bag. Then she gets another star.
TEST(Journey, Raise) {
    // The numbers for newHero are kind, stars and level. Brom stands in the sixth place of the
    // first team and wears a free helmet; the link is written on both sides, in his worn and in
    // the piece's equip_hero_guid. The names are globals on purpose, because the test asks for
    // them later.
    HeroPage page(R"(
        veteran('mira')
        role = roleOf('mira')
        sylva, brom, teacher = newHero(role, 5010, 3, 5), newHero(role, 3010, 3, 10), newHero(role, 3910, 3, 1)
        supper = newHero(role, 3930, 3, 10)
        role.teams[1].heroes[6] = brom.guid
        for _, piece in pairs(role.equips) do
            if mainRow(piece).equiptype == 1 and mainRow(piece).equippart == 1 and piece.equip_hero_guid == 0 and not helmet then helmet = piece end
        end
        brom.worn[11], helmet.equip_hero_guid = helmet.guid, brom.guid)");
    Player& player = page.player;
    int64_t sylva = page.Guid("sylva.guid"), brom = page.Guid("brom.guid"), teacher = page.Guid("teacher.guid"),
            helmet = page.Guid("helmet.guid");
    ASSERT_TRUE(page.Open());
    player.Picture("raise-1-hero");
    // The first hero tapped is the one to be trained. Once the page for training is open, the same
    // kind of tap chooses those to be eaten.
    ASSERT_TRUE(page.TapHero(sylva));
    page.Tap("DevelopButton");
    player.Wait(0.3f);
    ASSERT_TRUE(page.TapHero(brom));
    ASSERT_TRUE(page.TapHero(teacher));
    ASSERT_TRUE(page.TapHero(page.Guid("supper.guid")));
    player.Wait(0.2f);
    player.Picture("raise-2-train");
    // Gold and price are read before the button is pressed, as they are needed for the sum at the
    // end.
    int64_t gold = page.Bag().GetItemCount(15000000);
    const int64_t feeding = page.Amount(Player::Find("levelCost")->Text());
    page.Tap("heroLvUpButton");
    ASSERT_TRUE(page.WaitForObject("HeroEquiReplaceWindow"));
    player.Wait(0.4f);
    player.Picture("raise-2-rare");
    // The same window asks two things in turn. Here "destroy" agrees to the rare heroes being
    // eaten; only the next question is about the equipment, and "uninstall" there keeps the
    // helmet.
    page.Tap("HeroEquiReplaceWindow/destroy");
    player.Wait(0.4f);
    ASSERT_TRUE(page.WaitForObject("HeroEquiReplaceWindow/uninstall"));
    player.Picture("raise-2-equipped");
    const int64_t keeping = page.Amount(page.TextOf("MoneyNum"));
    page.Tap("HeroEquiReplaceWindow/uninstall");
    // Brom's disappearance is the sign that the answer has been applied, so the checks on the
    // others come after it.
    ASSERT_TRUE(page.WaitFor([&] { return !page.Roster().GetNormalHero(brom); }));
    EXPECT_FALSE(page.Roster().GetNormalHero(teacher));
    EXPECT_GT(page.Roster().GetNormalHero(sylva)->GetLevel(), 5);
    // Lua counts from 1 and C++ from 0: heroes[5] here is heroes[6] in the script.
    EXPECT_EQ(ServerData<ServerTeamData>().GetTeamInfoByTag(Orvane::TeamTag::One)->heroes[5], 0) << "he has left his team";
    EXPECT_EQ(page.Number("role.teams[1].heroes[6]"), "0");
    ASSERT_TRUE(page.Bag().GetEquip(helmet));
    EXPECT_EQ(page.Bag().GetEquip(helmet)->equippedHero, 0);
    // The global brom still holds his table after the role has lost him, so his guid can still be
    // read.
    EXPECT_EQ(page.Number("tostring(role.heroes[brom.guid])"), "nil");
    EXPECT_EQ(page.Number("role.equips[helmet.guid].equip_hero_guid"), "0");
    // Training and keeping the equipment are paid separately. With 1000 gold, 300 for the one and
    // 50 for the other, 650 must be left.
    ASSERT_TRUE(page.WaitFor([&] { return page.Bag().GetItemCount(15000000) == gold - feeding - keeping; })) << "both are paid";
    player.Wait(1);
    player.Picture("raise-2-light");
    ASSERT_TRUE(page.WaitForObject("GradePromotion"));
    player.Wait(1.5f);
    player.Picture("raise-2-result");
    player.TapAt({640, 640});
    ASSERT_TRUE(Player::Find("SkillUpgrading")) << "the teacher has taught something";
    player.Wait(0.5f);
    player.Picture("raise-2-skill");
    while (Player::Find("SkillUpgrading")) player.TapAt({640, 640});

    // At the limit of its stars it needs three others of three stars. One is too few; then the list is scrolled away.
    page.server.Run(R"(push(role, function()
        sylva.level = tables.HeroData.heroStarlist[3].lvLimit
        others = {}
        for i = 1, 3 do others[i] = newHero(role, 3020, 3, 1) end
        for i = 1, 30 do newHero(role, 4010, 3, 12) end
    end) resend('mira'))");
    // The script changed only the server's tables. The client learns of the level and the new
    // heroes through resend, and the pages are of no use before that.
    ASSERT_TRUE(page.WaitFor([&] { return page.Roster().GetNormalHero(sylva)->GetLevel() > 10; }));
    player.Wait(0.2f);
    player.Press(Key::Escape);
    ASSERT_TRUE(Player::Find("HeroSummary")) << "back among all heroes";
    player.Wait(0.3f);
    // The same button as before, but as she is at the limit of her stars the page now shows what a
    // star costs.
    page.Tap("DevelopButton");
    player.Wait(0.5f);
    ASSERT_TRUE(Player::Find("starCost"));
    ASSERT_TRUE(page.TapHero(page.Guid("others[1].guid")));
    page.Tap("heroStarUpButton");
    ASSERT_TRUE(page.WaitForObject("WarningText"));
    player.Picture("raise-3-refused");
    // The refusal must leave her stars as they are. The one hero chosen stays chosen, which is why
    // only the second and third are tapped next.
    EXPECT_EQ(page.Roster().GetNormalHero(sylva)->GetStar(), 3);
    for (int other : {2, 3}) ASSERT_TRUE(page.TapHero(page.Guid("others[" + std::to_string(other) + "].guid")));
    auto* list = dynamic_cast<List*>(Player::Find("HeroList"));
    // The thirty heroes added above make the list long enough to scroll. With the end of it on
    // view, the choice has to hold without the heads that were tapped.
    list->ScrollToView(list->ItemCount() - 1);
    player.Wait(0.2f);
    player.Picture("raise-3-star");
    page.Tap("heroStarUpButton");
    ASSERT_TRUE(page.WaitForObject("GradePromotion"));
    player.Wait(1.5f);
    player.Picture("raise-3-result");
    EXPECT_EQ(page.Roster().GetNormalHero(sylva)->GetStar(), 4);
    EXPECT_EQ(page.Number("sylva.star_level"), "4");
    // The back key closes the result only; the page beneath has to stay.
    player.Press(Key::Escape);
    EXPECT_FALSE(Player::Find("GradePromotion"));
    EXPECT_TRUE(Player::Find("HeroDevelopWindow"));
    player.Wait(0.3f);
    player.Picture("raise-3-after");

    // At the highest level nobody is eaten for nothing, and for a skill only if the player is sure.
    page.server.Run(R"(push(role, function()
        sylva.level = tables.HeroData.heroStarlist[4].lvLimit
        other = newHero(role, 3910, 1, 1)
    end) resend('mira'))");
    ASSERT_TRUE(page.WaitFor([&] { return page.Roster().GetNormalHero(page.Guid("other.guid")) != nullptr; }));
    page.Tap("btnUpgradePage");
    player.Wait(2.5f);
    // The expression makes a new hero each time it is run, so it is asked once and the guid kept.
    int64_t nessa = page.Guid("newHero(role, 4010, 1, 1).guid");
    page.server.Run("resend('mira')");
    ASSERT_TRUE(page.WaitFor([&] { return page.Roster().GetNormalHero(nessa) != nullptr; }));
    player.Wait(0.2f);
    // Nessa alone brings nothing at this level, so a short notice is expected and no question.
    ASSERT_TRUE(page.TapHero(nessa));
    page.Tap("heroLvUpButton");
    ASSERT_TRUE(page.WaitForObject("WarningText"));
    EXPECT_FALSE(Player::Find("WarningWindow"));
    ASSERT_TRUE(page.TapHero(page.Guid("other.guid")));
    page.Tap("heroLvUpButton");
    player.Wait(0.2f);
    EXPECT_FALSE(Player::Find("WarningWindow")) << "not even beside somebody useful";
    // A second tap takes Nessa out of the choice again. Only the other hero is left, who can teach
    // a skill, and now the question comes.
    ASSERT_TRUE(page.TapHero(nessa));
    page.Tap("heroLvUpButton");
    ASSERT_TRUE(page.WaitForObject("WarningWindow"));
    player.Wait(2.5f);
    // Whoever agrees after all was told anew has agreed to nothing.
    ASSERT_TRUE(page.Until(MessageDefine::Synchronization_UI, [&] { page.server.Run("resend('mira')"); }));
    player.Wait(0.5f);
    page.Tap("WarningWindow/selectButton");
    page.Tap("WarningWindow/OKButton2");
    player.Wait(0.5f);
    EXPECT_FALSE(Player::Find("HeroEquiReplaceWindow") || Player::Find("PopWarningWindow")) << "the server had to refuse it";
    // Has to be tapped again because the choice was lost; the question then starts from the
    // beginning, with its box empty.
    ASSERT_TRUE(page.TapHero(page.Guid("other.guid")));
    page.Tap("heroLvUpButton");
    ASSERT_TRUE(page.WaitForObject("WarningWindow"));
    player.Wait(0.5f);
    player.Picture("raise-4-sure");
    // Without the tick the button must not go on, and the window stays open for the second try.
    page.Tap("WarningWindow/OKButton2");
    EXPECT_TRUE(Player::Find("WarningWindow")) << "the box isn't ticked";
    player.Wait(0.2f);
    page.Tap("WarningWindow/selectButton");
    page.Tap("WarningWindow/OKButton2");
    ASSERT_TRUE(page.WaitForObject("HeroEquiReplaceWindow"));
    // Closing the next question ends the whole attempt, so both heroes must still be there.
    page.Tap("HeroEquiReplaceWindow/btnClose");
    player.Wait(0.2f);
    EXPECT_TRUE(page.Roster().GetNormalHero(nessa));
    EXPECT_TRUE(page.Roster().GetNormalHero(page.Guid("other.guid")));
    page.EndWithoutLogLines();
}

/// The last material of a stage is made, the prompt goes by the back key, and the sixth stage changes the hero.
TEST(Journey, Awaken) {
    // Four stages are done, so the fifth is next and the sixth follows. The material is first
    // cleared and then given once, so the bag holds exactly 1 whatever the veteran started with.
    HeroPage page(R"(
        veteran('mira')
        role = roleOf('mira')
        sylva = newHero(role, 5010, 6, 20)
        for part = 1, 4 do sylva.awakeTimes, sylva.awakeList[part] = part, { propertytype = 1, addtype = 1, value = 4 } end
        role.items[42000013] = nil
        give('mira', 42000013, 1))");
    Player& player = page.player;
    int64_t sylva = page.Guid("sylva.guid");
    ASSERT_TRUE(page.Open());
    ASSERT_TRUE(page.TapHero(sylva));
    page.Tap("DetailedButton");
    player.Wait(0.4f);
    player.Picture("awaken-1-details");
    page.Tap("AwakenButton");
    player.Wait(0.4f);
    player.Picture("awaken-1-page");
    page.Tap("FashionBtn");
    ASSERT_TRUE(page.WaitForObject("AwakeFashionShowWindow"));
    player.Wait(0.5f);
    player.Picture("awaken-2-forms");
    page.Tap("AwakeFashionShowWindow/Close");
    player.Wait(0.3f);

    // Something is short.
    page.Tap("AwakeBtn");
    ASSERT_TRUE(page.WaitForObject("WarningText"));
    player.Wait(2);
    // The first material in the list is the one that is short; a tap on it opens the window where
    // it can be made.
    player.Tap(dynamic_cast<List*>(Player::Find("awakeMaterialList"))->GetChildAt(0));
    ASSERT_TRUE(page.WaitForObject("SynthesisWindow"));
    player.Wait(0.4f);
    player.Picture("awaken-3-synthesis");
    // The stage needs 6 and the bag holds 1, so the window offers 5. Made in one go, they bring
    // the bag to 6, as the wait below checks.
    EXPECT_EQ(page.TextOf("synthesisNum"), "5") << "as many as are missing";
    // Read before the materials are made, so the comparison at the end covers their price too.
    int64_t gold = page.Bag().GetItemCount(15000000);
    page.Tap("SynthesisButton");
    ASSERT_TRUE(page.WaitFor([&] { return page.Bag().GetItemCount(42000013) == 6; }));
    // Five pieces at five each take 25 of the 200 in the bag.
    EXPECT_EQ(page.Bag().GetItemCount(42000012), 200 - 25);
    page.Tap("SynthesisWindow/closeButton");
    player.Wait(0.3f);
    // Two taps with no wait between them must awaken her only once. The fifth stage checked below
    // would otherwise be passed.
    for (int hurried : {1, 2}) player.Tap("AwakeBtn"), (void)hurried;
    ASSERT_TRUE(page.WaitForObject("AwakePromptShowWindow"));
    player.Press(Key::Escape);
    EXPECT_TRUE(Player::Find("AwakePromptShowWindow")) << "it stays for a moment";
    player.Wait(1.2f);
    player.Picture("awaken-4-prompt");
    // The same key that did nothing right after the window opened has to close it after the wait.
    player.Press(Key::Escape);
    ASSERT_TRUE(page.WaitFor([] { return !Player::Find("AwakePromptShowWindow"); }));
    EXPECT_EQ(page.Number("sylva.awakeTimes"), "5");

    page.server.Run("give('mira', 42000013, 20)");
    // At least 20, since the fifth stage may have left some over.
    ASSERT_TRUE(page.WaitFor([&] { return page.Bag().GetItemCount(42000013) >= 20; }));
    player.Wait(0.3f);
    page.Tap("AwakeBtn");
    ASSERT_TRUE(page.WaitForObject("AwakeShowWindow"));
    player.Wait(1.5f);
    player.Picture("awaken-5-result");
    // She keeps her guid while her kind changes from 5010 to 5011, so the old guid still finds
    // her.
    Ref<NormalHero> hero = page.Roster().GetNormalHero(sylva);
    ASSERT_TRUE(hero);
    EXPECT_EQ(hero->GetConfigId(), 5011);
    EXPECT_TRUE(hero->IsAwake());
    EXPECT_EQ(page.Number("sylva.config_id"), "5011");
    EXPECT_EQ(page.Number("tostring(role.fashions[43005011])"), "true");
    EXPECT_LT(page.Bag().GetItemCount(15000000), gold);
    // Compares the count in the client's bag with the server's, as text.
    EXPECT_EQ(std::to_string(page.Bag().GetItemCount(42000013)), page.Number("role.items[42000013]"));
    page.Tap("AwakeShowWindow/Btn");
    player.Wait(0.5f);
    player.Picture("awaken-6-done");
    page.EndWithoutLogLines();
}

/// The answer comes when the player has turned to another hero: what it tells is of the one who was trained, or awakened.
TEST(Journey, AHeroIsRaisedLate) {
    // Sylva has five stages behind her, so her next awakening changes her form. The two handlers
    // are wrapped: a request is only stored in late, and the usual handler runs when the test
    // calls late(). As usual is local to the loop, each wrapper keeps its own.
    HeroPage page(R"(
        veteran('mira')
        role = roleOf('mira')
        sylva, other, waits = newHero(role, 5010, 6, 18), newHero(role, 5010, 6, 17), newHero(role, 5010, 3, 4)
        for part = 1, 5 do sylva.awakeTimes, sylva.awakeList[part] = part, { propertytype = 1, addtype = 1, value = 4 } end
        food, more = newHero(role, 3020, 1, 1), newHero(role, 3020, 1, 1)
        for _, name in ipairs({ 'CGHeroAwake', 'CGHeroLevelUp' }) do
            local usual = on['GameMessage_' .. name]
            on['GameMessage_' .. name] = function(player, request) late = function() usual(player, request) end end
        end)");
    ASSERT_TRUE(page.Open());
    // Presses the button and waits until the server holds the request back. A failed ASSERT in
    // here leaves only this lambda; the test itself goes on.
    auto ask = [&](const char* button) {
        page.Tap(button);
        ASSERT_TRUE(page.WaitFor([&] { return page.Number("tostring(late ~= nil)") == "true"; }));
        page.server.Run("give('mira', 15000000, 1)");  // which frees the screen
        page.player.Wait(0.5f);
    };
    // Goes from the list of heroes to the training page and chooses whom to eat, but presses
    // nothing yet.
    auto train = [&](const char* hero, const char* with) {
        ASSERT_TRUE(page.TapHero(page.Guid(hero)));
        page.Tap("DevelopButton");
        page.player.Wait(0.5f);
        ASSERT_TRUE(page.TapHero(page.Guid(with)));
        page.player.Wait(0.3f);
    };
    train("sylva.guid", "food.guid");
    ask("heroLvUpButton");
    // Sylva's training is still unanswered when the player goes back and prepares another hero
    // with other food.
    page.player.Press(Key::Escape);
    page.player.Wait(0.5f);
    train("waits.guid", "more.guid");
    // Taps the middle of the button through its place on the screen. Were this tap to send a
    // second request, it would take the first one's place in late, and the hero in more would be
    // eaten, which the check below would notice.
    Object* button = Player::Find("heroLvUpButton");
    page.player.TapAt(button->LocalToRoot(Vec2{button->Width() / 2, button->Height() / 2}));
    // Emptied afterwards, because ask() takes a late that isn't nil as the sign of a new request.
    page.server.Run("late() late = nil");
    page.player.Wait(3);
    EXPECT_FALSE(Player::Find("GradePromotion")) << "this one hasn't trained yet";
    EXPECT_TRUE(page.Roster().GetNormalHero(page.Guid("more.guid")));

    page.player.Press(Key::Escape);
    page.player.Wait(0.5f);
    ASSERT_TRUE(page.TapHero(page.Guid("sylva.guid")));
    page.Tap("DetailedButton");
    page.player.Wait(0.4f);
    page.Tap("AwakenButton");
    page.player.Wait(0.4f);
    ask("AwakeBtn");
    // Turns to another hero of the same kind before the answer. The window must come nevertheless,
    // as it belongs to Sylva, who was awakened.
    ASSERT_TRUE(page.TapHero(page.Guid("other.guid")));
    page.server.Run("late()");
    EXPECT_TRUE(page.WaitForObject("AwakeShowWindow")) << "she has her new form";
    page.EndWithoutLogLines();
}

/// Pieces combine once; equipment is worn, replaced, strengthened and sold, and an answer comes while the page is away.
TEST(Journey, Gear) {
    // Removes the hero pieces of every kind in the table and gives back just needNum of the first,
    // enough for one hero and no more.
    HeroPage page(R"(
        veteran('mira')
        role = roleOf('mira')
        for _, row in ipairs(tables.HeroData.heroPiecelist.rows) do role.items[row.id] = nil end
        piece = tables.HeroData.heroPiecelist.rows[1]
        give('mira', piece.id, piece.needNum))");
    Player& player = page.player;
    ASSERT_TRUE(page.Open());
    page.Tap("SwitchButton");
    player.Wait(0.4f);
    player.Picture("gear-1-pieces");
    // Counted before combining, since exactly one hero more is expected in spite of the second
    // tap.
    size_t heroes = page.Roster().GetNormalHeroList().size();
    page.Tap("BtnSynthesis");
    player.TapAt({1051, 634});  // too late
    ASSERT_TRUE(page.WaitForObject("SuccessfulSynthesis"));
    player.Wait(1);
    player.Picture("gear-1-combined");
    EXPECT_EQ(page.Roster().GetNormalHeroList().size(), heroes + 1);
    player.TapAt({640, 640});
    player.Wait(0.3f);
    EXPECT_TRUE(Player::Find("HeroBagCompone")) << "back among the heroes";

    page.Tap("quickOpen");
    player.Wait(0.2f);
    player.Picture("gear-1-more");
    page.Tap("EquipmentButton2");
    player.Wait(0.3f);
    player.Picture("gear-2-suits");
    page.Tap("EquipmentColumn0");
    player.Wait(0.2f);
    player.Picture("gear-2-helmets");
    // Every third child lies on the upper shelf: place 0 is child 0, place 1 is child 3.
    auto piece = [](int place) {
        return dynamic_cast<List*>(Player::Find("equipBag/equipList"))->GetChildAt(3 * place);
    };  // on the upper shelf
    // Asks the slot on the page and not the bag, so it also shows whether the page has followed.
    // Null while the slot is empty.
    auto worn = [] { return dynamic_cast<EquipItem*>(Player::Find("EquipmentColumn0"))->Equip(); };
    player.Tap(piece(1));
    ASSERT_TRUE(page.WaitForObject("EquipTipWindow"));
    page.Tap("EquipTipWindow/puton");
    ASSERT_TRUE(page.WaitFor([&] { return worn() != nullptr; }));
    player.Wait(2);
    // Kept to tell when the second helmet has taken the place of the first.
    int64_t first = worn()->guid;
    player.Tap(piece(0));
    ASSERT_TRUE(page.WaitForObject("EquipTipWindow"));
    player.Wait(0.4f);
    player.Picture("gear-3-replace");
    page.Tap("EquipTipWindow/change");
    ASSERT_TRUE(page.WaitFor([&] { return worn()->guid != first; }));
    player.Wait(0.3f);
    player.Picture("gear-3-worn");
    player.Wait(2);

    // It grows by two others; the player is back on the hero's page when the answer comes.
    int64_t helmet = worn()->guid;
    // Growth may show as experience or as a new level, so a change in either counts as the answer.
    int exp = page.Bag().GetEquip(helmet)->exp, level = page.Bag().GetEquip(helmet)->level;
    // The starting point for two later checks: two pieces are eaten, which leaves pieces - 2, and
    // three are sold, which leaves pieces - 5.
    size_t pieces = page.Bag().EquipCount();
    page.Tap("EquipmentColumn0");
    ASSERT_TRUE(page.WaitForObject("EquipTipWindow"));
    player.Wait(0.3f);
    page.Tap("EquipTipWindow/upgrade");
    ASSERT_TRUE(page.WaitForObject("EquipmentStrengthenWindow"));
    player.Wait(1);
    auto* food = dynamic_cast<List*>(Player::Find("equiBag/equipList2"));
    for (int last : {1, 2}) {
        // With the end of the list on view, the last children are its last items. With 12
        // children, the two rounds tap 11 and 10.
        food->ScrollToView(food->ItemCount() - 1);
        player.Tap(food->GetChildAt(food->ChildCount() - last));
    }
    player.Wait(0.2f);
    player.Picture("gear-4-strengthen");
    page.Tap("btnStart");
    // Leaves with no wait after the button, so that the answer comes while the page for
    // strengthening is away.
    UIManager::Instance()->OpenBackWindowPage();
    ASSERT_TRUE(page.WaitFor([&] { return page.Bag().GetEquip(helmet)->exp != exp || page.Bag().GetEquip(helmet)->level != level; }));
    EXPECT_EQ(page.Bag().EquipCount(), pieces - 2);
    player.Wait(1);
    ASSERT_TRUE(Player::Find("EquipmentColumn0"));
    // The slot on the page must show the level that the server has, although the page wasn't there
    // when it changed.
    EXPECT_EQ(worn()->level, std::stoi(page.Number("role.equips[" + std::to_string(helmet) + "].level")));
    player.Picture("gear-4-back");

    // Ten ingots bring it further, and this time the player watches.
    page.Tap("EquipmentColumn0");
    ASSERT_TRUE(page.WaitForObject("EquipTipWindow/upgrade"));
    player.Wait(0.3f);
    page.Tap("EquipTipWindow/upgrade");
    ASSERT_TRUE(page.WaitForObject("EquipmentStrengthenWindow"));
    player.Wait(1);
    // The window was opened anew, so its list is looked up again and the earlier pointer dropped.
    food = dynamic_cast<List*>(Player::Find("equiBag/equipList2"));
    // Items 20 to 29 are the ten ingots. Each is scrolled into view first, and its child worked
    // out afterwards, since the children move as the list scrolls.
    for (int place = 20; place < 30; ++place) {
        food->ScrollToView(place);
        player.Tap(food->GetChildAt(food->ItemIndexToChildIndex(place)));
    }
    player.Picture("gear-4-ingots");
    // Read again, because the first strengthening may already have raised it.
    level = page.Bag().GetEquip(helmet)->level;
    page.Tap("btnStart");
    ASSERT_TRUE(page.WaitFor([&] { return page.Bag().GetEquip(helmet)->level > level; }));
    player.Wait(0.7f);
    player.Picture("gear-4-growing");
    // The data is ahead of the picture. The growing is over when the shown level has caught up and
    // the chosen materials are back at none.
    ASSERT_TRUE(page.WaitFor([&] {
        return page.TextOf("CurrentValue") == std::to_string(page.Bag().GetEquip(helmet)->level) && page.TextOf("count") == "0/10";
    }));
    player.Wait(1.5f);
    player.Picture("gear-4-grown");
    page.Tap("btnReturn");
    player.Wait(1);

    page.Tap("SellButton");
    player.Wait(0.3f);
    auto* sale = dynamic_cast<List*>(Player::Find("sellBag/equipList"));
    for (int place : {0, 1, 2}) player.Tap(sale->GetChildAt(place));
    player.Wait(0.3f);
    player.Picture("gear-5-sale");
    // The price is read when the three pieces are chosen and before the sale, while the page still
    // shows it.
    int64_t gold = page.Bag().GetItemCount(15000000), price = page.Amount(Player::Find("rewardCoin")->Text());
    page.Tap("confirmButton");
    player.Wait(0.4f);
    // The question comes only if there is something rare among the chosen pieces, so the test goes
    // on with or without it.
    if (Player::Find("WarningWindow")) {
        player.Picture("gear-5-rare");
        page.Tap("WarningWindow/OKButton2");
    }
    ASSERT_TRUE(page.WaitFor([&] { return page.Bag().EquipCount() == pieces - 5; }));
    // Exactly the price shown must have been added.
    ASSERT_TRUE(page.WaitFor([&] { return page.Bag().GetItemCount(15000000) == gold + price; }));
    player.Wait(1.5f);
    player.Picture("gear-5-sold");
    player.Wait(3);
    // The back key takes one step at a time: out of the sale, then to the heroes, then out of the
    // window.
    player.Press(Key::Escape);
    player.Wait(0.2f);
    EXPECT_TRUE(Player::Find("equipPage")) << "the back key ends the sale first";
    // Puts a notice on the screen just before the key is pressed again; the key has to reach the
    // page beneath it.
    UIManager::Instance()->ShowPopWarningByIndex("HERO_LOCK");
    player.Wait(0.1f);
    player.Press(Key::Escape);
    player.Wait(0.2f);
    EXPECT_TRUE(Player::Find("HeroSummary")) << "a notice doesn't hold the back key";
    player.Press(Key::Escape);
    EXPECT_TRUE(page.WaitFor([] { return !Player::Find("HeroDevelopWindow"); }));
    page.EndWithoutLogLines();
}

/// The same in the other languages, for people to look at.
TEST(Journey, RaiseInOtherLanguages) {
    // Each language gets a world of its own, as the language is set in the configuration while the
    // world is made. Nothing is checked about the looks; a page that doesn't open or a logged line
    // still fails.
    for (int language : {1, 2}) {
        HeroPage page("veteran('mira')", [&](SystemConfig& config) { config.languageType = language; });
        ASSERT_TRUE(page.Open());
        for (const char* tab : {"DevelopButton", "FanhuiFanhui", "DetailedButton", "FashionButton"}) {
            page.Tap(tab);
            page.player.Wait(0.4f);
            // Language and button are both in the name, as in "raise-language-1-DevelopButton", so
            // no picture replaces another.
            page.player.Picture("raise-language-" + std::to_string(language) + "-" + tab);
        }
        page.EndWithoutLogLines();
    }
}

}  // namespace
}  // namespace Orvane
