/*
 * Turns a prepared fight into messages for the server. Start() checks the stamina, sends the team,
 * notes it locally for some kinds of fight, records the cost and then calls Request(), which picks
 * the message by scene type. The team travels ahead in a message of its own; the request adds only
 * guests or watchers. What the fight is lies in the struct's fields, while who fights comes from
 * the TeamDraft.
 */
#include "team/fight.h"

#include "data/constant_table.h"
#include "data/hero/hero_requests.h"
#include "data/instances/search_gods_data.h"
#include "data/instances/tower_table.h"
#include "data/instances/watch_seats.h"
#include "data/item/items.h"
#include "data/level/level_table.h"
#include "data/localized_data_tool.h"
#include "data/room/battle_door.h"
#include "data/server_data.h"
#include "data/server_data_manager.h"
#include "data/team/team_draft.h"
#include "protocol/pve.pb.h"
#include "protocol/shared.pb.h"
#include "ui/fight_end.h"
#include "widgets/material_check.h"

namespace Orvane {
namespace {

constexpr int noPlace = -1;  ///< of a hero whom nobody has hired

/// Helpers from outside. False when there are none.
bool FillHelp(GameMessage::TeamHeroData& help, const TeamDraft& draft) {
    bool any = false;
    for (const auto& [place, guest] : draft.Seats().guests) {
        if (guest.kind == TeamGuest::Kind::Friend && guest.friendGuid && guest.heroGuid) {
            help.set_assistfriend(guest.friendGuid);
            help.set_assistheroguid(guest.heroGuid);
            help.set_assistheropos(place);
            any = true;
        }
        if (guest.kind == TeamGuest::Kind::Hired && guest.hireId) {
            help.set_hireheroid(guest.hireId);
            help.set_hireheropos(place);
            any = true;
        }
    }
    return any;
}

}  // namespace

const LevelInfoData* Fight::Level() const {
    return Tables::Get<LevelDataSet>().GetLevelInfo(levelId);
}

int Fight::Physical() const {
    const LevelInfoData* level = Level();
    // The raised price applies as soon as the flag is set. A missing level costs 0.
    return !level ? 0 : raised ? level->raisephysical : level->physical;
}

std::string Fight::Title() const {
    const LevelInfoData* level = Level();
    if (!level) return "";
    if (sceneType == SceneTypeEnum::InfiniteTower)
        for (const InfiniteTowerLevelData& stage : Tables::Get<InfiniteTowerDataSet>().InfiniteTowerLevelList)
            if (levelId == stage.battlegroup_easy || levelId == stage.battlegroup_hard)
                return LocalizedDataTool::GetStringWithFormat("TOWER_NAME", stage.storey);
    return LocalizedDataTool::GetString(level->Name);
}

void Fight::SendTeam(TeamDraft& draft) {
    // Saving comes before choosing, so that the tag chosen as main stands for the team as it is
    // shown now.
    draft.Save();
    ServerData<ServerTeamData>().ChooseMainTeam(draft.Shown().tag);
}

void Fight::SendTeamOnce(const TeamDraft& draft) {
    // Works on a copy: the draft keeps its tag and can still be saved as a preset later.
    Team team = draft.Shown();
    team.tag = TeamTag::None;
    SendSubmitTeam(team);
}

bool Fight::Start(TeamDraft& draft, Keeps keeps) const {
    // First of all steps, so a fight that cannot be paid for changes neither the main team nor the
    // local record.
    if (!CheckMaterialIsFull(CommonEnum::StaminaId, Physical(), true)) return false;
    if (keeps == Keeps::Preset) SendTeam(draft);
    else SendTeamOnce(draft);
    if (std::string key = LocalTeamKey(); !key.empty()) {
        const auto& heroes = draft.Shown().heroes;
        // Remembers the heroes by place, empty places included, under the key of this kind of
        // fight.
        ServerDataManager::Instance()->userClientData.UpdateLocalTeam(key, {heroes.begin(), heroes.end()});
    }
    const LevelInfoData* level = Level();
    // Set before the request goes out, from the same Physical() that was checked above. The second
    // number is the level's consumeProp1, but 0 in the tower or without a level.
    inBattleCost = InBattleCost{Physical(), level && sceneType != SceneTypeEnum::InfiniteTower ? level->consumeProp1 : 0};
    Request(draft);
    // True means that the steps were gone through, not that the server has agreed.
    return true;
}

std::string Fight::LocalTeamKey() const {
    switch (sceneType) {
        case SceneTypeEnum::Challenge:
        case SceneTypeEnum::Awake:
        case SceneTypeEnum::ActivityExp:
        // These kinds keep one team per instance: instance 7 has the key "7". SearchGods shares a
        // single key, taken from the constants.
        case SceneTypeEnum::ActivityGold: return std::to_string(instanceId);
        case SceneTypeEnum::SearchGods: return std::to_string(ConstantDataTool::GetIntVal("search_gods"));
        default: return "";
    }
}

void Fight::Request(const TeamDraft& draft) const {
    using namespace GameMessage;
    TeamHeroData help;
    bool helped = FillHelp(help, draft);
    switch (sceneType) {
        case Orvane::SceneTypeEnum::Normal: {
            GameMessage_CGEnterScene request;
            request.set_config_id(levelId);
            request.set_multiplicity(raised);
            // Here the help is attached only if there is some, whereas challenges below attach it
            // even when it is empty.
            if (helped) *request.mutable_teamherodata() = help;
            return void(BattleDoor::Ask(request));
        }
        case Orvane::SceneTypeEnum::Challenge:
        case Orvane::SceneTypeEnum::Awake: {
            GameMessage_CGEnterChallengeInstance request;
            request.set_instanceid(instanceId);
            request.set_levelinfoid(levelId);
            *request.mutable_teamherodata() = help;
            return void(BattleDoor::Ask(request));
        }
        case Orvane::SceneTypeEnum::SearchGods: return ServerData<SearchGodsData>().RequireFightGods(levelId);
        case Orvane::SceneTypeEnum::ActivityExp:
        case Orvane::SceneTypeEnum::ActivityGold: {
            GameMessage_CGEnterActivityInstance request;
            request.set_instanceid(instanceId);
            request.set_levelinfoid(levelId);
            request.set_scenetype(static_cast<int>(sceneType));
            if (sceneType == Orvane::SceneTypeEnum::ActivityExp) {
                // Those who watch are read at the moment of asking, so seats changed while the
                // page was open are included.
                auto watching = ServerData<WatchSeats>().Watching(instanceId);
                request.mutable_teamherodata()->mutable_expheroguidlist()->Assign(watching.begin(), watching.end());
            }
            return void(BattleDoor::Ask(request));
        }
        case Orvane::SceneTypeEnum::InfiniteTower: {
            GameMessage_CGFightInfiniteTower request;
            request.set_difficulty(difficulty);
            // The tower's request names a hired hero in any case: id 0 at place -1 stands for
            // nobody.
            if (!help.has_hireheroid()) {
                help.set_hireheroid(0);
                help.set_hireheropos(noPlace);
            }
            *request.mutable_teamherodata() = help;
            return void(BattleDoor::Ask(request));
        }
        default: return;
    }
}

}  // namespace Orvane
