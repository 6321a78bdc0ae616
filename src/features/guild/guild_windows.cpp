/*
 * Connects the guild's components and windows with their resources and pages, and switches the
 * guild tab between the player's own guild and the list of guilds. Prepare chooses the page when
 * the tab is about to be seen; after Show, answers about founding, joining and leaving choose it
 * again through Open. Both pages listen to events while the tab is shown, whichever of them is in
 * front, and Hide stops them together.
 */
#include "guild/guild_windows.h"

#include "data/server_data.h"
#include "data/social/guild_tables.h"
#include "data/social/server_chat_data.h"
#include "data/social/server_guild_data.h"
#include "guild/apply_windows.h"
#include "guild/found_windows.h"
#include "guild/guild_list.h"
#include "guild/guild_panel.h"
#include "guild/my_guild.h"
#include "toolkit/package.h"
#include "ui/ui_manager.h"
#include "widgets/chat_text.h"

namespace Orvane {

void RegisterGuildWindows(UIManager& ui) {
    // The bindings have to exist before components are created from these resources. The lists'
    // draw handlers cast each row to its class, and an unbound row would fail the cast and stay
    // unfilled.
    Package::Bind<MyGuildWindowCmpt>("ui://GuildWindow/MyGuildWindow");
    Package::Bind<CmptManageTag>("ui://GuildWindow/CmptManageTag");
    Package::Bind<GuildWords>("ui://GuildWindow/GuildWords");
    Package::Bind<MemberItem>("ui://GuildWindow/MemberItem");
    Package::Bind<WelfareType>("ui://GuildWindow/LabelGuildBonus");
    Package::Bind<GuildListWindowCmpt>("ui://GuildWindow/GuildListWindow");
    Package::Bind<GuildListItem>("ui://GuildWindow/GuildListItem");
    Package::Bind<CmptGuildRight>("ui://GuildWindow/CmptGuildRight");
    Package::Bind<GuildIcon>("ui://GuildWindow/GuildIco");
    Package::Bind<GuildApplyItem>("ui://GuildWindow/ApplyItem");

    ui.Register<GuildListWindow>(EnforceWindowPage::GuildListWindow);
    ui.Register<CreateGuildWindow>(EnforceWindowPage::CreateGuildWindow);
    ui.Register<EditGuildName>(EnforceWindowPage::EditGuildName);
    ui.Register<ChangeIconWindow>(EnforceWindowPage::ChangeIconWindow);
    ui.Register<GuildApplyWindow>(EnforceWindowPage::GuildApplyWindow);
    ui.Register<ApplyRqstWindow>(EnforceWindowPage::ApplyRqstWindow);

    guildTitle = [](int role) {
        const auto* row = Tables::Get<GuildDataSet>().GetGuildPowerConfigDataTable(role);
        // A role without a row, or one whose display isn't 1, gets an empty title.
        return row && row->display == 1 ? row->title : "";
    };
}

void GuildPages::Prepare() {
    // Either sign of membership is enough, as the guild's record may still be empty when the chat
    // data already knows of the guild.
    Open(ServerData<ServerGuildData>().myGuildInfo || ServerChatData::IsInGuild());
}

void GuildPages::Open(bool mine) {
    pane->GetController("guildPage")->SetPage(mine ? "mine" : "list");
    // Only the page that comes to the front is initialised, so the other one sends no request.
    mine ? pane->Get<MyGuildWindowCmpt>("mine")->Init() : pane->Get<GuildListWindowCmpt>("list")->Init(false);
}

/// The player's own record may follow later than what has happened to him.
void GuildPages::Show() {
    events.Clear();
    events.On(MessageDefine::OnAskCreateGuildRet, [this](EventArgs*) { Open(true); });
    events.On(MessageDefine::OnAskJoinGuildRet, [this](EventArgs* args) {
        // Only state 1 means that the player is in. For 0 or less he stays on the list, which
        // updates the guild's row itself.
        if (auto* answer = As<ApplyInfoArgs>(args); answer && answer->applyState == 1) Open(true);
    });
    events.On(MessageDefine::OnAskLeaveGuildRET, [this](EventArgs*) {
        // Who already looks for a guild doesn't begin anew because the server says that he has none.
        if (pane->GetController("guildPage")->Page() != "list") Open(false);
    });
    pane->Get<MyGuildWindowCmpt>("mine")->OnShow(frame);
    pane->Get<GuildListWindowCmpt>("list")->OnShow();
}

void GuildPages::Hide() {
    events.Clear();
    pane->Get<MyGuildWindowCmpt>("mine")->OnHide();
    pane->Get<GuildListWindowCmpt>("list")->OnHide();
}

}  // namespace Orvane
