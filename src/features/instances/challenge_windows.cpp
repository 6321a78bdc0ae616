/*
 * Two pages of trials supply what differs between them on top of TrialWindow: which table rows to
 * offer, whether each is open and until when, what its card says and why a closed one can't be
 * entered. The practice page goes by the opening rules alone. The awakening page also asks the
 * server for a schedule, can offer a closed trial for an item, and rebuilds itself on
 * Awake_Instance_Msg. Each page keeps its choice in its own field of the UI manager, and its start
 * buttons call Enter on the chosen level.
 */
#include "data/common_args.h"
#include "data/hero/hero_requests.h"
#include "data/instances/awake_schedule.h"
#include "data/instances/opening_table.h"
#include "data/item/items.h"
#include "data/item/server_bag_data.h"
#include "data/localized_data_tool.h"
#include "data/server_data.h"
#include "data/team/team_args.h"
#include "instances/trial_window.h"
#include "protocol/account.pb.h"
#include "ui/ui_manager.h"
#include "ui/ui_tool.h"
#include "ui/warning_window.h"
#include "widgets/resource_bar.h"

namespace Orvane {
namespace {

constexpr size_t challengePlaces = 4;  ///< trials that the page has room for: the table's first
constexpr int awakeUseKey = 30000009;

bool IsOfType(const ChallengeInstanceTableData& row, SceneTypeEnum type) {
    return row.instancetype == static_cast<int>(type);
}

/// "Opens on Saturdays", "Opens Mon, Tue, Wed", "Open 10:00 to 22:00"; nothing for what is always open.
std::string WhenOpen(const InstanceUnlockTableData& rule) {
    static constexpr const char* names[] = {"MON", "TUE", "WED", "THU", "FRI", "SAT", "SUN"};
    constexpr size_t hour = 5;  // of "10:00:00"
    // Hours win over days where a rule has both, and "10:00:00" is cut to "10:00".
    if (!rule.starttime.empty() && !rule.endtime.empty())
        return LocalizedDataTool::GetStringWithFormat("TRIAL_HOURS", rule.starttime.substr(0, hour), rule.endtime.substr(0, hour));
    std::string days;
    // Day 1 is Monday and 7 is Sunday; other numbers are skipped. A lone 6 takes the key "SAT",
    // while 1 and 3 together take "MON_SHORT" and "WED_SHORT", joined by a comma.
    for (int day : rule.weekopen)
        if (day >= 1 && day <= 7)
            days += (days.empty() ? "" : ", ") +
                    LocalizedDataTool::GetString(std::string(names[day - 1]) + (rule.weekopen.size() > 1 ? "_SHORT" : ""));
    return days.empty() || rule.weekopen.size() == 7 ? "" : LocalizedDataTool::GetStringWithFormat("CHALLENGE_TIME_OPEN", days);
}

}  // namespace

// --- For practice

void ChallengeInstanceWindow::OnInit() {
    TrialWindow::OnInit();
    Build("UIRes/ChallengeInstanceWindow", "ChallengeInstanceWindow");
    Bind("adventureChallenge");
    OnTap("startOne", &ChallengeInstanceWindow::OnStartOne, "OnStartOne");
    OnTap("startMultiple", &ChallengeInstanceWindow::OnStartMultiple, "OnStartMultiple");
    Get<ResourceBar>("resourseBar")->Add(CommonEnum::StaminaId);
}

std::vector<const ChallengeInstanceTableData*> ChallengeInstanceWindow::Trials() const {
    std::vector<const Row*> trials;
    const auto& all = Tables::Get<ChallengeInstanceDataSet>().ChallengeInstanceList;
    // The limit counts table rows before their type is looked at: with one awakening row among the
    // first four, at most three trials remain.
    for (size_t place = 0; place < std::min(challengePlaces, all.size()); ++place)
        if (IsOfType(all[place], SceneTypeEnum::Challenge)) trials.push_back(&all[place]);
    return trials;
}

TrialWindow::State ChallengeInstanceWindow::StateOf(const Row& row) const {
    Opening opening(row.limitid);
    // A row without an opening rule is bound to no day, so the day is asked only where there is a
    // rule.
    return {opening.IsUnlocked() && (!opening.Row() || opening.IsItsDay()), opening.End()};
}

void ChallengeInstanceWindow::ShowItem(Component& item, const Row& row, const State& state) {
    Opening opening(row.limitid);
    std::string needed = opening.LevelNeeded();
    item.Get("openTime")->SetText(needed);
    // The rule's index is used only for a closed trial whose level is reached. Otherwise it goes
    // back to 0, so that nothing stays from an earlier drawing.
    item.GetController("openUpTime")->SetIndex(!state.open && needed.empty() && opening.Row() ? opening.Row()->oddevenopen : 0);
}

void ChallengeInstanceWindow::ExplainLock(const Row& row) const {
    Opening opening(row.limitid);
    // Each question is put only when the one before it held, so the first obstacle ends the chain.
    // The last result isn't needed.
    if (opening.IsLevelReached(true) && opening.IsLevelWon(true)) opening.IsItsDay(true);
}

int& ChallengeInstanceWindow::Chosen() const {
    return UIManager::Instance()->backEnforceWindowsType;
}

void ChallengeInstanceWindow::OnStartOne() {
    if (ChosenLevel()) ChosenLevel()->Enter(false);
}

void ChallengeInstanceWindow::OnStartMultiple() {
    if (ChosenLevel()) ChosenLevel()->Enter(true);
}

// --- For what awakens heroes

void AwakeWindow::OnInit() {
    TrialWindow::OnInit();
    AddPackage("UIRes/ChallengeInstanceWindow");  // the levels' cards
    Build("UIRes/AwakeInstanceWindow", "AwakeWindow");
    Bind("adventureAwaken");
    OnTap("btnStart", &AwakeWindow::OnStart, "OnStart");
    auto bar = Get<ResourceBar>("resourseBar");
    bar->Add(awakeUseKey);
    bar->Add(CommonEnum::StaminaId);
    SendClientAction(0, GameMessage::CA_EnterWakeupSceneUI);
}

void AwakeWindow::OnShown() {
    PageWindow::OnShown();
    events.On(MessageDefine::Awake_Instance_Msg, this, &AwakeWindow::Rebuild, "AwakeWindow.RefreshTime");
}

/// What is open today only the server knows. Until it has answered, the hours that everybody knows are shown.
void AwakeWindow::InitData(EventArgs* args) {
    TrialWindow::InitData(args);
    AwakeSchedule::GetMapTimeMsg();
}

void AwakeWindow::OnClockEnded() {
    // What is open next is for the server to say, so the end of a clock asks again instead of
    // closing the trial here.
    AwakeSchedule::GetMapTimeMsg();
}

std::vector<const ChallengeInstanceTableData*> AwakeWindow::Trials() const {
    std::vector<const Row*> trials;
    for (const Row& row : Tables::Get<ChallengeInstanceDataSet>().ChallengeInstanceList)
        if (IsOfType(row, SceneTypeEnum::Awake)) trials.push_back(&row);
    return trials;
}

TrialWindow::State AwakeWindow::StateOf(const Row& row) const {
    Opening opening(row.limitid);
    const auto& schedule = ServerData<AwakeSchedule>();
    // The order decides: too low a level closes the trial even if it was bought, and a purchase
    // goes before the hours because it brings its own end.
    if (!opening.IsLevelReached()) return {};
    if (auto bought = schedule.BoughtUntil(row.id)) return {true, bought};
    // A trial drawn for today outside its hours is open but has no end, so ShowItem gives it no
    // clock text.
    return {opening.IsItsTime() || schedule.IsDrawnToday(row.id), opening.IsItsTime() ? opening.End() : std::nullopt};
}

bool AwakeWindow::IsForSale(const Row& row) const {
    Opening opening(row.limitid);
    // StateOf also calls a trial closed when the level isn't reached, so the level is asked
    // separately; otherwise the opening would be offered to players who can't use it yet.
    return opening.Row() && opening.Row()->openmaterial > 0 && opening.IsLevelReached() && !StateOf(row).open;
}

void AwakeWindow::ShowItem(Component& item, const Row& row, const State& state) {
    Opening opening(row.limitid);
    // One text serves three cases, the earlier going first: the missing level, the running clock,
    // then the hours or days of a closed trial. An open trial without an end stays blank.
    std::string when = opening.LevelNeeded();
    if (when.empty() && state.open && state.end) when = LocalizedDataTool::GetString("TRIAL_OPEN_FOR");  // the clock goes on
    if (when.empty() && !state.open && opening.Row()) when = WhenOpen(*opening.Row());
    item.GetController("cycleOpen")->SetPage(when.empty() ? "no" : "yes");
    item.Get("openTime")->SetText(when);
    Ref<Object> buy = item.Get("btnOpen");
    buy->SetVisible(IsForSale(row));
    // The row is held by reference, so it must be the table's own, as those from Trials are, and
    // not a copy that ends with the call.
    buy->SetClick([this, &row](EventContext&) { OfferOpening(row); });
}

void AwakeWindow::ExplainLock(const Row& row) const {
    if (!Opening(row.limitid).IsLevelReached(true)) return;
    UIManager::Instance()->ShowPopWarning(
        LocalizedDataTool::GetStringWithFormat("CHALLENGE_LIMIT_CLOSE", LocalizedDataTool::GetString(row.name)));
}

void AwakeWindow::ShowDetails(const Row& row) {
    TrialWindow::ShowDetails(row);
    Get("buff")->SetVisible(!row.bufficon.empty());
    Get("buff/buffIcon")->SetIcon(Package::ItemUrl("AwakeInstanceWindow", row.bufficon));
    Get("buff/textBuff")->SetText(LocalizedDataTool::GetString(row.buffinfo));
}

/// There is one button for both.
bool AwakeWindow::LeadsToRooms() const {
    return Shown() && Shown()->instancemod > 1;
}

int& AwakeWindow::Chosen() const {
    return UIManager::Instance()->backAwakeEnforceWindowsType;
}

void AwakeWindow::OnStart() {
    if (ChosenLevel()) ChosenLevel()->Enter(LeadsToRooms());
}

void AwakeWindow::OfferOpening(const Row& row) {
    const InstanceUnlockTableData* rule = Opening(row.limitid).Row();
    const IItem* key = rule ? ItemSetMsgCtrl::GetItemTableData(rule->openmaterial) : nullptr;
    // Asked again at the tap, since the trial may have opened after its card was drawn. A missing
    // rule leaves key null, so rule can be used below.
    if (!key || !IsForSale(row)) return;
    auto args = std::make_shared<WarningContainIconWindowArg>();
    args->id = rule->openmaterial;
    args->icon = key->GetIcon();
    args->num = std::to_string(rule->num);
    args->text = LocalizedDataTool::GetStringWithFormat("CHALLENGE_ITEM_OPEN", LocalizedDataTool::GetString(key->GetName()),
                                                        LocalizedDataTool::GetString(row.name), rule->buytime);
    args->isEough = ServerData<ServerBagData>().GetItemCount(rule->openmaterial) >= rule->num;
    // Copies of the two values are taken, because a callback holding args would keep its own owner
    // alive. With 1 key held and 2 needed, confirming does nothing.
    args->confirmCall = [map = row.id, enough = args->isEough] {
        if (enough) AwakeSchedule::Buy(map);
    };
    UIManager::Instance()->OpenEnforceWindow(EnforceWindowPage::PropsConfirmationWindow, args);
}

}  // namespace Orvane
