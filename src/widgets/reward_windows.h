#pragma once

#include <functional>
#include <memory>

#include "data/item/client_item_data.h"
#include "ui/smart_res_window.h"

namespace Orvane {

namespace GameMessage {
class rewardsInfo;
}

class UIManager;
struct PlayerHeadTableData;

/// Shows the player what he gets.
class Rewards {
public:
    /// What he has just received. `ended` runs once when that has left the screen, whatever closed it.
    static void Show(const GameMessage::rewardsInfo& rewards, std::function<void()> ended = nullptr);
    /// What may be in a box.
    static void ShowBox(int dropId);
    static void Register(UIManager& ui);
};

struct RewardWarningWindowArgs final : EventArgs {
    std::shared_ptr<const GameMessage::rewardsInfo> rewards;
    std::function<void()> endEvent;
};

class RewardWarningWindow final : public EnforceWindow {
public:
    EnforceWindowPage SelfPage() const override { return EnforceWindowPage::RewardWarningWindow; }
    void SetData(EventArgs* args) override;
    void UnRegisterEvent() override;

protected:
    void OnInit() override;

private:
    void Celebrate();
    static void ShowNext(bool visible);
    void End();
    std::function<void()> endEvent;
};

struct BoxWarningWindowArgs final : EventArgs {
    int boxId = 0;
    explicit BoxWarningWindowArgs(int box = 0) : boxId(box) {}
};

class BoxShowWarningWindow final : public EnforceWindow {
public:
    EnforceWindowPage SelfPage() const override { return EnforceWindowPage::BoxShowWarningWindow; }
    void SetData(EventArgs* args) override;

protected:
    void OnInit() override;
    void OnShown() override { OpenAnim(); }
};

/// What a chapter's battles bring.
struct DropExplainWindowArgs final : EventArgs {
    int chapter;
    explicit DropExplainWindowArgs(int chapter = 0) : chapter(chapter) {}
};

class DropExplainWindow final : public EnforceWindow {
public:
    EnforceWindowPage SelfPage() const override { return EnforceWindowPage::DropExplainWindow; }
    void SetData(EventArgs* args) override;

protected:
    void OnInit() override;
    void OnShown() override { OpenAnim(); }
};

/// A costume that the player has just got, on the hero who can wear it; for a second one, what he gets instead.
struct SkinGetArgs final : EventArgs {
    int fasionID = 0;
    bool isSell = false;
    SkinGetArgs() = default;
    SkinGetArgs(int fashion, bool owned) : fasionID(fashion), isSell(owned) {}
};

class SkinGetWindow final : public EnforceWindow {
public:
    EnforceWindowPage SelfPage() const override { return EnforceWindowPage::SkinGetWindow; }
    void SetData(EventArgs* args) override;

    /// Opens the card to share what the screen shows, and calls back when it has the picture.
    static inline std::function<void(std::function<void()> taken)> share;

protected:
    void OnInit() override;

private:
    void OnShare();
    Vec2 spinePlace;
};

/// A portrait or frame that the player had already, and what he gets instead.
struct PlayerHeadExistWindowArgs final : EventArgs {
    const PlayerHeadTableData* playerHeadTableData = nullptr;
    explicit PlayerHeadExistWindowArgs(const PlayerHeadTableData* picture = nullptr) : playerHeadTableData(picture) {}
};

class PlayerHeadExistWindow final : public EnforceWindow {
public:
    EnforceWindowPage SelfPage() const override { return EnforceWindowPage::PlayerHeadExistWindow; }
    void SetData(EventArgs* args) override;

protected:
    void OnInit() override;
    void OnShown() override { OpenAnim(); }
};

}  // namespace Orvane
