#pragma once

#include <functional>
#include <vector>

#include "data/social/server_chat_data.h"
#include "toolkit/list.h"

namespace Orvane {

/// People to talk to, under a head that folds them away. Two of them share a column: what the upper one leaves is the lower one's.
class ChatPlayerList final : public Component {
public:
    std::function<void(int64_t partner)> choose;
    ChatPlayerList* below = nullptr;

    void OnConstruct() override;
    void SetTitle(const std::string& title) { Get("title")->SetText(title); }
    /// `most` is how many there can be. `chosen` is the one whom the player talks to, if he was found in this list.
    void Show(const std::vector<const ServerChatData::Partner*>& partners, int most, int64_t chosen, bool friends);
    void SetFold(bool fold);
    void ScrollTo(int64_t guid);
    /// Below the list above it.
    void Arrange();

private:
    static constexpr float foldBtnHeight = 50, childHeight = 91, maxListHeight = 575;
    void DrawRow(int index, Component& row);
    float ListHeight() const;

    std::vector<ServerChatData::Partner> shown;  ///< as they were: another player may have logged in since
    int64_t chosen = 0;
    bool friends = false, folded = false;
    ChatPlayerList* above = nullptr;
    Ref<List> list;
    friend class ChatWindow;
};

}  // namespace Orvane
