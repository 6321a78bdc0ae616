/*
 * Lives through what can happen to a member of a guild, with the interface as Mira's side and bare
 * connections as the others'. The first test searches and asks, founds a guild, runs it, hands it
 * over and loses it; the second lets others change his membership while windows are open. Lua
 * snippets read the server's state or change it behind the client's back. The steps build on each
 * other, as the guild, its members and their roles carry over from one part to the next. Since
 * answers arrive later, most checks poll for the expected state.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <set>

#include "data/server_data.h"
#include "data/social/server_guild_data.h"
#include "data/social/social_requests.h"
#include "protocol/social.pb.h"
#include "support/bare_client.h"
#include "support/world.h"
#include "toolkit/button.h"
#include "toolkit/list.h"
#include "ui/ui_manager.h"

namespace Orvane {
namespace {

// The guid stays text, because it is pasted into messages and Lua snippets.
std::string GuidOf(World& world, const std::string& name) {
    return world.server.Run("return roleOf('" + name + "').guid");
}

/// The row of a list, or the button in it, that belongs to whoever or whatever has this name.
Object* InRowOf(const std::string& list, const std::string& child, const std::string& name, const std::string& button = "") {
    // The name has to match only at its beginning, and the first such row wins: "Brom" would also
    // find "Bromley". Without a button's name the row itself is returned. Null means that the list
    // is missing or no present row fits, so the function can be polled while the list fills.
    auto* rows = dynamic_cast<List*>(Player::Find(list));
    for (int i = 0; rows && i < rows->ChildCount(); ++i) {
        auto* row = dynamic_cast<Component*>(rows->GetChildAt(i));
        if (row && row->Get(child)->Text().starts_with(name)) return button.empty() ? row : row->Get(button).Get();
    }
    return nullptr;
}

TEST(Journey, Guild) {
    World world("veteran('mira') veteran('brom') veteran('toren')");
    BareClient brom(world.server, "brom"), toren(world.server, "toren");
    ASSERT_TRUE(EnterCity(world));
    Player& player = world.player;
    const std::string mira = GuidOf(world, "mira"), bromGuid = GuidOf(world, "brom");

    // All guilds: the next ones come while he scrolls, and none comes twice.
    world.Tap("FriendButton");
    ASSERT_TRUE(world.WaitForObject("ListGuild/guildName"));
    player.Wait(0.5f);
    player.Picture("guild-1-list");
    // Each drag pulls the list up by 400 and then leaves time for further guilds to arrive.
    for (int i = 0; i < 8; ++i) {
        player.Drag({400, 640}, {400, 240}, 0.1f);
        player.Wait(0.6f);
    }
    auto* guilds = dynamic_cast<List*>(Player::Find("ListGuild"));
    ASSERT_TRUE(guilds);
    // The number is exact on purpose: a guild delivered twice would make it larger, and one left
    // out would make it smaller.
    EXPECT_EQ(guilds->ItemCount(), 24);
    player.Picture("guild-2-scrolled");
    // By name, by number of members, and all again.
    world.player.Type("inputGuild", "foxes");
    world.Tap("inputIcon");
    ASSERT_TRUE(world.WaitFor([&] { return guilds->ItemCount() == 4; }));
    world.Tap("btnGuildNum");
    world.Tap("btnGuildNum");
    player.Wait(0.2f);
    player.Picture("guild-2-found");
    // After the second tap on the column the largest guild must be in the first row. Its text has
    // the number of members before the slash, so "18/" is enough to know it by.
    EXPECT_TRUE(dynamic_cast<Component*>(guilds->GetChildAt(0))->Get("number")->Text().starts_with("18/")) << "the largest first";
    // The search is started with an empty field, and all 24 have to come back.
    Player::Find("inputGuild")->SetText("");
    world.Tap("inputIcon");
    ASSERT_TRUE(world.WaitFor([&] { return guilds->ItemCount() == 24; }));
    ASSERT_TRUE(world.Tap("btnAdd"));
    ASSERT_TRUE(world.WaitForObject("btnAlreadyAdd"));
    player.Wait(0.3f);
    player.Picture("guild-3-asked");
    // The request is taken back before he founds his own guild, so that it isn't left open there.
    // The button turning into btnAdd again shows that this has worked.
    world.Tap("btnAlreadyAdd");
    ASSERT_TRUE(world.WaitForObject("btnAdd"));

    // His own one.
    const int before = std::stoi(world.server.Run("return roleOf('mira').currency_1"));
    world.Tap("btnCreateGuild");
    ASSERT_TRUE(world.WaitForObject("inputName"));
    player.Wait(0.5f);
    world.player.Type("inputName", "Night Owls");
    world.player.Type("inputAnnounce", "Awake when others sleep. Bring cocoa.");
    player.Wait(0.2f);
    player.Picture("guild-4-founding");
    world.Tap("btnChange");
    ASSERT_TRUE(world.WaitForObject("listIco"));
    player.Wait(0.5f);
    player.Tap(dynamic_cast<List*>(Player::Find("listIco"))->GetChildAt(3));
    player.Wait(0.2f);
    player.Picture("guild-5-arms");
    world.Tap("headChange");
    player.Wait(0.4f);
    world.Tap("btnCreate");
    ASSERT_TRUE(world.WaitForObject("listMember/name"));
    player.Wait(2.5f);
    player.Picture("guild-6-mine");
    EXPECT_EQ(std::stoi(world.server.Run("return roleOf('mira').currency_1")), before - 200);
    // Kept as text for the snippets below. "0" stands for having no guild, here and in the later
    // checks.
    const std::string guild = world.server.Run("return roleOf('mira').guildid");
    EXPECT_NE(guild, "0");

    // Its words and its name are changed where they stand.
    auto ours = [&](const std::string& field) { return world.server.Run("return guilds[" + guild + "]." + field); };
    world.Tap("announcement/btnEditDeclaration");
    world.player.Type("announcement/title", "We meet at the bridge.");
    // There is no button for confirming the announcement; a tap elsewhere ends the editing, and
    // that has to send it.
    player.TapAt({900, 500});
    // The helper puts the field behind the guild's number: for guild 7 this asks the server for
    // guilds[7].announcement. It is polled, as the change has yet to get there.
    EXPECT_TRUE(world.WaitFor([&] { return ours("announcement") == "We meet at the bridge."; }));
    world.Tap("btnEditName");
    ASSERT_TRUE(world.WaitForObject("EditGuildName/inputName"));
    player.Wait(0.3f);
    world.player.Type("EditGuildName/inputName", "Night Herons");
    world.Tap("EditGuildName/btnConfirm");
    // This one reads the name on the screen, so the answer must have come back to the client as
    // well.
    EXPECT_TRUE(world.WaitFor([&] { return world.TextOf("cmptGuildInfo/guildName") == "Night Herons"; }));

    // One is welcome, one is not.
    for (BareClient* other : {&brom, &toren}) other->Ask("GameMessage_CGApplyGuild", "guid: " + guild);
    world.Tap("btnApplyList");
    ASSERT_TRUE(world.WaitForObject("btnRefresh"));
    // Both applicants have to be listed before either is decided on, since the taps below look for
    // their rows by name.
    ASSERT_TRUE(world.WaitFor([] { return InRowOf("applyList", "name", "Toren") && InRowOf("applyList", "name", "Brom"); }));
    player.Wait(0.3f);
    player.Picture("guild-7-applications");
    player.Tap(InRowOf("applyList", "name", "Brom", "agreeButton"));
    // Two members are Mira and Brom. The client's data must learn this before Toren is refused;
    // after that the list of applicants has to be empty.
    ASSERT_TRUE(world.WaitFor([] { return ServerData<ServerGuildData>().mMemberlist.size() == 2; }));
    player.Wait(0.5f);
    player.Tap(InRowOf("applyList", "name", "Toren", "refuseButton"));
    ASSERT_TRUE(world.WaitFor([] { return ServerData<ServerGuildData>().mApplylist.empty(); }));
    player.Wait(0.3f);
    player.Picture("guild-8-decided");
    // The client's lists have changed already; here the server must agree that one has joined and
    // the other has not.
    EXPECT_EQ(world.server.Run("return roleOf('brom').guildid"), guild);
    EXPECT_EQ(world.server.Run("return roleOf('toren').guildid"), "0");
    UIManager::Instance()->CloseAllEnforceWindow();

    // Whoever needs company for an adventure finds him there, too.
    UIManager::Instance()->OpenEnforceWindow(EnforceWindowPage::PreRoomInvitationWindow);
    player.Wait(0.4f);
    world.Tap("tabGuild");
    EXPECT_TRUE(world.WaitFor([] { return InRowOf("playerList", "playerName", "Brom") != nullptr; }));
    player.Wait(0.3f);
    player.Picture("guild-9-invitation");
    UIManager::Instance()->CloseAllEnforceWindow();
    player.Wait(0.4f);

    // Roll call.
    world.Tap("btnGuildBonus");
    player.Wait(0.4f);
    player.Picture("guild-10-bonus");
    world.Tap("btnSignIn");
    ASSERT_TRUE(world.WaitForObject("RewardWarningWindow"));
    player.Wait(0.5f);
    UIManager::Instance()->CloseAllEnforceWindow();
    EXPECT_FALSE(ServerData<ServerGuildData>().CanCheckIn());
    // And tomorrow again, though the game runs on.
    world.server.Run("guilds[" + guild + "].members[" + mira + "].checkin = 0");
    UIManager::Instance()->OpenBackWindowPage();
    player.Wait(0.4f);
    world.Tap("FriendButton");
    EXPECT_TRUE(world.WaitFor([] { return ServerData<ServerGuildData>().CanCheckIn(); }));
    world.Tap("btnGuildInfo");
    player.Wait(0.4f);

    // Nobody shall need his consent, and Brom is to be quiet for a while.
    world.Tap("btnSetting");
    ASSERT_TRUE(world.WaitForObject("ApplyRqstWindow/btnApproval"));
    player.Wait(0.4f);
    world.Tap("ApplyRqstWindow/btnApproval");
    world.Tap("ApplyRqstWindow/btnConfirm");
    EXPECT_TRUE(world.WaitFor([&] { return ours("applyneedapproval") == "0"; }));
    player.Wait(0.3f);
    player.Tap(InRowOf("listMember", "name", "Brom"));
    ASSERT_TRUE(world.WaitForObject("groupMenu"));
    player.Tap(InRowOf("listOption", "title", "Punish"));
    player.Wait(0.2f);
    player.Tap(InRowOf("guildMangeList", "title", "No talking"));
    // A member who was not silenced may have no such field. The "or 0" becomes part of the Lua
    // expression, so a missing value reads as "0" instead of nothing, and any other answer means
    // that he is silenced.
    EXPECT_TRUE(world.WaitFor([&] { return ours("members[" + bromGuid + "].silent or 0") != "0"; }));
    player.Wait(0.3f);

    // He hands it over.
    player.Tap(InRowOf("listMember", "name", "Brom"));
    ASSERT_TRUE(world.WaitForObject("groupMenu"));
    player.Wait(0.5f);
    player.Picture("guild-11-member");
    // The height of the card with its first options, remembered because the list of roles changes
    // what the card has to hold. After going back, it must be exactly the same.
    const float offers = Player::Find("groupMenu")->Height();
    player.Tap(InRowOf("listOption", "title", "Appoint"));
    player.Wait(0.3f);
    player.Picture("guild-12-roles");
    // A tap beside the card leads back to what it offered first, and to a card as high as that needs.
    player.TapAt({300, 700});
    player.Wait(0.2f);
    EXPECT_EQ(Player::Find("groupMenu")->Height(), offers);
    // Finding "Appoint" once more shows that the tap beside the card went back one step and did
    // not close the menu.
    player.Tap(InRowOf("listOption", "title", "Appoint"));
    player.Wait(0.3f);
    player.Tap(InRowOf("guildMangeList", "title", "President"));
    ASSERT_TRUE(world.WaitForObject("WarningWindow"));
    player.Wait(0.5f);
    player.Picture("guild-13-question");
    world.Tap("WarningWindow/selectButton");
    player.Wait(0.2f);
    world.Tap("WarningWindow/OKButton2");
    // The client gives up its leadership when the server's answer arrives, so this is waited for
    // before names and roles are compared.
    ASSERT_TRUE(world.WaitFor([] { return !ServerData<ServerGuildData>().isMeLeader(); }));
    player.Wait(2.5f);
    player.Picture("guild-14-member");
    EXPECT_EQ(world.TextOf("textPresidentName"), "Brom");
    // One snippet reads both roles, so they belong to the same moment. "1 4" means that Brom now
    // has role 1, the president's, and Mira has role 4.
    EXPECT_EQ(world.server.Run("local g = guilds[roleOf('mira').guildid] return g.members[" + bromGuid + "].role .. ' ' .. g.members[" +
                               mira + "].role"),
              "1 4");

    // And is sent away while he looks at something else.
    world.Tap("btnApplyList");
    ASSERT_TRUE(world.WaitForObject("GuildApplyWindow"));
    player.Wait(0.5f);
    // Role -1 removes a member. Brom can send this because he was made president above, so this
    // part depends on the handing over.
    brom.Ask("GameMessage_CGSetGuildRole", "role: -1 playerguid: " + mira);
    ASSERT_TRUE(world.WaitForObject("ListGuild/guildName"));
    player.Wait(0.5f);
    player.Picture("guild-15-out");
    // He had the applications open, which a player without a guild has no use for. The window must
    // close by itself and the list of guilds take its place.
    EXPECT_FALSE(Player::Find("GuildApplyWindow"));
    EXPECT_EQ(world.server.Run("return roleOf('mira').guildid"), "0");
    EXPECT_FALSE(ServerData<ServerGuildData>().myGuildInfo);

    // The next one is gone without a word. He learns it when he asks for something.
    SendMsgAskCreateGuild("Early Birds", "", 1);
    ASSERT_TRUE(world.WaitForObject("listMember/name"));
    player.Wait(0.5f);
    // Takes the guild away on the server without a message to anyone. The entry has to be cleared
    // before the role's guildid, since that number is what finds it.
    world.server.Run("local role = roleOf('mira') guilds[role.guildid] = nil role.guildid = 0");
    world.Tap("btnGuildBonus");
    player.Wait(0.3f);
    world.Tap("btnSignIn");
    // The client still shows the lost guild until the roll call is refused. That answer has to
    // lead it back to the list of guilds.
    EXPECT_TRUE(world.WaitForObject("ListGuild/guildName"));
    for (const std::string& line : world.log.lines) ADD_FAILURE() << line;
}

/// Others decide where he belongs, while he founds a guild of his own, or writes to the one that he had.
TEST(Journey, GuildsComeAndGoUnderOpenWindows) {
    World world("veteran('mira') veteran('brom')");
    BareClient brom(world.server, "brom");
    ASSERT_TRUE(EnterCity(world));
    const std::string mira = GuidOf(world, "mira");
    brom.Ask("GameMessage_CGCreateGuild", "name: 'Night Owls' declaration: '' icon: 1");
    // A number this time, because SendMsgAskApplyGuild is called with it; the snippets turn it
    // into text again.
    const int64_t guild = std::stoll(world.server.Run("return roleOf('brom').guildid"));
    // With approval required, the request stays open until Brom decides. Were he let in at once,
    // there would be nothing to approve while the next window is open.
    world.server.Run("guilds[" + std::to_string(guild) + "].applyneedapproval = 1");
    world.Tap("FriendButton");
    ASSERT_TRUE(world.WaitForObject("ListGuild/guildName"));
    SendMsgAskApplyGuild(guild, 0, false);
    // The application must have reached the server before Brom can accept it. The comparison goes
    // through tostring, so that the answer comes back as the word "true" or "false".
    ASSERT_TRUE(world.WaitFor(
        [&] { return world.server.Run("return tostring(guilds[roleOf('brom').guildid].applicants[" + mira + "] ~= nil)") == "true"; }));
    ASSERT_TRUE(world.Tap("btnCreateGuild"));
    ASSERT_TRUE(world.WaitForObject("CreateGuildWindow"));
    // Accepted by somebody else in the middle of founding: the members of the new guild must
    // appear and the window for founding must go, without a tap of his.
    brom.Ask("GameMessage_CGGuildApproveApply", "agree: 1 playerguid: " + mira);
    EXPECT_TRUE(world.WaitForObject("listMember/name"));
    EXPECT_TRUE(world.WaitFor([] { return !Player::Find("CreateGuildWindow"); }));

    world.Tap("cmptChat");
    // The content pane is the first child of the chat window, and its controller names what is
    // shown. While the window is missing the answer is empty, so this can be polled from the
    // moment of the tap.
    auto state = [] {
        auto* chat = dynamic_cast<Component*>(Player::Find("ChatWindow"));
        auto* pane = chat ? dynamic_cast<Component*>(chat->Children().front().Get()) : nullptr;
        return pane ? pane->GetController("TeamState")->Page() : "";
    };
    ASSERT_TRUE(world.WaitFor([&] { return state() == "inTeam"; }));
    // The chat stays open while he is removed. Its page has to change from "inTeam" to "outGuild"
    // on the server's message alone.
    brom.Ask("GameMessage_CGSetGuildRole", "role: -1 playerguid: " + mira);
    EXPECT_TRUE(world.WaitFor([&] { return state() == "outGuild"; }));
}

}  // namespace
}  // namespace Orvane
