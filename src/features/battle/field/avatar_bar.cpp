/*
 * Draws what hangs over a unit (health, turn progress, place in the queue, buffs, floating words
 * and numbers) and takes the taps on it. Values come from the unit's record: UpdataAvaterBarUi
 * copies them into the layout, and ShowParts decides which parts are seen. For a boss, health and
 * queue go to the field's display instead. A tap is first given to the unit that is meant by
 * Meant, then SelectAvatar talks, picks a target or sets the focus. Floating texts call back into
 * this object, so ClearTip has to run before it is destroyed.
 */
#include "battle/field/avatar_bar.h"

#include <algorithm>
#include <random>
#include <tuple>

#include "assets/resource_loader.h"
#include "battle/field/avatar.h"
#include "battle/field/battle_field.h"
#include "battle/field/unit_display.h"
#include "data/common_args.h"
#include "data/constant_table.h"
#include "data/hero/hero_tables.h"
#include "data/localized_data_tool.h"
#include "data/skill/buff_table.h"
#include "platform/brush.h"
#include "platform/camera.h"
#include "platform/clock.h"
#include "platform/log.h"
#include "protocol/battle.pb.h"
#include "protocol/battle_event.pb.h"
#include "toolkit/graph.h"
#include "toolkit/list.h"
#include "toolkit/long_press.h"
#include "toolkit/material_go_wrapper.h"
#include "toolkit/package.h"
#include "toolkit/progress_bar.h"
#include "toolkit/stage.h"
#include "toolkit/transition.h"
#include "toolkit/ui_panel.h"
#include "ui/ui_manager.h"

namespace Orvane {
namespace {

using GameBattleMsg::SkillEvent_Damage;

constexpr const char* package = "BattleUI";
// The first three sort texts within one bar: numbers lie over skill names, and words about buffs
// over numbers. The last sorts a whole panel among the others.
constexpr int nameOrder = 2000, numberOrder = 3000, buffOrder = 4000, godBeastOrder = -600;
constexpr int overMarks = 10;  ///< what a unit's bar says can be read before the arrow at whom one may strike
constexpr float tipHeight = 33, numberHeight = 40;
constexpr float hpSeconds = 0.5f, leastShown = 0.03f;
constexpr float pressSeconds = 1;

// Identifies the buff behind an icon. A unit may have one id several times, so the guid is
// compared as well.
struct BuffKey {
    int id, guid;
    bool operator==(const BuffKey&) const = default;
};

// Null if the package gives nothing that is a Component; the callers check for it.
Ref<Component> Make(const std::string& component) {
    return dynamic_cast<Component*>(Package::CreateObject(package, component).Get());
}

/// Numbers of one frame get the same place, so that they stand above each other.
Vec2 PlaceOfNumber() {
    std::minstd_rand chance(static_cast<unsigned>(Clock::Frame()) * 2654435761u + 1);
    chance.discard(3);
    // x runs from -30 to 29 and y from -41 to -2, measured from the floating place.
    float x = static_cast<float>(chance() % 60) - 30, y = static_cast<float>(chance() % 40) - 41;
    return {x, y};
}

/// What belongs to those at the screen's edge stands a little further in.
void KeepOnScreen(Object& text) {
    constexpr float half = 70;
    const Component* root = Stage::Root();
    if (!root || !text.Parent()) return;
    Affine place = text.Parent()->ToRootTransform();
    // The text needs its parent by now, so call this after AddChild. The shift is found in root
    // units and divided by the parent's scale: at 30 with a limit of 70 and a scale of 0.5, x
    // grows by 80. The inner max keeps the upper bound from falling below the lower one on a
    // narrow root, which clamp does not allow.
    float at = (place * text.Position()).x, wanted = std::clamp(at, half, std::max(half, root->Width() - half));
    if (place.a != 0) text.SetX(text.X() + (wanted - at) / place.a);
}

/// Something of the picture is drawn where a finger touches the scene.
bool Covers(Drawable& picture, Vec2 inScene) {
    // Paints the picture into a square of 12 by 12 with the touched point moved to its middle, and
    // looks for a pixel whose top byte is over 40. So a near miss counts, while a faint edge does
    // not. Every call paints, so cheaper tests belong before it.
    constexpr int finger = 12;
    constexpr uint32_t faint = 40;
    Vec2 point = picture.Owner().ToWorld().Inverse() * inScene;
    Canvas around;
    around.SetSize(finger, finger);
    picture.Draw(around, {Affine::Move(finger / 2.f - point.x, finger / 2.f - point.y)});
    Ref<Texture> touched = Texture::Blank(finger, finger);
    Paint(around, *touched);
    return std::any_of(touched->Pixels(), touched->Pixels() + finger * finger, [](uint32_t pixel) { return pixel >> 24 > faint; });
}

}  // namespace

/// Takes taps wherever the unit is drawn, on its bar and on the arrow over it: a layout only knows bodies of common sizes.
class UnitShape final : public Object {
public:
    // The unit is held weakly, since this object may outlive it; the tests below then find no
    // figure and no arrow.
    UnitShape(Avatar& avatar, Ref<Object> bar) : avatar(&avatar), bar(std::move(bar)) {}
    Object* HitTest(Vec2 point) override {
        constexpr float around = 10;
        Vec2 from = bar->Position(), size = bar->Size();
        // A bar of 100 by 10 at scale 1.5 takes taps in 170 by 35, ten more on every side. It
        // counts while it is visible.
        Rect area{from.x - around, from.y - around, size.x * bar->Scale().x + 2 * around, size.y * bar->Scale().y + 2 * around};
        return IsDrawnAt(point) || HasArrowAt(point) || (bar->Visible() && area.Contains(point)) ? this : nullptr;
    }
    bool IsDrawnAt(Vec2 point) const {
        const Avatar* unit = avatar.Get();
        Figure* figure = unit ? unit->skeletonAnimation.Get() : nullptr;
        return figure && unit->BarPanel() && Covers(*figure, InScene(*unit, point));
    }
    /// The arrow over a target is drawn there.
    bool HasArrowAt(Vec2 point) const {
        const Avatar* unit = avatar.Get();
        if (!unit || !unit->BarPanel() || !unit->look.IsMarkedAsTarget()) return false;
        const SceneObject* arrow = unit->look.TargetMark()->Find("arrow");
        auto* picture = arrow ? arrow->Get<Drawable>() : nullptr;
        return picture && Covers(*picture, InScene(*unit, point));
    }

private:
    // Height grows downwards in the layout and upwards in the scene, hence the minus.
    static Vec2 InScene(const Avatar& unit, Vec2 point) { return unit.BarPanel()->Owner().ToWorld() * Vec2{point.x, -point.y}; }

    WeakRef<Avatar> avatar;
    Ref<Object> bar;
};

AvatarBar::AvatarBar(Avatar& avatar, UIPanel& panel) : avatar(avatar), panel(panel), avatarUI(panel.UI()) {
    shape = new UnitShape(avatar, avatarUI->Get("HpBar"));
    avatarUI->AddChildAt(shape, 0);
    for (const Ref<Object>& body : {avatarUI->Find<Object>("Body"), avatarUI->Find<Object>("Bodygod"), Ref<Object>(shape)})
        if (body) BindBody(body);
    buffList = avatarUI->Get<List>("buffList/buffList");
    buffList->RemoveChildrenToPool();
    HpBar = avatarUI->Get<ProgressBar>("HpBar");
    speedBar = avatarUI->Get<ProgressBar>("herobar");
    // Arrange may replace speedBar by the god beast's, so its visibility, maximum and value are
    // set after it. Set earlier, they would go to the bar that is no longer used.
    Arrange();
    ShowParts();
    speedBar->SetMax(ConstantDataTool::GetIntVal("battle_speed_length"));
    speedBar->SetValue(avatar.BattleHeroInfo().timeline());
}

AvatarBar::~AvatarBar() = default;

// A click and a right click go to the unit that Meant finds, which may be a neighbour drawn over
// this one. A long press opens the details of this unit itself.
void AvatarBar::BindBody(const Ref<Object>& body) {
    body->OnClick([this](EventContext& context) { OnTap(context); });
    body->On(UIEvent::RightClick).Add(EventCallback([this](EventContext& context) {
        if (inspect && avatar.field) inspect(Meant(context.position).avatar);
    }));
    presses.push_back(std::make_unique<LongPress>(*body, pressSeconds, 0, [this] { OnTouchBegin(); }));
}

/// Around the unit's own head, and above all units but below what flies.
void AvatarBar::Arrange() {
    if (auto side = HpBar->FindController("side")) side->SetPage(avatar.realPos.OnRight() ? "right" : "left");
    // Whole-number division brings layers down to panel orders: a layer of 500 gives 3 for a
    // leader and 60 for the others. It reads the saved layer, which must be set before the bar is
    // made.
    panel.SetSortingOrder(avatar.realPos.IsLeader() ? avatar.layer / 100 - 2 : avatar.layer / 10 + overMarks);
    const HeroMainTableData* row = avatar.tableData;
    if (!row) return;
    auto aside = static_cast<float>(avatar.realPos.OnRight() ? -row->HPbarOffsetX : row->HPbarOffsetX);
    Ref<Object> name = avatarUI->Get("heroName");
    // Parts are moved from where they are, not to a fixed place, so a second run on the same
    // layout would shift them twice.
    for (const char* part : {"HpBar", "HpDeductionBar", "dajiBar", "herobar", "godbar", "cmptOrder", "actionOrderGround"})
        if (Object* object = avatarUI->GetChild(part))
            object->SetPosition(object->X() + aside, object->Y() - static_cast<float>(row->HPbarOffsetY));
    // The panel hangs aboveFeet over the feet and its y grows downwards, so this puts the name at
    // head height. Were aboveFeet 100, a body of 250 would give -150.
    name->SetPosition(name->X() + aside, aboveFeet - static_cast<float>(row->bodyHeight));
    // As large for those far away as for those in front.
    constexpr float readable = 1.1f;
    // The factor with z makes up for distance, and the division for the unit's own scale, which
    // the panel inherits. At a quarter of the standard distance and a size of 1.25 both cancel out
    // and 1.1 remains.
    float size = readable * (1 + avatar.Owner().WorldPosition().z / Camera::standardDistance) / avatar.SizeRate();
    name->SetScale(size, size);
    Ref<Object> buffs = avatarUI->Get("buffList");
    buffs->SetScale(size, size);
    if (avatar.realPos.IsLeader()) {
        // Beside his bar: above his head are the controls and a boss's portrait.
        buffs->SetPosition(HpBar->Position() + Vec2{HpBar->Width() + 6, 0});
        buffList->SetY(HpBar->Height() - 5);
    } else {
        buffs->SetPosition(HpBar->Position() + Vec2{0, -70});
        // Finds the top edge of the name and turns it into the scaled space of the buffs. With the
        // name at -150, pivot 0.5, height 40, size 1 and the buffs at -100, the list goes to -70.
        buffList->SetY((name->Y() - name->Pivot().y * name->Height() * size - buffs->Y()) / size);  // above the name
    }
    // Has to come last: it places its parts by the position that HpBar has been given above.
    if (avatar.pos.IsGodBeast() || row->hugeunit == 1) ArrangeGodBeast(row->hugeunit == 1);
}

void AvatarBar::ArrangeGodBeast(bool huge) {
    avatarUI->GetController("switchgod")->SetPage("switchgod");
    avatarUI->GetController("SwitchSpeedBar")->SetPage("godbar");
    avatarUI->GetController("godBeast")->SetPage(avatar.realPos.OnRight() ? "right" : "left");
    panel.SetSortingOrder(godBeastOrder);
    // From here on every change of turn progress goes to this bar.
    speedBar = avatarUI->Get<ProgressBar>("godbar");
    speedBar->SetPosition(HpBar->Position() + Vec2{3, 15});
    for (const char* part : {"actionOrderGround", "cmptOrder"}) avatarUI->Get(part)->SetPosition(HpBar->Position() + Vec2{-46, 3});
    constexpr float larger = 1.5f;
    for (Object* bar : {static_cast<Object*>(HpBar.Get()), static_cast<Object*>(speedBar.Get()), avatarUI->GetChild("HpDeductionBar")}) {
        if (!bar) continue;
        // With the pivot at the middle of the upper edge, the bars grow to both sides and
        // downwards, and their top stays in line.
        bar->SetPivot(0.5f, 0);
        bar->SetScale(bar->Scale().x * larger, bar->Scale().y * larger);
    }
    if (SceneObject* mark = avatar.look.TargetMark()) {
        // The row is there, as Arrange has returned without one. A body of 300 puts the mark at
        // -120, 230 if pointoffsety is 0; with offsets of 10 and 20 it stands at -130, 130.
        const HeroMainTableData& row = *avatar.tableData;
        auto half = static_cast<float>(row.bodyHeight / 2);
        mark->SetPosition(row.pointoffsety == 0
                              ? Vec3{-120, half + 80, 0}
                              : Vec3{static_cast<float>(-120 - row.pointoffsetx), half - static_cast<float>(row.pointoffsety), 0});
    }
    // Beside the bar, too: above it are the leader's.
    if (!huge && !avatar.realPos.OnRight()) {
        Ref<Object> buffs = avatarUI->Get("buffList");
        // The right edge of a bar enlarged around its middle: a width of 100 at 1.5 reaches from
        // -25 to 125, and 100 * 2.5 / 2 is 125. Six more leave a gap.
        buffs->SetPosition(HpBar->Position() + Vec2{HpBar->Width() * (1 + larger) / 2 + 6, 0});
        buffList->SetY(HpBar->Height() + 7);
    }
    constexpr float hugeBody = 1.4f;
    if (huge) avatarUI->Get("Bodygod")->SetScale(hugeBody, hugeBody);
}

// The flag outlasts later updates: parts stay hidden, whatever the record says, until this is
// called with true.
void AvatarBar::SetAvaterBarVisabele(bool visible) {
    isAway = !visible;
    avatarUI->SetVisible(visible);
    ShowParts();
}

/// The only place that decides what of it is seen: the fallen leave nothing in the air.
void AvatarBar::ShowParts() {
    const auto& attr = avatar.BattleHeroInfo().attr();
    // A god beast keeps its name and turn bar with no health left, while its health bar and buffs
    // go. Of a boss none of these parts is shown here.
    bool isHere = !isAway && !avatar.IsBoss(), lives = isHere && attr.hp() > 0, acts = lives || (isHere && avatar.pos.IsGodBeast());
    speedBar->SetVisible(acts);
    const std::pair<const char*, bool> parts[] = {
        {"heroName", acts},
        {"HpBar", lives},
        {"HpDeductionBar", lives},
        {"dajiBar", lives && attr.progress() > 0},
        {"buffList", lives},
        {"PosNum", lives},
        {"cmptOrder", lives},
        {"actionOrderGround", lives && isInQueue},
        {"dialogButton", isHere && talk != nullptr},
    };
    for (const auto& [part, seen] : parts)
        if (Object* object = avatarUI->GetChild(part)) object->SetVisible(seen);
}

void AvatarBar::UpdataAvaterBarUi(bool bRoundRefresh) {
    const auto& info = avatar.BattleHeroInfo();
    const auto& attr = info.attr();
    UnitDisplay* display = avatar.field ? avatar.field->display : nullptr;
    // A new record also brings back a bar that ResetAvatar had hidden; a plain update leaves it
    // hidden.
    bRoundRefresh ? SetAvaterBarVisabele(true) : ShowParts();
    if (avatar.IsBoss()) {
        if (display) display->RefreshHpBar(avatar, bRoundRefresh);
        // The icons of a boss are rebuilt too, because UpdateAllBuff also starts buff effects and
        // checks the unit's state.
        if (bRoundRefresh) UpdateAllBuff();
        return;
    }
    if (auto number = avatarUI->Find<Object>("PosNum")) number->SetText(std::to_string(info.pos()));
    if (auto lost = avatarUI->Find<ProgressBar>("HpDeductionBar")) {
        lost->SetMax(attr.originmaxhp());
        // Shows how much of the original maximum is lost: 1000 at first and 800 now fills it to
        // 200.
        lost->SetValue(attr.originmaxhp() - attr.maxhp());
    }
    avatarUI->GetController("daji")->SetPage(attr.progressmax() < 1 ? "noDaji" : "daji");
    if (auto gauge = avatarUI->Find<ProgressBar>("dajiBar")) {
        // At least 1, so that a unit without this gauge does not get a bar with a maximum of 0.
        gauge->SetMax(std::max(attr.progressmax(), 1));
        gauge->SetValue(attr.progress());
    }
    bool dead = attr.hp() < 1;
    HpBar->SetMax(std::max(attr.originmaxhp(), 1));
    // Whoever lives shows some of it.
    double shown = dead ? 0 : std::max<double>(attr.hp(), static_cast<int>(static_cast<float>(attr.originmaxhp()) * leastShown));
    // With a maximum of 1000, a unit with 5 health is drawn at 30 and one with 0 at 0.
    HpBar->TweenValue(shown, hpSeconds);
    if (!bRoundRefresh) return;

    if (avatar.tableData) avatarUI->Get("heroName")->SetText(LocalizedDataTool::GetString(avatar.tableData->name));
    // Ownership is told apart on team 1 in a battle of several players; elsewhere the page is
    // single. Shared also implies a field, which the next line relies on.
    bool shared = avatar.field && avatar.field->rules.isMultiPlayer && avatar.TeamId() == 1;
    avatarUI->GetController("team")->SetPage(!shared ? "single" : info.owner() == avatar.field->rules.player ? "me" : "other");
    UpdateAllBuff();
}

Component* AvatarBar::FindBuffIcon(int buffId, int buffGuid) const {
    // Items without a key, or with data of another type, give a null pointer from any_cast and are
    // passed over.
    for (const auto& item : buffList->Children())
        if (auto* key = std::any_cast<BuffKey>(&item->data); key && *key == BuffKey{buffId, buffGuid})
            return dynamic_cast<Component*>(item.Get());
    return nullptr;
}

// Sets every part anew, since an item from the pool still shows its former buff. An endless buff
// hides its rounds, and addtype 0 or 2 hides the layers. A buffMark of 1 is blue, 0 yellow and -1
// red.
void AvatarBar::FillBuffIcon(Component& item, const BuffTableData& row, int life, int layer) {
    Ref<Object> rounds = item.Get("life"), layers = item.Get("layer");
    rounds->SetText(std::to_string(life));
    rounds->SetVisible(row.endless < 1);
    layers->SetText(std::to_string(layer));
    layers->SetVisible(row.addtype != 0 && row.addtype != 2);
    item.GetController("colour")->SetPage(row.buffMark > 0 ? "blue" : row.buffMark == 0 ? "yellow" : "red");
}

// False means that no icon was added: the buff is unknown, not for display, or already there. The
// list is not resized here, so that UpdateAllBuff can add many and resize once.
bool AvatarBar::AddBuffIcon(int buffId, int life, int layer, int buffGuid) {
    const BuffTableData* row = Tables::Get<BuffDataSet>().buffList.Find(buffId);
    if (!row || row->display <= 0 || FindBuffIcon(buffId, buffGuid)) return false;
    Ref<Component> item = buffList->AddItemFromPool();
    if (!item) return false;
    FillBuffIcon(*item, *row, life, layer);
    item->data = BuffKey{buffId, buffGuid};
    item->Get("ico")->SetIcon(Package::ItemUrl(package, row->buffIcon));
    return true;
}

void AvatarBar::AddDisPlayBuff(int buffId, int life, int layer, int buffGuid) {
    if (AddBuffIcon(buffId, life, layer, buffGuid)) buffList->ResizeToFit();
}

// A buff without an icon, such as one that is not for display, is passed over.
void AvatarBar::UpdateBuffIcon(int buffId, int life, int layer, int buffGuid) {
    const BuffTableData* row = Tables::Get<BuffDataSet>().buffList.Find(buffId);
    Component* item = FindBuffIcon(buffId, buffGuid);
    if (row && item) FillBuffIcon(*item, *row, life, layer);
}

void AvatarBar::RemoveBuffIcon(int buffId, int buffGuid) {
    // The reference keeps the item while it changes from the list to the pool. Its key is cleared
    // first, so that it does not go there under the old buff's name.
    Ref<Component> item = FindBuffIcon(buffId, buffGuid);
    if (!item) return;
    item->data.reset();
    buffList->RemoveChildToPool(item.Get());
    buffList->ResizeToFit();
}

void AvatarBar::UpdateAllBuff() {
    for (const auto& item : buffList->Children()) item->data.reset();
    buffList->RemoveChildrenToPool();
    // A unit that comes with buffs also shows them on itself.
    constexpr int whileNew = 2;
    // Counts 0 and 1 pass, so the first two rebuilds start the effects as well. Later ones renew
    // the icons alone and do not start the effects over.
    bool isNew = rebuilds++ < whileNew;
    for (const auto& buff : avatar.BattleHeroInfo().bufflist()) {
        AddBuffIcon(buff.id(), buff.life(), buff.layer(), buff.buffguid());
        if (isNew) avatar.events.AddBuffEffect(buff.id());
    }
    buffList->ResizeToFit();
    avatar.states.CheckState();
}

/// Where words and numbers begin: beside the large face of a god beast, above the head of all others.
Vec2 AvatarBar::FloatingPlace() const {
    if (!avatar.realPos.IsGodBeast()) return {};
    return {avatar.realPos.OnRight() ? 150.f : -150.f, -140};
}

// The order counts: KeepOnScreen needs the parent that AddChild gives, and StackTexts places what
// is in tipList. The callback holds the text weakly, so one that is gone by then is left alone.
void AvatarBar::Float(const Ref<Component>& text, const char* transition, int order, int descriptionId) {
    text->SetPosition(FloatingPlace());
    text->SetSortingOrder(order);
    // Words are seen even over a bar that was hidden; its other parts stay hidden, as ShowParts
    // decided on them.
    avatarUI->SetVisible(true);
    avatarUI->AddChild(text);
    KeepOnScreen(*text);
    tipList.push_back(text);
    StackTexts();
    text->GetTransition(transition)->Play([this, shown = WeakRef<Component>(text), descriptionId] {
        if (Ref<Component> over = shown.Get()) RemoveTip(*over, descriptionId);
    });
}

void AvatarBar::RemoveTip(Component& text, int descriptionId) {
    // The list may hold the last reference to the text, so this one keeps it until Dispose.
    Ref<Component> keep = &text;
    std::erase(tipList, &text);
    passtiveDesList.erase(descriptionId);
    avatar.events.curDes = -1;
    avatar.effects.RemoveAvatarEffect("bufffuse");  // lasts as long as the words that explain it
    text.Dispose();
}

void AvatarBar::ClearTip() {
    // The lists are emptied before their texts are disposed of, so nothing can find a disposed
    // text in them meanwhile.
    for (const auto& text : std::exchange(tipList, {})) text->Dispose();
    for (const auto& number : std::exchange(damageNumbers, {})) number->Dispose();
    passtiveDesList.clear();
}

int AvatarBar::OnShowAvaterDes(int descriptionId, const std::string& resName, bool isFuse, bool isPassive) {
    // The words of a passive skill are not shown twice at once. RemoveTip takes the id out again
    // when they are over, and after that they may come back. The id is returned in each case.
    if (passtiveDesList.contains(descriptionId)) return descriptionId;
    Ref<Component> text = Make(resName);
    if (!text) return descriptionId;
    text->Get("Text")->SetText(LocalizedDataTool::GetString(descriptionId));
    bool isName = resName == "UseSkill";
    if (isName) text->GetController("type")->SetPage(isFuse ? "fuse" : isPassive ? "passive" : "normal");
    if (isName && isPassive && !isFuse) passtiveDesList.insert(descriptionId);
    Float(text, "Show", isName ? nameOrder : buffOrder, descriptionId);
    return descriptionId;
}

int AvatarBar::AddBuffFuseIcon(const BuffTableData& base, const BuffTableData& added, const BuffTableData& output) {
    Ref<Component> banner = Make("BuffFuse");
    if (!banner) return output.addPop;
    const std::pair<const char*, const BuffTableData*> icons[] = {{"ico1", &base}, {"ico2", &added}, {"ico3", &output}};
    for (const auto& [loader, row] : icons) banner->Get(loader)->SetIcon(Package::ItemUrl(package, row->buffIcon + "_b"));
    banner->Get("fuseDis")->SetText(LocalizedDataTool::GetString(output.addPop));
    // The banner inherits the unit's scale; dividing by it keeps the size, so at a SizeRate of 2
    // it is set to half.
    banner->SetScale(banner->Scale().x / avatar.SizeRate(), banner->Scale().y / avatar.SizeRate());
    Float(banner, "fuse", buffOrder, 0);
    return output.addPop;
}

void AvatarBar::ShowAvatarNum(const std::string& type, int num, int specialmark, const SkillEvent_Damage* msg) {
    // When a shield took the whole blow, its amount is shown in place of num: shield 30 with
    // damage 0 reads 30, while shield 30 with damage 12 reads num.
    bool onlyShield = msg && msg->shield() >= 1 && msg->damage() <= 0;
    Ref<Component> object = Make(type);
    if (!object) return;
    // What a shield took shows in its colour, whatever kind of number it is.
    Ref<Component> holder = object->Find<Component>("specialDamage");
    // Some kinds of number keep their texts in a child, others in the component itself.
    if (!holder) holder = object;
    holder->Get("number")->SetText(std::to_string(onlyShield ? msg->shield() : num));
    if (specialmark != 0) {
        if (Object* text = holder->GetChild("text")) text->SetText(LocalizedDataTool::GetString(specialmark));
        const BuffTableData* row = msg && msg->buffid() > 0 ? Tables::Get<BuffDataSet>().buffList.Find(msg->buffid()) : nullptr;
        // The buff behind the damage decides the colour if its row is found: a buffMark of 0 or
        // more is blue. Without a row, a blow that the shield took whole is blue and others are
        // red.
        bool good = row ? row->buffMark >= 0 : onlyShield;
        if (auto colour = holder->FindController("colour")) colour->SetPage(good ? "blue" : "red");
    }
    object->SetPosition(FloatingPlace() + PlaceOfNumber());
    object->SetSortingOrder(numberOrder);
    avatarUI->SetVisible(true);
    avatarUI->AddChild(object);
    KeepOnScreen(*object);
    damageNumbers.push_back(object);
    StackNumbers();
    object->GetTransition("Play")->Play([this, shown = WeakRef<Component>(object)] {
        Ref<Component> over = shown.Get();
        if (!over) return;
        // Numbers that remain keep their height until the next one comes and stacks them again.
        std::erase(damageNumbers, over.Get());
        over->Dispose();
    });
}

void AvatarBar::StackNumbers() {
    // Needs at least one number. The newest brings the base height, the oldest moves down to it
    // and the newest ends on top: a base of -20 gives -20, -60, -100.
    float lowest = damageNumbers.back()->Y();
    for (size_t i = 0; i < damageNumbers.size(); ++i) damageNumbers[i]->SetY(lowest - numberHeight * static_cast<float>(i));
    StackTexts();
}

/// Words stand above the numbers, and each above the one before.
void AvatarBar::StackTexts() {
    constexpr float risen = 36, half = 22;  // numbers fly up a little
    // The last number is the highest after stacking. If it is at -60, the first text goes to -60 -
    // 36 - 22 - 16.5 = -134.5 and the second to -167.5.
    float lowest = damageNumbers.empty() ? FloatingPlace().y : damageNumbers.back()->Y() - risen - half - tipHeight / 2;
    for (size_t i = 0; i < tipList.size(); ++i) tipList[i]->SetY(lowest - tipHeight * static_cast<float>(i));
}

// Progress that falls, as from 900 to 100, is set at once, so the bar does not run backwards;
// growth is animated, over 0.3 if no time is given. The former value is returned for the display.
double AvatarBar::RefreshSpeedBar(int timeline, float time) {
    constexpr float usual = 0.3f;
    double before = speedBar->Value();
    if (before > timeline) {
        speedBar->SetValue(timeline);
    } else {
        speedBar->TweenValue(timeline, time > 0 ? time : usual);
    }
    return before;
}

void AvatarBar::ClearSpeedBar() {
    speedBar->SetValue(0);
}

void AvatarBar::SetActionOrder(int order) {
    UnitDisplay* display = avatar.field ? avatar.field->display : nullptr;
    if (avatar.IsBoss() && display) return display->RefreshBossOrder(order);
    auto badge = avatarUI->Find<Component>("cmptOrder");
    if (!badge || avatar.IsBoss() || avatar.IsDead()) return;
    const auto* round = avatar.field ? avatar.field->course.GetCurRoundInfo() : nullptr;
    // There may be no current round, and then nobody counts as acting.
    bool acts = round && round->hero().heroguid() == avatar.GetGuid();
    isInQueue = true;
    ShowParts();
    // Order starts at 0, so 2 reads as 3. The unit whose turn it is reads 1, whatever its order.
    if (auto text = badge->Find<Object>("testActionOrder")) text->SetText(std::to_string(acts ? 1 : order + 1));
    if (auto pages = badge->FindController("order")) pages->SetIndex(order);
    if (order == 0) badge->GetTransition("action")->Play();
    // The acting unit and the one at order 1 get different fires. For the others the null pointer
    // takes away a fire that was left from before.
    ShowFire(acts ? "ui_xuhaotexiao" : order == 1 ? "ui_xuhaotexiao_2" : nullptr);
}

void AvatarBar::AddEXFire() {
    UnitDisplay* display = avatar.field ? avatar.field->display : nullptr;
    if (avatar.IsBoss() && display) return display->AddEXFire();
    if (auto text = avatarUI->Find<Object>("cmptOrder/testActionOrder")) text->SetText("1");
    ShowFire("ui_xuhaotexiao");
}

// Null, or an effect that can't be loaded, empties the holder.
void AvatarBar::ShowFire(const char* effect) {
    auto holder = avatarUI->Find<Graph>("cmptOrder/fireEffectPos");
    if (!holder) return;
    auto from = effect ? ResourceLoader::GetUIEffect(effect) : nullptr;
    holder->SetNativeObject(from ? std::make_shared<MaterialGoWrapper>(from->Copy()) : nullptr);
}

void AvatarBar::SetFocusMark(bool on) {
    avatarUI->GetController("focus")->SetIndex(on ? 1 : 0);
}

// Needs a field, which both callers check. Ranks compare from left to right: the arrow at this
// point, then being marked as a target, then the layer. So a marked unit on layer 100 wins over an
// unmarked one on 300. If nobody is drawn there, as beside the health bar, this unit is meant.
AvatarBar& AvatarBar::Meant(Vec2 onRoot) {
    Avatar* meant = nullptr;
    std::tuple<bool, bool, int> best;
    for (const auto& unit : avatar.field->Avatars()) {
        const AvatarBar* bar = unit->avatarBarContr.get();
        if (!bar || !bar->avatarUI->Visible() || !bar->avatarUI->Touchable()) continue;
        const Vec2 at = bar->shape->RootToLocal(onRoot);
        const bool points = bar->shape->HasArrowAt(at);
        const std::tuple rank(points, unit->look.IsMarkedAsTarget(), unit->AvatarAnimLayer());
        // The rank is compared first, as IsDrawnAt has to paint the figure. An equal rank leaves
        // the unit that was found earlier.
        if ((meant && rank <= best) || (!points && !bar->shape->IsDrawnAt(at))) continue;
        meant = unit.Get();
        best = rank;
    }
    return meant ? *meant->avatarBarContr : *this;
}

void AvatarBar::OnTap(EventContext& context) {
    if (avatar.field) Meant(context.position).SelectAvatar();
}

void AvatarBar::Talk(std::function<void()> tapped) {
    // An empty function ends the talk: ShowParts then hides the sign, and taps choose the unit
    // again.
    talk = std::move(tapped);
    avatarUI->GetController("type")->SetPage("event");
    Ref<Object> sign = avatarUI->Get("dialogButton");
    sign->SetPosition(avatarUI->Get("heroName")->Position() + Vec2{0, -34});
    sign->SetClick([this](EventContext&) { SelectAvatar(); });
    ShowParts();
    if (talk) avatarUI->GetTransition("dialog")->Play();
}

void AvatarBar::SelectAvatar() {
    // Called through a copy, because the callback may call Talk and replace the function that is
    // running.
    if (auto asked = talk) return asked();
    if (!avatar.field) return;
    if (UIManager* ui = UIManager::Instance(); ui && ui->IsEnforceWindowOpen(EnforceWindowPage::BattleBuffInfoWindow)) return;
    BattleField& field = *avatar.field;
    // A marked unit answers as a target or not at all. The focus is for units on the right side
    // while the battle runs by itself.
    if (avatar.look.IsMarkedAsTarget()) {
        if (!field.course.CanSelectTarget()) return;
        auto args = std::make_shared<SelectAvatarArg>();
        args->selectAvatarPos = avatar.pos.Number();
        EventSystem::Instance()->PostEvent(MessageDefine::SelectAvatar, args);
    } else if (field.course.IsAuto() && avatar.realPos.OnRight()) {
        field.ToggleFocus(avatar);
    }
}

void AvatarBar::OnTouchBegin() {
    UIManager* ui = UIManager::Instance();
    // Nothing opens while the unit has something to say, or when the course does not show details.
    if (!ui || talk || !avatar.field || !avatar.field->course.ShowsDetails()) return;
    auto args = std::make_shared<AvatarArgs>();
    args->avatar = &avatar;
    ui->OpenEnforceWindow(EnforceWindowPage::BattleBuffInfoWindow, args);
}

}  // namespace Orvane
