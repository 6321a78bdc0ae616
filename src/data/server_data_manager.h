#pragma once

#include <functional>
#include <map>
#include <string>

#include "data/loading_window_args.h"
#include "data/server_player_data.h"
#include "data/user_client_data.h"
#include "protocol/codec.h"

namespace Orvane {

/// Fills the client's copies of what the server knows (`ServerData`). After each login it asks for them, one question after the other:
/// the next one goes out when the answer to the one before has come.
class ServerDataManager {
public:
    ServerDataManager();
    ~ServerDataManager();
    ServerDataManager(const ServerDataManager&) = delete;
    ServerDataManager& operator=(const ServerDataManager&) = delete;

    static ServerDataManager* Instance() { return instance; }
    /// The answers' handlers. They serve whichever holder is in use.
    static void Register(MessageDispatcher& dispatcher);

    void StartLoadData();
    bool LoadFinish() const { return bLoadFinish; }
    /// Each frame.
    void Update();

    ServerPlayerData playerData;
    ServerBuffData serverBuffData;
    UserClientData userClientData;

    /// The last answer of a kind, for features that keep no copy of their own; none before it came.
    template <class Reply>
    const Reply* Fetched() const {
        auto reply = fetched.find(MessageIdOf(*Reply::descriptor()));
        return reply == fetched.end() ? nullptr : dynamic_cast<const Reply*>(reply->second.get());
    }

    /// Tells the player what the server refused.
    static void ShowError(int result);
    static std::string ErrorText(int result);
    static std::function<void(const std::string&)> showText, playSound;

private:
    struct Step;
    static const Step steps[];

    void OnFetchData(const Step& step, const MessagePtr& reply);
    void Ask(const Step* step);
    void OnFetchDataFinish();
    /// The answer won't come: the player decides what happens next.
    void GiveUp();
    void OnDisConnect();
    /// What the player owns may have changed without the client's knowledge.
    void AskForBelongings();

    static inline ServerDataManager* instance = nullptr;

    const Step* awaited = nullptr;  ///< the chain's question that is open
    double askedAt = 0;
    bool bLoadFinish = false;
    bool missesSomething = false;  ///< an answer reached nobody
    std::map<int, MessagePtr> fetched;
    EventScope events;
};

}  // namespace Orvane
