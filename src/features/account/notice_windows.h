#pragma once

#include <functional>
#include <string>

#include "ui/smart_res_window.h"

namespace Orvane {

/// The terms that a player accepts before the first start.
class AgreementWindow final : public EnforceWindow {
public:
    EnforceWindowPage SelfPage() const override { return EnforceWindowPage::AgreementWindow; }
    void InitData(std::function<void(bool agreed)> callback) { AgreeCallBack = std::move(callback); }

protected:
    void OnInit() override;
    void OnShown() override;

private:
    void Answer(bool agreed);
    void OnAgree() { Answer(true); }
    void OnDisagree() { Answer(false); }
    std::function<void(bool)> AgreeCallBack;
};

/// The login server's notice, with a way to read on in the browser.
class AnnouncementWindow final : public EnforceWindow {
public:
    EnforceWindowPage SelfPage() const override { return EnforceWindowPage::AnnouncementWindow; }
    void SetData(EventArgs* args) override;

protected:
    void OnInit() override;
    void OnShown() override { OpenAnim(); }

private:
    void OnView();
    std::string mUrl;
};

}  // namespace Orvane
