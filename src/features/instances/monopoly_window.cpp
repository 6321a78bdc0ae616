/*
 * Registers handlers for two dice-board messages, lets scripts request the board's data, and
 * builds a page whose close button leads back to the page before.
 */
#include "instances/monopoly_window.h"

#include "engine/game_engine.h"
#include "engine/network/message_dispatcher.h"
#include "engine/script/class.h"
#include "protocol/pve.pb.h"
#include "ui/ui_manager.h"

namespace Orvane {

void ServerMonopolyData::Register(MessageDispatcher& dispatcher) {
    dispatcher.On([](const GameMessage::GameMessage_GCGetMonopolyDataRET&) {}, "GameMessageDispatcher.OnGetMonopolyDataRET");
    dispatcher.On([](const GameMessage::GameMessage_GCRollDiceRET&) {}, "GameMessageDispatcher.OnRollDiceRET");
}

void ServerMonopolyData::RequireData() {
    GameEngine::Send(GameMessage::GameMessage_CGGetMonopolyData(), Reply::Needed);
}

void MonopolyWindow::OnInit() {
    // The layout sits in the same package as the windows of the search.
    Build("UIRes/SearchGodWindow", "MonopolyWindow");
    OnTap("closeButton", &MonopolyWindow::OnClose, "OnClose");
}

void MonopolyWindow::OnClose() {
    UIManager::Instance()->OpenBackWindowPage(this);
}

// Bound while static objects are initialised, so no C++ caller is needed.
static const auto binding = ScriptModule("ServerMonopolyData").Function("RequireData", &ServerMonopolyData::RequireData);

}  // namespace Orvane
