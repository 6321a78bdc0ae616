/*
 * Asks the hub at each call and keeps no copy.
 */
#include "data/own_guid.h"

#include "data/server_data_manager.h"

namespace Orvane {

int64_t OwnGuid() {
    auto* hub = ServerDataManager::Instance();
    return hub ? hub->playerData.Guid() : 0;
}

}  // namespace Orvane
