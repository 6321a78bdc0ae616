#include "ui/explain_windows.h"

#include <algorithm>
#include <charconv>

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

void PopWarningWindow::OnInit() {
    Build("UIRes/WarningWindow", "WarningWindow");
    SetSortingOrder(3100);
}

void PopWarningWindow::SetData(EventArgs* args) {
    if (auto* warning = As<WarningWindowArg>(args)) {
        // At the screen's upper edge, where it hides nothing that somebody is about to read or tap. The ground grows with the
        // words.
        constexpr Vec2 border{36, 14};
        Ref<TextField> text = Get<TextField>("WarningText");
        Ref<Object> ground = Get("toast");
        text->SetText(warning->text);
        text->SetY(ground->Y() + border.y);
        float width = std::max(text->TextSize().x + 2 * border.x, 220.f);
        ground->SetSize(width, text->Height() + 2 * border.y);
        ground->SetX(text->X() + (text->Width() - width) / 2);
    }
    if (auto* audio = AudioManager::Instance()) audio->PlayUIEffectVoic("false");
}

void PopWarningWindow::OnShown() {
    if (!ContentPane()) return;
    // Of the toast before this one.
    ContentPane()->GetTransition("HideAnim")->Stop();
    ContentPane()->GetTransition("ShowAnim")->Play(Named(&PopWarningWindow::FadeAway, "FadeAway"));
}

void PopWarningWindow::FadeAway() {
    ContentPane()->GetTransition("HideAnim")->Play(Named(&PopWarningWindow::CloseSelf, "CloseSelf"));
}

void PromptWindow::OnInit() {
    Build("UIRes/PromptWindow", "PromptWindow");
}

void PromptWindow::SetData(EventArgs* args) {
    auto* prompt = As<PromptWindowArgs>(args);
    if (!prompt || prompt->text.empty()) return Dispose();
    Get("title")->SetText(prompt->text);
    ContentPane()->GetTransition("start")->Play(Named(&PromptWindow::Dispose, "Dispose"));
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

void PicExplainWindow::SetCurPageNum(int page) {
    int last = static_cast<int>(entries.size()) - 1;
    curPageNum = std::max(std::min(page, last), 0);
    if (entries.empty()) return;
    Get<List>("picList")->ScrollToView(curPageNum, true);
    Pages("state")->SetPage(curPageNum == 0 ? "first" : curPageNum == last ? "final" : "normal");
    Get("pageNum")->SetText(std::to_string(curPageNum + 1) + "/" + std::to_string(entries.size()));
    Get("title")->SetText(LocalizedDataTool::GetString(entries[static_cast<size_t>(curPageNum)].title));
}

void PicExplainWindow::OnTouch() {
    auto next = std::exchange(ended, nullptr);
    CloseSelf();
    if (next) next();
}

void PicExplainWindow::OnHide() {
    EnforceWindow::OnHide();
    UITextureManager::Instance().UnloadPath(UITextureManager::Guide);
}

SCRIPT_ARGS(PromptWindowArgs, text)
SCRIPT_ARGS(ExplainTipWindowArg, desId)
SCRIPT_ARGS(PicExplainWindowArgs, contentString, ended)

}  // namespace Orvane
