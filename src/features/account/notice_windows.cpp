/*
 * Fills two windows of the login: the terms, read from a text file and answered through a
 * callback, and the notice, which arrives as event data and may lead to a web page.
 */
#include "account/notice_windows.h"

#include "account/login_replies.h"
#include "data/localization_path.h"
#include "platform/device.h"
#include "toolkit/component.h"
#include "toolkit/scroll_pane.h"

namespace Orvane {

void AgreementWindow::OnInit() {
    Build("UIRes/LoginWindow", "AgreementWindow");
    OnTap("btnClose", &AgreementWindow::CloseSelf, "CloseSelf");
    OnTap("btnAgree", &AgreementWindow::OnAgree, "OnAgree");
    OnTap("btnDisagree", &AgreementWindow::OnDisagree, "OnDisagree");
    // If the file can't be read, the window still opens, with empty text.
    Get("textAgreement/textAnnouncement")->SetText(LocalizationPath::ReadGameData("UserAgreement.txt").value_or(""));
    if (auto* pane = Get<Component>("textAgreement")->Scroll()) pane->ViewChanged();
}

void AgreementWindow::OnShown() {
    OpenAnim();
    if (auto* pane = Get<Component>("textAgreement")->Scroll()) pane->Rewind();
}

// The callback runs before the window closes. The close button is bound to CloseSelf directly and
// doesn't pass through here.
void AgreementWindow::Answer(bool agreed) {
    if (AgreeCallBack) AgreeCallBack(agreed);
    CloseSelf();
}

void AnnouncementWindow::OnInit() {
    Build("UIRes/LoginWindow", "AnnouncementWindow");
    OnTap("btnClose", &AnnouncementWindow::CloseSelf, "CloseSelf");
    OnTap("view", &AnnouncementWindow::OnView, "OnView");
}

void AnnouncementWindow::SetData(EventArgs* args) {
    auto* notice = As<AnnouncementDataAgs>(args);
    // Data of another type leaves the shown text and mUrl untouched.
    if (!notice) return;
    Ref<Component> pane = Get<Component>("textAnnouncement");
    pane->Get<Object>("textAnnouncement")->SetText(notice->announcement);
    if (pane->Scroll()) pane->Scroll()->ScrollTop();
    mUrl = notice->url;
    // Page 0 is for a web address, page 1 for anything else in mUrl.
    Pages("View")->SetIndex(Device::IsWebAddress(mUrl) ? 0 : 1);
}

void AnnouncementWindow::OnView() {
    Device::OpenUrl(mUrl);
}

}  // namespace Orvane
