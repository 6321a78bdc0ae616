/*
 * Puts one window full of toolkit widgets through taps, typing, drags and changes of the screen's
 * size, tab by tab, and takes pictures on the way. The layout is read from gallery.json and served
 * as a package from memory. GalleryWindow builds its content when it is first shown and reports
 * its life to a list that the test checks. The test works on the window's content pane throughout,
 * so everything that uses it has to happen between Show and Dispose.
 */
#include <gtest/gtest.h>

#include "platform/files.h"
#include "support/log_capture.h"
#include "support/memory_content.h"
#include "support/player.h"
#include "toolkit/button.h"
#include "toolkit/combo_box.h"
#include "toolkit/list.h"
#include "toolkit/long_press.h"
#include "toolkit/package.h"
#include "toolkit/progress_bar.h"
#include "toolkit/slider.h"
#include "toolkit/text_input.h"
#include "toolkit/transition.h"
#include "toolkit/tree.h"
#include "toolkit/window.h"

namespace Orvane {
namespace {

// The log is a reference to the test's own vector, which must outlive the window, since hiding it
// during Dispose still writes there. The pane gets its size after MakeFullScreen, so that it takes
// the window's new measures.
class GalleryWindow final : public Window {
public:
    explicit GalleryWindow(std::vector<std::string>& log) : log(log) {}
    std::vector<std::string>& log;

protected:
    void OnInit() override {
        log.push_back("init");
        SetContentPane(dynamic_cast<Component*>(Package::CreateObject("Gallery", "Gallery").Get()));
        MakeFullScreen();
        ContentPane()->SetSize(Width(), Height());
    }
    void OnShown() override { log.push_back("shown"); }
    void OnHide() override { log.push_back("hidden"); }
};

TEST(Journey, Gallery) {
    // The root is two levels above the build folder: from /work/build/debug this reads
    // /work/tests/journeys/gallery.json.
    auto layout = ReadFile(BuildFolder().parent_path().parent_path() / "tests" / "journeys" / "gallery.json");
    ASSERT_TRUE(layout);
    // Begins before the packages are loaded, so that their complaints are caught too; the end of
    // the test turns each line into a failure.
    LogCapture problems;
    MemoryContent content(MemoryContent::Files{{"UIRes/Gallery/package.json", *layout}}, true);
    UseGameFonts();
    for (const char* package : {"UIRes/Common", "UIRes/MainCityWindow", "UIRes/Gallery"}) ASSERT_TRUE(Package::Add(package));
    Screen screen({.hidden = true});
    Stage stage(screen);
    stage.JoinFrameLoop();
    Player player(screen);

    std::vector<std::string> log;
    Ref<GalleryWindow> window = new GalleryWindow(log);
    window->Show();
    EXPECT_EQ(log, (std::vector<std::string>{"init", "shown"}));
    Component& pane = *window->ContentPane();

    int clicks = 0;
    pane.Get<Button>("gold")->OnClick([&] { ++clicks; });
    EXPECT_TRUE(player.Tap("gold"));
    EXPECT_EQ(clicks, 1);
    for (const char* name : {"check", "switch"}) {
        EXPECT_TRUE(player.Tap(name));
        EXPECT_TRUE(pane.Get<Button>(name)->Selected());
    }
    pane.Get<ProgressBar>("progress")->TweenValue(80, 0.2f);
    player.Tap("slider");
    // The tap is expected at the middle of the slider, hence a value of a half.
    EXPECT_NEAR(pane.Get<Slider>("slider")->Value(), 0.5, 0.01);
    pane.Get<Component>("card")->Get<Component>("stars")->GetController("star")->SetIndex(5);
    player.Type("secret", "lantern");
    player.Type("input", "Mira of the lake");
    // Sixteen characters are typed and the field keeps the first twelve, so the text ends with the
    // space after "the".
    EXPECT_EQ(pane.Get<TextInput>("input")->Text(), "Mira of the ");
    player.Picture("gallery-widgets");
    player.Tap("combo");
    player.Wait(0.3f);
    player.Picture("gallery-combo");
    EXPECT_TRUE(player.Tap("item2"));
    EXPECT_EQ(pane.Get<ComboBox>("combo")->Text(), "Spirits");

    player.Tap("tabTexts");
    EXPECT_EQ(pane.GetController("tab")->Page(), "texts");
    bool typed = false;
    Ref<TextField> letter = pane.Get<TextField>("typed");
    letter->SetText("Dear Mira, the lake has frozen over, and the dragons are asking for tea again. Come soon.");
    // The text has 89 characters, which at 0.05 seconds each need about 4.45 seconds. It is
    // therefore still being typed when IsTyping is asked below, and ShowAll has to finish it and
    // make the callback at once.
    letter->Type(0.05f, [&] { typed = true; });
    Ref<TextInput> lines = pane.Get<TextInput>("letter");
    player.Type("letter", "Ink and paper,\nand a part that is chosen.");
    player.Wait(1.9f);
    // The first line has 14 characters and the line break is number 14, so the second line begins
    // at 15. The end is exclusive: 15 to 25 are the ten characters of "and a part".
    lines->Select(15, 25);
    EXPECT_EQ(lines->SelectedText(), "and a part");
    EXPECT_TRUE(letter->IsTyping());
    player.Picture("gallery-texts");
    letter->ShowAll();
    EXPECT_TRUE(typed);

    player.Tap("tabLists");
    Ref<List> rows = pane.Get<List>("rows");
    rows->OnDraw([](int index, Component& item) { item.SetText("Row " + std::to_string(index)); });
    rows->SetItemCount(100000);
    const char* names[] = {"mira", "toren", "sylva", "kael", "orin", "nessa", "brom", "lyra", "dain", "faye", "ivo", "runa"};
    // Eighteen items share twelve names and six qualities, so both repeat: index 13 shows toren
    // again, with "Lv 14" and quality 1.
    for (const char* list : {"heads", "across"}) {
        pane.Get<List>(list)->OnDraw([&](int index, Component& item) {
            item.SetIcon(std::string("ui://Common/head_") + names[index % 12]);
            item.SetText("Lv " + std::to_string(index + 1));
            item.GetController("quality")->SetIndex(index % 6);
        });
        pane.Get<List>(list)->SetItemCount(18);
    }
    Tree tree(*pane.Get<List>("tree"));
    tree.OnDraw([](TreeNode& node, Component& cell) { cell.SetText(std::any_cast<std::string>(node.data)); });
    for (const char* folder : {"Humans", "Spirits"}) {
        Ref<TreeNode> node = new TreeNode(true, "ui://Common/Tab");
        // The conversion matters: the data is read back with any_cast<std::string>, which would
        // throw if a bare const char* had been stored.
        node->data = std::string(folder);
        tree.Root().AddChild(node);
        for (const char* leaf : {"Near", "Far"}) {
            node->AddChild(new TreeNode());
            node->Children().back()->data = std::string(leaf);
        }
    }
    tree.OnClickNode([](TreeNode& node) { node.SetExpanded(!node.Expanded()); });
    // The folder has to be opened first, so that the leaf "Far" has a cell that can be tapped.
    player.Tap(tree.Root().Children()[0]->Cell());
    player.Tap(tree.Root().Children()[0]->Children()[1]->Cell());
    player.Wait(0.1f);
    // Of the 100000 rows fewer than twelve exist as children: the list makes them for what is in
    // view, not for each item.
    EXPECT_LT(rows->ChildCount(), 12);
    player.Drag({200, 600}, {200, 200});
    player.Wait(2);
    EXPECT_GT(rows->Scroll()->Position().y, 300);
    rows->ScrollToView(50000);
    EXPECT_GE(rows->ItemIndexToChildIndex(50000), 0);
    player.Tap("rows");
    // The tap hits a row in the middle of the view, somewhere near 50000. The result is an index
    // among all items; an index among the few children would be far smaller.
    EXPECT_GT(rows->SelectedIndex(), 49900);
    player.Picture("gallery-lists");

    player.Tap("tabPictures");
    player.Picture("gallery-pictures");

    player.Tap("tabMoving");
    player.Drag({600, 380}, {100, 140});
    player.Wait(2);
    pane.Get<Component>("town")->Scroll()->ScrollToView(*pane.Get<Component>("town")->GetChild("tower"), true);
    player.Drag({1100, 200}, {900, 200}, 0.1f);
    player.Wait(1);
    // The finger moved 200, yet the pane rests at exactly 580: it goes on to the next whole page
    // instead of stopping where it was let go.
    EXPECT_EQ(pane.Get<Component>("pages")->Scroll()->Position(), (Vec2{580, 0}));
    int held = 0;
    // The first call comes after 0.5 seconds and the others every 0.25: at 0.5, 0.75 and 1.0. The
    // next would be due at 1.25, so holding for 1.1 seconds gives three.
    LongPress hold(*pane.GetChild("hold"), 0.5f, 0.25f, [&] { pane.GetChild("held")->SetText("Held " + std::to_string(++held)); });
    player.Hold(pane.GetChild("hold"), 1.1f);
    EXPECT_EQ(held, 3);
    pane.Get<Button>("dance")->OnClick([&] { pane.GetTransition("dance")->Play(); });
    player.Tap("dance");
    player.Wait(0.4f);
    player.Picture("gallery-moving");

    pane.GetController("tab")->SetPage("frames");
    player.Picture("gallery-frames");

    // After each change of the screen the window and its pane are fitted again, in the same order
    // as in OnInit. The tabs are set through the controller, so the pictures don't depend on where
    // the tab buttons have moved.
    for (auto [width, height, name] : {std::tuple{2400, 1080, "gallery-wide"}, std::tuple{1024, 768, "gallery-4-3"}}) {
        screen.Resize(width, height);
        player.Wait(0.1f);
        window->MakeFullScreen();
        window->ContentPane()->SetSize(window->Width(), window->Height());
        for (const char* tab : {"frames", "texts", "lists", "widgets"}) {
            pane.GetController("tab")->SetPage(tab);
            player.Picture(std::string(name) + "-" + tab);
        }
    }
    window->Dispose();
    // Disposing of a window that is still showing must hide it first and also take it off the
    // stage's root.
    EXPECT_EQ(log.back(), "hidden");
    EXPECT_EQ(Stage::Root()->ChildCount(), 0);
    for (const std::string& line : problems.lines) ADD_FAILURE() << line;
    Package::RemoveAll();
}

}  // namespace
}  // namespace Orvane
