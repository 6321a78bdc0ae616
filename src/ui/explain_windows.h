#pragma once

#include <functional>
#include <string>
#include <vector>

#include "ui/smart_res_window.h"

namespace Orvane {

/// A short line at the screen's upper edge, where it hides nothing that somebody is about to read or tap.
class ShortMessage : public EnforceWindow {
public:
    bool IsNotice() const override { return true; }

protected:
    /// On a ground as large as the words, beside or below the messages that still show. An object "messagesBelow" in a window's layout
    /// is as high as what they leave free above them.
    void Say(const std::string& text, const char* field);
    /// Plays this transition once the words can have been read.
    void Leave(const char* transition, std::function<void()> gone);

private:
    void Place(float center, float y);

    Ref<Object> words;
    size_t length = 0;
};

/// One that the next one takes the place of.
class PopWarningWindow final : public ShortMessage {
public:
    EnforceWindowPage SelfPage() const override { return EnforceWindowPage::PopWarningWindow; }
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

/// Several of these may show at once, and none is used twice.
class PromptWindow final : public ShortMessage {
public:
    void SetData(EventArgs* args) override;

protected:
    void OnInit() override;

private:
    void FadeAway();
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
