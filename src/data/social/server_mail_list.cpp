/*
 * Keeps the player's mailbox in step with the server. Register hooks up the server's messages: a
 * full reply replaces and sorts the list, a push adds one letter, and taking or deleting changes
 * the letter concerned. Handlers change the shared ServerMailList first and then refresh the
 * notices and post an event, so listeners find the new state. A letter takes its words and rewards
 * from a table row where it has one, otherwise from the message the server sent.
 */
#include "data/social/server_mail_list.h"

#include <algorithm>
#include <tuple>

#include "data/constant_table.h"
#include "data/item/drop_tables.h"
#include "data/item/server_bag_data.h"
#include "data/localized_data_tool.h"
#include "data/notice/notice_center.h"
#include "data/script_values.h"
#include "data/server_data.h"
#include "data/server_data_manager.h"
#include "data/social/social_requests.h"
#include "data/social/social_tables.h"
#include "data/time_data_tool.h"
#include "engine/network/message_dispatcher.h"
#include "protocol/social.pb.h"
#include "toolkit/plain_words.h"

namespace Orvane {

using namespace GameMessage;

// The record is copied, so the letter outlives the reply it came in. A null row marks a letter
// without a table entry; Title, Text and Rewards then use what the record itself carries.
ServerMailData::ServerMailData(const MailInfo& record)
    : info(std::make_unique<MailInfo>(record)), row(Tables::Get<MailDataSet>().GetMailData(record.mailid())) {}
// Stands here because the header only declares MailInfo, and unique_ptr needs the complete type to
// delete it.
ServerMailData::~ServerMailData() = default;

int64_t ServerMailData::Guid() const {
    return info->guid();
}

// Any state above MAIL_STATE_NOREAD counts as read, not just MAIL_STATE_READED.
bool ServerMailData::IsRead() const {
    return info->readed() > MAIL_STATE_NOREAD;
}

// The state changes here without waiting for the server, so a second call returns at once. The
// early return also keeps a higher state from falling back to MAIL_STATE_READED.
void ServerMailData::Read() {
    if (IsRead()) return;
    info->set_readed(MAIL_STATE_READED);
    SendMsgReadMail(Guid());
    NoticeCenter::Instance().SetUpdate();
}

bool ServerMailData::IsTaken() const {
    return info->readed() == MAIL_STATE_GETREWARD;
}

// Changes only the local state. The reward handler in Register calls it once the server has
// confirmed.
void ServerMailData::Take() {
    info->set_readed(MAIL_STATE_GETREWARD);
}

bool ServerMailData::HasRewards() const {
    return !Rewards().empty();
}

// With a row the rewards are the showList of its drop box, or none if that box is missing.
// Otherwise exrewardid is a flat list of pairs: four numbers make two rewards, and of three
// numbers the last is left out, because i + 1 must still be inside.
std::vector<RewardItem> ServerMailData::Rewards() const {
    if (row) {
        const DropBoxTableData* box = Tables::Get<DropDataSet>().dropBoxlist.Find(row->dropboxid);
        return box ? box->showList : std::vector<RewardItem>();
    }
    std::vector<RewardItem> rewards;
    for (int i = 0; i + 1 < info->exrewardid_size(); i += 2) rewards.push_back({info->exrewardid(i), info->exrewardid(i + 1)});
    return rewards;
}

// exvalidtime counts days from createtime: 7 gives createtime + 7 × 86400 = createtime + 604800.
// The validtime of the table row plays no part.
int64_t ServerMailData::ValidUntil() const {
    return info->createtime() + int64_t(info->exvalidtime()) * TimeDataTool::OneDaySeconds;
}

// The comparison is strict, so in the second of ValidUntil itself the letter still holds.
bool ServerMailData::IsExpired() const {
    return ValidUntil() < TimeDataTool::GetCurrentTimeAsLong();
}

std::string ServerMailData::Title() const {
    return row ? row->title : info->title();
}

// Parameters pass through PlainWords before they are filled in, whether the text comes from the
// row or from the record.
std::string ServerMailData::Text() const {
    std::vector<std::string> parameters;
    for (const std::string& words : info->context_extra()) parameters.push_back(PlainWords(words));
    return LocalizedDataTool::Fill(row ? row->content : info->context(), parameters);
}

// Tuples compare from left to right, false comes before true, and the minus signs turn the order
// round. Unread letters of times 100 and 300 and a read one of 200 are sorted 300, 100, 200. The
// guid settles letters of the same time, so their order doesn't vary.
bool ServerMailData::Before(const ServerMailData& a, const ServerMailData& b) {
    auto rank = [](const ServerMailData& one) { return std::tuple(one.IsRead(), -one.info->createtime(), -one.Guid()); };
    return rank(a) < rank(b);
}

// Gives null for a letter that isn't in the list, so callers must check.
MailPtr ServerMailList::GetMail(int64_t guid) const {
    auto found = std::ranges::find(mailList, guid, [](const MailPtr& mail) { return mail->Guid(); });
    return found == mailList.end() ? nullptr : *found;
}

bool ServerMailList::HasUnreadMail() const {
    return std::ranges::any_of(mailList, [](const MailPtr& mail) { return !mail->IsRead(); });
}

int ServerMailList::MailLimit() const {
    return ConstantDataTool::GetIntVal("email_upper_limit");
}

void ServerMailList::Register(MessageDispatcher& dispatcher) {
    dispatcher.ComeUnasked<GameMessage_GCRecvMail, GameMessage_GCDelMailRET>();
    // The handlers capture this by value, because they are called after Register has returned.
    auto tell = [](MessageDefine event, std::shared_ptr<EventArgs> args = nullptr) {
        NoticeCenter::Instance().SetUpdate();
        EventSystem::Instance()->PostEvent(event, std::move(args));
    };
    dispatcher.On(
        [tell](const GameMessage_GCRequireMailBoxRET& reply) {
            if (reply.result() != 0) return ServerDataManager::ShowError(reply.result());
            auto& box = ServerData<ServerMailList>();
            box.known = true;
            // Every letter is built anew. Whoever still holds an older MailPtr keeps a valid
            // object, but one that is no longer in the list.
            box.mailList.clear();
            for (const MailInfo& mail : reply.maillist()) box.mailList.push_back(std::make_shared<ServerMailData>(mail));
            std::ranges::sort(box.mailList, [](const MailPtr& a, const MailPtr& b) { return ServerMailData::Before(*a, *b); });
            tell(MessageDefine::OnRequireMailBoxRET);
        },
        "GameMessageDispatcher.OnGCRequireMailBoxRET");
    dispatcher.On(
        [tell](const GameMessage_GCRecvMail& push) {
            if (push.result() != 0) return ServerDataManager::ShowError(push.result());
            auto& box = ServerData<ServerMailList>();
            // Before the first look into the box it would come twice.
            if (box.known && !box.GetMail(push.mailinfo().guid()))
                box.mailList.push_back(std::make_shared<ServerMailData>(push.mailinfo()));
            // The event goes out even when the letter wasn't added.
            tell(MessageDefine::OnRecvMail);
        },
        "GameMessageDispatcher.OnGCRecvMail");
    dispatcher.On(
        [tell](const GameMessage_GCRequireRewardRET& reply) {
            if (reply.result() != 0) return ServerDataManager::ShowError(reply.result());
            // The letter may have left the list in the meantime; the rewards are added all the
            // same. It is marked before the event, so listeners already see it as taken.
            if (MailPtr mail = ServerData<ServerMailList>().GetMail(reply.mailguid())) mail->Take();
            AddReward(reply.rewards().normal());
            tell(MessageDefine::OnRequireRewardRET, std::make_shared<RequireRewardRetArgs>(reply.mailguid()));
            // Calling an empty std::function would throw, hence the test.
            if (showRewards) showRewards(reply.rewards().normal());
        },
        "GameMessageDispatcher.OnGCRequireRewardRET");
    dispatcher.On(
        [tell](const GameMessage_GCDelMailRET& reply) {
            if (reply.result() != 0) return ServerDataManager::ShowError(reply.result());
            std::erase_if(ServerData<ServerMailList>().mailList, [&](const MailPtr& mail) { return mail->Guid() == reply.mailguid(); });
            tell(MessageDefine::OnDelMailRET);
        },
        "GameMessageDispatcher.OnGCDelMailRET");
    dispatcher.On(
        [](const GameMessage_GCDelAllReadMailRET& reply) {
            // It doesn't say which ones are gone.
            reply.result() != 0 ? ServerDataManager::ShowError(reply.result()) : SendMsgRequireMailBox();
        },
        "GameMessageDispatcher.OnGCDelAllReadMailRET");
}

SCRIPT_ARGS(RequireRewardRetArgs, mailguid)

}  // namespace Orvane
