/*
 * Shows a guild's applicants to those who may judge them, and lets the terms for joining be set. A
 * tap on a row or on the refuse-all button becomes an event, and the list changes when the answer
 * comes back as another event, not at the tap. The window keeps its own copy of the applicants
 * with a mark for each, so that decided ones stay visible until Rebuild takes the server's list
 * afresh. The right to judge is looked up whenever rows are drawn or everybody is refused. The
 * terms window fills its boxes from the guild's present terms and sends all three values together.
 */
#include "guild/apply_windows.h"

#include "data/constant_table.h"
#include "data/localized_data_tool.h"
#include "data/player_brief.h"
#include "data/pvp/pvp_tables.h"
#include "data/server_data.h"
#include "data/social/guild_tables.h"
#include "data/social/social_requests.h"
#include "data/time_data_tool.h"
#include "protocol/social.pb.h"
#include "toolkit/combo_box.h"
#include "toolkit/list.h"
#include "ui/ui_manager.h"
#include "widgets/player_head.h"
#include "widgets/words.h"

namespace Orvane {

/// The guild's page sends it.
static void Post(int64_t applicant, GuildDecision decision) {
    auto args = std::make_shared<GuildUseArgs>();
    args->playerguid = applicant;
    args->decision = decision;
    EventSystem::Instance()->PostEvent(MessageDefine::OnDealApproveApply, args);
}

void GuildApplyItem::OnConstruct() {
    Get("agreeButton")->SetClick([this] { Decide(GuildDecision::Agree); });
    Get("refuseButton")->SetClick([this] { Decide(GuildDecision::Refuse); });
}

// Sets everything the row shows, also the empty texts, because a row may have shown another
// applicant before.
void GuildApplyItem::InitData(State state, const GuildMemberPtr& applicant) {
    mInfo = applicant;
    PlayerBrief player = BriefOf(*mInfo);
    Get("name")->SetText(player.name);
    // The state's number is the controller's page, so the order of State must match the pages.
    // Decide reads the state back from here; the item keeps no other copy.
    GetController("Accept")->SetIndex(state);
    Get<IconPlayerHead>("icon")->Init(player);
    int64_t left = mInfo->last_logout_time();
    // A logout time of 0 stands for somebody who is online: page 1, and no text about the time
    // since.
    GetController("onlinestate")->SetIndex(left == 0);
    Get("offlineTime")->SetText(left ? TimeDataTool::GetOfflineDesc(left) : "");
    // Grade 0 is looked up as 1. When the table has no such row, the text stays empty.
    const auto* grade = Tables::Get<PVPDataSet>().GetPVPIntegralRuleData(mInfo->pvp_duan() ? mInfo->pvp_duan() : 1);
    Get("pvpLevel")->SetText(grade ? LocalizedDataTool::GetStringWithFormat("GUILD_PVP_LEVEL", Describe(grade->level_name)) : "");
}

void GuildApplyItem::Decide(GuildDecision decision) {
    if (GetController("Accept")->Index() == NoPower) return UIManager::Instance()->ShowPopWarningByIndex("GUILD_WITHOUT_POWER");
    Post(mInfo->guid(), decision);
}

void GuildApplyWindow::OnInit() {
    AddPackage("UIRes/PlayerHeadIcon");
    Build("UIRes/GuildWindow", "ApplyWindow");
    Ref<List> list = Get<List>("applyList");
    list->SetVirtual();
    list->OnDraw(Named(&GuildApplyWindow::DrawRow, "RenderListItem"));
    OnTap("btnAllRefuse", &GuildApplyWindow::OnRefuseAll, "OnClickAllRefuse");
    OnTap("btnRefresh", &GuildApplyWindow::OnRefresh, "OnClickRefresh");
    OnTap("btnClose", &GuildApplyWindow::CloseSelf, "OnClose");
}

void GuildApplyWindow::OnShown() {
    // A changed role may give or take the right to judge, and the member list is what OnRefresh
    // asks for; both lead to a full rebuild.
    for (auto event : {MessageDefine::OnAskSetGuildRole, MessageDefine::OnAskGuildMemberListRET})
        events.On(event, this, &GuildApplyWindow::Rebuild);
    events.On(MessageDefine::OnAskGuildApproveApplyRET, this, &GuildApplyWindow::OnDecided);
    events.On(MessageDefine::OnAskLeaveGuildRET, this, &GuildApplyWindow::CloseSelf);
    OpenAnim();
}

bool GuildApplyWindow::MayJudge() {
    // Without a guild, or with a role the table doesn't know, the answer is no.
    const GuildPtr& guild = ServerData<ServerGuildData>().myGuildInfo;
    const auto* role = guild ? Tables::Get<GuildDataSet>().GetGuildPowerConfigDataTable(guild->role()) : nullptr;
    return role && role->allowin == 1;
}

// Shows the list already at hand first, then asks the server for a new one, whose arrival rebuilds
// the rows.
void GuildApplyWindow::SetData(EventArgs*) {
    Get<List>("applyList")->FromTop();
    Rebuild();
    if (ServerData<ServerGuildData>().myGuildInfo) OnRefresh();
}

void GuildApplyWindow::Rebuild() {
    mApplys.clear();
    // Everybody starts as Pending again, so marks of earlier decisions end here.
    for (const GuildMemberPtr& applicant : ServerData<ServerGuildData>().mApplylist)
        mApplys.push_back({GuildApplyItem::Pending, applicant});
    // The button only looks disabled; OnRefuseAll checks the right again and tells the player why
    // nothing happens.
    Get("btnAllRefuse")->SetGrayed(!MayJudge());
    ShowRows();
}

void GuildApplyWindow::ShowRows() {
    Pages("applicationOrNot")->SetIndex(!mApplys.empty());
    Get<List>("applyList")->SetItemCount(static_cast<int>(mApplys.size()));
    // A decision can change a mark while the count stays the same, so the rows are also told to
    // draw themselves again.
    Get<List>("applyList")->RefreshList();
}

void GuildApplyWindow::DrawRow(int index, Component& row) {
    auto* item = dynamic_cast<GuildApplyItem*>(&row);
    if (!item || index >= static_cast<int>(mApplys.size())) return;
    const DealMember& one = mApplys[static_cast<size_t>(index)];
    // NoPower is worked out at drawing and never stored. It replaces only Pending, so Agreed and
    // Refused stay readable for those without the right.
    item->InitData(one.deal == GuildApplyItem::Pending && !MayJudge() ? GuildApplyItem::NoPower : one.deal, one.member);
}

// A result other than 0 takes the applicant out of the list, and the loop then marks nobody. With
// 0 the row stays and gets its mark. After a refusal of all, each row still Pending turns to
// Refused, while one that was Agreed before keeps its mark.
void GuildApplyWindow::OnDecided(EventArgs* args) {
    auto* done = As<GuildUseArgs>(args);
    if (!done) return;
    auto isHe = [&](const DealMember& one) { return one.member->guid() == done->playerguid; };
    if (done->result != 0) std::erase_if(mApplys, isHe);
    for (DealMember& one : mApplys) {
        if (done->result != 0 || one.deal != GuildApplyItem::Pending) continue;
        if (done->decision == GuildDecision::RefuseAll || isHe(one))
            one.deal = done->decision == GuildDecision::Agree ? GuildApplyItem::Agreed : GuildApplyItem::Refused;
    }
    ShowRows();
}

void GuildApplyWindow::OnRefuseAll() {
    if (!MayJudge()) return UIManager::Instance()->ShowPopWarningByIndex("GUILD_WITHOUT_POWER");
    // The applicant is 0 because the decision concerns no single one.
    Post(0, GuildDecision::RefuseAll);
}

void GuildApplyWindow::OnRefresh() {
    SendMsgAskGuildMemberList();
}

// --- Terms

void ApplyRqstWindow::OnInit() {
    Build("UIRes/GuildWindow", "ApplyRqstWindow");
    OnTap("btnConfirm", &ApplyRqstWindow::OnConfirm, "OnClickConfirm");
    OnTap("btnClose", &ApplyRqstWindow::CloseSelf, "OnClose");
}

void ApplyRqstWindow::OnShown() {
    events.On(MessageDefine::OnAskLeaveGuildRET, this, &ApplyRqstWindow::CloseSelf);
    OpenAnim();
}

void ApplyRqstWindow::SetData(EventArgs*) {
    const GuildPtr& guild = ServerData<ServerGuildData>().myGuildInfo;
    if (!guild) return;
    std::vector<std::string> levels, grades, gradeIds;
    // Levels serve as both label and value. A maximum of 3 gives "1", "2" and "3".
    for (int level = 1; level <= ConstantDataTool::GetIntVal("max_player_level"); ++level) levels.push_back(std::to_string(level));
    for (const PVPIntegralRuleTableData& row : Tables::Get<PVPDataSet>().PVPIntegralRuleList) {
        grades.push_back(Describe(row.level_name));
        // Names and ids are filled in step, so that the same index finds the label and the value
        // sent for it.
        gradeIds.push_back(std::to_string(row.id));
    }
    auto fill = [this](const char* child, std::vector<std::string> items, std::vector<std::string> values, int current) {
        Ref<ComboBox> box = Get<ComboBox>(child);
        auto found = std::ranges::find(values, std::to_string(current));
        // A value that isn't offered selects the first entry: a minimum level of 0 shows as 1,
        // while 5 is found at index 4. The search must come before the lists are moved into the
        // box.
        int index = found == values.end() ? 0 : static_cast<int>(found - values.begin());
        box->SetItems(std::move(items), std::move(values));
        box->SetSelectedIndex(index);
    };
    fill("screenPlayerLevel", levels, levels, guild->applyminlv());
    fill("screenPVPLevel", grades, gradeIds, guild->applyminrank());
    Get<Button>("btnApproval")->SetSelected(guild->applyneedapproval() == 1);
}

void ApplyRqstWindow::OnConfirm() {
    // The boxes hold their values as text; atoi makes 0 of anything that doesn't begin with a
    // number.
    auto number = [this](const char* child) { return std::atoi(Get<ComboBox>(child)->Value().c_str()); };
    GameMessage::guildInfo terms;
    terms.set_applyminlv(number("screenPlayerLevel"));
    terms.set_applyminrank(number("screenPVPLevel"));
    terms.set_applyneedapproval(Get<Button>("btnApproval")->Selected());
    // The window closes without waiting for the server's answer.
    SendMsgAskSetGuild(terms);
    CloseSelf();
}

}  // namespace Orvane
