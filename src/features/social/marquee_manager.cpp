/*
 * Turns pushed server notices into a line that is played one at a time. A notice comes in as an
 * event, is queued by priority and arrival, and Play hands the first one to the marquee window.
 * The window's end event sets a pause, after which Update plays the next. Notices with plays left
 * sit in a second vector until their countdown brings them back to the queue.
 */
#include "social/marquee_manager.h"

#include <algorithm>
#include <tuple>

#include "data/constant_table.h"
#include "engine/network/message_dispatcher.h"
#include "platform/clock.h"
#include "protocol/account.pb.h"
#include "ui/ui_manager.h"

namespace Orvane {

MarqueeManager::MarqueeManager() {
    events.On(MessageDefine::ShowNewMarquee, this, &MarqueeManager::ShowNewMarquee, "MarqueeManager.ShowNewMarquee");
    events.On(MessageDefine::PlayMarqueeEnd, this, &MarqueeManager::PlayMarqueeEnd, "MarqueeManager.PlayMarqueeEnd");
}

void MarqueeManager::Register(MessageDispatcher& dispatcher) {
    dispatcher.ComeUnasked<GameMessage::GameMessage_GCNotificationRET>();
    dispatcher.On(
        [](const GameMessage::GameMessage_GCNotificationRET& push) {
            if (push.result() != 0) return;
            // A push marked single gets 0 and 1 in place of its own duration and repeat times.
            MarqueeData notice = push.single() == 1 ? MarqueeData(push.content(), 1, 0, 1)
                                                    : MarqueeData(push.content(), 1, push.duration(), push.repeattimes());
            EventSystem::Instance()->InvokeEvent(MessageDefine::ShowNewMarquee, std::make_shared<MarqueeArgs>(std::move(notice)));
        },
        "GameMessageDispatcher.OnNotificationRet");
}

void MarqueeManager::Queue(MarqueeData notice) {
    queue.push_back(std::move(notice));
    // Smaller priority values go first, then earlier arrivals. A returning notice keeps its index,
    // so it goes ahead of later ones of the same priority.
    std::ranges::sort(queue, {}, [](const MarqueeData& one) { return std::tuple(one.priority, one.index); });
}

void MarqueeManager::ShowNewMarquee(EventArgs* args) {
    auto* given = As<MarqueeArgs>(args);
    if (!given || given->data.content.empty() || given->data.repeatCount < 1) return;
    MarqueeData notice = given->data;
    notice.index = ++arrivals;
    Queue(std::move(notice));
    if (!playing) Play();
}

void MarqueeManager::Play() {
    playAfter = 0;
    playing = !queue.empty();
    if (!playing) return;
    MarqueeData notice = queue.front();
    queue.erase(queue.begin());
    // With a repeatCount of 3, the first play leaves 2 and the notice waits; the third leaves 0
    // and it is dropped.
    if (--notice.repeatCount > 0) waiting.push_back(notice);
    // Opened anew each time, so that it hears the event, even while it is still on its way out.
    UIManager::Instance()->Reopen(EnforceWindowPage::MarqueeWindow, nullptr);
    EventSystem::Instance()->InvokeEvent(MessageDefine::PlayMarquee, std::make_shared<MarqueeArgs>(notice));
}

void MarqueeManager::PlayMarqueeEnd() {
    // While others are queued this stays true through the pause, so that a new arrival joins the
    // queue instead of starting at once.
    playing = !queue.empty();
    if (playing) playAfter = Clock::UnscaledNow() + ConstantDataTool::GetIntVal("marquee_playInterval");
}

void MarqueeManager::Update() {
    const double now = Clock::UnscaledNow();
    if (now < nextLook) return;
    nextLook = now + 1;
    if (playAfter && playAfter < now) Play();
    for (size_t i = 0; i < waiting.size();) {
        // Counts looks, about one a second: 3 becomes 2, 1, then 0, and on that third look the
        // notice is due. Erasing moves the next one into place i, so i advances just for those
        // that stay.
        if (--waiting[i].curRepeatTimes > 0) {
            ++i;
            continue;
        }
        MarqueeData due = waiting[i];
        due.curRepeatTimes = due.repeatTimes;
        waiting.erase(waiting.begin() + static_cast<std::ptrdiff_t>(i));
        Queue(std::move(due));
    }
    // A notice that falls due does not start itself, so an idle bar is started here.
    if (!playing && !queue.empty()) Play();
}

}  // namespace Orvane
