#pragma once

#include <functional>

#include "data/mission/server_mission_data.h"
#include "toolkit/component.h"

namespace Orvane {

/// The groups of missions for beginners: a card for each, and the map of the one that is open.
class MissionMaps {
public:
    explicit MissionMaps(Component& page);

    void ShowIndex();
    void ShowMap();
    /// Cards in the order of their groups.
    void EachCard(const std::function<void(Component& card, int group)>& visit) const;

private:
    void ShowCard(Component& card, const GuideMissionTableData& group);
    void OnCard(const GuideMissionTableData& group);
    void ShowPlace(Component& place, const Ref<ServerMissionData>& mission) const;
    void LightLines(const ServerMissionDataList::List& missions) const;

    Component& page;
    Ref<Component> cards, map;
    const GuideMissionTableData* open = nullptr;
};

}  // namespace Orvane
