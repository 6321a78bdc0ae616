#pragma once

#include <memory>
#include <string>

#include "data/item/client_item_data.h"
#include "widgets/remain_time_counter.h"
#include "widgets/tip_window.h"

namespace Orvane {

struct HeroFashionMainTableData;

/// Opens any of the tips for an item.
struct ItemTipArgs : EventArgs {
    Ref<ClientItemData> itemData;
    explicit ItemTipArgs(Ref<ClientItemData> data) : itemData(std::move(data)) {}
};

/// An item: what it is, how many the player has, where more come from.
class TipItemWindow : public TipWindow {
public:
    EnforceWindowPage SelfPage() const override { return EnforceWindowPage::TipItemWindow; }
    void SetData(EventArgs* args) override;

protected:
    void OnInit() override;
};

/// A costume, with the way to it.
class TipFashionWindow final : public TipItemWindow {
public:
    EnforceWindowPage SelfPage() const override { return EnforceWindowPage::TipFashionWindow; }
    void SetData(EventArgs* args) override;

private:
    void ShowWay(const HeroFashionMainTableData& fashion);
};

/// Where the tip stands below what was touched, in the root's space.
struct TipStrenghArg final : EventArgs {
    Vec2 rootPos;
    explicit TipStrenghArg(Vec2 position = {}) : rootPos(position) {}
};

/// When the next stamina comes, and when there is all of it. The next touch closes it.
class TipStrengthTimeWindow final : public EnforceWindow {
public:
    EnforceWindowPage SelfPage() const override { return EnforceWindowPage::TipStrengthTimeWindow; }
    void SetData(EventArgs* args) override;

protected:
    void OnInit() override;
    void Update() override;

private:
    void Refresh();
    std::shared_ptr<RemainTimeCounter> next, full;
};

/// A few words at some place.
struct TipCommonArg final : EventArgs {
    Vec2 RootPos, Offset;  ///< on the root
    std::string Context;
    TipCommonArg() = default;
    TipCommonArg(float x, float y, float offsetX, float offsetY, std::string text)
        : RootPos{x, y}, Offset{offsetX, offsetY}, Context(std::move(text)) {}
};

class TipCommonWindow final : public TipWindow {
public:
    EnforceWindowPage SelfPage() const override { return EnforceWindowPage::TipCommonWindow; }
    void SetData(EventArgs* args) override;

protected:
    void OnInit() override { BuildTip("UIRes/CommonTools", "CmptTips"); }
    void OnShown() override {}  // it stands at its place at once
};

/// How a costume comes to the player, in words; empty when there is nothing to say.
std::string WayToGet(const HeroFashionMainTableData& fashion);

}  // namespace Orvane
