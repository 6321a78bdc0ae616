#pragma once

namespace Orvane {

class MessageDispatcher;
class UIManager;

/// Makes this folder's windows and answers known.
void RegisterAccount(UIManager& ui);
void RegisterAccount(MessageDispatcher& dispatcher);

}  // namespace Orvane
