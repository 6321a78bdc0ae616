/*
 * Asks the service for the comments on a hero or story and turns its answer into lines. Fetch
 * builds the address, the loader calls back with the body, and Read takes it apart, shortening
 * long texts on the way. The address has to be set first, or Fetch answers at once with nullopt.
 */
#include "widgets/comment_feed.h"

#include <algorithm>
#include <nlohmann/json.hpp>
#include <sstream>

#include "data/constant_table.h"
#include "data/localized_data_tool.h"
#include "data/player_brief.h"
#include "data/time_data_tool.h"
#include "media/net_load_manager.h"
#include "platform/log.h"
#include "platform/text.h"

namespace Orvane {

namespace {

/// Whatever the service lets through: one line, and no novel.
std::string ShownWords(const std::string& text) {
    constexpr size_t longest = 200;
    std::u32string letters = ToUtf32(text);
    // Line breaks, tabs and other control characters become spaces. Length is counted in UTF-32
    // letters: 201 become 200 and an ellipsis.
    std::ranges::replace_if(
        letters, [](char32_t letter) { return letter < U' '; }, U' ');
    if (letters.size() <= longest) return ToUtf8(letters);
    return ToUtf8(letters.substr(0, longest)) + "…";
}

}  // namespace

void CommentFeed::Fetch(const std::string& path, int about, std::function<void(std::optional<Lines>)> received) {
    if (address.empty()) return received(std::nullopt);
    const std::string id[] = {std::to_string(about)};
    std::string url = address + LocalizedDataTool::Fill(ConstantDataTool::GetStrVal(path), id);
    NetLoadManager::Instance().CSLoadUrl(url, [url, received = std::move(received)](const std::optional<std::string>& body) {
        // A missing body and an unreadable one both reach the receiver as nullopt; an empty body
        // gives an empty list.
        auto lines = body ? Read(*body) : std::nullopt;
        if (!lines) LogSystem::Debug("no comments from {0}", url);
        received(std::move(lines));
    });
}

std::optional<CommentFeed::Lines> CommentFeed::Read(const std::string& body) {
    Lines lines;
    std::istringstream stream(body);
    for (std::string text; std::getline(stream, text);) {
        // getline leaves the \r of a CRLF ending, so a blank line may hold just that.
        if (text.empty() || text == "\r") continue;
        try {
            auto json = nlohmann::json::parse(text);
            if (!json.is_object()) return std::nullopt;
            auto& line = lines.emplace_back();
            auto take = [&](const char* key, auto& field) {
                // A missing or null key keeps the field's default. A value that doesn't convert
                // throws and ends in the catch below.
                if (auto found = json.find(key); found != json.end() && !found->is_null()) found->get_to(field);
            };
            take("G", line.author);
            take("N", line.name);
            take("C", line.text);
            take("W", line.server);
            take("H", line.about);
            // Fills the same field as "H"; if a line has both, this one wins.
            take("S", line.about);
            take("D", line.id);
            take("L", line.likes);
            take("T", line.at);
            take("I", line.time);
            line.name = ShownName(line.name);
            line.text = ShownWords(line.text);
        } catch (const std::exception&) {
            return std::nullopt;
        }
    }
    return lines;
}

CommentLine CommentFeed::Own(int about, const std::string& text) {
    PlayerBrief me = OwnBrief();
    return {.author = std::to_string(me.guid),
            .name = me.name,
            .text = text,
            .about = about,
            .time = TimeDataTool::GetCurrentTimeAsLongInt64()};
}

}  // namespace Orvane
