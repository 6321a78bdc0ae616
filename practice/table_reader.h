#pragma once

#include <string_view>

struct lua_State;

namespace Orvane {

/// Pushes what a table's file holds as Lua tables. Damaged text pushes nil, and the log names the file.
void PushTableFile(lua_State* state, std::string_view text, std::string_view file);

}  // namespace Orvane
