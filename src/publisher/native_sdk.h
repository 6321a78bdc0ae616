#pragma once

#include <cstdint>
#include <memory>
#include <nlohmann/json_fwd.hpp>
#include <string>
#include <variant>
#include <vector>

namespace Orvane {

using SdkValue = std::variant<std::string, int64_t, bool, std::vector<std::string>>;
using SdkValues = std::vector<SdkValue>;

/// A phone's own side of the publisher's SDK: everything goes out as a call by name. Its answers reach the bridges as
/// callback messages.
class NativeSdk {
public:
    virtual ~NativeSdk() = default;
    virtual void Call(const std::string& name, const SdkValues& values) = 0;
    virtual int CallInt(const std::string& name, const SdkValues& values) = 0;
};

/// The desktop's: takes down what it is asked for, and answers as it has been told.
class RecordingSdk final : public NativeSdk {
public:
    void Call(const std::string& name, const SdkValues& values) override { calls.push_back(Text(name, values)); }
    int CallInt(const std::string& name, const SdkValues& values) override;
    /// "login" or "notifyZone 1001 Moon 8 Mira"
    std::vector<std::string> calls;
    std::vector<std::pair<std::string, int>> answers;

private:
    static std::string Text(const std::string& name, const SdkValues& values);
};

/// A member of an SDK's answer. Some of them send numbers where others send texts.
std::string TextOf(const nlohmann::json& answer, const char* member);

/// What a publisher has given out for the game: "Data/SdkConfig.json" of the content, by bridge.
struct SdkSettings {
    std::string merchant_id, app_id, server_id, app_key, server_name;

    /// Empty ones after a log line when the file can't be read.
    static SdkSettings Load(const std::string& bridge);
};

}  // namespace Orvane
