/*
 * Takes a start from the first connection to the UpdateFinish event. With bundles, the manager
 * first reads what the device has; its CheckNewVersion report opens the connection, OnConnect asks
 * for the version, and the reply gives CheckVersion its servers and set number. From there the
 * manager's reports choose the texts, progress and dialogs, and Finish leads to OnResInit. Without
 * bundles no manager exists, and a connection leads straight to OnResInit. updateCor holds the
 * manager routine begun last; errors end in the one warning dialog, whose button restarts or tries
 * again.
 */
#include "loading/res_update_window.h"

#include <unicode/numberformatter.h>

#include "assets/bundle_install.h"
#include "data/localization_path.h"
#include "data/localized_data_tool.h"
#include "data/table_binding.h"
#include "engine/game_engine.h"
#include "engine/network/network_system.h"
#include "engine/question.h"
#include "engine/script/class.h"
#include "platform/content.h"
#include "platform/device.h"
#include "platform/log.h"
#include "protocol/account.pb.h"
#include "publisher/sdk_util.h"
#include "toolkit/graph.h"
#include "toolkit/package.h"
#include "toolkit/progress_bar.h"
#include "toolkit/stage.h"
#include "ui/ui_tool.h"

namespace Orvane {

using GameMessage::GameMessage_LCCheckUpdateRET;
using Process = ResourceUpdateManager::Process;

namespace {

// Holds its own copy of the reply, so the event doesn't depend on how long the dispatcher's
// reference lives.
struct CheckUpdateRETArgs final : EventArgs {
    GameMessage_LCCheckUpdateRET msg;
};

}  // namespace

std::function<bool()> ResUpdateWindow::initManifest;

NoUpdateDescriptionDataSet::NoUpdateDescriptionDataSet() = default;

// An unknown key comes back as its own text, so a missing description file leaves key names on the
// screen instead of blanks.
std::string NoUpdateDescriptionDataSet::GetDescript(const std::string& key) const {
    const ClientDescriptionData* row = descriptList.Find(key);
    return row ? row->DescriptionText : key;
}

// Needs no window: the reply becomes an event, which a ResUpdateWindow hears only from OnShown
// until OnHide.
void ResUpdateWindow::Register(MessageDispatcher& dispatcher) {
    dispatcher.On(
        [](const GameMessage_LCCheckUpdateRET& reply) {
            auto args = std::make_shared<CheckUpdateRETArgs>();
            args->msg = reply;
            EventSystem::Instance()->PostEvent(MessageDefine::OnLCCheckUpdateRET, args);
        },
        "GameMessageDispatcher.OnLCCheckUpdateRET");
}

std::string ResUpdateWindow::ConvertByte(uint64_t bytes, const std::string& language) {
    // A whole division, so kilobytes never show a fraction: 1,500 bytes give 1.00KB. Megabytes
    // keep theirs: 1,572,864 bytes are 1,536 kilobytes and give 1.50MB. There is no larger unit.
    auto kilo = static_cast<double>(bytes / 1024);
    double value = bytes < 1024 ? static_cast<double>(bytes) : kilo < 1024 ? kilo : kilo / 1024;
    UErrorCode failed = U_ZERO_ERROR;
    std::string text;
    icu::number::NumberFormatter::withLocale(icu::Locale(language.c_str()))
        .precision(icu::number::Precision::fixedFraction(2))
        .formatDouble(value, failed)
        .toString(failed)
        .toUTF8String(text);
    return text + (bytes < 1024 ? "B" : kilo < 1024 ? "KB" : "MB");
}

void ResUpdateWindow::OnInit() {
    name = "ResUpdateWindow";
    isProtectWindow = true;
    Package::Add("NoUpdate/ResUpdate", LocalizationPath::GetUIResPath("NoUpdate", "ResUpdate"));
    SetContentPane(dynamic_cast<Component*>(Package::CreateObject("ResUpdate", "ResUpdateWindow").Get()));
    if (!ContentPane()) return;
    ContentPane()->MakeFullScreen();
    // The language's own texts come first, then the common ones. The first file that can be read
    // is the only one used; the two are not merged.
    for (const std::string& file : {LocalizationPath::GetUIResPath("NoUpdate", "descript"), std::string("NoUpdate/descript")}) {
        auto text = ContentSource::Current().Read(file + ".json");
        if (!text) continue;
        descriptSet.Read(*text, file);
        descriptSet.Finish();
        break;
    }
}

void ResUpdateWindow::OnShown() {
    if (!ContentPane()) return;
    // The handlers are in place before a connection is asked for below, so that its outcome finds
    // them.
    events.On(MessageDefine::OnSendFail, this, &ResUpdateWindow::OnConnectFail, "ResUpdateWindow.OnConnectFail");
    events.On(MessageDefine::OnDisConnect, this, &ResUpdateWindow::OnDisConnect, "ResUpdateWindow.OnDisConnect");
    events.On(MessageDefine::OnConnect, this, &ResUpdateWindow::OnConnect, "ResUpdateWindow.OnConnect");
    events.On(MessageDefine::OnConnectError, this, &ResUpdateWindow::OnConnectFail, "ResUpdateWindow.OnConnectFail");
    events.On(MessageDefine::OnLCCheckUpdateRET, this, &ResUpdateWindow::OnCheckUpdate, "ResUpdateWindow.OnCheckUpdate");
    ContentPane()->Get<Object>("textGameVersionNum")->SetText(GameEngine::Config().gameVersion);
    ContentPane()->Get<Object>("textDataVersionNum")->SetText("");
    ContentPane()->Get<Object>("progress")->SetVisible(false);
    if (Ref<SceneObject> figure = UITool::CreateSpine(FigureData::Load("NoUpdate/Runner/figure"), "a")) {
        constexpr float size = 85;
        figure->SetScale({size, size, 1});
        ContentPane()->Get<Graph>("spine")->SetNativeObject(std::make_shared<MaterialGoWrapper>(figure));
    }
    Tip(Described("CONNECT_SERVER"));
    // From here on `manager` stays null without bundles, which is why OnConnect must branch on the
    // same setting before anything touches it.
    if (!GameEngine::Config().fromBundle) return SendConnect();
    manager = std::make_unique<ResourceUpdateManager>(
        [this](Process step, const std::string& info, bool error) { error ? OnError(step, info) : OnProcess(step, info, error); });
    updateCor = routines.Start(manager->ReaderVeision());
}

void ResUpdateWindow::Dispose() {
    if (IsDisposed()) return;
    // The routines go first: they belong to the manager and report back into this window. The open
    // wait for the reply is closed for the same reason, as its timeout calls OnConnectFail. The
    // package goes last, after the window made from it.
    routines.StopAll();
    versions.Came();
    Window::Dispose();
    Package::Remove("ResUpdate");
}

void ResUpdateWindow::SendConnect() {
    NetworkSystem::Instance()->AsyncConnect(GameEngine::LoginServer());
}

void ResUpdateWindow::OnConnect() {
    if (!GameEngine::Config().fromBundle) return OnResInit(true);
    Tip(Described("UPDATE_CHECK_VERSION"));
    GameMessage::GameMessage_CLCheckUpdate request;
    request.set_version(GameEngine::Config().gameVersion);
    request.set_channelid(std::to_string(SDKUtil::Instance()->GetChannelID()));
    LogSystem::Debug("channelid:{0}", request.channelid());
    LogSystem::Debug("version: {0}", request.version());
    GameEngine::Send(request);
    // A server that accepts the connection but never answers would otherwise leave the player
    // waiting here; after the longest wait it counts as a failed connection.
    versions.Expect(Question::longestWait, [this] { OnConnectFail(); });
}

void ResUpdateWindow::OnCheckUpdate(EventArgs* args) {
    const GameMessage_LCCheckUpdateRET& reply = static_cast<CheckUpdateRETArgs*>(args)->msg;
    if (!versions.IsOpen()) return;  // the player has been told that none came
    versions.Came();
    std::string addresses;
    for (const std::string& server : reply.resurl()) addresses += server + " ";
    LogSystem::Debug("cdnUrl:{0}", addresses);
    LogSystem::Debug("bundleversion:{0}", reply.bundleversion());
    // Any difference counts, not only an older client: with a server at 1.2, both 1.1 and 1.3 are
    // sent to the new client.
    if (reply.gameversion() != GameEngine::Config().gameVersion) {
        // The question stays: without the new client there is no way on.
        std::function<void()> get = [this, url = reply.forceupdateurl()] {
            Device::OpenUrl(url);
            // While this runs, warningConfirm still holds this very function, so handing it over
            // again makes the button work the next time too.
            ShowWarning(Described("DOWN_NEW_VERSION"), warningConfirm);
        };
        return ShowWarning(Described("DOWN_NEW_VERSION"), get);
    }
    std::vector<std::string> servers(reply.resurl().begin(), reply.resurl().end());
    // A configured address replaces the whole list, but the number of the set still comes from the
    // reply.
    if (!GameEngine::Config().cdnUrl.empty()) servers = {GameEngine::Config().cdnUrl};
    manager->SetUrl(std::move(servers), reply.bundleversion());
    updateCor = routines.Start(manager->CheckVersion());
}

void ResUpdateWindow::OnProcess(Process step, const std::string&, bool) {
    auto showVersion = [this] { ContentPane()->Get<Object>("textDataVersionNum")->SetText(std::to_string(manager->DataVersion())); };
    auto fill = [this](const char* key, std::initializer_list<std::string> values) {
        Tip(LocalizedDataTool::Fill(Described(key), std::vector<std::string>(values)));
    };
    switch (step) {
        case Process::ReadVerison: break;
        case Process::UncompressObb:
            fill("UNCOMPRESS_OBB", {std::to_string(manager->uncompressedFileNum), std::to_string(manager->compressedFileCount)});
            ShowProgress(static_cast<uint64_t>(manager->uncompressedFileNum), static_cast<uint64_t>(manager->compressedFileCount));
            break;
        // The local version is settled only now, so the connection waits for this step; the reply
        // is compared with it in CheckVersion.
        case Process::CheckNewVersion:
            ContentPane()->Get<Object>("progress")->SetVisible(false);
            Tip(Described("UPDATE_CHECK_VERSION"));
            showVersion();
            SendConnect();
            break;
        case Process::DownloadNewVersion:
            Tip(Described("UPDATE_DOWNLOAD_VERSION"));
            showVersion();
            break;
        case Process::CheckNewFile: Tip(Described("UPDATE_CHECK_FILE")); break;
        case Process::ReadyDownload:
            // An empty bar while the player decides; the routine has ended, and the dialog's
            // button starts the download.
            ShowProgress(0, 1);
            ShowUpdate();
            break;
        case Process::DownloadNewFile:
            fill("UPDATE_DOWNLOAD_FILE",
                 {ConvertByte(manager->DownloadSize()), ConvertByte(manager->AllSize()), ConvertByte(manager->DownloadSpeed())});
            ShowProgress(manager->DownloadSize(), manager->AllSize());
            break;
        case Process::Install: Tip(Described("UPDATE_FINISH")); break;
        // With no check set, the bundles count as readable.
        case Process::Finish: OnResInit(!initManifest || initManifest()); break;
    }
}

// For two failures `info` is itself the key of a text; otherwise it only goes to the log and the
// step chooses the text.
void ResUpdateWindow::OnError(Process step, const std::string& info) {
    LogSystem::Error("update: {0}", info);
    // A full disk is said as such, whatever the step; then the player can try again.
    if (info == "LACK_OF_SPACE" || info == "UNCOMPRESS_FAILED") {
        Tip(Described(info));
        return ShowWarning(Described(info), [this] { Restart(); });
    }
    switch (step) {
        case Process::ReadVerison: return ShowWarning(Described("VERSION_FILE_BROKEN"), [this] { Restart(); });
        case Process::DownloadNewVersion: return ShowWarning(Described("DOWNLOAD_VERSION_FAILED"), [this] { Restart(); });
        // Only a failed download gets here, as the other steps report one of the two keys above or
        // have their own case. The second question leads to OnConfirmUpdate, which fetches just
        // the files the manager still lists as missing.
        default:
            return ShowWarning(Described("DOWNLOAD_FILE_FAILED"),
                               [this] { ShowWarning(Described("RETRY_DOWN"), [this] { OnConfirmUpdate(); }); });
    }
}

// The end of both ways, with bundles and without, and the only place here that posts UpdateFinish.
void ResUpdateWindow::OnResInit(bool result) {
    if (!result) {
        LogSystem::Error("{0}", "资源初始化失败");
        // Else every start would end here.
        DiscardDownloadedBundles();
        return ShowWarning(Described("FILE_BROKEN"), [this] { Restart(); });
    }
    Tip(Described("UPDATE_INSTALL"));
    EventSystem::Instance()->PostEvent(MessageDefine::UpdateFinish);
}

void ResUpdateWindow::OnConnectFail() {
    ShowWarning(Described("CONNECT_ERROR"), [this] { Restart(); });
}

void ResUpdateWindow::OnDisConnect() {
    // Stopped first, so that the update doesn't go on and change texts or dialogs behind the
    // warning. A file job that has already begun on its own thread still runs to its end.
    updateCor.Stop();
    OnConnectFail();
}

void ResUpdateWindow::Restart() {
    GameEngine::Instance()->RestartLater();
}

void ResUpdateWindow::Tip(const std::string& text) {
    ContentPane()->Get<Object>("textLogin")->SetText(text);
}

void ResUpdateWindow::ShowProgress(uint64_t done, uint64_t all) {
    Ref<ProgressBar> bar = ContentPane()->Get<ProgressBar>("progress");
    bar->SetVisible(true);
    // Whole percents, rounded down: 2 of 3 give 66. A total of 0 gives 0 instead of a division by
    // zero.
    bar->SetValue(all ? static_cast<double>(done * 100 / all) : 0);
}

// One dialog serves all warnings. A new one replaces the text and the action of the one before,
// even if that is still on the screen; without an action the button only closes it.
void ResUpdateWindow::ShowWarning(const std::string& text, std::function<void()> ok) {
    if (!warning) {
        warning = dynamic_cast<Component*>(Package::CreateObject("ResUpdate", "WarningWindow").Get());
        if (!warning) return;
        warning->name = "warning";
        warning->Get<Object>("btnOk")->SetClick([this] {
            // Taken away before the action runs, since the action may put up the same dialog
            // again, and that one has to stay.
            warning->RemoveFromParent();
            // Works on a copy: the action may call ShowWarning, which assigns warningConfirm and
            // would destroy the function while it runs.
            if (auto confirm = warningConfirm) confirm();
        });
        warning->MakeFullScreen();
    }
    ContentPane()->AddChild(warning);
    warning->Get<Object>("textNum")->SetText(text);
    warningConfirm = std::move(ok);
}

void ResUpdateWindow::ShowUpdate() {
    if (!downloadWarning) {
        downloadWarning = dynamic_cast<Component*>(Package::CreateObject("ResUpdate", "UpdateWindow").Get());
        // Without the dialog there is nobody to ask, so the download begins at once.
        if (!downloadWarning) return OnConfirmUpdate();
        downloadWarning->name = "update";
        downloadWarning->Get<Object>("btnOk")->SetClick(this, &ResUpdateWindow::OnConfirmUpdate);
        downloadWarning->Get<Object>("btnNo")->SetClick(this, &ResUpdateWindow::OnCancelUpdate);
        downloadWarning->MakeFullScreen();
    }
    ContentPane()->AddChild(downloadWarning);
    downloadWarning->Get<Object>("textNum")->SetText(ConvertByte(manager->AllSize()));
}

// Also the way back in after a failed download. The dialog is null when it couldn't be created and
// ShowUpdate came straight here.
void ResUpdateWindow::OnConfirmUpdate() {
    if (downloadWarning) downloadWarning->RemoveFromParent();
    updateCor = routines.Start(manager->DownloadFile());
}

void ResUpdateWindow::OnCancelUpdate() {
    downloadWarning->RemoveFromParent();
    Tip(Described("UPDATE_CANCEL"));
    // Who changes his mind need not start the game anew.
    ShowWarning(Described("UPDATE_CANCEL"), [this] { ShowUpdate(); });
}

SCRIPT_ARGS(CheckUpdateRETArgs, msg)

}  // namespace Orvane
