/*
 * Opens, covers, closes and reuses the windows of the interface. A page is current, waits on
 * backPageList or lies in recyclePageList; SetCurWindow and OpenBackWindowPage move it between
 * these. Pop-ups and script windows have open lists and pools of their own but share
 * openedWindowQueue, whose order decides what an opaque full-screen window covers and what returns
 * when it closes. InitConfig sets the pool limit, and Init loads packages and registers factories;
 * both belong before the first window. A window may close or dispose itself while it opens, so the
 * steps hold a Ref and look again afterwards.
 */
#include "ui/ui_manager.h"

#include <algorithm>
#include <set>

#include "assets/resource_loader.h"
#include "data/data_manager.h"
#include "data/login_state.h"
#include "data/server_data_manager.h"
#include "engine/game_engine.h"
#include "engine/script/script_host.h"
#include "media/audio_manager.h"
#include "media/ui_texture_manager.h"
#include "platform/log.h"
#include "platform/scene.h"
#include "toolkit/graph.h"
#include "toolkit/list.h"
#include "toolkit/package.h"
#include "toolkit/stage.h"
#include "toolkit/transition.h"
#include "ui/explain_windows.h"
#include "ui/global_waiting.h"
#include "ui/help_window.h"
#include "ui/lua_windows.h"
#include "ui/toolkit_binding.h"
#include "ui/trigger_button.h"
#include "ui/turning_wait_window.h"
#include "ui/ui_tool.h"
#include "ui/warning_window.h"
#include "ui/widget_repairs.h"

namespace Orvane {
namespace {

// Init adds these and the destructor removes them, after the windows have been disposed.
constexpr const char* residentPackages[] = {"UIRes/Common",       "UIRes/PublicUI", "UIRes/CommonTools",
                                            "UIRes/ModalWaiting", "UIRes/GuildPic", "UIRes/ChatEmoji"};

// The initialiser is here for its call: BindToolkit runs with the static initialisation of this
// unit, without anyone having to ask for it.
const bool toolkitBound = BindToolkit();

/// Puts a closed window away; the oldest beyond the limit goes for good.
template <class T>
void AddToPool(std::list<Ref<T>>& pool, const Ref<T>& window, size_t limit) {
    // New ones go to the back, so the front is the oldest. With a limit of 3, putting a fourth
    // window away disposes the first. The limit counts windows of all kinds in that pool, not
    // those of one page.
    window->DropEvents();
    pool.push_back(window);
    if (pool.size() <= limit) return;
    // The list may hold the last reference, so this one keeps the window alive between pop_front
    // and Dispose.
    Ref<T> oldest = pool.front();
    pool.pop_front();
    oldest->Dispose();
}

/// Takes a window off the screen while another one covers it. It isn't hidden: it lets go of nothing, and goes on unseen.
void Cover(SmartResWindow& window) {
    window.RemoveFromParent();
}

// Does nothing for a window that is showing or disposed, so callers needn't ask first. It fits the
// window again because Refit passes over windows that are off the stage while the screen changes
// its size.
void Uncover(SmartResWindow& window) {
    if (window.IsShowing() || window.IsDisposed() || !Stage::Root()) return;
    Stage::Root()->AddChild(&window);
    window.FitScreen();
    Graph::UpdateSeen();
}

// Hands over the oldest match and takes it off the pool, so that one window can't be given out
// twice. Null when nothing matches.
template <class T, class Matches>
Ref<T> TakeFrom(std::list<Ref<T>>& pool, Matches matches) {
    auto found = std::ranges::find_if(pool, matches);
    if (found == pool.end()) return nullptr;
    Ref<T> window = *found;
    pool.erase(found);
    return window;
}

// The list is emptied before the first Dispose. A window that reaches Forget on its way out then
// changes the member list and not the one being walked.
template <class T>
void DisposeAll(std::list<Ref<T>>& windows) {
    for (const auto& window : std::exchange(windows, {})) window->Dispose();
}

// Gives a factory that creates the window when it is called, not now. A script window that turns
// out not to be usable becomes null, which NewPage and NewEnforceWindow pass on to their callers.
template <class T, class Base>
std::function<Ref<Base>()> ScriptNamed(const std::string& name) {
    return [name]() -> Ref<Base> {
        Ref<T> window = new T(name);
        return window->IsUsable() ? window : nullptr;
    };
}

/// Without a class, the script of its name is the window. False when there is none.
bool TakeScript(UIManager& ui, WindowPage page) {
    std::string name = NameOf(page);
    if (!ScriptHost::HasModule("UI/PageWindow/" + name)) return false;
    ui.RegisterPageWindow(page, ScriptNamed<LuaPageWindow, PageWindow>(name));
    return true;
}

bool TakeScript(UIManager& ui, EnforceWindowPage popup) {
    std::string name = NameOf(popup);
    if (!ScriptHost::HasModule("UI/EnforceWindow/" + name)) return false;
    ui.RegisterEnforceWindow(popup, ScriptNamed<LuaEnforceWindow, EnforceWindow>(name));
    return true;
}

}  // namespace

UIManager::UIManager() {
    instance = this;
}

// ClearAllUI leaves backupPage alone, so that page goes separately. The script creators are
// unbound next, and the packages come last, when no window of this manager needs them any more.
UIManager::~UIManager() {
    ClearBackupPage();
    ClearAllUI();
    for (const auto& url : luaComList) Package::BindFirst(url, nullptr);
    for (const char* package : residentPackages) UIPackages::Remove(package);
    // Another manager may have taken the place meanwhile; then it keeps it.
    if (instance == this) instance = nullptr;
}

void UIManager::InitConfig() {
    Window::modalWaitUrl = "ui://ModalWaiting/WindowModalWaiting";
    LetScriptsRepairWidgets();
    // The limit holds for each pool by itself: pages, pop-ups and script windows may each keep up
    // to three closed windows, or one where memory is low.
    maxPool = GameEngine::LowMemory() ? 1 : 3;
    InitFixFieldOfView();
}

// Narrow screens get the wider angle: 1024 by 768 is 1.33 and gives 34, 1920 by 1080 is 1.78 and
// gives 26. Without a root it is 26 as well.
void UIManager::InitFixFieldOfView() {
    Component* root = Stage::Root();
    fixFieldOfView = root && root->Width() / root->Height() < 1.6f ? 34 : 26;
}

void UIManager::Init() {
    for (const char* package : residentPackages) UIPackages::Add(package);
    Package::Bind<GlobalWaiting>("ui://ModalWaiting/GlobalModalWaiting");
    music = &Tables::Get<WindowMusicDataSet>();
    // Pages without a script are passed over silently here. NewPage asks once more when such a
    // page is wanted, and only then is there a warning.
    for (int page = 1; page < static_cast<int>(WindowPage::Length); ++page) TakeScript(*this, static_cast<WindowPage>(page));
    for (int popup = 1; popup < static_cast<int>(EnforceWindowPage::Length); ++popup)
        TakeScript(*this, static_cast<EnforceWindowPage>(popup));
    // The hooks are static and may be called when there is no manager, so they go through instance
    // instead of capturing this.
    ServerDataManager::showText = [](const std::string& text) {
        if (instance) instance->ShowPopWarning(text);
    };
    ServerDataManager::playSound = [](const std::string& name) {
        if (auto* audio = AudioManager::Instance()) audio->PlayUIEffectVoic(name);
    };
    WarningWindow::rememberTip = [](const std::string& text, bool selected) {
        if (auto* hub = ServerDataManager::Instance()) hub->userClientData.UpdateTipsFlag(text, selected);
    };
    // The modules run last, when the packages, the script windows, the music table and the common
    // windows are all in place for them.
    RegisterCommonWindows();
    RunScripts();
}

void UIManager::RegisterCommonWindows() {
    Register<WarningWindow>(EnforceWindowPage::WarningWindow);
    // The one pop-up here whose class is named differently from its page.
    Register<WarningContainIconWindow>(EnforceWindowPage::PropsConfirmationWindow);
    Register<PopWarningWindow>(EnforceWindowPage::PopWarningWindow);
    Register<PromptWindow>(EnforceWindowPage::PromptWindow);
    Register<ExplainTipWindow>(EnforceWindowPage::ExplainTipWindow);
    Register<PicExplainWindow>(EnforceWindowPage::PicExplainWindow);
    Register<TurningWaitWindow>(EnforceWindowPage::TurningWaitWindow);
    Register<HelpWindow>(EnforceWindowPage::HelpWindow);
    Package::Bind<HelpItem>("ui://HelpWindow/HelpBtn");
    Package::Bind<TriggerButton>("ui://CommonTools/TriggerButton");
}

// Without a script host releaseCSTable stays empty, and ReleaseCSTable then does nothing.
void UIManager::RunScripts() {
    ScriptHost* scripts = ScriptHost::Instance();
    if (!scripts) return;
    for (const char* module : {"UI/ComponentReg", "UI/UIFunctions"})
        if (ScriptHost::HasModule(module)) scripts->Require(module);
    // Looked up after the modules have run, so that it is also found when one of them defines it.
    releaseCSTable = scripts->Function("release_cs_table");
}

void UIManager::Update() {
    NoticeCenter::Instance().Update();
    Refit();
}

/// On a desktop the window may change its size while the game runs.
void UIManager::Refit() {
    Component* root = Stage::Root();
    if (!root || root->Size() == fittedTo) return;
    // The new size is stored in any case. When the former one was still the default, this is the
    // first look at the root and not a change, so nothing is fitted.
    if (std::exchange(fittedTo, root->Size()) == Vec2()) return;
    InitFixFieldOfView();
    // Windows off the stage are left out; Uncover fits a covered one when it comes back.
    auto fit = [](const auto& window) {
        if (window && window->IsShowing()) window->FitScreen();
    };
    fit(curPageWindow);
    for (const auto& window : openedWindowQueue) fit(window);
    for (const auto& window : pageList) fit(window);
}

std::vector<WindowPage> UIManager::RegisteredPages() const {
    std::vector<WindowPage> pages;
    for (const auto& [page, factory] : pageWindowFactory) pages.push_back(page);
    return pages;
}

std::vector<EnforceWindowPage> UIManager::RegisteredEnforces() const {
    std::vector<EnforceWindowPage> pages;
    for (const auto& [page, factory] : enforceWindowFactory) pages.push_back(page);
    return pages;
}

// A page without a factory gets a second chance through its script, which is then registered for
// later calls too. Null means that there is neither, or that the factory gave no window. The name
// set here is what GetWindowByName compares for windows in pageList.
Ref<PageWindow> UIManager::NewPage(WindowPage page) {
    if (!pageWindowFactory.contains(page) && !TakeScript(*this, page)) {
        LogSystem::Warn("there is no page {0}", NameOf(page));
        return nullptr;
    }
    Ref<PageWindow> window = pageWindowFactory[page]();
    if (window) window->name = NameOf(page);
    return window;
}

// A pooled page comes back as the same object, with whatever it has kept; InitData has to bring it
// up to date.
Ref<PageWindow> UIManager::TakePage(WindowPage page) {
    if (auto pooled = TakeFrom(recyclePageList, [page](const auto& window) { return window->SelfPage() == page; })) return pooled;
    return NewPage(page);
}

void UIManager::InitData(PageWindow& page, const EventArgsPtr& args) {
    page.Step("InitData", &PageWindow::InitData, args.get());
    page.FitScreen();
}

/// A page may dispose itself while it opens; then the one before is current again, or the city where there was none.
bool UIManager::StaysOpen(const PageWindow& opened, const Ref<PageWindow>& before) {
    if (!opened.IsDisposed()) return true;
    // Some other page has become current in the meantime, perhaps opened by the one that gave up.
    // It is left where it is.
    if (curPageWindow && curPageWindow != before) return false;
    // The city is excepted below because going back may end in BackMainCity: a city that disposes
    // itself while opening would otherwise be opened again without end.
    if (before && !before->IsDisposed()) GotoPrePage(before, false);
    else if (opened.name != NameOf(WindowPage::MainCityWindow)) OpenBackWindowPage();
    return false;
}

// The page replaces the current one, which goes to the pool and not to backPageList. It is shown
// before InitData gets the arguments. Asking for the page that is already current gives a second
// window of it, where GoToPage would reuse the first.
PageWindow* UIManager::OpenWindow(WindowPage page, const EventArgsPtr& args) {
    Ref<PageWindow> window = TakePage(page), before = curPageWindow;
    if (!window) return nullptr;
    SetCurWindow(window);
    InitData(*window, args);
    return StaysOpen(*window, before) ? window.Get() : nullptr;
}

// With next the old page waits on backPageList for the way back; without it that list is emptied
// and the old page is pooled. Going to the current page only hands it new arguments and leaves the
// list as it is.
PageWindow* UIManager::GoToPage(WindowPage page, const EventArgsPtr& args, bool next) {
    if (curPageWindow && curPageWindow->SelfPage() == page) {
        Ref<PageWindow> same = curPageWindow;
        same->Step("InitData", &PageWindow::InitData, args.get());
        if (!same->IsDisposed()) return same.Get();
        // The page has disposed itself over the new arguments. If nothing else has become current
        // by now, the page before it comes back.
        if (!curPageWindow) OpenBackWindowPage();
        return nullptr;
    }
    Ref<PageWindow> window = TakePage(page);
    if (!window) return nullptr;
    // The old page goes first: what it lets go of may be what the new one takes.
    Ref<PageWindow> before = curPageWindow;
    if (before) before->HideImmediately();
    // A new one builds its content by being shown.
    if (!window->ContentPane()) window->Show();
    InitData(*window, args);
    // The order matters: when StaysOpen says false it has already seen to another page, and
    // SwitchTo must not put this one over it.
    return StaysOpen(*window, before) && SwitchTo(window, next) ? window.Get() : nullptr;
}

/// False when the page has disposed itself meanwhile.
bool UIManager::SwitchTo(const Ref<PageWindow>& page, bool next) {
    // Read again here, as InitData has run since GoToPage looked and may have opened something.
    Ref<PageWindow> before = curPageWindow;
    if (!next) {
        // The waiting pages are pooled before the current one, so the oldest go first. With a
        // limit of 3, an empty pool, A, B and C waiting and D current, A is disposed and B, C and
        // D are kept.
        ClearBackPageList();
        SetCurWindow(page);
        return StaysOpen(*page, before);
    }
    if (before) {
        // From A to B and on to C the list grows to A, then A, B. Going back takes B off the end,
        // and SetCurWindow pools C.
        backPageList.push_back(before);
        before->HideImmediately();
    }
    page->Show();
    page->StartEvents();
    // Until here the old page is still curPageWindow, so a page that fails while being shown
    // leaves it in place to return to. AfterInitEnd below may dispose the page as well, hence the
    // second check.
    if (!StaysOpen(*page, before)) return false;
    curPageWindow = page;
    PlayMusic(page->SelfPage());
    page->Step("AfterInitEnd", &PageWindow::AfterInitEnd, nullptr);
    return StaysOpen(*page, before);
}

void UIManager::SetCurWindow(const Ref<PageWindow>& page) {
    // One that waited to be used again does so no longer.
    recyclePageList.remove(page);
    // The page has to leave both lists before the old one is pooled: as the oldest in a full pool
    // it would be disposed by AddToPool just as it is to be shown.
    backPageList.remove(page);
    if (curPageWindow && curPageWindow != page) {
        // The local reference keeps the old page through HideImmediately, whatever that does to
        // curPageWindow.
        Ref<PageWindow> before = curPageWindow;
        before->HideImmediately();
        AddToPool(recyclePageList, before, maxPool);
    }
    // Set before Show, so that code run by showing the page already finds it as the current one.
    curPageWindow = page;
    page->Show();
    page->StartEvents();
    if (!page->IsDisposed()) PlayMusic(page->SelfPage());
}

// A page that comes back keeps its data and gets Refresh in place of InitData. With newWindow it
// gets neither.
void UIManager::GotoPrePage(const Ref<PageWindow>& page, bool newWindow) {
    SetCurWindow(page);
    if (!newWindow) page->Step("Refresh", &PageWindow::Refresh);
}

// With A, B and C waiting, the usual way back opens C. With isStoryBack C is disposed and B opens.
// False means that no page was waiting and the city has been opened instead.
bool UIManager::OpenBackWindowPage(PageWindow* leaving, bool isStoryBack) {
    if (leaving) leaving->EndEvents();
    auto pop = [this]() -> Ref<PageWindow> {
        if (backPageList.empty()) return nullptr;
        Ref<PageWindow> last = backPageList.back();
        backPageList.pop_back();
        return last;
    };
    Ref<PageWindow> previous = pop();
    if (isStoryBack) {
        if (previous) previous->Dispose();
        previous = pop();
    }
    if (!previous) {
        BackMainCity();
        return false;
    }
    GotoPrePage(previous, false);
    return true;
}

// The waiting pages are pooled first, so OpenWindow can take up a city that was among them, unless
// the limit has pushed it out.
void UIManager::BackMainCity() {
    ClearBackPageList();
    OpenWindow(WindowPage::MainCityWindow);
}

// Emptied before the walk for the same reason as in DisposeAll: pooling may dispose a page.
void UIManager::ClearBackPageList() {
    for (const auto& page : std::exchange(backPageList, {})) AddToPool(recyclePageList, page, maxPool);
}

void UIManager::BackupPage() {
    ClearBackupPage();
    if (!curPageWindow) return LogSystem::Error("curPageWindow is null");
    // As backupPage the page outlives ClearAllUI, which disposes curPageWindow. It must therefore
    // leave the current place now.
    Ref<PageWindow> leaving = std::exchange(curPageWindow, nullptr);
    if (leaving->StaysForBattle()) {
        // It closes itself when the battle begins; what lies under it comes back afterwards.
        if (!backPageList.empty()) {
            backupPage = backPageList.back();
            backPageList.pop_back();
        }
        OpenWindow(leaving);
    } else {
        backupPage = leaving;
        leaving->HideImmediately();
    }
    leaving->EndEvents();
    leaving->Step("DisposeData", &SmartResWindow::DisposeData);
}

// The backup serves once: it is taken out before the page is shown, and a second call returns
// false. The page gets RecoverBackup with the result of the fight, not InitData.
bool UIManager::RecoverBackupPage(FightEndParam param) {
    Ref<PageWindow> page = std::exchange(backupPage, nullptr);
    if (!page) return false;
    SetCurWindow(page);
    page->Step("RecoverBackup", &PageWindow::RecoverBackup, param);
    // Reset before opening, so the pop-up comes back once and not after the next fight too.
    if (auto popup = std::exchange(backuEenforceWindows, EnforceWindowPage::Null); popup != EnforceWindowPage::Null)
        OpenEnforceWindow(popup);
    return true;
}

void UIManager::ClearBackupPage() {
    if (auto page = std::exchange(backupPage, nullptr)) page->Dispose();
}

Ref<EnforceWindow> UIManager::NewEnforceWindow(EnforceWindowPage page) {
    if (!enforceWindowFactory.contains(page) && !TakeScript(*this, page)) {
        LogSystem::Warn("there is no pop-up {0}", NameOf(page));
        return nullptr;
    }
    Ref<EnforceWindow> window = enforceWindowFactory[page]();
    if (window) window->name = NameOf(page);
    return window;
}

// Finds covered pop-ups as well, since they stay on the list. Where several of one kind are open,
// the one opened first is returned.
EnforceWindow* UIManager::FindEnforce(EnforceWindowPage page) const {
    auto found = std::ranges::find_if(enforceWindowList, [page](const auto& window) { return window->SelfPage() == page; });
    return found == enforceWindowList.end() ? nullptr : found->Get();
}

EnforceWindow* UIManager::OpenEnforceWindow(EnforceWindowPage page, const EventArgsPtr& args, bool isSingle) {
    // The open pop-up just gets the new data: the guide event, StartEvents and the music belong to
    // a fresh opening.
    if (EnforceWindow* open = isSingle ? FindEnforce(page) : nullptr) {
        if (!open->IsShowing()) {  // covered: whoever asks for it wants to see it
            // Taken out first because PushOpenedQueue appends without looking for an older entry.
            // The pop-up moves to the end and covers what opened after it, if it is opaque.
            std::erase(openedWindowQueue, open);
            PushOpenedQueue(open);
            Uncover(*open);
        }
        open->Step("SetData", &EnforceWindow::SetData, args.get());
        return open;
    }
    Ref<EnforceWindow> window = TakeFrom(recycleEnforceList, [page](const auto& pooled) { return pooled->SelfPage() == page; });
    if (!window) window = NewEnforceWindow(page);
    if (!window) return nullptr;
    // Listed before Show, because CloseEnforceWindow ignores windows that aren't on the list. One
    // that closes itself in Show or SetData is then really closed, and its absence below tells of
    // it.
    enforceWindowList.push_back(window);
    PushOpenedQueue(window.Get());
    window->Show();
    window->Step("SetData", &EnforceWindow::SetData, args.get());
    if (std::ranges::find(enforceWindowList, window) == enforceWindowList.end()) return nullptr;  // it has found nothing to show
    window->StartEvents();
    // The guide hears of pop-ups only once the login is complete.
    if (LoginManager::State() == LoginState::LoginAllSuccess)
        EventSystem::Instance()->PostEvent(MessageDefine::GuideOpenEnforceWindow,
                                           std::make_shared<GuideOpenEnforceWindowArgs>(window->SelfPage()));
    PlayMusic(page);
    return window.Get();
}

/// Takes an open pop-up out of all lists, and off the screen.
void UIManager::CloseInto(const Ref<EnforceWindow>& window, bool pool) {
    // Off the list first: when hiding makes the window ask to be closed again, CloseEnforceWindow
    // no longer finds it and the work isn't done twice. A covered window is put back on the stage
    // so that Hide meets it in its usual state.
    enforceWindowList.remove(window);
    Uncover(*window);
    window->Hide();
    RemoveOpenedQueue(window.Get());
    window->EndEvents();
    // A window that is no longer alive can't be shown again, so it is disposed even where pooling
    // is wanted.
    if (pool && window->IsAlive()) {
        AddToPool(recycleEnforceList, window, maxPool);
    } else {
        window->Dispose();
    }
}

void UIManager::CloseEnforceWindow() {
    auto last = std::find_if(enforceWindowList.rbegin(), enforceWindowList.rend(), [](const auto& window) { return !window->IsNotice(); });
    // Closes the newest that isn't a notice. The Ref is a copy on purpose: CloseInto removes the
    // list's own entry at once and goes on using its argument.
    if (last != enforceWindowList.rend()) CloseInto(Ref(*last), true);
}

void UIManager::CloseEnforceWindow(EnforceWindowPage page) {
    // Walks a copy, since each closing changes the list. If one closing takes another window with
    // it, the call for that one finds nothing and ends.
    for (const auto& window : std::list(enforceWindowList))
        if (window->SelfPage() == page) CloseEnforceWindow(window.Get());
}

void UIManager::CloseEnforceWindow(EnforceWindow* window) {
    if (std::ranges::find(enforceWindowList, window) != enforceWindowList.end()) CloseInto(window, true);
}

void UIManager::CloseAllEnforceWindow() {
    for (const auto& window : std::list(enforceWindowList)) CloseEnforceWindow(window.Get());
}

void UIManager::PushOpenedQueue(SmartResWindow* window) {
    if (window->IsOpaqueFullScreen()) {
        // Toasts, questions and the waiting indicator lie above, also above what opens later.
        auto above = [window](const Ref<SmartResWindow>& one) { return one->SortingOrder() > window->SortingOrder(); };
        // Goes down from the newest and stops at a window that is already off the stage, for what
        // lies beneath was covered with it. Say A shows and a question with a higher order lies
        // above it. Opening opaque B covers A, spares the question, reaches the end and hides the
        // page. Opening opaque C then covers B and stops at A.
        auto below = openedWindowQueue.rbegin();
        for (; below != openedWindowQueue.rend() && (above(*below) || (*below)->IsShowing()); ++below)
            if (!above(*below)) Cover(**below);
        if (below == openedWindowQueue.rend() && curPageWindow) curPageWindow->HideImmediately();
    }
    openedWindowQueue.push_back(window);
}

/// What only this window has covered comes back from the lowest up, as it lay: the page first.
void UIManager::RemoveOpenedQueue(SmartResWindow* window) {
    auto last = std::find(openedWindowQueue.rbegin(), openedWindowQueue.rend(), window);
    if (last == openedWindowQueue.rend()) return;
    auto covers = [](const Ref<SmartResWindow>& one) { return one->IsAlive() && one->IsOpaqueFullScreen(); };
    // Looks at what was opened after this window. If one of those still fills the screen, nothing
    // comes back yet; its own closing will see to that.
    bool stillCovered = std::any_of(openedWindowQueue.rbegin(), last, covers);
    // std::next(last).base() is the forward iterator to the window itself, so below holds what was
    // opened before it. It is a copy because ShowAgain may open or close windows while the loop at
    // the end runs.
    std::list<Ref<SmartResWindow>> below(openedWindowQueue.begin(), std::next(last).base());
    openedWindowQueue.erase(std::next(last).base());
    if (stillCovered || !window->IsOpaqueFullScreen()) return;
    // The topmost full-screen window beneath goes on covering what is under it. With the queue A,
    // B, C, D, where A and C are opaque, closing C brings back A and B, while the page stays
    // hidden under A. The page returns only when no such window is left.
    auto lowest = std::find_if(below.rbegin(), below.rend(), covers);
    if (lowest != below.rend()) below.erase(below.begin(), std::next(lowest).base());
    else if (Ref<PageWindow> page = curPageWindow) page->Step("ShowAgain", &SmartResWindow::ShowAgain);
    for (const auto& covered : below)
        if (std::ranges::find(openedWindowQueue, covered) != openedWindowQueue.end()) {
            Uncover(*covered);
            covered->Step("ShowAgain", &SmartResWindow::ShowAgain);
        }
}

// Takes a pooled window of the same file or loads a new one. A file that is already open gets
// another window, for unlike OpenEnforceWindow this never looks among the open ones. Null when the
// file can't be set up or the window disposes itself while it is shown.
LuaWindow* UIManager::OpenLuaWindow(const std::string& file, const std::vector<ScriptRef>& values) {
    Ref<LuaWindow> window = TakeFrom(recycleLuaWindowList, [&](const auto& pooled) { return pooled->file == file; });
    if (!window) {
        window = new LuaWindow();
        if (!window->InitLuaFile(file)) {
            window->Dispose();
            return nullptr;
        }
    }
    luaWindowList.push_back(window);
    PushOpenedQueue(window.Get());
    window->Show();
    if (window->IsDisposed()) return nullptr;
    window->SetData(values);
    window->FitScreen();
    return window.Get();
}

void UIManager::CloseLuaWindow(LuaWindow* closing) {
    Ref<LuaWindow> window = closing;
    // The removal is also the test: a window that isn't open isn't on the list, and then nothing
    // happens. The Ref above keeps the window once the list has let go of it.
    if (luaWindowList.remove(window) == 0) return;
    Uncover(*window);
    window->Hide();
    RemoveOpenedQueue(window.Get());
    AddToPool(recycleLuaWindowList, window, maxPool);
}

void UIManager::CloseAllLuaWindow() {
    for (const auto& window : std::list(luaWindowList)) CloseLuaWindow(window.Get());
}

// For windows with a life of their own. They don't enter openedWindowQueue, so they cover nothing
// and aren't covered, and RemoveWindow disposes them without pooling.
void UIManager::OpenWindow(const Ref<Window>& window) {
    pageList.push_back(window);
    window->Show();
}

// Pass a Ref of one's own, as OnClickMachineBack does: one that refers into pageList would change
// under this method when erase takes the entry out.
void UIManager::RemoveWindow(const Ref<Window>& window) {
    std::erase(pageList, window);
    window->Hide();
    window->Dispose();
}

void UIManager::Forget(SmartResWindow* window) {
    // The lists may hold the last references, and the window is still needed for RemoveOpenedQueue
    // at the end.
    Ref<SmartResWindow> keep = window;
    auto is = [window](const auto& one) { return one.Get() == window; };
    auto drop = [&is](auto&... lists) { (std::erase_if(lists, is), ...); };
    drop(recyclePageList, backPageList, recycleEnforceList, enforceWindowList, recycleLuaWindowList, luaWindowList, pageList);
    if (is(curPageWindow)) curPageWindow = nullptr;
    if (is(backupPage)) backupPage = nullptr;
    // Kept out of the drop above, because leaving this queue may also have to bring back what the
    // window covered.
    RemoveOpenedQueue(window);
}

void UIManager::PlayMusic(WindowPage page) {
    AudioManager* audio = AudioManager::Instance();
    if (!audio || !music) return;
    // Coming back to the city doesn't restart the music when one of its tracks is already playing,
    // even if the table would name another.
    if (page == WindowPage::MainCityWindow && audio->IsMusicPlaying() && music->IsMainCityMusic(audio->GetCurMusicName())) return;
    if (std::string track = music->GetWindowMusicData(page); !track.empty()) audio->PlayMusic(track);
}

void UIManager::PlayMusic(EnforceWindowPage page) {
    AudioManager* audio = AudioManager::Instance();
    if (!audio || !music) return;
    // An empty track leaves the present music playing, so a pop-up without its own doesn't
    // interrupt that of the page.
    if (std::string track = music->GetWindowMusicData(page); !track.empty()) audio->PlayMusic(track);
}

void UIManager::ClearAllUI() {
    for (const auto& window : std::exchange(pageList, {})) window->Dispose();
    // The windows of pageList are gone by now, while the current page and the pop-ups can still
    // answer the event.
    if (auto* bus = EventSystem::Instance()) bus->PostEvent(MessageDefine::OnEnterBattle);
    ClearBackPageList();
    if (auto page = std::exchange(curPageWindow, nullptr)) page->Dispose();
    DisposeAll(recyclePageList);
    // With the queue emptied first, closing these windows finds nothing beneath to bring back, so
    // no window is shown again in the midst of clearing.
    for (const auto& window : std::exchange(openedWindowQueue, {})) Uncover(*window);  // to be hidden as any other
    for (const auto& window : std::exchange(enforceWindowList, {})) window->Dispose();
    DisposeAll(luaWindowList);
    DisposeAll(recycleEnforceList);
    DisposeAll(recycleLuaWindowList);
    uiHeroList.clear();
    battleHeroList.clear();
    UITextureManager::Instance().UnloadAll();
}

// Closed windows only: open ones, covered ones and pages waiting on backPageList stay.
void UIManager::FreeRecycle() {
    DisposeAll(recyclePageList);
    DisposeAll(recycleEnforceList);
    DisposeAll(recycleLuaWindowList);
}

bool UIManager::FreeMemory() {
    UITextureManager::Instance().FreeMemory();
    // The pools go before the figures, as a figure in a pooled window could otherwise still count
    // as in use in FreeHeroSpine.
    FreeRecycle();
    FreeHeroSpine();
    return true;
}

// Keeps one entry for each figure data, however often it is asked for, so that FreeHeroSpine
// releases it once. Data that failed to load is returned as null and not kept.
Ref<FigureData> UIManager::Remember(std::vector<HeroSpineRes>& list, HeroSpineRes loaded) {
    Ref<FigureData> data = loaded.data;
    if (data && std::ranges::find(list, data, &HeroSpineRes::data) == list.end()) list.push_back(std::move(loaded));
    return data;
}

Ref<FigureData> UIManager::GetHeroUISpine(const std::string& fileName, int fashionId) {
    return Remember(uiHeroList, {ResourceLoader::GetHeroUISpine(fileName, fashionId), fileName, fashionId});
}

Ref<SceneObject> UIManager::CreateHeroUISpine(const std::string& fileName, int fashionId) {
    return UITool::CreateSpine(GetHeroUISpine(fileName, fashionId), "a");
}

Ref<FigureData> UIManager::GetBattleHeroSpine(const std::string& fileName, int fashionId) {
    return Remember(battleHeroList, {ResourceLoader::GetBattleSpine(fileName, fashionId), fileName, fashionId});
}

Ref<SceneObject> UIManager::CreateBattleHeroSpine(const std::string& fileName, int fashionId) {
    return UITool::CreateSpine(GetBattleHeroSpine(fileName, fashionId), "stand");
}

void UIManager::FreeHeroSpine() {
    // Collects the data used by figures found in the scene. Entries whose data isn't among them
    // are released by name and fashion and leave their list; the others wait for a later call.
    std::set<const FigureData*> shown;
    for (const auto& root : Scene::Roots())
        for (Figure* figure : root->GetAll<Figure>(false)) shown.insert(figure->GetData().Get());
    auto free = [&shown](std::vector<HeroSpineRes>& list, auto release) {
        std::erase_if(list, [&](const HeroSpineRes& one) {
            if (shown.contains(one.data.Get())) return false;
            release(one.name, one.fashion);
            return true;
        });
    };
    free(uiHeroList, ResourceLoader::ReleaseHeroUISpine);
    free(battleHeroList, ResourceLoader::ReleaseBattleSpine);
}

void UIManager::OnClickMachineBack() {
    // Each step may use up the key: first an open tip, then a protected window such as
    // TurningWaitWindow, which lets nothing happen, then the window's own handler. Only after
    // these is the window closed according to its kind.
    if (closeTips && closeTips()) return;
    Ref<Window> top = GetCurTopWindow();
    if (!top || top->isProtectWindow) return;
    Stage::HidePopup();
    if (top->RunBackwardCallEvent()) return;
    if (dynamic_cast<PageWindow*>(top.Get())) {
        OpenBackWindowPage();
    } else if (auto* popup = dynamic_cast<EnforceWindow*>(top.Get())) {
        CloseEnforceWindow(popup);
    } else if (auto* lua = dynamic_cast<LuaWindow*>(top.Get())) {
        CloseLuaWindow(lua);
    } else {
        RemoveWindow(top);
    }
}

Window* UIManager::GetCurTopWindow() const {
    std::vector<Window*> candidates{curPageWindow.Get()};
    for (const auto& window : pageList) candidates.push_back(window.Get());
    for (const auto& window : openedWindowQueue) candidates.push_back(window.Get());
    // The orders of the content panes decide when both windows have one, otherwise those of the
    // windows themselves.
    auto below = [](const Window& one, const Window& other) {
        const Component *pane = one.ContentPane(), *otherPane = other.ContentPane();
        if (pane && otherPane) return pane->SortingOrder() < otherPane->SortingOrder();
        return one.SortingOrder() < other.SortingOrder();
    };
    Window* best = nullptr;
    for (Window* window : candidates) {
        // Covered windows aren't showing and drop out here. Notices are passed over as well, so
        // the back key reaches the window beneath them.
        if (!window || !window->Visible() || !window->IsShowing()) continue;
        auto* popup = dynamic_cast<EnforceWindow*>(window);
        if (popup && popup->IsNotice()) continue;
        // At equal orders the later candidate wins: a page and a pop-up both at 0 give the pop-up,
        // since the page comes first in the list.
        if (!best || !below(*window, *best)) best = window;
    }
    return best;
}

void UIManager::OnAndroidBack() {
    // Waiting for the server and an open question both have to end by themselves first.
    if (IsEnforceWindowOpen(EnforceWindowPage::TurningWaitWindow) || IsEnforceWindowOpen(EnforceWindowPage::WarningWindow)) return;
    // The city comes before the closing: when a full-screen pop-up goes, RemoveOpenedQueue shows
    // the current page again, and that should be the city already.
    if (!curPageWindow || curPageWindow->SelfPage() != WindowPage::MainCityWindow) BackMainCity();
    CloseAllEnforceWindow();
    CloseAllLuaWindow();
}

bool UIManager::EnableInput() {
    return Stage::Root() && Stage::Root()->Touchable();
}

void UIManager::SetEnableInput(bool enable) {
    if (Stage::Root()) Stage::Root()->SetTouchable(enable);
}

Ref<Window> UIManager::GetWindowByName(const std::string& name) const {
    if (name.empty()) {
        LogSystem::Error("GetWindowByName winName is null");
        return nullptr;
    }
    // A page name matches the current page only. Otherwise the search goes on, so a page that
    // BackupPage has moved to pageList is still found by its name. A pop-up name ends the search,
    // whether or not it is open.
    if (auto page = PageNamed(name); page != WindowPage::Null && curPageWindow && curPageWindow->SelfPage() == page) return curPageWindow;
    if (auto popup = EnforcePageNamed(name); popup != EnforceWindowPage::Null) return FindEnforce(popup);
    auto own = std::ranges::find(pageList, name, [](const auto& window) { return window->name; });
    return own == pageList.end() ? nullptr : *own;
}

// Follows a path of names divided by slashes from the content pane down. In "list/3/icon" the
// second part is item 3 when "list" is a List; it is scrolled into view first, because the item's
// index has to be turned into that of a child. Null as soon as a name isn't found.
Object* UIManager::GetChildGObj(const std::string& windowName, const std::string& child) const {
    Ref<Window> window = GetWindowByName(windowName);
    Object* current = window ? window->ContentPane() : nullptr;
    for (size_t begin = 0; current && begin <= child.size();) {
        // Without a further slash find gives npos, which min turns into the length; begin then
        // passes the end and the loop stops.
        size_t end = std::min(child.find('/', begin), child.size());
        std::string segment = child.substr(begin, end - begin);
        begin = end + 1;
        bool number = !segment.empty() && std::ranges::all_of(segment, [](char c) { return c >= '0' && c <= '9'; });
        // At most eight digits, so the value stays within int and stoi doesn't throw.
        if (auto* list = dynamic_cast<List*>(current); list && number && segment.size() < 9) {
            int index = std::stoi(segment);
            if (index >= list->ItemCount()) continue;
            list->ScrollToView(index);
            if (Object* item = list->GetChildAt(list->ItemIndexToChildIndex(index))) current = item;
        } else {
            auto* component = dynamic_cast<Component*>(current);
            current = component ? component->GetChild(segment) : nullptr;
        }
    }
    return current;
}

Vec2 UIManager::GetChildPos(const std::string& window, const std::string& child) const {
    Object* found = GetChildGObj(window, child);
    if (!found) return {};
    auto* component = dynamic_cast<Component*>(found);
    // A child named guidePoint stands for the place to point at, where the component has one;
    // otherwise the origin of the found object is used. An object that isn't found gives a default
    // Vec2, which can't be told from a real position there.
    Object* point = component ? component->GetChild("guidePoint") : nullptr;
    return (point ? point : found)->LocalToRoot(Vec2{});
}

float UIManager::CheckTranPlayingWaitTime(const std::string& windowName, const std::vector<Ref<Object>>& hide) const {
    Ref<Window> window = GetWindowByName(windowName);
    // Looks for the child of the pane that bears the window's own name. Without it, or with no
    // transition playing in it, the result is 0 and nothing is hidden.
    auto* main = window && window->ContentPane() ? dynamic_cast<Component*>(window->ContentPane()->GetChild(windowName)) : nullptr;
    float wait = 0;
    if (main)
        for (const auto& transition : main->Transitions())
            if (transition->Playing()) wait = std::max(wait, transition->TimeScale());
    if (wait > 0)
        for (const auto& object : hide) object->SetVisible(false);
    return wait;
}

bool UIManager::InScreen(Vec2 position) {
    Component* root = Stage::Root();
    return root && position.x >= 0 && position.x <= root->Width() && position.y >= 0 && position.y < root->Height();
}

float UIManager::GetParticleScale() {
    Component* root = Stage::Root();
    if (!root || root->Width() / root->Height() >= 16.f / 9) return 1;
    return Stage::designHeight / root->Height();
}

void UIManager::EnableGaussianBlur(int size) {
    blur = static_cast<float>(size);
    if (Stage* stage = Stage::Instance()) stage->SetBlur(blur, 1);
}

void UIManager::DisableGaussianBlur() {
    EnableGaussianBlur(0);
}

void UIManager::StartGaussianBlurEffect(int size, float duration) {
    EnableGaussianBlur(size);
    // The tween reads its value from blur, so EnableGaussianBlur has to set the size first. It
    // then runs from there down to 0 within the duration.
    gaussianEffect = Tweens::To<float>([this] { return blur; },
                                       [this](float value) {
                                           blur = value;
                                           if (Stage* stage = Stage::Instance()) stage->SetBlur(value, 1);
                                       },
                                       0, duration);
    gaussianEffect->OnComplete([this] { DisableGaussianBlur(); });
}

void UIManager::StopGaussianBlurEffect() {
    if (gaussianEffect && gaussianEffect->IsPlaying()) gaussianEffect->Complete();
}

void UIManager::RegisterLuaComponent(const std::string& url, ScriptFunction creator) {
    // Noted so that the destructor can unbind the creator, which would otherwise stay with Package
    // after the manager is gone.
    luaComList.push_back(url);
    // A creator that returns no component gives null here.
    Package::BindFirst(url,
                       [creator = std::move(creator)]() -> Ref<Component> { return creator.Call<Ref<Component>>().value_or(nullptr); });
}

void UIManager::ReleaseCSTable(const ScriptTable& table) {
    if (releaseCSTable && table) releaseCSTable(table);
}

}  // namespace Orvane
