/*
 * Builds the Lua half of a scene object from a global class table, then hands over its objects
 * before Awake runs.
 */
#include "engine/script/script_object.h"

#include "engine/script/class.h"
#include "engine/script/script_host.h"
#include "platform/log.h"

namespace Orvane {

void ScriptObject::Construct(const std::string& name) {
    className = name;
    ScriptHost* host = ScriptHost::Instance();
    type = host ? host->Table(name.c_str()) : ScriptTable();
    if (!type) return LogSystem::Error("can not find class [{0}].", name);
    // The class table goes in as the argument, as in Lua's Class:new(); a failed call leaves the
    // instance empty.
    if (ScriptFunction make{type.Field("new")}) instance = make.Call<ScriptTable>(type).value_or(ScriptTable());
    if (!instance) LogSystem::Error("can not create instance for class [{0}].", name);
}

void OrvaneBehaviour::OnCreated() {
    script.Construct(ClassName);
    if (!script) return;
    if (usePassObject) script.Call(InvokeFunctionName, passObject);
    Run(useAwake, "Awake");
}

}  // namespace Orvane
