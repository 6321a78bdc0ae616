/*
 * Fills the cards of the beginners' mission groups and the map of the group that the player opens.
 * A tap on an unlocked card stores its group and turns the page controller to the map; ShowMap
 * then places that group's missions and colours the lines between them. Table rows say what
 * exists, while the server's list says how far the player is. The stored group is a pointer into
 * the tables, and without one ShowMap turns back to the cards.
 */
#include "missions/mission_maps.h"

#include <algorithm>
#include <set>

#include "data/constant_table.h"
#include "data/localized_data_tool.h"
#include "data/server_data.h"
#include "missions/mission_info_window.h"
#include "missions/missions.h"
#include "toolkit/list.h"
#include "toolkit/loader.h"
#include "toolkit/progress_bar.h"
#include "ui/ui_manager.h"
#include "ui/ui_tool.h"
#include "widgets/item_icons.h"

namespace Orvane {
namespace {

constexpr int cardCount = 6;

const MissionDataSet& Table() {
    return Tables::Get<MissionDataSet>();
}

int PlacesOf(int group) {
    const auto* rows = Table().GetGuidItemList(group);
    return rows ? static_cast<int>(rows->size()) : 0;
}

/// All places of a map. The server may say nothing yet of those that aren't open.
ServerMissionDataList::List OnMap(int group) {
    ServerMissionDataList::List places = Missions().InGroup(group);
    const auto* rows = Table().GetGuidItemList(group);
    // Rows whose id the server's list lacks get an entry made from the id alone. With rows 1 to 5
    // and server entries for 1 and 2, entries for 3, 4 and 5 are added.
    for (const MissionTableData* row : rows ? *rows : std::vector<const MissionTableData*>())
        if (std::ranges::find(places, row->id, &ServerMissionData::id) == places.end())
            places.push_back(MakeRef<ServerMissionData>(row->id));
    return places;
}

std::string LevelLockText(const GuideMissionTableData& group) {
    return LocalizedDataTool::GetStringWithFormat("LEADER_LOCK", group.unlocklv);
}

// Names the group and the mission that have to be done first. If either row isn't in the tables,
// an empty string takes its place in the text.
std::string MissionLockText(const GuideMissionTableData& group) {
    const GuideMissionTableData* before = Table().GuideMissionTableList.Find(group.unlockgroup);
    const MissionTableData* mission = Table().MissionList.Find(group.unlockmission);
    return LocalizedDataTool::GetStringWithFormat("GUIDEMISSION_UNLOCK", before ? LocalizedDataTool::GetString(before->name_des) : "",
                                                  mission ? mission->name : "");
}

void ShowProgress(Component& view, const GuideMissionTableData& group) {
    view.Get("name")->SetText(LocalizedDataTool::GetString(group.name_des));
    view.Get("num")->SetText(std::to_string(group.num));
    Ref<ProgressBar> bar = view.Get<ProgressBar>("missionProgress");
    bar->SetMax(std::max(1, PlacesOf(group.missiongroupid)));
    bar->SetValue(Missions().CompleteCount(group.missiongroupid));
}

}  // namespace

// The page is held by reference and has to outlive this object.
MissionMaps::MissionMaps(Component& page)
    : page(page), cards(page.Get<Component>("GuideComponent")), map(page.Get<Component>("guideMission/guideMissiongroup")) {}

// A card belongs to a position in the table, not to a group id: the third row gets guide3. The
// count also goes on past a card that isn't found, so later groups keep their numbers. Rows after
// the sixth are not visited.
void MissionMaps::EachCard(const std::function<void(Component& card, int group)>& visit) const {
    int number = 0;
    for (const GuideMissionTableData& group : Table().GuideMissionTableList)
        if (Ref<Component> card = ++number <= cardCount ? cards->Find<Component>("guide" + std::to_string(number)) : nullptr)
            visit(*card, group.missiongroupid);
}

void MissionMaps::ShowIndex() {
    // EachCard reaches only cards that have a group, so all are hidden first: with four groups,
    // guide5 and guide6 stay hidden.
    for (int number = 1; number <= cardCount; ++number)
        if (Ref<Object> card = cards->Find<Object>("guide" + std::to_string(number))) card->SetVisible(false);
    EachCard([this](Component& card, int group) {
        card.SetVisible(true);
        ShowCard(card, *Table().GuideMissionTableList.Find(group));
    });
}

void MissionMaps::ShowCard(Component& card, const GuideMissionTableData& group) {
    bool level = Missions().IsLevelLock(group.missiongroupid), mission = Missions().IsPreMissionLock(group.missiongroupid);
    ShowProgress(card, group);
    // The first line takes the level lock if there is one, otherwise the mission lock; the second
    // is filled only when both hold. The sum below picks the page for 0, 1 or 2 locks.
    card.Get("lockdes")->SetText(level ? LevelLockText(group) : mission ? MissionLockText(group) : "");
    card.Get("lockdes2")->SetText(level && mission ? MissionLockText(group) : "");
    card.GetController("unlockdes")->SetIndex(level + mission);
    // These values are page numbers of the card's state controller, so their order matters. A lock
    // outranks completion.
    enum State { Complete, Doing, Locked };
    bool done = Missions().CompleteCount(group.missiongroupid) >= PlacesOf(group.missiongroupid);
    card.GetController("state")->SetIndex(level || mission ? Locked : done ? Complete : Doing);
    card.Get<Loader>("icon")->SetUrl(UITool::GetMissionIcon(group.backpic));
    // A tap on a reward tells what it is, the rest of the card opens the map.
    IconBase::Fill(*card.Get<List>("itemList"), ClientRewardListTool::GetShowItemList(group.RewardItems()), true, true);
    // The handler refers to the table row itself, so the tables must stay loaded while cards can
    // be tapped. It climbs from the touched part through its parents and gives up if it meets
    // itemList.
    card.SetClick([this, &group](EventContext& context) {
        for (Object* part = context.initiator.Get(); part; part = part->Parent())
            if (part->name == "itemList") return;
        OnCard(group);
    });
}

void MissionMaps::OnCard(const GuideMissionTableData& group) {
    UIManager& ui = *UIManager::Instance();
    // The locks are read anew at the tap, since they may have changed after the card was drawn. If
    // both hold, only the level is named.
    if (Missions().IsLevelLock(group.missiongroupid)) return ui.ShowPopWarning(LevelLockText(group));
    if (Missions().IsPreMissionLock(group.missiongroupid)) return ui.ShowPopWarning(MissionLockText(group));
    // This has to precede the page change: the window's tab handler leads to ShowMap, which needs
    // the group.
    open = &group;
    if (map->Scroll()) map->Scroll()->SetPosX(0);
    page.GetController("type")->SetPage("guideInfo");
}

void MissionMaps::ShowMap() {
    if (!open) return page.GetController("type")->SetPage("guide");
    ShowProgress(*page.Get<Component>("guideMission"), *open);
    map->GetController("layout")->SetPage(open->uipage);
    int places = ConstantDataTool::GetIntVal("mission_max");
    ServerMissionDataList::List missions = OnMap(open->missiongroupid);
    for (int number = 1; number <= places; ++number) {
        Ref<Component> place = map->Find<Component>("mission" + std::to_string(number));
        if (!place) continue;
        // A mission stands where its showpriority says: priority 4 goes to mission4. Places that
        // no mission claims are hidden, and numbers without a component are passed over.
        auto mission = std::ranges::find_if(missions, [&](const auto& one) { return one->missionData->showpriority == number; });
        place->SetVisible(mission != missions.end());
        if (mission != missions.end()) ShowPlace(*place, *mission);
    }
    LightLines(missions);
}

void MissionMaps::ShowPlace(Component& place, const Ref<ServerMissionData>& mission) const {
    const MissionTableData& row = *mission->missionData;
    place.Get("name")->SetText(row.name);
    place.Get<Loader>("icon")->SetUrl(UITool::GetMissionIcon(row.icon));
    place.GetController("state")->SetIndex(mission->status);
    place.GetController("start")->SetIndex(row.frontmissionid.empty() ? 0 : 1);
    // The handler holds its own reference, because the list in ShowMap, which may be the only
    // other holder of an added entry, ends with that call.
    place.SetClick([mission](EventContext&) {
        UIManager::Instance()->OpenEnforceWindow(EnforceWindowPage::MissionGuideInfoWindow,
                                                 std::make_shared<MissionInfoWindowArgs>(mission));
    });
}

void MissionMaps::LightLines(const ServerMissionDataList::List& missions) const {
    std::set<int> lit;
    for (const auto& mission : missions) {
        const MissionTableData& row = *mission->missionData;
        // A mission lights its unlockline as soon as it no longer waits, and its line once it is
        // complete or claimed. The set joins them all, so one mission is enough to light a line
        // that several share.
        if (mission->status != ServerMissionDataList::Waiting) lit.insert(row.unlockline.begin(), row.unlockline.end());
        if (mission->status == ServerMissionDataList::Claimed || mission->status == ServerMissionDataList::Complete)
            lit.insert(row.line.begin(), row.line.end());
    }
    for (int number = 0; number < ConstantDataTool::GetIntVal("line_max"); ++number) {
        Ref<Component> line = map->Find<Component>("line" + std::to_string(number));
        // Lines count from 0 without gaps; the first missing one ends the loop, even below
        // line_max.
        if (!line) break;
        line->GetController("state")->SetPage(lit.contains(number) ? "light" : "lock");
    }
}

}  // namespace Orvane
