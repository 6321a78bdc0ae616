/*
 * Shows the mailbox as a list beside one open letter. The member shown is the window's own,
 * perhaps filtered, copy of the server's list, and a row's index is also its index there; the open
 * letter is not stored but looked up by Chosen from the selected row. SetData shows the known
 * letters and asks for the box, and OnMailBox then starts afresh with the first one. Deleting and
 * taking rewards go to the server, and the view changes when its answer comes.
 */
#include "social/mail_window.h"

#include <fmt/chrono.h>

#include <algorithm>

#include "data/localization_path.h"
#include "data/server_data.h"
#include "data/social/social_requests.h"
#include "data/social/social_tables.h"
#include "data/time_data_tool.h"
#include "protocol/social.pb.h"
#include "toolkit/list.h"
#include "toolkit/scroll_pane.h"
#include "ui/ui_manager.h"
#include "ui/ui_tool.h"
#include "widgets/bag_check.h"
#include "widgets/center_row.h"
#include "widgets/item_icons.h"

namespace Orvane {
namespace {

/// As the player's language writes it.
std::string DayOf(const ServerMailData& mail) {
    // Adding eight hours before gmtime gives the calendar day at UTC+8, whatever the device's time
    // zone. A createtime of 57600 is 16:00 UTC on 1 January 1970; with 28800 added it becomes
    // 86400, which is 2 January.
    std::tm day = fmt::gmtime(static_cast<std::time_t>(mail.Info().createtime() + 8 * 3600));
    return LocalizationPath::GetLocationType() == LocationType::China_CN ? fmt::format("{:%m/%d/%Y}", day)
                                                                         : fmt::format("{:%Y-%m-%d}", day);
}

/// A letter that brings one thing shows it.
std::string IconOf(const ServerMailData& mail) {
    auto rewards = mail.Rewards();
    // Several rewards, an unknown item or one without a picture leave no icon to use, and the
    // letter falls back to its table row's icon, or to the plain one if it has no row.
    const IItem* item = rewards.size() == 1 ? ItemSetMsgCtrl::GetItemTableData(rewards[0].showItem) : nullptr;
    if (item && !item->GetIcon().empty()) {
        switch (ItemSetMsgCtrl::GetItemType(rewards[0].showItem)) {
            case 40: return UITool::GetHeroIcon(item->GetIcon());
            case 43: return Package::ItemUrl("FashionPicture", item->GetIcon());
            case 50: return UITool::GetEquipIcon(item->GetIcon());
            default: return UITool::GetItemIcon(item->GetIcon());
        }
    }
    return mail.Row() ? mail.Row()->unreadicon : UITool::GetItemIcon("mail");
}

}  // namespace

void MailItem::Init(const ServerMailData& mail) {
    SetIcon(IconOf(mail));
    SetTitle(mail.Title());
    Get("countDown")->SetText(TimeDataTool::GetRemainTimeShow(mail.ValidUntil()));
    LineUp(*this, {"valid", "countDown"}, 92, 296);
    Get("isNew")->SetVisible(!mail.IsRead());
}

void MailWindow::OnInit() {
    // IconOf can point into these packages, for instance FashionPicture, so they are added before
    // any row is drawn.
    for (const char* package : {"UIRes/MaterialIcon", "UIRes/HeroIcon", "UIRes/EquipIcon", "UIRes/FashionPicture", "UIRes/CommonTools"})
        AddPackage(package);
    Build("UIRes/MailWindow", "MailWindow");
    list = Get<List>("mailList");
    list->SetVirtual();
    list->OnDraw(Named(&MailWindow::DrawRow, "DrawRow"));
    list->OnClickItem(Named(&MailWindow::ShowContext, "ShowContext"));
    Pages("filter")->OnChanged(Named(&MailWindow::OnFilter, "OnFilter"));
    OnTap("reward", &MailWindow::OnReward, "OnReward");
    OnTap("delete1", &MailWindow::OnDelete, "OnDelete");
    OnTap("delete2", &MailWindow::OnDelete, "OnDelete");
    OnTap("allDelete", &MailWindow::OnDeleteAllRead, "OnDeleteAllRead");
    OnTap("close", &MailWindow::CloseSelf, "OnClose");
}

void MailWindow::OnShown() {
    events.On(MessageDefine::OnRequireMailBoxRET, this, &MailWindow::OnMailBox, "MailWindow.OnRequireMailBoxRET");
    events.On(MessageDefine::OnRecvMail, this, &MailWindow::UpdateList, "MailWindow.OnRecvMail");
    events.On(MessageDefine::OnRequireRewardRET, this, &MailWindow::OnRewardTaken, "MailWindow.OnRequireRewardRET");
    events.On(MessageDefine::OnDelMailRET, this, &MailWindow::OnDeleted, "MailWindow.OnDelMailRET");
    OpenAnim();
}

void MailWindow::SetData(EventArgs*) {
    UpdateList();
    // Page 1 is the empty one. It stays until OnMailBox or a tap chooses a letter, so opening the
    // window does not by itself mark an old letter as read.
    Pages("nomail")->SetIndex(1);
    if (!shown.empty()) list->ScrollToView(0);
    SendMsgRequireMailBox();
}

void MailWindow::UpdateList() {
    const auto& box = ServerData<ServerMailList>();
    bool gifts = Pages("filter")->Index() == 1;
    // The filter below works on this copy and leaves the server's list whole.
    shown = box.mailList;
    if (gifts) std::erase_if(shown, [](const MailPtr& mail) { return !mail->HasRewards(); });
    else Get("num")->SetText(fmt::format("{}/{}", shown.size(), box.MailLimit()));
    list->SetItemCount(static_cast<int>(shown.size()));
}

void MailWindow::DrawRow(int index, Component& row) {
    auto* item = dynamic_cast<MailItem*>(&row);
    if (item && index < static_cast<int>(shown.size())) item->Init(*shown[static_cast<size_t>(index)]);
}

// Null when nothing is selected (a negative index) or when the list has shrunk below the selected
// row.
MailPtr MailWindow::Chosen() const {
    int index = list->SelectedIndex();
    return index >= 0 && index < static_cast<int>(shown.size()) ? shown[static_cast<size_t>(index)] : nullptr;
}

// An index out of range leaves the selection alone but still redraws. After ClearSelection,
// Choose(0) on an empty list thus ends on the empty page.
void MailWindow::Choose(int index) {
    if (index >= 0 && index < static_cast<int>(shown.size())) {
        list->SetSelectedIndex(index);
        list->ScrollToView(index);
    }
    ShowContext();
}

void MailWindow::ShowContext() {
    MailPtr mail = Chosen();
    Pages("nomail")->SetIndex(!mail);
    if (!mail) return;
    // Whatever brings a letter into view marks it as read, including the automatic choice after
    // loading, filtering or deleting. The rows are redrawn afterwards because MailItem::Init takes
    // the new mark from IsRead.
    if (!mail->IsRead()) {
        mail->Read();
        list->RefreshList();
    }
    Ref<Component> letter = Get<Component>("context");
    Get("mailTitle")->SetText(mail->Title());
    Get("date")->SetText(DayOf(*mail));
    letter->Get("context")->SetText(mail->Text());
    // The pane may still be scrolled down from the letter before.
    if (letter->Scroll()) letter->Scroll()->ScrollTop();
    Pages("mailType")->SetIndex(mail->HasRewards());
    Pages("rewardState")->SetIndex(!mail->IsTaken());
    IconBase::Fill(*Get<List>("itemList"), ClientRewardListTool::GetShowItemList(mail->Rewards()), true, true);
}

void MailWindow::OnFilter() {
    UpdateList();
    // The old index would point at a different letter in the newly filtered list.
    list->ClearSelection();
    Choose(0);
}

void MailWindow::OnMailBox() {
    // Silent, because OnFilter would otherwise do the same work as the lines below.
    Pages("filter")->SetIndexSilently(0);
    UpdateList();
    list->ClearSelection();
    Choose(0);
}

void MailWindow::OnRewardTaken(EventArgs* args) {
    auto* taken = As<RequireRewardRetArgs>(args);
    // Redraws if the rewarded letter is still the open one; the player may have moved on before
    // the answer came.
    if (MailPtr mail = Chosen(); taken && mail && mail->Guid() == taken->mailguid) ShowContext();
}

void MailWindow::OnDeleted() {
    // Letter and position are taken before UpdateList, which replaces the list that both refer to.
    MailPtr open = Chosen();
    int before = list->SelectedIndex();
    UpdateList();
    // The answer may be about another letter than the one that is open by now.
    auto still = std::ranges::find(shown, open);
    if (open && still != shown.end()) return Choose(static_cast<int>(still - shown.begin()));
    // The open letter is gone, so the one now in its place opens, or the new last one. With four
    // letters and the last deleted, before is 3, three remain, and the clamp gives 2. With none
    // left it gives 0, and Choose shows the empty page.
    Choose(std::clamp(before, 0, std::max(static_cast<int>(shown.size()) - 1, 0)));
}

void MailWindow::OnReward() {
    MailPtr mail = Chosen();
    if (!mail || mail->IsTaken()) return;
    // An expired letter gets a notice and no request.
    if (mail->IsExpired()) return UIManager::Instance()->ShowPopWarningByIndex("MAIL_INVALID");
    // The server looks into its own boxes itself.
    SendMsgRequireReward(mail->Guid(), mail->Row() ? std::vector<RewardItem>() : mail->Rewards());
}

void MailWindow::OnDelete() {
    MailPtr mail = Chosen();
    if (!mail) return;
    // Asks first only if rewards would be lost: a letter without any, already emptied or expired
    // goes at once.
    if (!mail->HasRewards() || mail->IsTaken() || mail->IsExpired()) return SendMsgDelMail(mail->Guid());
    // The guid is copied because another letter may be open by the time the player confirms.
    UIManager::Instance()->ShowWarningByIndex("MAIL_DEL_GIFT", [guid = mail->Guid()] { SendMsgDelMail(guid); });
}

void MailWindow::OnDeleteAllRead() {
    UIManager::Instance()->ShowWarningByIndex("MAIL_DEL_ALL", [] { SendDelAllReadMail(); });
}

}  // namespace Orvane
