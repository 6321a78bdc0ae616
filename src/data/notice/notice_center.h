#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "platform/delegate.h"
#include "platform/ref.h"

namespace Orvane {

/// What red dots and "new" marks tell of, with the numbers that scripts use. The first kinds ask a question; those from
/// TBRoot on are lit when any below them is.
enum NoticeEnum {
    LNewAllHero,
    LNewEquipSuit,
    LNewAllEquip,
    LNewAllGodBeast,
    LNewAllPortrait,
    LNewAllPortraitFrame,
    LNewGachaPool,
    LDotHeroPiece,
    LDotGodBeastEquipLevel,
    LDotDailyMission,
    LDotGrowMission,
    LDotGuideMission,
    LDotGuideIndex,
    LDotChapterBox,
    LDotChapterDifficultyBox,
    LDotLeaderSkillChange,
    LDotNewChapter,
    LDotNewMail,
    LDotGacha,
    LDotHeroAchivesRecord,
    LDotHeroAchives,
    LDotHeroAchivesClass,
    LDotActivityIndex,
    LDotCarnivalDayIndex,
    LDotCarnivalScore,
    LDotAnnocementIndex,
    LDotAnnocementHaveNew,
    LDotShopFirstIndex,
    LDotShopSecondIndex,
    LDotShopThreeIndex,
    LDotSocial,
    LDotSocialFriend,
    LDotFriendApplys,
    LDotSocialGuild,
    LDotGuildCheckIn,
    LDotGuildApplys,
    TBRoot,
    TBNewAllHeroEquip,
    TBNewAllCharacter,
    TBNewEquipType,
    TBDotGodBeastUpgrade,
    TBDotAllGodBeastUpgrade,
    TBDotAllCharacter,
    TBDotAllMission,
    TBDotAllChapterBox,
    TBDotAllLeaderSkillChange,
    TBDotLeaderSkillChange,
    TBDotAllGacha,
    TBDotActivity,
    TBDotActivityPage,
    TBDotAnnocementPage,
    TBDotShop,
    TBDotCarnival,
    TBNewPortraitAndFrame,
    TBNewAllGachaPool
};

/// One red dot: what it marks, when it is lit, and who shows it.
struct NoticeNode final : RefCounted {
    using Receiver = Delegate<bool, NoticeNode&>;

    int type = 0;
    std::vector<int> params;
    std::function<bool()> lit;  ///< without it, any of the children
    std::vector<Ref<NoticeNode>> children;
    std::vector<Receiver> receivers;

    bool IsLit() const;
};

/// Knows what waits for the player. Features add their marks; screens show them.
class NoticeCenter {
public:
    static NoticeCenter& Instance();

    /// A mark, below one that was added before or on its own.
    NoticeNode& Add(int type, std::vector<int> params, std::function<bool()> lit, int parent = -1,
                    const std::vector<int>& parentParams = {});
    /// One that is lit by those below it.
    NoticeNode& AddBranch(int type, std::vector<int> params = {}, int parent = -1) { return Add(type, std::move(params), nullptr, parent); }
    bool IsEmpty() const { return nodes.empty(); }
    /// None when nobody marks that.
    Ref<NoticeNode> RegisterReceiver(NoticeNode::Receiver receiver, int type, const std::vector<int>& params);
    void UnRegisterReceiver(NoticeNode& node, const NoticeNode::Receiver& receiver);
    /// Something has changed: all marks in view are told at the next update.
    void SetUpdate() { changed = true; }
    void Update();
    void Clear() { nodes.clear(); }

private:
    Ref<NoticeNode> Find(int type, const std::vector<int>& params) const;

    std::vector<Ref<NoticeNode>> nodes;
    bool changed = false;
};

/// The marks of heroes, god beasts, leaders, missions, the story and summoning, once the client knows its player.
void BuildNotices(NoticeCenter& center);

}  // namespace Orvane
