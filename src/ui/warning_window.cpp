/*
 * Asks the player a question and passes the answer on. SetData takes the argument object that
 * carries texts, options and handlers, and a tap closes the window, calls the matching handler and
 * posts an event for listeners. The argument stays in warningArg from one call to the next, and
 * UnRegisterEvent swaps it for an empty one. The variant for items shares the cancelling but has
 * its own layout, filling and confirming.
 */
#include "ui/warning_window.h"

#include <cstdlib>

#include "data/item/items.h"
#include "data/localized_data_tool.h"
#include "engine/script/class.h"
#include "platform/clock.h"
#include "toolkit/loader.h"
#include "ui/ui_tool.h"

namespace Orvane {

// Both hooks start empty and are tested before use. Without rememberTip the check box is not
// reported, and without checkMaterial the stock counts as sufficient.
std::function<void(const std::string&, bool)> WarningWindow::rememberTip;
std::function<bool(int, int)> WarningContainIconWindow::checkMaterial;

// The constructor with a text delegates to this one, so each question has a check box label unless
// its caller sets another.
WarningWindowArg::WarningWindowArg() : warningTipText(LocalizedDataTool::GetString("GUILD_NO_PROMPT")) {}

void WarningWindow::OnInit() {
    Build("UIRes/WarningWindowA", "WarningWindowA");
    SetSortingOrder(3000);
    warningText = Get("Des");
    selectButton = Get<Button>("selectButton");
    // The check box is its own label: setting the tip's text sets the button's title.
    warningTip = selectButton;
    OnTap("OKButton1", &WarningWindow::OnConfirmButton, "OnConfirmButton");
    OnTap("OKButton2", &WarningWindow::OnConfirmButton, "OnConfirmButton");
    OnTap("CancelButton", &WarningWindow::OnCancelButton, "OnCancelButton");
    OnTap("btnClose", &WarningWindow::Close, "Close");
}

void WarningWindow::SetData(EventArgs* args) {
    auto* given = As<WarningWindowArg>(args);
    // Sharing ownership keeps the handlers alive while the question is open. It requires that the
    // caller holds the argument in a shared_ptr. A null or foreign argument gives an empty
    // question.
    warningArg = given ? std::static_pointer_cast<WarningWindowArg>(given->shared_from_this()) : std::make_shared<WarningWindowArg>();
    warningText->SetText(warningArg->text);
    warningTip->SetText(warningArg->warningTipText);
    selectButton->SetSelected(false);
    ChangeStyle();
    // Unscaled time, so that the wait in CameBefore doesn't depend on the game's speed.
    askedAt = Clock::UnscaledNow();
    InitBackwardCallEventStack();
    if (warningArg->mustAnswer) AddBackwardCallEventStack(Delegate<>(this, &WarningWindow::Close));
}

// warningArg is replaced and never set to null, because the other methods read it without a test.
void WarningWindow::UnRegisterEvent() {
    warningArg = std::make_shared<WarningWindowArg>();  // whoever opens it next must not answer the old question
}

/// Nobody awaits a question that must be answered: the finger was on its way to what lay there, and he can't have read it yet.
bool WarningWindow::CameBefore() const {
    constexpr double takenIn = 0.5;
    // A question asked at 10.0 ignores a tap at 10.3 and takes one at 10.5.
    return warningArg->mustAnswer && Clock::UnscaledNow() - askedAt < takenIn;
}

// An optional question closes without handler or event. One that must be answered takes this as
// cancelling if it has two buttons, and as confirming if it has one.
void WarningWindow::Close() {
    if (!warningArg->mustAnswer) return CloseSelf();
    if (CameBefore()) return;
    warningArg->style == WarningStyle::ConfirmCancel ? OnCancelButton() : OnConfirmButton();
}

void WarningWindow::ChangeStyle() {
    Pages("Button")->SetPage(warningArg->style == WarningStyle::ConfirmCancel ? "two" : "one");
    Pages("type")->SetPage(warningArg->haveTipFlag ? "tips" : "none");
}

void WarningWindow::OnConfirmButton() {
    // This copy keeps the question and its handlers alive when closing, or a handler that asks
    // something new, replaces warningArg.
    auto arg = warningArg;
    if (arg->notSelectCall && !selectButton->Selected()) return arg->notSelectCall();
    // Reported before closing, while the check box still shows this question's state.
    if (arg->save && arg->haveTipFlag && rememberTip) rememberTip(arg->text, selectButton->Selected());
    CloseSelf();
    EventSystem::Instance()->PostEvent(MessageDefine::WarningConfirm, arg);
    if (arg->confirmCall) arg->confirmCall();
}

void WarningWindow::OnCancelButton() {
    if (CameBefore()) return;
    auto arg = warningArg;
    // First closed, so that what the answer opens isn't closed in its place.
    CloseSelf();
    if (arg->cancelCall) arg->cancelCall();
    if (auto* bus = EventSystem::Instance()) bus->PostEvent(MessageDefine::WarningCancel, arg);
}

// Parsing stops at the first character that doesn't fit, so an empty text gives 0.
int64_t WarningContainIconWindowArg::Count() const {
    std::string digits = num;
    std::erase(digits, ',');
    return std::strtoll(digits.c_str(), nullptr, 10);
}

// Replaces the base's OnInit without calling it, so warningText, warningTip and selectButton stay
// unset here. For that reason SetData and OnConfirmButton must not fall back on the base versions,
// which use them.
void WarningContainIconWindow::OnInit() {
    Build("UIRes/WarningWindowA", "PropsConfirmationWindow");
    OnTap("OKButton2", &WarningContainIconWindow::OnConfirmButton, "OnConfirmButton");
    OnTap("CancelButton", &WarningContainIconWindow::OnCancelButton, "OnCancelButton");
}

void WarningContainIconWindow::SetData(EventArgs* args) {
    auto* given = As<WarningContainIconWindowArg>(args);
    auto arg = given ? std::static_pointer_cast<WarningContainIconWindowArg>(given->shared_from_this())
                     : std::make_shared<WarningContainIconWindowArg>();
    warningArg = arg;
    Get("Des")->SetText(arg->text);
    // The layout has two sets of amount and icon; both are filled, whichever page is shown.
    for (const char* amount : {"num", "numType2"}) {
        Get(amount)->SetText(arg->num);
        Get(amount)->SetColor(arg->isEough ? Color{255, 255, 255} : Color{255, 96, 84});
    }
    Get("OKButton2")->SetGrayed(!arg->isEough);
    Pages("type")->SetPage(arg->isLong ? "long" : "short");
    Get("goodsName")->SetText(arg->isLong ? arg->name : "");
    const IItem* material = arg->isLong ? ItemSetMsgCtrl::GetItemTableData(arg->id) : nullptr;
    Get("materialName")->SetText(material ? LocalizedDataTool::GetString(material->GetName()) : "");
    // Without a question there is nothing to cancel, but one button must lead out.
    Get("CancelButton")->SetVisible(arg->prosStyle == WarningStyle::ConfirmCancel);
    for (const char* icon : {"icon", "iconType2"}) Get<Loader>(icon)->SetUrl(UITool::GetResourceIcon(arg->icon));
}

void WarningContainIconWindow::OnConfirmButton() {
    auto arg = std::dynamic_pointer_cast<WarningContainIconWindowArg>(warningArg);
    // After UnRegisterEvent warningArg is a plain WarningWindowArg, the cast gives null and the
    // window just closes.
    if (!arg) return CloseSelf();
    // Selling and ids below 0 skip the check. It runs before the window closes; if it fails, the
    // event is still posted but confirmCall is not run.
    bool enough = arg->isSell || arg->id < 0 || !checkMaterial || checkMaterial(arg->id, static_cast<int>(arg->Count()));
    CloseSelf();
    EventSystem::Instance()->PostEvent(MessageDefine::WarningConfirm, arg);
    if (enough && arg->confirmCall) arg->confirmCall();
}

SCRIPT_ARGS(WarningWindowArg, text, confirmCall, cancelCall, style, haveTipFlag, warningTipText, notSelectCall, save, confirmFunc,
            cancelFunc, mustAnswer)
SCRIPT_ARGS_OF(WarningWindowArg, WarningContainIconWindowArg, id, icon, num, name, prosStyle, isEough, isLong, isSell)

}  // namespace Orvane
