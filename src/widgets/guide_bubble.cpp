/*
 * Places a speech bubble beside the thing that a guide points at, and goes on when the player
 * taps. SetData stores the arguments and starts the search through PointAt; once the place is
 * known, GuideOverlay calls OnPlaced, which lays out the words.
 */
#include "widgets/guide_bubble.h"

#include <algorithm>

#include "data/localized_data_tool.h"
#include "toolkit/stage.h"
#include "ui/ui_tool.h"

namespace Orvane {

void GuideBubble::OnInit() {
    AddPackage("UIRes/HeroIcon");
    Build("UIRes/GuideWindow", "BubbleWindow");
    for (const char* part : {"touch", "lit", "words"}) OnTap(part, &GuideBubble::OnTouch, "OnTouch");
}

GuideOverlay::Find GuideBubble::FindThing(const GuideBubbleWindowArgs& args) const {
    return FindIn(args.target);
}

void GuideBubble::SetData(EventArgs* args) {
    auto* given = As<GuideBubbleWindowArgs>(args);
    if (!given) return;
    target = given->target;
    touched = given->touched;
    tipType = given->tipType;
    auto words = Get<Component>("words");
    words->Get("icon")->SetIcon(UITool::GetHeroIcon(given->hero));
    words->Get("des")->SetText(LocalizedDataTool::GetString(given->content));
    words->SetVisible(false);  // until the place is known
    // Comes last because PointAt updates at once and may reach OnPlaced, which reads tipType and
    // shows the words.
    PointAt(FindThing(*given), given->target.effect);
}

/// The words stand above or below the place, and always on the screen.
void GuideBubble::OnPlaced(const Rect& lit) {
    constexpr float edge = 16, gap = 26;
    const Component& pane = *ContentPane();
    Ref<Component> words = Get<Component>("words");
    Vec2 first = pane.RootToLocal(Vec2{edge, edge}), last = pane.RootToLocal(Stage::Root()->Size() - Vec2{edge, edge}) - words->Size();
    float above = lit.y - gap - words->Height(), below = lit.Bottom() + gap;
    // The preferred side gives way only if it doesn't fit and the other does. With tipType 0,
    // lit.y 100 and words 120 high, above is -46, so they go below if there is room.
    bool isAbove = tipType == 0 ? above >= first.y || below > last.y : below > last.y && above >= first.y;
    float x = lit.x + (lit.width - words->Width()) / 2, y = isAbove ? above : below;
    words->SetTopLeft(std::clamp(x, first.x, std::max(first.x, last.x)), std::clamp(y, first.y, std::max(first.y, last.y)));
    Get<Component>("touch")->GetController("type")->SetIndex(isAbove ? 0 : 1);
    Ref<Object> place = Get("lit");
    place->SetTopLeft(lit.x, lit.y);
    place->SetSize(lit.width, lit.height);
    words->SetVisible(true);
}

void GuideBubble::OnTouch() {
    // Emptied first, so a second tap can't run it again.
    auto next = std::exchange(touched, nullptr);
    CloseSelf();
    if (next) next();
}

}  // namespace Orvane
