#pragma once

#include <functional>
#include <memory>
#include <string>

#include "data/text_table.h"
#include "engine/awaited.h"
#include "engine/event_system.h"
#include "engine/network/message_dispatcher.h"
#include "loading/resource_update_manager.h"
#include "platform/device.h"
#include "toolkit/window.h"

namespace Orvane::GameMessage {
class GameMessage_LCCheckUpdateRET;
}

namespace Orvane {

/// The few texts of this window: the game's tables may still have to be downloaded.
class NoUpdateDescriptionDataSet final : public TableSet {
public:
    NoUpdateDescriptionDataSet();
    std::string GetDescript(const std::string& key) const;

    Rows<ClientDescriptionData, std::string> descriptList{this, "descriptList", &ClientDescriptionData::id};
};

/// The first screen of every start: asks the login server for the version, and brings the game's files up to it.
class ResUpdateWindow final : public Window {
public:
    static void Register(MessageDispatcher& dispatcher);
    /// "1,023.00KB", as the device writes numbers.
    static std::string ConvertByte(uint64_t bytes, const std::string& language = Device::Language());

    /// The bundles are in place and can be read. Set by who owns the content.
    static std::function<bool()> initManifest;

    void Dispose() override;

protected:
    void OnInit() override;
    void OnShown() override;
    void OnHide() override { events.Clear(); }

private:
    void SendConnect();
    void OnConnect();
    void OnConnectFail();
    void OnDisConnect();
    void OnCheckUpdate(EventArgs* args);
    void OnProcess(ResourceUpdateManager::Process step, const std::string& info, bool error);
    void OnError(ResourceUpdateManager::Process step, const std::string& info);
    void OnResInit(bool result);

    std::string Described(const std::string& key) const { return descriptSet.GetDescript(key); }
    void Tip(const std::string& text);
    void ShowProgress(uint64_t done, uint64_t all);
    void ShowWarning(const std::string& text, std::function<void()> ok = nullptr);
    void ShowUpdate();
    void OnConfirmUpdate();
    void OnCancelUpdate();
    void Restart();

    NoUpdateDescriptionDataSet descriptSet;
    Ref<Component> warning, downloadWarning;
    std::function<void()> warningConfirm;
    std::unique_ptr<ResourceUpdateManager> manager;
    EventScope events;
    Routines routines;
    RoutineHandle updateCor;
    Awaited versions;  ///< the login server's answer
};

}  // namespace Orvane
