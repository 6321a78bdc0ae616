#pragma once

#include <functional>
#include <initializer_list>
#include <span>
#include <string_view>

#include "data/table.h"
#include "data/unlock/unlock_rules.h"
#include "toolkit/component.h"
#include "toolkit/graph.h"
#include "ui/window_pages.h"

namespace Orvane {

class SceneObject;

/// How much faster than the town a thing moves that lies before or behind it.
struct MainCityMoveData {
    int id = 0;
    std::string name;
    float speed = 0;
};
class MainCityMoveDataSet final : public TableSet {
public:
    static constexpr std::string_view file = "MainCityMoveData";

    /// 1 for a layer that the table doesn't know.
    float GetMoveSpeed(const std::string& name) const;

    Rows<MainCityMoveData, std::string> moveDatas{this, "moveDatas", &MainCityMoveData::name};
};

/// What the city's buildings and boats lead to, and what waits there.
struct Entrance {
    static constexpr int none = -1;

    const char* button;
    const char* call;  ///< by which scripts take its place
    WindowPage page = WindowPage::Null;
    EnforceWindowPage popup = EnforceWindowPage::Null;
    int redDot = none, newMark = none;
    bool lockable = true;

    bool IsPage() const { return page != WindowPage::Null; }
    bool IsLocked(bool warning) const { return lockable && UnlockRules::WindowIsLock(IsPage() ? NameOf(page) : NameOf(popup), warning); }
};

/// The scrolled town with its figures and layers.
class Town {
public:
    explicit Town(Component& pane);

    static std::span<const Entrance> Entrances();
    Ref<Component> Button(std::string_view name) const { return view->Get<Component>(name); }
    /// Locks what the player hasn't reached yet; everything else gets its figure and its name.
    void Refresh();
    /// The carnival comes and goes.
    void ShowCarnival(bool on);
    void ScrollTo(float wanted);
    /// A frame's part of what always moves.
    void Update();

    void HideNames();
    /// The names of some turn into view.
    void EnterNames(std::initializer_list<const char*> buttons);
    /// All that are still hidden, at once.
    void ShowNames();

private:
    void Place();
    void Fill(Component& button, const char* place, const std::function<Ref<SceneObject>()>& make);
    void Stand(Component& button, const std::string& figure);

    struct Layer {
        Ref<Object> object;
        float x, speed;
    };
    Ref<Component> view;
    float part = 0.5f, width = 0;  ///< what is shown of its length, and on how much room
    std::vector<Layer> layers, clouds;
    std::vector<Ref<Graph>> moving;
    float time = 0;
    size_t turn = 0;
    bool namesHidden = false;
};

}  // namespace Orvane
