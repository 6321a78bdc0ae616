/*
 * Shows the player's own guild and lets those with the right change its words, icon and name.
 * Tapping the edit button unlocks a text field, and losing focus locks it again, checks the text
 * and sends it if it differs. Changes are only requested here: the guild record isn't touched, and
 * the panel shows new values when InitData is called with them. The rights come from the table row
 * of the player's role.
 */
#include "guild/guild_panel.h"

#include <fmt/format.h>

#include "data/localized_data_tool.h"
#include "data/mask_words.h"
#include "data/player_brief.h"
#include "data/pvp/pvp_tables.h"
#include "data/server_data.h"
#include "data/social/guild_tables.h"
#include "data/social/social_requests.h"
#include "guild/found_windows.h"
#include "guild/guild_list.h"
#include "platform/text.h"
#include "protocol/social.pb.h"
#include "ui/ui_manager.h"
#include "widgets/material_check.h"
#include "widgets/words.h"

namespace Orvane {

using GameMessage::guildInfo;

void GuildWords::OnConstruct() {
    Ref<TextInput> input = Get<TextInput>("title");
    input->SetEditable(false);
    input->SetTouchable(false);
    // Losing the focus is what ends an edit; there is no separate button to confirm it.
    input->On(UIEvent::FocusOut).Add([this](EventContext&) { Finish(); });
    Get("btnEditDeclaration")->SetClick([this] { Edit(); });
}

void GuildWords::Init(const std::string& text, bool mayEdit) {
    last = text;
    GetController("position")->SetIndex(mayEdit);
    // A refresh in the middle of an edit must not wipe what the player is typing. The stored text
    // is renewed all the same, so Finish compares with the newest one.
    if (!editing) Get("title")->SetText(text);
}

void GuildWords::Edit() {
    Ref<TextInput> input = Get<TextInput>("title");
    editing = true;
    input->SetEditable(true);
    input->SetTouchable(true);
    input->Focus();
    // The caret position counts whole characters and not bytes: an emoji is one here but four
    // bytes in UTF-8. Selecting from the end to the end places the caret without marking anything.
    size_t end = ToUtf32(input->Text()).size();
    input->Select(end, end);
}

void GuildWords::Finish() {
    // Tests and clears the flag in one step, so a loss of focus without an edit, or a second one
    // after it, does nothing.
    if (!std::exchange(editing, false)) return;
    Ref<TextInput> input = Get<TextInput>("title");
    input->SetEditable(false);
    input->SetTouchable(false);
    UIManager& ui = *UIManager::Instance();
    std::string text = input->Text();
    if (IsMaskWord(text)) {
        ui.ShowPopWarningByIndex("COMMENT_SENSITIVE_CONTENT");
        return input->SetText(last);
    }
    // The length counts UTF-16 units, so an emoji takes two. A text of exactly the maximum still
    // passes.
    if (static_cast<int>(ToUtf16(text).size()) > Tables::Get<GuildDataSet>().GetGuildConstInt("MaxGuildAnnouncement"))
        return ui.ShowPopWarningByIndex(tooLong);
    if (text == last) return;
    // Only the changed field is filled in, and the type says which one it is.
    guildInfo change;
    type == ESetGuildInfoType::Declaration ? change.set_declaration(text) : change.set_announcement(text);
    ServerGuildData::SendWords(change, type);
}

void CmptManageTag::OnConstruct() {
    Ref<GuildWords> declaration = Get<GuildWords>("declaration"), announcement = Get<GuildWords>("announcement");
    // Both fields are the same component, so each must be told what it edits and which warning it
    // gives before an edit can end.
    declaration->type = ESetGuildInfoType::Declaration;
    declaration->tooLong = "GUILD_DECLARATION_MAX";
    announcement->type = ESetGuildInfoType::Annocement;
    announcement->tooLong = "GUILD_NOTICE_MAX";
    Get("cmptGuildInfo/btnChangeIco")->SetClick([] {
        const GuildPtr& guild = ServerData<ServerGuildData>().myGuildInfo;
        // Until the guild's record has come there is no current icon to start from, and the click
        // does nothing.
        if (!guild) return;
        auto args = std::make_shared<ChangeIconWindowArgs>();
        args->selectIconId = guild->icon();
        args->SelectIconHandler = [](int icon) {
            guildInfo change;
            change.set_icon(icon);
            SendMsgAskSetGuild(change);
        };
        UIManager::Instance()->OpenEnforceWindow(EnforceWindowPage::ChangeIconWindow, args);
    });
    Get("cmptGuildInfo/btnEditName")->SetClick([] {
        const auto& table = Tables::Get<GuildDataSet>();
        // The price is checked before the window opens, but nothing is spent here.
        if (CheckMaterialIsFull(table.GetGuildConstInt("ChangeCostCurrency"), table.GetGuildConstInt("ChangeCostCurrencyNum"), true))
            UIManager::Instance()->OpenEnforceWindow(EnforceWindowPage::EditGuildName);
    });
}

void CmptManageTag::InitData(const guildInfo& guild) {
    // Null for a role without a row; each check below then comes out false and the editing stays
    // closed.
    const GuildPowerConfigDataTable* rights = Tables::Get<GuildDataSet>().GetGuildPowerConfigDataTable(guild.role());
    auto show = [this](const char* child, const std::string& text) { Get(child)->SetText(text); };
    show("cmptGuildInfo/guildName", ShownName(guild.name()));
    show("cmptGuildInfo/textID", std::to_string(guild.guid()));
    show("cmptGuildInfo/textNum", fmt::format("{}/{}", guild.member(), guild.membermax()));
    show("cmptGuildInfo/textPresidentName", ShownName(guild.leader()));
    show("cmptGuildInfo/cost", std::to_string(guild.fund()));
    show("cmptGuildInfo/guildGrade", std::to_string(guild.level()));
    ShowGuildIcon(*Get("cmptGuildInfo/icon"), guild.icon());
    Get<Component>("cmptGuildInfo")->GetController("position")->SetIndex(ServerData<ServerGuildData>().isMeLeader());
    Get<GuildWords>("declaration")->Init(guild.declaration(), rights && rights->purpose == 1);
    Get<GuildWords>("announcement")->Init(guild.announcement(), rights && rights->an == 1);

    // No minimum, stored as 0, is looked up as rank 1, just as the level below is shown as at
    // least 1.
    const auto* grade = Tables::Get<PVPDataSet>().GetPVPIntegralRuleData(std::max(guild.applyminrank(), 1));
    show("cmptGuildManage/textPlayerLevel", std::to_string(std::max(guild.applyminlv(), 1)));
    // A rank without a row appears as its bare number.
    show("cmptGuildManage/textPVPLevel", grade ? Describe(grade->level_name) : std::to_string(guild.applyminrank()));
    Ref<Component> manage = Get<Component>("cmptGuildManage");
    manage->GetController("approval")->SetIndex(guild.applyneedapproval() == 1);
    manage->GetController("position")->SetIndex(rights && rights->demand == 1);
}

}  // namespace Orvane
