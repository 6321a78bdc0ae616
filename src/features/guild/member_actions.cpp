/*
 * Works out what the player may do about another guild member and puts a confirmation before the
 * grave steps. ActionsOn compares the rights of the player's role with the member's role and
 * returns up to two groups, appointing and punishing. Each choice carries a function that sends
 * its request when chosen, so building the list sends nothing. AskTwice serves any step that needs
 * a tick as well as a confirmation.
 */
#include "guild/member_actions.h"

#include <fmt/format.h>

#include "data/localized_data_tool.h"
#include "data/player_brief.h"
#include "data/server_data.h"
#include "data/social/guild_tables.h"
#include "data/social/server_guild_data.h"
#include "data/social/social_requests.h"
#include "data/time_data_tool.h"
#include "protocol/social.pb.h"
#include "toolkit/plain_words.h"
#include "ui/ui_manager.h"
#include "ui/warning_window.h"

namespace Orvane {

void AskTwice(const EarnestQuestion& question, std::function<void()> confirmed) {
    auto args = std::make_shared<WarningWindowArg>(LocalizedDataTool::GetStringWithFormat(question.text, PlainWords(question.name)));
    args->warningTipText = LocalizedDataTool::GetString(question.tick);
    args->style = WarningStyle::ConfirmCancel;
    args->haveTipFlag = true;
    args->save = false;
    args->confirmCall = std::move(confirmed);
    // Takes its own copy of the key, because the question belongs to the caller and may be gone by
    // the time the player answers.
    args->notSelectCall = [key = question.notTicked] { UIManager::Instance()->ShowPopWarningByIndex(key); };
    UIManager::Instance()->ShowWarning(args);
}

std::vector<PlayerAction> ActionsOn(const GameMessage::guildmemberInfo& member) {
    const auto& table = Tables::Get<GuildDataSet>();
    const auto& guild = ServerData<ServerGuildData>();
    const auto* mine = guild.myGuildInfo ? table.GetGuildPowerConfigDataTable(guild.myGuildInfo->role()) : nullptr;
    // Without a guild record, or a table row for the player's role, there are no rights to go by.
    if (!mine) return {};
    auto reaches = [&](int right) { return GuildPowerConfigDataTable::Reaches(right, member.role()); };
    auto words = [](const char* key) { return LocalizedDataTool::GetString(key); };
    // The guid and name are copied since the choices are run later and must not depend on the
    // member's record.
    const int64_t guid = member.guid();
    const std::string name = ShownName(member.name());

    PlayerAction appoint{.title = words("GUILD_APPOINT")}, punish{.title = words("GUILD_PUNISH")};
    std::map<int, int> census = guild.GetMemeberCensus();
    for (const GuildPowerConfigDataTable& role : table.GuildPowerConfigList) {
        // A role is offered if the right reaches this member, its id isn't below the right's value
        // and he doesn't hold it already. With a right of 3 that reaches a member of role 5, roles
        // 1, 2 and 5 are left out, while 3 and 4 are offered.
        if (!reaches(mine->appoint) || role.id < mine->appoint || role.id == member.role()) continue;
        // Ordinary members get 0, which here means a title without numbers. Another role with one
        // holder and two places reads "title (1/2)"; a role that nobody holds counts as 0, because
        // the map adds the missing entry.
        int most = role.id == table.GetGuildConstInt("MemberID") ? 0 : role.GetRoleNum(guild.myGuildInfo->level());
        std::string title = most ? fmt::format("{} ({}/{})", role.title, census[role.id], most) : role.title;
        bool handsOver = role.id == table.GetGuildConstInt("PresidentID");
        appoint.choices.push_back({title,
                                   [=, id = role.id] {
                                       // Only handing over the presidency asks again; other roles
                                       // are sent at once.
                                       if (!handsOver) return SendMsgAskSetGuildRole(guid, id);
                                       AskTwice({.text = "GUILD_GIVE_PRESIDENT",
                                                 .tick = "GUILD_TRANSFER_PRESIDENT",
                                                 .notTicked = "GUILD_CONFIRM_GIVE_PRESIDENT",
                                                 .name = name},
                                                [=] { SendMsgAskSetGuildRole(guid, id); });
                                   },
                                   {}});
    }
    if (reaches(mine->banword)) {
        // The time at which the ban ends tells whether it still holds. The same flag picks the
        // label and goes into the request, so the two can't disagree.
        bool silent = member.unbanspeaktime() > TimeDataTool::GetCurrentTimeAsLong();
        punish.choices.push_back(
            {words(silent ? "GUILD_CANCEL_FORBIDDEN" : "GUILD_FORBID_TIME"), [=] { SendMsgAskGuildBanSpeak(guid, silent); }, {}});
    }
    if (reaches(mine->kickout)) {
        punish.choices.push_back({words("GUILD_KICKOUT"),
                                  [=] {
                                      UIManager::Instance()->ShowWarning(
                                          LocalizedDataTool::GetStringWithFormat("GUILD_SURE_KICK", PlainWords(name)),
                                          [guid] { SendMsgAskSetGuildRole(guid, -1); });
                                  },
                                  {}});
    }
    std::vector<PlayerAction> actions{appoint, punish};
    // A group without choices is dropped, so the caller gets an empty list when nothing is
    // allowed.
    std::erase_if(actions, [](const PlayerAction& action) { return action.choices.empty(); });
    return actions;
}

}  // namespace Orvane
