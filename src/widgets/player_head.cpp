/*
 * Draws a player's portrait, frame and level, and opens the window about him on a tap. The drawing
 * goes through the Init that takes plain numbers, but only the one taking a PlayerBrief remembers
 * who he is, which OnView needs. The rest describes these types to scripts, which can build a
 * player themselves and hand him to a head.
 */
#include "widgets/player_head.h"

#include "data/script_values.h"
#include "data/server_data_manager.h"
#include "protocol/shared.pb.h"
#include "protocol/social.pb.h"
#include "ui/ui_manager.h"
#include "ui/ui_tool.h"

namespace Orvane {

void IconPlayerHead::OnConstruct() {
    SetClick([this](EventContext&) { OnView(); });
}

void IconPlayerHead::Init(const PlayerBrief& newPlayer) {
    // This call clears player, so the assignment has to follow it; the other way round a tap would
    // find nobody.
    Init(newPlayer.portrait, newPlayer.level, newPlayer.portraitFrame);
    player = newPlayer;
}

void IconPlayerHead::Init(const GameMessage::FriendInfo& info) {
    Init(info.portrait(), info.level(), info.portraitframe());
}

void IconPlayerHead::Init(int portrait, int level, int portraitFrame) {
    // A head used again must not open the window about the player it showed before.
    player = {};
    Get("head")->SetIcon(UITool::GetHeadOrFrameIcon(portrait));
    Get("frame")->SetIcon(UITool::GetHeadOrFrameIcon(portraitFrame));
    Get("level")->SetText(std::to_string(level));
}

void IconPlayerHead::OnView() {
    auto* hub = ServerDataManager::Instance();
    // Nothing opens for a head without a guid or for the player himself. Without a hub the second
    // test is skipped.
    if (!player.guid || (hub && hub->playerData.Guid() == player.guid)) return;
    auto args = std::make_shared<PlayerInfoWindowArgs>();
    args->player = player;
    // The difference of two converted corners gives the size as it appears on the root, scaling
    // included. A corner at (100, 40) with a size of (80, 80) puts the middle at (140, 80).
    args->size = LocalToRoot(Size()) - LocalToRoot(Vec2{});
    args->pos = LocalToRoot(Vec2{}) + args->size * 0.5f;
    UIManager::Instance()->OpenEnforceWindow(EnforceWindowPage::PlayerInfoWindow, args);
}

SCRIPT_VALUE(PlayerBrief, name, guid, guildid, portrait, portraitFrame, level, status)
SCRIPT_ARGS(PlayerInfoWindowArgs, player, pos, size, right)

/// A player whom a script describes, for heads and the window about him.
struct PVPPlayerHeadData final : RefCounted, PlayerBrief {
    // The script gives no status, so he counts as online; guildid isn't set here and has to come
    // through its field.
    void Init(const std::string& newName, int64_t newGuid, int newPortrait, int newLevel, int newFrame) {
        name = newName;
        guid = newGuid;
        portrait = newPortrait;
        level = newLevel;
        portraitFrame = newFrame;
        status = GameMessage::PLAYER_ONLINE;
    }
};
static const auto described = ScriptClass<PVPPlayerHeadData>("PVPPlayerHeadData")
                                  .New()
                                  .Method("Init", &PVPPlayerHeadData::Init)
                                  .Field("name", &PlayerBrief::name)
                                  .Field("guid", &PlayerBrief::guid)
                                  .Field("guildid", &PlayerBrief::guildid)
                                  .Field("portrait", &PlayerBrief::portrait)
                                  .Field("portraitFrame", &PlayerBrief::portraitFrame)
                                  .Field("level", &PlayerBrief::level)
                                  .Field("status", &PlayerBrief::status);
// The lambda picks one of the three overloads, which the bare method name would leave ambiguous.
static const auto binding = ScriptClass<IconPlayerHead>("IconPlayerHead")
                                .Base<Component>()
                                .Method(
                                    "Init", +[](IconPlayerHead& head, const PlayerBrief& player) { head.Init(player); });

}  // namespace Orvane
