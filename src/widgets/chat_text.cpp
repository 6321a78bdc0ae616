/*
 * Turns chat data into the words on the screen. Players' words and notices go through the emoji
 * parser; system lines take a sentence from a table and fill it with names, looked up by the ids
 * that the line carries. A name that can't be found becomes empty, so the sentence shows without
 * it.
 */
#include "widgets/chat_text.h"

#include <fmt/format.h>

#include <charconv>

#include "data/equip/equip_tables.h"
#include "data/hero/hero_tables.h"
#include "data/localized_data_tool.h"
#include "data/room/room_tables.h"
#include "data/room/server_pre_room_list.h"
#include "data/server_data.h"
#include "data/social/social_tables.h"
#include "platform/log.h"
#include "toolkit/plain_words.h"
#include "ui/emoji_parser.h"
#include "widgets/words.h"

namespace Orvane {
namespace {

// Doesn't throw on bad input: text that begins with no number gives 0, and "12a" gives 12.
int Number(const std::string& text) {
    int number = 0;
    std::from_chars(text.data(), text.data() + text.size(), number);
    return number;
}

std::string HeroName(const std::string& id) {
    const HeroMainTableData* hero = Tables::Get<HeroDataSet>().heroMainlist.Find(Number(id));
    return hero ? Describe(hero->name) : "";
}

/// "Swift Moon Helmet": what makes it special, its suit, and what it is.
std::string PieceName(const std::string& cardId, const std::string& affixId) {
    const auto& table = Tables::Get<EquipDataSet>();
    const EquipCardData* card = table.equipCardList.Find(Number(cardId));
    if (!card) return {};
    const EquipMainData* piece = table.equipMainList.Find(card->equipmainid);
    if (!piece) {
        LogSystem::Error("cant not find equipTableData:{0}", card->equipmainid);
        return {};
    }
    std::string name;
    if (const EquipAffixAttrData* affix = table.equipAffixAttrList.Find(Number(affixId))) name += Describe(affix->namedes);
    // A suitid of 0 means no suit. A missing affix or suit just leaves its word out, while a
    // missing card or piece empties the whole name.
    if (const EquipSuitData* suit = piece->suitid ? table.equipSuitList.Find(piece->suitid) : nullptr) name += Describe(suit->suitnamedes);
    return name + LocalizedDataTool::GetEquip(piece->equiptype, piece->equippart);
}

std::string RoomName(int id) {
    const auto& table = Tables::Get<TeamDataSet>();
    const TeamRoomTableData* room = table.GetTeamRoomData(id);
    const TeamIndexTableData* index = room ? table.GetTeamIndexData(room->instanceid) : nullptr;
    if (index) return fmt::format("{}({})", Describe(index->instance_des), Describe(room->difficulty_des));
    LogSystem::Error("cant not find teamid:{0}", id);
    return {};
}

/// What fills the words of a table's line.
std::vector<std::string> Arguments(const ChatMessage& line) {
    std::string sender = line.sender ? line.sender->name : "", other;
    const auto& given = line.params;
    int id = line.TableId();
    // The id decides what the parameters mean, and their count is checked before they are read.
    // From 1001 to 2001 the result is the sender and one name, which stays empty if id or count
    // doesn't fit, as for 1007. Ids outside that range get their parameters unchanged.
    if (id >= 1001 && id <= 1003 && given.size() == 3) other = HeroName(given[0]);
    else if (id == 1004 && given.size() == 1) other = HeroName(given[0]);
    else if ((id == 1005 || id == 1006) && given.size() == 2) other = PieceName(given[0], given[1]);
    else if (id == 2001 && given.size() == 2) other = RoomName(Number(given[1]));
    else if (id < 1001 || id > 2001) return given;
    return {sender, other};
}

}  // namespace

std::function<std::string(int role)> guildTitle;

int64_t OwnTeamRoom() {
    const auto& room = ServerData<ServerPreRoomList>().myRoom;
    return room ? room->roomGuid : 0;
}

std::string WordsOf(const ChatMessage& line) {
    if (line.kind == ChatMessage::Ordinary) return EmojiParser::ParseWords(line.content);
    if (line.kind == ChatMessage::Notice) return EmojiParser::Parse(line.content);
    const SystemChatTableData* row = Tables::Get<SystemChatDataSet>().SystemChatList.Find(line.TableId());
    // With id 3000 and a single parameter there are no words at all, rather than a half-filled
    // sentence.
    if (!row || (line.TableId() == 3000 && line.params.size() < 2)) return {};
    std::vector<std::string> arguments = Arguments(line);
    for (std::string& words : arguments) words = PlainWords(words);
    // The sentence is parsed before the names go in, so emoji codes in a name aren't replaced. The
    // names were made plain above because the result is markup.
    return LocalizedDataTool::Fill(EmojiParser::Parse(LocalizedDataTool::GetString(row->des)), arguments);
}

std::string SenderOf(const ChatMessage& line) {
    if (!line.sender) return {};
    // Role 0 or an unset guildTitle gives no title, and then the bare name is used.
    std::string title = line.guildRole && guildTitle ? guildTitle(line.guildRole) : "";
    return title.empty() ? line.sender->name : LocalizedDataTool::GetStringWithFormat("GUILD_LEADER_PREFIX", title, line.sender->name);
}

bool IsFramed(const ChatMessage& line) {
    // A system line whose id has no row in the table isn't framed, and WordsOf gives nothing for
    // it.
    return line.kind == ChatMessage::Notice ||
           (line.kind != ChatMessage::Ordinary && Tables::Get<SystemChatDataSet>().SystemChatList.Find(line.TableId()));
}

}  // namespace Orvane
