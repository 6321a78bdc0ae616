#include "account/return_key.h"

#include "data/localized_data_tool.h"
#include "engine/game_engine.h"
#include "toolkit/stage.h"
#include "ui/ui_manager.h"

namespace Orvane {
namespace {

Routine Watch() {
    Ref<Window> question;
    while (true) {
        if (Stage::KeyWentDown(Key::Escape)) {
            RetyrnKeyCtrl::OnChangeUser();
            question = UIManager::Instance()->GetCurTopWindow();
            if (question) question->isProtectWindow = true;
        }
        // The windows have had the key's release by now: it isn't meant for the question that the same press has opened.
        if (Stage::KeyWentUp(Key::Escape) && question) std::exchange(question, nullptr)->isProtectWindow = false;
        co_await NextFrame();
    }
}

}  // namespace

void RetyrnKeyCtrl::InitReturnKey(DevicePlatform platform) {
    if (platform == DevicePlatform::Android) GameEngine::Instance()->routines.Start(Watch());
}

void RetyrnKeyCtrl::OnChangeUser() {
    UIManager::Instance()->ShowWarning(LocalizedDataTool::GetString("LOGIN_SIGN_OUT"), [] { SDKUtil::Instance()->SwitchAccount(); });
}

}  // namespace Orvane
