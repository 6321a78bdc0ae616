/*
 * Keeps the client's copy of the player's record, and the list of his buffs. InitDataFromServer
 * sets the whole record; until then readers fall back to a default and writers do nothing. Later
 * OnDataRefresh overwrites the fields that a refresh brings, while Update adds recovered stamina
 * between the server's messages. Finished guides pass through GuideReports, which is told of new
 * ones and has a say in the list kept here.
 */
#include "data/server_player_data.h"

#include <algorithm>

#include "data/constant_table.h"
#include "data/server_data.h"
#include "data/small_tables.h"
#include "data/story/guide_reports.h"
#include "data/time_data_tool.h"
#include "engine/game_engine.h"
#include "protocol/account.pb.h"
#include "protocol/pve.pb.h"

namespace Orvane {

using GameMessage::summonerInfo;

// Defined here because summonerInfo is complete in this file, which the owning pointer needs to
// delete it.
ServerPlayerData::ServerPlayerData() = default;
ServerPlayerData::~ServerPlayerData() = default;

std::string ServerPlayerData::Name() const {
    return playerData ? playerData->charname() : "";
}
int64_t ServerPlayerData::Guid() const {
    return playerData ? playerData->guid() : 0;
}
int ServerPlayerData::Portrait() const {
    return playerData ? playerData->portrait() : 0;
}
int ServerPlayerData::PortraitFrame() const {
    return playerData ? playerData->portraitframe() : 0;
}
int ServerPlayerData::Level() const {
    return playerData ? playerData->level() : 0;
}
int64_t ServerPlayerData::GuildId() const {
    return playerData ? playerData->guildid() : 0;
}
int64_t ServerPlayerData::CreateTime() const {
    return playerData ? playerData->createtime() : 0;
}
int ServerPlayerData::Checkpoint() const {
    return playerData ? playerData->checkpoint() : 0;
}
bool ServerPlayerData::IsReviewSwitch() const {
    return playerData && playerData->reviewswitch() > 0;
}

int64_t ServerPlayerData::AssistHero() const {
    return playerData ? playerData->assist_hero() : 0;
}
// An empty optional leaves its count alone, so one of the two bags can be changed without knowing
// the other's value.
void ServerPlayerData::SetBagExtendTimes(std::optional<int> heroes, std::optional<int> equips) {
    if (!playerData) return;
    if (heroes) playerData->set_herobag_extendtimes(*heroes);
    if (equips) playerData->set_equipbag_extendtimes(*equips);
}

int ServerPlayerData::MaxStamina() const {
    return Tables::Get<StaminaDataSet>().GetMaxStamina(Level());
}

int64_t ServerPlayerData::GetCurrenyCount(int id) const {
    if (!playerData) return 0;
    switch (id) {
        case CurrencyId::Exp: return playerData->exp();
        case CurrencyId::Stamina: return playerData->stamina();
        case CurrencyId::Currency1: return playerData->currency_1();
        case CurrencyId::Currency2: return playerData->currency_2();
        case CurrencyId::Gold: return playerData->gold();
        // The ids leave out 20000000 while the tokens count on: 19000000 is token_4 and 21000000
        // is token_5. The field can't be computed from the id, so a new currency needs its own
        // case; without one it counts as 0.
        case 16000000: return playerData->token_1();
        case 17000000: return playerData->token_2();
        case 18000000: return playerData->token_3();
        case 19000000: return playerData->token_4();
        case 21000000: return playerData->token_5();
        case 22000000: return playerData->token_6();
        case 23000000: return playerData->token_7();
        case 24000000: return playerData->token_8();
        case 25000000: return playerData->token_9();
        case 26000000: return playerData->token_10();
        default: return 0;
    }
}

// Tells two cases apart: -1 means that no list has come, 0 that the list is there but has no entry
// for this id.
int ServerPlayerData::GetCurrenyBuyTimes(int id) const {
    if (!playerData || !playerData->has_buytimeslist()) return -1;
    for (const auto& entry : playerData->buytimeslist().list())
        if (entry.id() == id) return entry.times();
    return 0;
}

void ServerPlayerData::InitDataFromServer(const summonerInfo& record) {
    // Replaces the old record entirely, so what was changed only on the client since the last one
    // is gone.
    playerData = std::make_unique<summonerInfo>(record);
    const std::vector<int> complete(record.newbiecomplete().begin(), record.newbiecomplete().end());
    ServerData<GuideReports>().Repeat(complete);
    UpdateNewBie(complete);
    if (record.has_timestamp()) TimeDataTool::SetServerTime(record.timestamp());
}

void ServerPlayerData::OnDataRefresh(const GameMessage::GameMessage_GCAttrRefresh& refresh) {
    if (!playerData) return;
    const auto& attr = refresh.attr();
    int before = playerData->level();
    // Called before the fields are copied: a listener that reads the player still sees the old
    // level, and gets the new one as an argument.
    if (attr.level() > before && levelUp) levelUp(before, attr.level());

    // Both records name their fields alike; what is present in the refresh replaces the player's.
    const auto& from = *attr.GetReflection();
    const auto& to = *playerData->GetReflection();
    std::vector<const google::protobuf::FieldDescriptor*> present;
    from.ListFields(attr, &present);
    for (const auto* field : present) {
        if (field->name() == "guildunlock") continue;
        // A field added to the refresh must exist in the player's record under the same name and
        // with the same type.
        const auto* own = playerData->GetDescriptor()->FindFieldByName(field->name());
        switch (field->cpp_type()) {
            case google::protobuf::FieldDescriptor::CPPTYPE_INT32: to.SetInt32(playerData.get(), own, from.GetInt32(attr, field)); break;
            case google::protobuf::FieldDescriptor::CPPTYPE_INT64: to.SetInt64(playerData.get(), own, from.GetInt64(attr, field)); break;
            case google::protobuf::FieldDescriptor::CPPTYPE_BOOL: to.SetBool(playerData.get(), own, from.GetBool(attr, field)); break;
            // Takes whatever is left for a single message. A string, enum or repeated field would
            // need a case of its own.
            default: to.MutableMessage(playerData.get(), own)->CopyFrom(from.GetMessage(attr, field)); break;
        }
    }
    if (playerData->level() != before) playerData->clear_staminauplimit();  // it was another level's
    if (attr.has_timestamp()) TimeDataTool::SetServerTime(attr.timestamp());
    if (attr.has_stamina() && staminaChanged) staminaChanged();
}

void ServerPlayerData::Update() {
    if (!playerData || playerData->stamina() >= MaxStamina()) return;
    // Zero stands for not read yet; the constants are looked up when stamina is first missing and
    // then kept.
    if (!manual_overtime) manual_overtime = ConstantDataTool::GetIntVal("manual_overtime");
    if (!manual_overtime_num) manual_overtime_num = ConstantDataTool::GetIntVal("manual_overtime_num");
    if (playerData->laststaminarecover() + manual_overtime >= TimeDataTool::GetCurrentTimeAsLong()) return;
    playerData->set_stamina(playerData->stamina() + manual_overtime_num);
    // Moves on by one interval, not to the current time, so no part of the wait is lost. With an
    // interval of 300, a last recovery at 1000 and the clock at 1950, three calls add a portion
    // each and leave 1900; the next portion is due once the clock has passed 2200.
    playerData->set_laststaminarecover(playerData->laststaminarecover() + manual_overtime);
    EventSystem::Instance()->PostEvent(MessageDefine::StaminaRecover);
}

void ServerPlayerData::SetNewBie(int id) {
    // A guide that is already in the list is not reported a second time.
    if (!playerData || CheckNewBie(id)) return;
    playerData->add_newbiecomplete(id);
    ServerData<GuideReports>().Tell(id);
}

bool ServerPlayerData::CheckNewBie(int id) const {
    return playerData && std::ranges::find(playerData->newbiecomplete(), id) != playerData->newbiecomplete().end();
}

void ServerPlayerData::UpdateNewBie(const std::vector<int>& ids) {
    if (!playerData) return;
    // GuideReports decides on the final list, so the record may hold other ids than those passed
    // in.
    std::vector<int> all = ServerData<GuideReports>().With(ids);
    playerData->mutable_newbiecomplete()->Assign(all.begin(), all.end());
}

void ServerPlayerData::SaveCheckpoint(int storyId) {
    // The checkpoint only moves forward. At 5, the stories 3 and 5 change nothing, while 7 is
    // stored and sent.
    if (!playerData || playerData->checkpoint() >= storyId) return;
    playerData->set_checkpoint(storyId);
    GameMessage::GameMessage_CGCheckPoint reached;
    reached.set_checkpoint(storyId);
    GameEngine::Send(reached, Reply::None);
}

void ServerPlayerData::AddFirstExchange(int chargeid) {
    // Keeps each id once, however often the same charge is reported.
    if (playerData && std::ranges::find(playerData->currency_exchange(), chargeid) == playerData->currency_exchange().end())
        playerData->add_currency_exchange(chargeid);
}

ServerBuffData::ServerBuffData() = default;
ServerBuffData::~ServerBuffData() = default;

void ServerBuffData::RequireData() {
    GameEngine::Send(GameMessage::GameMessage_CGGetBuffList());
}

void ServerBuffData::InitBuffFromServer(const GameMessage::GameMessage_CGGetBuffListRET& reply) {
    // The whole list is replaced, so pointers from the two lookups below must not be kept beyond
    // the next answer.
    infos.assign(reply.bufflist().begin(), reply.bufflist().end());
    EventSystem::Instance()->PostEvent(MessageDefine::OnUpdateBuffUp);
}

const GameMessage::buffInfo* ServerBuffData::GetBuffInfoByGUID(int64_t guid) const {
    auto found = std::ranges::find(infos, guid, &GameMessage::buffInfo::guid);
    return found == infos.end() ? nullptr : &*found;
}

const GameMessage::buffInfo* ServerBuffData::GetBuffInfoById(int id) const {
    // If several buffs share an id, the first in the server's order is returned; the guid lookup
    // is the one to use for a particular buff.
    auto found = std::ranges::find(infos, id, &GameMessage::buffInfo::id);
    return found == infos.end() ? nullptr : &*found;
}

}  // namespace Orvane
