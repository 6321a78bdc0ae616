/*
 * Keeps the month cards as the server last listed them, and sends the requests to buy a card or to
 * claim its reward. Each list replaces the former one in SetInfos, which then updates the notices
 * and posts a refresh. The answer to a claim brings a list along, while after a purchase the list
 * is asked for again.
 */
#include "data/shop/server_month_card.h"

#include <algorithm>
#include <cstdlib>

#include "data/notice/notice_center.h"
#include "data/refusal.h"
#include "data/server_data.h"
#include "data/server_data_manager.h"
#include "data/shop/server_shop_data.h"
#include "data/time_data_tool.h"
#include "engine/game_engine.h"
#include "engine/question.h"
#include "protocol/commerce.pb.h"

namespace Orvane {

using namespace GameMessage;

namespace {
Question buying, claiming;
}

int MonthCard::RemainDays() const {
    int whole = std::atoi(TimeDataTool::GetRemainTimeDay(endtime).c_str());
    // Today counts as one more day until its reward is taken: with 3 whole days left it is 4
    // before the claim and 3 after. A negative count becomes 0.
    return std::max(0, reward ? whole : whole + 1);
}

void ServerMonthCard::Register(MessageDispatcher& dispatcher) {
    dispatcher.ComeUnasked<GameMessage_GCGetMonthCardInfoRET>();
    dispatcher.On(
        [](const GameMessage_GCGetMonthCardInfoRET& reply) {
            if (!BringsNothing(reply)) ServerData<ServerMonthCard>().SetInfos(reply.infos());
        },
        "GameMessageDispatcher.CGFectchMounthCardData");
    dispatcher.On(
        [](const GameMessage_GCRewardMonthCardRET& reply) {
            if (reply.result() != 0) return ServerDataManager::ShowError(reply.result());
            ServerData<ServerMonthCard>().SetInfos(reply.infos());
            ServerShopData::TakeRewards(reply.rewards());
        },
        "GameMessageDispatcher.OnRewardMonthCardRet");
    dispatcher.On(
        [](const GameMessage_GCBuyMonthCardRET& reply) {
            if (reply.result() != 0) return ServerDataManager::ShowError(reply.result());
            // No list is taken from this answer, so `cards` keeps its old state until the one
            // requested here arrives. The rewards don't wait for it.
            RequireData();
            ServerShopData::TakeRewards(reply.rewards());
        },
        "GameMessageDispatcher.CGButMonthCard");
}

void ServerMonthCard::RequireData() {
    GameEngine::Send(GameMessage_CGGetMonthCardInfo(), Reply::Needed);
}

void ServerMonthCard::SendMonthCardBuy(int id) {
    GameMessage_CGBuyMonthCard request;
    request.set_cardid(id);
    buying.Ask(request);
}

void ServerMonthCard::SendRewardMonthCard(int type) {
    GameMessage_CGRewardMonthCard request;
    request.set_type(type);
    claiming.Ask(request);
}

void ServerMonthCard::SetInfos(const MonthCardInfoList& infos) {
    // Cards that the new list lacks are gone after this. The values below follow the order of the
    // members of MonthCard, and a status other than 0 means owned.
    cards.clear();
    for (const MonthCardInfo& info : infos.infos())
        cards.push_back({info.type(), info.monthcardid(), info.status() != 0, info.reward(), info.endtime()});
    NoticeCenter::Instance().SetUpdate();
    EventSystem::Instance()->PostEvent(MessageDefine::OnMonthCardRefresh);
}

MonthCard ServerMonthCard::GetCard(int type) const {
    auto found = std::ranges::find(cards, type, &MonthCard::type);
    // A type that isn't listed gives a card with that type and nothing owned, so CanReceive is
    // false and callers have no null to check.
    return found == cards.end() ? MonthCard{.type = type} : *found;
}

bool ServerMonthCard::IsHaveShopRed() const {
    return std::ranges::any_of(cards, &MonthCard::CanReceive);
}

}  // namespace Orvane
