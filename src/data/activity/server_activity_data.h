#pragma once

#include <memory>
#include <optional>
#include <span>
#include <vector>

#include "data/day_turn.h"
#include "data/mission/server_mission_data.h"
#include "data/server_data.h"
#include "engine/event_system.h"
#include "engine/script/function.h"
#include "platform/ref.h"

namespace Orvane {

namespace GameMessage {
class activityData;
class activityInfo;
class activitySets;
class activityTask;
class AnnouncementData;
class GameMessage_GCReqAnnouncementRET;
}  // namespace GameMessage

/// A part of an activity: a group of missions, which are looked up whenever somebody asks.
class ActivityMissionGroupData final : public RefCounted {
public:
    explicit ActivityMissionGroupData(const GameMessage::activityTask& task);

    const int id, groupid;

    ServerMissionDataList::List Missions() const { return ServerData<ServerMissionDataList>().InGroup(groupid); }
    ServerMissionDataList::List GetSortMissions() const;
};

/// One of the activities that the server holds just now. What it is about, its scripts know.
class ActivityTinyData final : public RefCounted {
public:
    explicit ActivityTinyData(const GameMessage::activityInfo& info);

    int GetId() const;
    /// Activities and announcements share one list of what has been read.
    int GetFakeId() const { return GetId() + 10000; }
    bool GetIsRead() const;
    /// True when it is new that he has read it.
    bool SaveRead() const;
    std::vector<Ref<ActivityMissionGroupData>> Groups() const;
    void Take(const GameMessage::activityInfo& info);

    std::shared_ptr<GameMessage::activityData> activityMainData;  ///< how far the player is
    std::shared_ptr<GameMessage::activitySets> activitySetData;
};

class AnnouncementClientData final : public RefCounted {
public:
    explicit AnnouncementClientData(const GameMessage::AnnouncementData& data);

    bool GetIsRead() const;
    bool SaveRead() const;

    const std::shared_ptr<GameMessage::AnnouncementData> annData;
};

struct ActiviyDataAgrs final : EventArgs {
    bool activityChanged = false, carnivalChanged = false;
};
struct AnnocementDataArgs final : EventArgs {
    std::vector<Ref<AnnouncementClientData>> datas;
};

/// What happens in the city besides its buildings: activities for a time, among them the carnival, and announcements. The
/// module "UI/ActivityLua" of the content knows what each kind of activity means.
class ServerActivityData {
public:
    using Activities = std::vector<Ref<ActivityTinyData>>;
    using Announcements = std::vector<Ref<AnnouncementClientData>>;

    ServerActivityData();
    static void Register(MessageDispatcher& dispatcher);

    /// All but the carnival, in their order.
    const Activities& CommonActivitys() const { return commonActivitys; }
    const Announcements& CommonAnnouncements() const { return commonAnnouncements; }
    /// With the carnival, and what has hidden itself, as they came.
    const Activities& All() const { return activityDatas; }
    const Announcements& AllAnnouncements() const { return announcements; }
    Ref<ActivityTinyData> GetCarnivalData() const;
    Ref<ActivityTinyData> GetSignInData() const;
    Ref<ActivityTinyData> GetActivityDataByType(int type) const;
    Ref<ActivityTinyData> GetActivityData(int id) const;
    /// What wants to be seen before anything else, as far as its time has come.
    Announcements GetFaceAnnocements() const;

    bool IsHaveActivityRed(int index) const;
    bool IsHaveSignInRed() const { return IsHaveActivityRed(0); }
    bool IsHaveCarnivalRed(int day) const;
    bool IsHaveCarnivalScoreRed() const;
    bool IsHaveAnnocementRed(int index) const;
    bool IsHaveUnknowAnnocementRed() const { return haveNewAnnocement; }
    /// One wants to be opened as soon as the player comes into the city.
    bool IsHaveFaceActivity() const;

    /// Drops what is done and hides itself then. For whoever is about to show the list.
    void DropHidden();
    /// Answers with the event OnRefreshAnnouncement.
    void GetAnnocement();

    /// Announcements have been offered in this run; they don't come again.
    bool AnnouncedMainCity = false;
    /// Since when what waits to be taken on the first visit of a day has been offered.
    std::optional<DayTurn> offeredFaceActivity;

private:
    void TakePush(std::span<const GameMessage::activityInfo* const> infos);
    void TakeAnnouncements(const GameMessage::GameMessage_GCReqAnnouncementRET& reply);
    void Sort();
    template <class Result, class... Args>
    Result Ask(const char* question, const Args&... args) const;

    Activities activityDatas, commonActivitys;
    Announcements announcements, commonAnnouncements;
    ScriptTable activitylua;
    int announcementVersion = 0;
    bool haveNewAnnocement = false;
};

}  // namespace Orvane
