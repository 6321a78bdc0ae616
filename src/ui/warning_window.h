#pragma once

#include <functional>
#include <string>

#include "toolkit/button.h"
#include "toolkit/text_field.h"
#include "ui/smart_res_window.h"

namespace Orvane {

enum class WarningStyle { Confirm = 0, ConfirmCancel = 1 };

/// A question to the player, or a text to confirm.
struct WarningWindowArg : EventArgs {
    using Call = std::function<void()>;

    std::string text;
    std::string warningTipText;           ///< of the check box
    std::string confirmFunc, cancelFunc;  ///< by which listeners recognise their own question
    Call confirmCall, cancelCall;
    Call notSelectCall;  ///< runs instead when the check box is clear; the question stays open
    WarningStyle style = WarningStyle::Confirm;
    bool haveTipFlag = false;  ///< with the check box "don't ask again"
    bool save = true;          ///< confirming remembers it
    bool mustAnswer = false;   ///< there is no other way on: the cross and the back key are answers too

    WarningWindowArg();
    explicit WarningWindowArg(std::string text) : WarningWindowArg() { this->text = std::move(text); }
};

class WarningWindow : public EnforceWindow {
public:
    EnforceWindowPage SelfPage() const override { return EnforceWindowPage::WarningWindow; }
    void SetData(EventArgs* args) override;
    void UnRegisterEvent() override;

    /// What the player did with a question's check box, by the question's text. Set by who keeps the player's settings.
    static std::function<void(const std::string& text, bool selected)> rememberTip;

protected:
    void OnInit() override;
    void OnShown() override { OpenAnim(); }
    virtual void OnConfirmButton();
    virtual void OnCancelButton();
    void Close();

    std::shared_ptr<WarningWindowArg> warningArg = std::make_shared<WarningWindowArg>();

private:
    void ChangeStyle();
    bool CameBefore() const;
    Ref<Object> warningText, warningTip;
    Ref<Button> selectButton;
    double askedAt = 0;
};

/// What an item costs or gives, to confirm.
struct WarningContainIconWindowArg final : WarningWindowArg {
    int id = 0;  ///< the item; below 0 the stock isn't checked
    std::string icon, num, name;
    WarningStyle prosStyle = WarningStyle::ConfirmCancel;
    bool isEough = true;  ///< the player has enough
    bool isLong = false;  ///< with the names of the goods and the material
    bool isSell = false;

    /// The amount shown, as a number: 1200 for "1,200".
    int64_t Count() const;
};

class WarningContainIconWindow final : public WarningWindow {
public:
    EnforceWindowPage SelfPage() const override { return EnforceWindowPage::PropsConfirmationWindow; }
    void SetData(EventArgs* args) override;

    /// Whether the bag holds so many; leads the player on when it doesn't. Set by who keeps the bag.
    static std::function<bool(int item, int count)> checkMaterial;

protected:
    void OnInit() override;
    void OnConfirmButton() override;
};

}  // namespace Orvane
