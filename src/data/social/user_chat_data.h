#pragma once

#include <deque>
#include <filesystem>
#include <map>
#include <set>

#include "data/social/chat_message.h"

namespace Orvane {

/// The player's private conversations as this device keeps them, in a plain file.
class UserChatData {
public:
    std::map<int64_t, PlayerBrief> partners;
    std::map<int64_t, std::deque<ChatMessage>> lines;

    /// What has come before stands behind what the file holds. A damaged file is deleted after a log line.
    void Load(int64_t playerGuid);
    void AddChatPlayerData(const PlayerBrief& partner);
    void AddChatMessage(int64_t partner, const ChatMessage& line);
    /// The server remembers only these.
    void KeepPartners(const std::set<int64_t>& known);
    /// Each frame; a lively conversation is written once a second.
    void SaveChanges();
    void SaveNow();

private:
    void Shorten(std::deque<ChatMessage>& kept) const;

    std::filesystem::path file;
    bool changed = false;
    double savedAt = -1e9;
};

}  // namespace Orvane
