#pragma once

#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <vector>

namespace Orvane {

/// What a player has written about a hero, or thought at a point of a story.
struct CommentLine {
    std::string author;  ///< his number, as text
    std::string name, text;
    int server = 0;    ///< where he plays
    int about = 0;     ///< the hero's group, or the story
    int id = 0;        ///< 0 until the service has taken it in
    int likes = 0;     ///< of a hero's
    int at = 0;        ///< where in the story: a movie's milliseconds, a dialog's line
    int64_t time = 0;  ///< when it was written, in milliseconds
};

/// The service where comments are kept. The game server tells its address at the login.
class CommentFeed {
public:
    using Lines = std::vector<CommentLine>;

    static void SetAddress(std::string newAddress) { address = std::move(newAddress); }
    /// `path` names a constant, such as "comment_url". Without a readable answer there are none.
    static void Fetch(const std::string& path, int about, std::function<void(std::optional<Lines>)> received);
    /// One JSON object a line. What can't be read spoils all of it: nobody knows what else is wrong.
    static std::optional<Lines> Read(const std::string& body);
    /// As the player himself writes it now.
    static CommentLine Own(int about, const std::string& text);

private:
    static inline std::string address;
};

}  // namespace Orvane
