/*
 * Builds the tree of marks from the tables and ties each question to the player's data.
 * BuildNotices adds the root, then each feature adds its branches before the marks below them,
 * because NoticeCenter looks a parent up at the moment of adding. The questions run later, when
 * the center updates, and fetch the data then, so a change in the data needs no new tree. Lists
 * that change while the game runs are brought in by RefreshActivityNotices, which can be called
 * again.
 */
#include <set>

#include "data/activity/server_activity_data.h"
#include "data/god_beast/god_beast_tables.h"
#include "data/hero/archive_tables.h"
#include "data/hero/hero_tables.h"
#include "data/hero/server_hero_data.h"
#include "data/item/server_bag_data.h"
#include "data/leader/leader_tables.h"
#include "data/level/level_table.h"
#include "data/mission/server_mission_data.h"
#include "data/notice/activity_notices.h"
#include "data/notice/notice_center.h"
#include "data/server_data.h"
#include "data/shop/gacha_tables.h"
#include "data/shop/server_accumulate_recharge.h"
#include "data/shop/server_month_card.h"
#include "data/shop/shop_tables.h"
#include "data/social/server_friend_list.h"
#include "data/social/server_guild_data.h"
#include "data/social/server_mail_list.h"
#include "data/unlock/unlock_rules.h"

namespace Orvane {
namespace {

// Questions call this when they are asked, so they don't hold on to the data themselves.
ServerHeroData& Heroes() {
    return ServerData<ServerHeroData>();
}
ServerBagData& Bag() {
    return ServerData<ServerBagData>();
}
ServerMissionDataList& Missions() {
    return ServerData<ServerMissionDataList>();
}

// New heroes and equipment share a branch below TBNewAllCharacter, while new god beasts hang
// directly on it. Portraits and the red dots for upgrades have branches of their own, so they
// don't light the "new" mark of characters.
void AddHeroes(NoticeCenter& center) {
    center.AddBranch(TBNewAllCharacter);
    center.AddBranch(TBNewAllHeroEquip, {}, TBNewAllCharacter);
    center.Add(
        LNewAllHero, {}, [] { return Heroes().HaveNewHero(); }, TBNewAllHeroEquip);
    center.Add(
        LNewAllEquip, {}, [] { return Bag().HaveNewEquip(); }, TBNewAllHeroEquip);
    center.Add(
        LNewAllGodBeast, {}, [] { return Heroes().HaveNewGodBeast(); }, TBNewAllCharacter);
    center.AddBranch(TBNewPortraitAndFrame);
    center.Add(
        LNewAllPortrait, {}, [] { return !Bag().newPortraitSet.empty(); }, TBNewPortraitAndFrame);
    center.Add(
        LNewAllPortraitFrame, {}, [] { return !Bag().newPortraitFrameSet.empty(); }, TBNewPortraitAndFrame);

    center.AddBranch(TBDotAllCharacter);
    center.Add(
        LDotHeroPiece, {}, [] { return UnlockRules::HaveEnoughHeroPiece(); }, TBDotAllCharacter);
    center.AddBranch(TBDotAllGodBeastUpgrade, {}, TBDotAllCharacter);
    for (const GodbeastTableData& beast : Tables::Get<GodbeastDataSet>().godbeastList) {
        // A beast that isn't open gets no branch, and registering a receiver for it gives none.
        if (beast.whetherOpen != 1) continue;
        center.AddBranch(TBDotGodBeastUpgrade, {beast.id}, TBDotAllGodBeastUpgrade);
        // The key holds the part and the beast, so a part number listed for two beasts would still
        // make two marks. Both are captured as values because the question outlives the loop.
        for (int part : beast.godbeastEquip)
            center.Add(LDotGodBeastEquipLevel, {part, beast.id},
                       [part, id = beast.id] { return UnlockRules::GodBeastEquipLevelUp(part, id); }, TBDotGodBeastUpgrade, {beast.id});
    }
    center.AddBranch(TBDotAllLeaderSkillChange, {}, TBDotAllCharacter);
    const auto& leaders = Tables::Get<LeaderMainDataSet>();
    for (const LeaderMainTableData& leader : leaders.LeaderMainList) {
        if (leader.whetherOpen != 1) continue;
        center.AddBranch(TBDotLeaderSkillChange, {leader.id}, TBDotAllLeaderSkillChange);
        // Entries without a positive skill id get no mark. As with the beasts, the key names the
        // skill and its leader.
        for (const LeaderSkillUnlock* skill : leaders.GetLeaderSkillUnlockList(leader.id))
            if (skill->skillid > 0)
                center.Add(LDotLeaderSkillChange, {skill->skillid, leader.id},
                           [skill = skill->skillid, id = leader.id] { return UnlockRules::LeaderSkillChange(skill, id); },
                           TBDotLeaderSkillChange, {leader.id});
    }
}

void AddMissions(NoticeCenter& center) {
    center.AddBranch(TBDotAllMission);
    center.Add(
        LDotGrowMission, {}, [] { return Missions().HasOneComplete(MissionTypes::Growth); }, TBDotAllMission);
    // HasOneComplete lets this mark cover weekly missions and boxes that are ready, too.
    center.Add(
        LDotDailyMission, {}, [] { return Missions().HasOneComplete(MissionTypes::Daily); }, TBDotAllMission);
    // A branch despite its place among the kinds that ask: it is lit by the groups below it.
    center.AddBranch(LDotGuideMission, {}, TBDotAllMission);
    // Every group gets its mark at once, even a locked one. HasOneComplete keeps it dark until the
    // group opens, so nothing has to be added then.
    for (const GuideMissionTableData& row : Tables::Get<MissionDataSet>().GuideMissionTableList)
        center.Add(
            LDotGuideIndex, {row.missiongroupid},
            [group = row.missiongroupid] { return Missions().HasOneComplete(MissionTypes::Guide, group); }, LDotGuideMission);
}

void AddStory(NoticeCenter& center) {
    center.AddBranch(TBDotAllChapterBox);
    center.Add(
        LDotNewChapter, {}, [] { return UnlockRules::NewChapterUnlock(); }, TBDotAllChapterBox);
    // Only the id is captured, and the chapter's state is looked up at each asking.
    for (const LevelChapterData& chapter : Tables::Get<LevelDataSet>().chapterList)
        center.Add(
            LDotChapterBox, {chapter.id}, [id = chapter.id] { return UnlockRules::ChapterBoxIsReady(id); }, TBDotAllChapterBox);
}

void AddSummoning(NoticeCenter& center) {
    center.AddBranch(TBDotAllGacha);
    center.AddBranch(TBNewAllGachaPool);
    // A pool has two marks with the same params. They stay apart by their type and light different
    // branches: one for a pull that can be made, one for a pool that is new.
    for (const GachaPoolManager& pool : Tables::Get<GachaDataSet>().GachaPoolManagerList) {
        center.Add(
            LDotGacha, {pool.id}, [id = pool.id] { return UnlockRules::GachaIsEnough(id); }, TBDotAllGacha);
        center.Add(
            LNewGachaPool, {pool.id}, [id = pool.id] { return UnlockRules::GachaNewActivityOpen(id); }, TBNewAllGachaPool);
    }
    center.AddBranch(LDotHeroAchivesRecord, {}, TBDotAllGacha);
    // This refers to the table's own list and the questions below keep using it after the function
    // returns, so the tables must stay loaded as long as the marks exist.
    const auto& archive = Tables::Get<HeroAchivesDataSet>().HeroAchivesList;
    // Five marks, for the qualities 3 to 7. A new hero of another quality lights none of them, but
    // still lights the record through its own mark further down.
    for (int quality = 3; quality <= 7; ++quality)
        center.Add(
            LDotHeroAchivesClass, {quality},
            [quality, &archive] {
                for (const HeroAchivesTableData& row : archive) {
                    // The hero's row is looked up only for entries that are newly collected. Its
                    // id is ten times the entry's: entry 102 leads to hero 1020. An entry without
                    // such a hero is passed over.
                    const HeroMainTableData* hero =
                        Heroes().IsNewCollected(row.id) ? Tables::Get<HeroDataSet>().heroMainlist.Find(row.id * 10) : nullptr;
                    if (hero && hero->colorQuality == quality) return true;
                }
                return false;
            },
            LDotHeroAchivesRecord);
    for (const HeroAchivesTableData& row : archive)
        center.Add(
            LDotHeroAchives, {row.id}, [id = row.id] { return Heroes().IsNewCollected(id); }, LDotHeroAchivesRecord);
}

/// A shop that opens later lights up then.
void AddShops(NoticeCenter& center) {
    center.AddBranch(TBDotShop);
    std::set<int> tabs;
    for (const ShopData& shop : Tables::Get<ShopDataSet>().shopList) {
        // Several shops may share a shopname; insert reports true for the first alone, so each tab
        // is added once.
        if (tabs.insert(shop.shopname).second) center.AddBranch(LDotShopFirstIndex, {shop.shopname}, TBDotShop);
        // A shop without a tag adds its tab and nothing below it.
        if (!shop.shoptag) continue;
        // A branch as well, but AddBranch can't pass the parent's params, so Add gets an empty
        // question. This mark and the next are keyed by the tag alone: if rows share a tag, the
        // first of them decides the parent and the question.
        center.Add(LDotShopSecondIndex, {shop.shoptag}, nullptr, LDotShopFirstIndex, {shop.shopname});
        // The question keeps a reference to the table's row, not a copy, so it too needs the
        // tables to stay loaded.
        center.Add(LDotShopThreeIndex, {shop.shoptag},
                   [&shop] {
                       if (UnlockRules::ShopIsLock(shop)) return false;
                       // Only these two tags have something to ask; the mark of any other shop
                       // stays dark even when it is open.
                       if (shop.shoptag == ShopId::Welfare) return ServerData<ServerAccumulateRecharge>().IsHaveShopRed();
                       return shop.shoptag == ShopId::MonthCard && ServerData<ServerMonthCard>().IsHaveShopRed();
                   },
                   LDotShopSecondIndex, {shop.shoptag});
    }
}

// Mail names no parent and so hangs directly on TBRoot. Friends and the guild each have a branch
// below LDotSocial, which is lit by either.
void AddPeople(NoticeCenter& center) {
    center.Add(LDotNewMail, {}, [] { return ServerData<ServerMailList>().HasUnreadMail(); });
    center.AddBranch(LDotSocial);
    center.AddBranch(LDotSocialFriend, {}, LDotSocial);
    center.Add(
        LDotFriendApplys, {}, [] { return ServerData<ServerFriendList>().IsHaveFriendApply(); }, LDotSocialFriend);
    center.AddBranch(LDotSocialGuild, {}, LDotSocial);
    center.Add(
        LDotGuildCheckIn, {}, [] { return ServerData<ServerGuildData>().CanCheckIn(); }, LDotSocialGuild);
    center.Add(
        LDotGuildApplys, {}, [] { return ServerData<ServerGuildData>().HaveApplys(); }, LDotSocialGuild);
}

ServerActivityData& Activities() {
    return ServerData<ServerActivityData>();
}

void AddActivities(NoticeCenter& center) {
    center.AddBranch(TBDotActivity);
    center.AddBranch(TBDotActivityPage, {}, TBDotActivity);
    center.AddBranch(TBDotAnnocementPage, {}, TBDotActivity);
    center.Add(
        LDotAnnocementHaveNew, {}, [] { return Activities().IsHaveUnknowAnnocementRed(); }, TBDotAnnocementPage);
    center.AddBranch(TBDotCarnival);
    center.Add(
        LDotCarnivalScore, {}, [] { return Activities().IsHaveCarnivalScoreRed(); }, TBDotCarnival);
    // Comes last because the marks it adds need the pages and the carnival branch above as
    // parents.
    RefreshActivityNotices(center);
}

}  // namespace

// Does nothing before BuildNotices has run. Marks added then would find no parent, and later calls
// would return them as known without ever attaching them. Calling it again adds only the new
// places: growing from 3 activities to 5 adds 3 and 4, while shrinking removes none.
void RefreshActivityNotices(NoticeCenter& center) {
    if (center.IsEmpty()) return;
    // The mark captures its place and the member function to ask, not the activity, so it speaks
    // of whatever stands at that place when it is asked.
    auto add = [&](size_t count, int type, int parent, bool (ServerActivityData::*lit)(int) const) {
        for (int i = 0; i < static_cast<int>(count); ++i)
            center.Add(
                type, {i}, [i, lit] { return (Activities().*lit)(i); }, parent);
    };
    add(Activities().CommonActivitys().size(), LDotActivityIndex, TBDotActivityPage, &ServerActivityData::IsHaveActivityRed);
    add(Activities().CommonAnnouncements().size(), LDotAnnocementIndex, TBDotAnnocementPage, &ServerActivityData::IsHaveAnnocementRed);
    // Without a carnival no day marks are added; a later call can add them.
    if (Ref<ActivityTinyData> carnival = Activities().GetCarnivalData())
        add(carnival->Groups().size(), LDotCarnivalDayIndex, TBDotCarnival, &ServerActivityData::IsHaveCarnivalRed);
}

// TBRoot must be first, since marks without a parent look for it as they are added. The other
// steps don't depend on each other. Running this again without Clear keeps the known marks and
// their receivers.
void BuildNotices(NoticeCenter& center) {
    center.AddBranch(TBRoot);
    AddPeople(center);
    AddHeroes(center);
    AddMissions(center);
    AddStory(center);
    AddSummoning(center);
    AddActivities(center);
    AddShops(center);
}

}  // namespace Orvane
