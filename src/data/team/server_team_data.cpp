/*
 * Keeps the player's teams twice, as edited in dicTeam and as confirmed in serverTeamInfos, and
 * brings the two in line through three kinds of replies. A fetched list fills both copies. Submit
 * changes the edited copy at once and queues the team; the reply then copies it to the confirmed
 * side or puts the confirmed team back. The choice of a main team waits in a queue of its own.
 * Replies are matched to the front of these queues, so requests must be queued in the order in
 * which they are sent.
 */
#include "data/team/server_team_data.h"

#include <algorithm>

#include "data/common_args.h"
#include "data/hero/hero_requests.h"
#include "data/hero/server_hero_data.h"
#include "data/localized_data_tool.h"
#include "data/refusal.h"
#include "data/server_data.h"
#include "data/server_data_manager.h"
#include "engine/network/message_dispatcher.h"
#include "protocol/develop.pb.h"

namespace Orvane {

Team::Team(const GameMessage::TeamInfo& info) : tag(static_cast<TeamTag>(info.tag())), name(info.name()) {
    // Guids beyond the sixth are dropped, and places that the message doesn't reach stay 0.
    for (int i = 0; i < std::min(info.heroes_size(), MAX_TEAMMATE); ++i) heroes[static_cast<size_t>(i)] = info.heroes(i);
}

GameMessage::TeamInfo Team::Info() const {
    GameMessage::TeamInfo info;
    info.set_tag(static_cast<int>(tag));
    info.set_name(name);
    // Empty places go out as 0, because a unit's index in the list is its place.
    info.mutable_heroes()->Assign(heroes.begin(), heroes.end());
    return info;
}

int Team::HeroCount() const {
    return static_cast<int>(std::count_if(heroes.begin() + NORMAL_HERO_POS, heroes.end(), [](int64_t guid) { return guid != 0; }));
}

void ServerTeamData::Register(MessageDispatcher& dispatcher) {
    dispatcher.On(
        [](const GameMessage::GameMessage_GCFetchTeamRet& reply) {
            auto& teams = ServerData<ServerTeamData>();
            // Both queues are emptied before the early return below. Answers that still wait are
            // dropped without being called.
            teams.submitted.clear();
            teams.chosen.clear();
            if (BringsNothing(reply) && !teams.dicTeam.empty()) return;
            teams.dicTeam.clear();
            // Tag 0 is clamped to the first team, so noneChosen has to remember that the server
            // named none. A tag of 7 would become Four.
            teams.noneChosen = reply.mainteamtag() == 0;
            teams.curTeamTag = static_cast<TeamTag>(std::clamp(reply.mainteamtag(), 1, 4));
            for (const auto& team : reply.team_info_list()) teams.UpdateTeam(Team(team));
            // A name that the player hasn't given yet is the same for both sides.
            if (auto one = teams.dicTeam.find(TeamTag::One); one != teams.dicTeam.end() && one->second.name.empty())
                one->second.name = DefaultName(TeamTag::One);
            // Copied before CheckTeamMsg adds its prepared teams. Those are missing on the
            // confirmed side, so TeamDraft::Save sends one even if the player changes nothing in
            // it.
            teams.serverTeamInfos = teams.dicTeam;
            teams.CheckTeamMsg();
        },
        "GameMessageDispatcher.OnGCFetchTeam");
    dispatcher.On(
        [](const GameMessage::GameMessage_GCSubmitTeamRet& reply) {
            auto& teams = ServerData<ServerTeamData>();
            if (teams.submitted.empty()) return;
            // The entry leaves the queue before its answer runs, so an answer may call Submit
            // again.
            auto [team, answer] = std::move(teams.submitted.front());
            teams.submitted.pop_front();
            if (reply.result() == 0) {
                teams.UpdateServerTeam(team);
            } else {
                ServerDataManager::ShowError(reply.result());
                // Without a confirmed team the refused one is gone, and CheckTeamMsg prepares Two
                // to Four anew.
                teams.dicTeam.erase(team.tag);
                if (const Team* confirmed = teams.GetServerTeamInfoByTag(team.tag)) teams.UpdateTeam(*confirmed);
                teams.CheckTeamMsg();
            }
            if (answer) answer(reply.result() == 0);
            EventSystem::Instance()->PostEvent(MessageDefine::OnUnpdateTeam, std::make_shared<BoolArg>(reply.result() == 0));
        },
        "GameMessageDispatcher.OnSubmitTeamRET");
    dispatcher.On(
        [](const GameMessage::GameMessage_CGSetMainTeamTagRET& reply) {
            auto& teams = ServerData<ServerTeamData>();
            if (teams.chosen.empty()) return;
            if (reply.result() == 0) {
                // After a refusal curTeamTag stays as it was, and NextMainTeam falls back to it
                // once the queue is empty.
                teams.curTeamTag = teams.chosen.front();
                teams.noneChosen = false;
            } else {
                ServerDataManager::ShowError(reply.result());
            }
            teams.chosen.pop_front();
            EventSystem::Instance()->PostEvent(MessageDefine::OnChangeMainTeamRet);
        },
        "GameMessageDispatcher.OnSetMainTeamTagRET");
}

void ServerTeamData::Submit(const Team& team, Answer answer) {
    // The edited copy changes before the server answers. The queue holds its own copy, so what is
    // confirmed later is the team as it was sent, whatever has been edited since.
    UpdateTeam(team);
    submitted.emplace_back(team, std::move(answer));
    SendSubmitTeam(team);
}

void ServerTeamData::ChooseMainTeam(TeamTag tag) {
    // A tag that is already chosen or asked for isn't sent again, except when the server has none
    // and no question is out. After a fetch with tag 0, choosing One is sent although curTeamTag
    // is One; a second call before the reply returns here.
    if (tag == NextMainTeam() && !(noneChosen && chosen.empty())) return;
    chosen.push_back(tag);
    SendSetMainTeamTag(static_cast<int>(tag));
}

std::string ServerTeamData::DefaultName(TeamTag tag) {
    int number = static_cast<int>(tag);
    // Other tags, such as PvcDefense, have no default name and get an empty one.
    return number >= 1 && number <= 4 ? LocalizedDataTool::GetString("HERO_TEAM_DEFAULTNAME" + std::to_string(number)) : "";
}

/// Teams that the player hasn't made yet begin with the first one's leader and god beast.
void ServerTeamData::CheckTeamMsg() {
    auto one = dicTeam.find(TeamTag::One);
    if (one == dicTeam.end()) return;
    for (TeamTag tag : {TeamTag::Two, TeamTag::Three, TeamTag::Four}) {
        Team team;
        team.tag = tag;
        team.name = DefaultName(tag);
        // Copies places 0 and 1; the four heroes' places stay 0.
        std::copy_n(one->second.heroes.begin(), Team::NORMAL_HERO_POS, team.heroes.begin());
        // try_emplace leaves a team alone that is already there, so this may run again after any
        // change.
        dicTeam.try_emplace(tag, team);
    }
}

const Team* ServerTeamData::GetTeamInfoByTag(TeamTag tag) const {
    auto found = dicTeam.find(tag);
    return found == dicTeam.end() ? nullptr : &found->second;
}

const Team* ServerTeamData::GetServerTeamInfoByTag(TeamTag tag) const {
    auto found = serverTeamInfos.find(tag);
    return found == serverTeamInfos.end() ? nullptr : &found->second;
}

void ServerTeamData::Complete(Team& team) const {
    const auto& roster = ServerData<ServerHeroData>();
    auto fill = [&](size_t place, const auto& owned) {
        const Team* one = GetTeamInfoByTag(TeamTag::One);
        int64_t& unit = team.heroes[place];
        // An occupied place is kept. An empty one takes the first team's unit, then the first in
        // the roster's list, and stays 0 if both are missing.
        if (!unit && one) unit = one->heroes[place];
        if (!unit && !owned.empty()) unit = owned.front()->GetGUID();
    };
    fill(Team::LEADER_POS, roster.GetLeaderHeroList());
    fill(Team::GODBEAST_POS, roster.GetGodBeastList());
}

void ServerTeamData::UpdateUnits(const GameMessage::TeamDetailInfo& detail) {
    auto& roster = ServerData<ServerHeroData>();
    if (detail.has_leader()) roster.Update(detail.leader());
    if (detail.has_godbeast()) roster.Update(detail.godbeast());
    // A hero without attr leaves the roster as it is, though UpdataTeamDetailInfo still gives him
    // his place.
    for (const auto& hero : detail.heroes())
        if (hero.has_attr()) roster.Update(hero);
}

void ServerTeamData::UpdataTeamDetailInfo(const GameMessage::TeamDetailInfo& detail) {
    UpdateUnits(detail);
    Team team;
    team.tag = static_cast<TeamTag>(detail.tag());
    const Team* known = GetTeamInfoByTag(team.tag);
    // A name in the message wins, then the one already stored, then the default.
    team.name = !detail.name().empty() ? detail.name() : known ? known->name : DefaultName(team.tag);
    // A leader or god beast that the message lacks reads as guid 0, which empties the place.
    team.heroes[Team::LEADER_POS] = detail.leader().guid();
    team.heroes[Team::GODBEAST_POS] = detail.godbeast().guid();
    size_t place = Team::NORMAL_HERO_POS;
    for (const auto& hero : detail.heroes())
        if (place < team.heroes.size()) team.heroes[place++] = hero.guid();
    // Changes the edited copy alone; serverTeamInfos keeps what was confirmed.
    UpdateTeam(team);
}

void ServerTeamData::RemoveHero(int64_t guid) {
    // Both copies lose him, so that his leaving doesn't look like an edit when a team is compared
    // with its confirmed copy.
    for (auto* teams : {&dicTeam, &serverTeamInfos})
        for (auto& [tag, team] : *teams) std::ranges::replace(team.heroes, guid, int64_t{0});
}

// Searches the edited teams, leaders and god beasts included. Ask with a real guid: 0 matches an
// empty place.
bool ServerTeamData::IsInTeam(int64_t guid) const {
    return std::ranges::any_of(
        dicTeam, [&](const auto& entry) { return std::ranges::find(entry.second.heroes, guid) != entry.second.heroes.end(); });
}

int ServerTeamData::GetOneTeamLeaderConfigID() const {
    const Team* one = GetTeamInfoByTag(TeamTag::One);
    Ref<LeaderHero> leader = one ? ServerData<ServerHeroData>().GetLeaderHero(one->heroes[Team::LEADER_POS]) : nullptr;
    return leader ? leader->GetConfigId() : 0;
}

Team ServerTeamData::GetLocalTeam(const std::string& key) {
    Team team;
    const auto& stored = ServerDataManager::Instance()->userClientData.localTeam;
    auto found = stored.find(key);
    if (found == stored.end()) return team;
    for (size_t place = 0; place < std::min(team.heroes.size(), found->second.size()); ++place) {
        int64_t guid = found->second[place];
        // A guid that comes twice keeps its first place, and 0 is skipped as long as a place is
        // empty. With 5 and 7 in the roster, a stored 5, 0, 5, 7 becomes 5, 0, 0, 7, 0, 0. Tag and
        // name stay unset.
        bool twice = std::ranges::find(team.heroes, guid) != team.heroes.end();
        if (!twice && ServerData<ServerHeroData>().GetHeroBaseByGuid(guid)) team.heroes[place] = guid;
    }
    return team;
}

void ServerTeamData::FirstTimeChangeOneTeamName() {
    auto one = dicTeam.find(TeamTag::One);
    // Once renamed, the team no longer matches and later calls do nothing. A refusal brings the
    // confirmed name back, so the next call tries again.
    if (one == dicTeam.end() || one->second.name != "T1") return;
    one->second.name = DefaultName(TeamTag::One);
    Submit(Team(one->second));
}

}  // namespace Orvane
