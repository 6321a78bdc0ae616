/*
 * Puts a beast's spine figure into the page's holder and tweens that holder between a resting pose
 * and close-ups. Show works out the resting place and scale from the table row and stores them, so
 * that Rest can go back to them after a LookAt.
 */
#include "god_beast/beast_model.h"

#include "assets/resource_loader.h"
#include "data/god_beast/god_beast_tables.h"
#include "data/hero/hero_tables.h"
#include "ui/ui_tool.h"

namespace Orvane {
namespace {

constexpr float sizeAtFirst = 30, size = 37;
constexpr float moveTime = 0.5f, growTime = 1;

}  // namespace

BeastModel::BeastModel(Ref<Component> newPane) : pane(std::move(newPane)), holder(pane->Get<Graph>("Spine")), place(holder->Position()) {}

void BeastModel::Show(const GodBeast& beast) {
    if (shown == beast.GetGUID()) return;
    shown = beast.GetGUID();
    const GodbeastTableData& row = *beast.godBeastMain;
    figure = beast.heroMain->animID;
    mirrored = row.overturn != 0;
    restingPlace = place;
    if (row.drawingOffset.size() == 2)
        restingPlace = place + Vec2{static_cast<float>(row.drawingOffset[0]), static_cast<float>(row.drawingOffset[1])};
    float zoom = row.zoom > 0 ? row.zoom : 1;
    // Mirroring is a negative x scale. With a zoom of 1.2 a mirrored beast rests at (-44.4, 44.4),
    // and it starts from (-30, 30), so it does not flip over while it grows.
    Vec2 side{mirrored ? -1.f : 1.f, 1};
    restingScale = side * (size * zoom);
    holder->SetNativeObject(std::make_shared<MaterialGoWrapper>(UITool::CreateSpine(figure, 0)));
    holder->SetScale(side.x * sizeAtFirst, sizeAtFirst);
    Move(restingPlace, moveTime);
    Grow(restingScale, growTime);
}

void BeastModel::Rest() {
    if (!shown) return;
    Move(restingPlace, moveTime);
    Grow(restingScale, moveTime);
}

void BeastModel::LookAt(const std::string& view, bool move) {
    Ref<ObjectTemplate> closeUp = ResourceLoader::Template("Prefab/" + figure + "_" + view);
    if (!closeUp) return;
    Vec3 at = closeUp->Position(), scale = closeUp->Scale();
    if (move) Move({at.x, at.y}, moveTime);
    Grow({mirrored ? -scale.x : scale.x, scale.y}, moveTime);
}

void BeastModel::Move(Vec2 to, float seconds) {
    // The former tween has to go first, or two of them would write the holder's position at once.
    if (moving) moving->Kill();
    moving = holder->TweenMove(to, seconds);
}

void BeastModel::Grow(Vec2 to, float seconds) {
    if (growing) growing->Kill();
    growing = holder->TweenScale(to, seconds);
}

}  // namespace Orvane
