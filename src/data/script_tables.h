#pragma once

#include <string_view>

struct lua_State;

namespace Orvane {

/// Pushes what a table's file holds, as Lua tables: HeroData.heroMainlist[5010].idgroup. Rows stand under their ids; `rows`
/// has them in the order of the file. Columns that a row leaves out are 0. Damaged text pushes nil, and the log names the file.
void PushTableFile(lua_State* state, std::string_view text, std::string_view file);

}  // namespace Orvane
