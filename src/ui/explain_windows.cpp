/*
 * Fills, places and times the small windows that explain something: two kinds of toast, a text tip
 * and a picture guide. Both toasts go through Say, which sizes the ground and finds a place among
 * the sibling windows, and then through Leave, which holds the closing transition back for long
 * texts. One toast ends in CloseSelf and can be shown again, the other in Dispose. The guide turns
 * its argument lines into entries, and its page changes all go through SetCurPageNum.
 */
#include "ui/explain_windows.h"

#include <algorithm>
#include <charconv>
#include <cmath>

#include "data/localized_data_tool.h"
#include "engine/script/class.h"
#include "media/audio_manager.h"
#include "media/ui_texture_manager.h"
#include "platform/log.h"
#include "toolkit/list.h"
#include "toolkit/loader.h"
#include "toolkit/text_field.h"
#include "toolkit/transition.h"
#include "ui/warning_window.h"

namespace Orvane {

namespace {

constexpr Vec2 border{36, 14};  // around a short message's words

}  // namespace

void ShortMessage::Say(const std::string& said, const char* field) {
    constexpr float edge = 10, room = 300, line = 840, gap = 12;
    Ref<TextField> text = Get<TextField>(field);
    Ref<Object> ground = Get("toast"), area = Get("top_ToBottomOrTop");
    words = text;
    // Counted in bytes, which Leave turns into time. A length of 0 also keeps a message out of the
    // layout that others work out below.
    length = said.size();
    text->SetText(said);
    // Measured after SetText, since the ground follows the new words. Words 100 wide would need
    // 172 with the border and still get 220.
    ground->SetSize(std::max(text->TextSize().x + 2 * border.x, 220.f), text->Height() + 2 * border.y);

    std::vector<ShortMessage*> others, inLine;
    float top = area->Y() + edge;
    if (Parent())
        for (const Ref<Object>& other : Parent()->Children()) {
            auto* window = dynamic_cast<Window*>(other.Get());
            if (auto* message = dynamic_cast<ShortMessage*>(window)) {
                if (message != this && message->length) others.push_back(message);
            } else if (window && window->ContentPane()) {
                Ref<Object> kept = window->ContentPane()->Find<Object>("messagesBelow");
                // The largest height wins, so the toast starts below what each of these windows
                // wants kept free.
                if (kept && kept->Shown()) top = std::max(top, area->Y() + kept->Height());
            }
        }

    float needed = ground->Width(), below = top;
    for (ShortMessage* other : others) {
        Ref<Object> its = other->Get("toast");
        below = std::max(below, its->Y() + its->Height());
        // Only messages at exactly this top share the line; those further down just push the next
        // free place lower.
        if (its->Y() != top) continue;
        needed += its->Width() + gap;
        inLine.push_back(other);
    }
    float middle = area->X() + area->Width() / 2;
    // Too wide for one line, the message stands alone below the others, and the others stay where
    // they are. Once that place is more than 300 under top, it starts over at top and covers what
    // is there: with top at 10, a lower edge of 320 sends it back to 10.
    if (needed > line) return Place(middle, below > top + room ? top : below);
    inLine.push_back(this);
    // The whole row is centred anew, with this message last. Widths of 220 and 300 need 532, so
    // the row starts 266 left of the middle and the centres land at -156 and +116 from it.
    float x = middle - needed / 2;
    for (ShortMessage* message : inLine) {
        float width = message->Get("toast")->Width();
        message->Place(x + width / 2, top);
        x += width + gap;
    }
}

// Moves ground and words together, so that the words stay border.y below the ground's upper edge,
// as the height from Say expects. Say passes over others whose length is 0, so words is set for
// whichever message comes here.
void ShortMessage::Place(float center, float y) {
    Ref<Object> ground = Get("toast");
    ground->SetPosition(std::floor(center - ground->Width() / 2), y);
    words->SetPosition(std::floor(center - words->Width() / 2), y + border.y);
}

void ShortMessage::Leave(const char* transition, std::function<void()> gone) {
    // The layout gives time for a few words. Letters that say more, such as Chinese ones, have more bytes.
    constexpr float bytesInASecond = 18, secondsInLayout = 2;
    // Only the time beyond the layout's own is added: 90 bytes take 5 seconds, so 3 more, while 36
    // bytes or fewer add nothing.
    float more = std::max(static_cast<float>(length) / bytesInASecond - secondsInLayout, 0.f);
    ContentPane()->GetTransition(transition)->Play(1, more, std::move(gone));
}

void PopWarningWindow::OnInit() {
    Build("UIRes/WarningWindow", "WarningWindow");
    SetSortingOrder(3100);
}

void PopWarningWindow::SetData(EventArgs* args) {
    if (auto* warning = As<WarningWindowArg>(args)) Say(warning->text, "WarningText");
    if (auto* audio = AudioManager::Instance()) audio->PlayUIEffectVoic("false");
}

// Runs ShowAnim, FadeAway, HideAnim and CloseSelf one after the other. The window is used again
// for the next message, so a HideAnim still under way has to stop first, or it would go on fading
// the new words.
void PopWarningWindow::OnShown() {
    if (!ContentPane()) return;
    // Of the toast before this one.
    ContentPane()->GetTransition("HideAnim")->Stop();
    ContentPane()->GetTransition("ShowAnim")->Play(Named(&PopWarningWindow::FadeAway, "FadeAway"));
}

void PopWarningWindow::FadeAway() {
    Leave("HideAnim", Named(&PopWarningWindow::CloseSelf, "CloseSelf"));
}

void PromptWindow::OnInit() {
    Build("UIRes/PromptWindow", "PromptWindow");
    SetSortingOrder(3100);
}

void PromptWindow::SetData(EventArgs* args) {
    auto* prompt = As<PromptWindowArgs>(args);
    // Without words the window goes before Say, so its length stays 0 and it takes no place among
    // the messages.
    if (!prompt || prompt->text.empty()) return Dispose();
    Say(prompt->text, "title");
    ContentPane()->GetTransition("start")->Play(Named(&PromptWindow::FadeAway, "FadeAway"));
}

void PromptWindow::FadeAway() {
    Leave("end", Named(&PromptWindow::Dispose, "Dispose"));
}

void ExplainTipWindow::OnInit() {
    Build("UIRes/CommonTools", "ExplainTips");
    OnTap("touch", &ExplainTipWindow::CloseSelf, "CloseSelf");
}

void ExplainTipWindow::SetData(EventArgs* args) {
    if (auto* explain = As<ExplainTipWindowArg>(args)) Get("textExplain")->SetText(LocalizedDataTool::GetString(explain->desId));
}

void PicExplainWindow::OnInit() {
    Build("UIRes/GuideWindow", "PicExplainWindow");
    Ref<List> pictures = Get<List>("picList");
    // Dragging is off, so pages turn only through SetCurPageNum, which keeps the number, title and
    // state in step with the picture.
    if (pictures->Scroll()) pictures->Scroll()->SetTouchEffect(false);
    pictures->OnDraw(Named(&PicExplainWindow::DrawPicture, "DrawPicture"));
    OnTap("BtnDown", &PicExplainWindow::NextPicture, "NextPicture");
    OnTap("BtnUp", &PicExplainWindow::PreviousPicture, "PreviousPicture");
    OnTap("btnClose", &PicExplainWindow::OnTouch, "OnTouch");
}

void PicExplainWindow::DrawPicture(int index, Component& item) {
    item.Get<Loader>("icon")->SetTexture(
        UITextureManager::Instance().GetLocalizationTexture(UITextureManager::Guide, entries[static_cast<size_t>(index)].picture));
}

void PicExplainWindow::SetData(EventArgs* args) {
    auto* explain = As<PicExplainWindowArgs>(args);
    if (!explain) return;
    ended = explain->ended;
    entries.clear();
    for (const std::string& line : explain->contentString) {
        Entry entry;
        size_t comma = line.find(',');
        // Reads up to the comma, or the whole line if there is none: "4200000,Equip" gives 4200000
        // and "Equip". A line without a picture still becomes an entry, so the page count matches
        // the lines; a number that can't be read leaves the title at 0.
        std::from_chars(line.data(), line.data() + std::min(comma, line.size()), entry.title);
        if (comma == std::string::npos) {
            LogSystem::Error("no picture in the explanation {0}", line);
        } else {
            entry.picture = line.substr(comma + 1);
        }
        entries.push_back(std::move(entry));
    }
    Ref<List> pictures = Get<List>("picList");
    pictures->SetItemCount(static_cast<int>(entries.size()));
    if (pictures->Scroll()) pictures->Scroll()->SetPercX(0);  // the visit before may have ended elsewhere
    SetCurPageNum(0);
}

// Holds the page within the entries, so the buttons may step past either end: with three entries,
// 3 becomes 2 and -1 becomes 0. With no entries last is -1, the outer max still gives 0, and
// nothing is drawn.
void PicExplainWindow::SetCurPageNum(int page) {
    int last = static_cast<int>(entries.size()) - 1;
    curPageNum = std::max(std::min(page, last), 0);
    if (entries.empty()) return;
    Get<List>("picList")->ScrollToView(curPageNum, true);
    // The first page is tested before the last, so a single page counts as "first".
    Pages("state")->SetPage(curPageNum == 0 ? "first" : curPageNum == last ? "final" : "normal");
    Get("pageNum")->SetText(std::to_string(curPageNum + 1) + "/" + std::to_string(entries.size()));
    Get("title")->SetText(LocalizedDataTool::GetString(entries[static_cast<size_t>(curPageNum)].title));
}

void PicExplainWindow::OnTouch() {
    // Taken out of the member before closing, so it runs at most once for each SetData, and only
    // after CloseSelf has been called.
    auto next = std::exchange(ended, nullptr);
    CloseSelf();
    if (next) next();
}

void PicExplainWindow::OnHide() {
    EnforceWindow::OnHide();
    // DrawPicture gets its pictures by this same Guide path.
    UITextureManager::Instance().UnloadPath(UITextureManager::Guide);
}

SCRIPT_ARGS(PromptWindowArgs, text)
SCRIPT_ARGS(ExplainTipWindowArg, desId)
SCRIPT_ARGS(PicExplainWindowArgs, contentString, ended)

}  // namespace Orvane
