#pragma once

#include "data/social/server_guild_data.h"
#include "toolkit/button.h"
#include "toolkit/list.h"
#include "ui/smart_res_window.h"

namespace Orvane {

class MemberItem final : public Button {
public:
    void Init(const GameMessage::guildmemberInfo& member);
};

/// Something that membership brings; the roll call is a button.
class WelfareType final : public Component {
public:
    void OnConstruct() override;
    void InitData(const struct GuildWelfareViewDataTable& row);
};

/// The player's own guild.
class MyGuildWindowCmpt final : public Component {
public:
    void OnConstruct() override;
    void OnShow(SmartResWindow& frame);
    void OnHide() { events.Clear(); }
    void Init();

private:
    enum Column { None, Name, Level, Position };
    void Refresh();
    void ShowGuild();
    void RefreshBonus();
    void ShowMembers();
    void SortBy(Column column);
    void OnMember();
    void OnLeave();
    void OnFollow();
    void ShowUnread();
    void OnChat();

    Ref<List> list, bonus;
    std::vector<GuildMemberPtr> members;  ///< as they stand in the list
    Column sorted = None;
    bool descending = false;
    EventScope events;
};

}  // namespace Orvane
