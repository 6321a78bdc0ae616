/*
 * Keeps a battle unit's record, home place, draw layer and scale, and hands poses, blows, marks
 * and effects to its parts. OnCreated makes the child objects and the panel of the bar, InitAvatar
 * ties the unit to a field and saves where it stands as its home, and OnDestory cuts that tie
 * again. Movement leaves the saved home untouched, so MoveBack and MoveTweenBack can return to it.
 * A null field means that the unit is out of the battle, and methods that need the field test for
 * it.
 */
#include "battle/field/avatar.h"

#include "assets/resource_loader.h"
#include "battle/field/avatar_bar.h"
#include "battle/field/battle_field.h"
#include "battle/field/unit_display.h"
#include "data/hero/fashion_tables.h"
#include "data/hero/hero_tables.h"
#include "engine/script/class.h"
#include "platform/director.h"
#include "platform/log.h"
#include "protocol/battle_unit.pb.h"
#include "protocol/shared.pb.h"
#include "toolkit/package.h"
#include "toolkit/ui_panel.h"

namespace Orvane {
namespace {

constexpr int shadowOrder = -200;
constexpr int inFront = 200;  ///< what sequences add to a layer that they ask for

}  // namespace

// Starts with an empty record, so that the getters have something to read before the first message
// comes.
Avatar::Avatar() : battleHeroInfo(std::make_unique<GameBattleMsg::BattleHeroInfo>()) {}
Avatar::~Avatar() = default;

// A child that the template already has is used where it is; the index places a newly made one.
SceneObject* Avatar::Child(const char* name, int index) {
    if (SceneObject* found = Owner().Find(name)) return found;
    Ref<SceneObject> made = SceneObject::Create(name, &Owner());
    made->SetSiblingIndex(index);
    return made.Get();
}

void Avatar::OnCreated() {
    bindObj = Child("Target", 1);
    SceneObject* bar = Child("AvatarBar", 2);
    effectObj = Child("Effect", 3);
    // Without the package nobody watches.
    if (!Package::Has("BattleUI")) return;
    bar->SetPosition({0, AvatarBar::aboveFeet, 0});
    avatarBar = bar->Add<UIPanel>();
    avatarBar->Show("BattleUI", "AvatarBar");
}

// The bar's controller comes last because its constructor reads the saved layer and asks look for
// the target mark. realPos and tableData have to be set before this call too, as the bar is
// arranged by them.
void Avatar::InitAvatar(BattleField& battleField, int fashionId) {
    field = &battleField;
    avatarFashionID = fashionId;
    look.MakeMarks();
    SavePosLayer();
    if (avatarBar && avatarBar->UI()) avatarBarContr = std::make_unique<AvatarBar>(*this, *avatarBar);
}

void Avatar::LoadAnimation() {
    if (!skeletonAnimation || !tableData) return;
    auto sortOf = [](int fashion) -> std::optional<int> {
        const HeroFashionMainTableData* row = Tables::Get<HeroFashionDataSet>().HeroFashionMainList.Find(fashion);
        return row ? std::optional(row->fashionSort) : std::nullopt;
    };
    // The unit's own fashion is tried first, then the one its hero row names, and at last 0. A
    // summoned unit without either row keeps the figure data that it already has.
    auto form = sortOf(avatarFashionID);
    if (!form) form = sortOf(tableData->fashionId);
    if (!form && pos.IsSummoned() && skeletonAnimation->GetData()) return;  // it looks as its template says
    Ref<FigureData> data = ResourceLoader::GetBattleSpine(tableData->animID, form.value_or(0));
    if (!data) LogSystem::Error("spine {0} fashion {1} is null", tableData->animID, avatarFashionID);
    skeletonAnimation->SetData(data);
}

void Avatar::ResetAvatar() {
    if (avatarBarContr) avatarBarContr->SetAvaterBarVisabele(false);
    LoadAnimation();
    states.ChangeAvatarState(StateType::Stand);
}

// A second call returns at once because field is null by then, so OnDestroyed may follow an
// earlier call. Field is cleared last since the parts still use it while they stop.
void Avatar::OnDestory() {
    if (!field) return;
    // Its sequence gives back what it took while there is a field to give it to.
    if (auto* director = Owner().Get<Director>()) director->Stop();
    states.CutOff();
    effects.RomoveAllAvaterEffect();
    // Bullets that end here may still deliver their blows, and blows refresh the bar, so the bar
    // goes after them.
    acts.RemoveAllBullet();
    if (avatarBarContr) avatarBarContr->ClearTip();
    avatarBarContr = nullptr;
    field = nullptr;
}

void Avatar::OnDestroyed() {
    OnDestory();
}

// True tells the caller that the name was known. DivAttack called this way uses the default
// AttackInfo: a flash of 0.2 and the effect Hit_Normal.
bool Avatar::OnCall(std::string_view operation, const std::string&) {
    if (operation == "BindTarget") return HoldTarget(true), true;
    if (operation == "ReleaseTarget") return HoldTarget(false), true;
    if (operation == "DivAttack") return acts.DivAttack({}), true;
    if (operation == "DivAttackFin") return acts.DivAttackFin(), true;
    return false;
}

void Avatar::HoldTarget(bool hold) {
    Avatar* held = target.Get();
    // Acts on a change alone. If a second BindTarget were let through, targetPos would take the
    // place where the target is being held, and releasing it would leave it there.
    if (held && hold != enableBind) {
        if (hold) {
            targetPos = held->Place();
        } else {
            held->Owner().SetWorldPosition(targetPos);
        }
    }
    enableBind = hold;
}

void Avatar::OnUpdate() {
    if (enableBind)
        if (Avatar* held = target.Get()) held->Owner().SetWorldPosition(bindObj->WorldPosition());
    // Whoever rides casts none of his own.
    bool rides = pos.IsLeader() && field && field->IsCarried(*this);
    // The small margin allows for rounding: with ground at 0, a height of 0.005 keeps the shadow
    // and 0.5 hides it.
    if (shadowpublic) shadowpublic->Owner().SetActive(!rides && Place().y <= ground + 0.01f);
}

void Avatar::OnLateUpdate() {
    states.CheckEnd();
}

/// Only the first record says what the unit began with.
void Avatar::SetBattleHeroInfo(const GameBattleMsg::BattleHeroInfo& info) {
    // A copy, as the assignment below overwrites the old record together with its attrinit.
    GameBattleMsg::HeroAttrInit began = battleHeroInfo->attrinit();
    *battleHeroInfo = info;
    if (!info.has_attrinit()) *battleHeroInfo->mutable_attrinit() = std::move(began);
    UpdateAvatarBar(true);
}

int Avatar::GetGuid() const {
    return battleHeroInfo->heroguid();
}

int64_t Avatar::GetTrueUseHeroGuid() const {
    return battleHeroInfo->ownerheroguid();
}

int Avatar::Hp() const {
    return battleHeroInfo->attr().hp();
}

bool Avatar::IsDead() const {
    return !IsWeather() && Hp() < 1;
}

// Either source is enough: the beast in the record or the type in the hero row, which may be
// missing.
bool Avatar::IsGodBeast() const {
    return battleHeroInfo->beastinfo().id() > 0 || (tableData && tableData->heroType == GameMessage::HERO_TYPE_GODBEAST);
}

bool Avatar::IsBoss() const {
    return battleHeroInfo->isboss();
}

bool Avatar::Is(BattleState state) const {
    const auto& codes = battleHeroInfo->herostate();
    return std::ranges::find(codes, static_cast<int>(state)) != codes.end();
}

Vec3 Avatar::BodyCenter() const {
    // With a bodyHeight of 200 and a sizeRate of 1.5 this is 150 above the feet.
    return Place() + Vec3{0, tableData ? static_cast<float>(tableData->bodyHeight) * sizeRate / 2 : 0, 0};
}

// Call it while the unit stands at home: MoveBack and MoveTweenBack return to what is saved here.
void Avatar::SavePosLayer() {
    originalPos = moveTargetPos = Place();
    ground = originalPos.y;
    originalDirection = direction;
    SaveLayer();
}

void Avatar::MoveAssignPos(Vec3 place, int newLayer) {
    StandAt(place);
    ChangeLayer(newLayer);
}

// A running way home is stopped first, or it would go on setting positions after this one. The new
// height also becomes the ground, so a unit put on a raised place keeps its shadow.
void Avatar::StandAt(Vec3 place) {
    if (auto moving = std::exchange(goingHome, nullptr)) moving->Kill();
    ground = place.y;
    Owner().SetWorldPosition(place);
}

void Avatar::ChangeLayer(int newLayer) {
    // A layer of 50 is drawn at 250. The saved layer stays as it was, so MoveBack can restore it.
    if (newLayer != -1) SetAvatarAnimLayer(newLayer + inFront);
}

void Avatar::MoveBack() {
    StandAt(originalPos);
    SetAvatarAnimLayer(layer);
    SetDirection(originalDirection);
}

void Avatar::MoveTweenBack(double time, Ease ease) {
    if (goingHome) goingHome->Kill();
    // Ground is set at the start and not on arrival, so a unit coming down gets its shadow back
    // when it is nearly there.
    ground = originalPos.y;
    goingHome = Tweens::To<Vec3>([this] { return Place(); }, [this](Vec3 place) { Owner().SetWorldPosition(place); }, originalPos,
                                 static_cast<float>(time));
    goingHome->SetEase(ease).For(this);
}

// Releasing the target also puts it back to where it was taken from. States in the list are kept,
// so the dead stay down; one that is not listed, such as Floated, ends in Stand.
void Avatar::ResetStateAndPos() {
    states.CutOff();
    HoldTarget(false);
    MoveBack();
    switch (states.Current()) {
        case StateType::none:
        case StateType::Born:
        case StateType::Stand:
        case StateType::Atked:
        case StateType::Atked_Light:
        case StateType::Fall:
        case StateType::FallEnd:
        case StateType::GetUp:
        case StateType::Swim:
        case StateType::Stiff:
        case StateType::Accumulat_Force:
        case StateType::Dead:
        case StateType::Thanatos: break;
        default: states.ChangeAvatarState(StateType::Stand);
    }
}

void Avatar::SetAvatarAnimLayer(int value) {
    animLayer = value;
    // The shadow gets the same low order whatever the layer, so a unit that steps forward does not
    // lift its shadow over others.
    if (shadowpublic) shadowpublic->SetSortingOrder(shadowOrder);
    if (skeletonAnimation) skeletonAnimation->SetSortingOrder(value);
}

void Avatar::SetDirection(int value) {
    direction = value;
    ApplyScale();
}

void Avatar::SetSizeRate(float value) {
    sizeRate = value;
    ApplyScale();
}

/// Words above a unit that looks to the left are read as usual.
void Avatar::ApplyScale() {
    float facing = direction ? -1.f : 1.f;
    Owner().SetScale({facing * sizeRate, sizeRate, 1});
    // The bar hangs on the unit, so mirroring it a second time cancels the first: facing -1 with
    // size 1.2 gives -1.2 times -1, which is 1.2. Words stay readable but grow with the unit.
    if (avatarBar) avatarBar->Owner().SetScale({facing, 1, 1});
}

void Avatar::UpdateAvatarBar(bool bRoundRefresh) {
    if (avatarBarContr) avatarBarContr->UpdataAvaterBarUi(bRoundRefresh);
}

void Avatar::RefreshSpeedLine(const GameBattleMsg::HeroQueueInfo& info, float time) {
    if (!field) return;
    if (field->display && IsBoss()) return field->display->RefreshSpeedBar(info, time);
    if (!avatarBarContr) return;
    // The bar returns what it showed before this change, which the display needs as the starting
    // value for the player's own god beast.
    double before = avatarBarContr->RefreshSpeedBar(info.timeline(), time);
    if (field->display && IsGodBeast() && battleHeroInfo->owner() == field->rules.player)
        field->display->SetGodBeastProcessBar(before, info.timeline(), time);
}

void Avatar::SetQueueNum(int index) {
    if (avatarBarContr) avatarBarContr->SetActionOrder(index);
}

SCRIPT_ARGS(AvatarArgs, avatar, selectSkill)

}  // namespace Orvane
