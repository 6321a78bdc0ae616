/*
 * Brings several server records and the player's own data into one form. Names from messages pass
 * through ShownName; the player's own is taken as it is.
 */
#include "data/player_brief.h"

#include "data/server_data_manager.h"
#include "platform/text.h"
#include "protocol/social.pb.h"

namespace Orvane {

PlayerBrief BriefOf(const GameMessage::FriendInfo& info) {
    return {ShownName(info.friendname()), info.guid(), info.guildid(), info.portrait(), info.portraitframe(), info.level(), info.status()};
}

PlayerBrief BriefOf(const GameMessage::chatplayerinfo& info) {
    return {ShownName(info.name()), info.guid(),  info.guildguid(),          info.portrait(),
            info.portraitframe(),   info.level(), GameMessage::PLAYER_ONLINE};
}

PlayerBrief BriefOf(const GameMessage::guildmemberInfo& info) {
    // The guild id is left at 0 here. A last logout time of 0 means that the member is still
    // online.
    return {ShownName(info.name()),
            info.guid(),
            0,
            info.portrait(),
            info.portraitframe(),
            info.level(),
            info.last_logout_time() == 0 ? GameMessage::PLAYER_ONLINE : GameMessage::PLAYER_OFFLINE};
}

PlayerBrief OwnBrief() {
    auto* hub = ServerDataManager::Instance();
    // Without a loaded player the brief is empty, with guid 0.
    if (!hub || !hub->playerData.Exists()) return {};
    const ServerPlayerData& player = hub->playerData;
    return {player.Name(),          player.Guid(),  player.GuildId(),          player.Portrait(),
            player.PortraitFrame(), player.Level(), GameMessage::PLAYER_ONLINE};
}

std::string ShownName(std::string_view name) {
    constexpr int longest = 24;
    std::string shown;
    for (int letters = 0; !name.empty();) {
        char32_t letter = TakeCharacter(name);
        // Line breaks, tabs and other control characters are dropped and don't count.
        if (letter < ' ') continue;
        // Counts characters, not bytes: 24 stay whole, and a 25th is replaced by the ellipsis.
        if (++letters > longest) return shown + "…";
        AppendCharacter(shown, letter);
    }
    return shown;
}

}  // namespace Orvane
