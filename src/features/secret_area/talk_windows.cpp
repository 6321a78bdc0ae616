/*
 * Runs the rooms where a figure speaks and the player picks an answer. RoomTalkWindow holds the
 * shared course: SetData stores the room and calls the derived ShowRoom, which sets text, purse,
 * figure and answers; a tap then passes through OnTapAnswer to the derived OnAnswer. Questions and
 * rests send their requests from there, while the expedition dialog either declines or hands its
 * room, with the choice written into it, to ExploreRoomWindow, where a hero is picked. The current
 * room message must be present before ShowRoom or Server() is used.
 */
#include "secret_area/talk_windows.h"

#include <algorithm>

#include "data/constant_table.h"
#include "data/hero/hero_tables.h"
#include "data/hero/server_hero_data.h"
#include "data/item/items.h"
#include "data/item/server_bag_data.h"
#include "data/localized_data_tool.h"
#include "data/secret_area/room_questions.h"
#include "data/secret_area/secret_area_requests.h"
#include "engine/game_engine.h"
#include "toolkit/graph.h"
#include "toolkit/list.h"
#include "ui/ui_manager.h"
#include "ui/ui_tool.h"
#include "widgets/carried_heads.h"
#include "widgets/resource_bar.h"
#include "widgets/tips.h"

namespace Orvane {
namespace {

using namespace GameMessage;

constexpr int shells = CommonEnum::SecretAreaCurrency;
constexpr float farAway = 39, nearing = 0.2f;  // how small a figure begins to grow, and how long that takes

int64_t Shells() {
    return ServerData<ServerBagData>().GetItemCount(shells);
}

void Prompt(const std::string& words) {
    UIManager::Instance()->ShowPromptByDesId(words);
}

const SecretareaDataSet& Islands() {
    return Tables::Get<SecretareaDataSet>();
}

}  // namespace

// --- What all have

void RoomTalkWindow::MakeRoom(const char* component) {
    for (const char* package : {"UIRes/HeroIcon", "UIRes/UserHeadIcon", "UIRes/MaterialIcon"}) AddPackage(package);
    Build("UIRes/SecretAreaWindow", component);
    // Find is used here, and the result tested, so a component without an answer list can share
    // this setup.
    if (auto list = ContentPane()->Find<List>("selectList")) list->OnClickItem(Named(&RoomTalkWindow::OnTapAnswer, "SelectEvent"));
    SetSortingOrder(1);
    isProtectWindow = true;
}

void RoomTalkWindow::SetData(EventArgs* args) {
    if (auto* given = As<SecretAreaRoomData>(args)) room = *given;
    // ShowRoom in the derived windows dereferences the room message without a check, so this test
    // guards them. Arguments of another type keep the earlier room.
    if (room.msgStartRoom) ShowRoom();
}

/// The total may come after what has earned it.
void RoomTalkWindow::RegisterEvent() {
    events.On(MessageDefine::OnAttrRefresh, this, &RoomTalkWindow::ShowMoney, "RoomTalkWindow.ShowMoney");
}

void RoomTalkWindow::ShowMoney() {
    // An attribute refresh can arrive before ShowRoom has named a purse; the empty name skips that
    // part.
    if (!purse.empty()) Get<ResourcesComponent>(purse)->Init(shells, Shells());
    auto list = ContentPane()->Find<List>("selectList");
    // List children and `answers` share their order, so one index serves both. A price of -30 with
    // 20 shells greys the answer, since 20 < 30; with 30 shells it stays open. Prices of 0 or more
    // don't grey it.
    for (size_t place = 0; list && place < answers.size(); ++place)
        if (Object* item = list->GetChildAt(static_cast<int>(place)))
            item->SetGrayed(answers[place].price < 0 && Shells() < -answers[place].price);
}

void RoomTalkWindow::Say(int words) {
    Get("dialogText")->SetText(LocalizedDataTool::GetString(words));
}

void RoomTalkWindow::ShowPurse(const char* place) {
    purse = place;
    ShowMoney();
}

void RoomTalkWindow::ShowFigure(int hero, bool grows) {
    auto holder = Get<Graph>("spine/pos");
    const HeroMainTableData* row = Tables::Get<HeroDataSet>().heroMainlist.Find(hero);
    Ref<SceneObject> figure = row ? UITool::CreateSpine(row->animID, 0) : nullptr;
    // A hero without a row, or without a spine, sets null, so the figure of the previous event
    // doesn't stay beside the new text.
    holder->SetNativeObject(figure ? std::make_shared<MaterialGoWrapper>(figure) : nullptr);
    float size = ConstantDataTool::GetFloatVal("secretarea_spine_scale");
    // A growing figure starts at scale 39 and reaches the configured size in 0.2; otherwise the
    // size is set at once.
    holder->SetScale(grows ? farAway : size, grows ? farAway : size);
    if (grows) holder->TweenScale({size, size}, nearing);
}

void RoomTalkWindow::ShowAnswers(std::vector<Answer> all) {
    // Empty answers are dropped before the list is stored, so that a child's index finds its
    // answer. `number` keeps the position in the table row: if the second option has no words, the
    // third stands at place 1 but still has number 3.
    std::erase_if(all, [](const Answer& answer) { return answer.words <= 0; });
    answers = std::move(all);
    Get<List>("selectList")->Fill(answers, [](Component& item, const Answer& answer) {
        item.SetText(LocalizedDataTool::GetString(answer.words));
    });
    // Needed again after ShowPurse: the prices belong to the new answers, and their items exist
    // only now.
    ShowMoney();
}

void RoomTalkWindow::OnTapAnswer(EventContext& context) {
    int place = Get<List>("selectList")->ChildIndex(context.item.Get());
    if (place < 0 || place >= static_cast<int>(answers.size())) return;
    // Grey answers still receive taps; they lead to the hint about missing shells and never reach
    // OnAnswer.
    if (context.item->Grayed()) return Tips::ShowMaterialNotEnough(shells);
    // A copy is passed because OnAnswer takes a reference, and a handler may close the window or
    // have `answers` replaced while it runs.
    OnAnswer(Answer(answers[static_cast<size_t>(place)]), place);
}

// --- Questions

void DialogRoomWindow::RegisterEvent() {
    // The override must call the base, or the purse and the grey state would no longer follow the
    // player's money.
    RoomTalkWindow::RegisterEvent();
    events.On(MessageDefine::OnUpdateSecretAreaEventNewEvent, this, &DialogRoomWindow::OnNextEvent,
              "DialogRoomWindow.OnSecretAreaUpdataNewEvent");
}

void DialogRoomWindow::OnNextEvent(EventArgs* args) {
    auto* next = As<IntArg>(args);
    if (!next || !room.msgStartRoom) return;
    // The new id is written into the stored room, because both ShowRoom and the next OnAnswer read
    // it from there. The window stays open and only its content changes.
    room.msgStartRoom->set_eventid(next->intValue);
    ShowRoom();
}

void DialogRoomWindow::ShowRoom() {
    const SecretareaEventTableData* row = Islands().GetSecretEventInfo(room.msgStartRoom->eventid());
    if (!row) return;
    Say(row->eventtext);
    ShowPurse("haveRes");
    ShowFigure(row->event_npc, false);
    // The third option is given no price, so it stays at 0 and can be chosen without shells.
    ShowAnswers({{1, row->option_1_text, row->option_1_type_1, row->price_1},
                 {2, row->option_2_text, row->option_2_type_1, row->price_2},
                 {3, row->option_3_text, row->option_3_type_1}});
}

void DialogRoomWindow::OnAnswer(const Answer& answer, int place) {
    if (!RoomQuestions::MayAsk<GameMessage_CRSecretEvent>()) return;
    SendSelectSecretEvent(Server(), room.msgStartRoom->eventid(), place + 1);
    // An answer that leads to another event shows no prompt; the next question appears in this
    // window instead.
    if (answer.type != SECRETAREA_EVENT_NEWEVENT) Prompt(LocalizedDataTool::GetString(answer.words));
}

// --- A rest

void RestRoomWindow::ShowRoom() {
    const SecretareaEventTableData* row = Islands().GetSecretEventInfo(room.msgStartRoom->eventid());
    if (!row) return;
    Say(row->eventtext);
    ShowPurse("haveRes");
    ShowFigure(row->event_npc, false);
    // Type and price stay 0 here: no answer turns grey, and OnAnswer tells them apart by number
    // alone.
    ShowAnswers({{1, row->option_1_text}, {2, row->option_2_text}, {3, row->option_3_text}});
}

void RestRoomWindow::OnAnswer(const Answer& answer, int) {
    enum { Heal = 1, ChangeHeroes = 2 };
    if (answer.number == Heal) {
        // Healing leaves the window open, so the player can still change the team or go on.
        if (RoomQuestions::MayAsk<GameMessage_CRSecretAreaHeal>()) SendSelectSecretRestRoom(SecretRoom(*room.msgStartRoom));
    } else if (answer.number == ChangeHeroes) {
        UIManager::Instance()->OpenEnforceWindow(EnforceWindowPage::SecretAreaRestRoomiTeamSelectionWindow,
                                                 std::make_shared<SecretAreaRoomData>(room));
        EventSystem::Instance()->PostEvent(MessageDefine::OnSecretAreaSwitchBar, std::make_shared<BoolArg>(false));
    } else {
        // The id is read before CloseSelf, so the request below doesn't depend on the window's
        // room after closing.
        int server = Server();
        CloseSelf();
        Prompt("SECRETAREA_PASSEXPEDITION");
        SendReadyStartSecretArea(server);
    }
}

// --- Help elsewhere

/// Time passes while somebody looks at the map, too.
void ExploreDialogRoomWindow::UnRegisterEvent() {
    // The countdown is held by the engine, not by this window, so the entry made in ShowRoom for
    // this component has to be taken out when the window lets go of its events.
    GameEngine::Instance()->countDowns.Remove(Get("countDown").Get());
}

void ExploreDialogRoomWindow::ShowRoom() {
    const SecretareaExpeditionTableData* row = Islands().GetSecretareaExpeditionInfo(room.msgStartRoom->expeditionid());
    if (!row) return;
    // Without the logic message the time counts as 0, and no countdown is started.
    if (int left = room.msg_StartSecretAreaLogic ? room.msg_StartSecretAreaLogic->countdown() : 0; left > 0)
        GameEngine::Instance()->countDowns.Add(*Get("countDown"), left);
    Say(row->ecpeditiontext);
    ShowPurse("haveRes");
    ShowFigure(row->ecpedition_npc, true);
    ShowAnswers({{1, row->option_1_text, row->option_1_type},
                 {2, row->option_2_text, row->option_2_type},
                 {3, row->option_3_text, row->option_3_type}});
}

void ExploreDialogRoomWindow::OnAnswer(const Answer& answer, int) {
    const SecretareaExpeditionTableData& row = *Islands().GetSecretareaExpeditionInfo(room.msgStartRoom->expeditionid());
    const SelecetParams all[] = {
        {1, row.option_1_type, row.option_1_params_1, row.option_1_params_2, row.option_1_params_3},
        {2, row.option_2_type, row.option_2_params_1, row.option_2_params_2, row.option_2_params_3},
        {3, row.option_3_type, row.option_3_params_1, row.option_3_params_2, row.option_3_params_3},
    };
    // Numbers run from 1 to 3, so answer 3 takes all[2]. The choice is stored in `room` because
    // the copy handed to ExploreRoomWindow is how that window learns the condition and the reward.
    room.selecetParams = all[answer.number - 1];
    if (answer.type == SAST_NOTHING) {
        // The callback owns its own copy of the room and doesn't capture the window, which closes
        // at the end of this method. It can therefore open the same dialog again later.
        auto asksAgain = [again = std::make_shared<SecretAreaRoomData>(room)] {
            UIManager::Instance()->OpenEnforceWindow(EnforceWindowPage::ExploreDialogRoomWindow, again);
        };
        if (!RoomQuestions::MayAsk<GameMessage_CRSecretAreaExpedition>(asksAgain)) return;
        // This answer asks for no hero, so 0 stands in place of a hero's GUID.
        SendSecretAreaExpedition(Server(), 0, row.id, answer.number);
        Prompt("SECRETAREA_PASSEXPEDITION");
    } else {
        UIManager::Instance()->OpenEnforceWindow(EnforceWindowPage::ExploreRoomWindow, std::make_shared<SecretAreaRoomData>(room));
    }
    CloseSelf();
}

// --- Who goes

void ExploreRoomWindow::OnInit() {
    MakeRoom("ExploreRoomWindow");
    OnTap("cancelButton", &ExploreRoomWindow::OnClickCancel, "OnClickCancel");
    OnTap("corfirmButton", &ExploreRoomWindow::OnClickConfirm, "OnClickConfirm");
    auto list = Get<List>("heroList");
    list->SetVirtual();
    list->OnDraw(Named(&ExploreRoomWindow::DrawHero, "SetHeroListInfo"));
    list->OnClickItem(Named(&ExploreRoomWindow::OnHero, "OnClickHeroListButton"));
    // This has to follow MakeRoom, which sets the flag to true. Unlike the other rooms, this one
    // can be left by going back, and that runs OnClickCancel, so the dialog before it opens again.
    isProtectWindow = false;
    AddBackwardCallEventStack(Delegate<>(this, &ExploreRoomWindow::OnClickCancel));
}

void ExploreRoomWindow::ShowRoom() {
    const SecretareaExpeditionTableData* row = Islands().GetSecretareaExpeditionInfo(room.msgStartRoom->expeditionid());
    if (!row) return;
    const SelecetParams& choice = room.selecetParams;
    Say(choice.selectIndex == 1 ? row->option_1_text : choice.selectIndex == 2 ? row->option_2_text : row->option_3_text);
    ShowPurse("resourcesComponent");
    Get<ResourcesComponent>("awardResourcesComponent")->Init(shells, choice.params_3);
    ShowFigure(row->ecpedition_npc, true);
    std::vector<int64_t> team = OwnUnits(*room.msgStartRoom);
    heroes = ServerData<ServerHeroData>().GetNormalHeroList();
    // The test for `heroMain` must stay first: Fits reads through that pointer, and the short
    // circuit keeps such heroes away from it. Heroes already exploring and those in the current
    // team are dropped too.
    std::erase_if(heroes, [&](const Ref<NormalHero>& hero) {
        return !hero->heroMain || hero->GetSecretAreaHeroIsExplore() || std::ranges::count(team, hero->GetGUID()) > 0 || !Fits(*hero);
    });
    // `chosen` is an index into `heroes`; after the list is rebuilt an old value could mean
    // another hero. The confirm button stays disabled until OnHero sets a new one.
    chosen = -1;
    Get<List>("heroList")->SetItemCount(static_cast<int>(heroes.size()));
    Get<List>("heroList")->ScrollToView(0);
    Pages("type")->SetPage(heroes.empty() ? "empty" : "normal");
    Get("corfirmButton")->SetEnabled(false);
}

// Values must match exactly: if level 40 is wanted, a hero of level 41 doesn't fit. `params_2`
// counts only for the two combined conditions, where `params_1` is the star. A type not listed
// here accepts everyone.
bool ExploreRoomWindow::Fits(const NormalHero& hero) const {
    const SelecetParams& wanted = room.selecetParams;
    bool star = hero.GetStar() == wanted.params_1;
    switch (wanted.type) {
        case SAST_STAR: return star;
        case SAST_LEVEL: return hero.GetLevel() == wanted.params_1;
        case SAST_QUALITY: return hero.heroMain->colorQuality == wanted.params_1;
        case SAST_GROUP: return hero.heroMain->idgroup == wanted.params_1;
        case SAST_STAR_LEVEL: return star && hero.GetLevel() == wanted.params_2;
        case SAST_STAR_QUALITY: return star && hero.heroMain->colorQuality == wanted.params_2;
        default: return true;
    }
}

void ExploreRoomWindow::DrawHero(int place, Component& item) {
    auto* head = dynamic_cast<HeroHead_Expedition*>(&item);
    if (!head || place >= static_cast<int>(heroes.size())) return;
    head->Init(heroes[static_cast<size_t>(place)], CarriedHp::SecretArea);
    // A virtual list reuses its items for other heroes, so the mark is set or cleared on each
    // draw.
    head->Get<HeroHead>("heroHead")->SetSelected2(place == chosen);
}

void ExploreRoomWindow::OnHero(EventContext& context) {
    auto list = Get<List>("heroList");
    // In a virtual list a child's index is its place among the items that currently exist, not in
    // `heroes`. If the first child shows item 10, a tap on the third child gives 2 and is
    // converted to 12.
    chosen = list->ChildIndexToItemIndex(list->ChildIndex(context.item.Get()));
    // Drawing again moves the mark, since DrawHero compares each place with `chosen`.
    list->RefreshList();
    Get("corfirmButton")->SetEnabled(true);
}

void ExploreRoomWindow::OnClickConfirm() {
    if (chosen < 0 || chosen >= static_cast<int>(heroes.size())) return;
    if (!RoomQuestions::MayAsk<GameMessage_CRSecretAreaExpedition>()) return;
    SendSecretAreaExpedition(Server(), heroes[static_cast<size_t>(chosen)]->GetGUID(), room.msgStartRoom->expeditionid(),
                             room.selecetParams.selectIndex);
}

void ExploreRoomWindow::OnClickCancel() {
    // The room goes back with the window, so the dialog can be shown again without a new message
    // from the server.
    UIManager::Instance()->OpenEnforceWindow(EnforceWindowPage::ExploreDialogRoomWindow, std::make_shared<SecretAreaRoomData>(room));
    CloseSelf();
}

}  // namespace Orvane
