/*
 * Lists guilds, whole or as a search found them, with a side pane for the picked one. Requests go
 * out and their answers come back as events: pages fill the paged rows, a search fills its own
 * vector. ShowGuilds copies whichever is in use into the vector that the rows are drawn from,
 * sorts it and passes the selection to Pick, which feeds the side pane. The vectors hold pointers
 * to guild records, so a role changed in a record shows wherever that record is used. Init resets
 * a visit, while OnShow and OnHide attach and drop the event handlers.
 */
#include "guild/guild_list.h"

#include <fmt/format.h>

#include <algorithm>
#include <charconv>

#include "data/localized_data_tool.h"
#include "data/player_brief.h"
#include "data/pvp/pvp_tables.h"
#include "data/server_data.h"
#include "data/social/guild_tables.h"
#include "data/social/server_chat_data.h"
#include "data/social/social_requests.h"
#include "protocol/social.pb.h"
#include "toolkit/text_input.h"
#include "ui/ui_manager.h"
#include "ui/ui_tool.h"
#include "widgets/words.h"

namespace Orvane {

void ShowGuildIcon(Object& icon, int id) {
    if (const GuildIconDataTable* row = Tables::Get<GuildDataSet>().GuildIconList.Find(id)) icon.SetIcon(UITool::GetDuanIcon(row->picID));
}

void GuildListItem::InitData(const GameMessage::guildInfo& guild) {
    Get("guildId")->SetText(std::to_string(guild.guid()));
    Get("guildName")->SetText(ShownName(guild.name()));
    Get("levelNum")->SetText(std::to_string(guild.level()));
    Get("number")->SetText(fmt::format("{}/{}", guild.member(), guild.membermax()));
    // A minimum rank of 0 means that none is asked for. A rank without a row in the table leaves
    // this null too, and then both the text and the condition below treat the guild as having no
    // rank limit.
    const auto* grade = guild.applyminrank() ? Tables::Get<PVPDataSet>().GetPVPIntegralRuleData(guild.applyminrank()) : nullptr;
    Get("LV")->SetText(guild.applyminlv() ? LocalizedDataTool::GetStringWithFormat("GUILD_LEVEL_LIMIT", guild.applyminlv()) : "");
    Get("PVP")->SetText(grade ? LocalizedDataTool::GetStringWithFormat("GUILD_PVP_LIMIT", Describe(grade->level_name)) : "");
    // Two separate limits share one index: 1 for the level, 2 for the rank. A guild that asks for
    // level 10 and a known rank gets 1 + 2 = 3, one that asks for nothing gets 0.
    GetController("condition")->SetIndex((guild.applyminlv() ? 1 : 0) + (grade ? 2 : 0));
    GetController("needapply")->SetIndex(guild.applyneedapproval());
    // Role 0 marks a guild that the player has applied to and that hasn't taken him yet.
    GetController("apply")->SetIndex(guild.role() == 0);
    ShowGuildIcon(*Get("icon"), guild.icon());
}

// --- The chosen one

void CmptGuildRight::OnConstruct() {
    Get("btnAdd")->SetClick([this] { Apply(false); });
    Get("btnAlreadyAdd")->SetClick([this] { Apply(true); });
    Get("btnPresidentChat")->SetClick([this] { ChatToLeader(); });
}

void CmptGuildRight::InitData(const GuildPtr& guild, bool haveguild) {
    // The values are page numbers of the AddOrNot controller, so their order matters.
    enum { Nothing, HasGuild, MayApply, HasApplied };
    mCurrentInfo = guild;
    // Having a guild goes before the state of an application. For a player without one, role 0
    // gives HasApplied, which is 3, and another role gives MayApply, which is 2.
    GetController("AddOrNot")->SetIndex(!guild ? Nothing : haveguild ? HasGuild : guild->role() == 0 ? HasApplied : MayApply);
    // The null has already been stored, so the buttons do nothing until another guild is picked.
    // The texts keep their old values.
    if (!guild) return;
    Get("guildName")->SetText(ShownName(guild->name()));
    Get("textContent")->SetText(guild->declaration());
    Get("btnPresidentChat/title")->SetText(ShownName(guild->leader()));
    ShowGuildIcon(*Get("icon"), guild->icon());
}

void CmptGuildRight::Apply(bool cancel) {
    if (mCurrentInfo) SendMsgAskApplyGuild(mCurrentInfo->guid(), 0, cancel);
}

void CmptGuildRight::ChatToLeader() {
    if (!mCurrentInfo) return;
    UIManager& ui = *UIManager::Instance();
    const GameMessage::guildInfo& guild = *mCurrentInfo;
    if (guild.leader_guid() == OwnGuid()) return ui.ShowPopWarningByIndex("GUILD_CHAT_LIMIT");
    PlayerBrief leader{.name = ShownName(guild.leader()),
                       .guid = guild.leader_guid(),
                       .portrait = guild.leader_portrait(),
                       .portraitFrame = guild.leader_portraitframe(),
                       .level = guild.leader_level(),
                       .status = guild.leader_status()};
    // The leader's details have to be handed over before the window opens, because its arguments
    // carry only the channel and his guid.
    ServerData<ServerChatData>().SetChatPlayerData(leader);
    ui.OpenEnforceWindow(EnforceWindowPage::ChatWindow, std::make_shared<OpenChatWindowArgs>(ChatChannel::Private, leader.guid), true);
}

// --- The list

void GuildListWindowCmpt::OnConstruct() {
    list = Get<List>("ListGuild");
    list->SetVirtual();
    // Rows are filled by index at the moment they are needed, so the vector behind them must be up
    // to date before the item count is set.
    list->OnDraw([this](int index, Component& row) { ShowGuild(index, row); });
    list->OnClickItem([this](EventContext&) { Pick(list->SelectedIndex()); });
    pages.ask = SendMsgAskGuildListInfo;
    pages.identity = [](const GuildPtr& guild) { return guild->guid(); };
    pages.ShowIn(*list);
    Get("btnCreateGuild")->SetClick([] { UIManager::Instance()->OpenEnforceWindow(EnforceWindowPage::CreateGuildWindow); });
    // Sends 0 in place of a guild's guid, whichever row is picked.
    Get("btnAddGuild")->SetClick([] { SendMsgAskApplyGuild(0, 0, false); });
    Get("inputIcon")->SetClick([this] { Search(); });
    Get("cmptHeader/btnGuildID")->SetClick([this] { SortBy(BtnID); });
    Get("cmptHeader/btnGuildLevel")->SetClick([this] { SortBy(BtnLevel); });
    Get("cmptHeader/btnGuildNum")->SetClick([this] { SortBy(BtnNum); });
}

void GuildListWindowCmpt::OnShow() {
    // Dropping the old handlers first keeps a second call from handling each answer twice.
    events.Clear();
    events.On(MessageDefine::OnAskGuildListRet, [this](EventArgs* args) {
        auto* page = As<GuildListArgs>(args);
        if (!page) return;
        // A page that arrives during a search is still stored, so it is there when the search
        // ends. Only the drawing is left out, as the list then shows the found guilds.
        pages.Take(page->page, page->guildinfos);
        // A further page must not throw the player back to the first row.
        if (!searching) ShowGuilds(true);
    });
    events.On(MessageDefine::OnAskSearchGuildRET, [this](EventArgs* args) {
        auto* result = As<GuildListArgs>(args);
        if (!result) return;
        searching = true;
        // The result appears in the order it came in until a header is clicked. Paging pauses
        // because the same list widget now shows the found guilds.
        sortKey = None;
        pages.Pause(true);
        found = result->guildinfos;
        ShowGuilds(false);
    });
    events.On(MessageDefine::OnAskJoinGuildRet, [this](EventArgs* args) { OnAnswered(args); });
}

void GuildListWindowCmpt::Init(bool alreadyhaveguild) {
    mHaveGuild = alreadyhaveguild;
    for (const char* button : {"btnCreateGuild", "btnAddGuild"}) Get(button)->SetVisible(!mHaveGuild);
    GetController("search")->SetIndex(mHaveGuild);
    Get("inputGuild")->SetText("");
    searching = false;
    // The direction needs no reset: after None the next header click can't match the key, so
    // SortBy starts ascending.
    sortKey = None;
    picked = nullptr;
    pages.Pause(false);
    pages.Start();
    ShowGuilds(false);
    // Has to follow ShowGuilds, which sets 0 for an empty list and would report that there are no
    // guilds before the first answer has come.
    GetController("guildListExist")->SetIndex(1);  // nobody knows yet
}

void GuildListWindowCmpt::ShowGuild(int index, Component& row) {
    auto* item = dynamic_cast<GuildListItem*>(&row);
    if (item && index < static_cast<int>(shown.size())) item->InitData(*shown[static_cast<size_t>(index)]);
}

void GuildListWindowCmpt::Search() {
    std::string text = Get("inputGuild")->Text();
    if (!text.empty()) {
        int64_t guid = 0;
        auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), guid);
        // Only a text that is a number from end to end counts as a guid: "123" sends 123, while
        // "12ab" leaves characters over and a number too big for 64 bits gives an error, so both
        // send 0. The text goes along in each case.
        return SendMsgAskSearchGuild(error == std::errc() && end == text.data() + text.size() ? guid : 0, text);
    }
    // An empty text ends the search and brings the paged list back without a request.
    searching = false;
    sortKey = None;
    pages.Pause(false);
    ShowGuilds(false);
}

void GuildListWindowCmpt::SortBy(SortKey key) {
    // Must be worked out before the key is overwritten. The first click on a header sorts
    // ascending, the second descending, the third ascending again.
    descending = key == sortKey && !descending;
    sortKey = key;
    ShowGuilds(false);
}

void GuildListWindowCmpt::ShowGuilds(bool keepSelection) {
    // A copy, so that sorting leaves the sources in the order they came in and None can bring it
    // back.
    shown = searching ? found : pages.All();
    auto value = [this](const GuildPtr& guild) {
        int64_t compared = sortKey == BtnID ? guild->guid() : sortKey == BtnLevel ? guild->level() : guild->member();
        // The guid settles ties, as the sort isn't stable by itself, and it ascends in both
        // directions. Levels 3, 5, 5 with guids 9, 7, 2 sorted descending give the guids 2, 7, 9.
        return std::pair(descending ? -compared : compared, guild->guid());
    };
    if (sortKey != None) std::ranges::sort(shown, {}, value);
    // Indexed by SortKey; None has no header, which is why the loop starts at BtnID.
    constexpr const char* headers[] = {nullptr, "btnGuildID", "btnGuildLevel", "btnGuildNum"};
    for (int key = BtnID; key <= BtnNum; ++key)
        Get<Component>("cmptHeader")
            ->Get<Component>(headers[key])
            ->GetController("hideArrow")
            ->SetIndex(key != sortKey ? 0
                       : descending   ? 2
                                      : 1);

    list->SetItemCount(static_cast<int>(shown.size()));
    list->RefreshList();
    GetController("guildListExist")->SetIndex(!shown.empty());
    // Looked up by guid and not by pointer, because the same guild may have come again as another
    // record.
    auto known = picked ? std::ranges::find(shown, picked->guid(), [](const auto& guild) { return guild->guid(); }) : shown.end();
    bool keeps = keepSelection && known != shown.end();
    if (!keeps && !shown.empty()) list->ScrollToView(0);
    int index = keeps ? static_cast<int>(known - shown.begin()) : 0;
    list->SetSelectedIndex(shown.empty() ? -1 : index);
    // With an empty list the index is 0, which Pick finds out of range, so the side pane is
    // emptied.
    Pick(index);
}

void GuildListWindowCmpt::Pick(int index) {
    picked = index >= 0 && index < static_cast<int>(shown.size()) ? shown[static_cast<size_t>(index)] : nullptr;
    Get<CmptGuildRight>("cmptGuildRight")->InitData(picked, mHaveGuild);
}

/// The answer says for which guild it is: the player may look at another one by now.
void GuildListWindowCmpt::OnAnswered(EventArgs* args) {
    auto* answer = As<ApplyInfoArgs>(args);
    // Only 0 or less is stored as a role here. A positive state isn't an open application;
    // GuildPages reacts to 1 by opening the player's own guild.
    if (!answer || !answer->guildinfo || answer->applyState > 0) return;
    // A search has its own copies.
    for (const auto& guilds : {pages.All(), found})
        for (const GuildPtr& guild : guilds)
            if (guild->guid() == answer->guildinfo->guid()) guild->set_role(answer->applyState);
    // The roles changed inside the records, so redrawing is enough. No new sort is needed, since
    // the role isn't a sort key.
    list->RefreshList();
    Get<CmptGuildRight>("cmptGuildRight")->InitData(picked, mHaveGuild);
}

void GuildListWindow::OnInit() {
    AddPackage("UIRes/UserHeadIcon");
    Build("UIRes/GuildWindow", "MyGuildListWindow");
    OnTap("btnClose", &GuildListWindow::CloseSelf, "OnClose");
}

void GuildListWindow::OnShown() {
    Get<GuildListWindowCmpt>("guildListWindow")->OnShow();
    // This window is for players who have a guild, so it closes once the player has left his.
    events.On(MessageDefine::OnAskLeaveGuildRET, [this](EventArgs*) { CloseSelf(); });
    OpenAnim();
}

void GuildListWindow::OnHide() {
    // Without this the hidden list would go on reacting to answers.
    Get<GuildListWindowCmpt>("guildListWindow")->OnHide();
    EnforceWindow::OnHide();
}

void GuildListWindow::SetData(EventArgs*) {
    Get<GuildListWindowCmpt>("guildListWindow")->Init(true);
}

}  // namespace Orvane
