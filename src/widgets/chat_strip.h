#pragma once

#include "data/social/chat_message.h"
#include "platform/tween.h"
#include "toolkit/component.h"

namespace Orvane {

class List;

/// The latest lines of all channels, in the city and in battles, and the horn that everybody hears. It leads to the chat.
class ChatCityComponent final : public Component {
public:
    /// Shows what is there now; whoever holds it calls this when it appears.
    void Refresh();
    /// In a battle there is less room: one line, while it is new.
    void SetInCity(bool isInCity);

    void OnConstruct() override;
    void OnUpdate() override;
    void Dispose() override;

private:
    void DrawRow(int index, Component& row);
    void ShowLines();
    void ShowNews(bool isNew);
    void ShowRed(int64_t writer);
    void OnGetChatMsg(EventArgs* args);
    void OnRefreshHorn();
    void ShowHornLine(bool on);
    void ShowHorn();
    /// Whether the players' own page is open, where the guild meets.
    static bool AmongFriends();
    void OnChatButton();
    void OnMenu();
    void OpenChat(const std::shared_ptr<OpenChatWindowArgs>& args);

    Ref<List> messages;
    int64_t lastPrivateGuid = 0;  ///< whose words wait to be read
    double newUntil = 0;
    ChatLine last, horn;
    Ref<Tween> scrolling, leaving;
    EventScope events;
};

}  // namespace Orvane
