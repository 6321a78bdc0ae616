#pragma once

#include <functional>
#include <list>
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "platform/routine.h"
#include "ui/smart_res_window.h"
#include "ui/ui_packages.h"
#include "ui/window_music.h"

namespace Orvane {

class FigureData;
class LuaWindow;
class SceneObject;
struct WarningWindowArg;

/// The one window manager. It keeps one current page, those that the player came from, the pop-ups above, and a few closed
/// windows for the next time. Lives from the end of the resource update to the engine's stop.
class UIManager {
public:
    using PageFactoryNew = std::function<Ref<PageWindow>()>;
    using EnforceFactoryNew = std::function<Ref<EnforceWindow>()>;

    UIManager();
    ~UIManager();
    UIManager(const UIManager&) = delete;
    UIManager& operator=(const UIManager&) = delete;

    static UIManager* Instance() { return instance; }
    /// The toolkit's settings, before any window.
    static void InitConfig();
    /// Degrees from top to bottom that a battle's camera sees when its clips ask for the usual 26.
    static inline int fixFieldOfView = 26;
    void Init();
    void Update();

    // Features make their windows known; until then a window stays closed, with a log line.
    void RegisterPageWindow(WindowPage page, PageFactoryNew factory) { pageWindowFactory[page] = std::move(factory); }
    void RegisterEnforceWindow(EnforceWindowPage page, EnforceFactoryNew factory) { enforceWindowFactory[page] = std::move(factory); }
    template <class T>
    void Register(WindowPage page) {
        RegisterPageWindow(page, [] { return Ref<PageWindow>(new T()); });
    }
    template <class T>
    void Register(EnforceWindowPage page) {
        RegisterEnforceWindow(page, [] { return Ref<EnforceWindow>(new T()); });
    }
    bool IsRegistered(WindowPage page) const { return pageWindowFactory.contains(page); }
    std::vector<WindowPage> RegisteredPages() const;
    std::vector<EnforceWindowPage> RegisteredEnforces() const;

    // Pages.
    /// In place of the current page. The back stack stays.
    PageWindow* OpenWindow(WindowPage page, const EventArgsPtr& args = nullptr);
    /// On from the current page, which the back key returns to; without `next` nothing leads back.
    PageWindow* GoToPage(WindowPage page, const EventArgsPtr& args = nullptr, bool next = true);
    /// False when the way back was empty and led to the main city.
    bool OpenBackWindowPage(PageWindow* leaving = nullptr, bool isStoryBack = false);
    void BackMainCity();
    bool CheckBackWindowPage() const { return !backPageList.empty(); }
    PageWindow* GetCurPageWindow() const { return curPageWindow.Get(); }
    /// A page that somebody has already, in place of the current one.
    void SetCurWindow(const Ref<PageWindow>& page);

    /// What lies beside the current page, where pages are turned like those of a book. Whoever has such pages says it.
    std::function<Ref<PageWindow>()> nextWindow, preWindow;
    Ref<PageWindow> NextWindow() const { return nextWindow ? nextWindow() : nullptr; }
    Ref<PageWindow> PreWindow() const { return preWindow ? preWindow() : nullptr; }

    /// Keeps the current page over a battle, and the pop-up to open with it again.
    void BackupPage();
    bool RecoverBackupPage(FightEndParam param);
    void ClearBackupPage();
    void SetbackupPage(Ref<PageWindow> page) { backupPage = std::move(page); }
    EnforceWindowPage backuEenforceWindows = EnforceWindowPage::Null;
    WindowPage backuPageWindows = WindowPage::Null;  ///< where the battle was entered
    int backEnforceWindowsType = 0, backAwakeEnforceWindowsType = 0;
    bool expeditionFlag = false;
    int expeditionIslandIndex = 0;
    int levelId = 0;

    // Pop-ups.
    /// With `isSingle` one that is open already takes the arguments.
    EnforceWindow* OpenEnforceWindow(EnforceWindowPage page, const EventArgsPtr& args = nullptr, bool isSingle = false);
    /// The one opened last; notices don't count.
    void CloseEnforceWindow();
    void CloseEnforceWindow(EnforceWindowPage page);
    void CloseEnforceWindow(EnforceWindow* window);
    void CloseAllEnforceWindow();
    /// In place of all that are open.
    EnforceWindow* Reopen(EnforceWindowPage page, const EventArgsPtr& args) {
        CloseEnforceWindow(page);
        return OpenEnforceWindow(page, args);
    }
    bool IsEnforceWindowOpen(EnforceWindowPage page) const { return FindEnforce(page) != nullptr; }
    EnforceWindow* FindEnforce(EnforceWindowPage page) const;
    bool EnableDrag() const { return enforceWindowList.empty(); }

    // Windows that a script drives, and windows that others build themselves.
    LuaWindow* OpenLuaWindow(const std::string& file, const std::vector<ScriptRef>& values = {});
    void CloseLuaWindow(LuaWindow* window);
    void CloseAllLuaWindow();
    void OpenWindow(const Ref<Window>& window);
    void RemoveWindow(const Ref<Window>& window);

    // Dialogs.
    using WarningClickHandler = std::function<void()>;
    /// A short line that goes by itself.
    void ShowPopWarning(const std::string& text);
    void ShowPopWarning(int descriptionId);
    void ShowPopWarningByIndex(const std::string& key);
    void ShowPromptByDesId(const std::string& key, const std::vector<std::string>& values = {});
    void ShowWarning(const std::string& text, WarningClickHandler confirm, WarningClickHandler cancel = nullptr);
    void ShowWarning(const std::shared_ptr<WarningWindowArg>& args, bool isSingle = false);
    void ShowWarningByIndex(const std::string& key, WarningClickHandler confirm, WarningClickHandler cancel = nullptr,
                            bool haveTipFlag = false);
    void ShowWarningBySelect(const std::string& key, const std::string& tipKey, WarningClickHandler confirm,
                             WarningClickHandler notSelected, WarningClickHandler cancel, bool save, bool haveTipFlag);
    void ShowComfirmWarning(const std::string& text, WarningClickHandler confirm = nullptr);
    void ShowComfirmWarningByIndex(const std::string& key, WarningClickHandler confirm = nullptr);
    void ShowExplainWindow(const std::string& key);
    void OpenHelpWindow(const std::string& page);

    // The back key.
    void OnClickMachineBack();
    /// Closes what tells more about things on the screen. True when the back key has done enough with that.
    std::function<bool()> closeTips;
    /// To the main city, with nothing open above it.
    void OnAndroidBack();
    /// The window that the player sees on top.
    Window* GetCurTopWindow() const;
    static bool EnableInput();
    static void SetEnableInput(bool enable);

    // Looking around.
    Ref<Window> GetWindowByName(const std::string& name) const;
    /// "list/3/button" in a window; an item of a list is scrolled into view.
    Object* GetChildGObj(const std::string& window, const std::string& child) const;
    Vec2 GetChildPos(const std::string& window, const std::string& child) const;
    /// How long the window's own animation still takes; what would disturb it is hidden meanwhile.
    float CheckTranPlayingWaitTime(const std::string& window, const std::vector<Ref<Object>>& hide = {}) const;
    static bool InScreen(Vec2 position);
    /// Effects inside the UI keep their size on narrow screens.
    static float GetParticleScale();

    // Blur behind all windows.
    void EnableGaussianBlur(int size);
    void DisableGaussianBlur();
    void StartGaussianBlurEffect(int size, float duration);
    void StopGaussianBlurEffect();

    void PlayMusic(WindowPage page);
    void PlayMusic(EnforceWindowPage page);

    // Heroes' figures: how one looks, or one that moves already. None for an unknown one. They stay loaded until memory is
    // short and nobody shows them.
    Ref<FigureData> GetHeroUISpine(const std::string& fileName, int fashionId);
    Ref<SceneObject> CreateHeroUISpine(const std::string& fileName, int fashionId);
    Ref<FigureData> GetBattleHeroSpine(const std::string& fileName, int fashionId);
    Ref<SceneObject> CreateBattleHeroSpine(const std::string& fileName, int fashionId);

    void ClearAllUI();
    void FreeRecycle();
    bool FreeMemory();
    /// A window has been disposed by somebody else.
    void Forget(SmartResWindow* window);

    void RegisterLuaComponent(const std::string& url, ScriptFunction creator);
    void ReleaseCSTable(const ScriptTable& table);

private:
    friend struct UIManagerTest;

    /// What a figure was loaded from.
    struct HeroSpineRes {
        Ref<FigureData> data;
        std::string name;
        int fashion;
    };
    static void InitFixFieldOfView();
    static Ref<FigureData> Remember(std::vector<HeroSpineRes>& list, HeroSpineRes loaded);
    void FreeHeroSpine();

    Ref<PageWindow> NewPage(WindowPage page);
    Ref<PageWindow> TakePage(WindowPage page);
    Ref<EnforceWindow> NewEnforceWindow(EnforceWindowPage page);
    bool SwitchTo(const Ref<PageWindow>& page, bool next);
    void GotoPrePage(const Ref<PageWindow>& page, bool newWindow);
    void InitData(PageWindow& page, const EventArgsPtr& args);
    bool StaysOpen(const PageWindow& opened, const Ref<PageWindow>& before);
    void ClearBackPageList();
    void PushOpenedQueue(SmartResWindow* window);
    void RemoveOpenedQueue(SmartResWindow* window);
    void CloseInto(const Ref<EnforceWindow>& window, bool pool);
    void Refit();
    void RegisterCommonWindows();
    void RunScripts();

    static inline UIManager* instance = nullptr;
    static inline size_t maxPool = 3;

    std::map<WindowPage, PageFactoryNew> pageWindowFactory;
    std::map<EnforceWindowPage, EnforceFactoryNew> enforceWindowFactory;

    Ref<PageWindow> curPageWindow, backupPage;
    std::list<Ref<PageWindow>> recyclePageList, backPageList;  ///< oldest first, as all these lists
    std::list<Ref<EnforceWindow>> recycleEnforceList, enforceWindowList;
    std::list<Ref<LuaWindow>> recycleLuaWindowList, luaWindowList;
    std::list<Ref<SmartResWindow>> openedWindowQueue;
    std::vector<Ref<Window>> pageList;

    std::vector<HeroSpineRes> uiHeroList, battleHeroList;

    const WindowMusicDataSet* music = nullptr;
    Ref<Tween> gaussianEffect;
    float blur = 0;
    Vec2 fittedTo;
    std::vector<std::string> luaComList;
    ScriptFunction releaseCSTable;
};

}  // namespace Orvane
