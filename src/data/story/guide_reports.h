#pragma once

#include <deque>
#include <vector>

namespace Orvane {

class MessageDispatcher;

/// Lessons whose end the server has been told, but hasn't confirmed. Until then no list of its own takes them away, and after
/// a new connection it is told again.
class GuideReports {
public:
    static void Register(MessageDispatcher& dispatcher);

    void Tell(int id);
    /// Adds them to what the server says.
    std::vector<int> With(std::vector<int> complete) const;
    /// The player's record has come anew, with these.
    void Repeat(const std::vector<int>& complete);

private:
    std::deque<int> due;  ///< in the order of their answers
};

}  // namespace Orvane
