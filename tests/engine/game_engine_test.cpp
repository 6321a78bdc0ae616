/*
 * Runs the whole engine with small parts put in its place: files in memory, a module that does
 * little, and managers that are merely noted. The modules and the GameParts functions write into
 * one trace, and its order is what most tests compare. Frames drives the engine through the frame
 * loop, which it must have joined before. The tests go through starting, switching modules,
 * restarting and stopping, also with scripts or settings that can't be read. A separate test at
 * the end checks the frame rate meter.
 */
#include "engine/game_engine.h"

#include <gtest/gtest.h>
#include <malloc.h>

#include "engine/hooks.h"
#include "engine/script/script_host.h"
#include "platform/camera.h"
#include "platform/clock.h"
#include "platform/device.h"
#include "platform/scene.h"
#include "platform/tween.h"
#include "support/log_capture.h"
#include "support/memory_content.h"
#include "support/temporary_folder.h"

namespace Orvane {
namespace {

/// Leaves a trace of its life, and is busy like a real module.
struct TestModule final : IMod {
    // Belongs to the fixture, so it can still be written to while the module is being released.
    std::vector<std::string>& trace;
    std::string name;
    int ticks = 0;
    float moved = 0;
    Ref<Tween> tween;

    TestModule(std::vector<std::string>& trace, std::string name) : trace(trace), name(std::move(name)) {}
    void Init(EventArgs* args) override {
        trace.push_back(name + (args ? " with arguments" : ""));
        events.On(MessageDefine::OnConnect, this, &TestModule::OnConnect);
        events.On(MessageDefine::OnDisConnect, this, &TestModule::OnDisConnect);
        // Waits far longer than a test lasts, so the routine is still running when the module
        // goes; the restart test would see it in the running count if it stayed.
        GameEngine::Instance()->routines.Start(Wait());
        // The tween writes through this in each step. Release has to kill it, or it would go on
        // writing into a module that no longer exists.
        tween = Tweens::FromTo<float>(0, 10, 1, [this](float value) { moved = value; });
    }
    void Release() override {
        tween->Kill();
        trace.push_back("no " + name);
    }
    void Tick() override { ++ticks; }
    void OnConnect() { trace.push_back(name + " connected"); }
    // Leaves the module from inside its own handler. InvokeEvent works at once, so Release has run
    // by the next line, which still uses name and trace: the object has to live until the handler
    // returns.
    void OnDisConnect() {
        EventSystem::Instance()->InvokeEvent(MessageInternal::Transmit_Mod, std::make_shared<EventModTransmitArgs>(ModType::Any));
        trace.push_back(name + " ends what it was doing");
    }
    static Routine Wait() { co_await Seconds(1000); }
};

struct GameEngineTest : testing::Test {
    TemporaryFolder folder;
    LogCapture log;
    // Main counts how often it is called, which lets tests check that it ran exactly once. BugFix
    // replaces a function by name.
    MemoryContent content{{{"Data/SystemConfig.json", R"({"gameVersion": "7.1"})"},
                           {"Scripts/Main.lua", "function Main() started = (started or 0) + 1 end"},
                           {"Scripts/BugFix/BugFix.lua", "Replace('Test.Price', function() return 1 end)"}}};
    std::vector<std::string> trace;
    Scene scene;

    GameParts Parts() {
        GameParts parts;
        parts.createModule = [this](ModType type) -> std::unique_ptr<IMod> {
            if (type == ModType::Battle_PVP) return std::make_unique<TestModule>(trace, "battle");
            if (type == ModType::ResourceUpdate) return std::make_unique<TestModule>(trace, "update");
            // Types without a module here, such as Any, leave the engine with none.
            return nullptr;
        };
        parts.createDispatcher = [] { return std::make_unique<MessageDispatcher>(); };
        parts.createManagers = [this] { trace.push_back("managers"); };
        parts.freeMemory = [this] { trace.push_back("free memory"); };
        parts.releaseManagers = [this] { trace.push_back("no managers"); };
        return parts;
    }
    // A frame lasts 0.05 seconds, so 20 of them make a second.
    static void Frames(int count) {
        for (int i = 0; i < count; ++i) FrameLoop::Run(0.05f);
    }
};

TEST_F(GameEngineTest, BootsSwitchesAndStops) {
    GameEngine engine(Parts());
    engine.JoinFrameLoop();
    engine.Start();
    EXPECT_EQ(GameEngine::Config().gameVersion, "7.1");
    ScriptHost::Instance()->Run("assert(started == 1)", "Main has run");
    Frames(5);
    // The cast throws if another module is running. The reference is valid only until the switch
    // below.
    auto& update = dynamic_cast<TestModule&>(*engine.GetMod());
    EXPECT_EQ(update.ticks, 5);
    EXPECT_GT(update.moved, 0);
    engine.InitOther();
    // The caller offers 9, but the replacement from BugFix.lua answers 1.
    EXPECT_EQ(Hooks::Run("Test.Price", [] { return 9; }), 1);
    Device::NoteLowMemory();
    // Wraps Init of the next module. original() is called without arguments, yet the trace must
    // read "battle with arguments", so the module still receives them.
    ScriptHost::Instance()->Run("Replace('TestModule.Init', function(original, self, args) assert(args); original() end)", "fix");

    EventSystem::Instance()->PostEvent(MessageInternal::Transmit_Mod,
                                       std::make_shared<EventModTransmitArgs>(ModType::Battle_PVP, std::make_shared<EventArgs>()));
    // Queued behind the switch. The trace has no "connected", so neither the module that leaves
    // nor the one that comes gets it.
    EventSystem::Instance()->PostEvent(MessageDefine::OnConnect);
    Frames(3);
    EXPECT_TRUE(Camera::Main()) << "battles show the scene";
    EXPECT_EQ(engine.TargetFrameRate(), 60);
    EventSystem::Instance()->PostEvent(MessageInternal::Transmit_Mod, std::make_shared<EventModTransmitArgs>(ModType::Any));
    Frames(3);
    EXPECT_FALSE(engine.GetMod());
    EXPECT_FALSE(Camera::Main());
    engine.Stop();
    // The old module is released before the new one is initialised, with the freeing of memory in
    // between, and the managers go last.
    EXPECT_EQ(trace, (std::vector<std::string>{"update", "managers", "no update", "free memory", "battle with arguments", "no battle",
                                               "no managers"}));
    EXPECT_FALSE(Hooks::Active());
}

// The same order without any frame or switch: Stop releases the running module before the managers
// it may use.
TEST_F(GameEngineTest, TheModuleEndsBeforeWhatItUses) {
    GameEngine engine(Parts());
    engine.Start();
    engine.InitOther();
    engine.Stop();
    EXPECT_EQ(trace, (std::vector<std::string>{"update", "managers", "no update", "no managers"}));
}

TEST_F(GameEngineTest, HundredRestartsLeaveNothing) {
    GameEngine engine(Parts());
    engine.JoinFrameLoop();
    engine.Start();
    auto threads = [] {
        // On Linux this folder has one entry for each thread of the process.
        return std::distance(std::filesystem::directory_iterator("/proc/self/task"), std::filesystem::directory_iterator());
    };
    size_t handlers = 0, routines = 0, scripts = 0, memory = 0;
    decltype(threads()) threadCount = 0;
    for (int i = 0; i < 110; ++i) {
        engine.RestartLater();
        Frames(2);
        // Emptied in each round, so that the trace itself doesn't count as growing memory.
        trace.clear();
        // Measures after the tenth restart and compares after the 110th, so the figures below
        // cover 100 restarts.
        if (i != 9) continue;  // all that is made once has been made
        handlers = EventSystem::Instance()->HandlerCount();
        routines = Routines::RunningCount();
        scripts = ScriptHost::Instance()->Memory();
        threadCount = threads();
        memory = mallinfo2().uordblks;
    }
    EXPECT_EQ(EventSystem::Instance()->HandlerCount(), handlers);
    EXPECT_EQ(Routines::RunningCount(), routines);
    EXPECT_EQ(threads(), threadCount);
    // The script memory may differ a little, as it includes garbage Lua has not collected yet.
    EXPECT_NEAR(static_cast<double>(ScriptHost::Instance()->Memory()), static_cast<double>(scripts), 1000);
    EXPECT_LT(static_cast<double>(mallinfo2().uordblks), static_cast<double>(memory) + 50000) << "half a kilobyte a restart";
    EXPECT_TRUE(log.lines.empty()) << log.lines.front();
}

TEST_F(GameEngineTest, AModuleMayLeaveItselfAndScriptsMayComeWithTheUpdate) {
    // Keeps the text of the script and takes the file away, so the engine starts without a Main.
    std::string main = std::exchange(content.files["Scripts/Main.lua"], "");
    content.files.erase("Scripts/Main.lua");
    GameEngine engine(Parts());
    engine.JoinFrameLoop();
    engine.Start();
    // The handler of this event leaves the module, so the one posted after it finds nobody
    // listening.
    EventSystem::Instance()->PostEvent(MessageDefine::OnDisConnect);
    EventSystem::Instance()->PostEvent(MessageDefine::OnConnect);  // too late for it
    Frames(2);
    EXPECT_EQ(trace, (std::vector<std::string>{"update", "no update", "update ends what it was doing"}));
    content.files["Scripts/Main.lua"] = main;
    // Main is there now, and InitOther runs it; started is 1 because the first start had nothing
    // to run.
    engine.InitOther();
    EXPECT_TRUE(ScriptHost::Instance()->Run("assert(started == 1)", "Main has run"));

    // A restart clears the scene, and forgets nothing that was to end by itself.
    Ref<SceneObject> effect = SceneObject::Create("effect"), kept = SceneObject::Create("kept");
    kept->survivesSceneChange = true;
    // Due after 0.2 seconds. The one frame with the restart takes 0.05, so the object is still
    // there; five more make 0.3, and it is gone.
    kept->Destroy(0.2f);
    engine.RestartLater();
    Frames(1);
    EXPECT_FALSE(effect->IsAlive());
    EXPECT_TRUE(kept->IsAlive());
    Frames(5);
    EXPECT_FALSE(kept->IsAlive());
}

TEST_F(GameEngineTest, GoesOnWithBrokenFiles) {
    // Three kinds of trouble: settings without any entry, a Main that fails when called, and a
    // script that can't be compiled.
    content.files = {
        {"Data/SystemConfig.json", "{}"}, {"Scripts/Main.lua", "function Main() missing() end"}, {"Scripts/BugFix/BugFix.lua", "x ="}};
    // Written before Start, which reads it. The engine must report each file by name and still get
    // as far as its managers.
    WriteFile(folder.path / "persistent" / "Client.data", "damaged");
    GameEngine engine(Parts());
    engine.JoinFrameLoop();
    engine.Start();
    engine.InitOther();
    Frames(2);
    EXPECT_TRUE(engine.ManagersExist());
    for (const char* name : {"Client.data", "Scripts/Main.lua", "Scripts/BugFix/BugFix.lua"}) EXPECT_TRUE(log.Has(name)) << name;
}

TEST_F(GameEngineTest, UnreadableSettingsLeaveThePlayersFilesAlone) {
    const std::filesystem::path file = folder.path / "persistent" / "Client.data";
    // The first run saves the user's name under this key, so the file can be told from a newly
    // made one.
    content.files["Data/SystemConfig.json"] = R"({"saveKey": "another-key-of-exactly-32-chars!"})";
    GameEngine engine(Parts());
    engine.JoinFrameLoop();
    engine.Start();
    engine.clientData.UpdateLastUser("mira");
    engine.Stop();

    // Cut off in the middle, so no key can be read from it. The engine that already has its
    // settings goes on with them and still finds the name.
    content.files["Data/SystemConfig.json"] = R"({"saveKey": "another-)";
    engine.Start();
    EXPECT_EQ(engine.clientData.lastUser, "mira") << "what an earlier start has read stands";
    engine.Stop();
    GameEngine fresh(Parts());
    fresh.Start();
    // An engine that never had settings must not run; going on without the key could replace a
    // file it can't read.
    EXPECT_FALSE(fresh.Running());
    EXPECT_TRUE(std::filesystem::exists(file));
    EXPECT_TRUE(log.Has("Data/SystemConfig.json"));
}

TEST(FPSCollect, LeavesOutTheBestAndTheWorst) {
    FPSCollect meter;
    // Just a starting point: time stamps rise from here by 1 / rate a frame, and no real time
    // passes.
    double time = 4;
    auto run = [&](double rate, double seconds) {
        for (double end = time + seconds; time < end;) meter.Count(time += 1 / rate);
    };
    run(59.9, 6);
    EXPECT_LT(meter.GetDeviceAverageFps(), 55) << "too few samples";
    run(59.9, 8);
    run(200, 1.5);
    run(10, 2);
    run(59.9, 6);
    // 20 seconds at 59.9, 1.5 at 200 and 2 at 10 make about 1518 frames in 23.5 seconds, a plain
    // average of 64.6. The expected 59 comes out only if the extremes are dropped.
    EXPECT_NEAR(meter.GetDeviceAverageFps(), 59, 0.5);
    // 40 seconds are longer than the span the meter looks back, so nothing of the faster rates is
    // left.
    run(30, 40);
    EXPECT_NEAR(meter.GetDeviceAverageFps(), 30, 0.5) << "the last half minute counts";
}

}  // namespace
}  // namespace Orvane
