#pragma once

#include <cstdint>
#include <vector>

namespace Orvane {

class MessageDispatcher;

namespace GameMessage {
class MonthCardInfoList;
}

/// One of the two cards, as its owner has it. `type` 1 is the senior one.
struct MonthCard {
    int type = 0, monthcardid = 0;
    bool owned = false;
    bool reward = false;  ///< today's has been taken
    int64_t endtime = 0;  ///< seconds

    bool CanReceive() const { return owned && !reward; }
    /// Days on which it still brings something; 0 when none is left.
    int RemainDays() const;
};

/// The player's month cards. The server also tells when a new day begins, which opens them again.
class ServerMonthCard {
public:
    static void Register(MessageDispatcher& dispatcher);

    static void RequireData();
    static void SendMonthCardBuy(int id);
    static void SendRewardMonthCard(int type);

    /// One that the server doesn't list isn't owned.
    MonthCard GetCard(int type) const;
    bool IsHaveShopRed() const;

private:
    void SetInfos(const GameMessage::MonthCardInfoList& infos);
    std::vector<MonthCard> cards;
};

}  // namespace Orvane
