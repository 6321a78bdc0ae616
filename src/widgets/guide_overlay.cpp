#include "widgets/guide_overlay.h"

#include <algorithm>
#include <cmath>

#include "data/story/guide_args.h"
#include "engine/script/class.h"
#include "platform/clock.h"
#include "toolkit/graph.h"
#include "toolkit/scroll_pane.h"
#include "toolkit/stage.h"
#include "ui/ui_manager.h"
#include "ui/ui_tool.h"

namespace Orvane {
namespace {

constexpr float patience = 3;  ///< seconds
constexpr float least = 110;   ///< of the lit place, each way
constexpr float rim = 30;      ///< of its picture, around the hole
constexpr float frame = 4;     ///< of its edge
constexpr float far = 2000;    ///< beyond the edges of every screen
constexpr float edge = 8;      ///< the marker stays on the screen, and within reach

/// Where the layout says that it wants to be touched, or in the middle.
Vec2 PointOf(const Object& thing) {
    auto* component = dynamic_cast<const Component*>(&thing);
    const Object* point = component ? component->GetChild("guidePoint") : nullptr;
    return point ? point->LocalToRoot(Vec2{}) : thing.LocalToRoot(thing.Size() * 0.5f);
}

/// Another shape of the screen may have left it outside.
void BringIntoView(Object& thing) {
    for (Component* around = thing.Parent(); around; around = around->Parent())
        if (ScrollPane* pane = around->Scroll()) pane->ScrollToView(thing);
}

}  // namespace

GuideOverlay::Find GuideOverlay::FindIn(const GuideTarget& target) {
    return [window = target.targetWin, child = target.targetChild]() -> Object* {
        UIManager& ui = *UIManager::Instance();
        // What still comes in is not to be tapped yet.
        if (window.empty() || ui.CheckTranPlayingWaitTime(window) > 0) return nullptr;
        Object* thing = ui.GetChildGObj(window, child);
        return thing && thing->Seen() ? thing : nullptr;
    };
}

void GuideOverlay::PointAt(Find thing, const std::string& effect) {
    find = std::move(thing);
    waited = 0;
    if (Ref<Graph> holder = ContentPane()->Find<Graph>("effect")) {
        holder->SetNativeObject(nullptr);
        if (!effect.empty()) UITool::CreatEffect(*holder, effect);
    }
    Update();
}

bool GuideOverlay::Waits() const {
    return find && !find() && waited < patience;
}

void GuideOverlay::OnHide() {
    EnforceWindow::OnHide();
    find = nullptr;
}

void GuideOverlay::Update() {
    if (!find || !ContentPane()) return;
    Object* thing = find();
    if (thing) BringIntoView(*thing);
    waited = thing ? 0 : waited + Clock::UnscaledDelta();
    const bool placed = thing || waited >= patience;
    for (const char* part : {"touch", "lit", "shade", "effect"})
        if (Object* object = ContentPane()->GetChild(part)) object->SetVisible(placed && (thing || object->name == "touch"));
    if (Object* waits = ContentPane()->GetChild("touch2")) waits->SetVisible(!placed);
    if (!placed) return;
    const Component& pane = *ContentPane();
    Vec2 middle = pane.Size() * 0.5f;
    if (!thing) return Place({middle.x, middle.y, 0, 0}, middle);
    Rect onRoot = thing->LocalToRoot(Rect{0, 0, thing->Width(), thing->Height()});
    Vec2 from = pane.RootToLocal(Vec2{onRoot.x, onRoot.y}), to = pane.RootToLocal(Vec2{onRoot.Right(), onRoot.Bottom()});
    Place({from.x, from.y, to.x - from.x, to.y - from.y}, pane.RootToLocal(PointOf(*thing)));
}

void GuideOverlay::Place(const Rect& thing, Vec2 point) {
    Component& pane = *ContentPane();
    for (const char* part : {"touch", "effect"})
        if (Object* object = pane.GetChild(part)) object->SetPosition(point);
    if (Object* marker = pane.GetChild("touch")) {
        // What it shows stays on the screen: the arrow is narrower than the place that takes taps.
        auto* bubble = dynamic_cast<Component*>(marker);
        Object* arrow = bubble ? bubble->GetChild("arrow") : nullptr;
        Vec2 beside{arrow ? (marker->Width() - arrow->Width()) / 2 : 0, 0}, at = marker->TopLeft();
        Vec2 first = pane.RootToLocal(Vec2{edge, edge}) - beside;
        Vec2 last = pane.RootToLocal(Stage::Root()->Size() - Vec2{edge, edge}) - marker->Size() + beside;
        marker->SetTopLeft(std::clamp(at.x, first.x, std::max(first.x, last.x)), std::clamp(at.y, first.y, std::max(first.y, last.y)));
    }
    Vec2 more{std::max(0.f, least - thing.width) / 2, std::max(0.f, least - thing.height) / 2};
    Rect lit{std::floor(thing.x - more.x), std::floor(thing.y - more.y), std::ceil(thing.width + 2 * more.x),
             std::ceil(thing.height + 2 * more.y)};
    // All of its frame shows, at the screen's edges too.
    Vec2 first = pane.RootToLocal(Vec2{frame, frame}), last = pane.RootToLocal(Stage::Root()->Size() - Vec2{frame, frame});
    lit.x = std::clamp(lit.x, first.x, std::max(first.x, last.x - lit.width));
    lit.y = std::clamp(lit.y, first.y, std::max(first.y, last.y - lit.height));
    Light(lit);
    OnPlaced(lit);
}

/// A picture with a hole, and four plain sides around it.
void GuideOverlay::Light(const Rect& lit) {
    Ref<Component> shade = ContentPane()->Find<Component>("shade");
    if (!shade) return;
    auto put = [&](const char* part, float left, float top, float right, float bottom) {
        Ref<Object> side = shade->Get(part);
        side->SetTopLeft(left, top);
        side->SetSize(std::max(0.f, right - left), std::max(0.f, bottom - top));
    };
    float left = lit.x - rim, top = lit.y - rim, right = lit.Right() + rim, bottom = lit.Bottom() + rim;
    put("hole", left, top, right, bottom);
    put("above", -far, -far, far * 2, top);
    put("below", -far, bottom, far * 2, far * 2);
    put("before", -far, top, left, bottom);
    put("behind", right, top, far * 2, bottom);
}

SCRIPT_VALUE(GuideTarget, targetWin, targetChild, effect)
SCRIPT_ARGS(GuideDialogWindowArgs, dialogId, end, target)
SCRIPT_ARGS(GuideBubbleWindowArgs, target, tipType, hero, content, touched, tipPos)
SCRIPT_ARGS(ForceGuildMainCitySysWIndowArgs, target, touched)
SCRIPT_ARGS(ForceGuildWIndowArgs, target, goWin)

}  // namespace Orvane
