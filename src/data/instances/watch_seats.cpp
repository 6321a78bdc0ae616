/*
 * Turns the server's list of seat states into the seats kept in server data, and works out from
 * them who learns by watching. The replies to Ask and to Open both rebuild the whole list through
 * Take, which then announces it. Closed and Watching read that list, so until the first reply
 * every seat counts as closed. The audience is stored apart from the seats, under a key for each
 * instance, and is held against them only in Watching.
 */
#include "data/instances/watch_seats.h"

#include <algorithm>

#include "data/constant_table.h"
#include "data/item/items.h"
#include "data/item/server_bag_data.h"
#include "data/localized_data_tool.h"
#include "data/script_values.h"
#include "data/server_data.h"
#include "data/server_data_manager.h"
#include "data/team/server_team_data.h"
#include "engine/game_engine.h"
#include "engine/network/message_dispatcher.h"
#include "engine/question.h"
#include "engine/script/class.h"
#include "protocol/pve.pb.h"
#include "protocol/shared.pb.h"

namespace Orvane {
namespace {

using namespace GameMessage;

int PlayerLevel() {
    return ServerDataManager::Instance()->playerData.Level();
}

// Instance 7 gives "7exp", which can't collide with a key that is the bare number.
std::string Key(int instance) {
    return std::to_string(instance) + "exp";
}

std::string LevelNeeded(const WatchPositionTableData& row) {
    return LocalizedDataTool::GetStringWithFormat("LEVEL_LIMIT", row.level);
}

/// As scripts see a seat.
struct ExpHeroPosInfo {
    int index = 0;
    WatchSeats::ExpStatus status = {};
    const WatchPositionTableData* tableData = nullptr;
};
struct RefreshFollowPosInfoArgs final : EventArgs {
    std::vector<ExpHeroPosInfo> ExpHeroInfos;
};

// A template because the two replies are separate message types that both carry buyinfo. The old
// seats are dropped as a whole, so pointers that Find gave out earlier are no longer valid
// afterwards.
template <class Reply>
void Take(std::vector<WatchSeats::Seat>& seats, const Reply& reply) {
    const auto& rows = Tables::Get<ActivityInstanceDataSet>().WatchPositionList;
    std::map<int, int> states;
    for (const auto& one : reply.buyinfo()) states[one.id()] = one.status();
    seats.clear();
    // Walking the ids from 1 keeps the seats in order however the reply sorts them, and ignores
    // any beyond the configured number.
    for (int id = 1; id <= ConstantDataTool::GetIntVal("watch_position_num"); ++id) {
        const WatchPositionTableData* row = rows.Find(id);
        auto state = states.find(id);
        // A seat without a table row, or one that the reply doesn't mention, is left out. This
        // also keeps Seat::row from ever being null, on which Find and Closed rely.
        if (!row || state == states.end()) continue;
        using Status = WatchSeats::ExpStatus;
        bool byLevel = row->locktype == WatchPositionTableData::ByLevel;
        // State 1 means open whatever the lock. Otherwise a seat locked by level 30 is AbleOpen
        // for a player of level 30 and LevelClosed at 29. The level is compared here only, so a
        // level gained later counts from the next reply on.
        seats.push_back({row, state->second == 1            ? Status::EmptyOpen
                              : !byLevel                    ? Status::ResourcesClosed
                              : PlayerLevel() >= row->level ? Status::AbleOpen
                                                            : Status::LevelClosed});
    }
    // Both events go out after the list is complete, so a listener that reads the seats finds the
    // new state.
    PostReply(MessageDefine::OnGetActivityInstanceExpRET, reply);
    auto shown = std::make_shared<RefreshFollowPosInfoArgs>();
    for (const auto& seat : seats) shown->ExpHeroInfos.push_back({seat.row->id, seat.status, seat.row});
    EventSystem::Instance()->PostEvent(MessageDefine::OnRefreshFollowPosInfo, shown);
}

}  // namespace

void WatchSeats::Register(MessageDispatcher& dispatcher) {
    dispatcher.On(
        [](const GameMessage_GCGetActivityInstanceExpInfoRET& reply) {
            // An error leaves the seats of the last good reply in place.
            if (reply.result() != 0) return ServerDataManager::ShowError(reply.result());
            Take(ServerData<WatchSeats>().seats, reply);
        },
        "GameMessageDispatcher.OnGetActivityInstanceExpRET");
    dispatcher.On(
        [](const GameMessage_GCOpenActivityInstanceExpRET& reply) {
            if (reply.result() != 0) return ServerDataManager::ShowError(reply.result());
            // The bag takes the reply's items first, because Take posts events whose listeners may
            // look at it.
            ServerData<ServerBagData>().SetItems(reply.items());
            Take(ServerData<WatchSeats>().seats, reply);
        },
        "GameMessageDispatcher.OnOpenActivityInstanceExpRET");
}

void WatchSeats::Ask() {
    GameEngine::Send(GameMessage_CGGetActivityInstanceExpInfo(), Reply::Needed);
}

void WatchSeats::Open(int seat) {
    GameMessage_CGOpenActivityInstanceExp request;
    request.set_index(seat);
    AskOnce(request);
}

// The pointer leads into the vector, so use it at once and don't keep it over a reply.
const WatchSeats::Seat* WatchSeats::Find(int seat) const {
    auto found = std::ranges::find(seats, seat, [](const Seat& one) { return one.row->id; });
    return found == seats.end() ? nullptr : &*found;
}

// Open seats get no entry, so a place that is missing from the map can be taken.
std::map<int, std::string> WatchSeats::Closed() const {
    std::map<int, std::string> closed;
    for (int place = Team::NORMAL_HERO_POS; place < Team::MAX_TEAMMATE; ++place) {
        // Seats count from 1 and start at NORMAL_HERO_POS: the place NORMAL_HERO_POS + 2 is seat
        // 3.
        const Seat* seat = Find(place - Team::NORMAL_HERO_POS + 1);
        if (!seat) {
            closed[place] = LocalizedDataTool::GetString("SEAT_CLOSED");
        } else if (seat->status == ExpStatus::AbleOpen) {
            // The level suffices, but nobody can sit here until the server reports the seat as
            // open.
            closed[place] = LocalizedDataTool::GetString("SEAT_OPEN");
        } else if (seat->status == ExpStatus::LevelClosed) {
            closed[place] = LevelNeeded(*seat->row);
        } else if (seat->status == ExpStatus::ResourcesClosed) {
            const IItem* price = ItemSetMsgCtrl::GetItemTableData(seat->row->itemid);
            closed[place] = std::to_string(seat->row->itemnum) + " " + (price ? LocalizedDataTool::GetString(price->GetName()) : "");
        }
    }
    return closed;
}

// Undoes the shift of SaveAudience: the stored hero 0 returns to place NORMAL_HERO_POS. The places
// before it keep their defaults, and the last NORMAL_HERO_POS stored entries are left out because
// they would run past the end.
Team WatchSeats::Audience(int instance) {
    Team stored = ServerTeamData::GetLocalTeam(Key(instance)), audience;
    std::copy(stored.heroes.begin(), stored.heroes.end() - Team::NORMAL_HERO_POS, audience.heroes.begin() + Team::NORMAL_HERO_POS);
    return audience;
}

// Stores only the places from NORMAL_HERO_POS on, moved to the front; whoever stands before them
// in the given team is not saved.
void WatchSeats::SaveAudience(int instance, const Team& watchers) {
    ServerDataManager::Instance()->userClientData.UpdateLocalTeam(Key(instance),
                                                                  {watchers.heroes.begin() + Team::NORMAL_HERO_POS, watchers.heroes.end()});
}

// The heroes come in the order of their places. One who is remembered on a seat that is closed now
// is skipped here but stays stored.
std::vector<int64_t> WatchSeats::Watching(int instance) const {
    std::vector<int64_t> watching;
    Team audience = Audience(instance);
    auto closed = Closed();
    for (int place = Team::NORMAL_HERO_POS; place < Team::MAX_TEAMMATE; ++place) {
        int64_t hero = audience.heroes[static_cast<size_t>(place)];
        if (hero != 0 && !closed.contains(place)) watching.push_back(hero);
    }
    return watching;
}

SCRIPT_ROW(WatchPositionTableData, Tables::Get<ActivityInstanceDataSet>().WatchPositionList.Find(id))
SCRIPT_VALUE(ExpHeroPosInfo, index, status, tableData)
SCRIPT_ARGS(RefreshFollowPosInfoArgs, ExpHeroInfos)
template <class Reply>
static void ShowSeatsOf(const char* name) {
    using Args = ReplyArgs<Reply>;
    ScriptClass<Args>(name).template Base<AnyReplyArgs>().Property(
        "buyinfo", +[](Args& args) { return std::vector(args.msg.buyinfo().begin(), args.msg.buyinfo().end()); });
}
// Runs during static initialization; the value exists only so that the calls are made. Both
// replies get the same class name, so scripts read buyinfo alike from either.
static const bool binding = [] {
    ShowSeatsOf<GameMessage_GCGetActivityInstanceExpInfoRET>("ActivityInstanceExpArg");
    ShowSeatsOf<GameMessage_GCOpenActivityInstanceExpRET>("ActivityInstanceExpArg");
    return true;
}();

}  // namespace Orvane
