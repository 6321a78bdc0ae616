/*
 * Asks for a team name and lets it through only under one rule. IsMatch() is that rule:
 * ChangeName() applies it while the player types and Save() once more at the end. SetData() has to
 * come first, since both methods compare with the strings it keeps. The new name leaves as an
 * OnEditName event, so whoever opened the window does the renaming.
 */
#include "team/edit_name_window.h"

#include <algorithm>

#include "data/mask_words.h"
#include "data/team/team_args.h"
#include "platform/text.h"
#include "toolkit/text_input.h"
#include "ui/ui_manager.h"

namespace Orvane {
namespace {

constexpr size_t mostLetters = 6;

bool IsDigit(char16_t letter) {
    return letter >= '0' && letter <= '9';
}
bool IsLatin(char16_t letter) {
    return (letter >= 'a' && letter <= 'z') || (letter >= 'A' && letter <= 'Z');
}
bool IsChinese(char16_t letter) {
    return letter >= 0x4e00 && letter <= 0x9fa5;
}

}  // namespace

bool EditNameWindow::IsMatch(const std::string& name) {
    std::u16string letters = ToUtf16(name);
    if (letters.size() > mostLetters) return false;
    bool chinese = std::ranges::any_of(letters, IsChinese);
    // Any Chinese letter proves the name is not empty, so front() has something to read. An empty
    // name passes this method, which is why Save() tests for it apart.
    if (chinese && IsDigit(letters.front())) return false;
    return std::ranges::all_of(letters, [chinese](char16_t letter) {
        return IsDigit(letter) || IsLatin(letter) || (chinese ? IsChinese(letter) : letter == '_');
    });
}

void EditNameWindow::OnInit() {
    Build("UIRes/TeamManagerWindow", "ChangeNameWindow");
    OnTap("OKButton2", &EditNameWindow::Save, "Save");
    OnTap("CancelButton", &EditNameWindow::CloseSelf, "Cancel");
    Get<TextInput>("teamName")->OnChanged(Named(&EditNameWindow::ChangeName, "ChangeName"));
}

void EditNameWindow::SetData(EventArgs* args) {
    auto* given = As<EditNameArgs>(args);
    before = changeText = given ? given->text : "";
    Get<TextInput>("teamName")->SetText(before);
}

/// What breaks the rule is taken back at once; only a name that broke it from the start may be mended step by step.
void EditNameWindow::ChangeName() {
    auto input = Get<TextInput>("teamName");
    // From "abc", typing "abc!" fails while "abc" matches, so "abc" is put back. A given name of
    // nine letters fails itself, so each edit is kept until one matches.
    if (IsMatch(input->Text()) || !IsMatch(changeText)) changeText = input->Text();
    else input->SetText(changeText);
}

void EditNameWindow::Save() {
    UIManager& ui = *UIManager::Instance();
    std::string name = Get<TextInput>("teamName")->Text();
    // An unchanged name closes without an event, even one that breaks the rule.
    if (name == before) return CloseSelf();
    if (name.empty()) return ui.ShowPopWarningByIndex("COMMENT_INPUT_EMPERTY");
    if (IsMaskWord(name)) return ui.ShowPopWarningByIndex("COMMENT_SENSITIVE_CONTENT");
    if (!IsMatch(name)) return ui.ShowPopWarningByIndex("HERO_TEAM_NAME_TOOLONG");
    EventSystem::Instance()->PostEvent(MessageDefine::OnEditName, std::make_shared<EditNameArgs>(name));
    CloseSelf();
}

}  // namespace Orvane
