/*
 * Plays the story as a chain of steps inside one routine, Tell, which GoOn starts and restarts.
 * Each step is prepared, brought in, shown by its type and taken out; taps and skips only set
 * flags that the routine waits on. A battle ends the routine, and RecoverBackup or Refresh later
 * decides whether to go on, repeat or stop. levelStoryData holds the current step throughout, and
 * the player's checkpoint is saved as each step begins.
 */
#include "story/story_dialog_window.h"

#include <algorithm>

#include "assets/resource_loader.h"
#include "data/constant_table.h"
#include "data/level/server_scene_data.h"
#include "data/localization_path.h"
#include "data/room/battle_door.h"
#include "data/server_data.h"
#include "data/server_data_manager.h"
#include "data/story/guide_args.h"
#include "data/story/story_table.h"
#include "data/team/team_args.h"
#include "engine/game_engine.h"
#include "engine/script/class.h"
#include "media/audio_manager.h"
#include "media/movie_player_tool.h"
#include "media/ui_texture_manager.h"
#include "platform/clock.h"
#include "protocol/pve.pb.h"
#include "story/dialog_line.h"
#include "story/story_windows.h"
#include "toolkit/button.h"
#include "toolkit/loader.h"
#include "toolkit/transition.h"
#include "ui/ui_manager.h"
#include "ui/ui_tool.h"
#include "widgets/danmu.h"

namespace Orvane {
namespace {

// A step with introLevel starts introBattle instead of asking for a scene, and the story goes on
// after it whatever the result.
constexpr int introLevel = -1, storyWin = 1;

const LevelDataSet& Table() {
    return Tables::Get<LevelDataSet>();
}
ServerPlayerData& Player() {
    return ServerDataManager::Instance()->playerData;
}
bool Is(const LevelStoryData& step, StoryType type) {
    return step.storyType == static_cast<int>(type);
}

/// A movie with words in it has one file for each language.
std::string InOwnLanguage(const std::string& movie) {
    // Looks for the language's own file first as a .usm video, then as a movie resource. If
    // neither is there, the plain name is used.
    std::string own = LocalizationPath::GetLocalizationSubPath(movie);
    return !ResourceLoader::GetVideoPath(own + ".usm").empty() || ResourceLoader::GetMovie(own) ? own : movie;
}

}  // namespace

StoryDialogWindow::StoryDialogWindow() {
    isProtectWindow = true;
}
StoryDialogWindow::~StoryDialogWindow() = default;

void StoryDialogWindow::OnInit() {
    AddPackage("UIRes/HeroIcon");
    Build("UIRes/StoryDialogWindow", "StoryDialogWindow");
    // Works on the built pane, so this has to follow Build.
    line = std::make_unique<DialogLine>(*ContentPane());
    OnTap("tap", &StoryDialogWindow::OnGoOn, "OnTap");
    OnTap("letter/closetip", &StoryDialogWindow::OnGoOn, "OnCloseTip");
    OnTap("skipButton", &StoryDialogWindow::OnSkip, "OnSkip");
    OnTap("back", &StoryDialogWindow::OnBackButton, "OnBackButton");
    OnTap("mainMenu", &StoryDialogWindow::OnMainCityWindow, "OnMainCityWindow");
    OnTap("autoPlay", &StoryDialogWindow::OnAutoPlay, "OnAutoPlay");
    OnTap("danmuButton", &StoryDialogWindow::OnDanmuButton, "OnDanmuButton");
    // Restores the choice that OnAutoPlay stored.
    Get<Button>("autoPlay")->SetSelected(GameEngine::Instance()->clientData.autoPlayStory);
}

void StoryDialogWindow::OnShown() {
    PageWindow::OnShown();
    InitBackwardCallEventStack();
    events.On(MessageDefine::PauseVideo, this, &StoryDialogWindow::OnPauseMovie, "StoryDialogWindow.OnPauseMovie");
    events.On(MessageDefine::PlayVideo, this, &StoryDialogWindow::OnPlayMovie, "StoryDialogWindow.OnPlayMovie");
    events.On(MessageDefine::EnableDanmu, this, &StoryDialogWindow::ShowDanmu, "StoryDialogWindow.EnableDanmu");
}

void StoryDialogWindow::OnPauseMovie() {
    MoviePlayerTool::Instance().Pause();
    // Only thoughts that run along with a movie stop with it; those on a dialog go on.
    if (InMovie()) ServerData<DanmuManager>().SetPlaying(false);
}
void StoryDialogWindow::OnPlayMovie() {
    MoviePlayerTool::Instance().ContinuePlay();
    if (InMovie()) ServerData<DanmuManager>().SetPlaying(true);
}

bool StoryDialogWindow::InMovie() const {
    return levelStoryData && Is(*levelStoryData, StoryType::Movie);
}

/// Where thoughts belong: a movie's milliseconds, a dialog's line.
int StoryDialogWindow::Place() const {
    // A progress of 1.5 becomes place 1500.
    return InMovie() ? static_cast<int>(MoviePlayerTool::Instance().Progress() * 1000) : saidLine;
}

void StoryDialogWindow::ShowDanmu() {
    // Letters, places and battles have neither a movie nor a said line, so nothing is shown for
    // them. The test also covers the time before the first step, when levelStoryData is still
    // null.
    if (InMovie() || saidLine)
        ServerData<DanmuManager>().Show(InMovie() ? DanmuType::Movie : DanmuType::Dialog, levelStoryData->id, Place());
}

void StoryDialogWindow::OnDanmuButton() {
    if (levelStoryData) ServerData<DanmuManager>().OpenSendWindow(levelStoryData->id, Place());
}

void StoryDialogWindow::OnHide() {
    PageWindow::OnHide();
    // The telling stops first, so that it can't begin another line or movie while the rest is
    // being closed.
    telling.StopAll();
    ServerData<DanmuManager>().Close();
    MoviePlayerTool::Instance().Stop();
    line->Close();
    for (const char* group : {UITextureManager::StoryPath, UITextureManager::HeroPath}) UITextureManager::Instance().UnloadPath(group);
}

/// Without a step the story goes on where the player is.
void StoryDialogWindow::InitData(EventArgs* args) {
    auto* given = As<StoryDialogWindowArgs>(args);
    int wanted = given ? given->storyId : Player().Checkpoint();
    const auto& steps = Table().storyList;
    // Takes the first step in the list whose id is not below the wanted one: with steps 10 and 20,
    // a wanted 15 gives 20. If there is none, the story starts from its first step.
    auto step = std::ranges::find_if(steps, [wanted](const LevelStoryData& one) { return one.id >= wanted; });
    // The opening transition is left out only when the arguments say firstIn; without arguments it
    // plays.
    GoOn(step == steps.end() ? Table().GetFirstStory() : &*step, !(given && given->firstIn));
}

void StoryDialogWindow::GoOn(const LevelStoryData* step, bool curtain) {
    // Ends the earlier telling, so that two routines never share the flags and the current step.
    telling.StopAll();
    if (!step) return OnStoryEnd();
    telling.Start(Tell(step, curtain));
}

// Runs until an End step, the end of the list or a battle. The order within a step matters:
// Prepare reads levelStoryData, and the next step is looked up only after the lesson and the
// closing transition are done.
Routine StoryDialogWindow::Tell(const LevelStoryData* step, bool curtain) {
    if (curtain) co_await Played("inScene");
    while (step && !Is(*step, StoryType::End)) {
        levelStoryData = step;
        Prepare();
        co_await Played(step->inscreen);
        // Taps made while the step was still coming in would otherwise skip its first content.
        tapped = skipped = false;  // what was meant for the step before
        if (Is(*step, StoryType::Movie)) co_await ShowMovie();
        if (Is(*step, StoryType::Picture)) co_await ShowDialog();
        if (Is(*step, StoryType::Tip)) co_await ShowLetter();
        if (Is(*step, StoryType::Location)) co_await ShowPlace();
        // The battle is passed over only if it is won and the step after it hasn't been reached
        // yet. So a player who won but left before reading on continues with the story, while one
        // who rereads an old chapter is led to the fight again.
        if (Is(*step, StoryType::Level) && !(LevelIsWon() && IsFrontier())) {
            co_await NextFrame();  // the page may just be opening
            StartLevel();
            co_return;  // the way back from the battle goes on
        }
        if (Lessons::Begin(GuideConditionEnum::END_STORY, step->id)) {
            ServerData<DanmuManager>().Close();
            // Set before the wait: if the lesson opens another page, Refresh sees it on return and
            // goes on to the next step instead of ending the story.
            told = true;
            co_await Until([] { return !Lessons::IsGuiding(); });  // it may lead away; then the way back here goes on
        }
        co_await Played(step->outscreen);
        step = Table().GetNextStoryData(step->id);
    }
    // "endScene" plays when a closing step was found and the checkpoint still stands at the last
    // step told. With the checkpoint elsewhere, or no step left, it is "outScene".
    co_await Played(step && levelStoryData && Player().Checkpoint() == levelStoryData->id ? "endScene" : "outScene");
    // An End step with chapter 0 doesn't lead to the map: its id becomes the checkpoint and the
    // player returns to the main city.
    if (!step || step->chapterId != 0) {
        OnStoryEnd();
    } else {
        Player().SaveCheckpoint(step->id);
        UIManager::Instance()->BackMainCity();
    }
}

// Plays a transition of the pane and waits for its length. An empty or unknown name returns at
// once, so a step may do without inscreen or outscreen. The name is taken by value because the
// routine still reads it after the wait.
Routine StoryDialogWindow::Played(std::string name) {
    Ref<Transition> transition = name.empty() ? nullptr : ContentPane()->FindTransition(name);
    if (!transition) co_return;
    transition->Play();
    co_await Seconds(transition->Duration());
    if (name == "outScene" || name == "endScene") Get("curtain_FullScreen")->SetAlpha(0);
}

// Sets the window up for the step in levelStoryData, which must be set before the call.
void StoryDialogWindow::Prepare() {
    const LevelStoryData& step = *levelStoryData;
    line->Close();
    Pages("storyType")->SetIndex(step.storyType);
    // told is cleared as well, or a lesson from an earlier step would let Refresh jump over this
    // one.
    tapped = skipped = told = false;
    saidLine = 0;
    bool tells = Is(step, StoryType::Movie) || Is(step, StoryType::Picture);
    Get("danmuButton")->SetVisible(tells);
    // Movies and dialogs open their thoughts themselves; for other steps, what the last one left
    // is closed.
    if (!tells) ServerData<DanmuManager>().Close();
    // Skipping needs both a movie or dialog and a checkpoint that the constant table sets. The two
    // ways out below follow the same pattern, but for dialogs only.
    Get("skipButton")->SetVisible(tells && Player().AchieveCheckpoint(ConstantDataTool::GetIntVal("guide_hide_story_skip")));
    bool mayLeave = Is(step, StoryType::Picture) && Player().AchieveCheckpoint(ConstantDataTool::GetIntVal("guide_hide_story_back"));
    for (const char* button : {"back", "mainMenu"}) Get(button)->SetVisible(mayLeave);
    // A step without a picture keeps the background of the one before, and the same goes for its
    // music.
    if (!step.backgroundPicture.empty())
        Get<Loader>("dialogBackGround_FullScreen")
            ->SetTexture(UITextureManager::Instance().GetTexture(UITextureManager::StoryPath, step.backgroundPicture));
    if (!step.backgroundMusic.empty()) AudioManager::Instance()->PlayMusic(step.backgroundMusic, step.volume);
    for (const char* place : {"letter/tip", "place/tip"}) Get(place)->SetText(step.leveldes);
    Get("letter/picTip")->SetIcon(UITool::GetHeroIcon(step.rolePicture));
    // Saved at the start of the step, so a player who leaves in the middle comes back to this
    // step, not the next.
    Player().SaveCheckpoint(step.id);
}

Routine StoryDialogWindow::ShowMovie() {
    // Shared with the callback, which may outlive this routine if the telling is stopped; a
    // reference to a local would then dangle.
    auto ended = std::make_shared<bool>(false);
    Ref<Texture> picture = MoviePlayerTool::Instance().PlayVideo(InOwnLanguage(levelStoryData->dynamicComics), [ended] { *ended = true; },
                                                                 {.autoRelease = true});
    Get<Loader>("animation_FullScreen")->SetTexture(picture);
    ServerData<DanmuManager>().Show(DanmuType::Movie, levelStoryData->id, 0);
    while (!*ended && !skipped) co_await NextFrame();
    // After a skip the movie is still running and has to be stopped here.
    if (!*ended) MoviePlayerTool::Instance().Stop();
    Get<Loader>("animation_FullScreen")->SetTexture(nullptr);
}

Routine StoryDialogWindow::ShowDialog() {
    const auto* lines = Tables::Get<StoryDataSet>().GetStoryData(levelStoryData->id);
    if (!lines) co_return;
    for (const StoryData* said : *lines) {
        line->Close();
        line->Show(*said);
        // The earliest time for autoplay to move on: a line shown at 100 with a reading time of 3
        // waits until 103.
        double next = Clock::Now() + DialogLine::ReadingTime(*said);
        saidLine = said->id;
        ServerData<DanmuManager>().Show(DanmuType::Dialog, levelStoryData->id, saidLine, DialogLine::VoiceTime(*said));
        // A tap for which SkipText returns true keeps the line up and waits again, so it may take
        // a second tap to move on. tapped is cleared on each round, or the old tap would end the
        // next wait at once.
        for (tapped = false; !skipped; tapped = false) {
            // The button is read inside the condition, so switching autoplay on or off takes
            // effect on the line being shown.
            co_await Until([&] { return tapped || skipped || (Clock::Now() >= next && Get<Button>("autoPlay")->Selected()); });
            if (!tapped || !line->SkipText()) break;
        }
        // A skip leaves the whole dialog, not just this line.
        if (skipped) break;
    }
    line->Close();
}

Routine StoryDialogWindow::ShowLetter() {
    co_await Played("tipappear");
    // Forgets taps made while the letter was appearing, so it can't close before it is fully
    // there.
    tapped = false;
    co_await Until([this] { return tapped; });
    co_await Played("tipdisappear");
}

Routine StoryDialogWindow::ShowPlace() {
    AudioManager::Instance()->PlayUIEffectVoic("UIstoryTransfer");
    co_await Played("placetransfer");
}

bool StoryDialogWindow::LevelIsWon() const {
    return ServerData<ServerSceneData>().LevelIsFinish(levelStoryData->levelId, storyWin);
}

bool StoryDialogWindow::IsFrontier() const {
    const LevelStoryData* next = Table().GetNextStoryData(levelStoryData->id);
    // The last step of the list counts as the frontier too. Otherwise, with the checkpoint at this
    // step and the next one not reached, the answer is true.
    return !next || !Player().AchieveCheckpoint(next->id);
}

void StoryDialogWindow::StartLevel() {
    // introBattle must have been set by now: calling an empty std::function throws.
    if (levelStoryData->levelId == introLevel) return introBattle();
    // Direct entry is for the first time only; on a reread the player chooses the team.
    if (levelStoryData->autoEnter && IsFrontier()) {
        auto& teams = ServerData<ServerTeamData>();
        teams.ChooseMainTeam(teams.NextMainTeam());  // a newcomer hasn't chosen any
        GameMessage::GameMessage_CGEnterScene request;
        request.set_config_id(levelStoryData->levelId);
        request.set_multiplicity(false);
        return void(BattleDoor::Ask(request));
    }
    ShowTeamSelection();
}

void StoryDialogWindow::ShowTeamSelection() {
    // Does nothing unless the current step is a battle, since this can be called from outside at
    // any step.
    if (levelStoryData && Is(*levelStoryData, StoryType::Level))
        UIManager::Instance()->GoToPage(WindowPage::NormalPVETeamWindow, std::make_shared<TeamPageArgs>(levelStoryData->levelId, true));
}

// Decides what follows a return from a fight, and the order of the tests counts. A step that is no
// battle is told again; the intro or a won battle leads to the next step; AGAIN, or a frontier
// battle with direct entry, repeats this one. What is left ends the story, except ENTER_OTHERSYS,
// which leaves everything as it is.
void StoryDialogWindow::RecoverBackup(FightEndParam end) {
    // A room or a match has called the player away from what was being told.
    if (!levelStoryData || !Is(*levelStoryData, StoryType::Level)) return GoOn(levelStoryData);
    const LevelStoryData* next = Table().GetNextStoryData(levelStoryData->id);
    bool intro = levelStoryData->levelId == introLevel;
    if (intro || (LevelIsWon() && (end == FightEndParam::WIN || end == FightEndParam::NEXT))) return GoOn(next, true);
    if (end == FightEndParam::AGAIN || (levelStoryData->autoEnter && IsFrontier())) return GoOn(levelStoryData);
    if (end != FightEndParam::ENTER_OTHERSYS) OnStoryEnd();
}

/// Back from where a lesson has led, or from the team without a fight: only who has won it may read on.
void StoryDialogWindow::Refresh() {
    const bool over = told || (levelStoryData && Is(*levelStoryData, StoryType::Level) && LevelIsWon());
    // Here levelStoryData can't be null: told is set only by Tell, after it has chosen a step.
    if (over) GoOn(Table().GetNextStoryData(levelStoryData->id), true);
    else OnStoryEnd();
}

bool StoryDialogWindow::OnReconnectFinish() {
    // Tells the battle step once more, so that StartLevel runs again for a battle that enters
    // directly and isn't won.
    if (levelStoryData && Is(*levelStoryData, StoryType::Level) && levelStoryData->autoEnter && !LevelIsWon()) GoOn(levelStoryData);
    return true;
}

void StoryDialogWindow::OnStoryEnd() {
    UIManager& ui = *UIManager::Instance();
    telling.StopAll();
    // A page to go back to comes before the map.
    if (ui.CheckBackWindowPage()) {
        ui.OpenBackWindowPage(this);
        return;
    }
    telling.Start(ToTheMap());
}

/// A lesson may come first, and lead elsewhere.
Routine StoryDialogWindow::ToTheMap() {
    if (Lessons::Begin(GuideConditionEnum::FIRST_OPEN_WINDOW, ServerData<ServerSceneData>().curLevelId))
        co_await Until([] { return !Lessons::IsGuiding(); });
    // 0 if nothing has been told; should no chapter have that id, the map chooses one itself.
    int chapter = levelStoryData ? levelStoryData->chapterId : 0;
    UIManager::Instance()->OpenWindow(WindowPage::StoryMainWindow, std::make_shared<StroyMainWindowArgs>(chapter));
}

void StoryDialogWindow::OnAutoPlay() {
    GameEngine::Instance()->clientData.UpdateAutoPlayStory(Get<Button>("autoPlay")->Selected());
}

void StoryDialogWindow::OnMainCityWindow() {
    // Stopped first, so that the story can't go on behind the main city.
    telling.StopAll();
    UIManager::Instance()->BackMainCity();
}

SCRIPT_ARGS_OF(WinPageArgs, StoryDialogWindowArgs, storyId, firstIn)

}  // namespace Orvane
