#pragma once

#include "data/social/server_guild_data.h"
#include "toolkit/button.h"
#include "ui/smart_res_window.h"
#include "widgets/paged_rows.h"

namespace Orvane {

/// Shows a coat of arms. An unknown one changes nothing.
void ShowGuildIcon(Object& icon, int id);

class GuildListItem final : public Button {
public:
    void InitData(const GameMessage::guildInfo& guild);
};

/// What the chosen guild says of itself, and the ways in.
class CmptGuildRight final : public Component {
public:
    void OnConstruct() override;
    void InitData(const GuildPtr& guild, bool haveguild);

private:
    void Apply(bool cancel);
    void ChatToLeader();
    GuildPtr mCurrentInfo;
};

/// All guilds, the next ones as they are needed, or those that a search has found.
class GuildListWindowCmpt final : public Component {
public:
    void OnConstruct() override;
    void OnShow();
    void OnHide() { events.Clear(); }
    void Init(bool alreadyhaveguild);

private:
    enum SortKey { None, BtnID, BtnLevel, BtnNum };
    void ShowGuild(int index, Component& row);
    void Search();
    void SortBy(SortKey key);
    /// In the order that the player has chosen.
    void ShowGuilds(bool keepSelection);
    void Pick(int index);
    void OnAnswered(EventArgs* args);

    Ref<List> list;
    PagedRows<GuildPtr> pages;
    std::vector<GuildPtr> found, shown;
    GuildPtr picked;
    SortKey sortKey = None;
    bool descending = false, searching = false, mHaveGuild = false;
    EventScope events;
};

/// The same list for who has a guild.
class GuildListWindow final : public EnforceWindow {
public:
    EnforceWindowPage SelfPage() const override { return EnforceWindowPage::GuildListWindow; }
    void SetData(EventArgs* args) override;

protected:
    void OnInit() override;
    void OnShown() override;
    void OnHide() override;
};

}  // namespace Orvane
