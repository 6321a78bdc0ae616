/*
 * Lets the player name a new role, by typing or by drawing a random name. Both ways are held to
 * IsLegalName and the mask words: RandomName redraws until a name passes, OnClickCommit warns and
 * sends nothing. A refusal by the server comes back as OnLoginCreateRole, which empties the field.
 */
#include "account/create_window.h"

#include <algorithm>

#include "data/mask_words.h"
#include "data/table_binding.h"
#include "engine/game_engine.h"
#include "platform/log.h"
#include "platform/random.h"
#include "platform/text.h"
#include "protocol/account.pb.h"
#include "ui/ui_manager.h"

namespace Orvane {

TABLE_FIELDS(RandomNameTableData, id, firstname, middlename, lastname)
TABLE_SET(RandomNameDataSet)

namespace {

constexpr int firstPortrait = 1001;

}  // namespace

void CreateWindow::OnInit() {
    Build("UIRes/LoginWindow", "CreateWindow");
    OnTap("btnRandom", &CreateWindow::DrawName, "RandomName");
    OnTap("btnOk", &CreateWindow::OnClickCommit, "OnClickCommit");
}

void CreateWindow::RegisterEvent() {
    events.On(MessageDefine::OnLoginCreateRole, this, &CreateWindow::ClearName, "CreateWindow.ClearName");
}

bool CreateWindow::IsLegalName(const std::string& name) {
    // Length and ranges are tested in UTF-16 units. A character beyond U+FFFF becomes two
    // surrogates, which lie outside the ranges below, so it is refused. "Ann7" passes, "7Ann" and
    // "A" do not.
    std::u16string letters = ToUtf16(name);
    auto digit = [](char16_t c) { return c >= '0' && c <= '9'; };
    auto allowed = [&](char16_t c) {
        return (c >= 0x0800 && c <= 0x9fa5) || (c >= 0xac00 && c <= 0xd7ff) || (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || digit(c);
    };
    // The size is tested first, so letters[0] exists.
    return letters.size() >= 2 && letters.size() <= 14 && !digit(letters[0]) && std::ranges::all_of(letters, allowed);
}

std::string CreateWindow::RandomName(const RandomNameDataSet& names) {
    if (names.RandomNameList.empty()) return {};
    auto part = [&](std::string RandomNameTableData::*which) -> const std::string& { return Random::OneOf(names.RandomNameList).*which; };
    // A table that hardly ever gives a name must not hold the game up.
    for (int attempt = 0; attempt < 200; ++attempt) {
        std::string parts[] = {part(&RandomNameTableData::firstname), part(&RandomNameTableData::middlename),
                               part(&RandomNameTableData::lastname)};
        // Each part comes from its own random row and may be empty. One gap is fine, but with two
        // the name would be a single bare part, so it is drawn again.
        if (std::ranges::count(parts, "") > 1) continue;
        std::string name = parts[0] + parts[1] + parts[2];
        if (IsLegalName(name) && !IsMaskWord(name)) return name;
    }
    return {};
}

void CreateWindow::DrawName() {
    if (std::string name = RandomName(Tables::Get<RandomNameDataSet>()); !name.empty()) Get("textEnter")->SetText(name);
}

void CreateWindow::OnClickCommit() {
    std::string name = Get("textEnter")->Text();
    UIManager& ui = *UIManager::Instance();
    // Tested ahead of IsLegalName, which would refuse an empty name too, but with another text.
    if (name.empty()) return ui.ShowPopWarningByIndex("COMMENT_INPUT_EMPERTY");
    if (!IsLegalName(name)) {
        ui.ShowPopWarningByIndex("LOGIN_NAME_ILLEGAL");
        return ClearName();
    }
    if (IsMaskWord(name)) return ui.ShowPopWarningByIndex("COMMENT_SENSITIVE_CONTENT");
    LogSystem::Debug("SendCreateSummoner:{0}", name);
    GameMessage::GameMessage_CGCreateSummoner request;
    request.set_portrait(firstPortrait);
    request.set_summonername(name);
    GameEngine::Send(request);
}

}  // namespace Orvane
