/*
 * Sends each request to a practice server twice, first with something spoiled and then as it
 * should be, and compares the player's role or the count of his belongings before and after. A Lua
 * script loaded into the server brings the helpers and riches that the cases use. Each case is a
 * row of scripts sharing the server's globals: what prepare sets, spoil and expected read later,
 * so the order of the steps matters. The rows stand in arrays, and each array becomes its own set
 * of tests. A last test asks a list of questions as two players.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "support/bare_client.h"
#include "support/log_capture.h"

namespace Orvane {
namespace {

using testing::ElementsAre;

// The player's belongings as one can count them, and what became more or less of them.
constexpr char world[] = R"(
me = roleOf('mira')
function belongings()
    local all = {}
    local function add(key, number) all[key] = (all[key] or 0) + number end
    for id in pairs(currencies) do add(id, count(me, id)) end
    for id, number in pairs(me.items) do add(id, number) end
    for _, one in pairs(me.heroes) do add('hero ' .. one.config_id, 1) end
    for _, piece in pairs(me.equips) do add('piece ' .. piece.id, 1) end
    return all
end
function inWords(changes)
    local words = {}
    for key, number in pairs(changes) do
        if number ~= 0 then words[#words + 1] = key .. ': ' .. math.tointeger(number) end
    end
    table.sort(words)
    return table.concat(words, ', ')
end
function difference(before)
    local changes = belongings()
    for key, number in pairs(before) do changes[key] = (changes[key] or 0) - number end
    return inWords(changes)
end
-- Everything that the server knows of the player, and its way back.
function copy(value, known)
    known = known or {}
    if type(value) ~= 'table' then return value end
    if not known[value] then
        known[value] = {}
        for key, inner in pairs(value) do known[value][key] = copy(inner, known) end
    end
    return known[value]
end
function inText(value)
    if type(value) ~= 'table' then return tostring(value) end
    local keys, words = {}, {}
    for key in pairs(value) do keys[#keys + 1] = key end
    table.sort(keys, function(a, b) return tostring(a) < tostring(b) end)
    for i, key in ipairs(keys) do words[i] = tostring(key) .. '=' .. inText(value[key]) end
    return '{' .. table.concat(words, ' ') .. '}'
end
function back(saved) accounts.mira.role, me = saved, saved end
data, E, S = tables.HeroData, tables.EquipData, tables.ShopData
GOLD, GEMS = 15000000, 13000000
function star(number) return data.heroStarlist[number] end
function limit(number) return star(number).lvLimit end
function wear(hero, card)
    local piece = newPiece(me, card)
    piece.equip_hero_guid = hero
    me.heroes[hero].worn[mainRow(piece).equiptype * 10 + mainRow(piece).equippart] = piece.guid
    return piece
end
function row(list, columns) return find(list, columns) or list.rows[1] end
for id in pairs(currencies) do if id ~= 11000000 then me[currencies[id]] = 1000000 end end
for _, item in ipairs(tables.MaterialData.materiallist.rows) do me.items[item.id] = 500 end
me.herobag_extendtimes, me.equipbag_extendtimes = 1, 1
)";

/// A request with everything it takes and gives; and what makes the server refuse the same one.
struct Request {
    // Written without GameMessage_, which the test puts in front.
    const char* question;
    // Runs once, before both askings. The globals it leaves, such as head or piece, serve spoil
    // and expected.
    const char* prepare;   ///< gives the request's fields
    // A Lua expression with the keys of belongings(): a currency or item id, 'hero ' and a config
    // id, or 'piece ' and an id. It is worked out after the request has succeeded.
    const char* expected;  ///< what the player has more and less afterwards
    // It may change only the role, since the saved copy brings nothing else back before the second
    // asking.
    const char* spoil;     ///< then it must be refused, and change nothing
};

struct RequestTest : testing::TestWithParam<Request> {};

// Each row has a server of its own, so what one case takes is not missing in the next. The same
// fields serve both askings, because the copied role keeps its guids.
TEST_P(RequestTest, TakesWhatItCostsOrNothing) {
    // Declared first, so it hears the server from its start and is destroyed last.
    LogCapture log;
    PracticeServer server;
    BareClient mira(server, "mira");
    server.Run(world);
    const Request& request = GetParam();
    std::string question = std::string("GameMessage_") + request.question;
    std::string fields = server.Run(request.prepare);
    // Ends the test here, or a line logged by the setup scripts would be put down to the request.
    ASSERT_THAT(log.lines, ElementsAre());

    // The copy has to be taken before the spoiling and the text after it. copy() remembers the
    // tables it has met, so shared ones stay shared. inText() sorts the keys, because pairs()
    // promises no order, and it follows every inner table, so a role must not contain itself.
    server.Run(std::string("saved = copy(me) ") + request.spoil + " before = inText(me)");
    std::string refused = BareClient::Number(mira.Ask(question, fields), "result");
    // Any code that the server's own error list knows will do.
    EXPECT_EQ(server.Run("return tables.ServerErrorData.ServerErrorList[" + refused + "] ~= nil"), "true") << "refused with " << refused;
    // The answer alone, as a refusal pushes nothing. heard covers just the latest Ask, and the
    // look at heard[0] below needs that too.
    EXPECT_EQ(mira.heard.size(), 1u);
    EXPECT_EQ(server.Run("return inText(me) == before"), "true") << server.Run("return inText(me)");

    // me must be the copy before belongings() counts it. Objects that prepare kept, such as piece,
    // belong to the role that was put away, so expected can still read the price of a piece that
    // has just been sold.
    server.Run("back(saved) had = belongings()");
    EXPECT_EQ(BareClient::Number(mira.Ask(question, fields), "result"), "0");
    // New count minus old count. What is wholly gone starts from 0, so one sold piece gives 0 - 1
    // = -1, and gold that falls from 1000000 to 999000 gives '15000000: -1000'.
    std::string changes = server.Run("return difference(had)");
    // inWords() drops zeros and sorts, so neither the order of the keys nor an expected change of
    // 0 matters, and {} becomes an empty text.
    EXPECT_EQ(changes, server.Run(std::string("return inWords(") + request.expected + ")"));
    // 15000000 is GOLD. When it has changed, the client must hear of it ahead of the reply.
    if (changes.find("15000000: ") != changes.npos) {
        EXPECT_EQ(mira.heard[0], "GCAttrRefresh");
    }
    EXPECT_THAT(log.lines, ElementsAre());
}

// The second row's spoil leaves exactly strengthenSpend: enough for the level, but not for taking
// off the piece as well. In the combining row gone['hero ' .. id] is set and not added up, so the
// four material heroes must have different ids. The awakening row skips material slots whose id is
// 0. The last row makes two at once, so one less than twice the material is refused.
const Request heroes[] = {
    {"CGHeroLevelUp", "head, food = hero(me, 5010, 3, 1), hero(me, 3010, 1, 1) return 'levelupheroid: ' .. head .. ' feedheroes: ' .. food",
     "{ [GOLD] = -star(1).strengthenSpend, ['hero 3010'] = -1 }", "me.heroes[food].islock = 1"},
    {"CGHeroLevelUp",  // taking off what they wear costs too
     "head, food = hero(me, 5010, 3, 1), hero(me, 3010, 1, 1) piece = wear(food, E.equipCardList.rows[1].id) "
     "return 'levelupheroid: ' .. head .. ' feedheroes: ' .. food .. ' optequiptype: 2'",
     "{ [GOLD] = -star(1).strengthenSpend - costRow(piece).dischargecostnum, ['hero 3010'] = -1 }", "me.gold = star(1).strengthenSpend"},
    {"CGHeroStarUp",
     "head, food = hero(me, 5010, 2, limit(2)), { hero(me, 3010, 2, 1), hero(me, 3010, 2, 1) }"
     "return 'starupheroid: ' .. head .. ' feedheroes: ' .. food[1] .. ' feedheroes: ' .. food[2]",
     "{ [GOLD] = -star(2).volvedSpend, ['hero 3010'] = -2 }", "me.heroes[head].level = 1"},
    {"CGHeroPieceCombine", "me.items[41003010] = 100 return 'combineId: 41003010'",
     "{ [41003010] = -data.heroPiecelist[41003010].needNum, ['hero 3010'] = 1 }",
     "me.items[41003010] = data.heroPiecelist[41003010].needNum - 1"},
    {"CGReqCombineHero",
     "recipe = find(tables.HeroCombineData.HeroCombineList, { targethero_id = 7010 }) fields, gone = 'combineid: ' .. recipe.id, {}"
     "for i = 1, 4 do local id = recipe['materialhero' .. i .. '_id'] gone['hero ' .. id] = -1 last = hero(me, id, 6, 10) fields = fields "
     ".. ' feedheroes: ' .. last end return fields",
     "(function() gone['hero 7010'], gone[64007010], gone[recipe.currencyid] = 1, 1, -recipe.currencynum return gone end)()",
     "me.assist_hero = last"},
    {"CGHeroAwake",
     "head = hero(me, 5010, 6, 1) step = tables.HeroAwakeDatas.heroAwakeContentList[tables.HeroAwakeDatas.heroAwakeList[5011].partList[1]] "
     "return 'heroguid: ' .. head",
     "(function() local costs = { [GOLD] = -step.gold } for i = 1, 4 do if step['awakematerial_' .. i] > 0 then "
     "costs[step['awakematerial_' .. i]] = -step['awakematerialnum_' .. i] end end return costs end)()",
     "me.items[step.awakematerial_1] = 0"},
    {"CGHeroAwakeMaterialSynthesis", "recipe = tables.HeroAwakeDatas.heroAwakeMaterialList[12] return 'num: 2 synthesisid: ' .. recipe.id",
     "{ [recipe.compmaterial] = -2 * recipe.compmaterialNum, [recipe.targetmaterial] = 2 * recipe.targetmaterialnum, [GOLD] = -2 * "
     "recipe.paynum }",
     "me.items[recipe.compmaterial] = 2 * recipe.compmaterialNum - 1"},
};

// Putting on and taking off expect {} because belongings() counts a piece whether it is worn or
// not. wear() files a piece under equiptype * 10 + equippart, 12 for type 1 and part 2, so the
// spoil of the first row fills the very slot that is asked for. The level row feeds 3 of 9 items,
// which costs their costnum three times on top of the fed piece's own.
const Request equipment[] = {
    {"CGEquipEquip",
     "head, piece = hero(me, 3010, 1, 1), newPiece(me, E.equipCardList.rows[1].id) return 'hero_guid: ' .. head .. ' equip_guid: ' .. "
     "piece.guid",
     "{}", "wear(head, E.equipCardList.rows[1].id)"},
    {"CGUnEquipEquip",
     "head = hero(me, 3010, 1, 1) piece = wear(head, E.equipCardList.rows[1].id) return 'hero_guid: ' .. head .. ' equip_guid: ' .. "
     "piece.guid",
     "{}", "me.equips[piece.guid] = nil"},
    {"CGLevelUpEquip",
     "card = E.equipCardList.rows[1].id piece, food = newPiece(me, card), newPiece(me, card) me.items[52000000] = 9 "
     "return 'equip_guid: ' .. piece.guid .. ' feedequips: ' .. food.guid .. ' feeditems { id: 52000000 num: 3 }'",
     "{ ['piece ' .. card] = -1, [52000000] = -3, [GOLD] = -costRow(food).costnum - 3 * find(E.equipLevelUpCostList, { id = 52000000 "
     "}).costnum }",
     "me.equips[food.guid].equip_hero_guid = 1"},
    {"CGSellEquip", "card = E.equipCardList.rows[1].id piece = newPiece(me, card) return 'equip_guid: ' .. piece.guid",
     "{ ['piece ' .. card] = -1, [GOLD] = costRow(piece).sellnum }", "me.equips[piece.guid].equip_hero_guid = 1"},
};

// equipslot counts from 0 and Lua from 1, so slot 1 is godbeastEquip[2], while coreid 2 is
// core_levels[2]. The costs stand under part * 1000 + 2, which is 3002 for part 3. combinenum 2
// doubles all three amounts.
const Request beasts[] = {
    {"CGGodBeastLevelUp",
     "beast = inOrder(me.beasts, true)[1] beast.level = 5 part = tables.GodbeastData.godbeastList[beast.config_id].godbeastEquip[2]"
     "step = tables.GodbeastData.GodbeastExpList[part * 1000 + 2] return 'equipslot: 1 godbeastguid: ' .. beast.guid",
     "{ [GOLD] = -step.goldNum, [step.upMaterial_1] = -step.upMaterialNum_1, [step.upMaterial_2] = -step.upMaterialNum_2 }",
     "me.beasts[beast.guid].level = 1"},
    {"CGAddGodBeastExp", "beast = inOrder(me.beasts, true)[1] return 'godbeastguid: ' .. beast.guid",
     "{ [23000000] = -tables.GodbeastData.GodbeastExpConfigList[1].expNum }", "me.token_7 = 0"},
    {"CGGodBeastMaterialCombine", "recipe = tables.GodbeastData.GodbeastMaterialList[1] return 'combinetype: 1 combinenum: 2'",
     "{ [GOLD] = -2 * recipe.payNum, [recipe.compMaterial] = -2 * recipe.compMaterialNum, [recipe.targetMaterial] = 2 * "
     "recipe.targetMaterialNum }",
     "me.items[recipe.compMaterial] = 1"},
    {"CGSelectCore", "beast = inOrder(me.beasts, true)[1] beast.core_levels = { 1, 1, 0 } return 'coreid: 2 godbeastguid: ' .. beast.guid",
     "{}", "me.beasts[beast.guid].core_levels[2] = 0"},
};

// {} says only that nothing countable was paid or won. The talent asked for is node.id * 100, so
// 1200 for a node 12. The skill row empties all places but the first, and its spoil fills all
// four.
const Request leaders[] = {
    {"CGLeaderPropertyAdjust", "setLevel(me, 10) return 'adjustdata { propertytype: 1 addvalue: 2 }'", "{}", "me.level = 1"},
    {"CGLeaderResetProperty", "return ''", "{ [constant('property_reset_item')] = -constant('property_reset_item_num') }",
     "me.items, me.currency_1 = {}, 0"},
    {"CGLeaderTalentKaiGuang",
     "node = find(tables.LeaderMainData.LeaderFabaoTalentList, { leaderid = 1010, isstart = 1 }) return 'talentid: ' .. node.id * 100",
     "{ [16000000] = -node.basecost }", "me.token_1 = node.basecost - 1"},
    {"CGSacrificeLeader", "card = E.equipCardList.rows[1].id piece = newPiece(me, card) return 'equipguid: ' .. piece.guid",
     "{ ['piece ' .. card] = -1, [16000000] = find(tables.LeaderMainData.LeaderFabaoSacrificeList, { star = piece.star, quality = "
     "piece.quality }).skillpoint }",
     "me.equips[piece.guid].equip_hero_guid = 1"},
    {"CGLeaderChangeSkill",
     "local leader = mainLeader(me) leader.skills = { leader.skills[1], 0, 0, 0 } setLevel(me, 20) return 'targetskillid: ' .. "
     "leaderRecord(me, leader).skilllist[2]",
     "{}", "mainLeader(me).skills = { 1, 2, 3, 4 }"},
};

// The world script sets both extension counts to 1, so the price comes from the band whose min is
// 1. Rewards 40003010 and 40005010 arrive as heroes 3010 and 5010. settings.draw fixes what is
// drawn, since expected has to name the hero.
const Request bag[] = {
    {"CGExtendHeroBag", "band = find(tables.BagExtendData.BagExtendList, { bag_type = 1, min = 1 }) return ''",
     "{ [band.cost_type] = -band.bag_cost }", "me.herobag_extendtimes = band.max_level"},
    {"CGBuyStamina", "me.stamina = 5 band = find(tables.StaminaData.StaminaBuyList, { materialid = STAMINA }) return 'itemid: 12000000'",
     "{ [band.currency] = -band.price, [STAMINA] = tables.StaminaData.StaminaDataList[1].buystamina }", "me.currency_1 = band.price - 1"},
    {"CGRequireReward",
     "letter = mail(me, { title = 'Thanks', rewards = { { GOLD, 300 }, { 40003010, 1 } } }) return 'mailguid: ' .. letter",
     "{ [GOLD] = 300, ['hero 3010'] = 1 }", "me.mails[letter].readed = 2"},
    {"CGRequestGacha",
     "settings.draw = { 40005010 } me.items[20000001] = 1 table.insert(me.newbiecomplete, constant('guide_gacha')) return 'gachaid: 1 opt: "
     "1'",
     "{ [20000001] = -1, ['hero 5010'] = 1 }", "me.items[20000001] = 0"},
};

// GoogleTest finds this by the argument's namespace and prints the question of a failed case
// instead of the struct's bytes.
void PrintTo(const Request& request, std::ostream* out) {
    *out << request.question;
}
// Names must be unique within a suite, and a question may stand in two rows, so the row's index is
// added: CGHeroLevelUp in row 0 becomes HeroLevelUp0.
std::string NameOf(const testing::TestParamInfo<Request>& info) {
    return std::string(info.param.question + 2) + std::to_string(info.index);
}
// The first case is called Heroes/RequestTest.TakesWhatItCostsOrNothing/HeroLevelUp0, which is
// what a test filter has to match.
INSTANTIATE_TEST_SUITE_P(Heroes, RequestTest, testing::ValuesIn(heroes), NameOf);
INSTANTIATE_TEST_SUITE_P(Equipment, RequestTest, testing::ValuesIn(equipment), NameOf);
INSTANTIATE_TEST_SUITE_P(Beasts, RequestTest, testing::ValuesIn(beasts), NameOf);
INSTANTIATE_TEST_SUITE_P(Leaders, RequestTest, testing::ValuesIn(leaders), NameOf);
INSTANTIATE_TEST_SUITE_P(Bag, RequestTest, testing::ValuesIn(bag), NameOf);

// The questions after the entry. Whoever sees everything has plenty of all of it.
TEST(PracticeGame, TheFirstQuestionsHaveAnswersAndNothingElseComesWithThem) {
    LogCapture log;
    PracticeServer server;
    server.Run("veteran('toren')");
    for (const char* name : {"mira", "toren"}) {
        // Gone at the end of each turn, so the two clients never exist at once.
        BareClient player(server, name);
        // FetchScene has no CG, so the loop can add only GameMessage_.
        for (const char* question : {"CGFetchHeroInventory", "FetchScene", "CGFetchChapter", "CGFetchTeam", "CGFetchBag",
                                     "CGSecretAreaInfo", "CGMissionData", "CGReqAnnouncement", "CGActivityInfo", "CGFectchHeroCollection",
                                     "CGGetFashionList", "CGGetMonthCardInfo", "CGGetAccumulateRechargeInfo", "CGGetBuffList"}) {
            auto reply = player.Ask(std::string("GameMessage_") + question);
            ASSERT_TRUE(reply) << question;
            EXPECT_EQ(BareClient::Number(reply, "result"), "0") << question;
            // A push that came along would be counted as a second message.
            EXPECT_EQ(player.heard.size(), 1u) << question;
        }
    }
    EXPECT_THAT(log.lines, ElementsAre());
}

}  // namespace
}  // namespace Orvane
