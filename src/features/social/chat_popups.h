#pragma once

#include "data/social/chat_message.h"
#include "toolkit/component.h"

namespace Orvane {

/// The horn that everybody hears now.
class ChatHornPopup final : public Component {
public:
    void SetInfo(const ChatMessage& horn);
};

/// A horn costs something: the way to the shop.
class ChatBuyHornPopup final : public Component {
public:
    void OnConstruct() override;

private:
    void OnBuy();
};

class ChatReportPopup final : public Component {
public:
    void OnConstruct() override;
};

}  // namespace Orvane
