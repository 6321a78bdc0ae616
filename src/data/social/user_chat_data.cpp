/*
 * Stores private conversations in one JSON file per player and reads them back. Load fixes the
 * path and puts the saved lines in front of those already in memory; the Add methods and
 * KeepPartners change the maps and raise a shared flag. SaveChanges looks at that flag and at the
 * time of the last write, and SaveNow writes everything at once. Until Load has set the path
 * nothing is written, but the flag stays raised.
 */
#include "data/social/user_chat_data.h"

#include <charconv>
#include <nlohmann/json.hpp>

#include "data/constant_table.h"
#include "engine/save_helper.h"
#include "platform/clock.h"
#include "platform/files.h"
#include "platform/log.h"

namespace Orvane {
namespace {

/// Long numbers stand in the file as texts.
int64_t Number(const nlohmann::json& text) {
    // Text without leading digits, or a number too large for 64 bits, leaves 0. A JSON value that
    // isn't a string throws, which Load catches.
    int64_t number = 0;
    const std::string& digits = text.get_ref<const std::string&>();
    std::from_chars(digits.data(), digits.data() + digits.size(), number);
    return number;
}

nlohmann::json ToJson(const PlayerBrief& partner) {
    return {{"Name", partner.name},         {"Guid", std::to_string(partner.guid)},
            {"Portrait", partner.portrait}, {"PortraitFrame", partner.portraitFrame},
            {"Level", partner.level},       {"Status", partner.status}};
}

// Every key is required: at() throws if one is missing, and then Load gives up the whole file.
PlayerBrief ToPartner(const nlohmann::json& saved) {
    PlayerBrief partner;
    partner.name = saved.at("Name").get<std::string>();
    partner.guid = Number(saved.at("Guid"));
    partner.portrait = saved.at("Portrait").get<int>();
    partner.portraitFrame = saved.at("PortraitFrame").get<int>();
    partner.level = saved.at("Level").get<int>();
    partner.status = saved.at("Status").get<int>();
    return partner;
}

nlohmann::json ToJson(const ChatMessage& line) {
    return {{"ChatType", static_cast<int>(line.channel)},
            {"Content", line.content},
            {"PreRoomId", std::to_string(line.preRoomId)},
            {"PrivateGuid", std::to_string(line.privateGuid)},
            {"ChatParams", line.params},
            {"FromGuid", std::to_string(line.sender ? line.sender->guid : 0)},
            {"FromMe", line.fromMe}};
}

// ChatType and FromGuid are written but not read back: saved lines are private ones, and the
// sender follows from FromMe. ChatParams may be missing, the other keys that are read may not.
ChatMessage ToLine(const nlohmann::json& saved, const PlayerBrief& partner) {
    ChatMessage line;
    line.channel = ChatChannel::Private;
    line.content = saved.at("Content").get<std::string>();
    line.preRoomId = Number(saved.at("PreRoomId"));
    line.privateGuid = Number(saved.at("PrivateGuid"));
    if (saved.contains("ChatParams") && saved["ChatParams"].is_array()) line.params = saved["ChatParams"].get<std::vector<std::string>>();
    line.fromMe = saved.at("FromMe").get<bool>();
    // The player's own lines show him as he is at loading, not as he was when he wrote them.
    line.sender = line.fromMe ? OwnBrief() : partner;
    return line;
}

}  // namespace

void UserChatData::Load(int64_t playerGuid) {
    // Set before the file is looked for, so that SaveNow can create it for a player who has none
    // yet.
    file = DeviceFolders::Current().persistent / (std::to_string(playerGuid) + "UserChat.data");
    std::error_code ignored;
    if (!std::filesystem::exists(file, ignored)) return;
    try {
        auto json = SaveHelper::GetData(file, false);
        if (!json) throw std::runtime_error("not readable");
        // Everything is first read into local maps, so a file that breaks off halfway leaves
        // partners and lines untouched.
        std::map<int64_t, PlayerBrief> savedPartners;
        for (const auto& [key, saved] : json->at("PlayerDatas").items()) {
            PlayerBrief partner = ToPartner(saved);
            savedPartners[partner.guid] = partner;
        }
        std::map<int64_t, std::deque<ChatMessage>> savedLines;
        for (const auto& [key, saved] : json->at("ChatMessages").items()) {
            int64_t guid = Number(key);
            // A conversation can lack its partner, since KeepPartners drops partners but leaves
            // their lines. The sender is then an empty PlayerBrief.
            auto partner = savedPartners.find(guid);
            for (const auto& line : saved)
                savedLines[guid].push_back(ToLine(line, partner == savedPartners.end() ? PlayerBrief() : partner->second));
        }
        // merge keeps the entry that is already there, so a partner heard of since the start wins
        // over the saved one.
        partners.merge(savedPartners);
        for (auto& [guid, before] : savedLines) {
            auto& kept = lines[guid];
            // Older lines go to the front, where Shorten cuts. With a limit of 50, 50 saved lines
            // and 3 new ones make 53, and the 3 oldest saved ones go.
            kept.insert(kept.begin(), before.begin(), before.end());
            Shorten(kept);
        }
    } catch (const std::exception&) {
        // An unreadable file, a missing key or a wrong type all end here. The path remains set, so
        // the next save writes a new file.
        LogSystem::Error("{0}", "用户聊天数据解析失败，删除");
        std::filesystem::remove(file, ignored);
    }
}

void UserChatData::AddChatPlayerData(const PlayerBrief& partner) {
    // A new partner starts as an empty entry, which differs from the real one and so counts as a
    // change. The comparison has to come before the assignment.
    PlayerBrief& saved = partners[partner.guid];
    changed |= saved != partner;
    saved = partner;
}

void UserChatData::AddChatMessage(int64_t partner, const ChatMessage& line) {
    auto& kept = lines[partner];
    kept.push_back(line);
    Shorten(kept);
    changed = true;
}

void UserChatData::Shorten(std::deque<ChatMessage>& kept) const {
    // At least one line is kept, even if the constant is 0 or negative.
    auto most = static_cast<size_t>(std::max(ConstantDataTool::GetIntVal("chat_record"), 1));
    while (kept.size() > most) kept.pop_front();
}

void UserChatData::KeepPartners(const std::set<int64_t>& known) {
    changed |= std::erase_if(partners, [&](const auto& entry) { return !known.contains(entry.first); }) > 0;
}

void UserChatData::SaveChanges() {
    // After a write at 10.0 a change at 10.4 waits until 11.0. The start value of savedAt lies so
    // far back that the first change is written at once.
    if (changed && Clock::RealTime() - savedAt >= 1) SaveNow();
}

void UserChatData::SaveNow() {
    // The path is tested first: if it is empty, exchange doesn't run and the change isn't
    // forgotten.
    if (file.empty() || !std::exchange(changed, false)) return;
    savedAt = Clock::RealTime();
    nlohmann::json people = nlohmann::json::object(), conversations = nlohmann::json::object();
    for (const auto& [guid, partner] : partners) people[std::to_string(guid)] = ToJson(partner);
    for (const auto& [guid, kept] : lines) {
        nlohmann::json all = nlohmann::json::array();
        for (const ChatMessage& line : kept) all.push_back(ToJson(line));
        conversations[std::to_string(guid)] = std::move(all);
    }
    SaveHelper::SetData(file, {{"PlayerDatas", std::move(people)}, {"ChatMessages", std::move(conversations)}}, false);
}

}  // namespace Orvane
