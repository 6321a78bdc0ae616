#pragma once

#include <string>
#include <vector>

#include "data/item/client_item_data.h"
#include "toolkit/button.h"
#include "toolkit/list.h"

namespace Orvane {

namespace GameMessage {
class FriendInfo;
class rewardsInfo;
}  // namespace GameMessage

/// An item, a hero, a costume, a piece of equipment, as small as lists need it. Each kind of item has its icon.
class IconBase : public Button {
public:
    /// With `usetip` a tap tells what it is.
    void Init(const Ref<ClientItemData>& data, bool shownum, bool usetip);
    void Init(int itemid, int itemnum, bool shownum, bool usetip) {
        Init(ClientRewardListTool::ShowItem(itemid, itemnum), shownum, usetip);
    }
    const Ref<ClientItemData>& GetData() const { return mData; }

    /// The component that shows items of this type.
    static std::string GetResource(int itemtype);
    /// None when the package lacks it.
    static Ref<IconBase> Create(int type);
    /// Adds one for each item to the list.
    static void Fill(List& list, const ClientRewardListTool::Items& items, bool shownum, bool usetip);

    void OnConstruct() override;

protected:
    virtual void Show(const ClientItemData&, bool) {}
    /// The page of a controller that the layout may lack.
    void SetPage(const char* controller, int page);
    void ShowFrame(int quality);

private:
    Ref<ClientItemData> mData;
    bool tip = false;
};

class IconItem final : public IconBase {
    void Show(const ClientItemData& data, bool shownum) override;
};
class IconHeroCard final : public IconBase {
    void Show(const ClientItemData& data, bool shownum) override;
};
class IconHeroPieceBeast final : public IconBase {
    void Show(const ClientItemData& data, bool shownum) override;
};
class IconFashion final : public IconBase {
    void Show(const ClientItemData& data, bool shownum) override;
};
class IconEquipCard final : public IconBase {
    void Show(const ClientItemData& data, bool shownum) override;
};

/// Something that makes rewards better.
class IconBuff final : public IconBase {
    void Show(const ClientItemData& data, bool shownum) override;
};

/// Shows itself as a hero's card, as pieces, or as any other item.
class CommonIcon final : public Component {
public:
    void Init(const Ref<ClientItemData>& data, bool showNum, bool showTips);
    void Init(int itemId, int num, bool showNum, bool showTips) { Init(ClientRewardListTool::ShowItem(itemId, num), showNum, showTips); }
};

/// An item with its number, or with what is owned of what is needed.
class ItemIcon final : public Button {
public:
    static Ref<ItemIcon> Create();
    void Init(int itemId, int64_t showNum, int64_t needNum = 0, bool needBar = false);
    int ItemId() const { return itemId; }
    /// Some are missing, and they can be made.
    bool CanGrow() const;
    void ShowItemMessage();

private:
    int itemId = 0;
};

/// The reward list of windows: icons across or down, each with its tip.
class CommonItemList final : public Component {
public:
    enum class Layout { Horizontal, Vertical };
    void SetLayoutType(Layout layout);
    Ref<List> ItemGList() const;
    void Init(const std::vector<int>& items, bool showNum);
    void Init(const GameMessage::rewardsInfo& rewards, bool showNum);
    void Clear();

private:
    Layout layout = Layout::Horizontal;
};

/// All that a reward brings, as icons show it: items, then heroes, then god beasts.
ClientRewardListTool::Items ItemsOf(const GameMessage::rewardsInfo& rewards);

}  // namespace Orvane
