/*
 * Shows what a summon brought: the heroes one at a time, then a summary of up to ten cards, and
 * separately a list of recent summons. GachaResultWindow keeps its argument and walks through the
 * hero list; running past the last hero or skipping hands that list and the new groups to
 * GachaMultResultWindow. Closing the summary or confirming a single hero posts CloseGachaResult,
 * while the handover between the two windows posts nothing, so a listener is told when the whole
 * sequence is over. GachaRecordWindow stands apart and is filled from a server reply.
 */
#include "collection/result_windows.h"

#include <algorithm>
#include <array>
#include <charconv>
#include <sstream>

#include "data/hero/collection_args.h"
#include "data/hero/hero_requests.h"
#include "data/hero/hero_tables.h"
#include "data/item/client_item_data.h"
#include "data/script_values.h"
#include "data/server_data.h"
#include "data/shop/gacha_tables.h"
#include "media/audio_manager.h"
#include "protocol/commerce.pb.h"
#include "publisher/share.h"
#include "toolkit/button.h"
#include "toolkit/graph.h"
#include "toolkit/list.h"
#include "toolkit/transition.h"
#include "ui/ui_manager.h"
#include "ui/ui_tool.h"
#include "widgets/hero_comment.h"
#include "widgets/tips.h"
#include "widgets/words.h"

namespace Orvane {
namespace {

// The layout must hold children GachaHead1 to GachaHead10. Heroes after the tenth get no card in
// the summary.
constexpr int cards = 10;

void FadeVoice() {
    if (auto* audio = AudioManager::Instance()) audio->StopSound(0.5f);
}

/// What isn't part of the picture hides while it is taken.
void ShareWithout(std::vector<Ref<Object>> buttons) {
    // Buttons that are already hidden drop out first, so the callback brings back only those that
    // were showing. With a single hero, for example, btnSkip is hidden and stays hidden
    // afterwards.
    std::erase_if(buttons, [](const auto& button) { return !button->Visible(); });
    for (const auto& button : buttons) button->SetVisible(false);
    ShareManager::Instance().OpenShareWindow([buttons] {
        for (const auto& button : buttons) button->SetVisible(true);
    });
}

}  // namespace

// The quality is the index into the table: 3 gives chouka_N and 7 gives chouka_UR. Qualities 0 to
// 2 and those outside the table give an empty string, which callers take as a sign to create no
// effect.
std::string GachaResultWindow::EffectOf(int quality) {
    constexpr std::array effects{"", "", "", "chouka_N", "chouka_R", "chouka_SR", "chouka_SSR", "chouka_UR"};
    return quality >= 0 && quality < static_cast<int>(effects.size()) ? effects[static_cast<size_t>(quality)] : "";
}

void GachaResultWindow::OnInit() {
    AddPackage("UIRes/HeroIcon");
    Build("UIRes/GachaUI", "GachaResultWindow");
    isProtectWindow = true;
    Get<Button>("btnLock")->SetChangeStateOnClick(false);  // it shows what the server says of the hero
    OnTap("Confirm", &GachaResultWindow::OnConfirm, "OnConfirm");
    OnTap("btnSkip", &GachaResultWindow::OnSkip, "OnSkip");
    OnTap("touch", &GachaResultWindow::OnNext, "OnNext");
    OnTap("btnLock", &GachaResultWindow::OnLock, "OnLock");
    OnTap("btnComment", &GachaResultWindow::OnComment, "OnComment");
    OnTap("btnShare", &GachaResultWindow::OnShare, "OnShare");
}

void GachaResultWindow::OnShown() {
    events.On(MessageDefine::OnHeroLock, this, &GachaResultWindow::ShowLock, "GachaResultWindow.OnHeroLock");
}

void GachaResultWindow::SetData(EventArgs* args) {
    auto* given = As<GachaResultWindowArg>(args);
    // With nobody to show the sequence ends here, and the message still goes out for those who
    // wait for its end.
    if (!given || given->heroList.empty()) {
        CloseSelf();
        return EventSystem::Instance()->PostEvent(MessageDefine::CloseGachaResult);
    }
    // Later taps read the list again, so the window takes shared ownership instead of keeping the
    // raw pointer. The argument must therefore already belong to a shared_ptr.
    gachaArg = std::static_pointer_cast<GachaResultWindowArg>(given->shared_from_this());
    showIndex = 0;
    // A single hero can only be confirmed. Several can be tapped through or skipped, and these
    // lead to the summary.
    bool one = given->opt == GachaNum::One;
    Get("Confirm")->SetVisible(one);
    Get("btnSkip")->SetVisible(!one);
    Get("touch")->SetTouchable(!one);
    // Made invisible first, because the transition that uses it plays only for pools with
    // showperform set to 1.
    Get("whitedown")->SetAlpha(0);
    const GachaPoolManager* pool = Tables::Get<GachaDataSet>().GachaPoolManagerList.Find(given->id);
    if (pool && pool->showperform == 1) ContentPane()->GetTransition("whitedown")->Play();
    ShowNext();
}

// Needs showIndex to be below the size of the list; SetData refuses an empty list and OnNext
// checks before each call. The index already points past the hero on show: with three heroes the
// first tap shows index 1, the second index 2, and the third finds showIndex at 3 and goes to the
// summary.
void GachaResultWindow::ShowNext() {
    hero = gachaArg->heroList[showIndex++];
    auto* audio = AudioManager::Instance();
    if (audio) audio->PlayReplaceEffect("choukayinxiao2");
    const HeroMainTableData* row = hero->heroMain;
    auto holder = Get<Graph>("HeroSpine/Spine"), light = Get<Graph>("pos");
    Ref<SceneObject> figure = row ? UIManager::Instance()->CreateHeroUISpine(row->animID, 0) : nullptr;
    if (figure) figure->SetScale({85, 85, 1});
    holder->SetNativeObject(figure ? std::make_shared<MaterialGoWrapper>(figure) : nullptr);
    // Cleared each time, since the next hero may have no figure or no effect and would otherwise
    // stand in the light of the one before.
    light->SetNativeObject(nullptr);
    if (std::string effect = row ? EffectOf(row->colorQuality) : ""; figure && !effect.empty()) UITool::CreatEffect(*light, effect);
    Get("HeroName")->SetText(row ? Describe(row->name) : "");
    Pages("star")->SetIndex(hero->GetStar());
    Pages("colorQuality")->SetIndex(row ? row->colorQuality : 0);
    ShowLock();
    // The id is captured by value, so the voice belongs to this hero even if the member has moved
    // on by the time the callback runs.
    ContentPane()->GetTransition("start")->Play([id = hero->GetConfigId()] { UITool::PlayHeroVoice(id); });
}

// Called for each new hero and again on OnHeroLock. That message may come before a hero is set,
// hence the check.
void GachaResultWindow::ShowLock() {
    if (hero) Get<Button>("btnLock")->SetSelected(hero->IsLocked());
}

void GachaResultWindow::OnNext() {
    if (gachaArg && showIndex < gachaArg->heroList.size()) ShowNext();
    else OnSkip();
}

// Also the end of the tapping, reached through OnNext. The summary gets its own argument with
// copies of the lists, and CloseGachaResult is left to that window.
void GachaResultWindow::OnSkip() {
    if (!gachaArg) return;
    FadeVoice();
    auto all = std::make_shared<GachaMultResultWindowArgs>();
    all->heroList = gachaArg->heroList;
    all->newGroups = gachaArg->newGroups;
    CloseSelf();
    UIManager::Instance()->OpenEnforceWindow(EnforceWindowPage::GachaMultResultWindow, all);
}

void GachaResultWindow::OnConfirm() {
    FadeVoice();
    // Read before the window closes, so the last step doesn't depend on what closing does to its
    // state.
    bool guide = gachaArg && gachaArg->guide;
    CloseSelf();
    EventSystem::Instance()->PostEvent(MessageDefine::CloseGachaResult);
    if (guide) UIManager::Instance()->OpenBackWindowPage();
}

void GachaResultWindow::OnComment() {
    if (hero) GetHeroComment(hero->GetConfigId(), nullptr, NameOf(SelfPage()));
}

// Asks for the opposite of the present state and leaves the button as it is; ShowLock turns it
// when OnHeroLock arrives.
void GachaResultWindow::OnLock() {
    if (hero) SendMsgSetLockHero(hero->GetGUID(), !hero->IsLocked());
}

void GachaResultWindow::OnShare() {
    ShareWithout({Get("btnShare"), Get("btnLock"), Get("btnComment"), Get("Confirm"), Get("btnSkip")});
}

void IconHeroCardMid::Init(const NormalHero& hero, bool isNew) {
    const HeroMainTableData* row = hero.heroMain;
    if (!row) return;
    GetController("colorQuality")->SetIndex(row->colorQuality);
    GetController("star")->SetIndex(hero.GetStar());
    GetController("awake")->SetIndex(row->IsAwakened());
    Get("icon")->SetIcon(UITool::GetHeroIconPVP(row->Icon));
    Get("heroName")->SetText(Describe(row->name));
    Get("new")->SetVisible(isNew);
    constexpr int rare = 6;
    Ref<Graph> effect = Get<Graph>("effect");
    effect->SetVisible(row->colorQuality >= rare);
    // The effect is made once and then only shown or hidden, so a card that is filled again
    // doesn't get a second one.
    if (row->colorQuality >= rare && effect->IsEmpty()) UITool::CreatEffect(*effect, "ui_chouka_ssrur");
}

void GachaMultResultWindow::OnInit() {
    AddPackage("UIRes/HeroIconPVP");
    Build("UIRes/GachaUI", "SettlementWindow");
    isProtectWindow = true;
    for (int card = 1; card <= cards; ++card) OnTap("GachaHead" + std::to_string(card), &GachaMultResultWindow::OnHero, "OnClickHero");
    OnTap("btnClose", &GachaMultResultWindow::OnClose, "OnClose");
    OnTap("btnShare", &GachaMultResultWindow::OnShare, "OnShare");
}

// An empty argument goes through OnClose, so CloseGachaResult is posted in that case too.
void GachaMultResultWindow::SetData(EventArgs* args) {
    auto* given = As<GachaMultResultWindowArgs>(args);
    if (!given || given->heroList.empty()) return OnClose();
    heroes = given->heroList;
    int best = 0;
    // Cards count from 1 and heroes from 0. The best quality among the cards picks the common
    // light: qualities 3, 5 and 4 give 5, which is chouka_SR.
    for (size_t i = 0; i < cards; ++i) {
        Ref<IconHeroCardMid> card = Get<IconHeroCardMid>("GachaHead" + std::to_string(i + 1));
        card->SetVisible(i < heroes.size());
        const HeroMainTableData* row = i < heroes.size() ? heroes[i]->heroMain : nullptr;
        if (!row) continue;
        // New is judged by group, so two cards of the same new group both carry the mark.
        card->Init(*heroes[i], given->newGroups.contains(row->idgroup));
        best = std::max(best, row->colorQuality);
    }
    auto light = Get<Graph>("pos");
    light->SetNativeObject(nullptr);
    if (std::string effect = GachaResultWindow::EffectOf(best); !effect.empty()) UITool::CreatEffect(*light, effect);
}

// One handler serves all the cards and reads the number from the sender's name: GachaHead7 gives 7
// and so heroes[6]. If no number can be read, card stays 0 and nothing opens.
void GachaMultResultWindow::OnHero(EventContext& context) {
    size_t card = 0;
    const std::string& name = context.sender->name;
    std::from_chars(name.data() + std::string_view("GachaHead").size(), name.data() + name.size(), card);
    if (card >= 1 && card <= heroes.size()) Tips::ShowHeroAndCardTip(ClientRewardListTool::ShowItem(heroes[card - 1]->Info()));
}

void GachaMultResultWindow::OnShare() {
    ShareWithout({Get("btnShare"), Get("btnClose")});
}

void GachaMultResultWindow::OnClose() {
    CloseSelf();
    EventSystem::Instance()->PostEvent(MessageDefine::CloseGachaResult);
}

void GachaRecordWindow::OnInit() {
    Build("UIRes/GachaUI", "RecordWindow");
    OnTap("close", &GachaRecordWindow::CloseSelf, "OnClose");
}

void GachaRecordWindow::SetData(EventArgs* args) {
    auto* given = As<ReplyArgs<GameMessage::GameMessage_GCRequestGachaRecordRET>>(args);
    constexpr size_t most = 10;
    std::vector<std::pair<std::string, const HeroCardTableData*>> summoned;
    for (const auto& record : given ? given->msg.gacharecord() : google::protobuf::RepeatedPtrField<GameMessage::GachaRecord>()) {
        std::istringstream ids(record.gachadata());
        // A record holds ids separated by semicolons, and each becomes a row with the record's
        // time. The limit of ten counts across all records and is checked before the next id is
        // read; ids without a card in the table use up no place.
        for (std::string id; summoned.size() < most && std::getline(ids, id, ';');) {
            int number = 0;
            std::from_chars(id.data(), id.data() + id.size(), number);
            if (const auto* card = Tables::Get<HeroDataSet>().heroCardlist.Find(number)) summoned.emplace_back(record.gachatime(), card);
        }
    }
    Get<List>("listRecord")->FromTop().Fill(summoned, [](Component& row, const auto& one) {
        row.Get("date")->SetText(one.first);
        row.Get("heroName")->SetText(Describe(one.second->GetName()));
        row.GetController("rare")->SetIndex(one.second->GetQuality());
    });
    Pages("empty")->SetIndex(summoned.empty());
}

SCRIPT_ARGS(GachaRetArgs, heroes, newGroups)
SCRIPT_ARGS(GachaResultWindowArg, guide, id, opt, heroList, newGroups)
SCRIPT_ARGS(GachaMultResultWindowArgs, heroList, newGroups)

}  // namespace Orvane
