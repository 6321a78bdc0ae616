/*
 * Plays a guide dialog line by line on top of other windows, moving on at the player's taps.
 * SetData starts the Tell routine, which waits on the tapped flag and lets DialogLine do the
 * showing. OnInit must have run before SetData, as it creates that DialogLine.
 */
#include "story/guide_windows.h"

#include "data/story/guide_args.h"
#include "data/story/story_table.h"
#include "media/ui_texture_manager.h"
#include "story/dialog_line.h"

namespace Orvane {

GuideDialogWindow::GuideDialogWindow() = default;
GuideDialogWindow::~GuideDialogWindow() = default;

void GuideDialogWindow::OnInit() {
    AddPackage("UIRes/StoryDialogWindow");
    Build("UIRes/GuideWindow", "DialogWindow");
    line = std::make_unique<DialogLine>(*ContentPane());
    OnTap("tap", &GuideDialogWindow::OnTapped, "OnTap");
}

void GuideDialogWindow::SetData(EventArgs* args) {
    // The old dialog is stopped before the stage is cleared, so it can't put up another line.
    // Arguments of another type leave the window silent.
    telling.StopAll();
    line->Close();
    if (auto* given = As<GuideDialogWindowArgs>(args)) telling.Start(Tell(*given));
}

Routine GuideDialogWindow::Tell(GuideDialogWindowArgs given) {
    bool points = !given.target.targetWin.empty();
    // With a target window the shade and the pointer are used, without one the plain mask.
    Get("mask")->SetVisible(!points);
    Get("shade")->SetVisible(points);
    PointAt(points ? FindIn(given.target) : nullptr, points ? given.target.effect : "");
    const auto* lines = Tables::Get<StoryDataSet>().GetStoryData(given.dialogId);
    for (size_t i = 0; lines && i < lines->size(); ++i) {
        const StoryData& said = *(*lines)[i];
        line->Close();
        line->Show(said);
        do {
            // Cleared before each wait, so an earlier tap doesn't count. A tap on unfinished words
            // completes them and waits again; the next one moves on.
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
    GuideOverlay::OnHide();
    telling.StopAll();
    if (line) line->Close();
    // Comes after Close, which has hidden the picture drawn from this path.
    UITextureManager::Instance().UnloadPath(UITextureManager::HeroPath);
}

}  // namespace Orvane
