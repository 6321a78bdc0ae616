/*
 * Keeps a queue of lesson ids whose report still waits for an answer. Tell queues and sends an id,
 * a reply takes the front one away, and With and Repeat compare the queue with the server's own
 * list.
 */
#include "data/story/guide_reports.h"

#include <algorithm>
#include <utility>

#include "data/server_data.h"
#include "data/server_data_manager.h"
#include "engine/game_engine.h"
#include "engine/network/message_dispatcher.h"
#include "protocol/account.pb.h"

namespace Orvane {

void GuideReports::Register(MessageDispatcher& dispatcher) {
    dispatcher.On(
        [](const GameMessage::GameMessage_GCNewbieRET& reply) {
            auto& due = ServerData<GuideReports>().due;
            // Comes before the result check: a refused report has been answered too, and left in
            // place it would shift the later replies onto wrong ids.
            if (!due.empty()) due.pop_front();
            if (reply.result() != 0) return ServerDataManager::ShowError(reply.result());
            if (auto* hub = ServerDataManager::Instance())
                hub->playerData.UpdateNewBie({reply.newbiecomplete().begin(), reply.newbiecomplete().end()});
        },
        "GameMessageDispatcher.OnNewbieRET");
}

void GuideReports::Tell(int id) {
    due.push_back(id);
    GameMessage::GameMessage_CGNewbie done;
    done.set_id(id);
    GameEngine::Send(done, Reply::None);
}

std::vector<int> GuideReports::With(std::vector<int> complete) const {
    for (int id : due)
        if (std::ranges::find(complete, id) == complete.end()) complete.push_back(id);
    return complete;
}

void GuideReports::Repeat(const std::vector<int>& complete) {
    // Tell appends to due, so the loop runs over a queue taken out beforehand. With 4 and 5
    // waiting and 4 complete, just 5 is sent and queued again.
    for (int id : std::exchange(due, {}))
        if (std::ranges::find(complete, id) == complete.end()) Tell(id);
}

}  // namespace Orvane
