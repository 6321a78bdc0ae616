/*
 * Holds the player's secret-area state as the server reports it: worn halidoms, the bag,
 * difficulty, maps and curses. RequireData asks for it, and the handler set up by Register passes
 * the answer to InitDataFromServer, which replaces the old state. Records from the server become
 * ServerHalidomData through Of, which looks up their table rows, so the tables have to be loaded
 * before. UpdateLuckyDrawHaliDom later merges drawn copies into the bag and keeps the worn ones in
 * step. Two free functions reset the heroes after a run and write out a halidom's attributes.
 */
#include "data/secret_area/server_secret_data.h"

#include <algorithm>
#include <utility>

#include "data/constant_table.h"
#include "data/hero/server_hero_data.h"
#include "data/instances/opening_table.h"
#include "data/localized_data_tool.h"
#include "data/refusal.h"
#include "data/secret_area/secret_area_tables.h"
#include "data/server_data.h"
#include "data/time_data_tool.h"
#include "engine/game_engine.h"
#include "engine/network/message_dispatcher.h"
#include "protocol/secret_area.pb.h"
#include "protocol/shared.pb.h"

namespace Orvane {

using namespace GameMessage;

// An id without a table row gives none, so a value made here has a rawData that isn't null. The
// code below relies on that and reads rawData unchecked. The row still belongs to the tables.
std::optional<ServerHalidomData> ServerHalidomData::Of(const HalidomData& record) {
    const auto* row = Tables::Get<SecretareaDataSet>().GetHalidom(record.id());
    if (!row) return std::nullopt;
    return ServerHalidomData{row, record.level(), record.exp()};
}

// The constants are read once, here, so the constant table has to be loaded before this object is
// made.
ServerSecretData::ServerSecretData()
    : secretarea_battle_moneyid(ConstantDataTool::GetIntVal("secretarea_battle_moneyid")),
      classes{ConstantDataTool::GetIntVal("secretarea_class_1"), ConstantDataTool::GetIntVal("secretarea_class_2"),
              ConstantDataTool::GetIntVal("secretarea_class_3")} {}

void ServerSecretData::Register(MessageDispatcher& dispatcher) {
    // The handler captures nothing and looks up the data object when a reply comes, so it isn't
    // bound to one instance.
    dispatcher.On([](const GameMessage_GCSecretAreaInfoRET& reply) { ServerData<ServerSecretData>().InitDataFromServer(reply); },
                  "GameMessageDispatcher.OnGCFetchSecretArea");
}

void ServerSecretData::RequireData() {
    GameEngine::Send(GameMessage_CGSecretAreaInfo(), Reply::Needed);
}

void ServerSecretData::InitDataFromServer(const GameMessage_GCSecretAreaInfoRET& reply) {
    // Such a reply leaves the present state as it is.
    if (BringsNothing(reply)) return;
    UpdateEquipedHalidom(reply.halidombox());
    UpdateHalidomBag(reply.halidomlist());
    difficulty = reply.difficulty();
    mapList.assign(reply.maplist().begin(), reply.maplist().end());
    curseList.clear();
    // The order matters, because GetCurseList leaves out curses from the end. An id without a row
    // stays in the list as null and still counts there, so readers have to check for it.
    for (int id : reply.cursehalidomlist()) curseList.push_back(Tables::Get<SecretareaDataSet>().GetHalidom(id));
}

void ServerSecretData::UpdateEquipedHalidom(const HalidomRecords& box) {
    equipedHalidomList.clear();
    // A record without a row becomes an empty slot and isn't dropped; if the third record has
    // none, index 2 is empty and the fourth halidom stays at index 3.
    for (const HalidomData& record : box) equipedHalidomList.push_back(ServerHalidomData::Of(record));
}

void ServerSecretData::UpdateHalidomBag(const HalidomRecords& list) {
    halidomBag.clear();
    for (const HalidomData& record : list) AddHalidomToBag(record);
}

void ServerSecretData::AddHalidomToBag(const HalidomData& record) {
    // Unlike the worn list, the bag has no fixed places, so a record without a row is simply left
    // out.
    if (auto halidom = ServerHalidomData::Of(record)) halidomBag.push_back(*halidom);
}

// The pointer leads into the bag itself; use it before the bag next changes.
const ServerHalidomData* ServerSecretData::GetHalidomInBag(int id) const {
    auto found = std::ranges::find(halidomBag, id, [](const ServerHalidomData& one) { return one.rawData->id; });
    return found == halidomBag.end() ? nullptr : &*found;
}

// The worn list holds its own copies, so a change in the bag doesn't reach it by itself. Nothing
// happens if the halidom isn't worn.
void ServerSecretData::RefreshEquipHalidom(const ServerHalidomData& now) {
    auto worn = std::ranges::find_if(equipedHalidomList, [&](const auto& slot) { return slot && slot->Is(now); });
    if (worn != equipedHalidomList.end()) *worn = now;
}

namespace {

/// Each copy teaches a halidom something until it knows all; the one that brings it there is also worth its gold.
HalidomProcessRes ProcessReward(ServerHalidomData& halidom, std::span<const ServerHalidomData> copies, bool isNew) {
    // Refers to the table row, not to the halidom, so it stays good while the halidom is
    // overwritten below.
    const auto& row = *halidom.rawData;
    HalidomProcessRes result{.id = row.id, .isNew = isNew};
    if (isNew) {
        // The first copy of a new halidom is the halidom itself and teaches nothing, so only the
        // copies after it are counted. This needs at least one copy.
        halidom = copies.front();
        copies = copies.subspan(1);
    }
    result.startLevel = result.endLevel = halidom.level;
    result.startExp = result.endExp = halidom.exp;
    bool full = halidom.level >= row.levelmax;
    for (const ServerHalidomData& copy : copies) {
        // A copy carries the level and points reached with it, so the last one gives the end state
        // and nothing is added up here.
        result.endLevel = copy.level;
        result.endExp = copy.exp;
        bool complete = halidom.level >= row.levelmax;
        if (!full) result.expAdd += row.singleexp;
        if (full || complete) result.moneyAdd += row.goldprice;
        full = full || complete;
        // Has to compare before the halidom takes over the copy's level; after that the two would
        // be equal.
        result.isUp = result.isUp || copy.level > halidom.level;
        halidom = copy;
    }
    result.data = halidom;
    return result;
}

}  // namespace

// Results come in the order of the bag, then the new ones in the order drawn. With 3 and 8 in the
// bag, a draw of 9, 8, 9, 3 gives results for 3, 8 and 9, the last one new and made from two
// copies.
std::vector<HalidomProcessRes> ServerSecretData::UpdateLuckyDrawHaliDom(const HalidomRecords& copies) {
    std::vector<std::vector<ServerHalidomData>> groups;
    for (const HalidomData& record : copies) {
        auto copy = ServerHalidomData::Of(record);
        if (!copy) continue;
        // Reading front() is possible because a new group gets its first copy at once.
        auto group = std::ranges::find_if(groups, [&](const auto& one) { return one.front().Is(*copy); });
        (group == groups.end() ? groups.emplace_back() : *group).push_back(*copy);
    }
    std::vector<HalidomProcessRes> results;
    for (ServerHalidomData& owned : halidomBag) {
        auto group = std::ranges::find_if(groups, [&](const auto& one) { return one.front().Is(owned); });
        if (group == groups.end()) continue;
        results.push_back(ProcessReward(owned, *group, false));
        RefreshEquipHalidom(owned);
        // What is left after the loop are the halidoms that the bag doesn't have yet.
        groups.erase(group);
    }
    // The bag grows only after the loop over it has ended, since growing may move the elements
    // that loop refers to. The new element starts as the first copy because ProcessReward reads
    // its rawData at once.
    for (const auto& group : groups) results.push_back(ProcessReward(halidomBag.emplace_back(group.front()), group, true));
    return results;
}

// True means that the instance is open today. No row means no limit, while a row whose weekopen
// lacks today's number gives false.
bool ServerSecretData::ChallengeTimeIsUp(int limitId) {
    const InstanceUnlockTableData* row = Tables::Get<InstanceUnlockDataSet>().InstanceUnlockList.Find(limitId);
    return !row || std::ranges::count(row->weekopen, TimeDataTool::GetDayOfWeek(TimeDataTool::GetCurrentTime())) > 0;
}

const SecretareaMapResTableData* ServerSecretData::GetMapId(int level) const {
    // Levels count from 0 here: with three maps, 0 to 2 are valid.
    if (level < 0 || static_cast<size_t>(level) >= mapList.size()) return nullptr;
    return Tables::Get<SecretareaDataSet>().GetMapRes(mapList[static_cast<size_t>(level)]);
}

std::vector<const SecretareaHalidomAndCurseTableData*> ServerSecretData::GetCurseList(int level) const {
    // The level counts from 0 and the class limits from 1, hence the added 1.
    int all = static_cast<int>(curseList.size()), reached = level + 1;
    // Checked from the highest limit down, so the limits have to ascend. With limits 3, 6 and 9
    // and four curses, level 1 shows none, level 2 two, level 5 three and level 8 all four.
    int count = reached >= classes[2] ? all : reached >= classes[1] ? all - 1 : reached >= classes[0] ? all - 2 : 0;
    // With a single curse the first class would come to -1, which would put the end before the
    // beginning.
    return {curseList.begin(), curseList.begin() + std::max(count, 0)};
}

void ForgetSecretWounds() {
    auto& own = ServerData<ServerHeroData>();
    for (const auto& unit : own.GetAllHeroBase()) unit->SetSecretAreaHeroBlood(0);
    for (const auto& hero : own.GetNormalHeroList()) {
        if (!hero->GetSecretAreaHeroIsExplore()) continue;
        // Changes one field in a copy and hands the whole back, so the rest of the hero's info is
        // kept.
        HeroInfo back = hero->Info();
        back.set_secretareaexpedition(0);
        hero->SetInfo(back);
    }
}

// Lines begin with a line break, so the text can follow a heading directly. With hpfabs 100 and
// atkpercent 5 it holds two lines, ending in +100 and +5%; values of 0 or less are left out, and
// an unknown level gives an empty text.
std::string GetHalidomAttr(int property, int level) {
    const auto* row = Tables::Get<SecretareaDataSet>().GetSecretareaHalidomLevel(property, level);
    if (!row) return {};
    std::string text;
    for (auto [value, label, percent] :
         {std::tuple(row->hpfabs, "HP", false), std::tuple(row->hppercent, "HPADDITION", true), std::tuple(row->atkfabs, "ATTACK", false),
          std::tuple(row->atkpercent, "ATTACKADDITION", true), std::tuple(row->deffabs, "DEFENCE", false),
          std::tuple(row->defpercent, "DEFENCEADDITION", true), std::tuple(row->speedfabs, "SPEED", false),
          std::tuple(row->exceptionresist, "EXCEPTIONRESIST", true)})
        if (value > 0) text += fmt::format("\n{} +{}{}", LocalizedDataTool::GetString(std::string(label)), value, percent ? "%" : "");
    return text;
}

}  // namespace Orvane
