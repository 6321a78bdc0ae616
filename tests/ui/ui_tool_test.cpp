/*
 * Exercises the helpers that put animated figures, effects, hero icons, voices and scripted
 * components into the UI. Every test gets a fresh world with a few in-memory files, and one Graph
 * on the stage root, the holder, receives what the helpers make. The tests create something, let
 * time pass with world.player.Wait and then look at the holder's native object, mostly through
 * Shown(). Figures are pooled in ResourceLoader, so the fixture empties it when a test ends.
 */
#include "ui/ui_tool.h"

#include <gtest/gtest.h>

#include "assets/resource_loader.h"
#include "data/hero/hero_tables.h"
#include "media/audio_manager.h"
#include "platform/common_clips.h"
#include "platform/scene.h"
#include "support/log_capture.h"
#include "support/ui_world.h"
#include "ui/turning_wait_window.h"

namespace Orvane {
namespace {

struct UIToolTest : testing::Test {
    Scene scene;
    UIWorld world{
        {{"Spine/Subdir_CN/victory/BattleUISpine/skeleton_SkeletonData.json",
          R"({"like": "Spine/human", "parts": "Spine/mira", "scale": 0.01})"},
         {"Spine/loadingDog/BattleUISpine/skeleton_SkeletonData.json", R"({"like": "Spine/human", "parts": "Spine/mira", "scale": 0.01})"},
         {"UIRes/ReconnectionWindow/package.json", R"({"components": {"ReconnectionWindow": {"size": [1280, 720], "children": [
                        {"graph": "place", "name": "Black"}, {"graph": "place", "name": "spine", "scale": [100, 100]}]}}})"},
         {"Effect/UIEffect/Sparks.json",
          R"({"scale": 3, "children": [{"does": [{"kind": "Particles", "picture": "Effect/Parts/spark"}]}]})"},
         {"Effect/UIEffect/Broken.json", R"({"children": [{"does": [{"kind": 7}]}]})"},
         {"Scripts/Test/Badge.lua", "return {ConstructFromXML = function(data) data.count = 3 data.cself.name = 'badge' end}"},
         {"Scripts/Test/Plain.lua", "return {}"},
         {"Scripts/Test/Number.lua", "return 7"}}};
    Ref<Graph> holder = new Graph();

    UIToolTest() {
        RegisterSceneKinds();
        holder->SetPosition(640, 600);
        Stage::Root()->AddChild(holder);
    }
    // Runs before any member is destroyed, so the loader is emptied while the world is still
    // there.
    ~UIToolTest() override { ResourceLoader::ClearAll(); }
    // Null when the holder has no wrapper, the wrapper has no target or the target carries no
    // Figure, so the tests also use it to check that nothing is shown.
    Figure* Shown() const {
        auto* wrapper = dynamic_cast<MaterialGoWrapper*>(holder->GetNativeObject().get());
        return wrapper && wrapper->Target() ? wrapper->Target()->Get<Figure>() : nullptr;
    }
};

TEST_F(UIToolTest, ADamagedEffectCostsOnlyItself) {
    LogCapture log;
    // Its kind is a number where Sparks has a string. The result is null, the log names the
    // effect, and the same holder must still take the next one.
    EXPECT_FALSE(UITool::CreatEffect(*holder, "Broken"));
    EXPECT_TRUE(log.Has("Broken"));
    EXPECT_TRUE(UITool::CreatEffect(*holder, "Sparks"));
}

TEST_F(UIToolTest, AFigureOfTheContentTurnsWhileOneWaits) {
    auto window = world.ui->OpenEnforceWindow(EnforceWindowPage::TurningWaitWindow,
                                              std::make_shared<TurningWaitWindowArg>(TurningStyle::ReconnectTurning));
    holder = dynamic_cast<EnforceWindow&>(*window).ContentPane()->Get<Graph>("spine");
    ASSERT_TRUE(Shown());
    EXPECT_EQ(Shown()->Playing(), "a");
}

TEST_F(UIToolTest, FiguresBeginWithTheirAnimation) {
    auto show = [this](const Ref<SceneObject>& object) { holder->SetNativeObject(std::make_shared<MaterialGoWrapper>(object)); };
    struct Case {
        const char* what;
        std::function<void()> create;
        const char *first, *later;  ///< empty when it has stopped
    };
    // Every case fills the same holder and so replaces the figure of the case before. Appearing
    // and then looping plays b and has gone over to a by the end of Wait(6); CreateUISpineRe takes
    // the two the other way round.
    for (const Case& c : std::vector<Case>{
             {"a plain one", [&] { show(UITool::CreateSpine("mira", -1)); }, "a", "a"},
             {"a hero's", [&] { show(UITool::CreateSpine("mira", 0)); }, "a", "a"},
             {"for battles", [&] { show(world.ui->CreateBattleHeroSpine("mira", 0)); }, "stand", "stand"},
             {"a sign", [&] { UITool::ShowSign(*holder, "victory", "b", "a", 100); }, "b", "a"},
             {"with words", [&] { show(UITool::CreateLocalizationSpine("victory", "b")); }, "b", "b"},
             {"without words of this language", [&] { show(UITool::CreateLocalizationSpine("mira", "a")); }, "a", "a"},
             {"at rest", [&] { show(&UITool::CreateSpine(ResourceLoader::GetUISpine("mira"))->Owner()); }, "", ""},
             {"loops", [&] { UITool::CreateUISpine("mira", *holder, false, true); }, "a", "a"},
             {"appears, then loops", [&] { UITool::CreateUISpine("mira", *holder, true, true); }, "b", "a"},
             {"first a, then b", [&] { UITool::CreateUISpineRe("mira", *holder, true, true); }, "a", "b"},
         }) {
        SCOPED_TRACE(c.what);
        c.create();
        ASSERT_TRUE(Shown());
        EXPECT_EQ(Shown()->Playing(), c.first);
        world.player.Wait(6);
        EXPECT_EQ(Shown()->Playing(), c.later);
    }
    // Once each, and then nothing more.
    int passes = 0;
    UITool::CreateUISpine("mira", *holder, true, false);
    // The handler is added after b has begun and still counts it: b and a make the 2.
    Shown()->OnPassed(Figure::Handler([&](Figure&) { ++passes; }));
    world.player.Wait(12);
    EXPECT_EQ(passes, 2);

    for (int fashion : {-1, 0}) EXPECT_FALSE(UITool::CreateSpine("nobody", fashion));
    EXPECT_FALSE(UITool::CreateLocalizationSpine("nobody", "a"));
}

TEST_F(UIToolTest, HeroesStandWhereTheirRowSays) {
    constexpr int brom = 3010, mira = 1010;
    const auto& offset = Tables::Get<HeroDataSet>().heroMainlist.Find(brom)->drawingOffset;
    // The last argument is added to the height: the holder starts at 600, so its y becomes 600 + 5
    // plus the second offset of the hero's row, and its x 640 plus the first.
    UITool::CreateHeroSprine(*holder, brom, "brom", 0, 100, 5);
    EXPECT_EQ(holder->Position(), (Vec2{640.f + offset.at(0), 605.f + offset.at(1)}));
    EXPECT_EQ(Shown()->Owner().Scale().x, 100);
    Vec2 before = holder->Position();
    // No figure is called nobody, so the holder keeps brom's place, yet brom's figure must not
    // stay behind in it.
    for (int hero : {mira, -1}) UITool::CreateHeroSprine(*holder, hero, "nobody", 0, 100, 5);
    EXPECT_EQ(holder->Position(), before);
    EXPECT_FALSE(Shown());

    UIPackages::Add("UIRes/PlayerHeadIcon");
    EXPECT_EQ(UITool::GetHeadOrFrameIcon(64001010), UITool::GetPortraitIcon("mira"));
    EXPECT_EQ(UITool::GetHeadOrFrameIcon(65000001), UITool::GetPortraitIcon("frame_1"));
    // Without this the line above would also pass if both calls found no icon and returned an
    // empty string.
    EXPECT_NE(UITool::GetHeadOrFrameIcon(65000001), "");
    EXPECT_EQ(UITool::GetHeadOrFrameIcon(5), "");

    AudioManager audio;
    UITool::PlayHeroVoice(-1);
    EXPECT_EQ(audio.CurVoiceLength(), 0);
    UITool::PlayHeroVoice(mira);
    EXPECT_GT(audio.CurVoiceLength(), 0);
}

TEST_F(UIToolTest, EffectsGoWhenTheirTimeIsOver) {
    int ended = 0;
    auto end = [&ended] { ++ended; };
    EXPECT_FALSE(UITool::CreatEffect(*holder, "Nothing", 1, end));
    // A time of 0 sets no end, so the effect outlasts Wait(3).
    UITool::CreatEffect(*holder, "Sparks", 0, end);
    world.player.Wait(3);
    EXPECT_FALSE(holder->IsEmpty());

    // Counted from here, the first effect ends at 2 and the second, made at 1, ends at 3. The
    // checks fall at 2.5, where one callback has run and the second effect is untouched, and at
    // 3.5, where both have run.
    UITool::CreatEffect(*holder, "Sparks", 2, end);
    world.player.Wait(1);
    auto second = UITool::CreatEffect(*holder, "Sparks", 2, end);
    EXPECT_EQ(second->Target()->Scale().x, 1) << "whatever the template says";
    world.player.Wait(1.5f);
    EXPECT_EQ(ended, 1);
    EXPECT_EQ(holder->GetNativeObject(), second) << "the newer one has its own time";
    world.player.Wait(1);
    EXPECT_EQ(ended, 2);
    EXPECT_TRUE(holder->IsEmpty());

    UITool::CreatEffect(*holder, "Sparks", 1, end);
    // With the holder gone the effect's end must not call back, so the count stays at 2 though its
    // time of 1 is over.
    holder->Dispose();
    world.player.Wait(2);
    EXPECT_EQ(ended, 2) << "its window has gone";
}

TEST_F(UIToolTest, FiguresThatNobodyShowsMakeRoom) {
    UITool::CreateUISpine("mira", *holder, false, true);
    // This reference lives to the end of the test and still doesn't keep kael in the pool, while
    // mira stays there because the holder shows it.
    Ref<FigureData> kael = world.ui->GetHeroUISpine("kael", 0);
    EXPECT_EQ(world.ui->GetHeroUISpine("kael", 0), kael);
    ASSERT_TRUE(world.ui->GetBattleHeroSpine("kael", 0));
    EXPECT_FALSE(world.ui->GetHeroUISpine("nobody", 0));

    world.ui->FreeMemory();
    EXPECT_TRUE(ResourceLoader::GetHeroUISpineFromPool("mira", 0));
    EXPECT_FALSE(ResourceLoader::GetHeroUISpineFromPool("kael", 0));
    EXPECT_FALSE(ResourceLoader::GetBattleSpineFromPool("kael", 0));

    holder->SetNativeObject(nullptr);
    world.ui->FreeMemory();
    EXPECT_FALSE(ResourceLoader::GetHeroUISpineFromPool("mira", 0));
}

TEST_F(UIToolTest, ScriptsBuildComponentsAndEffects) {
    Ref<Component> component = new Component();
    ScriptTable module;
    // Badge.lua writes through data.cself, which stands for the C++ component, so the name set in
    // the script can be read here.
    ScriptTable data = UITool::ConstructLuaComponet(*component, "Test/Badge", &module);
    EXPECT_EQ(component->name, "badge");
    EXPECT_TRUE(data.Field("count"));
    EXPECT_TRUE(module.Field("ConstructFromXML"));
    EXPECT_TRUE(UITool::ConstructLuaComponet(*component, "Test/Plain").Field("cself"));
    // A module that returns a number gives an empty table, and module, still filled from Badge, is
    // emptied too.
    EXPECT_FALSE(UITool::ConstructLuaComponet(*component, "Test/Number", &module));
    EXPECT_FALSE(module);

    LogCapture log;
    world.scripts->SetGlobal("badge", data);
    world.scripts->Run(R"(
        local panel = badge.cself
        assert(UITool.ConstructLuaComponet(panel, 'Test/Badge').count == 3)
        assert(UITool.GetHeadOrFrameIcon(5) == '' and UITool.CreateSpine('nobody', 0) == nil)
        function show(holder)
            UITool.CreateUISpine('mira', nil, holder, true, true, false)
            holder:SetNativeObject(UITool.CreateSpineWithAnimForLua('mira', 0, 1))
        end
        function effect(holder)
            UITool.CreatLuaEffect(holder, 'Sparks', 1, badge, function(self) self.ended = true end)
        end
    )",
                       "tool");
    world.scripts->Call("show", holder);
    ASSERT_TRUE(Shown());
    EXPECT_EQ(Shown()->Alpha(), 0);
    world.player.Wait(0.6f);
    EXPECT_EQ(Shown()->Alpha(), 1);
    // badge is the same table as data and is handed over as self, so the flag that the script's
    // callback sets can be read from C++.
    world.scripts->Call("effect", holder);
    world.player.Wait(1.2f);
    EXPECT_TRUE(data.Field("ended"));
    EXPECT_TRUE(holder->IsEmpty());
    for (const std::string& line : log.lines) ADD_FAILURE() << line;
}

}  // namespace
}  // namespace Orvane
