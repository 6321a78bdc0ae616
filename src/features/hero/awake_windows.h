#pragma once

#include "ui/smart_res_window.h"

namespace Orvane {

class Graph;
struct HeroMainTableData;

/// What a stage has brought: an attribute and how much of it.
struct AwakePromptArgs final : EventArgs {
    std::string property, bonus;
    const HeroMainTableData* hero = nullptr;
    int stage = 0;  ///< from 0
    AwakePromptArgs() = default;
    AwakePromptArgs(std::string property, std::string bonus, const HeroMainTableData* hero, int stage)
        : property(std::move(property)), bonus(std::move(bonus)), hero(hero), stage(stage) {}
};

/// A hero in its awakened form.
struct AwakeShowArgs final : EventArgs {
    const HeroMainTableData* hero = nullptr;
    int star = 0;
    AwakeShowArgs() = default;
    AwakeShowArgs(const HeroMainTableData* hero, int star) : hero(hero), star(star) {}
};

/// After each of the first stages. It stays for a second, so that a hurried tap doesn't miss it.
class AwakePromptShowWindow final : public EnforceWindow {
public:
    EnforceWindowPage SelfPage() const override { return EnforceWindowPage::AwakePromptShowWindow; }
    void SetData(EventArgs* args) override;

protected:
    void OnInit() override;
    void OnShown() override { OpenAnim(); }
    void OnHide() override;
    void Update() override;

private:
    void OnTouch();
    float left = 0;  ///< seconds until it may close
};

/// After the last stage: who the hero was and is, what it can do now, and how good it has become.
class AwakeShowWindow final : public EnforceWindow {
public:
    EnforceWindowPage SelfPage() const override { return EnforceWindowPage::AwakeShowWindow; }
    void SetData(EventArgs* args) override;

protected:
    void OnInit() override;
    void OnHide() override;

private:
    void ShowSkill(const HeroMainTableData& hero);
};

/// Both forms side by side. It opens with the id of either (IntArg).
class AwakeFashionShowWindow final : public EnforceWindow {
public:
    EnforceWindowPage SelfPage() const override { return EnforceWindowPage::AwakeFashionShowWindow; }
    void SetData(EventArgs* args) override;

protected:
    void OnInit() override;
    void OnShown() override { OpenAnim(); }
};

}  // namespace Orvane
