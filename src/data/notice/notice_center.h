#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "platform/delegate.h"
#include "platform/ref.h"

namespace Orvane {

/// One red dot: what it marks, when it is lit, and who shows it.
struct NoticeNode final : RefCounted {
    using Receiver = Delegate<bool, NoticeNode&>;

    int type = 0;
    std::vector<int> params;
    std::function<bool()> lit;
    std::vector<Receiver> receivers;
};

/// Knows what waits for the player. Features add their marks; screens show them.
class NoticeCenter {
public:
    static NoticeCenter& Instance();

    void Add(int type, std::vector<int> params, std::function<bool()> lit);
    /// None when nobody marks that.
    Ref<NoticeNode> RegisterReceiver(NoticeNode::Receiver receiver, int type, const std::vector<int>& params);
    void UnRegisterReceiver(NoticeNode& node, const NoticeNode::Receiver& receiver);
    /// Something has changed: all marks in view are told at the next update.
    void SetUpdate() { changed = true; }
    void Update();
    void Clear() { nodes.clear(); }

private:
    std::vector<Ref<NoticeNode>> nodes;
    bool changed = false;
};

}  // namespace Orvane
