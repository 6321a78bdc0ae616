/*
 * Opens windows that belong to a battle, compares their words and lists with the tables and the
 * battle's data, and pictures them. The first test stops at the first choice: it adds buffs to a
 * hero's info, opens the details of the units one after another, and then asks to quit with and
 * without a cost to give back. ExpectExplained reads a window that is already open, so a hold or
 * ShowDetails has to come first. The second test enters no battle; it hands made-up rewards to the
 * result window and taps on from its first list to the second.
 */
#include <gtest/gtest.h>

#include <algorithm>

#include "battle/field/avatar.h"
#include "battle/flow/battle_result.h"
#include "data/hero/hero_tables.h"
#include "data/hero/server_hero_data.h"
#include "data/item/items.h"
#include "data/localized_data_tool.h"
#include "data/server_data.h"
#include "data/server_data_manager.h"
#include "data/skill/buff_table.h"
#include "data/skill/skill_table.h"
#include "protocol/battle.pb.h"
#include "protocol/pve.pb.h"
#include "protocol/shared.pb.h"
#include "support/battle_steps.h"
#include "toolkit/list.h"
#include "ui/fight_end.h"
#include "ui/ui_manager.h"

namespace Orvane {
namespace {

// `name` becomes the end of a picture's name, so two shapes with the same name would share one
// picture.
struct Shape {
    const char* name;
    int width, height;
};
// The order counts: the last shape stays on the screen, so the taps and single pictures that
// follow happen at 1280 by 720.
constexpr Shape shapes[] = {{"4-3", 1024, 768}, {"20-9", 1600, 720}, {"16-9", 1280, 720}};

void PictureOfEachShape(World& world, const std::string& name) {
    for (Shape shape : shapes) {
        world.screen.Resize(shape.width, shape.height);
        world.player.Wait(0.2f);
        world.player.Picture(name + "-" + shape.name);
    }
}

// Opens the window without a finger. True once the unit's icon is there, false when the wait for
// it runs out. With `skill` 0 no particular skill is asked for.
bool ShowDetails(World& world, const Avatar& unit, int skill = 0) {
    auto args = std::make_shared<AvatarArgs>();
    // The arguments want an Avatar that may be changed, while the callers hold a const one.
    args->avatar = &const_cast<Avatar&>(unit);
    args->selectSkill = skill;
    UIManager::Instance()->OpenEnforceWindow(EnforceWindowPage::BattleBuffInfoWindow, args);
    return world.WaitForObject("BattleBuffInfoWindow/littleHeroIcon");
}

/// Name and words of the skill that the window explains.
void ExpectExplained(World& world, int skillId, bool beast) {
    const ISkill* skill = FindSkill(skillId);
    // An assertion in a helper leaves just the helper: the test goes on with its next skill.
    ASSERT_TRUE(skill) << skillId;
    EXPECT_EQ(world.TextOf("BattleBuffInfoWindow/SkillName"), LocalizedDataTool::GetString(skill->GetName()));
    EXPECT_TRUE(world.TextOf("BattleBuffInfoWindow/buffDes/Text")
                    .starts_with(LocalizedDataTool::GetString(beast ? skill->GetDes() : skill->GetBattleDes())));
    // Both sides are yes or no, so an Mp that shows without cause fails like one that is missing.
    // A skill whose GetGainSp is 0 must not have it, and neither must a beast's; 20 and -20 both
    // call for it.
    EXPECT_EQ(Player::Find("BattleBuffInfoWindow/Mp") != nullptr, !beast && skill->GetGainSp() != 0);
}

/// What the player asks of a battle: who is that, what does it do, and what do I lose when I leave.
TEST(Journey, BattleQuestions) {
    World world("veteran('mira')");
    ASSERT_TRUE(EnterCity(world));
    GameMessage::GameMessage_CGEnterScene request;
    request.set_config_id(102);
    GameEngine::Send(request);
    ASSERT_TRUE(world.WaitFor(Chooses, 60));
    // A reference into the running battle. It and `hero` may be used only until OKButton2 at the
    // end leaves that battle.
    const BattleField& field = *ModBattle::Current()->field;

    // A finger that stays on a unit.
    Avatar* hero = field.GetAvatarByPos(3);
    ASSERT_TRUE(hero && hero->avatarBarContr);
    int guid = 9000;
    // Each row of the table goes in, also those that aren't for display, so that the count further
    // down tests what the window leaves out. The guids run 9001, 9002 and so on, which keeps the
    // added buffs apart from one another.
    for (const BuffTableData& row : Tables::Get<BuffDataSet>().buffList) {
        GameBattleMsg::HeroBuffInfo& buff = *hero->BattleHeroInfo().add_bufflist();
        buff.set_id(row.id);
        buff.set_buffguid(++guid);
        buff.set_layer(2);
        buff.set_life(3);
    }
    world.player.Hold(Player::Find("Body", &hero->avatarBarContr->UI()), 1.2f);
    ASSERT_TRUE(world.WaitForObject("BattleBuffInfoWindow/littleHeroIcon"));
    EXPECT_EQ(world.TextOf("BattleBuffInfoWindow/littleHeroIcon/name"), LocalizedDataTool::GetString(hero->tableData->name));
    auto* skills = dynamic_cast<List*>(Player::Find("BattleBuffInfoWindow/skillList"));
    ASSERT_TRUE(skills);
    // The loop below takes child i and cooldown i for the same skill, so a different count must
    // stop the test before an index runs past the end.
    ASSERT_EQ(skills->ChildCount(), hero->BattleHeroInfo().cooldownlist_size());
    for (int i = 0; i < skills->ChildCount(); ++i) {
        world.player.Tap(skills->GetChildAt(i));
        ExpectExplained(world, hero->BattleHeroInfo().cooldownlist(i).skillid(), false);
    }
    auto* buffs = dynamic_cast<List*>(Player::Find("BattleBuffInfoWindow/buffList"));
    ASSERT_TRUE(buffs);
    // Counts the rows whose `display` is 1: if three rows had 1, 0 and 1, the list would need two
    // children. This also expects that no displayed buff was on the hero before.
    EXPECT_EQ(buffs->ChildCount(), std::ranges::count(Tables::Get<BuffDataSet>().buffList, 1, &BuffTableData::display));
    PictureOfEachShape(world, "battle-unit-hero");
    ASSERT_TRUE(world.Tap("BattleBuffInfoWindow/touch"));

    // Goes through a copy, because frames pass while the windows open and the field's own list may
    // change meanwhile.
    for (const auto& unit : std::vector(field.Avatars())) {
        // The weather stands among the avatars but isn't a unit to ask about, and the hero has had
        // his turn above.
        if (unit->IsWeather() || unit == hero) continue;
        ASSERT_TRUE(ShowDetails(world, *unit));
        EXPECT_EQ(world.TextOf("BattleBuffInfoWindow/littleHeroIcon/name"), LocalizedDataTool::GetString(unit->tableData->name));
        world.player.Picture("battle-unit-" + std::to_string(unit->pos.Number()));
        // The device's back key has to close this window too; if it stayed open, the next unit's
        // wait could be met by the old icon.
        UIManager::Instance()->OnClickMachineBack();
        EXPECT_FALSE(UIManager::Instance()->IsEnforceWindowOpen(EnforceWindowPage::BattleBuffInfoWindow));
    }
    // One of its skills was tapped elsewhere.
    int last = hero->BattleHeroInfo().cooldownlist(hero->BattleHeroInfo().cooldownlist_size() - 1).skillid();
    // Asks for the last skill: a window that ignored the wish and explained the first would be
    // found out, provided that the hero has more than one.
    ASSERT_TRUE(ShowDetails(world, *hero, last));
    ExpectExplained(world, last, false);
    UIManager::Instance()->OnClickMachineBack();

    // This global decides whether the warning lists something to give back. Set, it must lead to
    // two entries; reset, further down, the list must not exist at all.
    inBattleCost = InBattleCost{6, 20000001};
    ASSERT_TRUE(world.Tap("QuitButton"));
    ASSERT_TRUE(world.WaitForObject("BattleWarningWindow/starCondition"));
    auto* refund = dynamic_cast<List*>(Player::Find("BattleWarningWindow/item"));
    ASSERT_TRUE(refund);
    EXPECT_EQ(refund->ChildCount(), 2);
    world.player.Wait(0.4f);
    PictureOfEachShape(world, "battle-quit-all");
    // Cancelling leaves the battle running, so the same question can be asked again with other
    // conditions.
    ASSERT_TRUE(world.Tap("BattleWarningWindow/CancelButton"));
    inBattleCost.reset();
    ASSERT_TRUE(world.Tap("QuitButton"));
    world.player.Wait(0.4f);
    EXPECT_FALSE(Player::Find("BattleWarningWindow/item"));
    world.player.Picture("battle-quit-stars");
    ASSERT_TRUE(world.Tap("BattleWarningWindow/OKButton2"));
    EXPECT_TRUE(world.InCity());
    for (const std::string& line : world.log.lines) ADD_FAILURE() << line;
}

/// Whoever loses may have learned nothing, and still gets something. Leaders go by the player's level.
TEST(Journey, ADefeatShowsWhatItBrings) {
    constexpr int material = CommonEnum::PrimaryMaterials;
    World world("veteran('mira')");
    ASSERT_TRUE(EnterCity(world));
    GameMessage::rewardsInfo rewards;
    constexpr int gold = CommonEnum::GoldId;
    // Gold comes in two parts with the material between them. The window has to add up equal ids
    // even when they aren't neighbours: 300 + 200 must appear as one entry that says "500".
    for (auto [id, count] : {std::pair(gold, 300), {material, 3}, {gold, 200}}) {
        auto* item = rewards.add_items();
        item->set_id(id);
        item->set_nums(count);
    }
    auto* leader = rewards.add_exp();
    leader->set_heroguid(ServerData<ServerHeroData>().GetMainLeader()->GetGUID());
    leader->set_expnew(50);
    auto args = std::make_shared<BattleEndArg>();
    // The window gets a copy of its own; changes to `rewards` after this line wouldn't reach it.
    args->endRwards = std::make_shared<const GameMessage::rewardsInfo>(rewards);
    UIManager::Instance()->OpenEnforceWindow(EnforceWindowPage::BattleEndNewWindow, args);
    ASSERT_TRUE(world.WaitForObject("BattleEndNewWindow/FIxItemList", 10));
    world.player.Wait(2);
    world.player.Picture("defeat-1-gains");
    auto* gains = dynamic_cast<List*>(Player::Find("BattleEndNewWindow/FIxItemList"));
    ASSERT_TRUE(gains);
    // Only the gold belongs here. The material has to wait for the second list, which is checked
    // for one entry of its own.
    ASSERT_EQ(gains->ChildCount(), 1);
    EXPECT_EQ(dynamic_cast<Component&>(*gains->GetChildAt(0)).Get("Num")->Text(), "500");
    // The reward names 50 as the leader's new experience, yet the level must be the player's and
    // the experience text must stay empty.
    EXPECT_EQ(world.TextOf("GList/HeroList/LvValue"), std::to_string(ServerDataManager::Instance()->playerData.Level()));
    EXPECT_EQ(world.TextOf("GList/HeroList/ExpValue"), "");
    EXPECT_FALSE(Player::Find("GList/HeroList/Max"));
    // Any point without a control would do as "go on"; this one lies within the 1280 by 720
    // screen.
    world.player.TapAt({640, 640});
    ASSERT_TRUE(world.WaitForObject("BattleEndNewWindow/ActiveItemList", 10));
    world.player.Wait(2);
    world.player.Picture("defeat-2-box");
    auto* box = dynamic_cast<List*>(Player::Find("BattleEndNewWindow/ActiveItemList"));
    ASSERT_TRUE(box);
    EXPECT_EQ(box->ChildCount(), 1);
}

}  // namespace
}  // namespace Orvane
