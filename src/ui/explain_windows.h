#pragma once

#include <functional>
#include <string>
#include <vector>

#include "ui/smart_res_window.h"

namespace Orvane {

/// A short line that appears, stays a moment and goes.
class PopWarningWindow final : public EnforceWindow {
public:
    EnforceWindowPage SelfPage() const override { return EnforceWindowPage::PopWarningWindow; }
    bool IsNotice() const override { return true; }
    void SetData(EventArgs* args) override;

protected:
    void OnInit() override;
    void OnShown() override;

private:
    void FadeAway();
};

struct PromptWindowArgs final : EventArgs {
    std::string text;
    explicit PromptWindowArgs(std::string text = {}) : text(std::move(text)) {}
};

/// Another short line; several may show at once, and none is used twice.
class PromptWindow final : public EnforceWindow {
public:
    bool IsNotice() const override { return true; }
    void SetData(EventArgs* args) override;

protected:
    void OnInit() override;
};

struct ExplainTipWindowArg final : EventArgs {
    std::string desId;
    explicit ExplainTipWindowArg(std::string desId = {}) : desId(std::move(desId)) {}
};

/// Explains something in a few lines; a tap closes it.
class ExplainTipWindow final : public EnforceWindow {
public:
    EnforceWindowPage SelfPage() const override { return EnforceWindowPage::ExplainTipWindow; }
    void SetData(EventArgs* args) override;

protected:
    void OnInit() override;
    void OnShown() override { OpenAnim(); }
};

/// Each entry is a text's number and a picture's name, "4200000,Equip".
struct PicExplainWindowArgs final : EventArgs {
    std::vector<std::string> contentString;
    std::function<void()> ended;  ///< the player has seen enough
    explicit PicExplainWindowArgs(std::vector<std::string> content = {}) : contentString(std::move(content)) {}
};

/// Explains something with pictures, page by page.
class PicExplainWindow final : public EnforceWindow {
public:
    EnforceWindowPage SelfPage() const override { return EnforceWindowPage::PicExplainWindow; }
    void SetData(EventArgs* args) override;
    int CurPageNum() const { return curPageNum; }
    void SetCurPageNum(int page);

protected:
    void OnInit() override;
    void OnShown() override { OpenAnim(); }
    void OnHide() override;

private:
    void DrawPicture(int index, Component& item);
    void OnTouch();
    void NextPicture() { SetCurPageNum(curPageNum + 1); }
    void PreviousPicture() { SetCurPageNum(curPageNum - 1); }

    struct Entry {
        int title = 0;
        std::string picture;
    };
    std::vector<Entry> entries;
    std::function<void()> ended;
    int curPageNum = 0;
};

}  // namespace Orvane
