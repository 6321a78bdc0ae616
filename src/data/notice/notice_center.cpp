#include "data/notice/notice_center.h"

#include <algorithm>

namespace Orvane {

NoticeCenter& NoticeCenter::Instance() {
    static NoticeCenter center;
    return center;
}

void NoticeCenter::Add(int type, std::vector<int> params, std::function<bool()> lit) {
    auto node = MakeRef<NoticeNode>();
    node->type = type;
    node->params = std::move(params);
    node->lit = std::move(lit);
    nodes.push_back(std::move(node));
}

Ref<NoticeNode> NoticeCenter::RegisterReceiver(NoticeNode::Receiver receiver, int type, const std::vector<int>& params) {
    auto found = std::ranges::find_if(nodes, [&](const auto& node) { return node->type == type && node->params == params; });
    if (found == nodes.end()) return nullptr;
    (*found)->receivers.push_back(std::move(receiver));
    return *found;
}

void NoticeCenter::UnRegisterReceiver(NoticeNode& node, const NoticeNode::Receiver& receiver) {
    std::erase(node.receivers, receiver);
}

void NoticeCenter::Update() {
    if (!std::exchange(changed, false)) return;
    for (const auto& node : std::vector(nodes)) {
        if (node->receivers.empty()) continue;
        bool lit = node->lit();
        for (const auto& receiver : std::vector(node->receivers)) receiver(lit, *node);
    }
}

}  // namespace Orvane
