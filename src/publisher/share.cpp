/*
 * Photographs the screen, shows the picture on a card and hands the photographed card to the
 * device. OpenShareWindow captures at the end of the frame and opens ShareWindow with the texture;
 * SetData fills in the player and captures again, this time the card. Both captures write the same
 * file at GetDefaultImagePath, and ShareGame and SaveCache pass on that path rather than a
 * texture, so the second capture must come before them. Scripts reach the same operations through
 * the binding near the end, and `social` must be set before anything can be handed over.
 */
#include "publisher/share.h"

#include <fmt/format.h>

#include <algorithm>

#include "data/localized_data_tool.h"
#include "data/server_data_manager.h"
#include "data/time_data_tool.h"
#include "engine/game_engine.h"
#include "engine/script/class.h"
#include "platform/clock.h"
#include "platform/files.h"
#include "platform/log.h"
#include "platform/screen.h"
#include "protocol/account.pb.h"
#include "publisher/sdk_util.h"
#include "toolkit/loader.h"
#include "toolkit/stage.h"
#include "ui/ui_manager.h"
#include "ui/ui_tool.h"
#include "widgets/player_head.h"

namespace Orvane {

SCRIPT_VALUE(Rect, x, y, width, height)

namespace {

bool IsFacebook(SharePlatform platform) {
    return platform == SharePlatform::Facebook || platform == SharePlatform::FacebookMessenger ||
           platform == SharePlatform::FacebookAccount;
}

// Cuts the app's own folder before "Android": "/storage/emulated/0/Android/data/app/files" leads
// to "/storage/emulated/0/DCIM/Camera". If the word isn't there, find gives npos, substr keeps the
// whole path, and the folder lies below the app's own.
std::filesystem::path CameraFolder() {
    std::string own = DeviceFolders::Current().persistent.string();
    return std::filesystem::path(own.substr(0, own.find("Android"))) / "DCIM" / "Camera";
}

/// Scripts say where, and they come with downloads: pictures stay among pictures.
bool MayHoldPicture(const std::filesystem::path& path) {
    // The comparison is exact, so ".PNG" and ".jpeg" are refused.
    if (path.extension() != ".png" && path.extension() != ".jpg") return false;
    // Both paths are normalised before they are compared, so "shots/../../x.png" is judged by
    // where it ends, not by how it begins.
    for (const auto& folder : {DeviceFolders::Current().persistent, CameraFolder()})
        if (IsInnerPath(path.lexically_normal().lexically_relative(folder.lexically_normal()).string())) return true;
    return false;
}

}  // namespace

ShareManager& ShareManager::Instance() {
    static ShareManager manager;
    return manager;
}

// Returns before the picture exists; `taken` runs later, from the routine, and must not be empty.
void ShareManager::CaptureScreenAsyn(std::function<void(Ref<Texture>)> taken) {
    GameEngine::Instance()->routines.Start(Capture(std::move(taken)));
}

// `taken` is a parameter by value so that the coroutine's frame owns it. A reference could dangle
// after the wait.
Routine ShareManager::Capture(std::function<void(Ref<Texture>)> taken) {
    // Waiting lets changes made earlier in this frame, such as a hidden button, reach the picture.
    co_await EndOfFrame();
    Ref<Texture> picture = Stage::Instance()->GetScreen().Capture();
    // A failed write is only logged, and `taken` still runs. OpenShareWindowEx relies on that to
    // get its button back.
    if (!SavePng(*picture, GetDefaultImagePath())) LogSystem::Error("{0} can't be written", GetDefaultImagePath());
    taken(picture);
}

Ref<Texture> ShareManager::CaptureScreen(const Rect& area, const std::string& path) {
    if (!MayHoldPicture(path)) {
        LogSystem::Error("{0} is no place for a picture", path);
        return nullptr;
    }
    Ref<Texture> screen = Stage::Instance()->GetScreen().Capture();
    auto width = static_cast<size_t>(screen->Width());
    // The area is cut to the screen, so the copy below can't leave the pixels. On a screen of 1920
    // by 1080, {1800, 0, 400, 100} leaves 120 columns and 100 rows.
    Rect inner = area.Intersect({0, 0, static_cast<float>(screen->Width()), static_cast<float>(screen->Height())});
    auto x = static_cast<size_t>(inner.x), y = static_cast<size_t>(inner.y), columns = static_cast<size_t>(inner.width),
         rows = static_cast<size_t>(inner.height);
    // An area outside the screen, or less than a pixel wide or high, gives no texture and writes
    // no file.
    if (!columns || !rows) return nullptr;
    Ref<Texture> part = Texture::Blank(static_cast<int>(columns), static_cast<int>(rows));
    // Pixels lie row after row, so each row is copied by itself. With width 1920, x 10 and y 2,
    // row 1 starts at 3 * 1920 + 10 = 5770 on the screen and at `columns` in the part.
    for (size_t row = 0; row < rows; ++row) std::copy_n(screen->Pixels() + (y + row) * width + x, columns, part->Pixels() + row * columns);
    part->Changed();
    if (!SavePng(*part, path)) LogSystem::Error("{0} can't be written", path);
    return part;
}

// Goes through CaptureScreen, so a given path must pass the same test of place and extension. It
// captures at once, without waiting for the frame's end.
void ShareManager::SaveScreenShot(const std::string& path) {
    std::string file = path.empty() ? GetDefaultImagePath() : path;
    LogSystem::Debug("screen capture at:{0}", file);
    const Screen& screen = Stage::Instance()->GetScreen();
    CaptureScreen({0, 0, static_cast<float>(screen.Width()), static_cast<float>(screen.Height())}, file);
}

// A rendersort of 0 leaves the window's own order alone. `opened` runs even when no window could
// be opened, so the caller can always restore what it hid.
void ShareManager::OpenShareWindow(std::function<void()> opened, int rendersort) {
    CaptureScreenAsyn([opened = std::move(opened), rendersort](Ref<Texture> picture) {
        auto args = std::make_shared<ShareWindowArg>();
        args->texture = picture;
        auto* window = UIManager::Instance() ? UIManager::Instance()->OpenEnforceWindow(EnforceWindowPage::ShareWindow, args) : nullptr;
        if (window && rendersort) window->SetSortingOrder(rendersort);
        if (opened) opened();
    });
}

// The button is hidden before the capture and comes back once the card has been opened. The
// lambda's reference keeps it alive over the wait. Without a button this is a plain
// OpenShareWindow.
void ShareManager::OpenShareWindowEx(const Ref<Object>& button) {
    if (!button) return OpenShareWindow();
    button->SetVisible(false);
    OpenShareWindow([button] { button->SetVisible(true); });
}

// Without a client the player gets a warning and the server hears nothing. The file must already
// hold the card, as SetData's capture leaves it.
void ShareManager::ShareGame(SharePlatform platform) {
    if (!social || !social->HasClient(platform)) return UIManager::Instance()->ShowPopWarningByIndex("SHARE_NO_CLIENT");
    // The server rewards the wish to share, whatever comes of it.
    GameMessage::GameMessage_CGClientAction action;
    action.set_action(GameMessage::CA_Share);
    GameEngine::Send(action, Reply::None);
    social->ShareImage(platform, GetShareTitle(platform), GetShareText(platform), GetDefaultImagePath());
}

bool ShareManager::SaveCache() {
    return social && social->SaveToAlbum(GetDefaultImagePath(), GetSaveName(), LocalizedDataTool::GetString("SHARE_SAVE_SUCCESS"));
}

std::string ShareManager::GetShareTitle(SharePlatform platform) {
    return LocalizedDataTool::GetString(IsFacebook(platform) ? "SHARE_DEFAULT_TITLE_TW" : "SHARE_DEFAULT_TITLE");
}
std::string ShareManager::GetShareText(SharePlatform platform) {
    return LocalizedDataTool::GetString(IsFacebook(platform) ? "SHARE_DEFAULT_TEXT_TW" : "SHARE_DEFAULT_TEXT");
}
std::string ShareManager::GetShareUrl(SharePlatform) {
    return LocalizedDataTool::GetString("SHARE_DEFAULT_URL");
}
std::string ShareManager::GetDefaultImagePath() {
    return (DeviceFolders::Current().persistent / "ScreenShot.png").string();
}

// The point in the number becomes an underscore, so the only one left is before the extension:
// 12.5 seconds give "DOLVAR_12_500000.jpg".
std::string ShareManager::GetSaveName() {
    std::string seconds = fmt::format("{:.6f}", Clock::RealTime());
    std::ranges::replace(seconds, '.', '_');
    return "DOLVAR_" + seconds + ".jpg";
}

// If the folder can't be created, the path is returned all the same, and the failure shows only
// when someone writes there.
std::string ShareManager::GetSaveImagePath() {
    std::error_code ignored;
    std::filesystem::create_directories(CameraFolder(), ignored);
    auto now = TimeDataTool::GetCurrentTime();
    // Midnight of the current day; what remains of `now` is the time of day. 5 March 2024 at
    // 07:08:09 gives "ScreenShot2024_03_05_07_08_09.jpg".
    auto today = std::chrono::floor<std::chrono::days>(now);
    std::chrono::year_month_day date(today);
    std::chrono::hh_mm_ss time(std::chrono::floor<std::chrono::seconds>(now - today));
    return (CameraFolder() / fmt::format("ScreenShot{}_{:02}_{:02}_{:02}_{:02}_{:02}.jpg", int(date.year()), unsigned(date.month()),
                                         unsigned(date.day()), time.hours().count(), time.minutes().count(), time.seconds().count()))
        .string();
}

void ShareWindow::OnInit() {
    AddPackage("UIRes/PlayerHeadIcon");
    Build("UIRes/ShareWindow", "ShareWindow");
    OnTap("btnShare01", &ShareWindow::OnWeChat, "OnWeChat");
    OnTap("btnShare02", &ShareWindow::OnWeibo, "OnWeibo");
    OnTap("btnShare03", &ShareWindow::OnFacebook, "OnFacebook");
    OnTap("keep", &ShareWindow::OnKeep, "OnKeep");
    OnTap("btnReturn", &ShareWindow::OnReturn, "OnReturn");
    // Page 1 is for overseas editions. Page 2 serves the others and also the case without a
    // bridge.
    Pages("region")->SetIndex(SDKUtil::Instance() && SDKUtil::Instance()->IsOverseas() ? 1 : 2);
}

// These pages are the look in which the card is photographed; the callback in SetData swaps both
// afterwards.
void ShareWindow::OnShown() {
    Pages("state")->SetIndex(0);
    Pages("logo")->SetIndex(1);
}

// Arguments of another type leave the window as it is, and no capture is started.
void ShareWindow::SetData(EventArgs* args) {
    auto* share = As<ShareWindowArg>(args);
    if (!share) return;
    Get<Loader>("pic")->SetTexture(share->texture);
    const ServerPlayerData& player = ServerDataManager::Instance()->playerData;
    Get("playerName")->SetText(player.Name());
    Get<IconPlayerHead>("palyHead")->Init(player.Portrait(), player.Level(), player.PortraitFrame());
    Get("server")->SetText(SDKUtil::Instance()->loginInfo.choosedServer.name);
    // The card itself is what gets shared: without the buttons.
    ShareManager::Instance().CaptureScreenAsyn([window = Ref<ShareWindow>(this)](Ref<Texture>) {
        // By now the shared file holds the card instead of the first screenshot, so the buttons
        // may appear. The captured reference keeps the window alive until this runs, even if it is
        // closed in the same frame.
        window->Pages("logo")->SetIndex(0);
        window->Pages("state")->SetIndex(1);
    });
}

void ShareWindow::OnKeep() {
    if (!ShareManager::Instance().SaveCache()) UIManager::Instance()->ShowPopWarningByIndex("SHARE_SAVE_FAIL");
}

// Lets go of the picture, which is as large as the screen, and goes back to the state without
// buttons before closing.
void ShareWindow::OnReturn() {
    Get<Loader>("pic")->SetTexture(nullptr);
    Pages("state")->SetIndex(0);
    CloseSelf();
}

namespace {

/// An operation of the one manager, for scripts.
template <auto method, class... Args>
void Share(Args... args) {
    (ShareManager::Instance().*method)(args...);
}
using Taken = std::function<void(Ref<Texture>)>;

// Static methods are bound directly, the others through Share, which finds the manager. Share
// drops the result, so SaveCache, whose bool matters, has a lambda of its own. Default arguments
// don't travel with a method pointer, so the parameter types are spelled out in full.
const auto binding = ScriptModule("ShareManager")
                         .Function("OpenShareWindow", Share<&ShareManager::OpenShareWindow, std::function<void()>, int>)
                         .Function("OpenShareWindowEx", Share<&ShareManager::OpenShareWindowEx, Ref<Object>>)
                         .Function("CaptureScreenAsyn", Share<&ShareManager::CaptureScreenAsyn, Taken>)
                         .Function("CaptureScreen", ShareManager::CaptureScreen)
                         .Function("SaveScreenShot", ShareManager::SaveScreenShot)
                         .Function("ShareGame", Share<&ShareManager::ShareGame, SharePlatform>)
                         .Function(
                             "SaveCache", +[] { return ShareManager::Instance().SaveCache(); })
                         .Function("GetShareTitle", ShareManager::GetShareTitle)
                         .Function("GetShareText", ShareManager::GetShareText)
                         .Function("GetShareUrl", ShareManager::GetShareUrl)
                         .Function("GetDefaultImagePath", ShareManager::GetDefaultImagePath)
                         .Function("GetSaveName", ShareManager::GetSaveName)
                         .Function("GetSaveImagePath", ShareManager::GetSaveImagePath);

}  // namespace

SCRIPT_ARGS(ShareWindowArg, texture)

}  // namespace Orvane
