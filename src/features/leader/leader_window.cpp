/*
 * Builds the leaders' page and keeps its parts in step with the player's data. OnInit() makes the
 * parts, InitData() returns to the first tab, and OnShown() ties the events and draws. The parts
 * send requests; the answers arrive as events, most of which end in Redraw(), where the main
 * leader is handed to the panels and the artifact view. The "skin" controller decides who rules
 * the figure: at 0 Redraw() dresses it in the leader's own costume, at 1 the wardrobe's events do.
 */
#include "leader/leader_window.h"

#include "data/constant_table.h"
#include "data/hero/collection_args.h"
#include "data/hero/fashion_tables.h"
#include "data/hero/hero_tables.h"
#include "data/hero/server_hero_data.h"
#include "data/leader/leader_tables.h"
#include "data/localized_data_tool.h"
#include "data/notice/notice_center.h"
#include "data/server_data.h"
#include "leader/artifact_view.h"
#include "leader/leader_choice.h"
#include "leader/leader_points.h"
#include "leader/leader_role.h"
#include "leader/leader_skills.h"
#include "leader/leader_weapon.h"
#include "leader/sacrifice_panel.h"
#include "media/audio_manager.h"
#include "toolkit/graph.h"
#include "ui/ui_manager.h"
#include "ui/ui_tool.h"
#include "widgets/leader_skill_tip.h"
#include "widgets/resource_bar.h"

namespace Orvane {
namespace {

constexpr float figureSize = 96;

/// Which of the figure's looks belongs to a costume.
int LookOf(int fashion) {
    // A costume missing from the table gets look 0.
    const auto* row = Tables::Get<HeroFashionDataSet>().HeroFashionMainList.Find(fashion);
    return row ? row->spineSort : 0;
}

}  // namespace

// Defaulted here, where the includes complete the types that the unique_ptr members must destroy.
LeaderDevelopWindow::LeaderDevelopWindow() = default;
LeaderDevelopWindow::~LeaderDevelopWindow() = default;

void LeaderDevelopWindow::OnInit() {
    for (const char* package : {"UIRes/SkillIcon", "UIRes/TalentPicture", "UIRes/leaderCard"}) AddPackage(package);
    Build("UIRes/LeaderDevelopWindow", "LeaderDevelopWindow");
    // The layout's own position, read before ShowModel() first moves the figure. Offsets are added
    // to this one each time; added to the current position they would pile up.
    figurePlace = Get("Spine/LeaderSpine")->Position();
    auto skillPanel = std::make_unique<LeaderSkills>(*this, Get<Component>("SkillComponent"));
    // A borrowed pointer: `panels` owns the object, and moving the unique_ptr doesn't change its
    // address.
    skills = skillPanel.get();
    panels.push_back(std::make_unique<LeaderRole>(*this, Get<Component>("PropertyPage")));
    panels.push_back(std::move(skillPanel));
    panels.push_back(std::make_unique<LeaderWeapon>(*this, Get<Component>("WeaponPage")));
    // Must stay the last panel, as OnReset() finds it through panels.back().
    panels.push_back(std::make_unique<LeaderPoints>(*this, Get<Component>("PropertyAdjust")));
    choice = std::make_unique<LeaderChoice>(*this, Get<Component>("HeroChangeComponent_FullScreen"));
    artifact = std::make_unique<ArtifactView>(*this, Get<Component>("ArtifactComponent"), Get<Component>("GradePromotion"));
    OnTap("ReturnButton", &LeaderDevelopWindow::OnBack, "OnExitUI");
    OnTap("helpBtn", &LeaderDevelopWindow::OnHelp, "OpenHelpWindow");
    OnTap("btnFashion", &LeaderDevelopWindow::OnFashion, "OnClickFashionBtn");
    OnTap("Spine/btnTouchVoice", &LeaderDevelopWindow::OnTouch, "OnClickTouchVoiceAndAnim");
    OnTap("SkillButton", &LeaderDevelopWindow::GrantTab, "OnClickWeaPage");
    Get("ChangeButton")->SetClick([this](EventContext&) { choice->Open(); });
    Get("WeaponPage/StrengthenButton")->SetClick([this](EventContext&) { artifact->Open(); });
    // The panels are all told, whichever page was left, so planned points and a waiting skill are
    // dropped at any change of page.
    Pages("paging")->OnChanged([this](EventContext&) {
        LeaderSkillInfoUI::OnHideTip();
        for (const auto& panel : panels) panel->Leave();
    });
    Get<ResourceBar>("resBar")->Add(SacrificePanel::light);
}

void LeaderDevelopWindow::InitData(EventArgs*) {
    // A mark left by an earlier visit must not make Refresh() open the wardrobe.
    inShop = false;
    Pages("paging")->SetPage("role");
    InitBackwardCallEventStack();
    AddBackwardCallEventStack(Delegate<>(this, &LeaderDevelopWindow::OnBack));
    artifact->Close();  // as it was left open when the page was closed from outside
}

void LeaderDevelopWindow::OnShown() {
    PageWindow::OnShown();
    events.On(MessageDefine::On_Change_HeroFashion, this, &LeaderDevelopWindow::OnFashionLooked, "LeaderDevelopWindow.RefreshHeroSpin");
    events.On(MessageDefine::On_Exit_HeroFashionWin, this, &LeaderDevelopWindow::OnFashionLeft,
              "LeaderDevelopWindow.RefreshExitHeroFasionWin");
    events.On(MessageDefine::LeaderHero_Change, [](EventArgs*) { UIManager::Instance()->ShowPopWarningByIndex("LEADER_CHANGE_SUCCESS"); });
    events.On(MessageDefine::Refresh_LeaderHero_Change, this, &LeaderDevelopWindow::OnChanged,
              "LeaderDevelopWindow.RefreshChangeLeaderHeroNew");
    events.On(MessageDefine::Refresh_LeaderHero_Skill, this, &LeaderDevelopWindow::OnSkills,
              "LeaderDevelopWindow.RefreshLeaderSkillChange");
    events.On(MessageDefine::Refresh_LeaderHero_PropertyPoint, this, &LeaderDevelopWindow::Redraw,
              "LeaderDevelopWindow.RefreshHeroPropertyPoint");
    events.On(MessageDefine::Refresh_LeaderHero_Reset_PropertyPoint, this, &LeaderDevelopWindow::OnReset,
              "LeaderDevelopWindow.RefreshHeroPropertyResetPoint");
    events.On(MessageDefine::Refresh_LeaderHero_Talent_Up, this, &LeaderDevelopWindow::OnTalent,
              "LeaderDevelopWindow.RefreshLeaderTalentUp");
    events.On(MessageDefine::Refresh_LeaderHero_Sacrifice, this, &LeaderDevelopWindow::OnSacrificed,
              "LeaderDevelopWindow.RefreshLeaderSacrifice");
    events.On(MessageDefine::Synchronization_UI, this, &LeaderDevelopWindow::OnSynchronised, "LeaderDevelopWindow.QuickRefresh");
    // This event goes straight to the panel, not through the window, so the panel has to outlive
    // the subscription.
    events.On(MessageDefine::On_LeaderSkillUI_Close, skills, &LeaderSkills::OnTipClosed, "LeaderDevelopWindow.OnLeaderSkillUIClose");
    RegisterDots();
    // Nobody hears the wardrobe close while the page is away.
    Pages("skin")->SetIndex(UIManager::Instance()->IsEnforceWindowOpen(EnforceWindowPage::HeroFashionWindow));
    shown = 0;  // the leader greets at every visit
    // Comes after "skin" and `shown` are set, since it reads both.
    Redraw();
}

void LeaderDevelopWindow::OnHide() {
    LeaderSkillInfoUI::OnHideTip();
    // InitData() doesn't close the list of leaders; without this the page could come back with it
    // open.
    choice->Close();
    PageWindow::OnHide();
}

void LeaderDevelopWindow::Refresh() {
    // The mark is cleared as it is read, so the wardrobe opens once and not at each later refresh.
    if (std::exchange(inShop, false)) OnFashion();
}

Ref<LeaderHero> LeaderDevelopWindow::Leader() const {
    return ServerData<ServerHeroData>().GetMainLeader();
}

bool LeaderDevelopWindow::WeaponLocked() const {
    Ref<LeaderHero> leader = Leader();
    // With guide_lock_artifact at 15, level 14 is locked and level 15 is not. No leader counts as
    // locked.
    return !leader || leader->GetLevel() < ConstantDataTool::GetIntVal("guide_lock_artifact");
}

void LeaderDevelopWindow::Redraw() {
    Ref<LeaderHero> leader = Leader();
    if (!leader || !leader->heroMain) return;
    // Another leader, or a new visit. The -1 makes ShowModel() build the figure even if the
    // costume id is the same as before. The voice stands inside the check so that ordinary
    // refreshes stay silent.
    if (shown != leader->GetGUID()) {
        shown = leader->GetGUID();
        shownFashion = -1;
        UITool::PlayHeroVoice(leader->GetConfigId());
    }
    // While costumes are tried on, a refresh must not put the leader back into his own.
    if (Pages("skin")->Index() == 0) ShowModel(leader->GetFashionId());
    Get("HeroName")->SetText(LocalizedDataTool::GetString(leader->heroMain->name));
    Get<Component>("SkillButton")->GetController("state")->SetPage(WeaponLocked() ? "lock" : "unlock");
    // Show() also resets some panels: planned points and a waiting skill are gone after this.
    for (const auto& panel : panels) panel->Show(*leader);
    artifact->Show(*leader);
    SetUpdateNotice();
}

void LeaderDevelopWindow::ShowModel(int fashion) {
    Ref<LeaderHero> leader = Leader();
    // Redraw() comes here at many events; for an unchanged costume the early return keeps the
    // figure from being rebuilt and growing again.
    if (!leader || !leader->heroMain || shownFashion == fashion) return;
    shownFashion = fashion;
    const HeroMainTableData& row = *leader->heroMain;
    auto holder = Get<Graph>("Spine/LeaderSpine");
    Vec2 place = figurePlace;
    if (row.drawingOffset.size() == 2)
        place = place + Vec2{static_cast<float>(row.drawingOffset[0]), static_cast<float>(row.drawingOffset[1])};
    holder->SetPosition(place);
    // With drawingScale 1.2 and hero_info_scale 0.5 the size is 96 * 1.2 * 0.5 = 57.6, and the
    // figure grows to it from 51.84. A hero without a scale gets the plain 96, and the constant
    // isn't applied.
    float size = row.drawingScale > 0 ? figureSize * row.drawingScale * ConstantDataTool::GetFloatVal("hero_info_scale") : figureSize;
    holder->SetScale(size * 0.9f, size * 0.9f);
    holder->SetNativeObject(std::make_shared<MaterialGoWrapper>(UITool::CreateSpine(row.animID, LookOf(fashion))));
    holder->TweenScale({size, size}, 0.2f);
}

void LeaderDevelopWindow::RegisterDots() {
    RegNoticeDot(Get<Component>("ChangeButton").Get(), TBDotAllLeaderSkillChange);
    // Of all leaders: one may join while the player looks.
    for (const LeaderMainTableData& row : Tables::Get<LeaderMainDataSet>().LeaderMainList) {
        int id = row.id;
        RegNotice(
            [this, id](bool visible, NoticeNode&) {
                choice->SetRedDot(id, visible);
                // Who leads is asked when the notice comes, not when it is registered, so the dot
                // on the tab follows a change of leader.
                if (Ref<LeaderHero> leader = Leader(); leader && leader->GetConfigId() == id)
                    Get("WeaponButton/redDot")->SetVisible(visible);
            },
            TBDotLeaderSkillChange, {id});
        for (const LeaderSkillUnlock* skill : Tables::Get<LeaderMainDataSet>().GetLeaderSkillUnlockList(id))
            RegNotice(
                [this, id, skill = skill->skillid](bool visible, NoticeNode&) {
                    // The skill list shows the main leader only, so news about another leader's
                    // skill must not light a cell there.
                    if (Ref<LeaderHero> leader = Leader(); leader && leader->GetConfigId() == id) skills->SetRedDot(skill, visible);
                },
                LDotLeaderSkillChange, {skill->skillid, id});
    }
    SetUpdateNotice();
}

void LeaderDevelopWindow::ShowTab(const char* tab) {
    // Clicks the button instead of setting the page, so that this goes the same way as the
    // player's tap.
    Get(tab)->Click();
}

/// The weapon comes with the player's level.
void LeaderDevelopWindow::GrantTab(EventContext&) {
    // The tap may already have turned the page, so a locked one is answered with the warning and a
    // return to "role".
    if (!WeaponLocked()) return;
    UIManager::Instance()->ShowPopWarningByIndex("LOCK_ARTIFACT");
    Pages("paging")->SetPage("role");
}

void LeaderDevelopWindow::OnTouch() {
    Ref<LeaderHero> leader = Leader();
    auto wrapper = std::dynamic_pointer_cast<MaterialGoWrapper>(Get<Graph>("Spine/LeaderSpine")->GetNativeObject());
    SceneObject* object = wrapper ? wrapper->Target() : nullptr;
    auto* figure = object ? object->Get<Figure>() : nullptr;
    // A tap while "b" plays is ignored, so that voice and movement don't start over in the middle.
    if (!leader || !figure || figure->Playing() == "b") return;
    UITool::PlayHeroVoice(leader->GetConfigId());
    figure->Play("b", false);
    figure->Queue("a", true);
}

void LeaderDevelopWindow::OnFashion() {
    Ref<LeaderHero> leader = Leader();
    if (!leader) return;
    auto args = std::make_shared<HeroFashionArgs>();
    args->heroType = HeroTypeEnum::Leader;
    args->from = FormSysEnum::LeaderDevelop;
    args->heroBase = leader;
    // Switched only if the wardrobe did open; at 1 without a wardrobe, Redraw() would leave the
    // figure alone.
    if (UIManager::Instance()->OpenEnforceWindow(EnforceWindowPage::HeroFashionWindow, args)) Pages("skin")->SetIndex(1);
}

void LeaderDevelopWindow::OnFashionLooked(EventArgs* args) {
    // At 0 the leader wears his own costume again, and a late event must not change it.
    if (auto* looked = As<IntArg>(args); looked && Pages("skin")->Index() == 1) ShowModel(looked->intValue);
}

void LeaderDevelopWindow::OnFashionLeft(EventArgs* args) {
    Pages("skin")->SetIndex(0);
    // An event with arguments asks for the wardrobe to be opened again at the next Refresh(). The
    // mark holds until then or until InitData(); a later event without arguments doesn't remove
    // it.
    inShop = inShop || args;
    // Takes off whatever was only tried on. ShowModel() does nothing if the figure already wears
    // this costume.
    if (Ref<LeaderHero> leader = Leader()) ShowModel(leader->GetFashionId());
}

void LeaderDevelopWindow::OnSynchronised() {
    artifact->OnSynchronised();
    Redraw();
}

/// Another one leads, or the same in new clothes.
void LeaderDevelopWindow::OnChanged() {
    choice->Close();
    Redraw();
}

void LeaderDevelopWindow::OnSkills() {
    if (auto* audio = AudioManager::Instance()) audio->PlayUIEffectVoic("UIequipmentSkill");
    Redraw();
}

void LeaderDevelopWindow::OnTalent() {
    Redraw();
    artifact->OnTalent();
}

void LeaderDevelopWindow::OnReset() {
    // The cast to a reference throws std::bad_cast if another panel has become the last.
    dynamic_cast<LeaderPoints&>(*panels.back()).OnReset();
}

void LeaderDevelopWindow::OnSacrificed() {
    artifact->OnSacrificed();
    Redraw();
}

void LeaderDevelopWindow::OnHelp() {
    UIManager::Instance()->OpenHelpWindow("Leader");
}

void LeaderDevelopWindow::OnBack() {
    // Each call undoes one layer: the skill tip, then the top of the artifact view, then the list
    // of leaders, and last the page itself. The || stops at the first success, so closing a tip
    // leaves the artifact view as it is.
    if (LeaderSkillInfoUI::OnHideTip() || artifact->CloseTop()) return;
    if (choice->IsOpen()) return choice->Close();
    Pages("paging")->SetPage("role");
    if (auto* audio = AudioManager::Instance()) audio->StopVoice();
    UIManager::Instance()->OpenBackWindowPage(this);
}

}  // namespace Orvane
