#pragma once

#include <memory>
#include <vector>

#include "data/secret_area/secret_area_args.h"
#include "toolkit/button.h"
#include "ui/smart_res_window.h"

namespace Orvane {

/// A room on the map.
class SecretAreaRoomButton final : public Button {
public:
    enum class State { Normal, Pass, Current, Next };

    State GetState() const { return static_cast<State>(GetController("state")->Index()); }
    void SetState(State state) { GetController("state")->SetIndex(static_cast<int>(state)); }
    void SetType(int type) { GetController("type")->SetIndex(type); }
};

/// The map of the way: where the team has been, where it stands, and, while it chooses, where the roads lead. The leader chooses; to
/// others, and from the bar of a run, it only shows.
class SecretAreaMapWindow final : public EnforceWindow {
public:
    EnforceWindowPage SelfPage() const override { return EnforceWindowPage::SecretAreaMapWindow; }
    bool IsOpaqueFullScreen() override { return true; }
    void SetData(EventArgs* args) override;
    void FitScreen() override;

protected:
    void OnInit() override;
    void OnShown() override;
    void OnHide() override;
    void Update() override;

private:
    using State = SecretAreaRoomButton::State;

    void ShowMap(const SecretareaMapResTableData& look);
    void LoadPictures();
    void ShowRooms();
    void ShowCountDown();
    void ScrollTo(const SecretAreaRoomButton& room);
    /// None for rooms that the map lacks.
    Ref<SecretAreaRoomButton> ButtonOf(int room) const;
    const SecretareaMapInfoTableData* RealRoom(const SecretareaMapInfoTableData& room) const;

    void OnSelect(int position);
    void OnSelectRoad(EventArgs* args);
    void OnSymbol();
    void CloseSymbol() { Pages("Button")->SetIndex(0); }

    SecretAreaMapWindowArgs shown;
    int mapId = 0, shownSeconds = -1;
    std::string pictures;
    Ref<Component> map;
    std::vector<Ref<SecretAreaRoomButton>> rooms;  ///< by position, from 1
};

}  // namespace Orvane
