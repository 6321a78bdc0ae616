/*
 * Checks how packages of layouts are read and turned into objects, from broken files in memory to
 * the game's own content on disk. A test registers a folder with Package::Add, builds components
 * with Package::CreateObject, and then looks at the objects and at what was logged. Registered
 * packages outlive the scope that added them, so several tests clear them with Package::RemoveAll
 * before the next case or test adds its own.
 */
#include <gtest/gtest.h>

#include <filesystem>
#include <random>

#include "support/toolkit_world.h"
#include "toolkit/button.h"
#include "toolkit/graph.h"
#include "toolkit/loader.h"
#include "toolkit/transition.h"

namespace Orvane {
namespace {

/// What is wrong in a package costs that place, and says where it is. All else stands.
TEST(Package, SaysWhereItIsBroken) {
    struct Case {
        const char* name;
        const char* line;
        const char* complaint;
    };
    for (const auto& [name, line, complaint] : std::vector<Case>{
             {"a missing picture", R"({"image": "nowhere", "name": "it"},)", ":4: there is no picture nowhere"},
             {"an unknown kind", R"({"imagge": "x", "name": "it"},)", ":4: a child has no known kind"},
             {"an unknown component", R"({"component": "Gone", "name": "it"},)", ":4: there is no component Gone"},
             {"an unknown kind of component", R"({"component": {"kind": "buton"}, "name": "it"},)", ":4: there is no kind buton"},
             {"itself", R"({"component": "Panel"},)", ":4: the component Panel needs itself"},
             {"itself by a detour", R"({"component": "Detour"},)", ":9: the component Panel needs itself"},
             {"a value of the wrong kind", R"({"text": "x", "name": "it", "at": ["left", 3], "alpha": 0.5},)", ":4: "},
             {"an unknown property", R"({"text": "x", "colour": "#ff0000"},)", ":4: nothing here has colour"},
             {"a property in the component's own description", R"({"component": {"touchable": false, "colour": 3}},)",
              ":4: nothing here has colour"},
             {"what only lists have", R"({"text": "x", "virtual": true},)", ":4: nothing here has virtual"},
             {"a controller that isn't there", R"({"text": "x", "on": {"tab": {"visible": ["a"]}}},)", ":4: there is no controller tab"},
             {"an unknown property on a page",
              R"({"component": {"controllers": {"tab": 2}, "children": [{"text": "x", "on": {"tab": {"colour": {"1": "#ff0000"}}}}]}},)",
              ":4: nothing here has colour"},
             {"a step that does nothing", R"({"component": {"transitions": {"open": [{"alfa": [0, 1]}]}}},)", ":4: a step has no alfa"},
             {"a group that isn't there", R"({"text": "x", "in": "corner"},)", ":4: there is no such group"},
             {"a cut-off file", R"({"text": "x", "name": "it", "si)", ":4: "},
             {"a missing comma", R"({"text": "x" "name": "it"},)", ":4: "},
         }) {
        SCOPED_TRACE(name);
        LogCapture log;
        std::string before =
            "{\"components\": {\"Panel\": {\"children\": [\n  {\"text\": \"first\", \"name\": \"first\", \"at\": [5, 6]},\n  {\"graph\": "
            "\"#112233\"},\n  ";
        std::string after =
            "\n  {\"text\": \"last\", \"name\": \"last\"}\n ]},\n \"Detour\": {\n  \"children\": [\n  {\"component\": \"Panel\"}]}}}";
        // These two cases end the file after the broken line, so last is never written. The choice
        // hangs on how the name begins, so renaming a case can change what is checked.
        bool breaksOff = std::string(name).starts_with("a cut") || std::string(name).starts_with("a missing comma");
        MemoryContent content(MemoryContent::Files{{"UIRes/Broken/package.json", before + line + (breaksOff ? "" : after)}});
        ASSERT_TRUE(Package::Add("UIRes/Broken"));
        Ref<Object> made = Package::CreateObject("Broken", "Panel");
        auto* panel = dynamic_cast<Component*>(made.Get());
        ASSERT_TRUE(panel);
        EXPECT_TRUE(log.Has("UIRes/Broken/package.json" + std::string(complaint))) << (log.lines.empty() ? "silence" : log.lines[0]);
        ASSERT_TRUE(panel->GetChild("first"));
        EXPECT_EQ(panel->GetChild("first")->X(), 5);
        EXPECT_EQ(panel->GetChild("last") != nullptr, !breaksOff);
        // The bad position costs only itself: the text before it and the alpha after it still
        // count.
        if (std::string(name).starts_with("a value")) {
            EXPECT_EQ(panel->Get("it")->Text(), "x");
            EXPECT_EQ(panel->Get("it")->Alpha(), 0.5f);
        }
        Package::RemoveAll();
    }
}

/// Cut off anywhere, or with any sign turned into another one: what can still be read is shown, and used.
TEST(Package, SurvivesAnyDamage) {
    UseGameFonts();
    auto layout = ReadFile(BuildFolder().parent_path().parent_path() / "tests" / "journeys" / "gallery.json");
    ASSERT_TRUE(layout);
    Package::Add("UIRes/Common");
    // The fixed seed deals out the same damage in each run, so a failing round fails again.
    std::mt19937 random(7);
    for (int round = 0; round < 80; ++round) {
        SCOPED_TRACE(round);
        std::string damaged = *layout;
        if (round % 2) {
            damaged.resize(random() % damaged.size());
        } else {
            // The literal has ten signs, and % 11 also reaches its closing zero, so a zero byte
            // can land in the file. A place may be hit twice or get the sign it already had.
            for (int i = 0; i < 5; ++i) damaged[random() % damaged.size()] = "\"{}[],:-0a"[random() % 11];
        }
        ToolkitWorld world;
        world.content.files["UIRes/Damaged/package.json"] = damaged;
        Package::Add("UIRes/Common");
        // Damage may leave no package or no Gallery, which is allowed. Whatever is built only has
        // to get through its pages, its transitions and a tap.
        if (Package::Add("UIRes/Damaged"))
            if (Ref<Object> made = Package::CreateObject("Damaged", "Gallery")) {
                Stage::Root()->AddChild(made);
                auto& gallery = static_cast<Component&>(*made);
                for (const auto& controller : gallery.Controllers())
                    for (int page = 0; page < controller->PageCount(); ++page) controller->SetIndex(page);
                for (const auto& transition : gallery.Transitions()) transition->Play();
                world.player.TapAt({300, 120});
            }
        // A cut file must have logged something. Even rounds may stay silent, since a letter
        // changed inside a text can leave a sound layout.
        EXPECT_FALSE(round % 2 && world.log.lines.empty());
    }
}

/// Every layout of the game, as it stands in the content.
TEST(Package, AllOfTheGameAreSound) {
    UseGameFonts();
    std::vector<std::string> names;
    for (const auto& folder : std::filesystem::directory_iterator(BuildFolder().parent_path().parent_path() / "content" / "UIRes"))
        if (std::filesystem::exists(folder.path() / "package.json")) names.push_back(folder.path().filename().string());
    ASSERT_FALSE(names.empty());
    LogCapture log;
    // All packages are registered before the first component is made, since a layout may name
    // items of another package and the folders come in no set order.
    for (const std::string& name : names) ASSERT_TRUE(Package::Add("UIRes/" + name)) << name;
    for (const std::string& name : names)
        for (const std::string& component : Package::Find(name)->Components())
            EXPECT_TRUE(Package::CreateObject(name, component)) << component;
    for (const std::string& line : log.lines) ADD_FAILURE() << line;
    Package::RemoveAll();
}

TEST(Package, WhatWasMadeOutlivesIt) {
    ToolkitWorld world(R"("Row": {"size": [40, 20], "children": [{"loader": "ui://Common/icon_gold", "name": "icon"}]})");
    Package::Add("UIRes/Common");
    Ref<Component> row = world.Open("Row");
    ASSERT_TRUE(row->Find<Loader>("icon")->GetTexture());
    // The Ref keeps the row alive: it still knows its name and address, though that address makes
    // nothing new.
    Package::RemoveAll();
    EXPECT_EQ(row->ItemName(), "Row");
    EXPECT_EQ(row->ResourceUrl(), "ui://Test/Row");
    EXPECT_EQ(Package::CreateObject(row->ResourceUrl()), nullptr);
    world.player.Wait(0.1f);
    // With its package gone, the same address no longer leads to a picture, and the loader ends up
    // empty instead of keeping the old texture.
    row->Get<Loader>("icon")->SetUrl("ui://Common/icon_gold");
    EXPECT_EQ(row->Get<Loader>("icon")->GetTexture(), nullptr);
}

TEST(Package, FindsItemsByNameAndId) {
    MemoryContent content(MemoryContent::Files{
        {"UIRes/Shop/package.json", R"({"id": "abc123", "components": {"ItemIcon": {"id": "x1", "kind": "button"}, "Plain": {}}})"}});
    Package::Add("UIRes/Shop");
    // The case of the first letter doesn't matter, and the answer spells the name as the package
    // does. An unknown item or package gives an empty string.
    EXPECT_EQ(Package::ItemUrl("Shop", "itemIcon"), "ui://Shop/ItemIcon");
    EXPECT_EQ(Package::ItemUrl("Shop", "gone"), "");
    EXPECT_EQ(Package::ItemUrl("Gone", "itemIcon"), "");
    // The third form joins the package's id abc123 and the item's id x1 without a slash. The
    // package's id alone makes nothing, as the next loop shows.
    for (const char* url : {"ui://Shop/ItemIcon", "ui://Shop/itemIcon", "ui://abc123x1"})
        EXPECT_TRUE(dynamic_cast<Button*>(Package::CreateObject(url).Get())) << url;
    for (const char* url : {"ui://Shop/Gone", "ui://abc123", "ui://", "Shop/ItemIcon", ""}) EXPECT_FALSE(Package::CreateObject(url)) << url;
    Package::RemoveAll();
}

struct BoundRow : Component {
    bool knewItsChildren = false;
    // Notes whether both children can already be found here, so that a bound class may look them
    // up in OnConstruct.
    void OnConstruct() override { knewItsChildren = GetChild("title") && GetChild("inner"); }
};
struct OtherRow : BoundRow {};

TEST(Package, BoundClassesAreMadeWhereverTheirLayoutIs) {
    ToolkitWorld world(R"("Row": {"children": [{"text": "", "name": "title"}, {"component": "Inner", "name": "inner"}]}, "Inner": {},
        "Panel": {"children": [{"component": "Row", "name": "row"}]})");
    auto row = [&] { return world.Open("Panel")->GetChild("row"); };
    EXPECT_FALSE(dynamic_cast<BoundRow*>(row()));
    Package::Bind<BoundRow>("ui://Test/row");
    ASSERT_TRUE(dynamic_cast<BoundRow*>(row()));
    EXPECT_TRUE(static_cast<BoundRow*>(row())->knewItsChildren);
    Package::Bind<OtherRow>("ui://Test/Row");
    EXPECT_TRUE(dynamic_cast<OtherRow*>(row()));
    Package::Bind("ui://Test/Row", nullptr);
    EXPECT_FALSE(dynamic_cast<BoundRow*>(row()));
    EXPECT_TRUE(world.log.lines.empty());
}

TEST(Package, LanguagesBringTheirOwnPicturesAndWords) {
    MemoryContent content(MemoryContent::Files{
        {"UIRes/Menu/package.json", R"({"components": {"Menu": {"children": [{"text": "Begin", "name": "begin"}]}}})"},
        {"UIRes/Subdir_KR/Menu/package.json", R"({"components": {"Menu": {"children": [{"text": "시작", "name": "begin"}]}}})"},
        {"UIRes/Menu/logo.png", "common"},
        {"UIRes/Menu/line.png", "common"},
        {"UIRes/Subdir_KR/Menu/logo.png", "own"}});
    // Subdir_KR has its own layout and logo but no line.png, so that one comes from the common
    // folder. Subdir_TW has no files, and everything falls back.
    for (auto [language, begin, logo] : {std::tuple{"UIRes/Subdir_KR/Menu", "시작", "UIRes/Subdir_KR/Menu/logo.png"},
                                         std::tuple{"UIRes/Subdir_TW/Menu", "Begin", "UIRes/Menu/logo.png"}}) {
        Package* menu = Package::Add("UIRes/Menu", language);
        ASSERT_TRUE(menu);
        Ref<Object> made = Package::CreateObject("Menu", "Menu");
        EXPECT_EQ(static_cast<Component&>(*made).GetChild("begin")->Text(), begin);
        EXPECT_EQ(menu->Item("logo")->file, logo);
        EXPECT_EQ(menu->Item("Line")->file, "UIRes/Menu/line.png");
        Package::RemoveAll();
    }
}

}  // namespace
}  // namespace Orvane
