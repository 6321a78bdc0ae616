/*
 * Puts the same ending into two kinds of window. Each builds its content, gives a BattleEnding the
 * means to run a step and to close it, and from then on passes on a result when one is set and a
 * stop when it's hidden. The first shows the result in full; the second reduces it to one kind of
 * reward before handing it over.
 */
#include "battle/result/battle_end_window.h"

#include "battle/flow/battle_result.h"
#include "battle/result/battle_ending.h"
#include "data/item/items.h"
#include "protocol/shared.pb.h"

namespace Orvane {
namespace {

constexpr const char* packages[] = {"UIRes/MaterialIcon", "UIRes/HeroIcon", "UIRes/EquipIcon"};

/// What the page shows of a result: what came on top is part of the rewards, or left out.
std::shared_ptr<const BattleEndArg> Plain(const BattleEndArg& given) {
    auto plain = std::make_shared<BattleEndArg>(given);
    // As Normal, a second try leaves for the city with AGAIN instead of starting the battle from
    // here.
    if (plain->mode == BattleEndModType::ActivityInstance) plain->mode = BattleEndModType::Normal;
    if (given.addTowerGold > 0) {
        // The rewards are copied as well, since the given result shares them. With 30 on top and
        // no rewards at all, a new message arises that holds just these 30.
        auto rewards = std::make_shared<GameMessage::rewardsInfo>(given.endRwards ? *given.endRwards : GameMessage::rewardsInfo());
        GameMessage::itemInfo& coins = *rewards->add_items();
        coins.set_id(CommonEnum::TowerGold);
        coins.set_nums(given.addTowerGold);
        plain->endRwards = rewards;
    }
    plain->addTowerGold = 0;
    plain->extraRwards = nullptr;
    plain->extraRewards = nullptr;
    // Without the event the ending goes on to its return panel.
    plain->battleEndEvent = nullptr;
    return plain;
}

}  // namespace

BattleEndNewWindow::BattleEndNewWindow() {
    isProtectWindow = true;
}
BattleEndNewWindow::~BattleEndNewWindow() = default;

void BattleEndNewWindow::OnInit() {
    for (const char* package : packages) AddPackage(package);
    Build("UIRes/BattleEndWindow", "BattleEndWindow");
    ending = std::make_unique<BattleEnding>(
        *this, [this](std::string_view name, const std::function<void()>& body) { RunStep(name, body); }, [this] { CloseSelf(); });
}

void BattleEndNewWindow::OnHide() {
    EnforceWindow::OnHide();
    ending->Stop();
}

void BattleEndNewWindow::SetData(EventArgs* args) {
    // Without a result nothing begins. The ending needs the result for many frames, so it gets a
    // copy that outlives the arguments.
    if (auto* given = As<BattleEndArg>(args)) ending->Begin(std::make_shared<BattleEndArg>(*given));
}

BattleEndWindow::BattleEndWindow() = default;
BattleEndWindow::~BattleEndWindow() = default;

void BattleEndWindow::OnInit() {
    for (const char* package : packages) AddPackage(package);
    Build("UIRes/BattleEndWindow", "BattleEndWindow");
    ending = std::make_unique<BattleEnding>(
        *this, [this](std::string_view name, const std::function<void()>& body) { RunStep(name, body); }, [this] { HideImmediately(); });
}

void BattleEndWindow::OnHide() {
    PageWindow::OnHide();
    ending->Stop();
}

/// Without a result it shows a defeat that brought nothing.
void BattleEndWindow::InitData(EventArgs* args) {
    auto* given = As<BattleEndArg>(args);
    ending->Begin(Plain(given ? *given : BattleEndArg()), BattleEnding::Form::Plain);
}

}  // namespace Orvane
