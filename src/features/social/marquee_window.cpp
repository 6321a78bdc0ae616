/*
 * Slides one notice across the bar from right to left, then fades the bar out and closes it.
 * PlayMarquee starts the tween, and its completion runs End, which reports PlayMarqueeEnd. The
 * tween held in moving means that a report is still owed: End and OnHide both empty it before they
 * send the event, so closing after a normal end does not report twice.
 */
#include "social/marquee_window.h"

#include "data/constant_table.h"
#include "data/social/chat_message.h"
#include "data/social/marquee_args.h"
#include "toolkit/text_field.h"
#include "toolkit/transition.h"
#include "ui/ui_manager.h"

namespace Orvane {

void MarqueeWindow::OnInit() {
    Build("UIRes/MarqueeWindow", "MarqueeWindow");
    OnTap("MarqueeLabel/bgBar", &MarqueeWindow::OnBgBarClick, "OnBgBarClick");
}

void MarqueeWindow::OnShown() {
    events.On(MessageDefine::PlayMarquee, this, &MarqueeWindow::PlayMarquee, "MarqueeWindow.PlayMarquee");
    events.On(MessageDefine::HideMarquee, this, &MarqueeWindow::Leave, "MarqueeWindow.HideMarquee");
    // A disappear transition that runs to its end closes the window, so it is stopped before the
    // bar appears again.
    ContentPane()->GetTransition("disappear")->Stop(false);
    ContentPane()->GetTransition("appear")->Play();
}

void MarqueeWindow::OnHide() {
    EnforceWindow::OnHide();
    // Whatever has closed it, the next notice waits for the end of this one.
    if (Ref<Tween> cut = std::exchange(moving, nullptr)) {
        cut->Kill();
        EventSystem::Instance()->InvokeEvent(MessageDefine::PlayMarqueeEnd);
    }
}

void MarqueeWindow::PlayMarquee(EventArgs* args) {
    auto* notice = As<MarqueeArgs>(args);
    if (!notice) return;
    Ref<TextField> text = Get<TextField>("MarqueeLabel/line/contentLabel");
    float way = Get("MarqueeLabel/line")->Width(), speed = std::max(ConstantDataTool::GetFloatVal("marquee_speed"), 1.f);
    if (moving) moving->Kill();
    text->SetText(notice->data.content);
    text->SetX(way);
    // The text travels the bar's width plus its own, so it starts and ends just outside. A width
    // of 600 and a text of 400 at speed 100 take 10 seconds.
    moving = text->TweenMove({-text->Width(), text->Y()}, (way + text->Width()) / speed);
    moving->SetEase(Ease::Linear).RealTime().OnComplete([this] { End(); });
}

void MarqueeWindow::End() {
    moving = nullptr;
    Leave();
    EventSystem::Instance()->InvokeEvent(MessageDefine::PlayMarqueeEnd);
}

void MarqueeWindow::Leave() {
    ContentPane()->GetTransition("disappear")->Play(Named(&MarqueeWindow::CloseSelf, "CloseSelf"));
}

void MarqueeWindow::OnBgBarClick() {
    UIManager::Instance()->OpenEnforceWindow(EnforceWindowPage::ChatWindow, std::make_shared<OpenChatWindowArgs>(ChatChannel::System),
                                             true);
}

}  // namespace Orvane
