#include <gtest/gtest.h>

#include "support/memory_content.h"
#include "support/player.h"
#include "toolkit/button.h"
#include "toolkit/combo_box.h"
#include "toolkit/list.h"
#include "toolkit/package.h"
#include "toolkit/progress_bar.h"
#include "toolkit/slider.h"
#include "toolkit/text_input.h"
#include "toolkit/transition.h"
#include "toolkit/window.h"

namespace Orvane {
namespace {

constexpr const char* gallery = R"({
  "components": {"Gallery": {"size": [1280, 720], "controllers": {"tab": ["widgets", "text", "lists"]}, "children": [
    {"graph": "#1b2660", "size": [1280, 720], "keep": ["width", "height"]},
    {"component": "ui://Common/Tab", "name": "tabWidgets", "at": [40, 24], "title": "Widgets", "link": ["tab", "widgets"]},
    {"component": "ui://Common/Tab", "name": "tabText", "at": [200, 24], "title": "Texts", "link": ["tab", "text"]},
    {"component": "ui://Common/Tab", "name": "tabLists", "at": [360, 24], "title": "Lists", "link": ["tab", "lists"]},
    {"group": "", "name": "widgets", "on": {"tab": {"visible": ["widgets"]}}},
    {"component": "ui://Common/ButtonGold", "name": "gold", "in": "widgets", "at": [40, 110], "title": "Begin"},
    {"component": "ui://Common/ButtonBlue", "name": "blue", "in": "widgets", "at": [240, 110], "title": "Later"},
    {"component": "ui://Common/ButtonRed", "name": "red", "in": "widgets", "at": [440, 110], "title": "Leave"},
    {"component": "ui://Common/ButtonGold", "in": "widgets", "at": [640, 110], "title": "Gray", "gray": true},
    {"component": "ui://Common/ButtonBlue", "in": "widgets", "at": [840, 110], "size": [300, 84], "title": "Large"},
    {"component": "ui://Common/CheckBox", "name": "check", "in": "widgets", "at": [40, 210], "title": "I have read it"},
    {"component": "ui://Common/CheckBox", "in": "widgets", "at": [40, 254], "title": "Chosen", "selected": true},
    {"component": "ui://Common/RadioBox", "in": "widgets", "at": [300, 210], "title": "One of two"},
    {"component": "ui://Common/RadioBox", "in": "widgets", "at": [300, 254], "title": "The other", "selected": true},
    {"component": "ui://Common/ProgressGold", "name": "progress", "in": "widgets", "at": [560, 214], "size": [360, 22]},
    {"component": "ui://Common/ProgressGreen", "in": "widgets", "at": [560, 256], "value": 30, "max": 40},
    {"component": "ui://Common/Slider", "name": "slider", "in": "widgets", "at": [960, 214], "value": 0.4},
    {"component": "ui://Common/ComboBox", "name": "combo", "in": "widgets", "at": [960, 264], "choices": ["All heroes", "Humans", "Spirits", "Dragons"]},
    {"image": "ui://Common/field", "in": "widgets", "at": [40, 320], "size": [320, 46]},
    {"input": "", "name": "input", "in": "widgets", "at": [56, 320], "size": [288, 46], "font": 20, "prompt": "Your name", "max": 12},
    {"component": "ui://Common/Head", "name": "head1", "in": "widgets", "at": [40, 400], "icon": "ui://Common/head_mira", "title": "Lv 12", "pages": {"quality": "5"}},
    {"component": "ui://Common/Head", "in": "widgets", "at": [150, 400], "icon": "ui://Common/head_brom", "title": "Lv 3", "pages": {"quality": "2"}},
    {"component": "ui://Common/Head", "in": "widgets", "at": [260, 400], "icon": "ui://Common/head_runa", "title": "Lv 40", "pages": {"quality": "6"}},
    {"component": "ui://Common/IconButton", "in": "widgets", "at": [400, 400], "icon": "ui://Common/icon_shop", "title": "Shop", "pages": {"red": "on"}},
    {"component": "ui://Common/IconButton", "in": "widgets", "at": [500, 400], "icon": "ui://Common/icon_quest", "title": "Tasks"},
    {"component": "ui://Common/Close", "in": "widgets", "at": [620, 410]},
    {"component": "ui://Common/Back", "in": "widgets", "at": [690, 410]},
    {"loader": "ui://Common/head_kael", "name": "turned", "in": "widgets", "at": [800, 400], "pivot": [0.5, 0.5], "rotation": 20},
    {"image": "ui://Common/icon_summon", "in": "widgets", "at": [930, 410], "size": [72, 72], "fillBy": "radial", "fill": 0.7},
    {"graph": "#3fc7c4", "shape": "ellipse", "in": "widgets", "at": [1040, 410], "size": [90, 60]},
    {"graph": "#f08fa6", "corner": 14, "in": "widgets", "at": [1150, 410], "size": [90, 60]},
    {"component": "ui://Common/Dialog", "in": "widgets", "at": [40, 520], "size": [520, 180], "title": "A dialog frame"},
    {"group": "", "name": "texts", "on": {"tab": {"visible": ["text"]}}},
    {"text": "Plain text, 英雄与神兽, 영웅과 신수", "in": "texts", "at": [40, 110], "font": 28},
    {"text": "Outlined title", "in": "texts", "at": [40, 160], "font": ["FZCuHuoYi-M25", 40], "color": "#ffe08a", "outline": ["#5d2d14", 3]},
    {"rich": "A [color=#8df59a]green[/color] word, a [size=34]large[/size] one, [b]bold[/b] and [u]underlined[/u] ones, and <img src='ui://Common/icon_gold'/> 250 in the middle of a line that is long enough to break more than once.", "name": "rich", "in": "texts", "at": [40, 230], "size": [560, 10], "auto": "height", "font": 22},
    {"text": "没有空格的语言在任何地方都可以换行，但是标点符号不会出现在行首。", "in": "texts", "at": [640, 230], "size": [300, 10], "auto": "height", "font": 22},
    {"text": "Right aligned\nin two lines", "in": "texts", "at": [640, 110], "size": [300, 70], "font": 22, "align": "right"},
    {"group": "", "name": "lists", "on": {"tab": {"visible": ["lists"]}}},
    {"list": "", "name": "rows", "in": "lists", "at": [40, 110], "size": [400, 560], "item": "ui://Common/Row", "gap": [0, 6], "virtual": true},
    {"list": "", "name": "heads", "in": "lists", "at": [480, 110], "size": [420, 330], "item": "ui://Common/Head", "layout": "flow", "gap": [10, 10]},
    {"list": "", "name": "across", "in": "lists", "at": [480, 470], "size": [700, 100], "item": "ui://Common/Head", "layout": "row", "gap": [8, 0]}
  ], "transitions": {"welcome": [{"of": "gold", "alpha": [0, 1], "for": 0.3}, {"of": "gold", "scale": [[0.5, 0.5], [1, 1]], "for": 0.3, "ease": "out-back"}]}}}
})";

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
    MemoryContent content(MemoryContent::Files{{"UIRes/Gallery/package.json", gallery}}, true);
    UseGameFonts();
    ASSERT_TRUE(Package::Add("UIRes/Common"));
    ASSERT_TRUE(Package::Add("UIRes/Gallery"));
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
    EXPECT_TRUE(player.Tap("check"));
    EXPECT_TRUE(pane.Get<Button>("check")->Selected());
    pane.Get<ProgressBar>("progress")->TweenValue(80, 0.2f);
    player.Tap("slider");
    EXPECT_NEAR(pane.Get<Slider>("slider")->Value(), 0.5, 0.01);
    player.Type("input", "Mira of the lake");
    EXPECT_EQ(pane.Get<TextInput>("input")->Text(), "Mira of the ");
    player.Tap("combo");
    player.Wait(0.3f);
    player.Picture("gallery-widgets");
    EXPECT_TRUE(player.Tap("item2"));
    EXPECT_EQ(pane.Get<ComboBox>("combo")->Text(), "Spirits");

    player.Tap("tabText");
    EXPECT_EQ(pane.GetController("tab")->Page(), "text");
    player.Picture("gallery-texts");

    player.Tap("tabLists");
    Ref<List> rows = pane.Get<List>("rows");
    rows->OnDraw([](int index, Component& item) { item.SetText("Row " + std::to_string(index)); });
    rows->SetItemCount(100000);
    const char* names[] = {"mira", "toren", "sylva", "kael", "orin", "nessa", "brom", "lyra", "dain", "faye", "ivo", "runa"};
    for (const char* list : {"heads", "across"}) {
        pane.Get<List>(list)->OnDraw([&](int index, Component& item) {
            item.SetIcon(std::string("ui://Common/head_") + names[index % 12]);
            item.SetText("Lv " + std::to_string(index + 1));
            item.GetController("quality")->SetIndex(index % 6);
        });
        pane.Get<List>(list)->SetItemCount(18);
    }
    player.Wait(0.1f);
    EXPECT_LT(rows->ChildCount(), 12);
    player.Drag({200, 600}, {200, 200});
    player.Wait(2);
    EXPECT_GT(rows->Scroll()->Position().y, 300);
    rows->ScrollToView(50000);
    EXPECT_GE(rows->ItemIndexToChildIndex(50000), 0);
    player.Tap("rows");
    EXPECT_GT(rows->SelectedIndex(), 49900);
    player.Picture("gallery-lists");

    for (auto [width, height, name] : {std::tuple{2400, 1080, "gallery-wide"}, std::tuple{1024, 768, "gallery-4-3"}}) {
        screen.Resize(width, height);
        player.Wait(0.1f);
        window->MakeFullScreen();
        window->ContentPane()->SetSize(window->Width(), window->Height());
        player.Tap("tabWidgets");
        player.Picture(name);
    }
    window->Dispose();
    EXPECT_EQ(log.back(), "hidden");
    EXPECT_EQ(Stage::Root()->ChildCount(), 0);
    Package::RemoveAll();
}

}  // namespace
}  // namespace Orvane
