/*
 * Fills and wires three small popups of the chat: the current horn, the offer to buy horns, and
 * the report. Their close buttons only hide them, so they can be shown again.
 */
#include "social/chat_popups.h"

#include "engine/game_engine.h"
#include "ui/ui_manager.h"
#include "widgets/chat_text.h"
#include "widgets/player_head.h"

namespace Orvane {

void ChatHornPopup::SetInfo(const ChatMessage& horn) {
    if (horn.channel != ChatChannel::Horn) return;
    // Without a sender the head is hidden and both texts are emptied, so nothing of an earlier
    // horn stays.
    Get("HeroIcon")->SetVisible(horn.sender.has_value());
    if (horn.sender) Get<IconPlayerHead>("HeroIcon")->Init(*horn.sender);
    Get("name")->SetText(horn.sender ? horn.sender->name : "");
    Get("Content")->SetText(horn.sender ? WordsOf(horn) : "");
}

void ChatBuyHornPopup::OnConstruct() {
    for (const char* button : {"Closebtn", "CancelBtn"}) Get(button)->SetClick([this] { SetVisible(false); });
    Get("BuyBtn")->SetClick([this] { OnBuy(); });
}

void ChatBuyHornPopup::OnBuy() {
    UIManager& ui = *UIManager::Instance();
    // Outside the main city only the warning comes, and both the popup and the chat stay open.
    if (!GameEngine::Instance()->IsInMainCity()) return ui.ShowPopWarningByIndex("CHAT_NO_SHOPPING");
    SetVisible(false);
    ui.CloseEnforceWindow(EnforceWindowPage::ChatWindow);
    ui.GoToPage(WindowPage::ShopWindow);
}

void ChatReportPopup::OnConstruct() {
    for (const char* button : {"Closebtn", "confirmBtn"}) Get(button)->SetClick([this] { SetVisible(false); });
}

}  // namespace Orvane
