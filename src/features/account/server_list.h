/*
 * Declares the lists of servers offered to an account, the window that shows them, and a table of
 * channel addresses looked up by channel id. The window shares ownership of the list data and
 * keeps a plain pointer to the vector on display, so the two have to change together.
 */
#pragma once

#include <functional>
#include <string>
#include <vector>

#include "data/table.h"
#include "publisher/login_info.h"
#include "toolkit/button.h"
#include "ui/smart_res_window.h"

namespace Orvane {

/// The game servers that an account may see: the ones it played on, the recommended ones, and all.
struct ServerListDataAgs final : EventArgs {
    // Copies rather than references: one server can stand in all three lists.
    std::vector<ServerInfo> recents, recommends, servers;

    ServerListDataAgs() = default;
    ServerListDataAgs(std::vector<ServerInfo> all, const LoginInfo& login);
    /// None when there is no server at all.
    const ServerInfo* Default() const;
};

struct ChannelAddressTableData {
    std::string id, name, address;
    int channelgroup = 0;
};

class ChannelAddressDataSet final : public TableSet {
public:
    static constexpr std::string_view file = "ChannelAddressData";
    const ChannelAddressTableData* GetChannelAddressData(const std::string& channelid) const { return ChannelAddressList.Find(channelid); }

    // Rows are keyed by the string id, which is what GetChannelAddressData searches for.
    Rows<ChannelAddressTableData, std::string> ChannelAddressList{this, "ChannelAddressList", &ChannelAddressTableData::id};
};

/// One server in the list.
class BtnServerName final : public Button {
public:
    void Init(const ServerInfo& server);
};

class ServerChooseWindow final : public EnforceWindow {
public:
    using Chosen = std::function<void(const ServerInfo&)>;

    EnforceWindowPage SelfPage() const override { return EnforceWindowPage::ServerChooseWindow; }
    void InitData(std::shared_ptr<ServerListDataAgs> data, Chosen callback);

protected:
    void OnInit() override;
    void OnShown() override { OpenAnim(); }

private:
    void Show(const std::vector<ServerInfo>& list);
    void ShowRecent() { Show(mData->recents); }
    void ShowRecommend() { Show(mData->recommends); }
    void ShowAll() { Show(mData->servers); }
    void DrawServer(int index, Component& item);
    void OnClickServer(EventContext& context);

    // Starts as an empty object, so the tab handlers can dereference it before InitData has run.
    std::shared_ptr<ServerListDataAgs> mData = std::make_shared<ServerListDataAgs>();
    // Points into mData and owns nothing; after mData is replaced, Show must run before the
    // pointer is read again. Null until the first Show.
    const std::vector<ServerInfo>* mCurrent = nullptr;
    // May be empty; a tap then just closes the window.
    Chosen mCallback;
};

}  // namespace Orvane
