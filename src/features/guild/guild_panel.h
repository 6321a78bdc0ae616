#pragma once

#include <functional>

#include "data/social/server_guild_data.h"
#include "toolkit/component.h"
#include "toolkit/text_input.h"

namespace Orvane {

/// Words about the guild that its officers change where they stand.
class GuildWords final : public Component {
public:
    void OnConstruct() override;
    void Init(const std::string& text, bool mayEdit);

    ESetGuildInfoType type = ESetGuildInfoType::None;
    const char* tooLong = "";

private:
    void Edit();
    void Finish();
    std::string last;
    bool editing = false;
};

/// What the player's guild is and what it asks of newcomers.
class CmptManageTag final : public Component {
public:
    void OnConstruct() override;
    void InitData(const GameMessage::guildInfo& guild);
};

}  // namespace Orvane
