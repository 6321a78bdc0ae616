/*
 * Fills the scene behind the units from a table row and keeps it moving, tinted and masked. Init
 * empties the old scene, then turns each sprite and prefab of the row into a LayerTiler below one
 * of the fixed layers, and the tiler makes copies through the function it is given. Every late
 * update shifts the layers by the camera's distance from its default place. Tints pass through
 * ApplyTint, which remembers each drawable's first colour. Two small behaviours listen for events:
 * one fades the black masks, the other plays sequences on scene objects. RegisterBackgroundKinds
 * has to run before templates that name them are copied.
 */
#include "battle/field/background_manager.h"

#include <algorithm>

#include "assets/resource_loader.h"
#include "battle/field/camera_z.h"
#include "battle/field/field_events.h"
#include "battle/field/field_kinds.h"
#include "battle/field/layer_tiler.h"
#include "data/level/background_table.h"
#include "engine/game_engine.h"
#include "platform/animation_player.h"
#include "platform/camera.h"
#include "platform/director.h"
#include "platform/field_reader.h"
#include "platform/log.h"
#include "platform/particles.h"
#include "platform/sprite.h"

namespace Orvane {
namespace {

// Ids from this one upwards get the wider camera bounds in Init.
constexpr int firstPvpScene = 900001;
constexpr float pvpSceneCameraOffset = 150;  ///< more room for the camera, to both sides

// A list with fewer than three numbers counts as not given. Scales pass ones as the substitute,
// since zeros would make the object vanish.
Vec3 Point(const std::vector<float>& numbers, Vec3 otherwise = {}) {
    return numbers.size() < 3 ? otherwise : Vec3{numbers[0], numbers[1], numbers[2]};
}

Ref<SceneObject> CopyOfSprite(SceneObject& parent, const SceneSprite& item, const SpriteData& cut) {
    Ref<SceneObject> tile = SceneObject::Create(item.spriteName, &parent);
    auto* sprite = tile->Add<Sprite>();
    // At least 1, as in Place, so that the tile's drawn size and the tiler's width agree and
    // nothing is divided by zero.
    sprite->pixelsPerUnit = static_cast<float>(std::max(cut.pixelsPerUnit, 1));
    sprite->shear = {cut.shearX, cut.shearY};
    sprite->SetTexture(ResourceLoader::GetBackgrounTexture(item.atlasName));
    if (cut.rect.size() == 4) sprite->SetSource({cut.rect[0], cut.rect[1], cut.rect[2], cut.rect[3]});
    if (cut.pivot.size() == 2) sprite->SetPivot({cut.pivot[0], cut.pivot[1]});
    sprite->SetSortingOrder(item.orderInLayer);
    return tile;
}

Ref<SceneObject> CopyOfPrefab(SceneObject& parent, const ScenePrefab& item) {
    auto from = ResourceLoader::GetSceneEffect(item.prefabName);
    Ref<SceneObject> made = from ? from->Copy(&parent) : nullptr;
    // An ObjLayer of 0 keeps the orders of the prefab itself; any other number puts all its
    // drawables on that one order.
    if (made && item.ObjLayer != 0)
        for (Drawable* drawable : made->GetAll<Drawable>()) drawable->SetSortingOrder(item.ObjLayer);
    return made;
}

template <class Item>
LayerTiler& MakeTiler(SceneObject& layer, const Item& item, const std::string& name) {
    // The new object is a child of the layer, so CleanBackGround finds and destroys it along with
    // its tiler.
    Ref<SceneObject> object = SceneObject::Create(name, &layer);
    object->SetPosition(Point(item.position));
    object->SetRotation(Point(item.rotation));
    object->SetScale(Point(item.scale, {1, 1, 1}));
    return *object->Add<LayerTiler>();
}

void Place(SceneObject& layer, const SceneSprite& item) {
    const SpriteData* cut = Tables::Get<TextureAtlasData>().GetSprite(item.atlasName, item.spriteName);
    // Without a full rectangle there is no width to tile by, so the sprite is left out.
    if (!cut || cut->rect.size() != 4) return;
    // Width in scene units: a cut of 1280 pixels at 100 per unit is 12.8 wide.
    float unit = static_cast<float>(std::max(cut->pixelsPerUnit, 1)), width = cut->rect[2] / unit;
    // The pivot decides where the left edge lies: at 0.5 a tile of 12.8 begins at -6.4. A missing
    // pivot counts as the middle.
    float pivot = cut->pivot.empty() ? 0.5f : cut->pivot[0];
    // The function refers to the item and its cut instead of copying them, so both table rows have
    // to outlive the tiler.
    MakeTiler(layer, item, item.spriteName)
        .Load({item.loop, width, static_cast<float>(item.loopSpacing), -pivot * width, item.startLoopX, item.endLoopX,
               [&item, cut](SceneObject& parent) { return CopyOfSprite(parent, item, *cut); }});
}

void Place(SceneObject& layer, const ScenePrefab& item) {
    // A prefab has no cut to measure, so its width comes from the table and its origin is taken as
    // the middle: a width of 10 begins at -5. The item is held by reference here as well.
    auto width = static_cast<float>(item.objectWidth);
    MakeTiler(layer, item, item.prefabName)
        .Load({item.loop, width, static_cast<float>(item.loopSpacing), -width / 2, item.startLoopX, item.endLoopX,
               [&item](SceneObject& parent) { return CopyOfPrefab(parent, item); }});
}

/// Two masks before the scene, which skills draw and take away.
class SceneEffect final : public Behaviour {
public:
    // Filled by name from the template's text below, so the names there and here have to match.
    Ref<AnimationPlayer> BlackMask01, BlackMask02;
    FIELDS(BlackMask01, BlackMask02)

    void OnEnabled() override {
        events.On(MessageDefine::ShowSceneEffect, this, &SceneEffect::ShowSceneEffect, "SceneEffect.ShowSceneEffect");
    }
    void OnDisabled() override { events.Clear(); }

private:
    // The event's name holds the mask and the state together: "BlackMask01_Show" plays "Show" on
    // the first mask. Names for other effects match neither prefix and pass by.
    void ShowSceneEffect(EventArgs* args) {
        auto* effect = As<ShowSceneEffectArg>(args);
        if (!effect) return;
        for (const auto& [name, mask] : {std::pair("BlackMask01_", BlackMask01), std::pair("BlackMask02_", BlackMask02)}) {
            if (!mask || !effect->effectName.starts_with(name)) continue;
            std::string state = effect->effectName.substr(std::string_view(name).size());
            // Tested before the mask is activated, so an unknown state doesn't leave a mask
            // switched on.
            if (state != "Show" && state != "Hide") continue;
            // The masks start inactive in the template and have to be on before they can play.
            mask->Owner().SetActive(true);
            mask->Play(state);
        }
    }
    EventScope events;
};

/// One dims the scene behind the units, the other takes it away.
constexpr const char* blackMasks = R"({
    "does": [{"kind": "SceneEffect", "BlackMask01": "BlackMask01", "BlackMask02": "BlackMask02"}],
    "children": [
        {"name": "BlackMask01", "active": false, "at": [640, 360, 0], "scale": [500, 300, 1], "children": [{"name": "mask", "does": [{"kind": "Sprite", "sortingOrder": -1390}]}],
         "does": [{"kind": "AnimationPlayer", "states": {"Show": {"moves": {"mask": {"alpha": [[0, 0], [0.25, 0.7]]}}}, "Hide": {"moves": {"mask": {"alpha": [[0, 0.7], [0.25, 0]]}}}}}]},
        {"name": "BlackMask02", "active": false, "at": [640, 360, 0], "scale": [500, 300, 1], "children": [{"name": "mask", "does": [{"kind": "Sprite", "sortingOrder": -1389}]}],
         "does": [{"kind": "AnimationPlayer", "states": {"Show": {"moves": {"mask": {"alpha": [[0, 0], [0.25, 1]]}}}, "Hide": {"moves": {"mask": {"alpha": [[0, 1], [0.25, 0]]}}}}}]}
    ]
})";

Ref<SceneObject> MakeMasks(SceneObject& parent) {
    constexpr int side = 8;
    Ref<Texture> black = Texture::Blank(side, side);
    // Opaque black: the alpha byte is full and the colours are zero. How much it darkens is up to
    // the alpha that the animations set, 0.7 for the first mask and 1 for the second.
    std::fill_n(black->Pixels(), side * side, 0xff000000u);
    // The text names the kind "SceneEffect", which has to be registered by then.
    Ref<ObjectTemplate> from = ObjectTemplate::FromText("the scene's masks", blackMasks);
    Ref<SceneObject> made = from ? from->Copy(&parent) : nullptr;
    if (!made) return nullptr;
    // The template's sprites come without a texture; both get the same one here.
    for (const char* mask : {"BlackMask01/mask", "BlackMask02/mask"})
        if (SceneObject* object = made->Find(mask)) object->Get<Sprite>()->SetTexture(black);
    return made;
}

/// Something in the scene that plays a sequence when a skill says so.
class SceneObjectEvent final : public Behaviour {
public:
    std::vector<int> events;  ///< numbers of MessageDefine
    FIELDS(events)

    void OnEnabled() override {
        // The numbers come from content and are cast to messages as they are. One object may
        // listen to several.
        for (int event : events) scope.On(static_cast<MessageDefine>(event), this, &SceneObjectEvent::MessageEvents);
    }
    void OnDisabled() override { scope.Clear(); }

private:
    void MessageEvents(EventArgs* args) {
        auto* director = Owner().Get<Director>();
        auto* event = As<SceneObjectEventArg>(args);
        if (!director) return LogSystem::Error("This obj need PlayableDirector component!");
        if (!event) return;
        // The event brings the name and the folder is fixed: "door" loads
        // "Effect/SceneEffect/TimeLine/door". The last sequence is replaced even if it still
        // plays.
        director->SetSequence(ResourceLoader::TimeLine("Effect/SceneEffect/TimeLine/" + event->timeLineName));
        director->Play();
    }
    EventScope scope;
};

}  // namespace

BackGroundManager* BackGroundManager::Instance() {
    // A weak reference, so that the manager is made anew if its object has been destroyed.
    static WeakRef<BackGroundManager> made;
    if (BackGroundManager* known = made.Get()) return known;
    Ref<SceneObject> object = SceneObject::Create("BackGround");
    object->survivesSceneChange = true;
    made = object->Add<BackGroundManager>();
    return made.Get();
}

void BackGroundManager::OnCreated() {
    // The layers are made once and stay; Init and CleanBackGround only change what hangs below
    // them.
    for (size_t i = 0; i < layerCount; ++i) BackGroundLayer[i] = SceneObject::Create("Layer" + std::to_string(i), &Owner());
    if (GameEngine::LowMemory()) showProEffect = false;
}

void BackGroundManager::Init(const BackGroundData& data) {
    // Comes first, because it also resets the id, the speeds and the camera's bounds that are set
    // below.
    CleanBackGround();
    backGroundID = data.backGroundID;
    masks = MakeMasks(Owner());
    moveSpeed = data.backGoroundMoveSpeed;
    leftCenter = Point(data.leftCenter);
    rightCenter = Point(data.rightCenter);
    midCenter = Point(data.midCenter);
    if (Camera* camera = Camera::Main()) {
        camera->orthographicSize = static_cast<float>(data.orthographicSize);
        float more = backGroundID >= firstPvpScene ? pvpSceneCameraOffset : 0;
        // The extra room goes to both sides, so the width grows twice: a PvP scene of 1920 runs
        // from -150 over 2220. Without a size the bounds stay empty, as the cleaning left them.
        if (data.sceneSize.size() == 2) camera->bounds = Rect{-more, 0, data.sceneSize[0] + 2 * more, data.sceneSize[1]};
    }
    // Layers in the data beyond layerCount are ignored.
    for (size_t i = 0; i < std::min(data.layer.size(), layerCount); ++i) {
        for (const SceneSprite& item : data.layer[i].sceneSprite) Place(*BackGroundLayer[i], item);
        for (const ScenePrefab& item : data.layer[i].scenePrefab)
            if (showProEffect || !item.isProEffect) Place(*BackGroundLayer[i], item);
    }
}

void BackGroundManager::CleanBackGround() {
    // A running tint would go on colouring the next scene.
    if (tinting) tinting->Kill();
    tint = usualTint = {};
    // The remembered colours belong to drawables that are destroyed below.
    parts.clear();
    if (auto old = std::exchange(masks, nullptr)) old->DestroyNow();
    for (const auto& layer : BackGroundLayer) {
        // ShowOrHideBackGround may have hidden the layers, and a new scene has to start visible.
        layer->SetActive(true);
        // Destroyed at once, since Init puts new items below the same layers right away. The loop
        // needs a copy, as destroying changes the list of children.
        for (const auto& item : std::vector(layer->Children())) item->DestroyNow();
    }
    if (Camera* camera = Camera::Main()) camera->bounds.reset();
    moveSpeed.clear();
    leftCenter = rightCenter = midCenter = {};
    backGroundID = 0;
}

void BackGroundManager::OnLateUpdate() {
    const Camera* camera = Camera::Main();
    if (!camera) return;
    Vec3 away = camera->Owner().WorldPosition() - CameraZ::defaultPos;
    // A speed of 0 leaves a layer fixed in the world and 1 carries it along with the camera; at
    // 0.5 a camera 100 away moves it by 50. Layers without a speed aren't touched, and depth is
    // kept.
    for (size_t i = 0; i < std::min(moveSpeed.size(), layerCount); ++i)
        BackGroundLayer[i]->SetWorldPosition({away.x * moveSpeed[i], away.y * moveSpeed[i], BackGroundLayer[i]->WorldPosition().z});
}

void BackGroundManager::Tint(Color color, float seconds) {
    if (tinting) tinting->Kill();
    // Starts from the present tint, so a new fade that interrupts another goes on without a jump.
    tinting = Tweens::To<Color>([this] { return tint; }, [this](Color now) { ApplyTint(now); }, color, seconds);
    tinting->For(this);
}

void BackGroundManager::ApplyTint(Color color) {
    tint = color;
    // Copies may have come since the last time; each remembers the colours that it came with.
    for (Drawable* drawable : Owner().GetAll<Drawable>()) {
        auto known = std::ranges::find_if(parts, [&](const Part& part) { return part.drawable.Get() == drawable; });
        // Somebody new is remembered with the colour it has now, before the first tint touches it.
        if (known == parts.end()) known = parts.insert(parts.end(), {drawable, drawable->Tint()});
        // Always worked out from the remembered colour, so that the steps of a fade don't
        // multiply: 0.8 under a tint of 0.5 is 0.4, however often it is applied.
        Color now = known->own * color;
        // The alpha is taken as it stands, because animations such as those of the masks change it
        // meanwhile.
        now.a = drawable->Tint().a;
        drawable->SetTint(now);
    }
}

void BackGroundManager::ShowOrHideBackGround(bool isShow) {
    // The masks aren't below a layer and keep their state.
    for (const auto& layer : BackGroundLayer) layer->SetActive(isShow);
}

void RegisterBackgroundKinds() {
    // These names are what templates write as "kind"; blackMasks uses the first.
    Behaviour::Register<SceneEffect>("SceneEffect");
    Behaviour::Register<SceneObjectEvent>("SceneObjectEvent");
}

}  // namespace Orvane
