#include "story/guide_windows.h"

#include <algorithm>

#include "data/localized_data_tool.h"
#include "data/story/guide_args.h"
#include "data/story/story_table.h"
#include "engine/script/class.h"
#include "media/ui_texture_manager.h"
#include "story/dialog_line.h"
#include "toolkit/graph.h"
#include "toolkit/stage.h"
#include "ui/ui_manager.h"
#include "ui/ui_tool.h"

namespace Orvane {
namespace {

constexpr float edge = 20;

/// The effect plays where the target stands in this window. One that the content lacks leaves the place as it was.
Vec2 PointAt(Component& pane, const GuideTarget& target) {
    Vec2 place = pane.RootToLocal(UIManager::Instance()->GetChildPos(target.targetWin, target.targetChild));
    auto holder = pane.Get<Graph>("effect");
    holder->SetPosition(place);
    if (!target.effect.empty()) UITool::CreatEffect(*holder, target.effect);
    return place;
}

}  // namespace

GuideDialogWindow::GuideDialogWindow() {
    isProtectWindow = true;
}
GuideDialogWindow::~GuideDialogWindow() = default;

void GuideDialogWindow::OnInit() {
    AddPackage("UIRes/StoryDialogWindow");
    Build("UIRes/GuideWindow", "DialogWindow");
    line = std::make_unique<DialogLine>(*ContentPane());
    OnTap("tap", &GuideDialogWindow::OnTapped, "OnTap");
}

void GuideDialogWindow::SetData(EventArgs* args) {
    telling.StopAll();
    line->Close();
    if (auto* given = As<GuideDialogWindowArgs>(args)) telling.Start(Tell(*given));
}

Routine GuideDialogWindow::Tell(GuideDialogWindowArgs given) {
    bool points = !given.target.targetWin.empty();
    Get("mask")->SetVisible(!points);
    Get<Graph>("effect")->SetNativeObject(nullptr);
    const auto* lines = Tables::Get<StoryDataSet>().GetStoryData(given.dialogId);
    for (size_t i = 0; lines && i < lines->size(); ++i) {
        const StoryData& said = *(*lines)[i];
        line->Close();
        line->Show(said);
        if (points && i == 0) {
            co_await NextFrame();  // the other window has laid itself out
            PointAt(*ContentPane(), given.target);
        }
        do {
            tapped = false;
            co_await Until([this] { return tapped; });
        } while (line->SkipText());
        co_await line->FadeOut(said);
    }
    // Closing the window ends this routine.
    auto end = std::move(given.end);
    CloseSelf();
    if (end) end();
}

void GuideDialogWindow::OnHide() {
    EnforceWindow::OnHide();
    telling.StopAll();
    if (line) line->Close();
    UITextureManager::Instance().UnloadPath(UITextureManager::HeroPath);
}

void GuideBubbleWindow::OnInit() {
    AddPackage("UIRes/HeroIcon");
    Build("UIRes/GuideWindow", "BubbleWindow");
    OnTap("touch", &GuideBubbleWindow::OnTouch, "OnTouch");
}

void GuideBubbleWindow::SetData(EventArgs* args) {
    auto* given = As<GuideBubbleWindowArgs>(args);
    if (!given) return;
    touched = given->touched;
    auto touch = Get<Component>("touch");
    touch->SetPosition(PointAt(*ContentPane(), given->target));
    touch->GetController("type")->SetIndex(given->tipType);
    auto words = touch->Get<Component>("words");
    words->Get("icon")->SetIcon(UITool::GetHeroIcon(given->hero));
    words->Get("des")->SetText(LocalizedDataTool::GetString(given->content));
    // They stay on the screen, also beside a place at its edge.
    float left = touch->LocalToRoot(Vec2{}).x, most = Stage::Root()->Width() - words->Width() - edge;
    float x = std::clamp(left + (touch->Width() - words->Width()) / 2, edge, std::max(edge, most)) - left;
    words->SetPosition({x, given->tipType == 0 ? -words->Height() - edge : touch->Height() + edge});
}

void GuideBubbleWindow::OnTouch() {
    auto next = std::exchange(touched, nullptr);
    CloseSelf();
    if (next) next();
}

SCRIPT_VALUE(GuideTarget, targetWin, targetChild, effect)
SCRIPT_ARGS(GuideDialogWindowArgs, dialogId, end, target)
SCRIPT_ARGS(GuideBubbleWindowArgs, target, tipType, hero, content, touched)

}  // namespace Orvane
