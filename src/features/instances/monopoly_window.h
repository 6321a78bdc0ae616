#pragma once

#include "ui/smart_res_window.h"

namespace Orvane {

class MessageDispatcher;

/// The board for dice, as far as it has come: the server knows it, and nothing is played. Only scripts ask for it.
class ServerMonopolyData {
public:
    static void Register(MessageDispatcher& dispatcher);
    static void RequireData();
};

class MonopolyWindow final : public PageWindow {
public:
    WindowPage SelfPage() const override { return WindowPage::MonopolyWindow; }

protected:
    void OnInit() override;

private:
    void OnClose();
};

}  // namespace Orvane
