/*
 * Leads through the end of a battle, page by page, and then out of it. Begin stores the result and
 * starts one routine, ShowResult, which lets the field play out, takes pictures of it, shows won
 * or lost, the gains, the box and at last the panel with the ways on, waiting for `tapped` in
 * between. Extra experience and a team's countdown run in routines of their own, and Stop ends all
 * three and undoes the blur. Leaving posts a change to the city with the chosen outcome, then
 * closes the window.
 */
#include "battle/result/battle_ending.h"

#include <fmt/format.h>

#include <algorithm>
#include <array>
#include <cmath>

#include "battle/field/avatar.h"
#include "battle/field/avatar_bar.h"
#include "battle/field/battle_field.h"
#include "battle/field/field_events.h"
#include "battle/flow/battle_messages.h"
#include "battle/flow/battle_result.h"
#include "battle/flow/mod_battle.h"
#include "data/common_args.h"
#include "data/constant_table.h"
#include "data/item/server_bag_data.h"
#include "data/level/level_table.h"
#include "data/localized_data_tool.h"
#include "data/room/server_pre_room_list.h"
#include "data/server_data.h"
#include "data/server_data_manager.h"
#include "engine/game_engine.h"
#include "platform/camera.h"
#include "platform/random.h"
#include "protocol/shared.pb.h"
#include "toolkit/graph.h"
#include "toolkit/list.h"
#include "toolkit/loader.h"
#include "toolkit/stage.h"
#include "toolkit/transition.h"
#include "ui/fight_end.h"
#include "ui/ui_manager.h"
#include "ui/ui_tool.h"
#include "widgets/amounts.h"
#include "widgets/center_row.h"
#include "widgets/drop_buffs.h"
#include "widgets/item_icons.h"

namespace Orvane {
namespace {

using GameMessage::itemInfo;

std::vector<itemInfo> ItemsIn(const GameMessage::rewardsInfo* rewards) {
    return rewards ? std::vector<itemInfo>(rewards->items().begin(), rewards->items().end()) : std::vector<itemInfo>();
}

using Sum = std::pair<int, int64_t>;
/// How much of each; gold comes from several sources.
std::vector<Sum> SumsOf(const std::vector<itemInfo>& items) {
    // Kept in order of first appearance: 5 of gold, 1 of another and 7 of gold become 12 of gold
    // and 1 of the other.
    std::vector<Sum> sums;
    for (const itemInfo& item : items) {
        auto known = std::ranges::find(sums, item.id(), &Sum::first);
        if (known == sums.end()) sums.emplace_back(item.id(), item.nums());
        else known->second += item.nums();
    }
    return sums;
}

/// Everything of a reward but what each battle brings, and what everybody learned.
void AddDrops(ClientRewardListTool::Items& drops, const GameMessage::rewardsInfo* rewards) {
    if (!rewards) return;
    GameMessage::rewardsInfo rest = *rewards;
    // The whole message is copied and just its items are chosen anew, so a reward that isn't an
    // item passes through untouched.
    rest.clear_items();
    for (const itemInfo& item : rewards->items()) {
        int type = ItemSetMsgCtrl::GetItemType(item.id());
        if (std::ranges::find(CommonEnum::FixItemTypeList, type) == CommonEnum::FixItemTypeList.end() && item.id() != CommonEnum::ExpId)
            *rest.add_items() = item;
    }
    std::ranges::copy(ItemsOf(rest), std::back_inserter(drops));
}

}  // namespace

void BlurField(bool on) {
    constexpr float fluent = 55;
    // Slow devices go without the blur, while switching it off works at any speed.
    if (Camera* camera = Camera::Main()) camera->movieBlur = on && GameEngine::Instance()->fps.GetDeviceAverageFps() >= fluent;
}

BattleEnding::BattleEnding(SmartResWindow& window, Step step, std::function<void()> close)
    : window(window), step(std::move(step)), close(std::move(close)) {
    // Each button runs through `step` under its name. The buttons are looked up here, so the
    // window must have built its content before.
    const std::pair<const char*, std::pair<const char*, void (BattleEnding::*)()>> buttons[] = {
        {"skip", {"SkipEndAnimation", &BattleEnding::OnContinue}},
        {"continue", {"BackOrAgain", &BattleEnding::OnContinue}},
        {"Return/BattleEnd", {"OnReturnButton", &BattleEnding::OnReturnButton}},
        {"Return/TryAgain", {"OnAgainButton", &BattleEnding::OnAgainButton}},
        {"Return/next", {"OnNextButton", &BattleEnding::OnNextButton}},
        {"Return/BackMainCity", {"OnBattleButton", &BattleEnding::OnBattleButton}}};
    for (const auto& [button, action] : buttons)
        Get(button)->SetClick([this, action](EventContext&) { this->step(action.first, [&] { (this->*action.second)(); }); });
}

void BattleEnding::Begin(std::shared_ptr<const BattleEndArg> newResult, Form newForm) {
    if (!window.ContentPane()) return;
    result = std::move(newResult);
    form = newForm;
    window.ContentPane()->SetVisible(false);
    Pages("result")->SetPage(result->isWin ? "won" : "lost");
    Pages("step")->SetPage("result");
    // A second result breaks off the showing of the first instead of running beside it.
    steps.StopAll();
    steps.Start(ShowResult());
}

void BattleEnding::Stop() {
    BlurField(false);
    Get<BuffItemList>("GList/additionalList")->Clear();
    steps.StopAll();
    extraExperience.StopAll();
    // A countdown left running would send the player back after the window is gone.
    wayBack.StopAll();
    for (const char* holder : {"effectPos", "spineWin", "spineLose"}) Get<Graph>(holder)->SetNativeObject(nullptr);
}

// Runs over many frames and reads `result` after its waits, so a new Begin must end it before it
// starts another. The first wait is given in milliseconds: 1500 makes 1.5 seconds.
Routine BattleEnding::ShowResult() {
    // The units are glad first, or not.
    co_await Seconds(ConstantDataTool::GetIntVal("battle_battle_end_showtime") / 1000.0);
    // Before the blur and with the pane still hidden, so that the pictures show the bare, sharp
    // field.
    TakePhotos();
    BlurField(true);
    window.ContentPane()->SetVisible(true);
    if (result->isWin) UITool::CreatEffect(*Get<Graph>("effectPos"), "ui_shengli_texiao");
    co_await PlayedOrSkipped(result->isWin ? "easy_win" : "easyFail");
    if (result->mode == BattleEndModType::isTest) {
        EventSystem::Instance()->PostEvent(MessageDefine::TransmitMod,
                                           std::make_shared<EventModTransmitArgs>(ModType::MainCity, WayBack(result->isWin)));
        co_return;
    }
    // Filled now, as the pages before it already depend on whether there will be a box.
    bool box = FillBox();
    if (result->endRwards) {
        ShowFixRewards();
        Get<Component>("GList")->GetController("audience")->SetIndex(result->extraRewards ? 1 : 0);
        bool learned = experience.Show(*Get<List>("GList/HeroList"), *Get<List>("GList/audienceHero"), *result, form == Form::Plain);
        Get<Component>("GList")->GetController("learned")->SetPage(learned ? "yes" : "no");
        // The gains get their page if there is something on it, or if a win has no box either, so
        // that a win with rewards doesn't pass without a page. A defeat that brought nothing goes
        // on at once.
        if (learned || Get<List>("GList/FIxItemList")->ChildCount() > 0 || (result->isWin && !box)) {
            Pages("step")->SetPage(box ? "gains_box" : "gains");
            // Runs beside the page's animation, and a tap breaks it off halfway.
            extraExperience.Start(experience.ShowExtra());
            co_await Played("timeline");
            PlayWinLoseEffect();
            co_await Tapped();
            extraExperience.StopAll();
        }
    }
    if (box) {
        Pages("step")->SetPage("box");
        co_await Played("openBox");
        co_await Tapped();
    }
    if (result->battleEndEvent) {
        // The battle has its own way on, which replaces the return panel. The local copy keeps the
        // function alive even if the call itself replaces the result.
        auto leave = result->battleEndEvent;
        leave();
        close();
        co_return;
    }
    ShowReturnPanel();
    co_await Played("Photograph");
}

void BattleEnding::PlayWinLoseEffect() {
    constexpr float scale = 60;
    Ref<SceneObject> sign = UITool::CreateLocalizationSpine("UibattleWinLose", result->isWin ? "a" : "a1");
    if (!sign) return;
    sign->SetScale({scale, scale, 1});
    Get<Graph>(result->isWin ? "spineWin" : "spineLose")->SetNativeObject(std::make_shared<MaterialGoWrapper>(sign));
}

void HideControlsAndBars() {
    EventSystem::Instance()->InvokeEvent(MessageDefine::HideBattleUI, std::make_shared<HideBattleUIArg>(true));
    if (const BattleField* field = BattleField::Current())
        for (const Ref<Avatar>& unit : field->Avatars())
            if (unit->avatarBarContr) unit->avatarBarContr->SetAvaterBarVisabele(false);
}

/// Both sides, as they stand there now.
void BattleEnding::TakePhotos() {
    // Hidden first, or the controls and health bars would be in the pictures.
    HideControlsAndBars();
    constexpr float shareOfHeight = 0.84f, below = 0.1f;
    Ref<Texture> scene = Stage::Instance()->Picture(window.SortingOrder());
    // For 1920 by 1080 the side is 907, and rows 108 to 1014 are cut from both ends of the
    // picture. At 1024 by 768 a side of 645 would make the two squares overlap, so half the width,
    // 512, is the limit.
    int side = static_cast<int>(static_cast<float>(scene->Height()) * shareOfHeight);
    side = std::min(side, scene->Width() / 2);
    int top = static_cast<int>(static_cast<float>(scene->Height()) * below);
    for (const auto& [frame, left] : {std::pair{"Return/Wephoto", 0}, {"Return/Enemyphoto", scene->Width() - side}}) {
        Ref<Texture> photo = Texture::Blank(side, side);
        for (int y = 0; y < side; ++y)
            std::copy_n(scene->Pixels() + static_cast<ptrdiff_t>(top + y) * scene->Width() + left, side,
                        photo->Pixels() + static_cast<ptrdiff_t>(y) * side);
        photo->SetOpaque(true);
        photo->Changed();
        Get<Component>(frame)->Get<Loader>("Photo")->SetTexture(photo);
    }
}

// Waits for the stated length, not for the end of playing, so a tap doesn't shorten it. An
// animation that the window lacks takes no time.
Routine BattleEnding::Played(std::string name) {
    Ref<Transition> transition = window.ContentPane()->FindTransition(name);
    if (!transition) co_return;
    transition->Play();
    co_await Seconds(transition->Duration());
}

Routine BattleEnding::PlayedOrSkipped(std::string name) {
    Ref<Transition> transition = window.ContentPane()->FindTransition(name);
    if (!transition) co_return;
    // A tap from before doesn't count. Only the plain form can be cut short by one; the full form
    // plays to its end.
    tapped = false;
    transition->Play();
    while (transition->Playing() && !(tapped && form == Form::Plain)) co_await NextFrame();
    if (transition->Playing()) transition->Stop();
}

Routine BattleEnding::Tapped() {
    // Forgets taps made while the page was still moving in, so each page needs one of its own.
    tapped = false;
    while (!tapped) co_await NextFrame();
}

void BattleEnding::ShowFixRewards() {
    // Each id makes one entry, with what came on top looked up beside it: 100 and 20 more read
    // "100" and "+20".
    auto more = SumsOf(ItemsIn(result->extraRwards.get()));
    auto fixed = SumsOf(ItemSetMsgCtrl::GetFixItemList(ItemsIn(result->endRwards.get()), 0));
    Get<List>("GList/FIxItemList")->Fill(fixed, [&more](Component& entry, const auto& one) {
        const auto& [id, count] = one;
        const IItem* row = ItemSetMsgCtrl::GetItemTableData(id);
        auto on = std::ranges::find(more, id, &Sum::first);
        bool extra = on != more.end() && on->second > 0;
        if (!row || (count == 0 && !extra)) return false;
        entry.Get("Icon")->SetIcon(UITool::GetResourceIcon(row->GetIcon()));
        entry.Get("Num")->SetText(Grouped(count));
        entry.Get("Name")->SetText(LocalizedDataTool::GetString(row->GetName()));
        entry.Get("additional")->SetText(extra ? "+" + std::to_string(on->second) : "");
        return true;
    });
    if (result->curLevelData && form == Form::Full) Get<BuffItemList>("GList/additionalList")->InitTimeList(*result->curLevelData);
}

bool BattleEnding::FillBox() {
    ClientRewardListTool::Items drops, extra;
    AddDrops(drops, result->endRwards.get());
    AddDrops(extra, result->extraRwards.get());
    // A defeat in the full form gives back what Refund counts of the battle's cost, and this alone
    // can make the box appear.
    if (!result->isWin && inBattleCost && form == Form::Full) {
        for (auto [item, count] : inBattleCost->Refund()) drops.push_back(ClientRewardListTool::ShowItem(item, count));
    }
    // The plain form has moved this sum into its rewards and set it to 0, so it isn't counted
    // twice.
    if (result->addTowerGold > 0) extra.push_back(ClientRewardListTool::ShowItem(CommonEnum::TowerGold, result->addTowerGold));
    Get<Component>("endAddItem")->GetController("type")->SetPage(!result->isWin ? "refund" : extra.empty() ? "plain" : "more");
    IconBase::Fill(*Get<List>("endAddItem/ActiveItemList"), drops, true, true);
    IconBase::Fill(*Get<List>("endAddItem/ActiveItemListAdd"), extra, true, true);
    for (const char* list : {"endAddItem/ActiveItemList", "endAddItem/ActiveItemListAdd"}) CenterRow(*Get<List>(list));
    return !drops.empty() || !extra.empty();
}

// ------------------------------------------------------------------------------------------------ the ways on

void BattleEnding::ShowReturnPanel() {
    Pages("step")->SetPage("return");
    auto panel = Get<Component>("Return");
    const LevelInfoData* level = result->curLevelData;
    const ServerPlayerData& player = ServerDataManager::Instance()->playerData;
    const int stated = player.Record() ? player.Record()->staminauplimit() : 0;  // as the server counts
    panel->Get("Current")->SetText(
        fmt::format("{}/{}", player.GetCurrenyCount(CurrencyId::Stamina), stated > 0 ? stated : player.MaxStamina()));
    panel->Get("Cost")->SetText(std::to_string(result->tryAgainSpend));
    panel->Get("Tips")->SetText(GetTips());
    // The conditions stand before the lookup, as `level` may be null. If the table has no next
    // level, the way is hidden just as after a defeat.
    const LevelInfoData* next = level && result->isWin && level->gameplayType == 1 && level->difficultyType != 0 && !level->whetherBoss
                                    ? Tables::Get<LevelDataSet>().GetLevelInfo(level->nextlevel)
                                    : nullptr;
    panel->Get("next")->SetVisible(next != nullptr);
    panel->Get("costNext")->SetVisible(next != nullptr);
    if (next) panel->Get("Cost2")->SetText(std::to_string(next->physical));
    bool again = result->mode == BattleEndModType::Normal || result->mode == BattleEndModType::ActivityInstance ||
                 result->mode == BattleEndModType::Challenge;
    // A story that goes on isn't fought twice in a row.
    bool storyWon = result->isWin && level && level->gameplayType == 1 && level->difficultyType == 0;
    bool team = ServerData<ServerPreRoomList>().myRoom != nullptr;  // which begins again in its room
    for (const char* part : {"TryAgain", "Cost", "EnergyFire01"}) panel->Get(part)->SetVisible(again && !storyWon && !team);
    panel->GetController("teamTime")->SetPage(team ? "yes" : "no");
    if (team) wayBack.Start(ReturnToTeam());
    // Comes after the SetVisible calls above, since hidden buttons take up no room.
    CenterWays(*panel);
    ShowStars();
    if (result->isWin && level) EventSystem::Instance()->PostEvent(MessageDefine::GuideLevelEnd, std::make_shared<IntArg>(level->id));
}

Routine BattleEnding::ReturnToTeam() {
    // With 10 it shows 10 down to 1 and leaves after ten seconds; 0 or less leaves at once.
    for (int left = ConstantDataTool::GetIntVal("auto_return_time"); left > 0; --left) {
        Get("Return/countDown")->SetText(std::to_string(left));
        co_await Seconds(1);
    }
    OnReturnButton();
}

/// The ways that are open stand in the middle, each with its price below.
void BattleEnding::CenterWays(Component& panel) {
    constexpr float gap = 26;
    const std::vector<std::vector<const char*>> ways{
        {"BackMainCity"}, {"TryAgain", "EnergyFire01", "Cost"}, {"BattleEnd", "countDown"}, {"next", "costNext"}};
    // Starts one gap short, as n buttons have n - 1 gaps. Two of 200 in a panel of 1000 make 426,
    // so the first stands at 287 and the second at 513.
    float all = -gap;
    for (const auto& way : ways)
        if (Ref<Object> button = panel.Get(way[0]); button->Visible()) all += button->Width() + gap;
    float x = std::floor((panel.Width() - all) / 2);
    for (const auto& way : ways) {
        Ref<Object> button = panel.Get(way[0]);
        if (!button->Visible()) continue;
        // Measured once before the loop, because the loop moves the button too. Its other parts
        // shift by the same distance and so keep their place beside it.
        float aside = x - button->X();
        for (const char* part : way) panel.Get(part)->SetX(panel.Get(part)->X() + aside);
        x += button->Width() + gap;
    }
}

void BattleEnding::ShowStars() {
    auto panel = Get<Component>("Return");
    auto list = panel->Get<List>("listCondition");
    const LevelInfoData* level = result->curLevelData;
    bool stars = form == Form::Full && level && level->require1 > 0;
    panel->GetController("state")->SetPage(stars ? "star" : "noStar");
    if (!stars) return list->RemoveChildrenToPool();
    int met = 0;
    const std::array words{level->des1, level->des2, level->des3};
    list->Fill(words.size(), [&](Component& row, size_t i) {
        // The list of stars may be shorter than the three conditions; what it lacks counts as not
        // met.
        bool adopt = i < result->levelStarList.size() && result->levelStarList[i] != 0;
        row.Get("condition")->SetText(LocalizedDataTool::GetString(words[i]));
        row.GetController("type")->SetPage(adopt ? "adopt" : "no");
        met += adopt && !words[i].empty() ? 1 : 0;
        return !words[i].empty();
    });
    // Set last, as `met` is counted while the rows are filled; the first and third met give 2.
    panel->GetController("star")->SetIndex(met);
}

/// Two numbers are the first and the last of many texts, others name each.
std::string BattleEnding::GetTips() const {
    if (!result->curLevelData || result->curLevelData->resultTips.empty()) return "";
    const auto& tips = result->curLevelData->resultTips;
    // {100, 105} draws from 100 to 105, and the + 1 is there because the upper bound is left out;
    // {100, 103, 107} draws one of the three.
    int tip =
        tips.size() == 2 ? Random::Int(tips[0], tips[1] + 1) : tips[static_cast<size_t>(Random::Int(0, static_cast<int>(tips.size())))];
    return LocalizedDataTool::GetString(tip);
}

void BattleEnding::Leave(FightEndParam end) {
    auto args = std::make_shared<StoryFightEndArgs>();
    args->end = end;
    EventSystem::Instance()->PostEvent(MessageDefine::TransmitMod, std::make_shared<EventModTransmitArgs>(ModType::MainCity, args));
    close();
}

void BattleEnding::OnReturnButton() {
    Leave(result->isWin ? FightEndParam::WIN : FightEndParam::LOSE);
}
void BattleEnding::OnNextButton() {
    Leave(FightEndParam::NEXT);
}

void BattleEnding::OnAgainButton() {
    // The room asks for another round; the city opens it.
    if (ServerData<ServerPreRoomList>().myRoom) return OnBattleButton();
    // The order matters: a team goes by its room whatever the mode, a normal battle restarts by
    // way of the city, and the other modes start again right here.
    if (result->mode == BattleEndModType::Normal) return Leave(FightEndParam::AGAIN);
    FightAgain(result->curLevelData ? result->curLevelData->id : 0);
    close();
}

/// To the city itself, not to the page that the battle was entered from.
void BattleEnding::OnBattleButton() {
    UIManager::Instance()->ClearBackupPage();
    OnReturnButton();
}

}  // namespace Orvane
