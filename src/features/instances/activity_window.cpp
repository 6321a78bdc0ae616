/*
 * Shows the table's festivals as cards, opens one to pick a level in it and hands that level to
 * the team page. InitData builds the cards; each gathers its levels by group and keeps the picked
 * one in current, which DefaultOpen sets once the festival is available and Choose replaces. The
 * window's opened is null while the cards stand side by side, and Open and OnBack switch between
 * the two views. A card's start button and a level id given to SetData both end in Fight, which
 * makes the last checks.
 */
#include "instances/activity_window.h"

#include <algorithm>

#include "data/common_args.h"
#include "data/instances/opening.h"
#include "data/instances/opening_table.h"
#include "data/item/client_item_data.h"
#include "data/item/items.h"
#include "data/item/server_bag_data.h"
#include "data/level/level_table.h"
#include "data/level/server_scene_data.h"
#include "data/localized_data_tool.h"
#include "data/server_data.h"
#include "data/team/team_args.h"
#include "media/audio_manager.h"
#include "toolkit/graph.h"
#include "toolkit/list.h"
#include "toolkit/package.h"
#include "toolkit/transition.h"
#include "ui/ui_manager.h"
#include "ui/ui_tool.h"
#include "widgets/item_icons.h"
#include "widgets/material_check.h"
#include "widgets/resource_bar.h"

namespace Orvane {
namespace {

// LevelIsLock answers with a ServerSceneLockErr, so it is the comparison with Unlock that tells
// whether the level may be played.
bool IsUnlocked(const LevelInfoData& level) {
    return ServerData<ServerSceneData>().LevelIsLock(level.id) == ServerSceneLockErr::Unlock;
}

}  // namespace

void CmptInstance::OnConstruct() {
    Get("details/btnStar")->SetClick([this](EventContext&) { OnStart(); });
    Get("details/btnAdd")->SetClick([this](EventContext&) { OnAdd(); });
    auto list = Get<List>("details/listDifficulty");
    list->OnClickItem([this](EventContext& context) { Choose(Get<List>("details/listDifficulty")->ChildIndex(context.item.Get())); });
}

void CmptInstance::Init(const ActivityInstanceTableData& festival) {
    // The card keeps pointers to table rows, here and in levels, so the tables must outlive it.
    row = &festival;
    levels.clear();
    // Dropping the old level lets DefaultOpen pick one from the new list instead of holding on to
    // one that may belong to another festival.
    current = nullptr;
    for (const LevelInfoData& level : Tables::Get<LevelDataSet>().GetLevelInfo())
        if (level.groupId == row->levelgroup) levels.push_back(&level);
    SetDetail(false);
    Get("choose/name")->SetText(LocalizedDataTool::GetString(row->name));
    Get("choose/des")->SetText(LocalizedDataTool::GetString(row->info));
    Get("choose/condition")->SetText(LocalizedDataTool::GetString(row->opentips));
    Get("choose/loader")->SetIcon(Package::ItemUrl("ActivityInstanceWindow", row->picture));
    Get("details/explain")->SetText(LocalizedDataTool::GetString(row->explain));
    Get<Component>("choose")->GetController("type")->SetIndex(row->tag);
    // Filled in the order of levels, so a child's index is also its index there. Choose and
    // ShowLocks rely on that.
    Get<List>("details/listDifficulty")->FromTop().Fill(levels, [](Component& item, const LevelInfoData* level) {
        item.Get("easy")->SetText(LocalizedDataTool::GetString(level->Name));
        item.Get<ResourcesComponent>("resources")->Init(CommonEnum::StaminaId, level->physical);
    });
    DefaultOpen();
}

void CmptInstance::DefaultOpen() {
    auto lock = Get<Component>("choose")->GetController("lock");
    // Without levels there is nothing to pick, and the return keeps levels.front() below from
    // being reached on an empty list.
    if (levels.empty()) return lock->SetPage("wait");
    std::string needed = Opening(row->limitid).LevelNeeded();
    bool closed = row->instancetype == ActivityInstanceTableData::closedType;
    Get("choose/condition")->SetVisible(!needed.empty() || closed);
    if (!needed.empty()) Get("choose/condition")->SetText(needed);
    // Set after the needed level, so that "closed" wins where both hold, as it does for the lock
    // page.
    if (closed) Get("choose/condition")->SetText(LocalizedDataTool::GetString("ACTIVITY_INSTANCE_CLOSE"));
    lock->SetPage(closed ? "wait" : needed.empty() ? "unlock" : "lock");
    if (!needed.empty() || closed) return;
    IconBase::Fill(*Get<List>("details/listReward"), ClientRewardListTool::GetShowItemList([this] {
        std::vector<RewardItem> items;
        for (int item : row->drops) items.push_back({item, 0});
        return items;
    }()),
                   false, true);
    // After a refresh the player's level stays. Otherwise the search runs from the end: with the
    // first three of five unlocked it finds the third, and with none unlocked the first level is
    // taken.
    if (!current) {
        auto last = std::find_if(levels.rbegin(), levels.rend(), [](const LevelInfoData* level) { return IsUnlocked(*level); });
        current = last == levels.rend() ? levels.front() : *last;
    }
    ShowLevel();
}

void CmptInstance::SetDetail(bool open) {
    constexpr float narrow = 384, wide = 1200;
    SetSize(open ? wide : narrow, Height());
    GetController("state")->SetIndex(open ? 1 : 0);
}

void CmptInstance::Choose(int level) {
    // An index outside the list is ignored. A locked level may be chosen and looked at; OnStart is
    // what refuses it.
    if (level < 0 || level >= static_cast<int>(levels.size())) return;
    current = levels[static_cast<size_t>(level)];
    ShowLevel();
}

void CmptInstance::ShowLevel() {
    // Needs current to be set, which DefaultOpen and Choose see to before they call.
    Get<ResourcesComponent>("details/btnStar/fightRes")->Init(CommonEnum::StaminaId, current->physical, true);
    Tries tickets(current->consumeProp1);
    const IItem* ticket = ItemSetMsgCtrl::GetItemTableData(current->consumeProp1);
    Get("details/ticket")->SetIcon(ticket ? UITool::GetItemIcon(ticket->GetIcon()) : "");
    Get("details/numTimes")->SetText(tickets.Text());
    ShowLocks();
}

void CmptInstance::ShowLocks() {
    auto list = Get<List>("details/listDifficulty");
    for (size_t place = 0; place < levels.size(); ++place) {
        auto* item = dynamic_cast<Component*>(list->GetChildAt(static_cast<int>(place)));
        // The chosen level shows "now" even while it is locked; the other two pages are for the
        // rest.
        if (item) item->GetController("lock")->SetPage(levels[place] == current ? "now" : IsUnlocked(*levels[place]) ? "unlock" : "lock");
        if (levels[place] == current) list->ScrollToView(static_cast<int>(place));
    }
}

/// A ground, a ribbon and a mark that move, where the content has them.
void CmptInstance::Animate() {
    // Reads row and levels, so Init has to come first. A festival without levels gets a fixed
    // ground and neither ribbon nor figure.
    const std::string ground = levels.empty() ? "UIActivityInstance_jingqingqidai" : row->spine;
    if (!ground.empty()) UITool::CreateUISpineRe(ground, *Get<Graph>("choose/spineBackground"), true, true);
    auto ribbon = Get<Graph>("choose/spineRibbon"), mark = Get<Graph>("choose/spineTag");
    ribbon->SetVisible(!levels.empty() && !row->titlepicture.empty());
    if (ribbon->Visible()) UITool::CreateUISpineRe(row->titlepicture, *ribbon, true, true);
    const char* lasts = row->tag == 2 ? "UIActivityInstance_xianshi" : "UIActivityInstance_richang";
    Ref<SceneObject> figure = levels.empty() ? nullptr : UITool::CreateLocalizationSpine(lasts, "a");
    mark->SetVisible(figure != nullptr);
    if (figure) figure->SetScale({mark->Scale().x, mark->Scale().y, 1});
    mark->SetNativeObject(figure ? std::make_shared<MaterialGoWrapper>(figure) : nullptr);
    Get<Component>("choose")->GetTransition("t0")->Play();
}

void CmptInstance::OnStart() {
    // Stamina is checked before the lock, so a locked level that also costs too much is refused
    // for its stamina.
    if (!current || !CheckMaterialIsFull(CommonEnum::StaminaId, current->physical, true)) return;
    if (!IsUnlocked(*current)) return UIManager::Instance()->ShowPopWarningByIndex("FRONT_STAGE_LOCK");
    ActivityInstanceWindow::Fight(*row, *current);
}

void CmptInstance::OnAdd() {
    if (current && current->consumeProp1 > 0) ResAddComponent::Buy(current->consumeProp1);
}

// --- The page

void ActivityInstanceWindow::OnInit() {
    for (const char* package :
         {"UIRes/Weather", "UIRes/MaterialIcon", "UIRes/HeroIcon", "UIRes/EquipIcon", "UIRes/ChallengeInstanceWindow"})
        AddPackage(package);
    Build("UIRes/ActivityInstanceWindow", "ChooseWindow");
    OnTap("FanhuiFanhui", &ActivityInstanceWindow::OnBack, "OnClickBackButton");
    OnTap("helpBtn", &ActivityInstanceWindow::OnHelp, "OpenHelpWindow");
    Get<List>("listChoose")->OnClickItem(Named(&ActivityInstanceWindow::OnCard, "OpenItem"));
}

void ActivityInstanceWindow::OnShown() {
    PageWindow::OnShown();
    InitBackwardCallEventStack();
    // The backward call runs OnBack just as the button does, so it too closes an opened card
    // before it leaves the page.
    AddBackwardCallEventStack(Delegate<>(this, &ActivityInstanceWindow::OnBack));
    events.On(MessageDefine::OnBuyStaminaRET, this, &ActivityInstanceWindow::Refresh, "ActivityInstanceWindow.Refresh");
    Refresh();
}

void ActivityInstanceWindow::InitData(EventArgs*) {
    auto list = Get<List>("listChoose");
    // Open switches the touch effect off, so a page that is filled anew has to switch it on again.
    if (list->Scroll()) list->Scroll()->SetTouchEffect(true);
    // Emptied before filling because the callback appends; old cards left here would still be
    // refreshed and searched.
    cards.clear();
    opened = nullptr;
    list->FromTop().Fill(Tables::Get<ActivityInstanceDataSet>().ActivityInstanceList, [this](CmptInstance& card, const auto& row) {
        card.SetVisible(true);
        card.Init(row);
        card.Animate();
        cards.emplace_back(&card);
    });
    ContentPane()->GetTransition("t0")->Play();
}

void ActivityInstanceWindow::Refresh() {
    auto bar = Get<ResourceBar>("resBar");
    // Cleared first because Refresh runs again after stamina is bought and adds both entries each
    // time.
    bar->Clear();
    bar->Add(CommonEnum::Currency1Id);
    bar->Add(CommonEnum::StaminaId);
    for (const auto& card : cards) card->DefaultOpen();
}

void ActivityInstanceWindow::SetData(EventArgs* args) {
    auto* again = As<IntArg>(args);
    if (!again || again->intValue == 0) return;
    for (const auto& card : cards) {
        // Searches the cards, so InitData must have filled them. An id that no card has leaves the
        // page as it is.
        auto level = std::ranges::find(card->Levels(), again->intValue, &LevelInfoData::id);
        if (level == card->Levels().end()) continue;
        // Open lets DefaultOpen pick a level of its own, so Choose has to come after it to put the
        // wanted one in its place.
        Open(*card);
        card->Choose(static_cast<int>(level - card->Levels().begin()));
        return Fight(card->Row(), **level);
    }
}

void ActivityInstanceWindow::OnCard(EventContext& context) {
    auto* card = dynamic_cast<CmptInstance*>(context.item.Get());
    if (!card || card == opened.Get()) return;
    UIManager& ui = *UIManager::Instance();
    // These are the conditions by which DefaultOpen refuses a card that has levels, in the same
    // order of weight, so the tap gives the reason that the card shows.
    if (card->Row().instancetype == ActivityInstanceTableData::closedType) return ui.ShowPopWarningByIndex("ACTIVITY_INSTANCE_CLOSE");
    if (std::string needed = Opening(card->Row().limitid).LevelNeeded(); !needed.empty()) return ui.ShowPopWarning(needed);
    Open(*card);
}

/// Alone on the page, in front of its levels.
void ActivityInstanceWindow::Open(CmptInstance& card) {
    opened = &card;
    card.DefaultOpen();
    for (const auto& one : cards) {
        one->SetVisible(one.Get() == &card);
        one->SetDetail(one.Get() == &card);
    }
    auto list = Get<List>("listChoose");
    // Hidden cards give up their room in the list, so the opened one moves to the start, where the
    // view is then scrolled.
    list->SetFoldInvisibleItems(true);
    list->ScrollToView(0);
    if (list->Scroll()) list->Scroll()->SetTouchEffect(false);
    if (AudioManager* audio = AudioManager::Instance()) audio->PlayUIEffectVoic("openMap");
}

void ActivityInstanceWindow::OnBack() {
    // The way back has two steps: with a card open the call only brings the others back, and the
    // next one leaves the page.
    if (!opened) {
        UIManager::Instance()->OpenBackWindowPage(this);
        return;
    }
    opened = nullptr;
    for (const auto& card : cards) {
        card->SetVisible(true);
        card->SetDetail(false);
    }
    if (auto* scroll = Get<List>("listChoose")->Scroll()) scroll->SetTouchEffect(true);
}

void ActivityInstanceWindow::OnHelp() {
    UIManager::Instance()->OpenHelpWindow("adventureWelfare");
}

void ActivityInstanceWindow::Fight(const ActivityInstanceTableData& row, const LevelInfoData& level) {
    UIManager& ui = *UIManager::Instance();
    if (level.consumeProp1 > 0 && !CheckMaterialIsFull(level.consumeProp1, level.propNum1, true)) return;
    // One point of stamina is enough here; the level's full cost is compared in OnStart.
    if (ServerData<ServerBagData>().GetItemCount(CommonEnum::StaminaId) < 1) return ui.ShowPopWarningByIndex("PHYSICAL_SHORT");
    auto type = static_cast<SceneTypeEnum>(row.instancetype);
    // Two scene types lead to the team page; for another one the call ends without a message.
    if (type != SceneTypeEnum::ActivityExp && type != SceneTypeEnum::ActivityGold) return;
    auto args = std::make_shared<TeamPageArgs>(level.id);
    args->sceneType = type;
    args->instanceId = row.id;
    ui.GoToPage(WindowPage::ActivityInstancePVETeamWindow, args);
}

}  // namespace Orvane
