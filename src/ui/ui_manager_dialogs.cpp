// The questions and short texts that the whole game shows.
#include "data/localized_data_tool.h"
#include "platform/log.h"
#include "ui/explain_windows.h"
#include "ui/help_window.h"
#include "ui/ui_manager.h"
#include "ui/warning_window.h"

namespace Orvane {
namespace {

// Builds what the two-button questions have in common. The ConfirmCancel style makes the window
// show its two-button page, and mustAnswer stays false, so leaving by the cross calls neither
// handler. Either handler may be empty, as WarningWindow tests each one before calling it.
std::shared_ptr<WarningWindowArg> Question(const std::string& text, UIManager::WarningClickHandler confirm,
                                           UIManager::WarningClickHandler cancel) {
    auto args = std::make_shared<WarningWindowArg>(text);
    args->confirmCall = std::move(confirm);
    args->cancelCall = std::move(cancel);
    args->style = WarningStyle::ConfirmCancel;
    return args;
}

}  // namespace

// The other two popup calls look up their text and end here. This one goes through Reopen, while
// the questions below go through OpenEnforceWindow.
void UIManager::ShowPopWarning(const std::string& text) {
    Reopen(EnforceWindowPage::PopWarningWindow, std::make_shared<WarningWindowArg>(text));
}

void UIManager::ShowPopWarning(int descriptionId) {
    ShowPopWarning(LocalizedDataTool::GetString(descriptionId));
}

void UIManager::ShowPopWarningByIndex(const std::string& key) {
    ShowPopWarning(LocalizedDataTool::GetString(key));
}

void UIManager::ShowPromptByDesId(const std::string& key, const std::vector<std::string>& values) {
    std::string text = LocalizedDataTool::Fill(LocalizedDataTool::GetString(key), values);
    // An empty text, whether before or after the values are filled in, opens no window; the log
    // line with the key is what remains of the call.
    if (text.empty()) return LogSystem::Error("Des {0} is null", key);
    OpenEnforceWindow(EnforceWindowPage::PromptWindow, std::make_shared<PromptWindowArgs>(text));
}

void UIManager::ShowWarning(const std::string& text, WarningClickHandler confirm, WarningClickHandler cancel) {
    ShowWarning(Question(text, std::move(confirm), std::move(cancel)));
}

void UIManager::ShowWarning(const std::shared_ptr<WarningWindowArg>& args, bool isSingle) {
    OpenEnforceWindow(EnforceWindowPage::WarningWindow, args, isSingle);
}

// haveTipFlag shows the check box page. Since save keeps its default of true, confirming then also
// reports the box through WarningWindow::rememberTip, if that is set.
void UIManager::ShowWarningByIndex(const std::string& key, WarningClickHandler confirm, WarningClickHandler cancel, bool haveTipFlag) {
    auto args = Question(LocalizedDataTool::GetString(key), std::move(confirm), std::move(cancel));
    args->haveTipFlag = haveTipFlag;
    ShowWarning(args);
}

void UIManager::ShowWarningBySelect(const std::string& key, const std::string& tipKey, WarningClickHandler confirm,
                                    WarningClickHandler notSelected, WarningClickHandler cancel, bool save, bool haveTipFlag) {
    auto args = Question(LocalizedDataTool::GetString(key), std::move(confirm), std::move(cancel));
    args->warningTipText = LocalizedDataTool::GetString(tipKey);
    // With this handler set, confirming while the check box is clear runs it in place of
    // confirmCall and leaves the question open. An empty handler lets the confirmation go through
    // in either state of the box.
    args->notSelectCall = std::move(notSelected);
    args->save = save;
    args->haveTipFlag = haveTipFlag;
    ShowWarning(args);
}

void UIManager::ShowComfirmWarning(const std::string& text, WarningClickHandler confirm) {
    auto args = std::make_shared<WarningWindowArg>(text);
    // Has to be read before the move on the next line, which leaves confirm in an unspecified
    // state. With a handler the text must be answered, so the cross counts as confirming; without
    // one the cross just closes the window.
    args->mustAnswer = confirm != nullptr;
    args->confirmCall = std::move(confirm);
    ShowWarning(args, true);
}

// Follows the same rule for mustAnswer as the version that takes a text, but opens the window with
// the default isSingle instead of true.
void UIManager::ShowComfirmWarningByIndex(const std::string& key, WarningClickHandler confirm) {
    auto args = std::make_shared<WarningWindowArg>(LocalizedDataTool::GetString(key));
    args->mustAnswer = confirm != nullptr;
    args->confirmCall = std::move(confirm);
    ShowWarning(args);
}

void UIManager::ShowExplainWindow(const std::string& key) {
    OpenEnforceWindow(EnforceWindowPage::ExplainTipWindow, std::make_shared<ExplainTipWindowArg>(key));
}

void UIManager::OpenHelpWindow(const std::string& page) {
    OpenEnforceWindow(EnforceWindowPage::HelpWindow, std::make_shared<HelpWindowArgs>(page));
}

}  // namespace Orvane
