/*
 * Reads small JSON tables written out in the tests and checks how rows become lookups, lists and
 * battle messages. Most tests fill a set of their own through Read, which parses the text and then
 * finishes the set before it is queried. The battle rules go another way: their files are served
 * from memory, loaded by Tables and then copied into a protobuf message. Much of the checking
 * concerns numbered columns, where a gap, a short value or an index out of range each has its own
 * outcome.
 */
#include <gtest/gtest.h>

#include "data/level/actor_position_table.h"
#include "data/level/background_table.h"
#include "data/level/level_table.h"
#include "data/mission/mission_table.h"
#include "data/skill/battle_rules.h"
#include "data/skill/skill_table.h"
#include "data/story/story_table.h"
#include "data/table_binding.h"
#include "protocol/battle_rules.pb.h"
#include "support/memory_content.h"

namespace Orvane {
namespace {

// A failed ASSERT leaves only this helper, so Finish is skipped but the calling test still runs
// on.
template <class Set>
void Read(Set& set, std::string_view text) {
    ASSERT_TRUE(set.Read(text, "test.json"));
    set.Finish();
}

TEST(BattleTables, OperationsAreReadAsTheyStand) {
    struct Case {
        const char *text, *operations;
    };
    // A semicolon parts operations, the first colon starts the parameters and commas part them.
    // Empty pieces count, so "a;;b;" gives four operations, and a second colon cuts off the rest:
    // "x:1,2:3" keeps 1 and 2. Names become lower case, while parameters keep their case and a
    // leading space. A bare revert in any case sets a flag and adds no operation, but with a space
    // before it, it is an ordinary name.
    for (const Case& c : {
             Case{"Damage: 120,Fire ;heal", "damage( 120|Fire) heal()"},
             Case{"", "()"},
             Case{"a;;b;", "a() () b() ()"},
             Case{"x:1,2:3", "x(1|2)"},
             Case{" revert", "revert()"},
             Case{"ReVert", "reverts"},
         }) {
        GameBattleMsg::EffectOpsList list;
        // This operation is there beforehand to show that parsing empties the list; otherwise each
        // result would begin with an extra "()".
        list.add_effectops();
        ParseEffectLogic(c.text, list);
        std::string read = list.isrevert() ? "reverts" : "";
        for (const auto& operation : list.effectops()) {
            if (!read.empty()) read += ' ';
            read += operation.effectlogicname() + '(';
            // Comparing addresses finds the first parameter even when a later one has the same
            // text, so the bar stands only between two.
            for (const std::string& parameter : operation.effectlogicparams())
                read += (&parameter == &operation.effectlogicparams(0) ? "" : "|") + parameter;
            read += ')';
        }
        EXPECT_EQ(read, c.operations) << c.text;
    }
}

TEST(BattleTables, RulesHoldEveryPlaceOfARow) {
    // The files must exist before Tables is built, and they must outlive it.
    MemoryContent content(MemoryContent::Files{
        {"GameData/Subdir_CN/SkillData.json",
         R"({"skillList": [{"id": 101, "gainSp": -2}, {"id": 101, "selectParams_2": ["3"], "effectOps_2_3": "heal:5"}]})"},
        {"GameData/Subdir_CN/PassiveSkillData.json",
         R"({"skillList": [{"id": 101, "coolDown": 4}, {"id": 102, "mustAlive": -1, "preconditions_2": "round", "precondParams_2": ["5"], "preconditions_5": "alone"}]})"},
        {"GameData/Subdir_CN/WeatherData.json", R"({"WeatherList": [{"id": 3, "weatherforecastup": 5, "weatherforecastdown": 2}]})"}});
    Tables tables;
    GameBattleMsg::GameBattle_InitSkill rules;
    FillBattleRules(rules);
    ASSERT_EQ(rules.skillinfos_size(), 2);  // both, though only the last is found
    // The first row of 101 has gainSp -2 and the second has none, so 0 shows that the later row is
    // found. The passive table also holds a 101, yet the active skill wins.
    EXPECT_EQ(FindSkill(101)->GetGainSp(), 0);
    EXPECT_FALSE(FindSkill(101)->IsPassiveSkill());
    EXPECT_EQ(KindOfSkill(102), SkillKind::Passive);
    EXPECT_EQ(KindOfSkill(103), SkillKind::None);

    const auto& skill = rules.skillinfos(1);
    // The row names one select parameter and one effect, yet every place is created, so positions
    // keep their meaning. Column effectOps_2_3 counts from 1 and lands in group 1, list 2.
    EXPECT_EQ(skill.logicparams_size(), 6);
    EXPECT_EQ(skill.boominfos_size(), 3);
    ASSERT_EQ(skill.effectgroups_size(), 3);
    ASSERT_EQ(skill.effectgroups(1).effectopslist_size(), 3);
    EXPECT_EQ(skill.effectgroups(1).effectopslist(2).effectops(0).effectlogicname(), "heal");

    const auto& passive = rules.passiveskillinfos(1);
    // A mustAlive of -1 reads as false. Unlike the effect groups, empty preconditions are left
    // out, so those from columns 2 and 5 become entries 0 and 1.
    EXPECT_FALSE(passive.mustalive());
    ASSERT_EQ(passive.preconditions_size(), 2);
    EXPECT_EQ(passive.preconditions(1).precondition(), "alone");

    ASSERT_EQ(rules.weatherskillinfos_size(), 1);
    // The first value is weatherforecastdown, 2, and not the 5 of weatherforecastup.
    EXPECT_EQ(rules.weatherskillinfos(0).weatherchangeround_1(0), 2);
    GameBattleMsg::WeatherSkillInfo unknown;
    // An id without a row leaves the message untouched.
    FillWeather(unknown, 9);
    EXPECT_FALSE(unknown.has_weatherid());
}

TEST(BattleTables, SeatsThatARowLacks) {
    ActorPositionDataSet seats;
    Read(
        seats,
        R"({"ActorPositionList": [{"actornum": 2, "position_3": [1, 2, 3], "scale_3": 2, "position_4": [1, 2], "scale_4": 3, "position_16": [7, 8, 9], "position_17": [1, 1, 1]}]})");
    // The places of side 1 start at column 1 and those of side 2 at column 11: index 2 reads
    // position_3, and index 5 on side 2 reads position_16.
    EXPECT_EQ(seats.GetHeroPos(1, 2, 2).position, (Vec3{1, 2, 3}));
    EXPECT_EQ(seats.GetHeroPos(2, 2, 5).position, (Vec3{7, 8, 9}));
    // position_4 has only two numbers and does not count as given, but its scale is still read.
    EXPECT_FALSE(seats.GetHeroPos(1, 2, 3).Given());
    EXPECT_EQ(seats.GetHeroPos(1, 2, 3).textScale, 3);
    // Without a range check, index 6 on side 2 would reach position_17, which the row does hold.
    for (int index : {-1, 6}) EXPECT_FALSE(seats.GetHeroPos(2, 2, index).Given());
    // Here the number is the column itself; 17 is refused although the row fills it.
    for (int pos : {-3, 0, 7, 10, 17, 101, 102}) EXPECT_FALSE(seats.GetSpecialPos(2, pos).Given()) << pos;
    EXPECT_EQ(seats.GetSpecialPos(2, 16).position, (Vec3{7, 8, 9}));
    EXPECT_FALSE(seats.GetSpecialPos(1, 16).Given());
}

TEST(BattleTables, PiecesOfPicturesHaveVariants) {
    TextureAtlasData pieces;
    Read(pieces, R"({"atlasData": [
        {"atlasName": "wood", "spriteData": [{"spriteName": "tree"}, {"spriteName": "rock"}]},
        {"atlasName": "wood_x", "spriteData": [{"spriteName": "tree_x"}, {"spriteName": "bush_x"}]}]})");
    // The variant with _x on both atlas and sprite is preferred, the plain sprite is used when
    // there is none, and a variant is found even without a plain one.
    EXPECT_EQ(pieces.GetSprite("wood", "tree")->spriteName, "tree_x");
    EXPECT_EQ(pieces.GetSprite("wood", "rock")->spriteName, "rock");
    EXPECT_EQ(pieces.GetSprite("wood", "bush")->spriteName, "bush_x");
    EXPECT_EQ(pieces.GetSprite("lake", "tree"), nullptr);
}

TEST(BattleTables, TheStoryGoesOnWithinItsChapter) {
    LevelDataSet levels;
    Read(levels, R"({
        "chapterList": [{"id": 5}, {"id": 6}],
        "storyList": [{"id": 1}, {"id": 2, "chapterId": 5}, {"id": 3, "chapterId": 5, "storyType": 2, "levelId": 70}, {"id": 4, "chapterId": 5, "storyType": 99}, {"id": 5, "chapterId": 6}],
        "levelInfoList": [{"id": 70, "groupId": 5, "difficultyType": 2}],
        "levelBattleList": [{"id": 1, "battleGroup": 70, "hero_6": 9, "property_6": 3}, {"id": 2, "battleGroup": 70}],
        "chapterStarList": [{"id": 121, "groupId": 12, "difficultyType": 1, "star3": 9}]})");
    EXPECT_EQ(levels.GetNextStoryData(1)->id, 2);  // outside the chapters it just goes on
    // Story 5 exists but belongs to chapter 6. Going back has no such limit, so the one before 5
    // is 4.
    EXPECT_EQ(levels.GetNextStoryData(4), nullptr);
    EXPECT_EQ(levels.GetNextStoryData(5), nullptr);
    EXPECT_EQ(levels.GetPreStoryData(1), nullptr);
    EXPECT_EQ(levels.GetPreStoryData(5)->id, 4);
    // Story 4 comes later in the chapter, but with its storyType of 99 it is not taken as the end.
    EXPECT_EQ(levels.GetChapterEndStory(5)->id, 3);
    EXPECT_EQ(levels.GetStoryDataByLevel(70)->id, 3);
    EXPECT_EQ(levels.GetNextChapter(5)->id, 6);
    EXPECT_EQ(levels.GetNextChapter(6), nullptr);

    ASSERT_EQ(levels.GetChapterLevelList(5)->size(), 3u);
    // Difficulty 0 has a list that is merely empty, while 3 and -1 lie outside the three lists and
    // give null.
    EXPECT_TRUE(levels.GetChapterLevelList(5, 0)->empty());
    EXPECT_EQ(levels.GetChapterLevelList(5, 3), nullptr);
    EXPECT_EQ(levels.GetChapterLevelList(5, -1), nullptr);
    ASSERT_EQ(levels.GetBattleGroup(70)->waves.size(), 2u);
    // Each row of the battle group is one wave, and hero_6 sits at index 5.
    EXPECT_EQ(levels.GetBattleGroup(70)->waves[0][5].enemyId, 9);
    EXPECT_EQ(levels.GetChapterStarData(12, 1)->star3, 9);
}

TEST(BattleTables, DialogsAndMissionsKeepTheirOrder) {
    StoryDataSet story;
    Read(story,
         R"({"storyList": [{"id": 9, "dialogId": 1}, {"id": 4, "dialogId": 2}, {"id": 3, "dialogId": 1, "character2": 7, "x2": 5}]})");
    ASSERT_EQ(story.GetStoryData(1)->size(), 2u);
    // Rows of one dialog stay in file order, so 9 comes before 3. The lookup takes a dialog id,
    // which is why 3 finds nothing.
    EXPECT_EQ(story.GetStoryData(1)->at(1)->id, 3);
    // The first target comes from character2, as the row has no character before it.
    EXPECT_EQ(story.GetStoryData(1)->at(1)->DialogTargets().at(0).character, 7);
    EXPECT_EQ(story.GetStoryData(3), nullptr);

    MissionDataSet missions;
    Read(
        missions,
        R"({"MissionList": [{"id": 1, "missiongroupid": 8, "leaderexp": 5, "rewarditem2": 3, "itemnum2": 1}, {"id": 2}, {"id": 3, "missiongroupid": 8}],
        "GuideMissionTableList": [{"id": 1, "missiongroupid": 8}]})");
    // These are missions 1 and 3, which share group 8 with the guide row. The key is the group, so
    // the guide row's own id 1 finds nothing.
    ASSERT_EQ(missions.GetGuidItemList(8)->size(), 2u);
    EXPECT_EQ(missions.GetGuidItemList(1), nullptr);
    // The one reward comes from leaderexp; rewarditem2 is not reached because rewarditem1 is
    // missing.
    EXPECT_EQ(missions.MissionList.Find(1)->RewardItems().size(), 1u);  // the first empty column ends the list
}

}  // namespace
}  // namespace Orvane
