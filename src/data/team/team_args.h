#pragma once

#include <map>
#include <set>
#include <vector>

#include "data/common_args.h"
#include "data/hero/carried_hp.h"
#include "data/hero/units.h"
#include "data/team/server_team_data.h"

namespace Orvane {

/// The kinds of fights, as the server numbers them.
enum class SceneTypeEnum {
    All = 0,
    Normal = 1,
    Challenge = 2,
    Awake = 3,
    SecretArea = 4,
    SearchGods = 5,
    ActivityExp = 6,
    ActivityGold = 7,
    InfiniteTower = 8,
    Pvc = 9,
    Pvp = 10
};

/// What the editor of teams lets the player change.
enum class OpenType { Null, Leader, Godbeast, NormalHero, AssistHero, HiredHero, FollowHero, PVCHero };

/// Somebody who isn't the player's and takes a place in his team for one fight. The own hero of that place rests meanwhile.
struct TeamGuest {
    /// Partners play themselves, and choose who stands in their places: perhaps nobody yet.
    enum class Kind { Story, Friend, Hired, Partner } kind = Kind::Story;
    int hero = 0, level = 0, star = 0, fashion = 0;
    Ref<HeroBase> unit;                    ///< all about him, of partners only
    int64_t friendGuid = 0, heroGuid = 0;  ///< who lends which
    int hireId = 0;                        ///< the tower's offer
};

/// What a fight decides about the places of a team.
struct TeamSeats {
    std::map<int, TeamGuest> guests;         ///< by place
    std::set<int> barred;                    ///< who stands there stays outside
    std::set<int64_t> resting;               ///< heroes who may not fight again yet
    std::map<int64_t, std::string> refused;  ///< units who may not come, and what the player reads when he asks them
    std::map<int, std::string> closed;       ///< places that aren't open yet, and what they wait for
    CarriedHp carried = CarriedHp::None;     ///< wounds of earlier fights count

    bool IsFixed(int place) const {
        auto guest = guests.find(place);
        return guest != guests.end() && (guest->second.kind == TeamGuest::Kind::Story || guest->second.kind == TeamGuest::Kind::Partner);
    }
};

/// The fight that a team page prepares.
struct TeamPageArgs final : WinPageArgs {
    int levelId;
    bool storyLevel;  ///< entered from the story's text: the way back leads past it
    SceneTypeEnum sceneType = SceneTypeEnum::Normal;
    int instanceId = 0;            ///< of a challenge or an activity
    int difficulty = 0;            ///< which of the tower's ladders
    std::vector<int64_t> resting;  ///< heroes who have fought already
    int islandLevel = 0;           ///< of the expedition; `instanceId` is the island
    explicit TeamPageArgs(int levelId = 0, bool storyLevel = false) : levelId(levelId), storyLevel(storyLevel) {}
};

/// What the editor is opened with.
struct TeamToEditorMsgArgs final : EventArgs {
    TeamTag tag = TeamTag::None;  ///< none means the first team
    OpenType openType = OpenType::Null;
    SceneTypeEnum sceneType = SceneTypeEnum::All;
    int instanceId = 0;  ///< whose audience it is
    TeamSeats seats;
};

/// OnChangeEditorTeamHero: the team as the player changes it, before he saves it.
struct TeamEditorChangeHeroArgs final : EventArgs {
    Team teamInfo;
    OpenType openType = OpenType::Null;
    int pos = -1;                            ///< what has changed; -1: a guest has left
    std::shared_ptr<const TeamGuest> guest;  ///< who has come
};

/// OnExitEditor.
struct ExitEditorMsgArgs final : EventArgs {
    TeamTag tag = TeamTag::None;
    OpenType openType = OpenType::Null;
};

/// A team's name: the one to change, and the new one, which OnEditName brings.
struct EditNameArgs final : EventArgs {
    std::string text;
    explicit EditNameArgs(std::string text = {}) : text(std::move(text)) {}
};

}  // namespace Orvane
