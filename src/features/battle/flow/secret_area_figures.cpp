/*
 * Runs what happens in a room beside the fighting: the figure that can be tapped, the item box,
 * changes and healing of the team, and the notices and windows for rewards. A tap on the figure
 * leads to OpenSelectPage, which opens a window or the box; the box then goes through a request,
 * ShowOpenBox, the player's choice to keep or sell, and ComfirmBox. The handlers share the room's
 * start message, the figure and the equipment last found. Changes to the team are written into the
 * start message as well as to the field, so that windows opened later see the same heroes.
 */
#include <fmt/format.h>

#include <algorithm>
#include <map>

#include "battle/field/avatar_bar.h"
#include "battle/field/battle_field.h"
#include "battle/flow/battle_side.h"
#include "battle/flow/mod_battle.h"
#include "battle/flow/secret_area_room.h"
#include "data/constant_table.h"
#include "data/equip/equip_tables.h"
#include "data/equip/server_equip_data.h"
#include "data/item/items.h"
#include "data/item/server_bag_data.h"
#include "data/localized_data_tool.h"
#include "data/secret_area/room_questions.h"
#include "data/secret_area/secret_area_requests.h"
#include "media/audio_manager.h"
#include "protocol/battle.pb.h"
#include "protocol/battle_event.pb.h"
#include "ui/ui_manager.h"
#include "widgets/amounts.h"
#include "widgets/equip_tips.h"
#include "widgets/resource_bar.h"

// Who and what stands in the rooms without a fight.

namespace Orvane {

using namespace GameMessage;
using GameBattleMsg::BattleHeroInfo;

namespace {

constexpr int figurePos = 13, warmLight = 10019;
// These positions, both ends included, are the four team slots; the index in the team list is the
// position less 3.
constexpr int firstHero = 3, lastHero = 6;
constexpr const char* healSound = "heal";

/// "#8df59a", as words of this quality are written.
std::string ColorOfQuality(int quality) {
    std::string all = ConstantDataTool::GetStrVal("item_color_quality");
    // Drops one leading entry per step of quality. With "a,b,c", quality 1 gives "b"; quality 5
    // stops at the last entry and gives "c", and 0 or less gives "a".
    for (; quality > 0 && all.find(',') != all.npos; --quality) all.erase(0, all.find(',') + 1);
    return all.substr(0, all.find(','));
}

/// As it shows in a team.
HeroInfo RecordOf(const BattleHeroInfo& unit) {
    HeroInfo hero;
    hero.set_guid(unit.ownerheroguid());
    hero.set_config_id(unit.id());
    hero.set_level(unit.level());
    hero.set_star_level(unit.star());
    hero.set_fashion_id(unit.fashionid());
    int hp = unit.attr().hp(), most = unit.attr().maxhp();
    hero.mutable_attr()->mutable_maxhp()->set_baseval(most);
    // The field holds three cases in one number: -1 for a dead hero, 0 for full health, otherwise
    // the health left. With a maximum of 100, 0 becomes -1, 40 stays 40 and 100 becomes 0.
    hero.mutable_attr()->set_inithp_secretarea(hp < 1 ? -1 : hp < most ? hp : 0);
    return hero;
}

// A missing row in the table gives a price of 0 rather than an error.
int PriceOf(const ServerEquipData& equip) {
    const auto* row = Tables::Get<EquipDataSet>().GetLevelUpCost(equip.type, equip.part, equip.star, equip.level);
    return row ? row->sellnum : 0;
}

}  // namespace

// False means that there is nobody to tap. OpenByKind passes that on, and OnStartLogic then
// reports the player ready instead of leaving them waiting.
bool SecretAreaRoom::LoadSecretNPCAvatar(int hero) {
    BattleHeroInfo record;
    record.set_id(hero);
    record.set_pos(figurePos);
    record.set_heroguid(-1);  // of no battle
    record.mutable_attr()->set_hp(1);
    record.mutable_attr()->set_maxhp(1);
    record.mutable_attr()->set_originmaxhp(1);
    battle.field->ResetAvatarInitPos({&record});
    Avatar* unit = battle.field->AddAvatar(record);
    // Kept even when the unit turns out to have no bar, which is why the destructor checks the bar
    // again before it clears the talk.
    figure = unit;
    if (!unit || !unit->avatarBarContr) return false;
    unit->avatarBarContr->Talk([this] { OpenSelectPage(); });
    return true;
}

/// It answers once.
void SecretAreaRoom::OpenSelectPage() {
    Ref<Avatar> unit = figure.Get();
    if (!unit) return;
    unit->avatarBarContr->Talk(nullptr);
    UIManager& ui = *UIManager::Instance();
    switch (row->roomtype) {
        case SECRETAREA_TYPE_EVENT: ui.OpenEnforceWindow(EnforceWindowPage::DialogRoomWindow, Data()); break;
        case SECRETAREA_TYPE_EXPEDITION: ui.OpenEnforceWindow(EnforceWindowPage::ExploreDialogRoomWindow, Data()); break;
        case SECRETAREA_TYPE_REST: ui.OpenEnforceWindow(EnforceWindowPage::RestRoomWindow, Data()); break;
        case SECRETAREA_TYPE_ITEMBOX: OpenBox(); break;
        default: break;
    }
}

// The player's guid in openboxplayer means that the box was opened before, perhaps ahead of a
// reconnect. Then nothing is requested; a prompt is shown and the player is reported ready.
void SecretAreaRoom::OpenBox() {
    figure.Get()->states.ChangeAvatarState(StateType::Dead);
    if (std::ranges::find(start->openboxplayer(), SelfGuid()) == start->openboxplayer().end()) {
        if (RoomQuestions::MayAsk<GameMessage_CRSecretAreaOpenBox>([this] { ShutBox(); })) SendSecretAreaOpenBox(SecretRoom(*start));
        return;
    }
    UIManager::Instance()->ShowPopWarningByIndex("SECRETAREA_EQUIP_RECEIVE");
    SendReadyStartSecretArea(start->room_server_id());
}

/// The server didn't give what is in it. The player may try once more, and then goes on without it.
void SecretAreaRoom::ShutBox() {
    Ref<Avatar> box = figure.Get();
    // The exchange sets the flag and yields its old value, so the first failure goes on to revive
    // the box and the second leaves the room. If the box is gone, the flag isn't touched and the
    // room is left at once.
    if (!box || std::exchange(triedAgain, true)) return SendReadyStartSecretArea(start->room_server_id());
    box->states.Revive();
    box->avatarBarContr->Talk([this] { OpenSelectPage(); });
}

void SecretAreaRoom::ShowOpenBox(EventArgs* args) {
    auto* opened = As<SecretAreaOpenBox>(args);
    if (!opened) return;
    const auto& items = opened->msg.rewards().normal().items();
    // Only the first reward is looked at, and it is taken from the bag by its guid. An empty list
    // and a guid the bag doesn't know both lead to the "none" branch.
    found = items.empty() ? nullptr : ServerData<ServerBagData>().GetEquip(items[0].equip().guid());
    SecretRoom room(*start);
    UIManager& ui = *UIManager::Instance();
    if (!found) {
        ui.ShowPromptByDesId("SECRETAREA_AWARD_EQUIP_NONE");
        // Even an empty box is confirmed, with no sale and guid 0. The fallback holds a copy of
        // the room's key instead of this, so it doesn't depend on the room object.
        if (RoomQuestions::MayAsk<GameMessage_CRSecretAreaConfirmEquip>([room] { SendReadyStartSecretArea(room.server); }))
            SendSecretAreaConfirmEquip(room, false, 0);
        return;
    }
    auto* window = dynamic_cast<EquipTipWindow*>(ui.OpenEnforceWindow(
        EnforceWindowPage::EquipTipWindow, std::make_shared<EquipTipWindowArgs>(found, nullptr, EquipMenu::Actions, nullptr, true)));
    if (!window) return;
    constexpr int overTheBar = 1200;
    window->SetSortingOrder(overTheBar);
    const Ref<EquipTip>& tip = window->GetCurEquipTip();
    // One pass wires "get" and the other "sell". The key and the guid are captured by value,
    // because a click may come after found has changed.
    for (bool sells : {false, true})
        tip->Get(sells ? "sell" : "get")->SetClick([room, sells, guid = found->guid](EventContext&) {
            if (RoomQuestions::MayAsk<GameMessage_CRSecretAreaConfirmEquip>()) SendSecretAreaConfirmEquip(room, sells, guid);
        });
    tip->Get<ResourcesComponent>("sell/n17")->Init(CommonEnum::GoldId, PriceOf(*found));
}

void SecretAreaRoom::ComfirmBox(EventArgs* args) {
    auto* answer = As<SecretAreaComfirmBox>(args);
    if (!answer) return;
    auto& bag = ServerData<ServerBagData>();
    Ref<ServerEquipData> equip = bag.GetEquip(answer->msg.equipguid());
    // The price is worked out from the equipment, so the notice has to come before RemoveEquip. If
    // the bag no longer holds it, the notice is left out and the removal is still called.
    if (answer->msg.sellitem()) {
        if (equip) ShowReward(CommonEnum::GoldId, PriceOf(*equip));
        return bag.RemoveEquip(answer->msg.equipguid());
    }
    // The bag may not have the piece under this guid; the one shown when the box opened then
    // supplies the name.
    if (!equip) equip = found;
    if (!equip) return;
    std::string name = fmt::format("[color={}]{}[/color]", ColorOfQuality(equip->ColorQuality()), equip->ShowName());
    UIManager::Instance()->ShowPromptByDesId("SECRETAREA_AWARD_EQUIP_QUALITY", {name});
}

/// Shells that find no room aren't counted.
void SecretAreaRoom::ShowReward(int item, int64_t amount) {
    const IItem* row = ItemSetMsgCtrl::GetItemTableData(item);
    UIManager& ui = *UIManager::Instance();
    // Only a gain of this currency can hit the limit; costs and other items are always announced.
    // With a limit of 500, holding 500 shows the "max" prompt instead of the amount.
    bool isFull = item == CommonEnum::SecretAreaCurrency && amount > 0 &&
                  ServerData<ServerBagData>().GetItemCount(item) >= ConstantDataTool::GetIntVal("secretarea_battle_money_limit");
    if (isFull) return ui.ShowPromptByDesId("SECRETAREA_MONEY_MAX");
    // The sign picks the wording and is then dropped: -30 is shown as a cost of 30. An item
    // without a table row appears by its number.
    ui.ShowPromptByDesId(amount < 0 ? "FUNCTION_MATERIAL_COST" : "SECRETAREA_AWARD",
                         {row ? LocalizedDataTool::GetString(row->GetName()) : std::to_string(item), Grouped(std::abs(amount))});
}

/// Heroes that stay walk to their new places; the others go, and new ones come. Whoever stands there to talk stays as well.
void SecretAreaRoom::ShowChangeHeroes(EventArgs* args) {
    auto* change = As<SecretAreaChangeHero>(args);
    if (!change) return;
    BattleField& field = *battle.field;
    // A copy, because the talker's record is added to it further down and must not get into the
    // start message.
    BattleField::Records heroes = change->msg.heros();
    *start->mutable_battleinit()->mutable_heros() = heroes;
    auto& team = *start->mutable_team_detail()->mutable_heroes();
    auto& blessings = *start->mutable_herobless();
    std::map<int64_t, int> blessed;  // a blessing goes where its hero goes
    // Has to be read before both lists are cleared. The lists are matched by index, and the
    // shorter one sets the end.
    for (int slot = 0; slot < std::min(team.size(), blessings.size()); ++slot) blessed[team[slot].guid()] = blessings[slot];
    team.Clear();
    blessings.Clear();
    // Empty positions keep their slot, so that both lists stay aligned. Heroes at 3 and 5 give
    // hero, blank, hero, blank, with blessing 0 for the blanks and for a hero who wasn't in the
    // team before.
    for (int pos = firstHero; pos <= lastHero; ++pos) {
        auto hero = std::ranges::find(heroes, pos, &BattleHeroInfo::pos);
        *team.Add() = hero == heroes.end() ? HeroInfo() : RecordOf(*hero);
        blessings.Add(hero == heroes.end() ? 0 : blessed[hero->ownerheroguid()]);
    }
    field.ResetAvatarInitPos({heroes.pointer_begin(), heroes.pointer_end()});
    // Walks over a copy of the list, since RemoveAvatar is called inside the loop.
    for (const auto& unit : std::vector(field.Avatars())) {
        if (unit->TeamId() != 1) continue;
        // To stay, a hero needs the same guid and the same position number. One who changed
        // position is removed here, and the record in heroes is what UpdateAvatarData gets for
        // them.
        bool stays = std::ranges::any_of(heroes, [&](const BattleHeroInfo& hero) {
            return hero.ownerheroguid() == unit->BattleHeroInfo().ownerheroguid() && hero.pos() == unit->pos.Number();
        });
        if (stays) {
            unit->StandAt(field.SeatOf(unit->realPos));
            unit->SavePosLayer();
        } else if (!unit->pos.IsGodBeast()) {
            field.RemoveAvatar(unit.Get());
        }
    }
    if (Ref<Avatar> talker = figure.Get()) *heroes.Add() = talker->BattleHeroInfo();
    field.UpdateAvatarData(heroes);
    field.CheckAvatarsDead();
}

void SecretAreaRoom::ShowAllHeroesRecover(EventArgs* args) {
    auto* reply = As<ReplyArgs<GameMessage_RCSecretAreaHealRET>>(args);
    if (!reply) return;
    const auto& guids = reply->msg.healheroguid();
    for (const auto& unit : std::vector(battle.field->Avatars())) {
        auto found = std::ranges::find(guids, unit->BattleHeroInfo().ownerheroguid());
        if (unit->pos.Number() > lastHero || found == guids.end()) continue;
        auto index = static_cast<int>(found - guids.begin());
        // The health lists run parallel to the guids. A list that is too short gives 0, which
        // leaves the maximum as it is and means full health below.
        auto entry = [index](const auto& list) { return index < list.size() ? list[index] : 0; };
        auto& attr = *unit->BattleHeroInfo().mutable_attr();
        int hp = entry(reply->msg.healherohp()), most = entry(reply->msg.healheromaxhp());
        if (most > 0) attr.set_maxhp(most);
        // Negative health skips the healing, though a new maximum has been stored by then. Zero
        // means full: with a maximum of 120 it becomes 120, which is why the maximum is set first.
        if (hp < 0) continue;
        if (hp == 0) hp = attr.maxhp();
        unit->events.AddBuffEffect(warmLight);
        // A dead unit is brought back through the same event handler as in a fight; a living one
        // only needs its number and its bar changed.
        if (unit->IsDead()) {
            GameBattleMsg::SkillEvent_Relive up;
            up.set_hp(hp);
            unit->events.OnRelive(up);
        } else {
            attr.set_hp(hp);
            unit->UpdateAvatarBar(false);
        }
    }
    if (AudioManager* audio = AudioManager::Instance()) audio->PlayEffect(healSound);
}

/// One after the other, so that each can be read.
Routine SecretAreaRoom::ShowRewards(rewardsInfo rewards) {
    // The rewards come by value because the routine goes on after the caller's message may be
    // gone. It uses no state of the room.
    constexpr double between = 1.1;
    for (const itemInfo& item : rewards.items()) {
        ShowReward(item.id(), item.nums());
        co_await Seconds(between);
    }
}

/// What a fight has brought: first the things, then a blessing.
Routine SecretAreaRoom::WaitShowSelectItem() {
    float delay = ConstantDataTool::GetFloatVal("secretarea_item_delay_time");
    UIManager& ui = *UIManager::Instance();
    co_await Seconds(delay);
    // Entries of 0 or less don't count as items. Without a real item, or without startItems, the
    // draw window and the second wait are skipped and the blessing follows directly.
    if (startItems && std::ranges::any_of(startItems->msg.rewarditemlist(), [](int item) { return item > 0; })) {
        ui.OpenEnforceWindow(EnforceWindowPage::DrawBattleItemWindow, startItems);
        co_await Seconds(delay);
    }
    ui.CloseEnforceWindow(EnforceWindowPage::DrawBattleItemWindow);
    // Built only after the waits, so that it carries the room's flags as they are now.
    auto data = Data();
    data->secretAreaStartItem = startItems;
    ui.OpenEnforceWindow(EnforceWindowPage::BlessWindow, data);
}

}  // namespace Orvane
