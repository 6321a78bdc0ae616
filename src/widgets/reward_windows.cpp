/*
 * Opens windows that show what the player gets, or may get, and fills them from game tables.
 * Callers go through Rewards or through hooks that Register sets on the data classes; each packs
 * its request into an args object, and the window manager hands that to the window's SetData.
 * OnInit builds the layout and ties the buttons, so SetData can rely on the children being there.
 * The reward window also keeps a callback for its end and holds back two other windows while it is
 * open.
 */
#include "widgets/reward_windows.h"

#include "data/hero/fashion_tables.h"
#include "data/hero/hero_tables.h"
#include "data/hero/server_hero_skin_data.h"
#include "data/item/drop_tables.h"
#include "data/item/player_head_table.h"
#include "data/item/server_bag_data.h"
#include "data/level/level_table.h"
#include "data/script_values.h"
#include "data/shop/server_shop_data.h"
#include "data/social/server_guild_data.h"
#include "data/social/server_mail_list.h"
#include "platform/log.h"
#include "platform/tween.h"
#include "protocol/shared.pb.h"
#include "toolkit/button.h"
#include "toolkit/graph.h"
#include "toolkit/list.h"
#include "toolkit/transition.h"
#include "ui/ui_manager.h"
#include "ui/ui_tool.h"
#include "widgets/beside_items.h"
#include "widgets/center_row.h"
#include "widgets/item_icons.h"
#include "widgets/resource_bar.h"
#include "widgets/words.h"

namespace Orvane {

void Rewards::Show(const GameMessage::rewardsInfo& rewards, std::function<void()> ended) {
    // No window will open, so the callback runs here at once; otherwise a caller that waits for
    // the end would wait for ever. It may be empty.
    if (GameEngine::IsInBattle()) return ended ? ended() : void();  // it came late; he has it, and fights by now
    auto args = std::make_shared<RewardWarningWindowArgs>();
    // A copy, because the args can outlive the caller's message.
    args->rewards = std::make_shared<GameMessage::rewardsInfo>(rewards);
    args->endEvent = std::move(ended);
    UIManager::Instance()->OpenEnforceWindow(EnforceWindowPage::RewardWarningWindow, args);
}

void Rewards::ShowBox(int dropId) {
    UIManager::Instance()->OpenEnforceWindow(EnforceWindowPage::BoxShowWarningWindow, std::make_shared<BoxWarningWindowArgs>(dropId));
}

// The hooks let the data classes ask for a window without knowing the window classes. Until this
// has run they don't lead here.
void Rewards::Register(UIManager& ui) {
    ServerMailList::showRewards = [](const GameMessage::rewardsInfo& taken) { Show(taken); };
    // Copies the function set just above, so it has to come second; before that there would be
    // nothing of this kind to copy.
    ServerGuildData::showRewards = ServerMailList::showRewards;
    ui.Register<RewardWarningWindow>(EnforceWindowPage::RewardWarningWindow);
    ui.Register<BoxShowWarningWindow>(EnforceWindowPage::BoxShowWarningWindow);
    ui.Register<DropExplainWindow>(EnforceWindowPage::DropExplainWindow);
    ui.Register<SkinGetWindow>(EnforceWindowPage::SkinGetWindow);
    ui.Register<PlayerHeadExistWindow>(EnforceWindowPage::PlayerHeadExistWindow);
    ServerHeroSkinData::ShowSkinGetWindow = [](const HeroFashionMainTableData& fashion, bool owned) {
        if (auto* manager = UIManager::Instance()) {
            // The costume window makes way before the new costume is shown.
            manager->CloseEnforceWindow(EnforceWindowPage::HeroFashionWindow);
            manager->OpenEnforceWindow(EnforceWindowPage::SkinGetWindow, std::make_shared<SkinGetArgs>(fashion.id, owned));
        }
    };
    ServerShopData::showRewards = [](const GameMessage::rewardsInfo& rewards) { Show(rewards); };
    ServerBagData::showOwnedPicture = [](const PlayerHeadTableData& picture) {
        // The args keep only the picture's address, so the row must stay alive until SetData has
        // read it.
        if (auto* manager = UIManager::Instance())
            manager->OpenEnforceWindow(EnforceWindowPage::PlayerHeadExistWindow, std::make_shared<PlayerHeadExistWindowArgs>(&picture));
    };
}

void RewardWarningWindow::OnInit() {
    for (const char* package : {"UIRes/EquipIcon", "UIRes/MaterialIcon", "UIRes/HeroIcon", "UIRes/FashionPicture"}) AddPackage(package);
    Build("UIRes/RewardWarningWindow", "RewardWarningWindow");
    Get<CommonItemList>("itemList")->SetLayoutType(CommonItemList::Layout::Vertical);
    OnTap("black", &RewardWarningWindow::CloseSelf, "OnClose");
    TapsBesideItemsMean(Get("black"), *Get<CommonItemList>("itemList")->ItemGList());
}

void RewardWarningWindow::SetData(EventArgs* args) {
    auto* given = As<RewardWarningWindowArgs>(args);
    // Leaves before End, so a request without rewards doesn't use up the callback of what is on
    // screen.
    if (!given || !given->rewards) return;
    // Must come before the new callback is stored. If rewards B arrive while A is shown, A's
    // callback is scheduled here and B's waits for the closing; the other way round A's would be
    // lost and B's would run too early.
    End();  // when it shows something else already
    endEvent = given->endEvent;
    // Hides only windows that exist by now; one opened later is not held back. UnRegisterEvent
    // shows them again.
    ShowNext(false);
    Get<CommonItemList>("itemList")->Init(*given->rewards, true);
    Celebrate();
}

void RewardWarningWindow::Celebrate() {
    if (!ContentPane()) return;
    ContentPane()->GetTransition("appear")->Play();
    UITool::ShowSign(*Get<Graph>("pos"), "RewardWarning", "a", "b", 100);
    UITool::CreatEffect(*Get<Graph>("effect"), "ui_huodewupin", 1.5f);
}

/// It has closed. A window that covers it only hides it.
void RewardWarningWindow::UnRegisterEvent() {
    Get<CommonItemList>("itemList")->Clear();
    ShowNext(true);
    End();
}

/// A new costume among the rewards, or a portrait that the player has already, has a window of its own, which waits until the
/// rewards have been seen.
void RewardWarningWindow::ShowNext(bool visible) {
    // A page that isn't open is passed over, and so are both when there is no manager.
    auto* manager = UIManager::Instance();
    for (EnforceWindowPage page : {EnforceWindowPage::SkinGetWindow, EnforceWindowPage::PlayerHeadExistWindow})
        if (Ref<EnforceWindow> next = manager ? manager->FindEnforce(page) : nullptr) next->SetVisible(visible);
}

// Shared by SetData and UnRegisterEvent. The exchange empties the field first, so a second call
// finds nothing and no callback runs twice.
void RewardWarningWindow::End() {
    // After the window manager has finished with this window: what follows may open it again.
    if (auto ended = std::exchange(endEvent, nullptr)) Tweens::After(0, ended);
}

void BoxShowWarningWindow::OnInit() {
    for (const char* package : {"UIRes/EquipIcon", "UIRes/MaterialIcon", "UIRes/HeroIcon", "UIRes/FashionPicture"}) AddPackage(package);
    Build("UIRes/BoxShowWarningWindow", "BoxShowWarningWindow");
    OnTap("BtnTouch", &BoxShowWarningWindow::CloseSelf, "OnClose");
    TapsBesideItemsMean(Get("BtnTouch"), *Get<List>("itemList"));
}

void BoxShowWarningWindow::SetData(EventArgs* args) {
    auto* given = As<BoxWarningWindowArgs>(args);
    if (!given) return;
    const DropBoxTableData* box = Tables::Get<DropDataSet>().dropBoxlist.Find(given->boxId);
    // An unknown box is logged and then shown as an empty list, so the icons of an earlier box
    // don't stay.
    if (!box) LogSystem::Error("there is no box {0}", given->boxId);
    IconBase::Fill(*Get<List>("itemList"), box ? ClientRewardListTool::GetShowItemList(box->showList) : ClientRewardListTool::Items{}, true,
                   true);
    // After the filling, since the row's width depends on how many items it has.
    CenterRow(*Get<List>("itemList"));
}

void DropExplainWindow::OnInit() {
    for (const char* package : {"UIRes/EquipIcon", "UIRes/MaterialIcon", "UIRes/HeroIcon"}) AddPackage(package);
    Build("UIRes/StoryMainWindow", "DropExplainWindow");
    OnTap("btnClose", &DropExplainWindow::CloseSelf, "OnClose");
}

// Missing args and an unknown chapter both end as a null chapter, and then both lists are filled
// with nothing instead of keeping an earlier chapter's items.
void DropExplainWindow::SetData(EventArgs* args) {
    auto* given = As<DropExplainWindowArgs>(args);
    const LevelChapterData* chapter = given ? Tables::Get<LevelDataSet>().GetChapter(given->chapter) : nullptr;
    // One filler for both lists, which differ only in their path and in the ids they take from the
    // chapter.
    auto fill = [&](const char* list, const std::vector<int>& ids) {
        ClientRewardListTool::Items items;
        for (int id : ids) items.push_back(ClientRewardListTool::ShowItem(id));
        IconBase::Fill(*Get<List>(list), items, false, true);
    };
    fill("cmptExplainContent/suitList", chapter ? chapter->dropsuitshow : std::vector<int>{});
    fill("cmptExplainContent/itemList", chapter ? chapter->dropitemshow : std::vector<int>{});
}

void SkinGetWindow::OnInit() {
    for (const char* package : {"UIRes/HeroIcon", "UIRes/FashionPicture"}) AddPackage(package);
    Build("UIRes/HeroFashionWindow", "SkinGetWindow");
    // Taken once, before any hero has been placed. SetData starts from here each time, so the
    // shifts of several heroes don't add up.
    spinePlace = Get("skinGetWindow/spine")->Position();
    OnTap("skinGetWindow/Confirm", &SkinGetWindow::CloseSelf, "OnExitFashinoWin");
    OnTap("skinGetWindow/btnShare", &SkinGetWindow::OnShare, "OnShare");
}

void SkinGetWindow::SetData(EventArgs* args) {
    auto* given = As<SkinGetArgs>(args);
    const auto& tables = Tables::Get<HeroFashionDataSet>();
    const HeroFashionMainTableData* fashion = given ? tables.HeroFashionMainList.Find(given->fasionID) : nullptr;
    // Without a table row the window is left as it was.
    if (!fashion) return;
    Ref<Graph> holder = Get<Graph>("skinGetWindow/spine");
    holder->SetPosition(spinePlace);  // each hero moves it a little
    constexpr int size = 110;
    // The hero's id is derived from the costume's group: group 12 looks for hero 120. If there is
    // none, no figure is made, but the texts are still filled.
    if (const HeroMainTableData* hero = Tables::Get<HeroDataSet>().heroMainlist.Find(fashion->herogroupid * 10))
        UITool::CreateHeroSprine(*holder, hero->id, hero->animID, fashion->spineSort, size, 0);
    Get("skinGetWindow/textSkinName")->SetText(Describe(fashion->fashionname));
    Get("skinGetWindow/textSkinDes")->SetText(Describe(fashion->des));
    // Only a costume the player owned already is looked up for a return. Without such a row the
    // page is the same as for a new costume.
    const HeroFashionCardTableData* card = given->isSell ? tables.HeroFashionCardList.Find(fashion->id) : nullptr;
    if (card) Get<ResourcesComponent>("skinGetWindow/resBar")->Init(card->returnid, card->returnnum);
    // The page is set on both paths, so a window used again doesn't keep the page of the costume
    // before.
    Get<Component>("skinGetWindow")->GetController("state")->SetPage(card ? "gain" : "frist");
}

// Hides the buttons, asks for the picture and shows them again only in the callback. If share
// never calls back, they stay hidden.
void SkinGetWindow::OnShare() {
    // The buttons are no part of the picture.
    auto show = [this](bool visible) {
        for (const char* button : {"skinGetWindow/btnShare", "skinGetWindow/Confirm"}) Get(button)->SetVisible(visible);
    };
    show(false);
    // The captured Ref keeps the window alive until the picture is taken; show holds only a bare
    // pointer to it.
    share([keep = Ref<SkinGetWindow>(this), show] { show(true); });
}

void PlayerHeadExistWindow::OnInit() {
    AddPackage("UIRes/PlayerHeadIcon");
    Build("UIRes/PersonWindow", "WarningWindow");
    OnTap("OKButton2", &PlayerHeadExistWindow::CloseSelf, "OnClose");
}

// Fills the name, the picture and what is given instead. The amount isn't compared with the bag,
// so it keeps its usual colour.
void PlayerHeadExistWindow::SetData(EventArgs* args) {
    auto* given = As<PlayerHeadExistWindowArgs>(args);
    const PlayerHeadTableData* picture = given ? given->playerHeadTableData : nullptr;
    if (!picture) return;
    Get("textName")->SetText(Describe(picture->name));
    Get("headIcon")->SetIcon(UITool::GetHeadOrFrameIcon(picture->id));
    Get<ResourcesComponent>("cmptRes")->Init(picture->convert, picture->number);
}

// The fields below are listed by name, so renaming one in the header means renaming it here too.
SCRIPT_ROW(PlayerHeadTableData, Tables::Get<PlayerHeadDataSet>().GetPlayerHeadOrFrame(id))
SCRIPT_ARGS(RewardWarningWindowArgs, rewards, endEvent)
SCRIPT_ARGS(BoxWarningWindowArgs, boxId)
SCRIPT_ARGS(DropExplainWindowArgs, chapter)
SCRIPT_ARGS(SkinGetArgs, fasionID, isSell)
SCRIPT_ARGS(PlayerHeadExistWindowArgs, playerHeadTableData)

}  // namespace Orvane
