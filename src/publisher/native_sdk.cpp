#include "publisher/native_sdk.h"

#include <algorithm>
#include <nlohmann/json.hpp>

#include "platform/content.h"
#include "platform/log.h"

namespace Orvane {

// The WITH_DEFAULT form leaves a member empty when its key is absent, so an entry needn't list all
// five.
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(SdkSettings, merchant_id, app_id, server_id, app_key, server_name)

std::string TextOf(const nlohmann::json& answer, const char* member) {
    auto value = answer.find(member);
    if (value == answer.end()) return "";
    // A number 1001 becomes "1001"; null, booleans, lists and objects become empty.
    return value->is_string() ? value->get<std::string>() : value->is_number() ? value->dump() : "";
}

int RecordingSdk::CallInt(const std::string& name, const SdkValues& values) {
    // Recorded first, so questions appear in `calls` as well, answered or not.
    Call(name, values);
    // The first entry wins if a name was added twice.
    auto answer = std::ranges::find(answers, name, &std::pair<std::string, int>::first);
    return answer == answers.end() ? 0 : answer->second;
}

std::string RecordingSdk::Text(const std::string& name, const SdkValues& values) {
    struct Writer {
        std::string text;
        void operator()(const std::string& value) { text += " " + value; }
        void operator()(int64_t value) { text += " " + std::to_string(value); }
        void operator()(bool value) { text += value ? " true" : " false"; }
        void operator()(const std::vector<std::string>& list) {
            for (const std::string& value : list) text += "|" + value;
        }
    } writer{name};
    // One writer visits all values, so its text grows in order: "pay" with "x", 5 and true gives
    // "pay x 5 true".
    for (const SdkValue& value : values) std::visit(writer, value);
    return writer.text;
}

SdkSettings SdkSettings::Load(const std::string& bridge) {
    auto text = ContentSource::Current().Read("Data/SdkConfig.json");
    // The last two arguments turn exceptions off and allow comments in the file. A missing or
    // broken file gives a value that isn't an object, so `at` throws below and the catch covers
    // that case too.
    auto json = text ? nlohmann::json::parse(*text, nullptr, false, true) : nlohmann::json();
    try {
        return json.at(bridge).get<SdkSettings>();
    } catch (const std::exception& failure) {
        LogSystem::Error("Data/SdkConfig.json has no settings for {0}: {1}", bridge, failure.what());
        return {};
    }
}

}  // namespace Orvane
