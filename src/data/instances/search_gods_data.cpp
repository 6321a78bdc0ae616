/*
 * Keeps the player's search for the gods in step with the server. Requests go out from the
 * `Require` methods; the handlers set up in `Register` take the answers and write them into the
 * one `SearchGodsData`, then tell the pages by events where needed. A new or reloaded search
 * starts from `InitSearchData`, and each finished fight goes through `UpdateSearchData`.
 * `LostProgress` later walks the stops to turn what was recorded into a share of the way.
 */
#include "data/instances/search_gods_data.h"

#include <algorithm>

#include "data/instances/search_gods_table.h"
#include "data/item/server_bag_data.h"
#include "data/room/battle_door.h"
#include "data/server_data.h"
#include "data/server_data_manager.h"
#include "engine/game_engine.h"
#include "engine/network/message_dispatcher.h"
#include "engine/question.h"
#include "protocol/pve.pb.h"
#include "protocol/shared.pb.h"

namespace Orvane {

using namespace GameMessage;

void SearchGodsData::Register(MessageDispatcher& dispatcher) {
    dispatcher.On(
        [](const GameMessage_GCGetSearchGodsInfoRET& reply) {
            if (reply.result() != 0) return ServerDataManager::ShowError(reply.result());
            auto& search = ServerData<SearchGodsData>();
            // Map 0 means that no search is running; what is held stays as it is.
            if (reply.mapid() != 0)
                search.InitSearchData(reply.mapid(), reply.sglevelid(), reply.passid(),
                                      {reply.restingheroes().begin(), reply.restingheroes().end()});
        },
        "GameMessageDispatcher.OnGetSearchGodsInfoRET");
    dispatcher.On(
        [](const GameMessage_GCSearchGodsCtrlRET& reply) {
            if (reply.result() != 0) return ServerDataManager::ShowError(reply.result());
            auto& search = ServerData<SearchGodsData>();
            // The sign tells what happened: above 0 it is the map of a search that has begun,
            // below 0 the search was given up, and 0 changes nothing. The bag is updated before
            // the event, so that listeners find the ticket already spent.
            if (reply.data() > 0) {
                ServerData<ServerBagData>().SetItems(reply.items());
                search.InitSearchData(reply.data(), ServerSearchData::notYet, ServerSearchData::notYet, {});
                EventSystem::Instance()->PostEvent(MessageDefine::OnStartSearchCtrl);
            } else if (reply.data() < 0) {
                search.searchData = {};
                EventSystem::Instance()->PostEvent(MessageDefine::OnGiveUpSearchCtrl);
            }
        },
        "GameMessageDispatcher.OnGetSearchGodsCtrlRET");
    dispatcher.On(
        [](const GameMessage_GCSearchGodsFightResultRET& reply) {
            if (reply.result() != 0) return;
            // `curstate` counts from 1 and is the stage not yet finished: in stage 3 of 4 the
            // share is (3 - 1) / 4 = 0.5. The check keeps a fight without stages from dividing by
            // zero.
            float share = reply.maxstage() != 0 ? static_cast<float>(reply.curstate() - 1) / static_cast<float>(reply.maxstage()) : 0;
            ServerData<SearchGodsData>().UpdateSearchData(reply.nextsglevel(), share, reply.succeed() < 1,
                                                          {reply.restingheroes().begin(), reply.restingheroes().end()});
            PostReply(MessageDefine::OnSearchGodFightEnd, reply);
        },
        "GameMessageDispatcher.OnFightSearchGodsResultRET");
}

void SearchGodsData::RequireData() {
    GameMessage_CGGetSearchGodsInfo request;
    request.set_playerguid(ServerDataManager::Instance()->playerData.Guid());
    GameEngine::Send(request, Reply::Needed);
}

void SearchGodsData::RequireCtrlGods(Command command) {
    GameMessage_CGSearchGodsCtrl request;
    request.set_cmd(command);
    AskOnce(request);
}

void SearchGodsData::RequireFightGods(int battleLevel) {
    // Has to be remembered before the fight: `UpdateSearchData` takes the won fight from here, and
    // `LostProgress` finds the stop of a lost one by it.
    fightingBattleLevelId = battleLevel;
    GameMessage_CGFightSearchGods request;
    request.set_levelid(battleLevel);
    BattleDoor::Ask(request);
}

void SearchGodsData::InitSearchData(int map, int level, int passed, std::vector<int64_t> resting) {
    // Members not named here fall back to their defaults, so `progressState` is Normal again after
    // an earlier search was won or lost.
    searchData = {.currentMapId = map, .searchLevelId = level, .passedBattleLevelId = passed, .restheros = std::move(resting)};
    fightingBattleLevelId = 0;
    currPassedPersent = 0;
    lastSearchLevelId = level;
}

/// Whoever rests is rested at the next stop.
void SearchGodsData::UpdateSearchData(int next, float share, bool won, std::vector<int64_t> resting) {
    if (won) {
        searchData.restheros = std::move(resting);
        searchData.passedBattleLevelId = fightingBattleLevelId;
        fightingBattleLevelId = 0;
        currPassedPersent = 0;
    } else {
        // `fightingBattleLevelId` is kept after a defeat, because `LostProgress` needs it.
        currPassedPersent = share;
    }
    // No next stop: the search is over. `searchLevelId` still names the last one.
    if (next == 0) {
        searchData.progressState = won ? ESearchState::Complete : ESearchState::Lose;
        return;
    }
    bool first = searchData.searchLevelId == ServerSearchData::notYet;
    const SearchGodsMainTableData* map = Tables::Get<SearchGodsDataSet>().SearchGodsMainList.Find(searchData.currentMapId);
    // Before the first fight `searchLevelId` is only `notYet`, so the map's first stop stands in
    // for it. Otherwise winning one of two fights there would look like moving on, and the win and
    // the resting heroes would be lost.
    int here = first && map ? map->firstlevel : searchData.searchLevelId;
    if (next != here) {
        searchData.passedBattleLevelId = ServerSearchData::notYet;
        searchData.restheros.clear();
    }
    searchData.searchLevelId = next;
}

/// The fights won so far, and the share of the lost one, of all on the way.
float SearchGodsData::LostProgress() const {
    const auto& tables = Tables::Get<SearchGodsDataSet>();
    const SearchGodsMainTableData* map = tables.SearchGodsMainList.Find(searchData.currentMapId);
    float all = 0, won = 0;
    const SearchGodsLevelTableData* stop = map ? tables.SearchGodsLevelList.Find(map->firstlevel) : nullptr;
    // The count ends the walk even if the `nextlevel` links run in a circle.
    for (size_t seen = 0; stop && seen < tables.SearchGodsLevelList.size(); ++seen) {
        // Must come before this stop's fights are added, as `all` still holds only those of
        // earlier stops. A fight already won at this stop counts one more.
        if (fightingBattleLevelId != 0 && (stop->levelid1 == fightingBattleLevelId || stop->levelid2 == fightingBattleLevelId))
            won = all + (searchData.passedBattleLevelId > 0 ? 1.f : 0.f);
        for (int fight : {stop->levelid1, stop->levelid2}) all += fight != 0 ? 1.f : 0.f;
        stop = tables.SearchGodsLevelList.Find(stop->nextlevel);
    }
    // With stops of 1, 2 and 2 fights, losing the second fight of the second stop halfway gives (2
    // + 0.5) / 5 = 0.5.
    return all > 0 ? std::clamp((won + currPassedPersent) / all, 0.f, 1.f) : 0;
}

}  // namespace Orvane
