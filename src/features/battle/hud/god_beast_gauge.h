#pragma once

#include "toolkit/button.h"
#include "toolkit/graph.h"
#include "toolkit/image.h"
#include "toolkit/progress_bar.h"

namespace Orvane::GameBattleMsg {
class GameBattle_GodBeastSkillRet;
}

namespace Orvane {

class Avatar;
class ModBattle;

/// The god beast of the player's team. In a room of several players it is the leader's, and obeys only him.
Avatar* TeamGodBeast(const ModBattle& battle);

/// The god beast's energy, as a ring around its portrait. A tap on a full one lets it strike.
class GodBeastGauge {
public:
    explicit GodBeastGauge(Component& content);

    /// The battle's first turn.
    void Init();
    void Refresh();
    void OnGodBeastSkill(const GameBattleMsg::GameBattle_GodBeastSkillRet& reply);
    void OnGodStartSkill();
    void SetVisible(bool visible);
    /// How far it is on its way to its next turn.
    void SetProcessBar(int timeline, float time);

private:
    enum class State { Filling, Full, Dead };
    void ShowPictures(const Avatar& beast);
    void SetState(State newState);
    void SetEnergy(int energy);
    void OnTap();
    /// The level that explains the god beast points at its button, until it is tapped.
    void ShowLesson();
    void TakeLessonBack();
    void CheckTrainRelseGodSkill();

    enum class Lesson { None, Begins, AsksForTap, WaitsForBeast };

    Component& content;
    Ref<Button> summonSkillButton;
    Ref<Image> summonImageBar;
    Ref<Object> spirtAnimaNum, summonButtonNormal, summonButtonFull;
    Ref<ProgressBar> speedGodBarBig;
    Ref<Graph> energyFull;
    State state = State::Filling;
    Lesson lesson = Lesson::None;
    int maxEnergy = 0;
    bool exists = false, visible = true;
};

}  // namespace Orvane
