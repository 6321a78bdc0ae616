/*
 * Holds the activities and announcements that the server reports and offers them to scripts and
 * notices. Replies and pushes enter through the handlers in Register and change the full lists;
 * Sort and TakeAnnouncements then derive the common lists, and Changed renews the notices.
 * Questions such as which type is the carnival, or whether an entry has a red dot, go to a Lua
 * module through Ask. Callers address the common lists by position, so these must be rebuilt
 * whenever the full lists change.
 */
#include "data/activity/server_activity_data.h"

#include <algorithm>
#include <stdexcept>

#include "data/notice/activity_notices.h"
#include "data/notice/notice_center.h"
#include "data/refusal.h"
#include "data/script_values.h"
#include "data/server_data_manager.h"
#include "data/time_data_tool.h"
#include "engine/game_engine.h"
#include "engine/network/message_dispatcher.h"
#include "engine/question.h"
#include "engine/script/script_host.h"
#include "platform/log.h"
#include "protocol/account.pb.h"
#include "protocol/commerce.pb.h"
#include "protocol/mission.pb.h"

namespace Orvane {

using namespace GameMessage;

namespace {

// Equal by chance of numbering only: the first is compared with an announcement's type, the second
// with an activity's status.
constexpr int faceAnnouncement = 3, over = 3;

ServerActivityData& Held() {
    return ServerData<ServerActivityData>();
}

// Ids are kept as text in the set, hence the conversion. Without a data manager everything counts
// as unread.
bool IsRead(int id) {
    auto* hub = ServerDataManager::Instance();
    return hub && hub->userClientData.annocementReadSet.contains(std::to_string(id));
}

// Gives true only when the client data accepted the mark, and only then are the notices told to
// update; without a data manager it gives false.
bool Read(int id) {
    auto* hub = ServerDataManager::Instance();
    if (!hub || !hub->userClientData.UpdateAnnocementRead(id)) return false;
    NoticeCenter::Instance().SetUpdate();
    return true;
}

/// An empty time is always; one that nobody can read never comes.
bool HasCome(const std::string& time) {
    // The exception is caught for each announcement by itself, so one unreadable time hides that
    // entry and GetFaceAnnocements still goes through the others.
    try {
        return time.empty() || TimeDataTool::TransfromStr(time) <= TimeDataTool::GetCurrentTime();
    } catch (const std::invalid_argument& e) {
        LogSystem::Error("an announcement opens at no such time: {0}", e.what());
        return false;
    }
}

// Returns nothing to the caller: the answer arrives later and is handled by TakeAnnouncements.
void AskForAnnouncements() {
    GameMessage_CGReqAnnouncement request;
    request.set_version(0);
    GameEngine::Send(request);
}

// Called at the end of each rebuild, when the lists are whole again, since notices ask about their
// entries by position.
void Changed() {
    RefreshActivityNotices(NoticeCenter::Instance());
    NoticeCenter::Instance().SetUpdate();
}

}  // namespace

ActivityMissionGroupData::ActivityMissionGroupData(const activityTask& task) : id(task.confid()), groupid(task.missiongroup()) {}

ServerMissionDataList::List ActivityMissionGroupData::GetSortMissions() const {
    // Sorts a local copy, so the order that Missions gives to other callers isn't touched.
    auto missions = Missions();
    std::ranges::sort(missions, ServerMissionDataList::Order);
    return missions;
}

ActivityTinyData::ActivityTinyData(const activityInfo& info)
    : activityMainData(std::make_shared<activityData>()), activitySetData(std::make_shared<activitySets>()) {
    // GetId reads the id from this message, so it must be there even if the info brings no
    // activitydata. If it does bring some, Take replaces the whole message, id included.
    activityMainData->set_id(info.id());
    Take(info);
}

void ActivityTinyData::Take(const activityInfo& info) {
    // Scripts may still hold the earlier ones.
    if (info.has_activitydata()) activityMainData = std::make_shared<activityData>(info.activitydata());
    // Data and settings are replaced independently: a push with new progress alone leaves the
    // earlier settings in force.
    if (info.has_activitysets()) activitySetData = std::make_shared<activitySets>(info.activitysets());
}

int ActivityTinyData::GetId() const {
    return activityMainData->id();
}
// Activities and announcements share one set of read marks; activities are entered there under
// GetFakeId, not GetId.
bool ActivityTinyData::GetIsRead() const {
    return IsRead(GetFakeId());
}
bool ActivityTinyData::SaveRead() const {
    return Read(GetFakeId());
}

std::vector<Ref<ActivityMissionGroupData>> ActivityTinyData::Groups() const {
    std::vector<Ref<ActivityMissionGroupData>> groups;
    // The groups are built anew from the present settings on each call, so two calls give
    // different objects, and a group kept from earlier doesn't follow a later push.
    for (const activityTask& task : activitySetData->activitytasks()) groups.push_back(MakeRef<ActivityMissionGroupData>(task));
    return groups;
}

AnnouncementClientData::AnnouncementClientData(const AnnouncementData& data) : annData(std::make_shared<AnnouncementData>(data)) {}
bool AnnouncementClientData::GetIsRead() const {
    return IsRead(annData->id());
}
bool AnnouncementClientData::SaveRead() const {
    return Read(annData->id());
}

// The script module is optional. Without a host, or if the module yields something other than a
// table, activitylua stays empty and Ask falls back to its defaults.
ServerActivityData::ServerActivityData() {
    if (ScriptHost* host = ScriptHost::Instance()) {
        ScriptRef module = host->Require("UI/ActivityLua");
        if (module.State()) {
            module.Push(module.State());
            // Index -1 means the module only until the pop below, so the table has to be taken
            // first. The pop leaves the Lua stack as it was found.
            if (lua_istable(module.State(), -1)) activitylua = ScriptTable(module.State(), -1);
            lua_pop(module.State(), 1);
        }
    }
}

/// What the module doesn't answer is 0, or no.
template <class Result, class... Args>
Result ServerActivityData::Ask(const char* question, const Args&... args) const {
    // The module itself goes in as the first argument, as a Lua colon call would pass it. A
    // missing module, a missing function and a call without a usable result all end in the same
    // default: Ask<int> gives 0, Ask<bool> false.
    ScriptFunction ask(activitylua ? activitylua.Field(question) : ScriptRef());
    return ask ? ask.Call<Result>(activitylua, args...).value_or(Result()) : Result();
}

Ref<ActivityTinyData> ServerActivityData::GetActivityDataByType(int type) const {
    // If several activities share a type, the first in the order of activityDatas wins, not the
    // one with the lowest priority value.
    auto found = std::ranges::find_if(activityDatas, [&](const auto& activity) { return activity->activitySetData->type() == type; });
    return found == activityDatas.end() ? nullptr : *found;
}
Ref<ActivityTinyData> ServerActivityData::GetActivityData(int id) const {
    auto found = std::ranges::find(activityDatas, id, &ActivityTinyData::GetId);
    return found == activityDatas.end() ? nullptr : *found;
}
Ref<ActivityTinyData> ServerActivityData::GetCarnivalData() const {
    // With no activities held the answer is null anyway, so the script isn't asked for the type.
    return activityDatas.empty() ? nullptr : GetActivityDataByType(Ask<int>("GetCarnivalType"));
}
Ref<ActivityTinyData> ServerActivityData::GetSignInData() const {
    return activityDatas.empty() ? nullptr : GetActivityDataByType(Ask<int>("GetActivityType"));
}

ServerActivityData::Announcements ServerActivityData::GetFaceAnnocements() const {
    Announcements faces;
    // Reads the full list, because TakeAnnouncements leaves face announcements out of the common
    // one. The opening time is tested on each call, so an entry can appear later without any new
    // message.
    std::ranges::copy_if(announcements, std::back_inserter(faces),
                         [](const auto& one) { return one->annData->type() == faceAnnouncement && HasCome(one->annData->opentime()); });
    return faces;
}

bool ServerActivityData::IsHaveActivityRed(int index) const {
    // Positions count from 0 in the sorted common list. The bound is tested first, so with 2
    // activities an index of 2 gives false without reaching the script.
    return index < static_cast<int>(commonActivitys.size()) && Ask<bool>("IsActivityOnIndexHaveRed", commonActivitys, index);
}
bool ServerActivityData::IsHaveCarnivalRed(int day) const {
    Ref<ActivityTinyData> carnival = GetCarnivalData();
    // A day is a position in the carnival's task list; one past its end is answered with false
    // before the script is called.
    return carnival && day < carnival->activitySetData->activitytasks_size() && Ask<bool>("IsCarnivalOnDayHaveRed", carnival, day);
}
bool ServerActivityData::IsHaveCarnivalScoreRed() const {
    Ref<ActivityTinyData> carnival = GetCarnivalData();
    return carnival && Ask<bool>("IsCarnivalScoreHaveRed", carnival);
}
bool ServerActivityData::IsHaveAnnocementRed(int index) const {
    return index < static_cast<int>(commonAnnouncements.size()) && Ask<bool>("IsAnnocementHaveRed", commonAnnouncements, index);
}
bool ServerActivityData::IsHaveFaceActivity() const {
    return Ask<bool>("HaveActivityFace", commonActivitys);
}

// Rebuilds the common list from activityDatas, leaving out the carnival's type. The full list
// keeps its own order.
void ServerActivityData::Sort() {
    // Asked once before the loop, which would otherwise call into Lua for each activity.
    int carnival = Ask<int>("GetCarnivalType");
    commonActivitys.clear();
    std::ranges::copy_if(activityDatas, std::back_inserter(commonActivitys),
                         [&](const auto& activity) { return activity->activitySetData->type() != carnival; });
    // Lower values come first and equal ones keep the order in which they are held: priorities 5,
    // 2, 2 become 2, 2, 5.
    std::ranges::stable_sort(commonActivitys, {}, [](const auto& activity) { return activity->activitySetData->priority(); });
    Changed();
}

void ServerActivityData::DropHidden() {
    // Both conditions are needed: an activity marked to hide stays until it is also complete.
    std::erase_if(activityDatas, [](const auto& activity) {
        return activity->activitySetData->hide() == 1 && activity->activityMainData->complete() == 1;
    });
    // The common list holds references of its own, so without this the removed activities would
    // still be shown from it.
    Sort();
}

// Handles each entry in one of three ways. One that is held and not over is updated in place, one
// that is over is removed, and one with settings is added as new. An entry that is neither held
// nor brings settings changes no list. The flags gathered on the way tell listeners what to
// redraw.
void ServerActivityData::TakePush(std::span<const activityInfo* const> infos) {
    auto told = std::make_shared<ActiviyDataAgrs>();
    bool others = false;  // come or go
    // Taken before the loop, which may remove the carnival. The reference keeps the old object
    // alive, so its id can still be compared with later entries.
    Ref<ActivityTinyData> before = GetCarnivalData();
    for (const activityInfo* info : infos) {
        // Sets just one flag for each entry: carnivalChanged if its id is that of the carnival
        // held at the start, activityChanged otherwise.
        Ref<ActivityTinyData> held = GetActivityData(info->id());
        (before && before->GetId() == info->id() ? told->carnivalChanged : told->activityChanged) = true;
        if (held && info->activitydata().status() != over) {
            held->Take(*info);
            continue;
        }
        // Reached by a held activity with status 3 and by one not held yet. A held one that is
        // over and brings no settings is gone after this line.
        if (held) std::erase(activityDatas, held);
        // One that ended may begin anew in the same breath.
        if (info->has_activitysets()) activityDatas.push_back(MakeRef<ActivityTinyData>(*info));
        // An update in place never gets here, so this turns true only when an activity was removed
        // or added.
        others |= held || info->has_activitysets();
    }
    // DropHidden ends in Sort, so the common list is rebuilt either way. If entries were only
    // updated, one that is now hidden and complete stays until activities next come or go, or a
    // script calls UpdateActivitysPartly with true.
    others ? DropHidden() : Sort();
    Ref<ActivityTinyData> now = GetCarnivalData();
    // Catches a carnival that came or went. If none was held before, its entry set only
    // activityChanged in the loop; here null before and present now differ, so carnivalChanged is
    // set too.
    told->carnivalChanged |= !before != !now;
    EventSystem& bus = *EventSystem::Instance();
    if (told->carnivalChanged) bus.PostEvent(MessageDefine::CarnivalButtonRefresh);
    bus.PostEvent(MessageDefine::OnRefreshActivity, told);
}

// Sorts replies by result and version. With version 4 held, result 1 with version 5 only raises
// the flag; result 1 with version 4 and no entries changes nothing; any other reply replaces both
// lists.
void ServerActivityData::TakeAnnouncements(const GameMessage_GCReqAnnouncementRET& reply) {
    // Only told that there are others: they are fetched when somebody wants to read them.
    if (reply.result() == 1 && reply.version() != announcementVersion) {
        // The held list and announcementVersion stay as they are, so the old announcements remain
        // readable until GetAnnocement, seeing this flag, asks for the new ones.
        haveNewAnnocement = true;
        return NoticeCenter::Instance().SetUpdate();
    }
    // Told once more of those that are here already.
    if (reply.result() == 1 && reply.datas().empty()) return;
    announcements.clear();
    commonAnnouncements.clear();
    for (const AnnouncementData& data : reply.datas()) {
        announcements.push_back(MakeRef<AnnouncementClientData>(data));
        // Both lists refer to the same object, so an announcement reached through either one is
        // the same to scripts.
        if (data.type() != faceAnnouncement) commonAnnouncements.push_back(announcements.back());
    }
    announcementVersion = reply.version();
    if (auto* hub = ServerDataManager::Instance()) hub->userClientData.UpdateAnnocementVersion(announcementVersion);
    Changed();
    // The flag must be down before the call: GetAnnocement then posts the fresh list instead of
    // sending another request. If the flag wasn't up, no refresh event is posted from here.
    if (std::exchange(haveNewAnnocement, false)) GetAnnocement();
}

void ServerActivityData::GetAnnocement() {
    // While newer announcements are known to exist, this only asks for them, and the event follows
    // from TakeAnnouncements. Otherwise the held common list is posted at once.
    if (haveNewAnnocement) return AskForAnnouncements();
    auto args = std::make_shared<AnnocementDataArgs>();
    args->datas = commonAnnouncements;
    EventSystem::Instance()->PostEvent(MessageDefine::OnRefreshAnnouncement, args);
}

void ServerActivityData::Register(MessageDispatcher& dispatcher) {
    // Names the two messages that may arrive without a request. The full activity list isn't among
    // them: it answers RequireData, which is sent as needing a reply.
    dispatcher.ComeUnasked<GameMessage_GCReqAnnouncementRET, GameMessage_GCPushActivityDataRET>();
    dispatcher.On([](const GameMessage_GCReqAnnouncementRET& reply) { Held().TakeAnnouncements(reply); },
                  "GameMessageDispatcher.OnGCAnnouncementRET");
    dispatcher.On(
        [](const GameMessage_GCActivityInfoRET& reply) {
            // Tested before the clear, so a reply that brings nothing leaves the held activities
            // in place.
            if (BringsNothing(reply)) return;
            auto& held = Held();
            // A full list replaces every object, unlike a push, which updates held ones.
            // Activities that scripts kept from before no longer follow the server.
            held.activityDatas.clear();
            for (const activityInfo& info : reply.activityinfo()) held.activityDatas.push_back(MakeRef<ActivityTinyData>(info));
            // Sort rather than DropHidden: activities that arrive hidden and complete are kept at
            // this point.
            held.Sort();
            EventSystem::Instance()->PostEvent(MessageDefine::CarnivalButtonRefresh);
        },
        "GameMessageDispatcher.OnGCActivityRET");
    dispatcher.On(
        [](const GameMessage_GCPushActivityDataRET& push) {
            // Copies only pointers. They stay valid because the push message outlives the call,
            // and the temporary vector lives until TakePush returns.
            Held().TakePush(std::vector<const activityInfo*>(push.activityinfo().pointer_begin(), push.activityinfo().pointer_end()));
        },
        "GameMessageDispatcher.PushActivityRET");
}

namespace {

// This and the bindings below register while static objects are being initialized. Their functions
// therefore fetch the data through Held() only when a script calls them.
const auto groupBinding = ScriptClass<ActivityMissionGroupData>("ActivityMissionGroupData")
                              .Property(
                                  "id", +[](ActivityMissionGroupData& group) { return group.id; })
                              .Property(
                                  "groupid", +[](ActivityMissionGroupData& group) { return group.groupid; })
                              .Property("missions", &ActivityMissionGroupData::Missions)
                              .Method("GetSortMissions", &ActivityMissionGroupData::GetSortMissions);
// The two message properties give whatever is held at the moment of reading; a script that stores
// one keeps that message alive after Take has put another in its place.
const auto activityBinding =
    ScriptClass<ActivityTinyData>("ActivityTinyData")
        .Property(
            "activityMainData", +[](ActivityTinyData& activity) -> MessagePtr { return activity.activityMainData; })
        .Property(
            "activitySetData", +[](ActivityTinyData& activity) -> MessagePtr { return activity.activitySetData; })
        .Property("activityMissionGroups", &ActivityTinyData::Groups)
        .Method("GetId", &ActivityTinyData::GetId)
        .Method("GetFakeId", &ActivityTinyData::GetFakeId)
        .Method("GetIsRead", &ActivityTinyData::GetIsRead)
        .Method("SaveRead", &ActivityTinyData::SaveRead);
const auto announcementBinding =
    ScriptClass<AnnouncementClientData>("AnnouncementClientData")
        .Property(
            "annData", +[](AnnouncementClientData& announcement) -> MessagePtr { return announcement.annData; })
        .Method("GetIsRead", &AnnouncementClientData::GetIsRead)
        .Method("SaveRead", &AnnouncementClientData::SaveRead);

const auto binding = ScriptModule("ServerActivityData")
                         .Function(
                             "GetCommonActivitys", +[] { return Held().CommonActivitys(); })
                         .Function(
                             "GetCommonAnnocements", +[] { return Held().CommonAnnouncements(); })
                         .Function(
                             "activityDatas", +[] { return Held().All(); })
                         .Function(
                             "announcementDatas", +[] { return Held().AllAnnouncements(); })
                         .Function(
                             "Order",
                             +[](const Ref<ActivityTinyData>& one, const Ref<ActivityTinyData>& other) {
                                 // A missing side gives 0; otherwise priority 2 against 5 gives
                                 // -1, and 5 against 2 gives 1.
                                 if (!one || !other) return 0;
                                 return one->activitySetData->priority() < other->activitySetData->priority() ? -1 : 1;
                             })
                         .Function(
                             "GetCarnivalData", +[] { return Held().GetCarnivalData(); })
                         .Function(
                             "GetSignInData", +[] { return Held().GetSignInData(); })
                         .Function(
                             "GetActivityDataByType", +[](int type) { return Held().GetActivityDataByType(type); })
                         .Function(
                             "GetActivityData", +[](int id) { return Held().GetActivityData(id); })
                         .Function(
                             "GetFaceAnnocements", +[] { return Held().GetFaceAnnocements(); })
                         .Function(
                             "GetAnnocement", +[] { Held().GetAnnocement(); })
                         .Function(
                             "IsHaveActivityRed", +[](int index) { return Held().IsHaveActivityRed(index); })
                         .Function(
                             "IsHaveSignInRed", +[] { return Held().IsHaveSignInRed(); })
                         .Function(
                             "IsHaveCarnivalRed", +[](int day) { return Held().IsHaveCarnivalRed(day); })
                         .Function(
                             "IsHaveCarnivalScoreRed", +[] { return Held().IsHaveCarnivalScoreRed(); })
                         .Function(
                             "IsHaveAnnocementRed", +[](int index) { return Held().IsHaveAnnocementRed(index); })
                         .Function(
                             "IsHaveUnknowAnnocementRed", +[] { return Held().IsHaveUnknowAnnocementRed(); })
                         .Function(
                             "IsHaveFaceActivity", +[] { return Held().IsHaveFaceActivity(); })
                         .Function(
                             "AnnouncedMainCity", +[] { return Held().AnnouncedMainCity; })
                         .Function(
                             "SetAnnouncedMainCity", +[](bool done) { Held().AnnouncedMainCity = done; })
                         .Function("RequireAnnocement", AskForAnnouncements)
                         .Function(
                             "RequireData", +[] { GameEngine::Send(GameMessage_CGActivityInfo(), Reply::Needed); })
                         .Function(
                             "UpdateAcitivityMission", +[] { NoticeCenter::Instance().SetUpdate(); })
                         .Function(
                             "UpdateActivitysPartly", +[](bool shorter) {
                                 // False does nothing at all; true removes what is hidden and
                                 // complete and rebuilds the common list.
                                 if (shorter) Held().DropHidden();
                             });

const auto requestBinding = ScriptModule("ServerDataManager")
                                .Function(
                                    "SendRequireActivity",
                                    +[](int activity, int param) {
                                        GameMessage_CGGetActivityRewards request;
                                        request.set_activityid(activity);
                                        request.set_param(param);
                                        AskOnce(request);
                                    })
                                .Function(
                                    "SendBuyGrowthFund", +[] { AskOnce(GameMessage_CGBuyFund()); });

/// An activity's settings as they are now, for scripts that keep them: what is pushed later changes nothing here.
struct ActivitySetData final : RefCounted {
    // Sharing the pointer is enough to freeze the settings, since Take puts a new message in place
    // rather than altering the old one.
    explicit ActivitySetData(std::shared_ptr<activitySets> sets) : dataset(std::move(sets)) {}
    const MessagePtr dataset;
};

const auto settingsBinding = [] {
    auto binding = ScriptClass<ActivitySetData>("ActivitySetData");
    binding.New<std::shared_ptr<activitySets>>().Property(
        "dataset", +[](ActivitySetData& copy) { return copy.dataset; });
    // Lets scripts read a setting straight from the copy: its priority is the same value as
    // dataset.priority. A field missing from this list can still be reached through dataset.
    for (const char* field : {"limittype",  "limitparam", "opentime", "closetime", "effectopen", "effectclose",    "picurl", "jumpurl",
                              "jumpsystem", "cycleparam", "cycle",    "id",        "name",       "priority",       "type",   "showmod",
                              "hide",       "time",       "desc",     "explain",   "tag",        "activityRewards"})
        ScriptInfoOf<ActivitySetData>().properties[field].get = [field](lua_State* state) {
            // The message is pushed first because lua_getfield reads from the value at -1, and it
            // then leaves the field on top.
            PushValue(state, script::Self<ActivitySetData>(state).dataset);
            lua_getfield(state, -1, field);
            // Just the top value, the field, counts as the result; the message beneath it isn't
            // returned.
            return 1;
        };
    return binding;
}();

}  // namespace

// Makes the two flags set by TakePush readable to scripts that listen for OnRefreshActivity.
SCRIPT_ARGS(ActiviyDataAgrs, activityChanged, carnivalChanged)
SCRIPT_ARGS(AnnocementDataArgs, datas)

}  // namespace Orvane
