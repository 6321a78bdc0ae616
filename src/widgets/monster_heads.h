#pragma once

#include "toolkit/button.h"
#include "widgets/tip_panel.h"

namespace Orvane {

struct EnemyPropertyData;
struct HeroMainTableData;

/// An enemy of the coming fight, or a hero for hire.
class MonsterHead final : public Button {
public:
    static Ref<MonsterHead> Create();
    /// Stars and level of its own count from 0; with -1 the enemy's do.
    void Init(const HeroMainTableData* heroMain, const EnemyPropertyData* property, int stars = -1, int level = -1);
    void SetMultSelect(bool placed) { Get("multSelect")->SetVisible(placed); }
    void ShowMonsterMsgInfo();

private:
    const HeroMainTableData* heroMain = nullptr;
    const EnemyPropertyData* property = nullptr;
};

/// An enemy: basic values and skills.
class MonsterInfoUI final : public SharedTip<MonsterInfoUI> {
public:
    static constexpr const char* component = "MonsterInfo";
    void Init(const HeroMainTableData& heroMain, const EnemyPropertyData& property);

protected:
    void OnClose() override;
};

}  // namespace Orvane
