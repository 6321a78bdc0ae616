#pragma once

#include <functional>

#include "toolkit/button.h"
#include "ui/smart_res_window.h"

namespace Orvane {

struct GuildIconDataTable;

/// Opens the coats of arms with the one in use; the handler gets what the player takes.
struct ChangeIconWindowArgs final : EventArgs {
    int selectIconId = 0;
    std::function<void(int icon)> SelectIconHandler;
};

/// One coat of arms in the grid.
class GuildIcon final : public Button {
public:
    void Init(const GuildIconDataTable& row, bool current);
};

class ChangeIconWindow final : public EnforceWindow {
public:
    EnforceWindowPage SelfPage() const override { return EnforceWindowPage::ChangeIconWindow; }
    void SetData(EventArgs* args) override;

protected:
    void OnInit() override;
    void OnShown() override;

private:
    void OnClickItem();
    void OnClickSaveIcon();
    void SetIconDesc();
    int chosen = 0;
    std::function<void(int icon)> save;
};

/// Founds a guild.
class CreateGuildWindow final : public EnforceWindow {
public:
    EnforceWindowPage SelfPage() const override { return EnforceWindowPage::CreateGuildWindow; }
    void SetData(EventArgs* args) override;

protected:
    void OnInit() override;
    void OnShown() override;

private:
    /// Also tells the player when it is too long.
    void CountWords(bool typed);
    void OnTextInputChanged() { CountWords(true); }
    void OnClickCreateGuild();
    void OnClickChangeIcon();
    int mSelectIconId = 1;
};

/// Gives the guild another name.
class EditGuildName final : public EnforceWindow {
public:
    EnforceWindowPage SelfPage() const override { return EnforceWindowPage::EditGuildName; }
    void SetData(EventArgs* args) override;

protected:
    void OnInit() override;
    void OnShown() override;

private:
    void OnClickConfirm();
};

}  // namespace Orvane
