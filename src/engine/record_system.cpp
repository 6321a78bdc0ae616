/*
 * Keeps a timed list of messages and plays it back through FireCallback. RecoreEvent fills the
 * list while enabled, or Deserialize replaces it; Play starts the clock, OnUpdate hands out what
 * has fallen due, and Finish reports the end by an event, whether the list ran out or Stop came
 * first.
 */
#include "engine/record_system.h"

#include <nlohmann/json.hpp>

#include "engine/network/network_system.h"
#include "engine/save_helper.h"

namespace Orvane {

std::function<void(int type, const MessagePtr& msg)> RecordSystem::FireCallback = [](int type, const MessagePtr& msg) {
    NetworkSystem* network = NetworkSystem::Instance();
    if (network && network->Policy()) network->Policy()->Inject(type, msg);
};

void RecordSystem::SetEnable(bool value) {
    if (enable && !value) records.clear();
    enable = value;
}

void RecordSystem::RecoreEvent(int type, MessagePtr msg) {
    if (!enable) return;
    double now = EventSystem::GetUTCNow();
    // The first message sets the zero point: messages at 5000 and 5250 are kept with the times 0
    // and 250.
    if (records.empty()) timeFix = now;
    records.push_back({static_cast<int>(now - timeFix), type, std::move(msg)});
}

nlohmann::json RecordSystem::Serialize(int id) const {
    auto nodes = nlohmann::json::array();
    for (const Node& node : records) {
        std::string bytes;
        if (node.msg) EncodeMessage(*node.msg, bytes);
        nodes.push_back({{"time", node.time}, {"type", node.type}, {"msg", ToBase64(bytes)}});
    }
    return {{"id", id}, {"nodes", std::move(nodes)}};
}

bool RecordSystem::Deserialize(const nlohmann::json& item) {
    // Filled on the side, so a node that fails halfway leaves the present recording untouched.
    std::vector<Node> loaded;
    int id = 0;
    try {
        id = item.at("id");
        for (const auto& node : item.at("nodes")) {
            auto bytes = FromBase64(node.at("msg").get<std::string>());
            if (!bytes) return false;
            loaded.push_back({node.at("time"), node.at("type"), DecodeMessage(node.at("type"), *bytes)});
        }
    } catch (const nlohmann::json::exception&) {
        return false;
    }
    if (loaded.empty()) return true;
    records = std::move(loaded);
    recordID = id;
    index = 0;
    return true;
}

void RecordSystem::Play() {
    if (records.empty()) return;
    index = 0;
    play = true;
    startTime = EventSystem::GetUTCNow();
}

void RecordSystem::Stop() {
    if (play) Finish(RecordFinishType::Stop);
}

void RecordSystem::OnUpdate() {
    if (!play) return;
    double elapsed = EventSystem::GetUTCNow() - startTime;
    // Copied out, with `index` already moved on, because a callback may change `records`. After a
    // long frame several go at once: with 300 elapsed, the times 0, 100 and 250 are played in
    // order.
    std::vector<Node> due;
    while (index < records.size() && records[index].time <= elapsed) due.push_back(records[index++]);
    for (const Node& node : due)
        if (play) FireCallback(node.type, node.msg);  // whoever gets one may stop the recording
    // Checked again, since a callback that called Stop has already had the end reported.
    if (play && index == records.size()) Finish(RecordFinishType::Finish);
}

void RecordSystem::Finish(RecordFinishType how) {
    play = false;
    auto args = std::make_shared<RecordFinishArgs>();
    args->id = recordID;
    args->type = how;
    if (EventSystem* bus = EventSystem::Instance()) bus->PostEvent(MessageInternal::OnPlayRecordFinish, args);
}

}  // namespace Orvane
