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
        return row && row->display == 1 ? row->title : "";
    };
}

void GuildPages::Prepare() {
    bool inGuild = ServerData<ServerGuildData>().myGuildInfo || ServerChatData::IsInGuild();
    pane->GetController("guildPage")->SetPage(inGuild ? "mine" : "list");
    inGuild ? pane->Get<MyGuildWindowCmpt>("mine")->Init() : pane->Get<GuildListWindowCmpt>("list")->Init(false);
}

void GuildPages::Show() {
    events.Clear();
    for (auto event : {MessageDefine::OnAskCreateGuildRet, MessageDefine::OnAskLeaveGuildRET})
        events.On(event, [this](EventArgs*) { Prepare(); });
    events.On(MessageDefine::OnAskJoinGuildRet, [this](EventArgs* args) {
        if (auto* answer = As<ApplyInfoArgs>(args); answer && answer->applyState == 1) Prepare();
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
