/*
 * Binds both row types, field by field, and their table sets to the table loader.
 */
#include "data/social/social_tables.h"

#include "data/table_binding.h"

namespace Orvane {

TABLE_FIELDS(MailTableData, id, unreadicon, title, content, validtime, dropboxid, disappeartype, getreason)
TABLE_FIELDS(SystemChatTableData, id, type, showchannel, des)
TABLE_SET(MailDataSet)
TABLE_SET(SystemChatDataSet)

}  // namespace Orvane
