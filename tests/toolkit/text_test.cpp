/*
 * Checks how text is broken into lines, read from markup, typed out, and edited by keys and
 * fingers. The layout tests feed a TextLayout directly and count its characters and lines; others
 * put fields on the stage and drive them through the world's player and screen. Many widths and
 * places are measured with WidthOf, since they hang on the font. The input tests add a focused
 * field to the same fixture and note each text that the player's input leaves in it.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "support/toolkit_world.h"
#include "toolkit/link_text.h"
#include "toolkit/plain_words.h"
#include "toolkit/text_input.h"

namespace Orvane {
namespace {

using testing::ElementsAre;

struct TextTest : testing::Test {
    ToolkitWorld world;
    std::vector<std::string> told;

    TextTest() { Package::Add("UIRes/Common"); }

    /// The lines that a text breaks into, and their words.
    static std::vector<size_t> Lines(const std::string& text, float width, bool markup = false) {
        // Counts the characters of each line, not its words. Blanks that hang over the end count,
        // line ends don't. Width 0 sets no limit.
        TextLayout layout;
        layout.Set(text, {}, markup, width);
        std::vector<size_t> lengths;
        for (const auto& line : layout.Lines()) lengths.push_back(line.count);
        return lengths;
    }
    // No position is set, so the object sits at the stage's origin, and a tap's place on the stage
    // is also its place in the text.
    template <class T>
    Ref<T> Show(Vec2 size = {300, 40}) {
        Ref<T> text = new T();
        text->SetSize(size.x, size.y);
        Stage::Root()->AddChild(text);
        return text;
    }
    // Measures on a single line in the default style, so that tests can aim at a letter whatever
    // the font.
    static float WidthOf(const std::string& text) {
        TextLayout layout;
        layout.Set(text, {}, false, 0);
        return layout.Size().x;
    }
};

TEST_F(TextTest, BreaksWhereItsLanguageAllows) {
    float four = WidthOf("英雄神兽"), letters = WidthOf("mmmm");
    struct Case {
        const char* name;
        std::string text;
        float width;
        std::vector<size_t> lines;
    };
    // At four letters wide, m mmmmmmmmm breaks after the blank (2), and the nine letters are cut
    // into 4, 4 and 1. The comma would be the fifth sign, so the character before it moves down
    // too: 3 and 4. The opening bracket would be the fourth and moves down itself: 3 and 3. The
    // Korean word stays whole although its first syllable would still fit.
    for (const auto& [name, text, width, lines] : std::vector<Case>{
             {"nothing", "", 100, {0}},
             {"no width, no breaks", "one two three four", 0, {18}},
             {"between words; blanks hang over", "mmmm  mmmm", letters, {6, 4}},
             {"a word longer than the line", "m mmmmmmmmm", letters, {2, 4, 4, 1}},
             {"narrower than a letter", "mmm", 1, {1, 1, 1}},
             {"between any two characters", "英雄神兽英雄", four, {4, 2}},
             {"not within Korean words", "영웅이 신수", WidthOf("영웅이 신"), {4, 2}},
             {"no comma begins a line", "英雄神兽，英雄", four, {3, 4}},
             {"no bracket ends a line", "英雄神（兽）", four, {3, 3}},
             {"line ends", "a\n\nb\n", 0, {1, 0, 1, 0}},
             {"ends of other systems", "a\r\nb", 0, {1, 1}},
         }) {
        SCOPED_TRACE(name);
        EXPECT_EQ(Lines(text, width), lines);
    }
}

/// A player's words can neither colour the chat nor show pictures in it.
TEST_F(TextTest, ShowsWordsOfOthersAsTheyStand) {
    for (std::string words : {"[size=300]big[/size]", "<img src='ui://Common/icon_gold'/>", "\1[b]\1\1", "a < b, [1]"}) {
        // plain counts the words without markup. shown must have just one more, the mark after the
        // closing tag: the player's tags are not read, while the tags around them are.
        TextLayout shown, plain;
        shown.Set("[b]" + PlainWords(words) + "[/b]!", {}, true, 0);
        plain.Set(words, {}, false, 0);
        EXPECT_EQ(shown.CharacterCount(), plain.CharacterCount() + 1) << words;
    }
}

TEST_F(TextTest, ReadsMarkup) {
    struct Case {
        const char* name;
        std::string text;
        size_t characters;
    };
    // A picture counts as one character, a missing one as none. Brackets that form no whole tag
    // stay as text: a[color=#ff gives 1 + 10 = 11. Closing tags with nothing to close vanish, and
    // so do size tags with a useless value.
    for (const auto& [name, text, characters] : std::vector<Case>{
             {"colours, sizes, weights", "[color=#ff0000]a[/color][size=30]b[/size][b][u]c[/u][/b]", 3},
             {"a picture", "a<img src='ui://Common/icon_gold'/>b", 3},
             {"a missing picture", "a<img src='ui://Common/gone'/>b", 2},
             {"brackets that are no markup", "[1/3] a<b", 9},
             {"an open end", "a[color=#ff", 11},
             {"more ends than beginnings", "a[/color][/b]b", 2},
             {"no size at all", "[size=0]a[/size][size=abc]b[/size][size=9999999]c", 3},
         }) {
        SCOPED_TRACE(name);
        TextLayout layout;
        layout.Set(text, {}, true, 0);
        EXPECT_EQ(layout.CharacterCount(), characters);
    }
    // Without markup the tags are plain signs: 3 + 1 + 4 = 8. Emoji count as one character each
    // even so, including the one whose picture is missing.
    EXPECT_EQ(Lines("[b]a[/b]", 0), std::vector<size_t>{8});
    SetEmoji(0x1f600, "ui://Common/icon_gold");
    SetEmoji(0x1f601, "ui://Common/gone");
    EXPECT_EQ(Lines("a😀😁", 0), std::vector<size_t>{3});
}

TEST_F(TextTest, WordsOfOthersStayAsTheyAre) {
    // The samples are plain ASCII, so size(), which counts bytes, equals the number of characters.
    // The backslash at the end must not spoil the closing tag behind it.
    for (const std::string words : {"[b]a[/b]", "[color=#ff0000", "<img src='ui://Common/icon_gold'/>", "a\\", "\1["}) {
        TextLayout layout;
        layout.Set("[b]" + PlainWords(words) + "[/b]", {}, true, 0);
        EXPECT_EQ(layout.CharacterCount(), words.size()) << words;
    }
    // Letters that can't be seen take no room.
    EXPECT_EQ(WidthOf("a\x02\u202e\u200b"
                      "b"),
              WidthOf("ab"));
}

/// Rare letters, each in many sizes, would fill gigabytes.
TEST_F(TextTest, LettersGiveBackTheirMemory) {
    Ref<Font> font = Font::Named("");
    // A weak reference sees the page go without keeping it alive. The 1024 letters asked for below
    // crowd it out, and the last check gets a page for the letter again.
    WeakRef<Texture> first = font->Get('a', 100).page;
    ASSERT_TRUE(first.Get());
    for (char32_t letter = 0x4e00; letter < 0x5200; ++letter) font->Get(letter, 110);
    EXPECT_FALSE(first.Get());
    EXPECT_TRUE(font->Get('a', 100).page);
}

TEST_F(TextTest, LinksOpenTheWeb) {
    std::vector<std::string> opened;
    // LinkText::open is shared, and the replacement refers to the local list, so the old one is
    // put back at the end.
    auto before = std::exchange(LinkText::open, [&](const std::string& link) { return opened.push_back(link), true; });
    Ref<LinkText> text = Show<LinkText>({600, 40});
    for (const auto& [words, address] : std::vector<std::pair<std::string, std::string>>{
             {"[url=https://orvane.example/a?b=c]mmmm[/url] and much more", "https://orvane.example/a?b=c"},
             {"<a href='http://orvane.example'>mmmm</a> and much more", "http://orvane.example"},
             {"[url=file:///etc/passwd]mmmm[/url] and much more", ""},
             {"[url]mmmm[/url]", ""},
             {PlainWords("[url=https://orvane.example]") + "mmmm", ""},
         }) {
        SCOPED_TRACE(words);
        text->SetText(words);
        // The first tap lands in the middle of the linked letters and the second behind them, so
        // one address at most may come. Without an address, with file: or with a tag made plain,
        // neither tap opens anything.
        world.player.TapAt({WidthOf("mm"), 10});
        world.player.TapAt({WidthOf("mmmm and mu"), 10});
        EXPECT_EQ(std::exchange(opened, {}), address.empty() ? std::vector<std::string>() : std::vector{address});
    }
    LinkText::open = before;
}

/// Chats, marquees and stacked pages read sizes right after they set a text.
TEST_F(TextTest, SizesAreRightAtOnce) {
    Ref<TextField> text = Show<TextField>({0, 0});
    text->SetAutoSize(AutoSize::Both);
    text->SetText("short");
    float narrow = text->Width(), line = text->Height();
    text->SetText("a much longer text");
    EXPECT_GT(text->Width(), narrow * 2);
    EXPECT_EQ(text->Height(), line);
    text->SetFontSize(40);
    EXPECT_GT(text->Height(), line * 1.9f);
    text->SetFontSize(20);

    // As wide as its words need, it stays on one line.
    float wide = text->Width();
    // Now the width is kept and only the height follows the words: at the full width one line is
    // enough, at half of it there must be at least two.
    text->SetAutoSize(AutoSize::Height);
    text->SetWidth(wide);
    EXPECT_EQ(text->Height(), line);
    text->SetWidth(wide / 2);
    EXPECT_GT(text->Height(), line * 1.9f);
    EXPECT_EQ(text->Width(), wide / 2);

    text->SetAutoSize(AutoSize::None);
    text->SetSize(10, 10);
    text->SetText("anything");
    EXPECT_EQ(text->Size(), (Vec2{10, 10}));

    // Setting the same text again must not count as a change.
    uint64_t before = Object::Changes();
    text->SetText("anything");
    EXPECT_EQ(Object::Changes(), before);
}

/// Buttons, tabs and cells have places of a fixed size, and other languages need longer words.
TEST_F(TextTest, WordsShrinkUntilTheyFit) {
    struct Case {
        const char* name;
        std::string text;
        Vec2 place;
        bool shrinks;
    };
    for (const auto& [name, words, place, shrinks] : std::vector<Case>{
             {"enough room", "Go", {100, 30}, false},
             {"one line may hang over its place", "Go", {100, 20}, false},
             {"two lines where there is room for them", "one two three", {80, 60}, false},
             {"too long for one line", "one two three", {80, 28}, true},
             {"no word is cut", "Verstaerkung", {90, 90}, true},
         }) {
        SCOPED_TRACE(name);
        Ref<TextField> text = Show<TextField>(place);
        text->SetText(words);
        TextLayout usual;
        // The same words in the same style and width, but never shrunk, so a different size means
        // that the field shrank them. At 80 wide, one two three needs two lines, which fit a
        // height of 60 but not 28.
        usual.Set(words, text->Style(), false, place.x);
        EXPECT_EQ(text->TextSize() != usual.Size(), shrinks);
        EXPECT_LE(text->TextSize().x, place.x);
        text->SetColor({1, 2, 3});
        EXPECT_EQ(text->TextSize() != usual.Size(), shrinks) << "another colour moves nothing";
        text->Dispose();
    }
}

/// A layout's slip costs its words, not the game.
TEST_F(TextTest, NoSizeIsTooLarge) {
    Ref<TextField> text = Show<TextField>();
    text->SetText("Moonlight and lanterns");
    text->SetProperty("font", 2000000000);
    EXPECT_LT(text->TextSize().y, 3000);
}

TEST_F(TextTest, TypesCharacterByCharacter) {
    Ref<TextField> text = Show<TextField>();
    auto type = [&](const std::string& words) {
        text->SetText(words);
        text->Type(0.05f, [this] { told.push_back("typed"); });
    };
    type("forty characters take two seconds to show");
    // 41 characters at 0.05 seconds each take 2.05 seconds: after 1.9 it still types, after 2.2 it
    // is done.
    world.player.Wait(1.9f);
    EXPECT_TRUE(text->IsTyping());
    EXPECT_TRUE(told.empty());
    world.player.Wait(0.3f);
    EXPECT_FALSE(text->IsTyping());
    EXPECT_THAT(std::exchange(told, {}), ElementsAre("typed"));

    type("skipped by a tap");
    text->ShowAll();
    text->ShowAll();
    EXPECT_THAT(std::exchange(told, {}), ElementsAre("typed"));

    // A new text and Dispose both end the typing without telling. Either callback would have come
    // within the second of waiting.
    type("replaced");
    text->SetText("by another");
    type("gone");
    text->Dispose();
    world.player.Wait(1);
    EXPECT_TRUE(told.empty());

    // Whoever waits for the end may drop the text.
    text = Show<TextField>();
    text->SetText("ab");
    // The callback disposes of the very field that is calling it and clears this test's Ref to it,
    // and the call has to survive that.
    text->Type(0.05f, [&] { text->Dispose(), text = nullptr; });
    world.player.Wait(0.5f);
    EXPECT_FALSE(text);
}

struct InputTest : TextTest {
    Ref<TextInput> input = Show<TextInput>();

    InputTest() {
        input->OnChanged([this] { told.push_back(input->Text()); });
        input->Focus();
    }
    // Feeds the text as the keyboard would and runs one frame, so the field has taken it by the
    // time this returns.
    void Write(const std::string& text) {
        InputEvent event;
        event.kind = InputKind::Text;
        event.text = text;
        world.screen.Feed(event);
        FrameLoop::Run(Player::frame);
    }
};

TEST_F(InputTest, WritesWhereTheCaretStands) {
    input->SetText("爱 b");
    EXPECT_TRUE(told.empty());
    Write("c");
    world.player.Press(Key::Home);
    world.player.Press(Key::Delete);
    Write("é");
    world.player.Press(Key::End);
    world.player.Press(Key::Left);
    world.player.Press(Key::Backspace);
    // c went to the end; Home and Delete took the first character whole, though it is several
    // bytes long; é went in front; End, Left and Backspace took the b before c.
    EXPECT_THAT(std::exchange(told, {}), ElementsAre("爱 bc", " bc", "é bc", "é c"));
    // Each key comes where it has nothing to do, such as Backspace at the start and Delete at the
    // end, so no change is told.
    for (Key key : {Key::Home, Key::Backspace, Key::End, Key::Delete, Key::Right, Key::Other}) world.player.Press(key);
    EXPECT_TRUE(told.empty());
}

TEST_F(InputTest, TakesNoMoreThanItMay) {
    struct Case {
        const char* name;
        std::function<void()> prepare;
        std::string written, expected;
    };
    // The cases build on each other, so their order counts. With a limit of 4 the second finds the
    // text full, and the third frees two places and so takes two letters of abc. Text set by code
    // may exceed the limit, but then nothing more is taken. A limit of 0 means none. The last case
    // keeps the 12 of the one before.
    for (const auto& [name, prepare, written, expected] : std::vector<Case>{
             {"longer than allowed", [&] { input->SetMaxLength(4); }, "英雄与神兽", "英雄与神"},
             {"nothing left", [] {}, "x", "英雄与神"},
             {"in place of a part", [&] { input->Select(1, 3); }, "abc", "英ab神"},
             {"longer by code", [&] { input->SetText("longer"), input->SelectAll(), input->Select(0, 0); }, "x", "longer"},
             {"no line ends", [&] { input->SetMaxLength(0), input->SetText(""); }, "a\nb\tc", "abc"},
             {"several lines", [&] { input->SetProperty("lines", true), input->SetText(""); }, "a\nb", "a\nb"},
             {"digits only", [&] { input->SetProperty("only", "0123456789"), input->SetText(""); }, "1 2x３", "12"},
             {"not editable", [&] { input->SetEditable(false); }, "3", "12"},
         }) {
        SCOPED_TRACE(name);
        prepare();
        Write(written);
        EXPECT_EQ(input->Text(), expected);
    }
}

TEST_F(InputTest, FingersPlaceTheCaretAndChoose) {
    input->SetText("mmmmmmmm");
    float letter = WidthOf("mmmm") / 4;
    world.player.TapAt({letter * 3, 20});
    Write("|");
    EXPECT_EQ(input->Text(), "mmm|mmmmm");
    // The pause keeps the next touch from counting as a second tap; two quick taps choose the
    // whole text, as shown further down.
    world.player.Wait(1);
    world.player.Drag({letter * 0.1f, 20}, {letter * 3, 20}, 0.3f);
    EXPECT_EQ(input->SelectedText(), "mmm");
    Write("a");
    EXPECT_EQ(input->Text(), "a|mmmmm");
    world.player.Wait(1);
    world.player.TapAt({10, 20});
    world.player.TapAt({10, 20});
    EXPECT_EQ(input->SelectedText(), input->Text());
    world.player.Press(Key::Backspace);
    EXPECT_EQ(input->Text(), "");

    // A line that is too long shows the part around the caret, and taps count from what is shown.
    input->SetText(std::string(100, 'm') + "!");
    world.player.Wait(1);
    // The 101 characters don't fit into 300, so the view stands at the end, where the caret is,
    // and a tap near the right edge lands behind the mark.
    world.player.TapAt({298, 20});
    Write("?");
    EXPECT_TRUE(input->Text().ends_with("m!?"));

    input->SetProperty("lines", true);
    input->SetHeight(200);
    input->SetText("first\nsecond\n");
    world.player.Wait(1);
    // A tap to the right of a line puts the caret at its end, and one below all lines puts it into
    // the last line, here an empty one.
    world.player.TapAt({250, 40});
    Write(".");
    EXPECT_EQ(input->Text(), "first\nsecond.\n");
    world.player.Wait(1);
    world.player.TapAt({250, 150});
    Write("third");
    EXPECT_EQ(input->Text(), "first\nsecond.\nthird");
}

TEST_F(InputTest, TellsOfTheFocus) {
    Ref<TextInput> other = Show<TextInput>();
    other->SetPosition(0, 100);
    for (auto [field, name] : {std::pair{input, "first"}, std::pair{other, "second"}}) {
        field->On(UIEvent::FocusIn).Add([this, name] { told.push_back(std::string(name) + " in"); });
        field->On(UIEvent::FocusOut).Add([this, name] { told.push_back(std::string(name) + " out"); });
    }
    // The old field tells of its loss before the new one tells of its gain. The tap beside both
    // leaves neither focused.
    world.player.Tap(other.Get());
    world.player.TapAt({800, 500});
    EXPECT_THAT(std::exchange(told, {}), ElementsAre("first out", "second in", "second out"));
    Write("lost");
    EXPECT_TRUE(told.empty());

    // Leaving may close the window that it stands in.
    input->On(UIEvent::FocusOut).Set([&] { input->Dispose(); });
    input->Focus();
    other->Focus();
    EXPECT_TRUE(input->IsDisposed());
    EXPECT_TRUE(other->Focused());
}

/// Enter taps the page's button, but only where a finger could.
TEST(InputKeys, LeadThroughAPage) {
    ToolkitWorld world(R"("Page": {"size": [1280, 720], "children": [
        {"input": "", "name": "name", "at": [0, 0], "size": [300, 40], "enter": "ok"},
        {"input": "", "name": "hidden", "at": [0, 50], "size": [300, 40], "visible": false},
        {"component": {"size": [300, 40], "children": [{"input": "", "name": "word", "size": [300, 40], "enter": "ok"}]}, "at": [0, 100]},
        {"graph": "#102030", "name": "ok", "at": [0, 150], "size": [300, 40]},
        {"graph": "#102030", "name": "cover", "at": [0, 150], "size": [300, 40], "visible": false}]})");
    Ref<Component> page = world.Open("Page");
    int taps = 0;
    page->GetChild("ok")->OnClick([&] { ++taps; });
    // cover lies in the same place as ok and comes later among the children, so it is on top once
    // it is shown.
    page->GetChild("cover")->OnClick([] {});
    world.player.Tap("name");
    std::vector<std::string> way;
    // Tab skips hidden, enters the nested component and goes from word back round to name. Enter
    // in word finds ok although it stands outside that component.
    for (int i = 0; i < 3; ++i) {
        way.push_back(Stage::Focused() ? Stage::Focused()->name : "");
        world.player.Press(Key::Enter);
        world.player.Press(Key::Tab);
    }
    EXPECT_THAT(way, ElementsAre("name", "word", "name"));
    EXPECT_EQ(taps, 3);
    page->GetChild("cover")->SetVisible(true);
    // The loop's last Tab left the focus on word. Its button is now covered, so Enter taps nothing
    // and the count stays at 3.
    world.player.Press(Key::Enter);
    EXPECT_EQ(taps, 3);
}

}  // namespace
}  // namespace Orvane
