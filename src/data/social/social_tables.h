#pragma once

#include "data/table.h"

namespace Orvane {

/// A letter that the game itself sends. Title and text are the words themselves.
struct MailTableData {
    int id = 0;
    std::string unreadicon, title, content;
    int validtime = 0, dropboxid = 0, disappeartype = 0, getreason = 0;
};

class MailDataSet final : public TableSet {
public:
    static constexpr std::string_view file = "MailData";
    const MailTableData* GetMailData(int id) const { return mailList.Find(id); }

    Rows<MailTableData> mailList{this, "mailList", &MailTableData::id};
};

/// What the game itself says in chats.
struct SystemChatTableData {
    int id = 0, type = 0;
    std::vector<int> showchannel;  ///< where else it is read, by ChatChannel
    std::string des;               ///< the key of its words
};

class SystemChatDataSet final : public TableSet {
public:
    static constexpr std::string_view file = "SystemChatData";

    Rows<SystemChatTableData> SystemChatList{this, "SystemChatList", &SystemChatTableData::id};
};

}  // namespace Orvane
