/*
 * Runs a window with two tabs, a friend panel and a guild panel, both built in OnInit and later
 * shown, hidden and asked for fresh data. The opened flag, set by InitData and spent in OnShown,
 * tells a new opening from a return, and current remembers the tab that a return goes back to.
 * ShowFriends and ShowGuild only switch tabs; their callers decide when a panel prepares its data.
 */
#include "social/social_window.h"

#include "data/unlock/unlock_rules.h"
#include "social/friend_panel.h"
#include "toolkit/controller.h"
#include "ui/ui_manager.h"

namespace Orvane {
namespace {

bool GuildIsLocked(bool warning) {
    return UnlockRules::WindowIsLock(NameOf(WindowPage::GuildWindow), warning);
}

}  // namespace

// Defined here, where FriendPanel is a complete type, since unique_ptr needs that to delete it.
SocialWindow::SocialWindow() = default;
SocialWindow::~SocialWindow() = default;

void SocialWindow::OnInit() {
    for (const char* package : {"UIRes/UserHeadIcon", "UIRes/FriendWindow", "UIRes/MaterialIcon", "UIRes/HeroIcon", "UIRes/EquipIcon",
                                "UIRes/PlayerHeadIcon", "UIRes/CommonTools", "UIRes/GuildWindow"})
        AddPackage(package);
    Build("UIRes/SocialWindow", "SocialWindow");
    OnTap("btnGuild", &SocialWindow::OnGuild, "OnClickGuild");
    OnTap("btnFriend", &SocialWindow::OnFriends, "OnClickFriend");
    OnTap("helpBtn", &SocialWindow::OnHelp, "OnHelp");
    OnTap("btnReturn", &SocialWindow::OnReturn, "OnReturn");
    friends = std::make_unique<FriendPanel>(Get<Component>("friendUI"));
    // createGuildPanel has to be set before this runs: calling an empty std::function throws.
    guild = createGuildPanel(*this, Get<Component>("guildUI"));
}

void SocialWindow::OnShown() {
    PageWindow::OnShown();
    const bool isNew = std::exchange(opened, false);
    isNew ? friends->Prepare() : friends->Renew();
    guild->Prepare();
    RegNoticeDot(Get<Component>("btnGuild").Get(), LDotSocialGuild);
    RegNoticeDot(Get<Component>("btnFriend").Get(), LDotSocialFriend);
    RegNoticeDot(Get<Component>("friendUI/appyendButton").Get(), LDotFriendApplys);
    bool locked = GuildIsLocked(false);
    Get<Component>("btnGuild")->GetController("state")->SetPage(locked ? "lock" : "unlock");
    // A locked guild leaves only the friends. Otherwise a new opening starts on the guild, and a
    // return keeps the friends if they were on show.
    locked || (!isNew && current == Friend) ? ShowFriends() : ShowGuild();
}

void SocialWindow::OnHide() {
    PageWindow::OnHide();
    friends->Hide();
    guild->Hide();
}

void SocialWindow::ShowFriends() {
    current = Friend;
    Pages("page")->SetIndex(Friend);
    friends->Show();
    guild->Hide();
    SetUpdateNotice();
}

void SocialWindow::ShowGuild() {
    current = Guild;
    Pages("page")->SetIndex(Guild);
    guild->Show();
    friends->Hide();
    SetUpdateNotice();
}

void SocialWindow::OnFriends() {
    if (current == Friend) return;
    ShowFriends();
    friends->Prepare();
}

void SocialWindow::OnGuild() {
    // Puts the page back on Friend, so that a locked guild never stays selected.
    if (GuildIsLocked(true)) return Pages("page")->SetIndex(Friend);
    if (current == Guild) return;
    ShowGuild();
    guild->Prepare();
}

void SocialWindow::OnHelp() {
    UIManager::Instance()->OpenHelpWindow("Social");
}

void SocialWindow::OnReturn() {
    UIManager::Instance()->OpenBackWindowPage();
}

}  // namespace Orvane
