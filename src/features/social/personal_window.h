#pragma once

#include "ui/smart_res_window.h"

namespace Orvane {

/// The player himself: how he looks, how far he is, and how the device sounds.
class PersonalWindow final : public EnforceWindow {
public:
    EnforceWindowPage SelfPage() const override { return EnforceWindowPage::PersonalWindow; }
    void SetData(EventArgs* args) override;

protected:
    void OnInit() override;
    void OnShown() override;

private:
    void ShowHead();
    void OnChangeHead();
    void OnVolume();
    void OnMusicSwitch();
    void OnSoundSwitch();
    void OnVoiceSwitch();
    void OnFriendSwitch();
    void OnSwitchAccount();
    void OnGiftCode();
    void OnUserCenter();
    void OnService();
};

}  // namespace Orvane
