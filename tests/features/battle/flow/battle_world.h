/*
 * Runs whole battles on the engine, with a hidden screen and frames that the tests push on by
 * hand. The constructor hands the engine hooks that build managers, dispatcher and modules; Begin
 * makes up the heroes and sends them to the battle library, and WaitFor turns frames until a
 * condition holds. Messages that come back pass through Received, which compares the field with a
 * new turn's figures and then hands the message to the contract. Differences and cut turns pile up
 * in strings for the tests to read.
 */
#pragma once

#include <gtest/gtest.h>

#include <map>
#include <random>

#include "battle/field/avatar.h"
#include "battle/field/battle_field.h"
#include "battle/field/clips.h"
#include "battle/flow/battle_messages.h"
#include "battle/flow/battle_side.h"
#include "battle/flow/battle_starts.h"
#include "battle/flow/local_battles.h"
#include "battle/flow/mod_battle.h"
#include "battle/flow/replay.h"
#include "battle/flow/turn.h"
#include "data/battle_setup.h"
#include "data/data_manager.h"
#include "data/hero/hero_tables.h"
#include "data/level/level_table.h"
#include "data/login_state.h"
#include "data/server_data_manager.h"
#include "engine/game_engine.h"
#include "engine/script/script_host.h"
#include "media/media_clips.h"
#include "platform/clock.h"
#include "platform/common_clips.h"
#include "platform/frame_loop.h"
#include "platform/scene.h"
#include "support/battle_contract.h"
#include "support/log_capture.h"
#include "support/temporary_folder.h"
#include "toolkit/stage.h"
#include "ui/ui_manager.h"

namespace Orvane {

/// Battles without a picture and without a server: those that the client computes itself, as fast as the machine can. What the
/// library says is checked, and after each turn the field is compared with it.
struct BattleWorld {
    struct Managers {
        DataManager data;
        std::unique_ptr<ServerDataManager> hub;
        std::unique_ptr<UIManager> ui;
        LocalBattles battles;
        Managers() {
            data.Init();
            data.LoadAsset();
            hub = std::make_unique<ServerDataManager>();
            ui = std::make_unique<UIManager>();
            ui->Init();
            ui->Register<EnforceWindow>(EnforceWindowPage::BattleEndNewWindow);  // nobody reads the results
        }
    };

    TemporaryFolder folder;
    LogCapture log;
    Scene scene;
    Screen screen{{.hidden = true}};
    Stage stage{screen};  // takes no part in the frames, so nothing is drawn
    std::unique_ptr<Managers> managers;
    // Declared after the managers, so it is destroyed before them and its hooks can still reach
    // them.
    GameEngine engine;
    EventScope events;

    BattleContract contract;
    std::string differences;
    int skillPoints = 0;  ///< as a window would show them
    int turns = 0, cuts = 0;
    std::string cutShort;  ///< turns that the library ended before they had been shown

    // Parts is called before events, contract and the counters exist, so it may store this in its
    // hooks but not touch those members.
    BattleWorld() : engine(Parts()) {
        RegisterSceneKinds();
        RegisterMediaKinds();
        RegisterFieldKinds();
        EventSystem::FollowFrames(true);
        engine.Start();
        engine.JoinFrameLoop();
        engine.InitOther();
        // Wraps Battle.New so that the newest battle stays within reach as the global computed,
        // from which EnergyOf reads. It has to run before a battle is made, or there is nothing to
        // read.
        ScriptHost::Instance()->Run(R"(
            local Battle = require 'BattleLib/Battle'
            local new = Battle.New
            function Battle.New(...)
                computed = new(...)
                return computed
            end
            function EnergyOf(team) return computed.teams[team].energy end)",
                                    "energy");
        BattleWindows::battle = [] { return Ref<Window>(new Window()); };  // somebody commands
        // Points are followed from two sides: changes as they are told, and the library's own
        // figure for team 1 when a turn starts to play, which replaces whatever was counted
        // before.
        events.On(MessageDefine::OnSpAdd, [this](EventArgs* args) { skillPoints = As<IntArg>(args)->intValue; });
        events.On(MessageDefine::OnRoundStartPlay,
                  [this](EventArgs*) { skillPoints = ModBattle::Current()->GetCurRoundLogic()->teamsp(0); });
        // The loading screen's part.
        events.On(MessageDefine::TransmitMod,
                  [](EventArgs* args) { EventSystem::Instance()->PostEvent(MessageInternal::Transmit_Mod, args->shared_from_this()); });
    }
    // Window factory, event following and time scale are shared by the whole process, so they are
    // put back for the next test; a battle may have left the game at another speed.
    ~BattleWorld() {
        BattleWindows::battle = nullptr;
        events.Clear();
        engine.Stop();
        EventSystem::FollowFrames(false);
        Clock::SetTimeScale(1);
    }

    GameParts Parts() {
        GameParts parts;
        parts.createModule = [](ModType type) -> std::unique_ptr<IMod> {
            return IsBattle(type) ? std::make_unique<ModBattle>(type) : std::make_unique<IMod>();
        };
        parts.createDispatcher = [this] {
            auto dispatcher = std::make_unique<MessageDispatcher>();
            RegisterBattles(*dispatcher);
            for (int id = 5001; id <= 5027; ++id)
                dispatcher->After(id, [this](const ReceivedMessage& received) {
                    if (received.message) Received(*received.message);
                });
            return dispatcher;
        };
        parts.createManagers = [this] { managers = std::make_unique<Managers>(); };
        parts.update = [this] { managers->ui->Update(); };
        parts.releaseManagers = [this] { managers = nullptr; };
        return parts;
    }

    bool compares = true;  ///< or only the battle's end counts

    /// The client hears of it in the next frame: what it shows now is the end of what came before.
    void Received(const google::protobuf::Message& message) {
        // The contract's checks are skipped here, but seen and ended are still kept, because
        // waiting callers go by them.
        if (!compares) {
            contract.seen.insert(MessageId(message));
            contract.ended |= dynamic_cast<const GameBattleMsg::GameBattle_BattleEnd*>(&message) != nullptr;
            return;
        }
        if (auto* round = dynamic_cast<const GameBattleMsg::GameBattle_RoundStart*>(&message); round && ModBattle::Current()) {
            Replay::Phase phase = ModBattle::Current()->replay->CurState();
            // The first turn's start has no turn before it, so it counts neither as a turn nor as
            // a cut: three starts make two turns.
            bool first = !ModBattle::Current()->replay->GetCurRoundInfo();
            turns += !first;
            // In RoundEnd the old turn has been played out, so the field must match the new
            // message's hero list; the start of round 5 thus checks round 4. In another phase the
            // field isn't there yet, and the turn is noted as cut short instead.
            if (phase == Replay::Phase::RoundEnd) {
                std::string when = "round " + std::to_string(round->curround() - 1);
                Compare(round->herolist(), when);
                // The message already includes what its hero's team gains at the start, while the
                // followed figure doesn't. With 4 shown, 2 gained and a maximum of 5, min(6, 5) =
                // 5 is expected.
                int gained = FieldPosition(round->hero().pos()).Team() == 1 ? round->gainsp() : 0;
                if (int points = std::min(skillPoints + gained, round->teamspmax(0)); points != round->teamsp(0))
                    differences += fmt::format("{}: {} skill points for {}\n", when, points, round->teamsp(0));
            } else if (!first) {
                // A turn can be cut while it has no logic; the report then speaks of skill -1 of
                // unit 0.
                const auto* logic = ModBattle::Current()->GetCurRoundLogic();
                cutShort += fmt::format("skill {} of unit {} in phase {}\n", logic ? logic->skillid() : -1, logic ? logic->sourcepos() : 0,
                                        static_cast<int>(phase));
                ++cuts;
            }
        }
        contract.Received(message);
    }

    // One string for the buffs, sorted by guid so that a different order in the lists doesn't
    // count. Id 301 with 2 layers and a life of 3 gives "301x2/3 ".
    static std::string Buffs(const GameBattleMsg::BattleHeroInfo& unit) {
        std::map<int, std::string> byGuid;
        for (const auto& buff : unit.bufflist()) byGuid[buff.buffguid()] = fmt::format("{}x{}/{} ", buff.id(), buff.layer(), buff.life());
        std::string text;
        for (const auto& [guid, one] : byGuid) text += one;
        return text;
    }
    static std::string CoolDowns(const GameBattleMsg::BattleHeroInfo& unit) {
        std::string text;
        // Cool-downs of skills that the unit doesn't have at present are left out; the list's
        // order does count here.
        for (const auto& one : unit.cooldownlist())
            if (std::ranges::find(unit.skills(), one.skillid()) != unit.skills().end())
                text += fmt::format("{}:{} ", one.skillid(), one.cooldown());
        return text;
    }
    // Needs a running battle whose current turn has a logic, as the one who acted is read from it.
    void Compare(const google::protobuf::RepeatedPtrField<GameBattleMsg::BattleHeroInfo>& heroes, const std::string& when) {
        auto differ = [&](int pos, const std::string& what) {
            // The limit is tested before adding, so that a broken battle can't flood the report:
            // the last entry may run past 2000 characters, and later ones are dropped.
            if (differences.size() < 2000) differences += when + ", unit " + std::to_string(pos) + ": " + what + "\n";
        };
        const BattleField& field = *ModBattle::Current()->field;
        for (const auto& hero : heroes) {
            const Avatar* unit = field.GetAvatarByPos(hero.pos());
            if (!unit) {
                differ(hero.pos(), "isn't there");
                continue;
            }
            const auto& shown = unit->BattleHeroInfo();
            if (shown.id() != hero.id() || shown.heroguid() != hero.heroguid()) differ(hero.pos(), "is another one");
            if (shown.attr().hp() != hero.attr().hp())
                differ(hero.pos(), fmt::format("{} hit points for {}", shown.attr().hp(), hero.attr().hp()));
            if (shown.attr().progress() != hero.attr().progress()) differ(hero.pos(), "another gauge");
            // Who has acted learns of his own skills with the next turn.
            if (int acted = ModBattle::Current()->GetCurRoundLogic()->sourcepos();
                hero.pos() != acted && CoolDowns(shown) != CoolDowns(hero))
                differ(hero.pos(), "cool-downs " + CoolDowns(shown) + "for " + CoolDowns(hero));
            if (Buffs(shown) != Buffs(hero)) differ(hero.pos(), "buffs " + Buffs(shown) + "for " + Buffs(hero));
            if (unit->acts.HasNextAttack() || unit->acts.HasBulletsWithHits()) differ(hero.pos(), "something is pending");
            // Both directions are checked: a unit in the Dead state with hit points left, and one
            // with none that isn't in that state.
            if ((unit->states.Current() == StateType::Dead) != (hero.attr().hp() == 0))
                differ(hero.pos(), hero.attr().hp() ? "lies down" : "stands up dead");
        }
    }

    /// Only a turn's start and the god beast's answer tell it.
    void CompareEnergy(const GameBattleMsg::GameBattle_RoundStart& round) {
        auto energy = ScriptHost::Instance()->Function("EnergyOf");
        // Teams count from 1 in the script and from 0 in the message, hence team - 1. If the
        // script gives no number, -1 takes its place and shows up as a difference.
        for (int team : {1, 2})
            if (int truth = energy.Call<int>(team).value_or(-1), shown = round.beastenergy(team - 1); truth != shown)
                differences += fmt::format("round {}: energy {} of team {} for {}\n", round.curround(), shown, team, truth);
    }

    void Frame(float seconds = 1 / 60.f) { FrameLoop::Run(seconds); }
    template <class Condition>
    bool WaitFor(Condition condition, double seconds) {
        for (double end = Clock::UnscaledNow() + seconds; Clock::UnscaledNow() < end; Frame())
            if (condition()) return true;
        // The last frame may have fulfilled it, after the loop's last check.
        return condition();
    }

    /// Heroes that chance picks, against a level of the game; without one against others like them.
    void Begin(const LevelInfoData* level, std::mt19937& random) {
        using namespace GameBattleMsg;
        contract.NewBattle();
        GameBattle_InitSkill rules;
        GameBattle_InitSummoned summoned;
        InitBattleRules(rules, summoned);
        contract.Sent(rules);
        GameBattle_Init init;
        if (level) InitBattleLevelData(init, level->id);
        init.set_battletype(1000);
        // Heroes by type. The draw below takes a remainder by the list's size, so the tables must
        // hold at least one hero of each type that the seats ask for.
        std::map<int, std::vector<const HeroMainTableData*>> kinds;
        for (const auto& row : Tables::Get<HeroDataSet>().heroMainlist) kinds[row.heroType].push_back(&row);
        // With a level, only the first team is drawn here. Without one, place 7 is team 1 + 7 / 6
        // = 2 and seat 1 + 7 % 6 = 2, which is number 12.
        for (int place = 0; place < (level ? 6 : 12); ++place) {
            FieldPosition pos = FieldPosition::Of(1 + place / 6, 1 + place % 6);
            const auto& choice = kinds[pos.IsLeader() ? 1 : pos.IsGodBeast() ? 3 : 2];
            auto& unit = *init.add_heros();
            unit.set_pos(pos.Number());
            InitBattleHeroFromData(unit, choice[random() % choice.size()]->id, 0);
            constexpr int plays = 2, enemy = 999;
            unit.set_aitype(pos.OnRight() ? plays : 0);
            unit.set_owner(pos.OnRight() ? enemy : SelfGuid());
            unit.mutable_attrinit()->mutable_maxhp()->set_baseval(pos.IsLeader() ? 3000 : 1000);
            unit.mutable_attrinit()->mutable_attack()->set_baseval(200);
            unit.mutable_attrinit()->mutable_speed()->set_baseval(static_cast<float>(90 + random() % 40));
        }
        int64_t room = managers->battles.CreateBattleRoom();
        // The script's own chance is seeded from the same generator, before the battle is sent, so
        // one seed settles heroes and fight alike.
        ScriptHost::Instance()->Run(fmt::format("math.randomseed({})", random()), "seed");
        init.set_guid(room);
        init.set_libtype(1);
        managers->battles.SendMsgToLua(room, init);
    }
};

}  // namespace Orvane
