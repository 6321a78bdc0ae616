/*
 * Turns one row of lesson data into something the player sees, by way of a table of step kinds
 * indexed by the step's type. A lookup gives a row whose function reads the step's text parameters
 * and opens an overlay, leads to a page, or posts an event. The function answers true when the
 * step is over at once; false means that it waits. Overlays that wait are handed `next` in their
 * arguments and end the step by calling it. The meaning of a parameter depends on the kind, so
 * each row also names the function that picks the target out of the same step.
 */
#include "guide/guide_steps.h"

#include "data/instances/instance_args.h"
#include "data/unlock/entrance_unlock_args.h"
#include "engine/convert_tool.h"
#include "platform/log.h"
#include "publisher/sdk_util.h"
#include "ui/explain_windows.h"
#include "ui/ui_manager.h"

namespace Orvane {
namespace {

using Next = std::function<void()>;

int Number(const std::string& text) {
    return ConvertTool::ToInt(std::string_view(text));
}
UIManager& Ui() {
    return *UIManager::Instance();
}
/// Without its overlay there is nothing to wait for.
bool Show(EnforceWindowPage overlay, const EventArgsPtr& args) {
    // Null turns into true, so a step whose overlay failed to open counts as over and the lesson
    // isn't stuck on it. An opened overlay gives false, and `next` has to end the step.
    return Ui().OpenEnforceWindow(overlay, args) == nullptr;
}

GuideTarget FirstThree(const GuideContentData& step) {
    return {step.param1, step.param2, step.param3};
}
// For kinds whose first parameter is already taken, by the dialog's number or the window to go to.
GuideTarget FromTheSecond(const GuideContentData& step) {
    return {step.param2, step.param3, step.param4};
}
// The third to fifth parameters hold the tip's type, hero and content in EntranceTip, so the last
// part of the target comes from the sixth.
GuideTarget WithWords(const GuideContentData& step) {
    return {step.param1, step.param2, step.param6};
}

bool GoWindow(const GuideContentData& step, const Next&) {
    WindowPage page = PageNamed(step.param1);
    const PageWindow* current = Ui().GetCurPageWindow();
    // An unknown page is logged and passed over: the step still counts as over, so a wrong name in
    // the data doesn't stop the lesson.
    if (!Ui().IsRegistered(page)) {
        LogSystem::Error("a lesson leads to a page that there isn't: {0}", step.param1);
    } else if (!current || current->SelfPage() != page) {
        // Reached also when there is no current page. A page that is already in front is left as
        // it is.
        Ui().GoToPage(page);
    }
    return true;
}

bool GoMainCity(const GuideContentData&, const Next&) {
    const PageWindow* current = Ui().GetCurPageWindow();
    if (!current || current->SelfPage() != WindowPage::MainCityWindow) Ui().BackMainCity();
    return true;
}

bool Dialog(const GuideContentData& step, const Next& next) {
    auto args = std::make_shared<GuideDialogWindowArgs>(Number(step.param1), next);
    args->target = FromTheSecond(step);
    return Show(EnforceWindowPage::GuideDialogWindow, args);
}

bool EntranceUnlock(const GuideContentData& step, const Next& next) {
    return Show(EnforceWindowPage::EntranceUnlockWindow, std::make_shared<EntranceUnlockWindowArgs>(Number(step.param1), next));
}

/// The player does something by himself, and the screen on which he does it tells so.
bool Laborer(const GuideContentData&, const Next&) {
    // `next` isn't kept here, so nothing in this function can end the step later; the word has to
    // come from outside.
    return false;
}

bool ScrollMainCity(const GuideContentData& step, const Next&) {
    auto args = std::make_shared<GuideScrollMainCityArgs>();
    // The data holds a percentage: "75" becomes 0.75. The cast comes before the division, since
    // whole numbers would give 0 for everything below 100.
    args->per = static_cast<float>(Number(step.param1)) / 100;
    EventSystem::Instance()->PostEvent(MessageDefine::GuideScrollMainCity, args);
    return true;
}

bool EntranceTip(const GuideContentData& step, const Next& next) {
    auto args = std::make_shared<GuideBubbleWindowArgs>();
    args->target = WithWords(step);
    args->tipType = Number(step.param3);
    args->hero = step.param4;
    args->content = Number(step.param5);
    args->touched = next;
    return Show(EnforceWindowPage::GuideBubbleWindow, args);
}

/// The way out of a battle. The lesson itself is over with it.
bool EndForceGo(const GuideContentData& step, const Next&) {
    auto args = std::make_shared<ForceGuildWIndowArgs>();
    args->target = FromTheSecond(step);
    args->goWin = step.param1;
    // The answer of Show is dropped and `next` isn't handed on, so the step is over whether or not
    // the window opened. That fits its row in the table, which has a target but no overlay.
    Show(EnforceWindowPage::ForceGuildBattleFinishWIndow, args);
    return true;
}

bool ForceTouch(const GuideContentData& step, const Next& next) {
    auto args = std::make_shared<ForceGuildMainCitySysWIndowArgs>();
    args->target = FirstThree(step);
    args->touched = next;
    return Show(EnforceWindowPage::ForceGuildMainCitySysWIndow, args);
}

bool PicExplain(const GuideContentData& step, const Next& next) {
    auto args = std::make_shared<PicExplainWindowArgs>();
    // Empty parameters are skipped without leaving a gap: with only the first and third filled,
    // the window gets two entries, in that order.
    for (const std::string* picture : {&step.param1, &step.param2, &step.param3, &step.param4, &step.param5, &step.param6})
        if (!picture->empty()) args->contentString.push_back(*picture);
    args->ended = next;
    return Show(EnforceWindowPage::PicExplainWindow, args);
}

bool GoLuaWindow(const GuideContentData& step, const Next&) {
    Ui().OpenLuaWindow(step.param1);
    return true;
}

bool ScrollMainMap(const GuideContentData& step, const Next&) {
    // The parameter travels as text here, unlike the percentage of ScrollMainCity.
    EventSystem::Instance()->PostEvent(MessageDefine::GuideScrollMainMap, std::make_shared<GuideScrollMainMapArgs>(step.param1));
    return true;
}

bool SdkCompleteTutorial(const GuideContentData&, const Next&) {
    // Without a publisher's SDK nothing is reported, and the step is over all the same.
    if (SDKUtil* publisher = SDKUtil::Instance()) publisher->TutorialComplete();
    return true;
}

/// By their numbers.
const GuideStepKind kinds[] = {
    {},
    {.call = "GuideGoWindow.Do", .show = GoWindow, .leads = true},
    {.call = "GuideGoMainCity.Do", .show = GoMainCity, .leads = true},
    {.call = "GuideDialog.Do", .show = Dialog, .overlay = EnforceWindowPage::GuideDialogWindow, .target = FromTheSecond},
    {.call = "GuideEntranceUnlock.Do", .show = EntranceUnlock, .overlay = EnforceWindowPage::EntranceUnlockWindow},
    {.call = "GuideLaborer.Do", .show = Laborer},
    {.call = "GuideScrollMainCity.Do", .show = ScrollMainCity, .prepares = true},
    {.call = "GuideEntranceTip.Do", .show = EntranceTip, .overlay = EnforceWindowPage::GuideBubbleWindow, .target = WithWords},
    {.call = "GuideEndForceGo.Do", .show = EndForceGo, .target = FromTheSecond},
    {.call = "GuideForceTouch.Do", .show = ForceTouch, .overlay = EnforceWindowPage::ForceGuildMainCitySysWIndow, .target = FirstThree},
    {.call = "GuidePicExplain.Do", .show = PicExplain, .overlay = EnforceWindowPage::PicExplainWindow},
    {.call = "GuideGoLuaWindow.Do", .show = GoLuaWindow, .leads = true},
    {.call = "GuideScrollMainMap.Do", .show = ScrollMainMap, .prepares = true},
    {.call = "GuideSdkCompleteTutorial.Do", .show = SdkCompleteTutorial}};

}  // namespace

// The type's number is the index, so the rows must stay in the order of the enum, and a new kind
// needs its row at the matching place. Numbers from 0 to 13 have one. Row 0 has a null `show` and
// can be looked up but not called.
const GuideStepKind& GuideStepKind::Of(GuideContentEnum type) {
    return kinds[static_cast<size_t>(type)];
}

}  // namespace Orvane
