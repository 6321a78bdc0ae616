#pragma once

#include "engine/event_system.h"
#include "engine/script/value.h"

namespace Orvane {

/// What one script tells others: a table that it posted as an event's argument.
struct TableArgs final : EventArgs {
    ScriptTable table;
};

/// Describes the engine to scripts: EventSystem, GameEngine, ConvertTool, and the names of events, modules and
/// messages.
void BindEngine();

}  // namespace Orvane
