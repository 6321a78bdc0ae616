/*
 * Lets the player spend keys on one of three wheels and shows what was won. A tap on start sends
 * the request and locks the window; the answer's event then starts a routine that turns the wheel
 * to the drawn sector, lights it, shows the rewards and at last what became of halidoms.
 * `WheelTurn` holds the movement alone and is advanced once a frame by that routine. The `ready`
 * flag guards choosing, starting and closing, and `RefreshShop` is what sets it again, both after
 * a finished turn and after a refusal.
 */
#include "secret_area/lucky_store_window.h"

#include <algorithm>
#include <cmath>

#include "data/constant_table.h"
#include "data/item/items.h"
#include "data/item/server_bag_data.h"
#include "data/localized_data_tool.h"
#include "platform/clock.h"
#include "platform/random.h"
#include "secret_area/halidom_windows.h"
#include "toolkit/button.h"
#include "toolkit/package.h"
#include "toolkit/transition.h"
#include "ui/ui_manager.h"
#include "widgets/resource_bar.h"
#include "widgets/reward_windows.h"
#include "widgets/words.h"

namespace Orvane {
namespace {

// `slowest` is the least step of a slowing wheel for each call, and `there` the distance in
// degrees at which it snaps to its target.
constexpr float fullTurn = 360, slowest = 0.05f, there = 0.03f;

const SecretareaHalidomShopTableData* Shop(int wheel) {
    return Tables::Get<SecretareaDataSet>().GetSecretareaHalidomShop(wheel);
}

int64_t Keys(int wheel) {
    const auto* row = Shop(wheel);
    return row ? ServerData<ServerBagData>().GetItemCount(row->keyid) : 0;
}

std::string ButtonOf(int wheel) {
    return "btnTurntableSelect" + std::to_string(wheel);
}

/// A wheel without one of its constants turns as usual.
float Tuned(const char* constant, float usual) {
    float value = ConstantDataTool::GetFloatVal(constant);
    // A constant of zero or less counts as missing too, so no phase gets a negative length.
    return value > 0 ? value : usual;
}

/// Somewhere in the inner part of a sector, so that nobody doubts which one it is.
float PlaceIn(const std::vector<int>& angles) {
    // For a sector from 60 to 120 the middle is 90 and `half` is 24, so the place lies between 66
    // and 114. Fewer than two angles give 0.
    constexpr float inner = 0.8f;
    if (angles.size() < 2) return 0;
    float from = static_cast<float>(angles[0]), to = static_cast<float>(angles[1]), half = (to - from) * inner / 2;
    return (from + to) / 2 + Random::Float(-half, half);
}

}  // namespace

// --- The turn

WheelTurn::WheelTurn(float rotation, float stop)
    : gain(Tuned("secretarea_turn_acceleration", 20)), gainTime(Tuned("secretarea_turn_acce_time", 0.5f)),
      runTime(Tuned("secretarea_turn_mid_time", 1)), curve(Tuned("secretarea_turn_dece_round", 1)), rotation(rotation), stop(stop) {}

float WheelTurn::Advance(float seconds) {
    // Speed counts for a sixtieth of a second, so the elapsed time is measured in such frames and
    // the turn doesn't depend on the frame rate here. With the usual values, half a second of
    // gaining 20 a second leads to a speed of about 10.
    float frames = seconds * 60;
    if (phase == End) return rotation;
    if (phase == Slows) {
        SlowDown(frames);
        return rotation;
    }
    if (phase == Gains) speed += gain * seconds;
    time += seconds;
    rotation += frames * speed;
    if (phase == Gains && time >= gainTime) {
        // What went beyond the gaining time counts for the running time, so a long frame doesn't
        // stretch the whole turn.
        time -= gainTime;
        phase = Runs;
    } else if (phase == Runs && time >= runTime) {
        phase = ComesRound;
        // The wheel stops where rotation plus `stop` makes whole turns. From 800 with `stop` 90
        // the target is (2 + 3) * 360 - 90 = 1710, and slowing begins at 1350. Three turns ahead
        // keep that point in front of the wheel for a `stop` of up to 360.
        target = (std::trunc(rotation / fullTurn) + 3) * fullTurn - stop;
    } else if (phase == ComesRound && rotation >= target - fullTurn) {
        // Chosen so that slowing begins at about the speed the wheel already has: speed 10 with
        // 360 degrees left gives 10 / 360, and the first step of one frame is 10 again. The max
        // keeps the divisor above zero if a long frame has carried the wheel past its target.
        slowing = speed / std::max(target - rotation, slowest);
        highest = speed;
        phase = Slows;
    }
    return rotation;
}

// The step shrinks with the distance left, while the bracket grows from 1 towards 2 and `curve`
// sets how strongly that counts. Here `speed` is the step of the whole call, as `frames` is
// already in it.
void WheelTurn::SlowDown(float frames) {
    float left = target - rotation;
    // The lower bound makes sure that the wheel arrives, since a step in proportion to the
    // distance would only creep closer. The upper one keeps it from going faster than it ran.
    speed = std::clamp(std::pow((fullTurn - left) / fullTurn + 1, curve) * frames * left * slowing, slowest, std::max(slowest, highest));
    rotation += speed;
    // `left` was measured before this step. With 0.04 left, a step of 0.05 goes a little too far;
    // the next call finds a negative distance and sets the exact target.
    if (left >= there) return;
    rotation = target;
    phase = End;
}

// --- The store

void LuckyStoreWindow::OnInit() {
    for (const char* package : {"UIRes/SecretPicDisc", "UIRes/MaterialIcon"}) AddPackage(package);
    Build("UIRes/SecretAreaWindow", "TurntableWindow");
    OnTap("btnClose", &LuckyStoreWindow::OnClickBackButton, "OnClickBackButton");
    for (int wheel = 1; wheel <= wheels; ++wheel) OnTap(ButtonOf(wheel), &LuckyStoreWindow::OnClickTable, "OnClickTable");
    OnTap("btnTurntableStart", &LuckyStoreWindow::OnClickStartDraw, "OnClickStartDraw");
    AddBackwardCallEventStack(Delegate<>(this, &LuckyStoreWindow::OnClickBackButton));
}

void LuckyStoreWindow::RegisterEvent() {
    events.On(MessageDefine::OnSecretAreaLuckDrawRET, this, &LuckyStoreWindow::OnSecretAreaLuckDrawRET,
              "LuckyStoreWindow.OnSecretAreaLuckDrawRET");
}

void LuckyStoreWindow::SetData(EventArgs*) {
    RefreshShop();
    RefreshSelect(1);
}

void LuckyStoreWindow::SetReady(bool isReady) {
    ready = isReady;
    for (int wheel = 1; wheel <= wheels; ++wheel) Get(ButtonOf(wheel))->SetTouchable(ready);
    // The start button is merely grayed, so `OnClickStartDraw` checks `ready` itself.
    Get("btnTurntableStart")->SetGrayed(!ready);
}

void LuckyStoreWindow::RefreshShop() {
    constexpr int shells = CommonEnum::SecretAreaCurrency;
    Get<ResourcesComponent>("cmptResources")->Init(shells, ServerData<ServerBagData>().GetItemCount(shells));
    for (int wheel = 1; wheel <= wheels; ++wheel)
        if (const auto* row = Shop(wheel)) Get<ResourcesComponent>(ButtonOf(wheel) + "/cmptResources")->Init(row->keyid, Keys(wheel));
    // Comes after the counts are read from the bag, so the wheel is free again with true numbers
    // on the buttons.
    SetReady(true);
}

void LuckyStoreWindow::RefreshSelect(int wheel) {
    // `GetAngByTypeNum` looks up sectors on the selected wheel, so this must not change during a
    // turn; `OnClickTable` sees to that through `ready`.
    selected = wheel;
    for (int one = 1; one <= wheels; ++one) Get<Button>(ButtonOf(one))->SetSelected(one == wheel);
    Get("cmptTurntable")->SetRotation(0);
    const auto* disc = Tables::Get<SecretareaDataSet>().GetSecretareaHalidomDisc(wheel);
    Get("cmptTurntable/loaderDisc")->SetIcon(disc ? Package::ItemUrl("SecretPicDisc", disc->sector_background) : "");
    if (const auto* row = Shop(wheel)) Get<ResourcesComponent>("btnTurntableStart/cmptResources")->Init(row->keyid, row->keyqty);
}

void LuckyStoreWindow::OnClickTable(EventContext& context) {
    // The wheel is the last character of the button's name: "btnTurntableSelect2" gives 2. This
    // holds for numbers of one digit.
    if (ready) RefreshSelect(context.sender->name.back() - '0');
}

void LuckyStoreWindow::OnClickBackButton() {
    // Closing would stop the routines, and with them the showing of what was won.
    if (ready) CloseSelf();
}

void LuckyStoreWindow::OnClickStartDraw() {
    const auto* row = Shop(selected);
    if (!ready || !row) return;
    // Too few keys bring up a warning, and no request goes out.
    if (Keys(selected) < row->keyqty) {
        const IItem* key = ItemSetMsgCtrl::GetItemTableData(row->keyid);
        return UIManager::Instance()->ShowPopWarning(
            LocalizedDataTool::GetStringWithFormat("RESOURCE_LACK", key ? Describe(key->GetName()) : ""));
    }
    GameMessage::GameMessage_CGRandomHalidom request;
    request.set_randomid(selected);
    if (!draw.Ask(request)) return;
    // Shows the keys as spent while the answer is awaited. The bag itself isn't touched, so
    // `RefreshShop` puts the real count back.
    Get<ResourcesComponent>(ButtonOf(selected) + "/cmptResources")->Init(row->keyid, Keys(selected) - row->keyqty);
    SetReady(false);
    routines.StopAll();
    routines.Start(WaitForAnswer());
}

/// A refusal brings no event: the wheel is free again, and the keys are back.
Routine LuckyStoreWindow::WaitForAnswer() {
    co_await Until([this] { return !draw.IsOpen(); });
    for (int frame = 0; frame < 2; ++frame) co_await NextFrame();  // the event of a good answer is on its way
    RefreshShop();
}

void LuckyStoreWindow::OnSecretAreaLuckDrawRET(EventArgs* args) {
    auto* result = As<LuckDrawRETAgs>(args);
    if (!result) return;
    // Ends `WaitForAnswer`, which would otherwise call `RefreshShop` and free the wheel in the
    // middle of its turn.
    routines.StopAll();
    SetReady(false);
    routines.Start(Turn(*result));
}

std::optional<LuckyStoreWindow::Sector> LuckyStoreWindow::GetAngByTypeNum(int type, int count) const {
    const auto* disc = Tables::Get<SecretareaDataSet>().GetSecretareaHalidomDisc(selected);
    if (!disc) return {};
    // The angles are held by reference here and copied just for the sector that is found. The
    // order of the entries gives the sector's number, and the first match wins.
    const std::tuple<int, int, const std::vector<int>&> sectors[] = {
        {disc->sector_goods_1, disc->sector_qty_1, disc->sector_angle_1}, {disc->sector_goods_2, disc->sector_qty_2, disc->sector_angle_2},
        {disc->sector_goods_3, disc->sector_qty_3, disc->sector_angle_3}, {disc->sector_goods_4, disc->sector_qty_4, disc->sector_angle_4},
        {disc->sector_goods_5, disc->sector_qty_5, disc->sector_angle_5}, {disc->sector_goods_6, disc->sector_qty_6, disc->sector_angle_6}};
    int number = 0;
    for (const auto& [goods, quantity, angles] : sectors) {
        if (goods == type && quantity == count) return Sector{number, angles};
        ++number;
    }
    return {};
}

Routine LuckyStoreWindow::Turn(LuckDrawRETAgs result) {
    auto wheel = Get<Component>("cmptTurntable");
    auto sector = GetAngByTypeNum(result.type, result.count);
    // Starts from where the wheel stands now. A reward that no sector shows still gets a full
    // turn, which ends at place 0 without a light, and is then shown as usual.
    WheelTurn turn(wheel->Rotation(), sector ? PlaceIn(sector->angles) : 0);
    while (!turn.Ended()) {
        co_await NextFrame();
        wheel->SetRotation(turn.Advance(Clock::Delta()));
    }
    if (sector) {
        wheel->GetController("slight")->SetIndex(sector->number);
        auto light = wheel->GetTransition("slight");
        light->Play();
        co_await Until([light] { return !light->Playing(); });
    }
    co_await ProcessResult(std::move(result));
}

Routine LuckyStoreWindow::ProcessResult(LuckDrawRETAgs result) {
    if (result.rewards.items_size() > 0) {
        // The flag is shared with the callback, so it still exists if this routine is stopped
        // before the rewards are closed.
        auto closed = std::make_shared<bool>(false);
        Rewards::Show(result.rewards, [closed] { *closed = true; });
        co_await Until([closed] { return *closed; });
    }
    if (!result.process.empty()) HalidomRewardWindow::Show(result.process);
    // Last step of a draw: reads the new counts and gives the buttons back.
    RefreshShop();
}

}  // namespace Orvane
