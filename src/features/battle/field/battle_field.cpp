/*
 * Keeps the units of a battle: it works out where each stands, makes them from hero records, finds
 * them again by position or guid, and takes them away. Seats come first, since a unit is placed
 * when it is made; writing `seats` later moves nobody. The list of units is shared by everything
 * below, and code that may add or remove units walks over a copy of it. A unit has two positions:
 * `pos` is the one in the messages and serves for lookup and teams, `realPos` is where it is
 * drawn. Both differ only in PVP.
 */
#include "battle/field/battle_field.h"

#include <algorithm>

#include "assets/resource_loader.h"
#include "battle/field/avatar_bar.h"
#include "battle/field/background_manager.h"
#include "battle/field/prefab_effect.h"
#include "battle/field/unit_display.h"
#include "data/constant_table.h"
#include "data/hero/fashion_tables.h"
#include "data/hero/hero_tables.h"
#include "data/level/actor_position_table.h"
#include "data/level/level_table.h"
#include "platform/camera.h"
#include "platform/clock.h"
#include "platform/director.h"
#include "platform/log.h"
#include "protocol/battle.pb.h"
#include "protocol/shared.pb.h"

namespace Orvane {
namespace {

constexpr int weatherHero = 10000;
constexpr Vec3 outOfSight{9999, 9999, 0};

/// By seat, on the left; the right side is its mirror image.
constexpr Vec3 usualSeats[] = {{240, 460, 600},  {152, 300, 237}, {282, 205, -500}, {344, 205, -324},
                               {432, 205, -140}, {529, 205, 95},  {510, 135, -300}};

// The order of the tests matters, as a riding leader would also match the later leader test. Other
// units go by number: number 3 gets avatarLayer - 20.
int LayerOf(FieldPosition pos, bool rides) {
    if (pos.IsGodBeast()) return ConstValue::avatarLayer - 1260;
    if (rides) return ConstValue::avatarLayer - 1250;
    if (pos.IsLeader() || pos.IsSummoned()) return ConstValue::avatarLayer - 30;
    return ConstValue::avatarLayer - 10 * (pos.Number() - 1);
}

// Null when the table has no row for this hero.
const HeroMainTableData* RowOf(const GameBattleMsg::BattleHeroInfo& hero) {
    return Tables::Get<HeroDataSet>().heroMainlist.Find(hero.id());
}

// The pointers lead into the message itself, so they are good only as long as `records` lives
// unchanged.
std::vector<const BattleField::Record*> Pointers(const BattleField::Records& records) {
    return {records.pointer_begin(), records.pointer_end()};
}

}  // namespace

BattleField::BattleField(BattleCourse& course, const Rules& rules) : course(course), rules(rules) {
    current = this;
}

/// What still flies or is held doesn't happen any more.
BattleField::~BattleField() {
    // This must come before ClearAvatar: RemoveAvatar releases held acts only while this field is
    // the current one. The test keeps a newer field registered if one was made before this one
    // went.
    if (current == this) current = nullptr;
    ClearAvatar();
}

Vec3 BattleField::SeatOf(FieldPosition pos) const {
    // A place worked out for this battle beats the usual one. It is stored as it is and not
    // mirrored, so the tables have to give right side places directly.
    if (auto known = seats.find(pos.Number()); known != seats.end()) return known->second;
    auto seat = static_cast<size_t>(pos.Seat());
    // Seats count from 1 to 7; anything else ends at the origin. Seat 2 is x = 152 on the left and
    // designSize.x - 152 on the right.
    if (seat < 1 || seat > std::size(usualSeats)) return {};
    Vec3 place = usualSeats[seat - 1];
    return pos.OnRight() ? Vec3{Camera::designSize.x - place.x, place.y, place.z} : place;
}

void BattleField::InitAvatarPos(const Records& heroes) {
    // PVP fills no seats here, so both sides stand on the usual ones, which are mirror images of
    // each other.
    if (rules.isPVP) return;
    ResetAvatarInitPos(Pointers(heroes));
    AfterInitAvatarPos(Pointers(heroes), 1);
}

/// The more heroes a team has, the closer they stand.
void BattleField::ResetAvatarInitPos(const std::vector<const Record*>& heroes) {
    const auto& table = Tables::Get<ActorPositionDataSet>();
    for (int team : {1, 2}) {
        std::vector<FieldPosition> places;
        for (const Record* hero : heroes) {
            FieldPosition pos(hero->pos());
            // Leaders and god beasts neither get a place here nor count towards the team's size.
            if (pos.Team() == team && !pos.IsLeader() && !pos.IsGodBeast()) places.push_back(pos);
        }
        // Seats are handed out by position number, so the order of the records in the message has
        // no influence.
        std::ranges::stable_sort(places, [](FieldPosition a, FieldPosition b) { return a.Number() < b.Number(); });
        constexpr int firstHeroSeat = 2;  // behind leader and god beast
        for (size_t i = 0; i < places.size(); ++i) {
            // The table is asked by team size and rank, not by the hero's own seat. Three heroes
            // with the numbers 3, 5 and 6 ask for seats 2, 3 and 4 of a team of three. If the
            // table gives nothing, an earlier entry or the usual seat stays in force.
            ActorSeat seat = table.GetHeroPos(team, static_cast<int>(places.size()), static_cast<int>(i) + firstHeroSeat);
            if (seat.Given()) seats[places[i].Number()] = seat.position;
        }
    }
}

void BattleField::AfterInitAvatarPos(const std::vector<const Record*>& heroes, int stage) {
    // Both steps overwrite what ResetAvatarInitPos stored, so they have to run after it. They
    // don't disturb each other: this one touches team 1 only, the special seats team 2 only.
    if (rules.noBeast) SeatWithoutBeast(heroes);
    for (const Record* hero : heroes)
        if (auto seat = SpecialSeat(FieldPosition(hero->pos()), stage)) seats[hero->pos()] = *seat;
}

/// The leader stands on the ground, and the others move up.
void BattleField::SeatWithoutBeast(const std::vector<const Record*>& heroes) {
    // Counts the members of team 1 in the order of the list, so here that order does matter. With
    // the leader first, the list asks for seats 0, 2, 3 and so on.
    int index = 0;
    for (const Record* hero : heroes) {
        FieldPosition pos(hero->pos());
        if (pos.Team() != 1) continue;
        ActorSeat seat =
            Tables::Get<ActorPositionDataSet>().GetHeroPos(1, ActorPositionDataSet::withoutGodBeast, pos.IsLeader() ? index : index + 1);
        if (seat.Given()) seats[pos.Number()] = seat.position;
        ++index;
    }
}

/// Some levels place their enemies themselves.
std::optional<Vec3> BattleField::SpecialSeat(FieldPosition pos, int stage) const {
    const auto* level = Tables::Get<LevelDataSet>().GetLevelInfo(rules.config_id);
    if (pos.Team() != 2 || !level || level->specialposition < 1) return std::nullopt;
    const auto& stages = level->positioneffect;
    // An empty list of stages means that the special places hold in every stage.
    if (!stages.empty() && std::ranges::find(stages, stage) == stages.end()) return std::nullopt;
    ActorSeat seat = Tables::Get<ActorPositionDataSet>().GetSpecialPos(level->specialposition, pos.Number());
    return seat.Given() ? std::optional(seat.position) : std::nullopt;
}

FieldPosition BattleField::ShownAt(const Record& hero) const {
    FieldPosition pos(hero.pos());
    bool own = hero.owner() == rules.player;
    // A unit changes sides when its owner and its team disagree. If the player has team 2, his
    // units (own, not team 1) move to the left and those of team 1 (not own) to the right. If he
    // has team 1, nothing changes.
    return rules.isPVP && own != (pos.Team() == 1) ? pos.Opposite() : pos;
}

Ref<ObjectTemplate> BattleField::TemplateOf(const Record& hero, const HeroMainTableData& row) {
    auto named = [&](int form) { return ResourceLoader::GetAvatar("Avatar_" + row.prefabName + "_" + std::to_string(form)); };
    const HeroFashionMainTableData* fashion = Tables::Get<HeroFashionDataSet>().HeroFashionMainList.Find(hero.fashionid());
    Ref<ObjectTemplate> own = fashion ? named(fashion->prefabname) : nullptr;
    // A fashion without a row or without a template falls back to form 0. The result is null if
    // that is missing too.
    return own ? own : named(0);
}

void BattleField::AddAvatars(const Records& heroes) {
    for (const Record& hero : heroes) AddAvatar(hero);
    // Only after the whole list, because a leader may be listed before the beast that carries it.
    BindLeaders();
}

Avatar* BattleField::AddAvatar(const Record& hero, bool bSummonedNew) {
    const HeroMainTableData* row = RowOf(hero);
    Ref<ObjectTemplate> from = row ? TemplateOf(hero, *row) : nullptr;
    if (!from) {
        LogSystem::Error("there is no unit for the hero {0}", hero.id());
        return nullptr;
    }
    Ref<SceneObject> object = from->Copy();
    Ref<Avatar> unit = object ? object->Get<Avatar>() : nullptr;
    if (!unit) return nullptr;
    unit->tableData = row;
    unit->pos = FieldPosition(hero.pos());
    unit->realPos = ShownAt(hero);
    // A place set on the unit's own template goes before the seat. The origin counts as not set.
    Vec3 seat = unit->specialPos != Vec3{} ? unit->specialPos : SeatOf(unit->realPos);
    // For a unit that comes to an empty position, the level's special place beats even
    // `specialPos`. It is looked up by `pos`, while the usual seat goes by `realPos`.
    if (bSummonedNew) seat = SpecialSeat(unit->pos, stage).value_or(seat);
    object->SetWorldPosition(seat);
    unit->SetAvatarAnimLayer(LayerOf(unit->pos, Rides(unit->pos)));
    if (hero.isboss() && row->bodyScale > 0) unit->SetSizeRate(row->bodyScale);
    unit->SetDirection(unit->realPos.OnRight() ? 1 : 0);
    unit->InitAvatar(*this, hero.fashionid());
    unit->ResetAvatar();
    avatars.push_back(unit);
    if (hero.isboss()) bossAvatar = unit;
    // The unit is already in the list and known as boss when its record arrives, so lookups during
    // this call find it.
    unit->SetBattleHeroInfo(hero);
    unit->states.ChangeAvatarState(StateType::Born);
    return unit.Get();
}

Avatar* BattleField::OnNewAvatar(const Record& hero) {
    Avatar* before = GetAvatarByPos(hero.pos());
    if (before) RemoveAvatar(before);
    // `before` is only compared with null here, as the unit may be gone by now. A replacement
    // doesn't count as newly summoned and so skips the special place of AddAvatar.
    Avatar* unit = AddAvatar(hero, before == nullptr);
    // The new unit may be a leader or a beast, and the old binding went with the old unit.
    BindLeaders();
    return unit;
}

void BattleField::SetStage(const Records& heroes, int newStage) {
    // Kept in PVP too, though no seats change there: AddAvatar and UpdateAvatarData read it later.
    stage = newStage;
    std::vector<const Record*> enemies;
    // Only the enemies are passed on, so the left side keeps the places that it has.
    for (const Record& hero : heroes)
        if (FieldPosition(hero.pos()).Team() != 1) enemies.push_back(&hero);
    if (rules.isPVP) return;
    ResetAvatarInitPos(enemies);
    AfterInitAvatarPos(enemies, stage);
}

void BattleField::UpdateAvatarData(const Records& heroes) {
    // Just the first list does this, and before the loop, so that enemies who come with it already
    // find their seats.
    if (!std::exchange(seated, true)) SetStage(heroes, stage);
    for (const Record& hero : heroes) {
        Avatar* unit = GetAvatarByPos(hero.pos());
        // A unit stays only if guid and hero id both match. One that turned into another hero at
        // the same position is made anew.
        if (!unit || unit->GetGuid() != hero.heroguid() || unit->BattleHeroInfo().id() != hero.id()) {
            OnNewAvatar(hero);
            continue;
        }
        // Has to be read before the next line replaces the record that it comes from.
        unit->beforeTimeLine = unit->BattleHeroInfo().timeline();
        unit->SetBattleHeroInfo(hero);
    }
    // A copy, because RemoveAvatar erases from `avatars`. Weather and god beasts stay even when
    // the message doesn't list them.
    for (const auto& unit : std::vector(avatars)) {
        bool listed = std::ranges::any_of(heroes, [&](const Record& hero) { return hero.pos() == unit->pos.Number(); });
        if (!listed && !unit->IsWeather() && !unit->pos.IsGodBeast()) RemoveAvatar(unit.Get());
    }
}

void BattleField::SetBattleHeroInfo(const Record& hero) {
    if (Avatar* unit = GetAvatarByPos(hero.pos())) unit->SetBattleHeroInfo(hero);
}

void BattleField::InitWeatherAvatar() {
    auto from = ResourceLoader::GetAvatar("Avatar_weather");
    Ref<SceneObject> object = from ? from->Copy() : nullptr;
    Ref<Avatar> unit = object ? object->Get<Avatar>() : nullptr;
    if (!unit) return;
    // The weather acts as a unit but has no place on the field, so loops that place, hide or mark
    // units skip it.
    object->SetWorldPosition(outOfSight);
    unit->pos = unit->realPos = FieldPosition(FieldPosition::weather);
    unit->tableData = Tables::Get<HeroDataSet>().heroMainlist.Find(weatherHero);
    unit->InitAvatar(*this, 0);
    avatars.push_back(unit);
}

void BattleField::RemoveAvatar(Avatar* avatar) {
    // Holds the unit until the end of this method; the list's own reference goes with the next
    // line. `avatar` must not be null.
    Ref<Avatar> unit = avatar;
    std::erase(avatars, unit);
    for (auto* known : {&bossAvatar, &focus})
        if (known->Get() == avatar) *known = nullptr;
    // Acts still held take effect now, except while the field is being destroyed. The unit has
    // already left the list by then, so lookups don't find it.
    if (current == this) unit->acts.Release();
    unit->OnDestory();
    unit->Owner().Destroy();
}

void BattleField::ClearAvatarByTeamId(int teamId) {
    for (const auto& unit : std::vector(avatars))
        if (unit->TeamId() == teamId) RemoveAvatar(unit.Get());
}

void BattleField::ClearAvatar() {
    for (const auto& unit : std::vector(avatars)) RemoveAvatar(unit.Get());
}

template <class Condition>
std::vector<Ref<Avatar>> BattleField::Choose(Condition condition) const {
    // The result holds references of its own, so a caller can go on with it while units leave the
    // field.
    std::vector<Ref<Avatar>> chosen;
    for (const auto& unit : avatars)
        if (condition(*unit)) chosen.push_back(unit);
    return chosen;
}

Avatar* BattleField::GetAvatarByPos(FieldPosition pos) const {
    auto found = std::ranges::find_if(avatars, [&](const auto& unit) { return unit->pos == pos; });
    return found == avatars.end() ? nullptr : found->Get();
}

Avatar* BattleField::GetAvatarByGuid(int guid) const {
    auto found = std::ranges::find_if(avatars, [&](const auto& unit) { return unit->GetGuid() == guid; });
    return found == avatars.end() ? nullptr : found->Get();
}

// Asks the units themselves, whereas the binding of leaders goes by position 2 of the team.
Avatar* BattleField::GetGodBeastAvatar(int teamId) const {
    auto found = std::ranges::find_if(avatars, [&](const auto& unit) { return unit->TeamId() == teamId && unit->IsGodBeast(); });
    return found == avatars.end() ? nullptr : found->Get();
}

bool BattleField::IsGodBeast(FieldPosition pos) const {
    const Avatar* unit = GetAvatarByPos(pos);
    return unit && unit->IsGodBeast();
}

std::vector<Ref<Avatar>> BattleField::GetAllAvatar() const {
    return Choose([](const Avatar& unit) { return !unit.IsDead(); });
}

std::vector<Ref<Avatar>> BattleField::GetEnemyAvatarByPos(FieldPosition pos) const {
    // Only the team of `pos` is used; no unit needs to stand there.
    return Choose(
        [&](const Avatar& unit) { return !unit.IsDead() && !unit.IsWeather() && !unit.IsGodBeast() && unit.TeamId() != pos.Team(); });
}

std::vector<Ref<Avatar>> BattleField::GetTeamAvatar(int teamId) const {
    return Choose([&](const Avatar& unit) { return unit.TeamId() == teamId && !unit.IsGodBeast(); });
}

Vec3 BattleField::GetSideCenterPos(FieldPosition realPos) {
    // Takes the drawn position. With `pos`, the sides would be swapped in PVP for a player of team
    // 2.
    const BackGroundManager* scene = BackGroundManager::Instance();
    return realPos.OnRight() ? scene->RightCenter() : scene->LeftCenter();
}

Vec3 BattleField::GetTargetCenterPos(FieldPosition realPos) {
    return GetSideCenterPos(realPos.Opposite());
}

Vec3 BattleField::GetCenterPos() {
    return BackGroundManager::Instance()->GetCenterPos();
}

Vec3 BattleField::GetMidCenterPos() {
    return BackGroundManager::Instance()->GetMidCenterPos();
}

void BattleField::ResetAvatarsPos() {
    for (const auto& unit : std::vector(avatars)) {
        if (unit->IsWeather()) continue;
        unit->ResetStateAndPos();
        unit->acts.RemoveAllBullet();
    }
}

void BattleField::FinishActs() {
    // Walks over a copy, so the loop stays valid if a released act changes the list of units.
    for (const auto& unit : std::vector(avatars)) {
        unit->acts.Release();
        unit->acts.RemoveAllBullet();
    }
}

void BattleField::CheckAvatarsDead() {
    for (const auto& unit : std::vector(avatars)) unit->events.CheckDead();
}

void BattleField::RefreshAvatarsSpeedLine(const google::protobuf::RepeatedPtrField<GameBattleMsg::HeroQueueInfo>& heroque, float time) {
    int order = 0;
    for (const auto& entry : heroque) {
        if (Avatar* unit = GetAvatarByPos(entry.heropos())) {
            unit->RefreshSpeedLine(entry, time);
            unit->SetQueueNum(order);
        }
        // Entries without a unit count too: if the second of three has none, the others get the
        // numbers 0 and 2.
        ++order;
    }
    if (display) display->RefreshTimeLine(heroque, time);
}

void BattleField::HideOtherAvatar() {
    const auto* logic = course.GetCurRoundLogic();
    if (!logic) return;
    for (const auto& unit : avatars) {
        if (unit->IsWeather()) continue;
        bool involved = unit->pos.Number() == logic->sourcepos() ||
                        std::ranges::find(logic->maintargets(), unit->pos.Number()) != logic->maintargets().end();
        if (unit->IsDead() && !involved) {
            unit->look.PlayDeadAndHide();
        } else {
            // Despite its name, the argument says whether the unit stays visible: true for the
            // acting unit and its main targets.
            unit->look.HideAvater(involved);
        }
    }
}

void BattleField::HideTargetAvatar() {
    const auto* logic = course.GetCurRoundLogic();
    if (!logic) return;
    // The acting unit stays visible even when it is among its own targets.
    for (int target : logic->maintargets())
        if (Avatar* unit = GetAvatarByPos(target); unit && target != logic->sourcepos()) unit->look.HideAvater(false);
}

void BattleField::ShowOtherAvatar() {
    for (const auto& unit : avatars)
        if (!unit->IsWeather()) unit->look.ShowAvater();
}

void BattleField::SetCurAvatarMark(FieldPosition pos) {
    for (const auto& unit : avatars) unit->look.SetCurAvatarMark(unit->pos == pos);
}

void BattleField::ClearTargetAvatarMark() {
    for (const auto& unit : avatars) unit->look.SetTargetAvatarMark(false);
}

void BattleField::ClearAllAvatarMark() {
    // The empty position matches no unit, which takes the mark from all of them.
    SetCurAvatarMark(FieldPosition());
    ClearTargetAvatarMark();
}

void BattleField::SetTargetAvatarMark(FieldPosition curHeroPos, int chooseLogic) {
    // Comes before the early return, so that automatic play and god beasts leave no old marks
    // behind.
    ClearTargetAvatarMark();
    const Avatar* acting = GetAvatarByPos(curHeroPos);
    if (course.IsAuto() || (acting && acting->IsGodBeast())) return;
    for (const auto& unit : avatars) {
        if (unit->IsWeather()) continue;
        bool friendly = unit->TeamId() == curHeroPos.Team(), alive = !unit->IsDead(), self = unit->pos == curHeroPos;
        bool chosen = false;
        // Say a hero acts, and leader, beast and one more hero live beside him. Logic 5 marks the
        // leader and the other hero, 6 adds the beast, and 7 marks the leader and both heroes. An
        // unknown value marks nobody.
        switch (chooseLogic) {
            case 1: chosen = !friendly && alive; break;
            case 2: chosen = friendly && alive; break;
            case 3: chosen = friendly && !alive; break;
            case 4: chosen = self; break;
            case 5: chosen = friendly && alive && !self && !unit->IsGodBeast(); break;
            case 6: chosen = friendly && alive && !self; break;
            case 7: chosen = friendly && alive && !unit->IsGodBeast(); break;
        }
        if (chosen) unit->look.SetTargetAvatarMark(true);
    }
}

/// Leaders ride on the god beasts of their side.
void BattleField::BindLeaders() {
    for (int team : {1, 2}) {
        const Avatar* beast = GetAvatarByPos(FieldPosition::Of(team, 2));
        Avatar* leader = GetAvatarByPos(FieldPosition::Of(team, 1));
        // Does nothing until both are there, so it can be called after each arrival.
        if (!beast || !leader) continue;
        if (auto* binding = beast->Owner().Get<BindSpineBone>()) binding->InitBind(&leader->Owner());
    }
}

bool BattleField::IsCarried(const Avatar& leader) const {
    const Avatar* beast = GetAvatarByPos(FieldPosition::Of(leader.TeamId(), 2));
    const auto* binding = beast ? beast->Owner().Get<BindSpineBone>() : nullptr;
    return binding && binding->bindSwitch && binding->Bound() == &leader.Owner();
}

void BattleField::SetBound(Avatar& leader, bool bound) {
    const Avatar* beast = GetAvatarByPos(FieldPosition::Of(leader.TeamId(), 2));
    auto* binding = beast ? beast->Owner().Get<BindSpineBone>() : nullptr;
    // Only the switch changes. The beast remembers its leader, so BindHero can put him back
    // without a new InitBind.
    if (binding && binding->Bound() == &leader.Owner()) binding->bindSwitch = bound;
}

void BattleField::ToggleFocus(Avatar& enemy) {
    // Choosing the same enemy again clears the focus, and the course is then told an empty
    // position.
    Avatar* next = focus.Get() == &enemy ? nullptr : &enemy;
    SetFocus(next);
    course.SetFocus(next ? next->pos : FieldPosition());
}

void BattleField::SetFocus(Avatar* enemy) {
    auto mark = [](Avatar* unit, bool on) {
        if (unit && unit->avatarBarContr) unit->avatarBarContr->SetFocusMark(on);
    };
    // The old mark goes first, so setting the same unit again leaves it marked. A focus that no
    // longer exists reads as null and is skipped.
    mark(focus.Get(), false);
    focus = enemy;
    mark(enemy, true);
}

void BattleField::MultiTimeScale(float factor) {
    // Starts from the base speed each time, so factors don't add up: base 2 with 0.5 gives 1, and
    // a later factor 1 gives 2 again.
    Clock::SetTimeScale(course.GetBaseTimeScale() * factor);
}

}  // namespace Orvane
