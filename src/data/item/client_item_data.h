#pragma once

#include <memory>
#include <vector>

#include "data/item/items.h"
#include "data/item/reward_item.h"
#include "platform/ref.h"

namespace Orvane {

struct HeroMainTableData;
struct HeroStarTableData;

namespace GameMessage {
class activityReward;
class equipInfo;
class GodBeastInfo;
class HeroInfo;
class IdNum;
class itemInfo;
}  // namespace GameMessage

/// An item as icons and tips show it: in short, with the row that describes it.
class ClientItemData : public RefCounted {
public:
    explicit ClientItemData(const ItemBriefInfo& iteminfo);
    /// Equipment also keeps the server's record of the piece, if there is one.
    static Ref<ClientItemData> Create(const ItemBriefInfo& info, const GameMessage::equipInfo* equip = nullptr);

    virtual int GetItemId() const { return mItem ? mItem->GetItemId() : -1; }
    virtual std::string GetIcon() const { return mItem ? mItem->GetIcon() : ""; }
    virtual int GetQuality() const;
    virtual bool GetIsLevelMax() const { return GetLevel() == mItemInfo.levelMax; }
    virtual int GetLevel() const { return mItemInfo.level; }
    virtual int GetStarLevel() const { return mItemInfo.starLevel; }
    virtual int GetIsAwaken() const { return mItemInfo.awaken; }

    int GetName() const { return mItem ? mItem->GetName() : -1; }  ///< text id
    int GetDes() const { return mItem ? mItem->GetDes() : -1; }    ///< text id
    /// Also says which kind of icon shows it.
    int GetItemType() const { return mItemInfo.type ? mItemInfo.type : mType; }
    int GetShowName() const { return mItemInfo.showname; }
    int GetCount() const { return mItemInfo.count; }
    const IItem* GetItem() const { return mItem; }

protected:
    ItemBriefInfo mItemInfo;

private:
    const IItem* mItem;
    int mType;
};

class EquipItemData final : public ClientItemData {
public:
    EquipItemData(const ItemBriefInfo& iteminfo, const GameMessage::equipInfo* equip);
    ~EquipItemData() override;

    int GetQuality() const override;
    int GetLevel() const override;
    int GetStarLevel() const override;

    const std::unique_ptr<const GameMessage::equipInfo> equipInfo;  ///< none for a piece that nobody owns yet
};

/// A hero whom somebody owns.
class HeroItemData final : public ClientItemData {
public:
    HeroItemData(const ItemBriefInfo& iteminfo, const GameMessage::HeroInfo& hero);
    ~HeroItemData() override;

    int GetItemId() const override;
    std::string GetIcon() const override;
    int GetQuality() const override;
    bool GetIsLevelMax() const override;
    int GetLevel() const override;
    int GetStarLevel() const override;
    int GetIsAwaken() const override;

    const std::unique_ptr<const GameMessage::HeroInfo> heroInfo;
    const HeroMainTableData* const mHeroMainData;
    const HeroStarTableData* const mHeroStarTable;
};

/// A god beast that somebody owns.
class GodBeastData final : public ClientItemData {
public:
    GodBeastData(const ItemBriefInfo& iteminfo, const GameMessage::GodBeastInfo& beast);
    ~GodBeastData() override;

    int GetItemId() const override;
    std::string GetIcon() const override;
    int GetQuality() const override;
    int GetLevel() const override;
    int GetStarLevel() const override { return 0; }
    int GetIsAwaken() const override;

    const std::unique_ptr<const GameMessage::GodBeastInfo> beastInfo;
    const HeroMainTableData* const mHeroMainData;
};

/// Makes what icons show of anything that a reward can be.
class ClientRewardListTool {
public:
    using Items = std::vector<Ref<ClientItemData>>;

    static Ref<ClientItemData> ShowItem(int id, int count = 0) { return ClientItemData::Create(ItemBriefInfo::Create(id, count)); }
    static Ref<ClientItemData> ShowItem(const RewardItem& item) { return ShowItem(item.showItem, item.showNum); }
    static Ref<ClientItemData> ShowItem(const GameMessage::itemInfo& item);
    static Ref<ClientItemData> ShowItem(const GameMessage::HeroInfo& hero);
    static Ref<ClientItemData> ShowItem(const GameMessage::GodBeastInfo& beast);
    static Ref<ClientItemData> ShowItem(const GameMessage::IdNum& item);
    static Ref<ClientItemData> ShowItem(const GameMessage::activityReward& reward);

    /// One for each entry, in their order.
    template <class Rewards>
    static Items GetShowItemList(const Rewards& rewards) {
        Items items;
        for (const auto& reward : rewards) items.push_back(ShowItem(reward));
        return items;
    }
};

}  // namespace Orvane
