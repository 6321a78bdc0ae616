#pragma once

#include <vector>

#include "platform/routine.h"
#include "toolkit/graph.h"
#include "toolkit/list.h"
#include "toolkit/progress_bar.h"

namespace Orvane::GameBattleMsg {
class HeroQueueInfo;
}

namespace Orvane {

class Avatar;

/// The boss, across the top of the screen: hit points with a pale part that follows, turn, buffs and skills. A tap tells all of it.
class BossMessageBar final : public Component {
public:
    void OnConstruct() override;

    void Init(Avatar& avatar);
    bool Shows(const Avatar& avatar) const;
    void RefreshHpBar(bool bRoundRefresh);
    void RefreshSpeedBar(const GameBattleMsg::HeroQueueInfo& info, float time);
    /// 0 acts next.
    void RefreshBossOrder(int order);
    void AddEXFire();
    void UpdateAllBuff();
    void UpdateAllSkill();

private:
    void ShowRewards(double part);
    /// The pale part follows once no blow has come for a while.
    Routine CatchUp();
    void OpenMsgWindow(int selectSkill);

    WeakRef<Avatar> bossAvatar;
    int heroId = 0;  ///< as whom it shows
    Ref<ProgressBar> bossStrip01, bossStrip02, bossStrip03, speedBossBar;
    Ref<List> buffList, skillList;
    Ref<Graph> fireEffectPos;
    std::vector<int> rateNumList;  ///< lost percents of hit points that bring a chest each
    Routines routines;
    RoutineHandle catchUp;
};

}  // namespace Orvane
