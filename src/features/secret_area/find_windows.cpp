/*
 * Runs two windows that stand between the fights of a run. The first lays out the items just won
 * as centred cards and shows the bag with the new item's place. The second offers a blessing: a
 * tap on a hero's card sets the choice, a button sends it, and the server's reply locks the list
 * and starts a short wait. Both the end of that wait and the quit button lead to the same ready
 * request, which goes out once for each SetData.
 */
#include "secret_area/find_windows.h"

#include <algorithm>

#include "data/constant_table.h"
#include "data/localized_data_tool.h"
#include "data/secret_area/room_questions.h"
#include "data/secret_area/secret_area_requests.h"
#include "data/skill/skill_table.h"
#include "engine/game_engine.h"
#include "platform/clock.h"
#include "platform/figure.h"
#include "toolkit/graph.h"
#include "toolkit/list.h"
#include "toolkit/transition.h"
#include "ui/ui_manager.h"
#include "ui/ui_tool.h"
#include "widgets/battle_item_box.h"
#include "widgets/words.h"

namespace Orvane {
namespace {

using namespace GameMessage;

// The layout names its cards BuffCard1 to BuffCard3, so this number has to match the children
// there.
constexpr int cards = 3;

}  // namespace

// --- Things for battles

void DrawBattleItemWindow::OnInit() {
    for (const char* package : {"UIRes/HeroIcon", "UIRes/UserHeadIcon", "UIRes/MaterialIcon"}) AddPackage(package);
    Build("UIRes/SecretAreaWindow", "DrawBattleItemWindow");
    OnTap("Backbutton", &DrawBattleItemWindow::CloseSelf, "OnCloseButton");
    SetSortingOrder(1);
}

void DrawBattleItemWindow::UnRegisterEvent() {
    GameEngine::Instance()->countDowns.Remove(Get("countDown").Get());
}

// Arguments of another type leave the previous message in place, and the cards and the bag are
// then drawn from that.
void DrawBattleItemWindow::SetData(EventArgs* args) {
    if (auto* given = As<SecretAreaStartItem>(args)) found = given->msg;
    if (found.countdown() > 0) {
        GameEngine::Instance()->countDowns.Add(*Get("countDown"), found.countdown());
        Clock::SetTimeScale(1);  // the fight before may have been a fast one
    }
    // Used for the layout alone. An id without a row in the table still counts here, so its card
    // is hidden but its place stays free.
    int number = std::min(found.rewarditemlist_size(), cards);
    for (int card = 0; card < cards; ++card) {
        auto shown = Get<Component>("BuffCard" + std::to_string(card + 1));
        const auto* row =
            card < found.rewarditemlist_size() ? Tables::Get<SecretareaDataSet>().GetSecretItem(found.rewarditemlist(card)) : nullptr;
        shown->SetVisible(row != nullptr);
        if (!row) continue;
        constexpr float gap = 20;
        // Centres the row of cards. With a pane of 1000, cards of 200 and three rewards, the cards
        // start at 180, 400 and 620, which leaves 180 free on both sides. With one reward the card
        // starts at 400.
        shown->SetX((ContentPane()->Width() - (shown->Width() + gap) * static_cast<float>(number - 2 * card) + gap) / 2);
        shown->Get("icon")->SetIcon(UITool::GetItemIcon(row->secrectitemicon));
        shown->Get("name")->SetText(Describe(row->secrectitemname));
        shown->Get("des")->SetText(Describe(row->secrectitemtext));
    }
    ShowBag();
}

void DrawBattleItemWindow::ShowBag() {
    // The bag shows its full space even when it is nearly empty, and grows if the server lists
    // more items than that. Boxes past the last item are given null.
    int slots = std::max(found.curitemlist_size(), ConstantDataTool::GetIntVal("secretarea_item_bagspace"));
    Get<List>("battleItemList/battleItemList")->Fill(slots, [this](BattleItemBox& box, int slot) {
        box.Init(slot < found.curitemlist_size() ? Tables::Get<SecretareaDataSet>().GetSecretItem(found.curitemlist(slot)) : nullptr);
        // The server counts places from 1, so an index of 3 plays the transition on slot 2, and an
        // index of 0 matches no box.
        if (slot + 1 == found.rewarditemindex()) box.GetTransition("reward")->Play();
    });
}

// --- A blessing

void BlessWindow::OnInit() {
    for (const char* package : {"UIRes/HeroIcon", "UIRes/UserHeadIcon", "UIRes/SkillIcon"}) AddPackage(package);
    Build("UIRes/SecretAreaWindow", "BlessWindow");
    Get<List>("listBlessSelect")->OnClickItem(Named(&BlessWindow::SelectEvent, "SelectEvent"));
    OnTap("btnUpgrade", &BlessWindow::OnClickLvUp, "OnClickLvUp");
    OnTap("btnChange", &BlessWindow::OnClickChange, "OnClickChange");
    // Confirm and change share one handler, as both ask for the blessing without raising it; only
    // the upgrade button sends raise as true.
    OnTap("btnConfirm", &BlessWindow::OnClickChange, "OnClickLvConfirm");
    OnTap("btnQuit", &BlessWindow::OnClickReady, "OnClickReady");
    if (Ref<SceneObject> sign = UITool::CreateSpine("UiHeroLevelUp", -1)) {
        auto* figure = sign->Get<Figure>();
        figure->Play("a2", false);
        figure->Queue("b2", true);
        constexpr float signScale = 50;
        sign->SetScale({signScale, signScale, 1});
        Get<Graph>("FlowerSpine001")->SetNativeObject(std::make_shared<MaterialGoWrapper>(sign));
    }
    UITool::CreatEffect(*Get<Graph>("Effect"), "ui_jiesuanjiemian_texiao");
    SetSortingOrder(1);
    isProtectWindow = true;
}

void BlessWindow::RegisterEvent() {
    events.On(MessageDefine::OnSecretAreaSelectItem, this, &BlessWindow::SecretStartAreaSelectItemGet,
              "BlessWindow.SecretStartAreaSelectItemGet");
}

void BlessWindow::SetData(EventArgs* args) {
    if (auto* given = As<SecretAreaRoomData>(args)) room = *given;
    chosen = nullptr;
    haveClick = false;
    // A wait left from an earlier blessing would otherwise reach OnClickReady with haveClick just
    // reset, and report the player ready before he has chosen.
    waiting.StopAll();
    Pages("type")->SetPage("normal");
    Get("hint")->SetText(LocalizedDataTool::GetString("BLESS_CHOOSE"));
    Get("btnQuit")->SetEnabled(true);
    Get("listBlessSelect")->SetTouchable(true);
    // Everything above has been reset by now. Without a start room the offer and the list stay as
    // they were, and neither Give nor OnClickReady sends anything.
    if (!room.msgStartRoom) return;
    int offered = room.secretAreaStartItem ? room.secretAreaStartItem->msg.rewardbelss() : 0;
    const ISkill* skill = FindSkill(offered);
    Get("itemBless")->SetVisible(skill != nullptr);
    Get<ItemBless>("itemBless")->Init(offered);
    Get("blessDes")->SetText(skill ? Describe(skill->GetDes()) : "");
    InitSelect();
}

/// The heroes in their places; in a team of two some places are the other player's.
void BlessWindow::InitSelect() {
    // The first two units get no card. Six units give four cards, and the smaller of the two sizes
    // is erased, so a single unit gives an empty list instead of a range past the end.
    constexpr size_t firstHero = 2;
    std::vector<int64_t> units = OwnUnits(*room.msgStartRoom);
    units.erase(units.begin(), units.begin() + static_cast<ptrdiff_t>(std::min(units.size(), firstHero)));
    Get<List>("listBlessSelect")->Fill(units.size(), [&](CmptBlessSelect& card, int slot) {
        // The blessings are counted from the first hero shown: herobless(0) goes with the third
        // unit. A shorter list from the server means 0 for the rest.
        card.Init(slot < room.msgStartRoom->herobless_size() ? room.msgStartRoom->herobless(slot) : 0, units[static_cast<size_t>(slot)]);
    });
}

void BlessWindow::SelectEvent(EventContext& context) {
    chosen = dynamic_cast<CmptBlessSelect*>(context.item.Get());
    if (!chosen) return;
    // This only greys the button; OnClickLvUp checks the limit again and answers with a warning.
    Get("btnUpgrade")->SetGrayed(chosen->IsLimitLV());
    Pages("type")->SetPage(chosen->IsHave() ? "change" : "equip");
}

void BlessWindow::OnClickLvUp() {
    if (chosen && chosen->IsLimitLV()) return UIManager::Instance()->ShowPopWarningByIndex("SECRETAREA_BLESS_MAX");
    Give(true);
}

void BlessWindow::Give(bool raise) {
    if (!chosen || !room.msgStartRoom || !RoomQuestions::MayAsk<GameMessage_CRSecretAreaSelectItem>()) return;
    SendSecretAreaSelectItem(SecretRoom(*room.msgStartRoom), chosen->Hero(), raise);
}

// The card is redrawn from the reply and keeps its hero. From here the list takes no more taps,
// and the window moves on by itself after the wait.
void BlessWindow::SecretStartAreaSelectItemGet(EventArgs* args) {
    auto* reply = As<SecretAreaAreaSelectItem>(args);
    if (reply && chosen) {
        chosen->Init(reply->msg.rewardbelss(), chosen->Hero());
        chosen->ShowEffect();
    }
    Pages("type")->SetPage("normal");
    Get("hint")->SetText("");
    Get("listBlessSelect")->SetTouchable(false);
    // Stopping first keeps a single wait running, even if a second reply comes in.
    waiting.StopAll();
    waiting.Start(CloseWindow());
}

Routine BlessWindow::CloseWindow() {
    co_await Seconds(ConstantDataTool::GetFloatVal("secretarea_waiting_time_bless"));
    OnClickReady();
}

// Reached from the quit button and from the end of the wait. The exchange returns the old flag and
// sets it in one step, so the first call sends and a later one returns. Without a start room the
// flag isn't touched.
void BlessWindow::OnClickReady() {
    Get("listBlessSelect")->SetTouchable(false);
    Get("btnQuit")->SetEnabled(false);
    if (!room.msgStartRoom || std::exchange(haveClick, true)) return;
    SendReadyStartSecretArea(room.msgStartRoom->room_server_id());
}

}  // namespace Orvane
