/*
 * Lists the player's active drop buffs in one of two forms: all of them with name and description,
 * or only those that count in a given level. Each rebuild empties both lists into their pools and
 * fills one from the server's data. The update event repeats the form shown last, which is told by
 * whether a level is remembered. Entries that end by time hang on the engine's countdowns by their
 * text object, so they must be taken off there before they go back to a pool.
 */
#include "widgets/drop_buffs.h"

#include <algorithm>

#include "data/constant_table.h"
#include "data/item/drop_tables.h"
#include "data/level/level_table.h"
#include "data/localized_data_tool.h"
#include "data/server_data_manager.h"
#include "data/time_data_tool.h"
#include "engine/game_engine.h"
#include "protocol/shared.pb.h"
#include "ui/ui_tool.h"
#include "widgets/words.h"

namespace Orvane {
namespace {

constexpr int byNumber = 3;  ///< it ends after so many battles; the others by time

// Without a data manager this is one shared empty list, so callers can loop over the reference
// without asking.
const std::vector<GameMessage::buffInfo>& Active() {
    static const std::vector<GameMessage::buffInfo> none;
    auto* hub = ServerDataManager::Instance();
    return hub ? hub->serverBuffData.Infos() : none;
}

bool SomeEndByTime() {
    return std::ranges::any_of(Active(), [](const auto& buff) { return buff.dislodgetype() != byNumber; });
}

const DropBuffConfigTableData* Row(int id) {
    return Tables::Get<DropBuffDataSet>().DropBuffConfigList.Find(id);
}

}  // namespace

/// It has another name in the battle's list.
Ref<Object> BuffUpInfo::Time() const {
    return Get(GetChild("time") ? "time" : "buffTime");
}

void BuffUpInfo::Init(const GameMessage::buffInfo& info, bool beside) {
    // The entry may come from a pool, and an earlier countdown would go on writing into the same
    // text.
    StopCounting();
    const DropBuffConfigTableData* row = Row(info.id());
    Get("icon/icon")->SetIcon(row ? UITool::GetPublicRes(row->pic) : "");
    Get("icon/corner")->SetIcon(row ? UITool::GetPublicRes(row->pic2) : "");
    if (info.dislodgetype() == byNumber) {
        Time()->SetText(LocalizedDataTool::GetStringWithFormat("DROPBUFF_TIMES", info.remain_times()));
    } else {
        int64_t end = info.invalid_time();
        RefreshRestTime(end);
        // The countdown can outlast this entry, hence the weak reference; `end` is copied, so
        // nothing here holds on to `info`.
        GameEngine::Instance()->countDowns.Add(*Time(), end, false, nullptr, [self = WeakRef<BuffUpInfo>(this), end](int64_t) {
            if (self) self.Get()->RefreshRestTime(end);
        });
        RefreshRestTime(end);
    }
    if (beside) return;
    // What is counted rests while something else works by time.
    GetController("state")->SetIndex(info.dislodgetype() == byNumber && SomeEndByTime());
    Get("buffName")->SetText(row ? Describe(row->name) : "");
    Get("buffInfo")->SetText(row ? Describe(row->des) : "");
}

void BuffUpInfo::RefreshRestTime(int64_t end) {
    std::string left = TimeDataTool::RemainTime(TimeDataTool::GetDateTime(end), false);
    Time()->SetText(left.empty() ? LocalizedDataTool::GetString("DROPBUFF_LESS_THEN_1MIN") : left);
}

void BuffUpInfo::StopCounting() {
    if (auto* engine = GameEngine::Instance()) engine->countDowns.Remove(Time().Get());
}

void BuffItemList::OnConstruct() {
    events.On(MessageDefine::OnUpdateBuffUp, this, &BuffItemList::RefreshBuff, "BuffItemList.RefreshBuff");
}

void BuffItemList::InitBuffList() {
    Clear();
    level = nullptr;
    GetController("type")->SetIndex(0);
    for (const auto& buff : Active())
        if (auto* item = dynamic_cast<BuffUpInfo*>(Get<List>("buffList")->AddItemFromPool().Get())) item->Init(buff, false);
}

void BuffItemList::InitTimeList(const LevelInfoData& shown) {
    Clear();
    // Remembered before the checks below, so that a later update asks them again. Only the address
    // is kept: the level must live as long as this list can refresh.
    level = &shown;
    GetController("type")->SetIndex(1);
    auto* hub = ServerDataManager::Instance();
    bool tooEarly = !hub || hub->playerData.Level() < ConstantDataTool::GetIntVal("dropbuff_level_limit");
    if (tooEarly || (shown.gameplayType == 1 && shown.difficultyType < 1)) return;
    for (const auto& buff : Active()) {
        const DropBuffConfigTableData* row = Row(buff.id());
        // A buff without a row, or whose row names no gameplay types, counts everywhere; one that
        // names 2 and 5 counts only in levels of these two.
        bool counts =
            !row || row->gameplaytype.empty() || std::ranges::find(row->gameplaytype, shown.gameplayType) != row->gameplaytype.end();
        // With one buff by number and one by time, only the second is listed. The question goes to
        // all active buffs, even to those that don't count in this level.
        if (!counts || (buff.dislodgetype() == byNumber && SomeEndByTime())) continue;
        if (auto* item = dynamic_cast<BuffUpInfo*>(Get<List>("timeList")->AddItemFromPool().Get())) item->Init(buff, true);
    }
}

void BuffItemList::RefreshBuff() {
    if (level) InitTimeList(*level);
    else InitBuffList();
}

void BuffItemList::Clear() {
    for (const char* name : {"buffList", "timeList"}) {
        Ref<List> list = Get<List>(name);
        for (const Ref<Object>& child : list->Children())
            if (auto* item = dynamic_cast<BuffUpInfo*>(child.Get())) item->StopCounting();
        list->RemoveChildrenToPool();
    }
}

std::vector<int> BuffItemList::GetItemList() const {
    std::vector<int> ids;
    for (const auto& buff : Active()) ids.push_back(buff.id());
    return ids;
}

void BuffItemList::Dispose() {
    if (IsDisposed()) return;
    // The children must still be there for their countdowns to be found, so this comes before the
    // base class takes the component apart.
    Clear();
    events.Clear();
    Component::Dispose();
}

}  // namespace Orvane
