#pragma once

#include <functional>
#include <nlohmann/json_fwd.hpp>
#include <vector>

#include "engine/event_system.h"
#include "platform/fields.h"
#include "platform/scene_object.h"
#include "protocol/codec.h"

namespace Orvane {

enum class RecordFinishType { Stop = 0, Finish = 1 };

/// With OnPlayRecordFinish: a recording has been played, or stopped.
struct RecordFinishArgs final : EventArgs {
    int id = 0;
    RecordFinishType type = RecordFinishType::Stop;
};

/// Records messages with their times, and plays them back at the same pace while its object is active.
class RecordSystem final : public Behaviour {
public:
    FIELDS()

    /// Gets each message that is played. Unless somebody sets it, the client takes them as if a server had sent them.
    static std::function<void(int type, const MessagePtr& msg)> FireCallback;

    /// Switched off, it forgets what it has recorded.
    void SetEnable(bool value);
    bool IsEnable() const { return enable; }
    void RecoreEvent(int type, MessagePtr msg);

    /// The recording as {"id", "nodes": [{"time", "type", "msg"}]}, each message as Base64 text.
    nlohmann::json Serialize(int id) const;
    /// Takes the place of what was recorded. An empty recording or a damaged one changes nothing; false for the latter.
    bool Deserialize(const nlohmann::json& item);

    void Play();
    void Stop();
    void OnUpdate() override;

private:
    struct Node {
        int time = 0;  ///< milliseconds since the first one
        int type = 0;
        MessagePtr msg;
    };
    void Finish(RecordFinishType how);

    std::vector<Node> records;
    size_t index = 0;  ///< the next one to play
    int recordID = 0;
    bool enable = false, play = false;
    double startTime = 0, timeFix = 0;
};

}  // namespace Orvane
