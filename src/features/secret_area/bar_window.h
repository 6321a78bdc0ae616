#pragma once

#include "data/secret_area/secret_area_args.h"
#include "ui/smart_res_window.h"
#include "widgets/count_down_component.h"

namespace Orvane {

/// Stands over every room of a way: what helps and hurts on it, the time that is left, the map, and the way out.
class BarWindow final : public EnforceWindow {
public:
    EnforceWindowPage SelfPage() const override { return EnforceWindowPage::BarWindow; }
    bool IsNotice() const override { return true; }
    void SetData(EventArgs* args) override;
    void RegisterEvent() override;
    void UnRegisterEvent() override;

protected:
    void OnInit() override;
    void Update() override;

private:
    void ShowLists();
    void OnClickMap();
    void OnCloseButton();

    SecretAreaRoomData room;
    WeakRef<EnforceWindow> map;  ///< opened from here
    Ref<CountDownComponent> countDown;
};

}  // namespace Orvane
