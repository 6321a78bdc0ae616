/*
 * Lets short comments fly from right to left over a movie, a dialog or a battle, and lets the
 * player write his own. DanmuManager fetches and keeps the lines by story and hands them to the
 * window, which makes launches sorted by time. Update advances the clock, starts what is due and
 * takes back what has outlived its time; curIndex marks the first launch not yet started. Texts
 * move between the rails and a pool for reuse.
 */
#include "widgets/danmu.h"

#include <algorithm>

#include "data/constant_table.h"
#include "data/localized_data_tool.h"
#include "data/mask_words.h"
#include "data/own_guid.h"
#include "data/server_data.h"
#include "data/server_data_manager.h"
#include "engine/game_engine.h"
#include "engine/network/message_dispatcher.h"
#include "platform/clock.h"
#include "platform/random.h"
#include "platform/text.h"
#include "protocol/social.pb.h"
#include "toolkit/button.h"
#include "toolkit/text_input.h"
#include "ui/ui_manager.h"

namespace Orvane {
namespace {

int Constant(const char* name) {
    return ConstantDataTool::GetIntVal(name);
}

}  // namespace

// --- What passes

void DanmuWindow::OnInit() {
    Build("UIRes/DanmuWindow", "DanmuWindow");
    // At least 1, because Start divides by it. There is at least one rail too, so that Start finds
    // one to fall back on.
    alive = std::max(Constant("danmu_alive"), 1);
    battleLoops = Constant("danmu_battle_loop") == 1;
    dialogLoops = Constant("danmu_dialog_loop") == 1;
    rails.resize(static_cast<size_t>(std::max(Constant("danmu_rownum"), 1)));
    Ref<TextInput> input = Get<TextInput>("danmuSendOutWindow/InputBoxComponent/n1");
    input->OnChanged(Named(&DanmuWindow::OnEdit, "OnEdit"));
    input->OnFocusIn(Named(&DanmuWindow::OnFocusIn, "OnFocusIn"));
    OnTap("danmuSendOutWindow/closeButton", &DanmuWindow::OnCloseSendWindow, "OnCloseSendWindow");
    OnTap("danmuSendOutWindow/sendButton", &DanmuWindow::OnSend, "OnSend");
    OnTap("danmuSendOutWindow/switchButton", &DanmuWindow::OnSwitch, "OnSwitch");
}

void DanmuWindow::OnShown() {
    isPlaying = true;
    InitBackwardCallEventStack();
    Get("danmuSendOutWindow")->SetVisible(false);
}

void DanmuWindow::OnHide() {
    // Comes first, while the writing part still shows: closing it sends PlayVideo, so a video that
    // it paused can go on.
    if (Writes()) OnCloseSendWindow();
    HideDanmu();
    launches.clear();
    EnforceWindow::OnHide();
}

bool DanmuWindow::Writes() const {
    return ContentPane() && Get("danmuSendOutWindow")->Visible();
}

void DanmuWindow::ShowDanmu(DanmuType type, const CommentFeed::Lines& lines, int time, int timeLength) {
    curDT = type;
    curTime = time;
    curIndex = 0;
    launches.clear();
    const std::string me = std::to_string(OwnGuid());
    // A dialog's lines carry the number of the dialog line they belong to, so just those for the
    // current one are taken. Other types take every line.
    for (const CommentLine& line : lines)
        if (type != DanmuType::Dialog || line.at == time) launches.push_back({line.at, line.text, line.author == me});
    if (type == DanmuType::Movie) {
        std::ranges::stable_sort(launches, {}, &Launch::at);
        // Skips what lies before the starting point: with launches at 1000, 4000 and 9000 and a
        // start at 4000 this gives 1.
        curIndex = static_cast<size_t>(std::ranges::lower_bound(launches, curTime, {}, &Launch::at) - launches.begin());
    } else if (type == DanmuType::Dialog) {
        allTime = timeLength ? timeLength : Constant("danmu_dialog_time");
        Spread(Constant("danmu_dialog_interval_time"));
    } else {
        allTime = Constant("danmu_battle_time");
        Spread(Constant("danmu_battle_interval_time"));
    }
}

void DanmuWindow::Spread(int slot) {
    // A random place in a slot plus a random number of slots: with allTime 10000 and a slot of
    // 3000 the second draw has 3 as its upper bound, and draws of 1200 and 2 give 7200. This
    // replaces the old value, which for a dialog is a line number and no time. A slot of 0 skips
    // the division.
    for (Launch& launch : launches) launch.at = Random::Int(0, slot) + slot * Random::Int(0, slot > 0 ? allTime / slot : 0);
    std::ranges::stable_sort(launches, {}, &Launch::at);
    curTime = 0;
}

void DanmuWindow::Update() {
    if (!isPlaying) return;
    // Battles may run faster; nobody reads faster.
    float passed = static_cast<float>(Clock::UnscaledDelta()) * 1000;
    int step = static_cast<int>(passed);
    curTime += step;
    bool begins = (curDT == DanmuType::Battle && battleLoops) || (curDT == DanmuType::Dialog && dialogLoops);
    // A new round waits until the rails are empty, since the start times of flying texts belong to
    // the old round and wouldn't fit a clock set back to 0.
    if (begins && curTime > allTime && std::ranges::all_of(rails, [](const auto& rail) { return rail.empty(); })) {
        curTime = 0;
        curIndex = 0;
    }
    for (auto& rail : rails) {
        // Within a round texts join a rail in the order of their start, so the front is the oldest
        // and the check can stop at the first one still alive.
        while (!rail.empty() && curTime - rail.front().startTime > alive) {
            rail.front().text->SetVisible(false);
            pool.push_back(rail.front().text);
            rail.pop_front();
        }
        for (DanmuText& one : rail) one.text->SetX(one.text->X() + passed * one.speed);
    }
    for (; curIndex < launches.size() && launches[curIndex].at < curTime; ++curIndex)
        Start(step + launches[curIndex].at - curTime, launches[curIndex]);
}

/// On the first rail where it stands clear of the one before and won't reach it; else where the fewest are.
void DanmuWindow::Start(int late, const Launch& launch) {
    const float width = Get("danmuShowWindow")->Width();
    Ref<TextField> text = TakeText();
    TextStyle style = text->Style();
    // Set for other players' texts too, as a pooled text keeps the style of its last use.
    style.underline = launch.own;
    text->SetStyle(style);
    text->SetText(launch.text);
    // A text crosses the window and its own length in its lifetime, so longer ones fly faster:
    // 1000 and 200 in 6000 milliseconds give -0.2. Style and words must be set before, as they
    // decide the width.
    float speed = -(text->Width() + width) / static_cast<float>(alive), x = width + speed * static_cast<float>(late);
    auto isFree = [&](const std::deque<DanmuText>& rail) {
        if (rail.empty()) return true;
        const DanmuText& last = rail.back();
        float gap = last.text->X() + last.text->Width() - x;
        // Clear now, and still clear when the one before ends. If that one flies at -0.2 with 4000
        // milliseconds left and the new one at -0.25, the new one gains 200, so it must start more
        // than 200 behind. For one that isn't faster the first test decides.
        return gap < 0 && gap < (speed - last.speed) * static_cast<float>(alive + last.startTime - curTime);
    };
    auto rail = std::ranges::find_if(rails, isFree);
    if (rail == rails.end()) rail = std::ranges::min_element(rails, {}, &std::deque<DanmuText>::size);
    text->SetPosition(x, static_cast<float>(Constant("danmu_first_distance") + (rail - rails.begin()) * Constant("danmu_distance")));
    rail->push_back({launch.at, speed, text});
}

// Pooled texts stay in the window as hidden children, so a new one is made just when none is idle.
// Words, place and underline are left to Start.
Ref<TextField> DanmuWindow::TakeText() {
    Ref<TextField> text;
    if (pool.empty()) {
        text = MakeRef<TextField>();
        text->SetAutoSize(AutoSize::Both);
        TextStyle style = text->Style();
        style.size = Constant("danmu_font_size");
        style.color = {255, 255, 255, 255};
        style.outline = 2;
        text->SetStyle(style);
        text->SetTouchable(false);
        Get<Component>("danmuShowWindow")->AddChild(text);
    } else {
        text = pool.back();
        pool.pop_back();
        text->SetVisible(true);
    }
    return text;
}

// Doesn't touch the launches, so a caller who wants nothing more to appear clears those as well.
void DanmuWindow::HideDanmu() {
    for (auto& rail : rails) {
        for (DanmuText& one : rail) {
            one.text->SetVisible(false);
            pool.push_back(one.text);
        }
        rail.clear();
    }
}

// --- What the player writes

void DanmuWindow::OpenSendWindow(int storyId, int time) {
    sendStoryId = storyId;
    sendTime = time;
    // Done just when the part was closed, so that opening it again doesn't stack a second way
    // back.
    if (!Writes()) AddBackwardCallEventStack(Delegate<>(this, &DanmuWindow::OnCloseSendWindow));
    Get("danmuSendOutWindow")->SetVisible(true);
    Get<Button>("danmuSendOutWindow/switchButton")->SetSelected(DanmuManager::Enabled());
    Get("danmuSendOutWindow/sendButton")->SetEnabled(DanmuManager::Enabled());
    Get("danmuSendOutWindow/InputBoxComponent/n1")->SetText("");
    OnEdit();
    EventSystem::Instance()->InvokeEvent(MessageDefine::PauseVideo);
}

void DanmuWindow::OnEdit() {
    Ref<Object> input = Get("danmuSendOutWindow/InputBoxComponent/n1");
    const int most = Constant("danmu_input_limit");
    std::u32string text = ToUtf32(input->Text());
    // UTF-16 units count, so an emoji can take 2: with a limit of 20, 19 plain letters and such an
    // emoji make 21, the emoji goes and the counter shows 1. The text is read anew at each call,
    // so the length follows the cuts.
    auto length = [&] { return static_cast<int>(ToUtf16(ToUtf8(text)).size()); };
    if (length() > most) {
        while (!text.empty() && length() > most) text.pop_back();  // whole letters: half an emoji is nothing
        input->SetText(ToUtf8(text));
    }
    Ref<Object> counter = Get("danmuSendOutWindow/inputRestriction");
    counter->SetText(LocalizedDataTool::GetStringWithFormat("FUNCTION_INPUT", most - length()));
    counter->SetColor(most - length() < 1 ? Color{255, 90, 80, 255} : Color{});
}

void DanmuWindow::OnFocusIn() {
    EventSystem::Instance()->InvokeEvent(MessageDefine::PauseVideo);
}

void DanmuWindow::OnCloseSendWindow() {
    // The button, the way back and OnHide all lead here; the check keeps PlayVideo from being sent
    // for a part that is already closed.
    if (!Writes()) return;
    Get("danmuSendOutWindow")->SetVisible(false);
    InitBackwardCallEventStack();
    EventSystem::Instance()->InvokeEvent(MessageDefine::PlayVideo);
}

void DanmuWindow::OnSwitch() {
    bool on = Get<Button>("danmuSendOutWindow/switchButton")->Selected();
    DanmuManager::SetEnabled(on);
    Get("danmuSendOutWindow/sendButton")->SetEnabled(on);
    if (on) return;
    launches.clear();
    curIndex = 0;
    HideDanmu();
}

void DanmuWindow::OnSend() {
    UIManager& ui = *UIManager::Instance();
    std::string text = Get("danmuSendOutWindow/InputBoxComponent/n1")->Text();
    if (text.empty()) return ui.ShowPopWarningByIndex("COMMENT_INPUT_EMPERTY");
    // Done before the word check, so what is checked is what gets sent. A refusal leaves the input
    // as it is, and the player can change it or wait.
    std::ranges::replace(text, '\n', ' ');
    if (IsMaskWord(text)) return ui.ShowPopWarningByIndex("COMMENT_SENSITIVE_CONTENT");
    if (!ServerData<DanmuManager>().Send(sendStoryId, sendTime, text)) return ui.ShowPopWarningByIndex("FUNCTION_SENDOUT_CD");
    // Update has started what lies before curTime, so inserting at curIndex keeps the launches
    // sorted. The text starts once the clock has moved on.
    launches.insert(launches.begin() + static_cast<std::ptrdiff_t>(curIndex), {curTime, text, true});
    Get("danmuSendOutWindow/InputBoxComponent/n1")->SetText("");
    OnEdit();
    EventSystem::Instance()->InvokeEvent(MessageDefine::PlayVideo);
}

// --- Where they come from

void DanmuManager::Register(MessageDispatcher& dispatcher) {
    dispatcher.On(
        [](const GameMessage::GameMessage_GCAddDanmuRET& reply) {
            if (reply.result() != 0) ServerDataManager::ShowError(reply.result());
        },
        "GameMessageDispatcher.OnAddDanmuRET");
}

bool DanmuManager::Enabled() {
    return GameEngine::Instance()->clientData.danmuEnable;
}

void DanmuManager::SetEnabled(bool enable) {
    GameEngine::Instance()->clientData.UpdateDanmuEnable(enable);
    if (enable) EventSystem::Instance()->PostEvent(MessageDefine::EnableDanmu);
}

DanmuWindow* DanmuManager::Opened() const {
    auto* ui = UIManager::Instance();
    return ui ? dynamic_cast<DanmuWindow*>(ui->FindEnforce(EnforceWindowPage::DanmuWindow)) : nullptr;
}

void DanmuManager::Show(DanmuType type, int storyId, int time, int allTime) {
    if (!Enabled()) return;
    if (!Opened()) UIManager::Instance()->OpenEnforceWindow(EnforceWindowPage::DanmuWindow);
    // Numbers the wish. A later Show or Close raises the counter, so an answer that comes too late
    // finds another number and shows nothing, though its lines are still kept.
    const int wish = ++asked;
    auto show = [=, this] {
        DanmuWindow* window = wish == asked ? Opened() : nullptr;
        if (window) window->ShowDanmu(type, stories[storyId].lines, time, allTime);
    };
    auto known = stories.find(storyId);
    // The constant counts minutes: with 5, lines fetched less than 300 seconds ago are shown
    // without asking again.
    if (known != stories.end() && Clock::RealTime() - known->second.fetchedAt < Constant("danmu_pull_cd") * 60) return show();
    CommentFeed::Fetch("danmu_url", storyId, [=, this](std::optional<CommentFeed::Lines> lines) {
        if (!GameEngine::Instance()) return;
        // The server data may have been replaced before the answer came, so the captured manager
        // is just compared here, and used only if it is still the current one.
        DanmuManager& self = ServerData<DanmuManager>();
        if (lines) self.stories[storyId] = {std::move(*lines), Clock::RealTime()};
        if (&self == this) show();
    });
}

void DanmuManager::OpenSendWindow(int storyId, int time) {
    if (!Opened()) UIManager::Instance()->OpenEnforceWindow(EnforceWindowPage::DanmuWindow);
    if (DanmuWindow* window = Opened()) window->OpenSendWindow(storyId, time);
}

void DanmuManager::Close() {
    ++asked;
    if (auto* ui = UIManager::Instance()) ui->CloseEnforceWindow(EnforceWindowPage::DanmuWindow);
}

void DanmuManager::SetPlaying(bool playing) {
    if (DanmuWindow* window = Opened()) window->SetPlaying(playing);
}

bool DanmuManager::Send(int storyId, int time, const std::string& text) {
    if (Clock::RealTime() - lastSendTime < Constant("danmu_cd")) return false;
    // Refused tries don't get here, so they don't lengthen the wait.
    lastSendTime = Clock::RealTime();
    // Joins the lines already fetched, so that showing the story again before the next fetch
    // includes it. For a story without such lines nothing is kept here.
    if (auto story = stories.find(storyId); story != stories.end()) {
        CommentLine& line = story->second.lines.emplace_back(CommentFeed::Own(storyId, text));
        line.at = time;
    }
    GameMessage::GameMessage_CGAddDanmu request;
    request.set_storyid(storyId);
    request.set_time(time);
    request.set_content(text);
    GameEngine::Send(request);
    return true;
}

}  // namespace Orvane
