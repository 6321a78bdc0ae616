#pragma once

#include <vector>

#include "engine/event_system.h"
#include "toolkit/component.h"
#include "toolkit/list.h"

namespace Orvane {

struct LevelInfoData;

namespace GameMessage {
class buffInfo;
}

/// One thing that makes the player's finds better, with how long or how often still. In the battle's list only its picture and that.
class BuffUpInfo final : public Component {
public:
    void Init(const GameMessage::buffInfo& info, bool beside);
    /// A text in a pool must not count on.
    void StopCounting();

private:
    Ref<Object> Time() const;
    void RefreshRestTime(int64_t end);
};

/// All of them, as the city shows them, or those that counted in a battle. It keeps itself current.
class BuffItemList final : public Component {
public:
    void OnConstruct() override;
    void InitBuffList();
    void InitTimeList(const LevelInfoData& level);
    void Clear();
    std::vector<int> GetItemList() const;
    void Dispose() override;

private:
    void RefreshBuff();
    EventScope events;
    const LevelInfoData* level = nullptr;
};

}  // namespace Orvane
