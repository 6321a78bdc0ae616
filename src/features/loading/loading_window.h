#pragma once

#include <functional>
#include <memory>
#include <string>
#include <unordered_map>
#include <vector>

#include "data/loading_window_args.h"
#include "data/table.h"
#include "engine/game_engine.h"
#include "ui/smart_res_window.h"
#include "ui/tilted_look.h"

namespace Orvane {

struct LoadingPicTableData {
    int id = 0, group = 0;
    std::string des;  ///< the picture's name
};

struct LoadingTipsTableData {
    int id = 0, group = 0;
    int des = 0;  ///< text id
};

/// Pictures and tips for loading screens, in groups.
class LoadingDataSet final : public TableSet {
public:
    static constexpr std::string_view file = "LoadingData";
    void OnLoadFinished() override;
    /// One of the groups, and one of it; empty or 0 when there is none.
    std::string RandLoadingPicStr(const std::vector<int>& groups) const;
    int RandLoadingTipsDes(const std::vector<int>& groups) const;

    Rows<LoadingPicTableData> LoadingPicList{this, "LoadingPicList"};
    Rows<LoadingTipsTableData> LoadingTipsList{this, "LoadingTipsList"};

private:
    std::unordered_map<int, std::vector<const LoadingPicTableData*>> LoadingPicGroupDict;
    std::unordered_map<int, std::vector<const LoadingTipsTableData*>> LoadingTipsGroupDict;
};

/// The screen that covers the way from one part of the game to another.
class LoadingWindow final : public SmartResWindow {
public:
    explicit LoadingWindow(EventModTransmitArgs& args);
    /// The level that a battle is loaded for; 0 for none. Set by who knows battles.
    static std::function<int(EventArgs*)> levelOf;
    /// Whether the battle that is loaded begins only when all players are ready. Set by the same.
    static inline std::function<bool()> waitsForOthers;

protected:
    void Update() override;
    void OnInit() override;
    void OnShown() override;
    void OnHide() override;

private:
    void Init();
    void SetShowProgress(bool show);
    void ChangeLoadingState(EventArgs* args);

    std::shared_ptr<EventModTransmitArgs> transmitArgs;
    std::unique_ptr<TiltedLook> look;  ///< while the city's gate is seen
};

/// The opening's own way into the next part of the game.
class IntroTransmitWindow final : public SmartResWindow {
public:
    void StartPlayTransmit(std::function<void()> played);
    void FitScreen() override;

protected:
    void OnInit() override;
};

/// Covers the switch from one module to another.
class LoadingManager {
public:
    LoadingManager();
    ~LoadingManager();

private:
    void OnTransmitMod(EventArgs* args);
    void OnTransmitModEnd();
    void StartTransmitMod();

    std::shared_ptr<EventModTransmitArgs> transmitArgs;
    Ref<Window> win;
    bool opened = false;
    bool covering = false;  ///< the screen still fades in; the module below may go on meanwhile
    EventScope events;
};

}  // namespace Orvane
