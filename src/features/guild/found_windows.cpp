/*
 * Lets the player found a guild, pick its coat of arms and rename it. Names and declarations are
 * checked here for forbidden words and length, and the cost is checked last, before a request goes
 * to the server. Prices and limits come from the guild table by the names of their constants. The
 * window for coats of arms knows nothing of its caller: it gets the present id and a handler, and
 * reports the choice through that handler. Founding waits for the server's answer before its
 * window closes, while renaming closes at once.
 */
#include "guild/found_windows.h"

#include <fmt/format.h>

#include "data/item/items.h"
#include "data/mask_words.h"
#include "data/server_data.h"
#include "data/social/guild_tables.h"
#include "data/social/server_guild_data.h"
#include "data/social/social_requests.h"
#include "engine/script/class.h"
#include "guild/guild_list.h"
#include "platform/text.h"
#include "protocol/social.pb.h"
#include "toolkit/text_input.h"
#include "ui/ui_manager.h"
#include "ui/ui_tool.h"
#include "widgets/material_check.h"
#include "widgets/words.h"

namespace Orvane {
namespace {

const GuildDataSet& Table() {
    return Tables::Get<GuildDataSet>();
}

// Counts UTF-16 units, not bytes: a Chinese character is 1 although it takes three bytes in UTF-8,
// and most emoji are 2 or more. All limits in this file are measured this way.
int Length(const std::string& text) {
    return static_cast<int>(ToUtf16(text).size());
}

/// By the names of their constants, which have "Num" behind them for the number.
void ShowCost(Object& icon, Object& number, const std::string& currency) {
    // "CreateCostCurrency" gives the item's id and "CreateCostCurrencyNum" the amount, so a new
    // cost needs both constants. An id without an item leaves the icon empty.
    const IItem* money = ItemSetMsgCtrl::GetItemTableData(Table().GetGuildConstInt(currency));
    icon.SetIcon(money ? UITool::GetResourceIcon(money->GetIcon()) : "");
    number.SetText(Table().GetGuildConstStr(currency + "Num"));
}

bool CanPay(const std::string& currency) {
    return CheckMaterialIsFull(Table().GetGuildConstInt(currency), Table().GetGuildConstInt(currency + "Num"), true);
}

/// False after telling the player what is wrong.
bool HasGoodLength(const std::string& name) {
    // Both limits are themselves allowed: with 2 and 6, names of 2 to 6 units pass.
    bool isShort = Length(name)<Table().GetGuildConstInt("MinNameLength"), isLong = Length(name)> Table().GetGuildConstInt("MaxNameLength");
    if (isShort || isLong) UIManager::Instance()->ShowPopWarningByIndex(isShort ? "GUILD_NAME_MIN" : "GUILD_NAME_MAX");
    return !isShort && !isLong;
}

}  // namespace

// --- Coats of arms

void GuildIcon::Init(const GuildIconDataTable& row, bool current) {
    SetIcon(UITool::GetDuanIcon(row.picID));
    GetController("save")->SetIndex(current);
}

void ChangeIconWindow::OnInit() {
    AddPackage("UIRes/UserHeadIcon");
    Build("UIRes/GuildWindow", "ChangeIcoWindow");
    Get<List>("listIco")->OnClickItem(Named(&ChangeIconWindow::OnClickItem, "OnClickItem"));
    OnTap("comptDescription/headChange", &ChangeIconWindow::OnClickSaveIcon, "OnClickSaveIcon");
    OnTap("btnClose", &ChangeIconWindow::CloseSelf, "OnClose");
}

void ChangeIconWindow::OnShown() {
    events.On(MessageDefine::OnAskLeaveGuildRET, this, &ChangeIconWindow::CloseSelf);
    OpenAnim();
}

void ChangeIconWindow::SetData(EventArgs* args) {
    auto* given = As<ChangeIconWindowArgs>(args);
    if (!given) return;
    // The choice must be set before the description and the grid are filled, because both read it.
    chosen = given->selectIconId;
    save = given->SelectIconHandler;
    SetIconDesc();
    // The mark is set while filling and stays on the coat of arms in use at opening; a later click
    // changes the description, not the mark.
    Get<List>("listIco")->FromTop().Fill(Table().GuildIconList,
                                         [this](GuildIcon& icon, const GuildIconDataTable& row) { icon.Init(row, row.id == chosen); });
}

void ChangeIconWindow::OnClickItem() {
    int index = Get<List>("listIco")->SelectedIndex();
    const auto& icons = Table().GuildIconList;
    // Also covers a list in which nothing is selected.
    if (index < 0 || index >= static_cast<int>(icons.size())) return;
    chosen = icons[static_cast<size_t>(index)].id;
    SetIconDesc();
}

void ChangeIconWindow::SetIconDesc() {
    const GuildIconDataTable* row = Table().GuildIconList.Find(chosen);
    // An id that isn't in the table leaves the former description standing.
    if (!row) return;
    Get("comptDescription/icon")->SetIcon(UITool::GetDuanIcon(row->picID));
    Get("comptDescription/texthead")->SetText(Describe(row->name));
    Get("comptDescription/textdes")->SetText(Describe(row->description));
}

void ChangeIconWindow::OnClickSaveIcon() {
    // The one place where the choice is reported. Closing with the other button leaves the
    // caller's coat of arms as it was.
    if (save) save(chosen);
    CloseSelf();
}

// --- A new guild

void CreateGuildWindow::OnInit() {
    AddPackage("UIRes/UserHeadIcon");
    Build("UIRes/GuildWindow", "CreateGuildWindow");
    Get<TextInput>("inputAnnounce")->OnChanged(Named(&CreateGuildWindow::OnTextInputChanged, "OnTextInputChanged"));
    OnTap("btnClose", &CreateGuildWindow::CloseSelf, "OnClose");
    OnTap("btnCreate", &CreateGuildWindow::OnClickCreateGuild, "OnClickCreateGuild");
    OnTap("btnChange", &CreateGuildWindow::OnClickChangeIcon, "OnClickChangeIcon");
}

void CreateGuildWindow::OnShown() {
    events.On(MessageDefine::OnAskCreateGuildRet, this, &CreateGuildWindow::CloseSelf);
    events.On(MessageDefine::OnAskJoinGuildRet, [this](EventArgs* args) {
        // Other states of the answer leave the window open, with what the player has typed.
        if (auto* answer = As<ApplyInfoArgs>(args); answer && answer->applyState == 1) CloseSelf();
    });
    OpenAnim();
}

void CreateGuildWindow::SetData(EventArgs*) {
    // The texts are cleared at each opening, but the chosen coat of arms isn't reset and lasts as
    // long as this window object.
    ShowGuildIcon(*Get("icon"), mSelectIconId);
    for (const char* input : {"inputName", "inputAnnounce"}) Get(input)->SetText("");
    // Comes after the clearing, so the counter starts from 0, and false keeps it from warning
    // before the player has typed.
    CountWords(false);
    ShowCost(*Get("btnCreate/icon"), *Get("btnCreate/goldNum"), "CreateCostCurrency");
}

void CreateGuildWindow::CountWords(bool typed) {
    int length = Length(Get("inputAnnounce")->Text()), most = Table().GetGuildConstInt("MaxGuildAnnouncement");
    Get("textnum")->SetText(fmt::format("{}/{}", length, most));
    // The text isn't cut. The warning returns with each change while it is too long, and
    // OnClickCreateGuild refuses to send it.
    if (typed && length > most) UIManager::Instance()->ShowPopWarningByIndex("GUILD_DECLARATION_MAX");
}

void CreateGuildWindow::OnClickCreateGuild() {
    UIManager& ui = *UIManager::Instance();
    std::string name = Get("inputName")->Text(), declaration = Get("inputAnnounce")->Text();
    if (Length(declaration) > Table().GetGuildConstInt("MaxGuildAnnouncement")) return ui.ShowPopWarningByIndex("GUILD_DECLARATION_MAX");
    if (IsMaskWord(name) || IsMaskWord(declaration)) return ui.ShowPopWarningByIndex("COMMENT_SENSITIVE_CONTENT");
    if (!HasGoodLength(name)) return;
    // A wrong text keeps the window open to be corrected; a lack of money closes it.
    if (!CanPay("CreateCostCurrency")) return CloseSelf();
    // The window stays until OnAskCreateGuildRet arrives, which closes it through the subscription
    // in OnShown.
    SendMsgAskCreateGuild(name, declaration, mSelectIconId);
}

void CreateGuildWindow::OnClickChangeIcon() {
    auto args = std::make_shared<ChangeIconWindowArgs>();
    args->selectIconId = mSelectIconId;
    // The handler holds a Ref because it may be called after this window has closed. The id is
    // stored in any case; the icon is touched only while the window still has its parts.
    args->SelectIconHandler = [self = Ref(this)](int icon) {
        self->mSelectIconId = icon;
        if (!self->IsDisposed()) ShowGuildIcon(*self->Get("icon"), icon);
    };
    UIManager::Instance()->OpenEnforceWindow(EnforceWindowPage::ChangeIconWindow, args);
}

// --- Another name

void EditGuildName::OnInit() {
    Build("UIRes/GuildWindow", "EditGuildName");
    OnTap("btnConfirm", &EditGuildName::OnClickConfirm, "OnClickConfirm");
    OnTap("btnCancel", &EditGuildName::CloseSelf, "OnClose");
}

void EditGuildName::OnShown() {
    Get("inputName")->SetText("");
    events.On(MessageDefine::OnAskLeaveGuildRET, this, &EditGuildName::CloseSelf);
    OpenAnim();
}

void EditGuildName::SetData(EventArgs*) {
    ShowCost(*Get("icon"), *Get("num"), "ChangeCostCurrency");
}

void EditGuildName::OnClickConfirm() {
    UIManager& ui = *UIManager::Instance();
    const GuildPtr& guild = ServerData<ServerGuildData>().myGuildInfo;
    std::string name = Get("inputName")->Text();
    if (IsMaskWord(name)) return ui.ShowPopWarningByIndex("COMMENT_SENSITIVE_CONTENT");
    // Stands before the check of the cost, so an unchanged name never gets as far as a payment.
    // Without a guild there is nothing to compare with.
    if (guild && guild->name() == name) return ui.ShowPopWarningByIndex("GUILD_RENAME_NOCHANGE");
    if (!HasGoodLength(name)) return;
    if (CanPay("ChangeCostCurrency")) {
        GameMessage::guildInfo change;
        change.set_name(name);
        // Only the name is filled in, and the type tells which part of the guild's data is meant.
        ServerGuildData::SendWords(change, ESetGuildInfoType::GuildName);
    }
    // Reached both after sending and when the player can't pay; the refusals above return earlier
    // and leave the window open.
    CloseSelf();
}

SCRIPT_ARGS(ChangeIconWindowArgs, selectIconId, SelectIconHandler)

}  // namespace Orvane
