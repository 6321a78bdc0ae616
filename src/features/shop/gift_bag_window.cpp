/*
 * Takes a gift code from the player, sends it, and acts on the answer. The reply handler is
 * registered apart from any window: it hands out the rewards or shows the error, then posts an
 * event with the outcome. An open window hears that event and closes on success, or empties its
 * field for another try.
 */
#include "shop/gift_bag_window.h"

#include <algorithm>

#include "data/item/server_bag_data.h"
#include "data/server_data_manager.h"
#include "data/shop/server_shop_data.h"
#include "engine/script/class.h"
#include "protocol/account.pb.h"
#include "toolkit/text_input.h"
#include "ui/ui_manager.h"

namespace Orvane {

void GiftBagWindow::Register(MessageDispatcher& dispatcher) {
    dispatcher.On(
        [](const GameMessage::GameMessage_GCGiftCodeRET& reply) {
            const bool accepted = reply.result() == 0;
            accepted ? ServerShopData::TakeRewards(reply.rewards()) : ServerDataManager::ShowError(reply.result());
            EventSystem::Instance()->PostEvent(MessageDefine::OnGetGiftBag, std::make_shared<GiftBagArg>(accepted));
        },
        "GameMessageDispatcher.OnGCGiftCodeRET");
}

void GiftBagWindow::OnInit() {
    Build("UIRes/PersonWindow", "Giftbag");
    OnTap("btnClose", &GiftBagWindow::CloseSelf, "OnClose");
    OnTap("headChange", &GiftBagWindow::OnSend, "OnSend");
    Get<TextInput>("text")->OnChanged(Named(&GiftBagWindow::OnWritten, "OnWritten"));
}

void GiftBagWindow::OnShown() {
    events.On(MessageDefine::OnGetGiftBag, this, &GiftBagWindow::OnAnswer, "GiftBagWindow.OnGetGiftBag");
    Empty();
    OpenAnim();
}

void GiftBagWindow::Empty() {
    accepted.clear();
    Get("text")->SetText("");
}

// Checks the whole text after each change and puts the last good one back if any sign is wrong:
// "AB1" followed by a dash becomes "AB1" again. An empty text passes, so the player can delete
// everything.
void GiftBagWindow::OnWritten() {
    std::string text = Get("text")->Text();
    const bool fine = std::ranges::all_of(
        text, [](char sign) { return (sign >= '0' && sign <= '9') || (sign >= 'a' && sign <= 'z') || (sign >= 'A' && sign <= 'Z'); });
    if (fine) {
        accepted = std::move(text);
        return;
    }
    Get("text")->SetText(accepted);
    UIManager::Instance()->ShowPopWarningByIndex("CDK_INPUT_ONLY");
}

void GiftBagWindow::OnSend() {
    GameMessage::GameMessage_CGGiftCode request;
    request.set_activecode(Get("text")->Text());
    redeeming.Ask(request);
}

void GiftBagWindow::OnAnswer(EventArgs* args) {
    auto* answer = As<GiftBagArg>(args);
    answer && answer->getSuccess ? CloseSelf() : Empty();
}

SCRIPT_ARGS(GiftBagArg, getSuccess)

}  // namespace Orvane
