/*
 * Lets the player choose a team for the islands in three windows: alone, with others, and by a
 * fire on the way. RunTeam supplies the seat rules to all three and the starting team to the first
 * two, while the window by the fire starts from the units in the room message. OnInit creates the
 * choice or shared team that SetData then begins, so it has to run first. On the way out, the
 * chosen team is remembered on the device for the next run. The windows that use TeamChoice submit
 * the team themselves, while the shared one leaves its moves to SharedTeam.
 */
#include "secret_area/run_team_windows.h"

#include <algorithm>
#include <cmath>

#include "data/constant_table.h"
#include "data/hero/hero_requests.h"
#include "data/hero/server_hero_data.h"
#include "data/item/items.h"
#include "data/localized_data_tool.h"
#include "data/own_guid.h"
#include "data/room/battle_door.h"
#include "data/room/room_tables.h"
#include "data/room/server_pre_room_list.h"
#include "data/room/shared_choice.h"
#include "data/secret_area/room_questions.h"
#include "data/secret_area/secret_area_requests.h"
#include "data/server_data_manager.h"
#include "data/skill/skill_table.h"
#include "platform/clock.h"
#include "protocol/room.pb.h"
#include "secret_area/bless_cards.h"
#include "ui/ui_manager.h"
#include "widgets/material_check.h"
#include "widgets/resource_bar.h"
#include "widgets/shared_team.h"
#include "widgets/team_choice.h"

namespace Orvane {
namespace {

using namespace GameMessage;

/// What all team pages show.
void AddUnitPackages(SmartResWindow& window) {
    for (const char* package :
         {"UIRes/HeroIcon", "UIRes/MaterialIcon", "UIRes/SkillIcon", "UIRes/EquipIcon", "UIRes/GodBeastIcon", "UIRes/leaderCard",
          "UIRes/PlayerHeadIcon", "UIRes/TeamManagerWindow", "UIRes/ExpeditionWindow", "UIRes/PreRoom"})
        window.AddPackage(package);
}

bool HasAnybody(const Team* team) {
    // A missing team counts as empty, and so does one whose places all hold 0 or less.
    return team && std::ranges::any_of(team->heroes, [](int64_t unit) { return unit > 0; });
}

/// A team has to have somebody who leads it.
void FillLeaders(Team& team) {
    const auto& roster = ServerData<ServerHeroData>();
    // These are references into the team, so the assignments below fill its places directly. Only
    // empty places are filled, with the first of each list, and an empty list leaves the place as
    // it is.
    int64_t &leader = team.heroes[Team::LEADER_POS], &beast = team.heroes[Team::GODBEAST_POS];
    if (leader <= 0 && !roster.GetLeaderHeroList().empty()) leader = roster.GetLeaderHeroList().front()->GetGUID();
    if (beast <= 0 && !roster.GetGodBeastList().empty()) beast = roster.GetGodBeastList().front()->GetGUID();
}

}  // namespace

Team RunTeam::Default() {
    const auto& teams = ServerData<ServerTeamData>();
    Team saved = ServerTeamData::GetLocalTeam(savedAs);
    const Team* last = teams.GetTeamInfoByTag(Orvane::TeamTag::None);
    const Team* one = teams.GetTeamInfoByTag(Orvane::TeamTag::One);
    // The first match wins: the team saved on this device, the one tagged None, then the one
    // tagged One. The last is taken even when nobody is in it, and without it the choice begins
    // with an empty team.
    Team team = HasAnybody(&saved) ? saved : HasAnybody(last) ? *last : one ? *one : Team();
    // A copy of team One would otherwise keep its tag and be submitted under it.
    team.tag = Orvane::TeamTag::None;
    FillLeaders(team);
    const auto& roster = ServerData<ServerHeroData>();
    for (int64_t& guid : team.heroes) {
        Ref<HeroBase> unit = roster.GetHeroBaseByGuid(guid);
        // A saved guid may belong to a unit that has since left the roster or is exploring; its
        // place is emptied. The fallen are not removed here, but refused through Rules.
        if (!unit || unit->GetSecretAreaHeroIsExplore()) guid = 0;
    }
    return team;
}

TeamSeats RunTeam::Rules() {
    TeamSeats rules;
    rules.carried = CarriedHp::SecretArea;
    std::string away = LocalizedDataTool::GetString("ISLANDS_HERO_AWAY"), fallen = LocalizedDataTool::GetString("ISLANDS_HERO_FALLEN");
    for (const auto& unit : ServerData<ServerHeroData>().GetAllHeroBase()) {
        // Being away is checked first, so an exploring hero who has also fallen is shown as away.
        // Only blood below 0 means fallen: -1 is refused, while 0, which stands for whole, and 35
        // are not.
        if (unit->GetSecretAreaHeroIsExplore()) rules.refused[unit->GetGUID()] = away;
        else if (unit->GetSecretAreaHeroBlood() < 0) rules.refused[unit->GetGUID()] = fallen;
    }
    return rules;
}

void RunTeam::Remember(const Team& team) {
    // All places are written, empty ones included, so that positions survive. Default reads them
    // back under the same key.
    ServerDataManager::Instance()->userClientData.UpdateLocalTeam(savedAs, {team.heroes.begin(), team.heroes.end()});
}

// --- Alone

SecretRunArgs::SecretRunArgs(const TeamRoomTableData& level) : difficulty(level.difficulty), name(level.difficulty_des) {}

// Constructor and destructor are defined here because the header only declares TeamChoice, and
// unique_ptr needs the complete type to destroy it. The other two windows do the same for their
// members.
SecretAreaSingleTeamSelectionWindow::SecretAreaSingleTeamSelectionWindow() = default;
SecretAreaSingleTeamSelectionWindow::~SecretAreaSingleTeamSelectionWindow() = default;

void SecretAreaSingleTeamSelectionWindow::OnInit() {
    AddUnitPackages(*this);
    Build("UIRes/SecretAreaWindow", "TeamSelectionWindow");
    choice = std::make_unique<TeamChoice>(ContentPane());
    Get<ResourceBar>("resourceBar")->Add(CommonEnum::StaminaId);
    OnTap("closeButton", &SecretAreaSingleTeamSelectionWindow::OnCloseButton, "OnCloseButton");
    OnTap("startbutton", &SecretAreaSingleTeamSelectionWindow::OnStartButton, "OnStartButton");
}

void SecretAreaSingleTeamSelectionWindow::SetData(EventArgs* args) {
    // Arguments of another type leave the level and its name as they were, but the choice still
    // begins anew.
    if (auto* level = As<SecretRunArgs>(args)) {
        diff = level->difficulty;
        Get("name")->SetText(LocalizedDataTool::GetString(level->name));
    }
    // The price is kept, so that the check on start uses the same number that the button shows.
    curPhysical = ConstantDataTool::GetIntVal("secretarea_physical");
    Get<ResourcesComponent>("startbutton/fightRes")->Init(CommonEnum::StaminaId, curPhysical, true);
    choice->Begin(RunTeam::Default(), RunTeam::Rules());
}

/// The request names nobody: the team goes ahead of it.
void SecretAreaSingleTeamSelectionWindow::OnStartButton() {
    // Each of these stops the start before anything is remembered or sent: a battle already
    // opening, an empty team, or too little stamina.
    if (BattleDoor::IsOpening() || choice->IsEmpty() || !CheckMaterialIsFull(CommonEnum::StaminaId, curPhysical, true)) return;
    const Team& team = choice->Draft().Shown();
    RunTeam::Remember(team);
    SendSubmitTeam(team);
    SendMsgEnterSecterScene(diff);
}

// --- Several

SecretAreaMultiTeamSelectionWindow::SecretAreaMultiTeamSelectionWindow() = default;
SecretAreaMultiTeamSelectionWindow::~SecretAreaMultiTeamSelectionWindow() = default;

void SecretAreaMultiTeamSelectionWindow::OnInit() {
    AddUnitPackages(*this);
    Build("UIRes/SecretAreaWindow", "MultiTeamSelectionWindow");
    team =
        std::make_unique<SharedTeam>(ContentPane(), SharedTeam::Names{.players = "teamMemberList", .ready = "n73", .start = "startbutton"});
    OnTap("closeButton", &SecretAreaMultiTeamSelectionWindow::OnCloseButton, "OnCloseButton");
    OnTap("startbutton", &SecretAreaMultiTeamSelectionWindow::OnStartButton, "OnStartButton");
    OnTap("n73", &SecretAreaMultiTeamSelectionWindow::OnReadyButton, "OnReadyButton");
    isProtectWindow = true;  // the back key would strand the others
}

void SecretAreaMultiTeamSelectionWindow::RegisterEvent() {
    events.On(MessageDefine::OnUpdateSelectHeroInfo, this, &SecretAreaMultiTeamSelectionWindow::OnPush,
              "SecretAreaMultiTeamSelectionWindow.RefreshHeroTeam");
}

void SecretAreaMultiTeamSelectionWindow::SetData(EventArgs* args) {
    auto* entered = As<ReplyArgs<GameMessage_GCEnterMultiSecretAreaRET>>(args);
    // Only the reply that brought the player to the room can begin this page, since the room and
    // its players are known from nowhere else.
    if (!entered) return;
    std::vector<int64_t> players;  // in the order of their places
    for (const BattlePlayerInfo& player : entered->msg.battleplayers()) players.push_back(player.guid());
    const auto& gathered = ServerData<ServerPreRoomList>().myRoom;
    // A gathered room knows its leader. Without one, the first player in the reply leads: with
    // players 11 and 12, player 12 is a member. If the reply lists nobody, the player leads.
    bool leads = gathered ? gathered->IsLeader() : players.empty() || players.front() == OwnGuid();
    if (gathered && gathered->roomData) Get("name")->SetText(LocalizedDataTool::GetString(gathered->roomData->difficulty_des));
    Pages("usetype")->SetPage("room");
    Pages("type")->SetPage(leads ? "leader" : "member");
    Pages("choose")->SetPage("heroes");
    team->Begin({entered->msg.roomguid(), entered->msg.room_server_id()}, players, leads, RunTeam::Rules());
    // The offer follows Begin, which first sets the room, the order of players and the rules that
    // the offered team has to fit.
    team->Offer(RunTeam::Default());
}

void SecretAreaMultiTeamSelectionWindow::OnPush(EventArgs* args) {
    if (auto* push = As<ReplyArgs<GameMessage_RCUpdateSelectHeroInfoRET>>(args)) team->Take(push->msg);
}

void SecretAreaMultiTeamSelectionWindow::Update() {
    team->Update();
}

void SecretAreaMultiTeamSelectionWindow::OnReadyButton() {
    // The state is read before the press is handled, since the press may change it. The team is
    // thus remembered when the player gets ready, and not when he takes that back.
    bool ready = team->Choice().IsReady();
    if (team->OnPrepared() && !ready) team->Remember(RunTeam::savedAs);
}

void SecretAreaMultiTeamSelectionWindow::OnStartButton() {
    if (team->OnStart()) team->Remember(RunTeam::savedAs);
}

// --- By a fire

SecretAreaRestRoomiTeamSelectionWindow::SecretAreaRestRoomiTeamSelectionWindow() = default;
SecretAreaRestRoomiTeamSelectionWindow::~SecretAreaRestRoomiTeamSelectionWindow() = default;

void SecretAreaRestRoomiTeamSelectionWindow::OnInit() {
    AddUnitPackages(*this);
    Build("UIRes/SecretAreaWindow", "MultiTeamSelectionWindow");
    // The callback may capture this, because the window owns the choice. It is the only caller of
    // ShowBlessings, so the frames are redrawn when TeamChoice reports.
    choice = std::make_unique<TeamChoice>(ContentPane(), [this] { ShowBlessings(); });
    Pages("usetype")->SetPage("change");
    Get("name")->SetText(LocalizedDataTool::GetString("ISLANDS_REST_TEAM"));
    OnTap("closeButton", &SecretAreaRestRoomiTeamSelectionWindow::OnCloseButton, "OnCloseButton");
    // This layout is shared with the window for several players, where the two buttons differ.
    // Here both do the same, so leader and member pages can each show their own.
    for (const char* button : {"startbutton", "n73"}) {
        Get(button)->SetText(LocalizedDataTool::GetString("ISLANDS_GO_ON"));
        OnTap(button, &SecretAreaRestRoomiTeamSelectionWindow::OnChange, "OnStartButton");
    }
}

/// Others stand in their own places, and can't be moved.
void SecretAreaRestRoomiTeamSelectionWindow::SetData(EventArgs* args) {
    InitBackwardCallEventStack();
    // Going back runs OnCloseButton, which also posts the event for the bar. It is set before the
    // check below, so it works even when the arguments don't fit.
    AddBackwardCallEventStack(Delegate<>(this, &SecretAreaRestRoomiTeamSelectionWindow::OnCloseButton));
    auto* rest = As<SecretAreaRoomData>(args);
    if (!rest || !rest->msgStartRoom) return;
    room = rest->msgStartRoom;
    // Without the message that holds the countdown, the end is now and 0 is shown. With RealTime
    // at 100 and a countdown of 30, the end is 130.
    endsAt = Clock::RealTime() + (rest->msg_StartSecretAreaLogic ? rest->msg_StartSecretAreaLogic->countdown() : 0);
    // No clamped count equals -1, so the next Update writes the label.
    shownSeconds = -1;
    bool leads = room->leaderplayerguid() == OwnGuid();
    Pages("type")->SetPage(leads ? "leader" : "member");

    Team team;
    // The copy has no bound of its own: OwnUnits must not give more entries than a team has
    // places.
    std::ranges::copy(OwnUnits(*room), team.heroes.begin());
    TeamSeats seats = RunTeam::Rules();
    // Number becomes the player's index in the room: among 5, 8 and 9, player 8 gets 1. If he
    // isn't listed, it ends equal to the number of players.
    int players = room->battleplayers_size(), number = 0;
    while (number < players && room->battleplayers(number).guid() != OwnGuid()) ++number;
    auto others = SharedChoice::GuestsOf(room->team_detail());
    for (int place = 0; place < Team::MAX_TEAMMATE; ++place)
        if (!SharedChoice::IsPlaceOf(place, number, players, leads)) seats.guests[place] = others[static_cast<size_t>(place)];
    // The blessings have to be complete before Begin, because the choice may draw them through its
    // callback.
    blessings.clear();
    // The message lists blessings by slot. They are stored by hero instead, the player's own or
    // else the guest in that place, so that they follow a hero who is moved. Slots with nobody are
    // left out, which also keeps 0 from becoming a key.
    for (int slot = 0; slot < std::min(room->herobless_size(), TeamDraft::heroPlaces); ++slot) {
        auto place = static_cast<size_t>(slot + Team::NORMAL_HERO_POS);
        if (int64_t hero = team.heroes[place] ? team.heroes[place] : others[place].heroGuid) blessings[hero] = room->herobless(slot);
    }
    choice->Begin(team, seats);
}

void SecretAreaRestRoomiTeamSelectionWindow::Update() {
    // Rounding up shows 13 for 12.3 seconds left and keeps 1 until the time is really over; after
    // that it stays at 0.
    int seconds = std::max(0, static_cast<int>(std::ceil(endsAt - Clock::RealTime())));
    if (seconds == shownSeconds) return;
    shownSeconds = seconds;
    Get("countDown")->SetText(std::to_string(seconds));
}

/// A hero keeps his own, wherever he stands.
void SecretAreaRestRoomiTeamSelectionWindow::ShowBlessings() {
    const TeamDraft& draft = choice->Draft();
    for (int slot = 0; slot < TeamDraft::heroPlaces; ++slot) {
        int place = slot + Team::NORMAL_HERO_POS;
        const TeamGuest* partner = draft.GuestAt(place);
        auto known = blessings.find(partner ? partner->heroGuid : draft.At(place));
        // A hero without a blessing, an empty place and an id without a skill all end in the
        // normal frame.
        const ISkill* skill = known == blessings.end() ? nullptr : FindSkill(known->second);
        auto frame = Get<Component>("bless" + std::to_string(slot + 1));
        frame->GetController("blessControl")->SetPage(skill ? "bless" : "normal");
        if (!skill) continue;
        frame->Get<ItemBless>("itemBless")->Init(known->second);
        frame->Get("textBless")->SetText(LocalizedDataTool::GetString(skill->GetDes()));
    }
}

/// The request names nobody: the team goes ahead of it. The answer closes the window.
void SecretAreaRestRoomiTeamSelectionWindow::OnChange() {
    // MayAsk comes last because it marks the request as open. Asked earlier, an empty team would
    // block the next try although nothing had been sent.
    if (!room || choice->IsEmpty() || !RoomQuestions::MayAsk<GameMessage_CRSecretAreaChangeHero>()) return;
    Team team = choice->Draft().Shown();
    // The team is remembered before FillLeaders, so a leader or beast added only for the server
    // doesn't enter the saved choice.
    RunTeam::Remember(team);
    FillLeaders(team);
    SendSubmitTeam(team);
    SendSecretAreaChangeHero(SecretRoom(*room));
}

void SecretAreaRestRoomiTeamSelectionWindow::OnCloseButton() {
    CloseSelf();
    EventSystem::Instance()->PostEvent(MessageDefine::OnSecretAreaSwitchBar, std::make_shared<BoolArg>(true));
}

}  // namespace Orvane
