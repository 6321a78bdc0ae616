#include "data/notice/notice_center.h"

#include <algorithm>

namespace Orvane {

NoticeCenter& NoticeCenter::Instance() {
    static NoticeCenter center;
    return center;
}

bool NoticeNode::IsLit() const {
    return lit ? lit() : std::ranges::any_of(children, [](const auto& child) { return child->IsLit(); });
}

NoticeNode& NoticeCenter::Add(int type, std::vector<int> params, std::function<bool()> lit, int parent, const std::vector<int>& parentParams) {
    auto node = MakeRef<NoticeNode>();
    node->type = type;
    node->params = std::move(params);
    node->lit = std::move(lit);
    if (auto above = Find(parent, parentParams)) above->children.push_back(node);
    nodes.push_back(node);
    return *node;
}

Ref<NoticeNode> NoticeCenter::Find(int type, const std::vector<int>& params) const {
    auto found = std::ranges::find_if(nodes, [&](const auto& node) { return node->type == type && node->params == params; });
    return found == nodes.end() ? nullptr : *found;
}

Ref<NoticeNode> NoticeCenter::RegisterReceiver(NoticeNode::Receiver receiver, int type, const std::vector<int>& params) {
    auto node = Find(type, params);
    if (node) node->receivers.push_back(std::move(receiver));
    return node;
}

void NoticeCenter::UnRegisterReceiver(NoticeNode& node, const NoticeNode::Receiver& receiver) {
    std::erase(node.receivers, receiver);
}

void NoticeCenter::Update() {
    if (!std::exchange(changed, false)) return;
    for (const auto& node : std::vector(nodes)) {
        if (node->receivers.empty()) continue;
        bool lit = node->IsLit();
        for (const auto& receiver : std::vector(node->receivers)) receiver(lit, *node);
    }
}

}  // namespace Orvane
