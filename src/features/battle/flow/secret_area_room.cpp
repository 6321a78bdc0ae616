/*
 * Leads the player through one room, from the server's start message to the choice of the next
 * road or the end of the run. RegistEvent connects the server's answers to the handlers;
 * OnStartLogic must come first, as it stores the logic message, starts the count-down and opens
 * what suits the kind of room. A won ordinary fight leads on to rewards and the map, while a
 * defeat or a boss's result sets isOver and ends everything. Windows get their state from Data(),
 * which shares the start and logic messages and copies the flags, so flags have to be set before
 * it is called.
 */
#include "battle/flow/secret_area_room.h"

#include "battle/field/avatar_bar.h"
#include "battle/field/battle_field.h"
#include "battle/flow/battle_result.h"
#include "battle/flow/battle_side.h"
#include "battle/flow/mod_battle.h"
#include "battle/flow/replay.h"
#include "data/constant_table.h"
#include "data/equip/server_equip_data.h"
#include "data/item/items.h"
#include "data/item/server_bag_data.h"
#include "data/secret_area/room_questions.h"
#include "data/secret_area/secret_area_requests.h"
#include "data/team/server_team_data.h"
#include "platform/log.h"
#include "protocol/battle.pb.h"
#include "ui/ui_manager.h"
#include "widgets/count_down_component.h"

namespace Orvane {

using namespace GameMessage;

namespace {

// Points into the arguments and gives null if they are of another type. Whatever is needed after
// the handler returns must be copied, as OnStartLogic does.
template <class Message>
const Message* MessageOf(EventArgs* args) {
    auto* reply = As<ReplyArgs<Message>>(args);
    return reply ? &reply->msg : nullptr;
}

void Open(EnforceWindowPage page, const EventArgsPtr& args, bool isSingle = false) {
    UIManager::Instance()->OpenEnforceWindow(page, args, isSingle);
}

}  // namespace

// The start message is copied into shared ownership, since windows hold on to it through Data().
// The table row may be null for an unknown room id; OnStartLogic and ShowFightResult check for it.
SecretAreaRoom::SecretAreaRoom(ModBattle& battle, const Start& start)
    : battle(battle), start(std::make_shared<Start>(start)), row(Tables::Get<SecretareaDataSet>().GetSecretMapInfo(start.secretroomid())) {
    // After a lost line the answer may come while the room still loads, and before anybody has asked in it.
    events.On(MessageDefine::OnUpdateSecretAreaEventNewEvent,
              [this](EventArgs* args) {
                  if (auto* next = As<IntArg>(args)) this->start->set_eventid(next->intValue);
              },
              {"ModBattle_SecretArea.OnNextEvent", this});
}

/// What runs and what waits for a tap belongs to this room.
SecretAreaRoom::~SecretAreaRoom() {
    // Pending questions and the gifts routine hold this, as does the figure's tap handler. They
    // have to be dropped before the members go, or they would call into a destroyed room.
    RoomQuestions::Forget();
    gifts.Stop();
    if (Ref<Avatar> talker = figure.Get(); talker && talker->avatarBarContr) talker->avatarBarContr->Talk(nullptr);
    // Zero or less means that OnStartLogic has not added a count-down, so there is none to remove.
    if (countDown > 0) GameEngine::Instance()->countDowns.Remove(countDown);
}

// The length of the turn's order is 0 until the battle has started, so a battle room that is only
// waiting counts as showing no fight.
bool SecretAreaRoom::ShowsFight() const {
    return IsBattleRoom() && battle.replay->GetMaxTimeLine();
}

// True when the fight here is over, its result never came and the next start message names a
// different origin room. A repeated start of the same room doesn't count.
bool SecretAreaRoom::MissesResult(const Start& next) const {
    return battle.IsRoomEnd() && !isJudged && next.originsecretroomid() != start->originsecretroomid();
}

// Gives an empty list if the player isn't among the battle's players.
std::vector<int> SecretAreaRoom::Items() const {
    for (const auto& player : start->battleinit().players())
        if (player.playerguid() == SelfGuid()) return {player.itemlist().begin(), player.itemlist().end()};
    return {};
}

// Each call makes a new object, but start and logic stay shared: a later event id or count-down
// shows in data handed out earlier, a later flag doesn't. Before OnStartLogic the logic is null.
std::shared_ptr<SecretAreaRoomData> SecretAreaRoom::Data() const {
    auto data = std::make_shared<SecretAreaRoomData>();
    data->secretData = row;
    data->msgStartRoom = start;
    data->msg_StartSecretAreaLogic = logic;
    data->curOriginSecretRoomid = start->originsecretroomid();
    data->isSelectMap = selectsRoad;
    // Rooms without a fight offer the exit from the beginning, battle rooms only once the fight is
    // behind the player.
    data->showBarExit = !IsBattleRoom() || fought;
    return data;
}

void SecretAreaRoom::RegistEvent() {
    using Event = MessageDefine;
    events.On(Event::OnStartSecretRoomLogic, this, &SecretAreaRoom::OnStartLogic, "ModBattle_SecretArea.OnStartLogic");
    events.On(Event::OnStartSelectRoad, this, &SecretAreaRoom::OnStartSelectRoad, "ModBattle_SecretArea.OnStartSelectRoad");
    events.On(Event::OnSelectRoadRET, [this](EventArgs*) { leadsOn = true; }, {"ModBattle_SecretArea.OnSelectRoad", this});
    events.On(Event::OnSecretAreaReadyRET,
              [this](EventArgs* args) {
                  auto* push = MessageOf<GameMessage_RCSecretAreaLogicReadyRET>(args);
                  if (!push) return;
                  fought = true;  // nobody is ready before that
                  // An empty list counts as everybody being ready, as all_of is true for no
                  // elements.
                  allReady = std::ranges::all_of(push->playerready(), std::identity());
              },
              {"ModBattle_SecretArea.OnReady", this});
    events.On(Event::OnLoadingBattleFinish, this, &SecretAreaRoom::ShowQuickMap, "ModBattle_SecretArea.ShowQuickMap");
    events.On(Event::OnSecretAreaBattleEndRET, this, &SecretAreaRoom::ShowFightResult, "ModBattle_SecretArea.ShowFightResult");
    events.On(Event::OnUpdateSecretAreaChangeHero, this, &SecretAreaRoom::ShowChangeHeroes, "ModBattle_SecretArea.ShowChangeHeroes");
    events.On(Event::OnUpdateSecretAreaAllRecoverHero, this, &SecretAreaRoom::ShowAllHeroesRecover,
              "ModBattle_SecretArea.ShowAllHeroesRecover");
    events.On(Event::OnSecretAreaOpenBox, this, &SecretAreaRoom::ShowOpenBox, "ModBattle_SecretArea.ShowOpenBox");
    events.On(Event::OnSecretAreaComfirmBox, this, &SecretAreaRoom::ComfirmBox, "ModBattle_SecretArea.ComfirmBox");
    events.On(Event::OnSecretAreaStartItem,
              [this](EventArgs* args) {
                  auto* given = As<SecretAreaStartItem>(args);
                  startItems = given ? std::make_shared<SecretAreaStartItem>(given->msg) : nullptr;
                  // The routine of an earlier message is stopped first, or both would open the
                  // draw and blessing windows.
                  gifts.Stop();
                  gifts = this->battle.routines.Start(WaitShowSelectItem());
                  LeavesFight();
              },
              {"ModBattle_SecretArea.SecretAreaStartItemGet", this});
    // Only scripts ask for it.
    events.On(Event::OnStartSecretAreaStartItem,
              [this](EventArgs*) {
                  if (startItems) Open(EnforceWindowPage::DrawBattleItemWindow, startItems, true);
              },
              {"ModBattle_SecretArea.SecretStartAreaStartItemGet", this});
    events.On(Event::OnUpdateSecretAreaEventShowRward,
              [](EventArgs* args) {
                  if (auto* amount = As<IntArg>(args); amount && amount->intValue != 0)
                      ShowReward(CommonEnum::SecretAreaCurrency, amount->intValue);
              },
              {"ModBattle_SecretArea.SecretStartAreaEventShowRward", this});
}

void SecretAreaRoom::OnStartLogic(EventArgs* args) {
    if (logic) return;  // said again, it would close what the player is asked
    EventSystem::Instance()->PostEvent(MessageDefine::TransmitModEnd);
    battle.side->StartHeartBeat();
    auto* message = MessageOf<GameMessage_RCStartSecretAreaLogicRET>(args);
    if (!row || !message) return LogSystem::Error("there is no room {0}", start->secretroomid());
    // Stored as an own copy, which also marks the room as started for the check at the top.
    logic = std::make_shared<GameMessage_RCStartSecretAreaLogicRET>(*message);
    // The room's type serves as the key of the count-down; the destructor removes it by the same
    // number.
    countDown = row->roomtype;
    // Each tick writes the seconds into the shared logic message, so a window opened later starts
    // from the current value. The callback holds that message and not this, so it doesn't need the
    // room.
    GameEngine::Instance()->countDowns.Add(countDown, logic->countdown(), true, nullptr,
                                           [left = logic](int64_t seconds) { left->set_countdown(static_cast<int>(seconds)); });
    UIManager::Instance()->CloseAllEnforceWindow();
    auto data = Data();
    // Nobody waits for the room's time where there is nothing to do.
    if (!OpenByKind(data)) SendReadyStartSecretArea(start->room_server_id());
    Open(EnforceWindowPage::TeamMemberWindow, data);
    if (row->roomtype != SECRETAREA_TYPE_STARTROOM) {
        Open(EnforceWindowPage::BarWindow, data);
        if (logic->countdown() > 0)
            EventSystem::Instance()->InvokeEvent(MessageDefine::UpdateCountDown, std::make_shared<CountDownArgs>(logic->countdown()));
    }
    battle.field->CheckAvatarsDead();
}

// True means that the player has something to do here. False makes OnStartLogic report ready at
// once, which covers missing table rows, a figure that can't be placed and kinds of room not
// listed.
bool SecretAreaRoom::OpenByKind(const std::shared_ptr<SecretAreaRoomData>& data) {
    const auto& tables = Tables::Get<SecretareaDataSet>();
    // Checks the table row before anything is placed, so the 0 passed as hero for a missing row is
    // never used.
    auto place = [this](const auto* about, int hero, int id) {
        if (!about) LogSystem::Error("room {0}: there is no {1}", row->id, id);
        return about && LoadSecretNPCAvatar(hero);
    };
    switch (row->roomtype) {
        case SECRETAREA_TYPE_STARTROOM: Open(EnforceWindowPage::SecretAreaPrepareRoomWindow, data); return true;
        // A rest room is treated as an event room with a fixed event. The id goes into the shared
        // start message, so the window opened by the figure sees it too.
        case SECRETAREA_TYPE_REST: start->set_eventid(ConstantDataTool::GetIntVal("secretarea_relaxroom")); [[fallthrough]];
        case SECRETAREA_TYPE_EVENT: {
            const auto* event = tables.GetSecretEventInfo(start->eventid());
            return place(event, event ? event->event_npc : 0, start->eventid());
        }
        case SECRETAREA_TYPE_EXPEDITION: {
            const auto* expedition = tables.GetSecretareaExpeditionInfo(start->expeditionid());
            return place(expedition, expedition ? expedition->ecpedition_npc : 0, start->expeditionid());
        }
        case SECRETAREA_TYPE_ITEMBOX: {
            const auto* content = tables.GetSecretaRoomContent(row->contentid);
            return place(content, content ? content->content_params_2 : 0, row->contentid);
        }
        case SECRETAREA_TYPE_SHOP: return OpenShop();
        default: return row->IsBattle();
    }
}

bool SecretAreaRoom::OpenShop() {
    // Each player has an own entry in the shop list; without one there is nothing to buy and the
    // room is passed.
    auto own = std::ranges::find(start->shopinfo(), SelfGuid(), &SecretAreaShopInfo::playerguid);
    if (own == start->shopinfo().end()) return false;
    Open(EnforceWindowPage::SecretAreaShopWindow,
         std::make_shared<SecretAreaShopWindowArgs>(start->room_server_id(), *own, Items(), static_cast<float>(logic->countdown())));
    return true;
}

void SecretAreaRoom::OnStartSelectRoad(EventArgs* args) {
    auto* message = MessageOf<GameMessage_RCStartSelectRoadRET>(args);
    if (!message || isOver) return;
    // Stopped before the windows close, or the routine could wake later and open the blessing
    // window over the map.
    gifts.Stop();
    RoomQuestions::Forget();  // nobody comes back to them
    UIManager::Instance()->CloseAllEnforceWindow();
    // Only the leader chooses the road; everyone else gets the map to look at.
    bool watches = start->leaderplayerguid() != SelfGuid();
    Open(EnforceWindowPage::SecretAreaMapWindow,
         std::make_shared<SecretAreaMapWindowArgs>(start, watches, std::vector<int>(message->roads().begin(), message->roads().end()),
                                                   static_cast<float>(message->countdown())));
    // Set before LeavesFight, because the bar it opens copies this flag from Data().
    selectsRoad = true;
    LeavesFight();
}

/// Whoever comes back after a fight hears of its result no more.
void SecretAreaRoom::LeavesFight() {
    // Has to precede ShowQuickMap: the bar reads it through Data() and would otherwise lack its
    // exit in a battle room.
    fought = true;
    ShowQuickMap();
}

void SecretAreaRoom::ShowQuickMap() {
    Open(EnforceWindowPage::BarWindow, Data(), true);
}

// Tells whether a result belongs to this room. After a defeat, which always passes, the room must
// be an unjudged battle room and the type must fit: 0 fits any, the boss type only a lord's room,
// and other types only a room without a lord.
bool SecretAreaRoom::Awaits(const GameMessage_GCSecretAreaFightResultRET& message) const {
    if (message.succeed() == 1) return true;  // which ends the way in any room
    const int type = message.secretarearoomtype();
    return IsBattleRoom() && !isJudged && (type == 0 || (type == SECRETAREA_TYPE_ENEMY_BOSS) == IsLords());
}

void SecretAreaRoom::ShowFightResult(EventArgs* args) {
    auto* message = MessageOf<GameMessage_GCSecretAreaFightResultRET>(args);
    if (!message || !row || isOver) return;
    // Set for every outcome before the branches, so that neither Awaits nor MissesResult looks for
    // another victory here.
    isJudged = true;
    const bool lost = message->succeed() == 1;
    // A victory over ordinary enemies doesn't end the run: the rewards are added and shown one by
    // one, and the heartbeat keeps going.
    if (!lost && !IsLords()) {
        AddReward(message->rewards().normal());
        battle.routines.Start(ShowRewards(message->rewards().normal()));
        return LeavesFight();
    }
    // From here on, further results and road choices are ignored.
    isOver = true;
    battle.side->StopHeartBeat();
    UIManager::Instance()->CloseAllEnforceWindow();
    battle.CheckAvatarsWin(!lost);
    // Rewards and hero attributes are passed as pointers into the message, null where it has none,
    // and are valid only as long as the arguments live.
    OnBattleEndResult({.result = message->succeed(),
                       .rewards = message->has_rewards() ? &message->rewards() : nullptr,
                       .heroAttrInfo = message->has_heroattrinfo() ? &message->heroattrinfo() : nullptr,
                       .mode = BattleEndModType::isTower});
    ServerTeamData::UpdateUnits(message->team_detail());
    ForgetSecretWounds();
}

}  // namespace Orvane
