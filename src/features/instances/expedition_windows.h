#pragma once

#include <array>

#include "data/instances/expedition_data.h"
#include "toolkit/button.h"
#include "ui/smart_res_window.h"

namespace Orvane {

struct BuffTableData;

/// An island on the map, with a star for each fight that was won there.
class IslandComponeot final : public Button {
public:
    void Init(const AnabasisInstanceDataTable& island);
    const AnabasisInstanceDataTable* Row() const { return row; }

private:
    const AnabasisInstanceDataTable* row = nullptr;
};

/// The map of the expedition.
class ExpeditionWindow final : public PageWindow {
public:
    WindowPage SelfPage() const override { return WindowPage::ExpeditionWindow; }
    void RegisterEvent() override;
    void Refresh() override;

protected:
    void OnInit() override;
    void OnShown() override;

private:
    static constexpr int islands = 5;

    void OnState(EventArgs* args);
    void OnReset();
    void Redraw();
    void ShowPurse();
    void OnReturn();
    void OpenIsland(int index);
    void OnIsland(EventContext& context);
    void OnBuffs();
    void OnResetButton();
    void OnBack();
    void OnHome();
};

/// Which island's fights are shown.
struct ExpedtionLevelArgs final : EventArgs {
    int island = 0;
    explicit ExpedtionLevelArgs(int island = 0) : island(island) {}
};

/// The fights of an island, its blessing and its chest.
class LevelWindow final : public EnforceWindow {
public:
    EnforceWindowPage SelfPage() const override { return EnforceWindowPage::LevelWindow; }
    void SetData(EventArgs* args) override;
    void RegisterEvent() override;

protected:
    void OnInit() override;
    void OnShown() override { OpenAnim(); }

private:
    static constexpr int places = 3;

    void Redraw();
    void OnLevel(EventContext& context);
    void OnDraw();
    void OnBuffs();
    void OnChest();

    const AnabasisInstanceDataTable* island = nullptr;
};

/// Up to three blessings, of which one may be taken.
class DrawCardWindow final : public EnforceWindow {
public:
    EnforceWindowPage SelfPage() const override { return EnforceWindowPage::DrawCardWindow; }
    void SetData(EventArgs* args) override;

protected:
    void OnInit() override;
    void OnShown() override { OpenAnim(); }

private:
    void OnCard(EventContext& context);
    int island = 0;
};

/// The blessings held, the latest first. Any tap closes it.
class BuffListComponent final : public Button {
public:
    static void Open(Window& over, Vec2 position, const std::vector<int>& buffs);
    static void CloseIn(Window& window);

private:
    void Init(const std::vector<int>& buffs);
};

}  // namespace Orvane
