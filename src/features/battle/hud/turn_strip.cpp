/*
 * Places a head on the strip for each unit in the queue, by its progress towards its turn. Refresh
 * first drops heads whose units are gone, then has Ready pick the acting unit and those close to
 * it, and Spread work out where the others stand without covering each other. Heads are kept from
 * one Refresh to the next with their last progress, which shows when a unit starts over. Units
 * picked by Ready appear in prepairList, and their heads on the strip are hidden meanwhile.
 */
#include "battle/hud/turn_strip.h"

#include <algorithm>

#include "battle/field/avatar.h"
#include "battle/field/battle_field.h"
#include "battle/hud/times.h"
#include "data/hero/hero_tables.h"
#include "platform/tween.h"
#include "toolkit/package.h"
#include "ui/ui_tool.h"

namespace Orvane {
namespace {

constexpr float closeBehind = 0.01f;  ///< of the strip's length
constexpr size_t mostBehind = 4;
constexpr float leastApart = 13;  ///< so that something of every head can be seen

}  // namespace

TurnStrip::TurnStrip(Ref<Component> strip) : timeLine(std::move(strip)), prepairList(timeLine->Get<List>("prepairList")) {
    begin = timeLine->Get("n1")->Position();
    length = timeLine->Get("n2")->Position() - begin;
}

// Finds the head of this position or makes one at the strip's beginning. The reference points into
// a vector that may move when a head is added, so it must not be kept past the next call.
TurnStrip::TurnIco& TurnStrip::GetTurnIco(int heroPos) {
    auto known = std::ranges::find(turnIco, heroPos, &TurnIco::heroPos);
    if (known != turnIco.end()) return *known;
    Ref<Component> head = dynamic_cast<Component*>(Package::CreateObject("BattleUI", "TurnIco").Get());
    if (!head) head = MakeRef<Component>();
    head->SetPosition(begin);
    timeLine->AddChild(head);
    return turnIco.emplace_back(heroPos, head);
}

void TurnStrip::SetTurnIcon(Component& head, const BattleField& field, int heroPos) {
    const Avatar* unit = field.GetAvatarByPos(heroPos);
    if (!unit) return;
    bool right = unit->realPos.OnRight(), beast = unit->BattleHeroInfo().beastinfo().id() > 0;
    head.Get("PosNum")->SetText(beast ? "" : std::to_string(heroPos));
    head.GetController("side")->SetPage(right ? "right" : "left");
    // Each side has one god beast at most: a sign says more than one of many heads.
    if (beast) return head.Get("Icon")->SetIcon(Package::ItemUrl("BattleUI", right ? "LingDi01" : "LingJi01"));
    head.Get("Icon")->SetIcon(unit->tableData ? UITool::GetHeroIcon(unit->tableData->Icon) : "");
}

std::vector<int> TurnStrip::Ready(const Queue& heroque, int acting, int maxTimeLine) {
    std::vector<int> ready;
    auto entry = std::ranges::find(heroque, acting, &GameBattleMsg::HeroQueueInfo::heropos);
    if (entry == heroque.end()) return ready;
    for (const auto& other : heroque) {
        float apart = static_cast<float>(std::abs(other.timeline() - entry->timeline()));
        // Near means within a hundredth of the strip, ahead or behind: with a length of 1000 and
        // the acting unit at 1000, one at 992 counts and one at 985 doesn't. The first four in the
        // queue's order are taken.
        if (other.heropos() != acting && ready.size() < mostBehind && apart <= closeBehind * static_cast<float>(maxTimeLine))
            ready.push_back(other.heropos());
    }
    // Turned round so that the earliest in the queue stands right before the acting one, which
    // must come last.
    std::ranges::reverse(ready);
    ready.push_back(acting);
    return ready;
}

/// Where they stand, as shares of the strip: by their progress, and apart only from those who are really close.
std::vector<float> TurnStrip::Spread(const std::vector<const GameBattleMsg::HeroQueueInfo*>& places, int maxTimeLine,
                                     const std::vector<int>& ready) const {
    std::vector<float> stands;
    // Turns the gap into a share of the strip: 13 on a length of 1300 is 0.01. The lower bound of
    // 1 keeps a strip without width from dividing by zero.
    float apart = leastApart / std::max(1.f, length.x), free = 1, taken = 0;
    for (const auto* entry : places) {
        float way = std::clamp(static_cast<float>(entry->timeline()) / static_cast<float>(maxTimeLine), 0.f, 1.f);
        bool isReady = std::ranges::count(ready, entry->heropos()) > 0;
        // Expects the places sorted from the front. A head gives way backwards if the one ahead is
        // too close: with a gap of 0.01, 0.50 and 0.495 become 0.50 and 0.49. Ready units keep
        // their progress and take no room, as their heads are hidden.
        stands.push_back(isReady ? way : std::min(way, free));
        if (!isReady) free = stands.back() - apart;
    }
    // At the start there is no more room behind.
    for (size_t i = places.size(); i-- > 0;) {
        if (std::ranges::count(ready, places[i]->heropos()) > 0) continue;
        // The second pass runs from the back and pushes forward what fell below 0. Two heads at 0
        // first become 0 and -0.01, and then 0.01 and 0.
        stands[i] = std::max(stands[i], taken);
        taken = stands[i] + apart;
    }
    return stands;
}

void TurnStrip::Refresh(const BattleField& field, const Queue& heroque, int maxTimeLine, float time) {
    // The progress is divided by this length further on.
    if (maxTimeLine <= 0) return;
    std::erase_if(turnIco, [&](const TurnIco& ico) {
        bool stays =
            std::ranges::count(heroque, ico.heroPos, &GameBattleMsg::HeroQueueInfo::heropos) > 0 && field.GetAvatarByPos(ico.heroPos);
        if (!stays) ico.obj->Dispose();
        return !stays;
    });
    const auto* round = field.course.GetCurRoundInfo();
    std::vector<int> ready = Ready(heroque, round ? round->hero().pos() : 0, maxTimeLine);
    // By their places, not by their turns: a fast one may act before somebody who stands ahead of it.
    std::vector<const GameBattleMsg::HeroQueueInfo*> places;
    for (const auto& entry : heroque)
        if (field.GetAvatarByPos(entry.heropos()) && !FieldPosition(entry.heropos()).IsWeather()) places.push_back(&entry);
    // Stable, so that units with equal progress keep the queue's order. The pointers lead into
    // heroque, which must not change before the loop is done.
    std::ranges::stable_sort(places, std::greater(), [](const auto* entry) { return entry->timeline(); });
    std::vector<float> stands = Spread(places, maxTimeLine, ready);
    for (size_t i = 0; i < places.size(); ++i) {
        const auto* entry = places[i];
        TurnIco& ico = GetTurnIco(entry->heropos());
        Component& head = *ico.obj;
        SetTurnIcon(head, field, entry->heropos());
        Vec2 to = begin + length * stands[i];
        // An earlier move has to end first, or it would go on pulling the head away from the
        // position set below.
        Tweens::KillOf(&head);
        // Progress that has shrunk, say from 980 to 40, means a new start: the head jumps to the
        // beginning instead of sliding back along the strip.
        if (std::exchange(ico.timeline, entry->timeline()) > entry->timeline()) head.SetPosition(begin);  // it has acted, and starts again
        head.TweenMove(to, time > 0 ? time : usualTime);
        // Heads farther to the right lie over those behind them where they overlap.
        head.SetSortingOrder(1 + static_cast<int>(to.x));
        head.SetVisible(std::ranges::count(ready, entry->heropos()) == 0);
    }
    prepairList->Fill(ready, [&field](Component& head, int heroPos) { SetTurnIcon(head, field, heroPos); });
}

}  // namespace Orvane
