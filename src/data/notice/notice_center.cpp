/*
 * Holds the marks as a tree and tells those who show them whether they are lit. Features add nodes
 * from the top down, each found by its type and params together; a node either asks its own
 * question or is lit by its children. Screens register receivers on nodes that exist. SetUpdate
 * only raises a flag, and the next Update asks every node that has receivers, so many changes
 * between two updates cost one round.
 */
#include "data/notice/notice_center.h"

#include <algorithm>

#include "engine/hooks.h"
#include "engine/script/script_host.h"

namespace Orvane {

// A name's place is its number in NoticeEnum, so both lists must keep the same order. The
// assertion below compares only their lengths and would let two swapped names through.
static constexpr const char* names[] = {"LNewAllHero",
                                        "LNewEquipSuit",
                                        "LNewAllEquip",
                                        "LNewAllGodBeast",
                                        "LNewAllPortrait",
                                        "LNewAllPortraitFrame",
                                        "LNewGachaPool",
                                        "LDotHeroPiece",
                                        "LDotGodBeastEquipLevel",
                                        "LDotDailyMission",
                                        "LDotGrowMission",
                                        "LDotGuideMission",
                                        "LDotGuideIndex",
                                        "LDotChapterBox",
                                        "LDotChapterDifficultyBox",
                                        "LDotLeaderSkillChange",
                                        "LDotNewChapter",
                                        "LDotNewMail",
                                        "LDotGacha",
                                        "LDotHeroAchivesRecord",
                                        "LDotHeroAchives",
                                        "LDotHeroAchivesClass",
                                        "LDotActivityIndex",
                                        "LDotCarnivalDayIndex",
                                        "LDotCarnivalScore",
                                        "LDotAnnocementIndex",
                                        "LDotAnnocementHaveNew",
                                        "LDotShopFirstIndex",
                                        "LDotShopSecondIndex",
                                        "LDotShopThreeIndex",
                                        "LDotSocial",
                                        "LDotSocialFriend",
                                        "LDotFriendApplys",
                                        "LDotSocialGuild",
                                        "LDotGuildCheckIn",
                                        "LDotGuildApplys",
                                        "TBRoot",
                                        "TBNewAllHeroEquip",
                                        "TBNewAllCharacter",
                                        "TBNewEquipType",
                                        "TBDotGodBeastUpgrade",
                                        "TBDotAllGodBeastUpgrade",
                                        "TBDotAllCharacter",
                                        "TBDotAllMission",
                                        "TBDotAllChapterBox",
                                        "TBDotAllLeaderSkillChange",
                                        "TBDotLeaderSkillChange",
                                        "TBDotAllGacha",
                                        "TBDotActivity",
                                        "TBDotActivityPage",
                                        "TBDotAnnocementPage",
                                        "TBDotShop",
                                        "TBDotCarnival",
                                        "TBNewPortraitAndFrame",
                                        "TBNewAllGachaPool"};
static_assert(std::size(names) == TBNewAllGachaPool + 1, "scripts know every kind");

static const bool bound = [] {
    std::vector<std::pair<std::string, int64_t>> values;
    // The size is read before the entry goes in, so the first name gets 0, the second 1, as in the
    // enum.
    for (const char* name : names) values.emplace_back(name, values.size());
    BindEnum("NoticeEnum", std::move(values));
    return true;
}();

NoticeCenter& NoticeCenter::Instance() {
    static NoticeCenter center;
    return center;
}

// A node with a question ignores its children. One without goes down through them and stops at the
// first that is lit; with no children it is dark.
bool NoticeNode::IsLit() const {
    if (!lit) return std::ranges::any_of(children, [](const auto& child) { return child->IsLit(); });
    if (!Hooks::Active()) return lit();
    // The hook is named after the kind, such as "Notices.LDotGacha", and gets the params and the
    // node's own question. Branches never come here, so hooks reach them only through the nodes
    // below. The type is used as an index and must be a NoticeEnum value.
    return Hooks::Run(
        std::string("Notices.") + names[type], [this](const std::vector<int>&) { return lit(); }, params);
}

// The parent must have been added before: if it isn't found, the node exists but lights nothing
// above it. Adding the same type and params again returns the first node and drops the new
// question and parent.
NoticeNode& NoticeCenter::Add(int type, std::vector<int> params, std::function<bool()> lit, int parent,
                              const std::vector<int>& parentParams) {
    // One that is there already keeps those who show it.
    if (auto known = Find(type, params)) return *known;
    auto node = MakeRef<NoticeNode>();
    node->type = type;
    node->params = std::move(params);
    node->lit = std::move(lit);
    // What stands on its own belongs to the mark of everything.
    if (auto above = Find(parent < 0 ? static_cast<int>(TBRoot) : parent, parentParams)) above->children.push_back(node);
    // This must follow the search for the parent. When TBRoot itself is added, that search finds
    // nothing yet; otherwise it would become its own child and IsLit would never end.
    nodes.push_back(node);
    return *node;
}

// Params must match in number, value and order: {1, 2} and {2, 1} are different marks.
Ref<NoticeNode> NoticeCenter::Find(int type, const std::vector<int>& params) const {
    auto found = std::ranges::find_if(nodes, [&](const auto& node) { return node->type == type && node->params == params; });
    return found == nodes.end() ? nullptr : *found;
}

// The receiver isn't called here; it first hears of the mark in an Update that follows a
// SetUpdate. Keep the returned node, as UnRegisterReceiver needs it.
Ref<NoticeNode> NoticeCenter::RegisterReceiver(NoticeNode::Receiver receiver, int type, const std::vector<int>& params) {
    auto node = Find(type, params);
    if (node) node->receivers.push_back(std::move(receiver));
    return node;
}

void NoticeCenter::UnRegisterReceiver(NoticeNode& node, const NoticeNode::Receiver& receiver) {
    std::erase(node.receivers, receiver);
}

void NoticeCenter::Update() {
    // The flag is lowered before anyone is told, so a SetUpdate made by a receiver counts for the
    // next round.
    if (!std::exchange(changed, false)) return;
    // A copy, since receivers may add or clear marks; its Refs keep the nodes alive until the
    // round ends.
    for (const auto& node : std::vector(nodes)) {
        if (node->receivers.empty()) continue;
        bool lit = node->IsLit();
        // Also a copy, so a receiver may remove itself or others; one removed during the round is
        // still called in it. Receivers are told even if the mark is as before.
        for (const auto& receiver : std::vector(node->receivers)) receiver(lit, *node);
    }
}

}  // namespace Orvane
