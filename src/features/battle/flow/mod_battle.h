#pragma once

#include <functional>
#include <memory>

#include "battle/field/battle_course.h"
#include "battle/flow/sp_gain.h"
#include "engine/awaited.h"
#include "engine/messages_wait.h"
#include "engine/question.h"
#include "media/battle_media.h"
#include "platform/routine.h"

namespace Orvane::GameBattleMsg {
class GameBattle_BattleEnd;
class GameBattle_Init;
}  // namespace Orvane::GameBattleMsg

namespace Orvane {

class BattleField;
class BattlePackages;
class BattleSide;
class Replay;
class SecretAreaRoom;
class Turn;
class Window;
struct BattleMode;
struct LevelInfoData;

/// The windows over a battle, made by whoever builds them. Where none opens, battles play by themselves.
struct BattleWindows {
    static inline std::function<Ref<Window>()> battle;                      ///< commands and displays; made anew for each wave
    static inline std::function<Ref<Window>()> countDown;                   ///< "fight!", if the first turn lets it time
    static inline std::function<Ref<Window>(int stage, int stages)> round;  ///< which wave it is
};

/// A battle, from its start message to the way back: loads it, leads the side's messages to the replay, and leaves.
class ModBattle final : public IMod, public BattleCourse, public BattleMedia {
public:
    explicit ModBattle(ModType type);
    ~ModBattle() override;
    /// None outside battles.
    static ModBattle* Current();
    /// The level that a battle's module would be entered with; 0 without one.
    static int LevelOf(EventArgs* args);

    void Init(EventArgs* args) override;
    void Release() override;
    void Tick() override;

    const BattleMode& mode;
    // From the start message on.
    std::unique_ptr<BattleSide> side;
    std::unique_ptr<BattleField> field;
    std::unique_ptr<Replay> replay;
    std::unique_ptr<Turn> turn;
    std::unique_ptr<SecretAreaRoom> secretRoom;  ///< in the secret area only

    const GameBattleMsg::GameBattle_Init& InitMsg() const { return *initMsg; }
    int ConfigId() const;  ///< the level
    const LevelInfoData* LevelData() const { return levelData; }
    int TeamId() const { return teamId; }  ///< the player's
    int CurStage() const { return curStage; }
    int MaxStage() const { return maxStage; }
    bool IsWin() const { return isWin; }
    bool IsRoomEnd() const { return endMsg != nullptr; }
    bool IsSinglePlayerRoom() const;
    /// The player has given up and is on his way out: what still comes is booked, and changes nothing here.
    bool HasQuit() const { return quit; }
    /// Units of the player's team are glad, or not: what a result says counts more than what the field showed.
    void CheckAvatarsWin(bool won);

    /// The player has confirmed that he gives up.
    void Quit();
    /// The room lets the player in no more.
    void OnRoomClosed(int reason);
    /// Back to where the player came from, with what the server has booked.
    void Abandon();
    /// The next start message names this battle's room.
    void GoesOnIn(const GameBattleMsg::GameBattle_Init& next);
    /// The way through the secret area leads on.
    void GoesOnToNextRoom();

    bool bSendLeaveScene = false;  ///< the story's report is on its way
    bool resultCame = false;       ///< the server has told what the battle brought
    const int number;              ///< of the battles since the program began
    const int bagsBefore;          ///< told before it began: a later one may hold what the battle brought
    bool introBattleEnd = false;
    int itemBulletId = 0;  ///< of the item that the player uses

    // For the units.
    void ContinueParseSkillPeriod(bool bOnlyParseAct) override;
    void ParsePeriod(GameBattleMsg::SkillPeriod& period) override;
    GameBattleMsg::GameBattle_RoundStart* GetCurRoundInfo() override;
    const GameBattleMsg::GameBattle_RoundLogic* GetCurRoundLogic() const override;
    float GetBaseTimeScale() const override { return timeScaleBase; }
    void SetBaseTimeScale(float scale) override;
    bool IsAuto() const override;
    bool CanSelectTarget() const override;
    bool ShowsDetails() const override { return !introBattleEnd; }
    void SetFocus(FieldPosition target) override;
    int ItemBulletId() const override { return itemBulletId; }

    // For sounds and movies.
    void ResetTimeScale() override { SetBaseTimeScale(timeScaleBase); }
    bool SkipsMovies() const override;
    void MovieBegins() override;
    bool TakeJumpRequest() override;
    void SendJumpMovie(float seconds) override;

    using IMod::routines;  // end with the battle

private:
    bool LeaderHasNoBeast() const;
    Routine LoadResAsync();
    void RegistEvent();
    void ShowBattleUI();
    void CloseBattleUI();
    void ShowRoundUI(int stage);
    Routine ShowFight();
    static void PlayMusic(const std::string& name);
    void PlayResultMusic();
    void SendLeaveSceneMsg();
    void OnRoundOpens();
    void OnRoundStands();
    void CheckBackKey();
    void Leave();
    /// What the player waits for, if only a room can bring it.
    enum class Due { Nothing, Start, Turn, Result };
    Due WhatIsDue() const;
    double LongestWait(Due due) const;
    void WatchRoom();
    void AskRoom();
    bool MayQuit() const;

    void OnBattleStart(EventArgs* args);
    void OnRoundStart(EventArgs* args);
    void OnRoundLogic(EventArgs* args);
    void OnNextStage(EventArgs* args);
    void OnStageStart(EventArgs* args);
    void OnBattleEnd(EventArgs* args);
    void OnEndBack();
    void OnReconnectFinish();

    std::unique_ptr<GameBattleMsg::GameBattle_Init> initMsg;
    std::unique_ptr<GameBattleMsg::GameBattle_BattleEnd> endMsg;
    const LevelInfoData* levelData = nullptr;
    int teamId = 1, curStage = 0, maxStage = 0;
    float timeScaleBase = 1;
    int line = 0;  ///< over which the battle has begun
    bool isWin = false, quit = false, givenUp = false, hasAskedRoom = false;
    Due due = Due::Nothing;
    Awaited room;
    Question report;  ///< how the story's battle went
    SpGain spGain;
    std::unique_ptr<MessagesWait> loading;  ///< until the units are there
    std::unique_ptr<BattlePackages> packages;
    Ref<Window> winBattle;
    RoutineHandle banner;
};

}  // namespace Orvane
