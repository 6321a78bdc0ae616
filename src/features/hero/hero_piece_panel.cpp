#include "hero/hero_piece_panel.h"

#include <algorithm>

#include "data/hero/hero_requests.h"
#include "data/hero/hero_tables.h"
#include "data/hero/server_hero_data.h"
#include "data/item/items.h"
#include "data/item/server_bag_data.h"
#include "data/localized_data_tool.h"
#include "data/server_data.h"
#include "hero/hero_develop_window.h"
#include "hero/hero_list_panel.h"
#include "hero/limits.h"
#include "media/audio_manager.h"
#include "protocol/develop.pb.h"
#include "toolkit/graph.h"
#include "toolkit/list.h"
#include "toolkit/progress_bar.h"
#include "ui/ui_manager.h"
#include "ui/ui_tool.h"
#include "widgets/item_icons.h"

namespace Orvane {
namespace {

int64_t Held(const HeroPieceTableData& piece) {
    return ServerData<ServerBagData>().GetItemCount(piece.id);
}
int Quality(const HeroPieceTableData& piece) {
    const IItem* item = ItemSetMsgCtrl::GetItemTableData(piece.id);
    return item ? item->GetQuality() : 0;
}

}  // namespace

HeroPiecePanel::HeroPiecePanel(HeroDevelopWindow& frame, Ref<Component> pane, Ref<Component> infoPane, Ref<Component> resultPane)
    : DevelopPanel(frame, std::move(pane)), info(std::move(infoPane)), result(std::move(resultPane)),
      figurePlace(result->Get("Spine")->Position()) {
    auto list = Get<List>("list");
    list->SetVirtual();
    list->OnDraw([this](int index, Component& item) { Draw(index, item); });
    list->OnClickItem([this](EventContext& context) {
        if (!combining) chosen = dynamic_cast<Component&>(*context.item).Get<ItemIcon>("pieceIcon")->ItemId();
        this->frame.Redraw();
    });
    auto bar = Get<List>("ScreenBarPieceClass");
    bar->AddItemFromPool()->SetText(LocalizedDataTool::GetString("BAG_ALL"));
    for (int quality = highestQuality; quality >= lowestQuality; --quality)
        bar->AddItemFromPool()->SetText(LocalizedDataTool::GetString("HERO_QUALITY" + std::to_string(quality)));
    bar->SetSelectedIndex(0);
    bar->OnClickItem([this](EventContext&) { this->frame.Redraw(); });
    OnTap(info->Get("BtnSynthesis"), "OnClickHeroCombineButton", [this] { OnCombine(); });
    OnTap(result, "OnClickClosePieceSpine", [this] { CloseResult(); });
}

bool HeroPiecePanel::HasPieces() {
    return std::ranges::any_of(Tables::Get<HeroDataSet>().heroPiecelist, [](const HeroPieceTableData& piece) { return Held(piece) > 0; });
}

bool HeroPiecePanel::Back() {
    if (!result->Visible()) return false;
    CloseResult();
    return true;
}

void HeroPiecePanel::Show(const Ref<NormalHero>&) {
    int tag = Get<List>("ScreenBarPieceClass")->SelectedIndex(), wanted = tag > 0 ? highestQuality + 1 - tag : 0;
    pieces.clear();
    for (const HeroPieceTableData& piece : Tables::Get<HeroDataSet>().heroPiecelist)
        if (Held(piece) > 0 && (!wanted || Quality(piece) == wanted)) pieces.push_back(&piece);
    // Those that are enough come first, then the better and the more numerous.
    std::ranges::stable_sort(pieces, std::greater(), [](const HeroPieceTableData* piece) {
        return std::tuple(Held(*piece) >= piece->needNum, Quality(*piece), Held(*piece));
    });
    auto place = std::ranges::find(pieces, chosen, &HeroPieceTableData::id);
    if (place == pieces.end()) place = pieces.begin();
    chosen = pieces.empty() ? 0 : (*place)->id;
    Get<List>("list")->SetItemCount(static_cast<int>(pieces.size()));
    Get<List>("list")->RefreshList();
    Get<List>("list")->SetSelectedIndex(static_cast<int>(place - pieces.begin()));
    Get("empty")->SetVisible(pieces.empty());

    const HeroPieceTableData* piece = Tables::Get<HeroDataSet>().heroPiecelist.Find(chosen);
    int star = 0;
    const HeroMainTableData* hero = Promised(star);
    info->GetController("Fragment")->SetPage(!piece || combining ? "normal" : Held(*piece) >= piece->needNum ? "Enough" : "notEnough");
    info->Get("text")->SetText(hero ? LocalizedDataTool::GetString(hero->intro) : "");
    if (!piece) return;
    info->Get<ItemIcon>("icon")->Init(piece->id, 0);
    info->Get<ItemIcon>("icon")->Get("num")->SetVisible(false);  // the bar tells
    info->Get<ProgressBar>("PieceProgress")->SetMax(piece->needNum);
    info->Get<ProgressBar>("PieceProgress")->SetValue(static_cast<double>(Held(*piece)));
    info->Get("BtnSynthesis")->SetEnabled(Held(*piece) >= piece->needNum);
}

bool HeroPiecePanel::Lacks() const {
    const HeroPieceTableData* piece = Tables::Get<HeroDataSet>().heroPiecelist.Find(chosen);
    return piece && !combining && Held(*piece) < piece->needNum;
}

const HeroMainTableData* HeroPiecePanel::Promised(int& star) const {
    const auto& tables = Tables::Get<HeroDataSet>();
    const HeroPieceTableData* piece = tables.heroPiecelist.Find(chosen);
    const HeroCardTableData* card = piece ? tables.heroCardlist.Find(piece->heroCardID) : nullptr;
    star = card ? card->bornStar : 0;
    return card ? tables.heroMainlist.Find(card->heroID) : nullptr;
}

void HeroPiecePanel::Draw(int index, Component& item) {
    const HeroPieceTableData& piece = *pieces[static_cast<size_t>(index)];
    auto icon = item.Get<ItemIcon>("pieceIcon");
    icon->Init(piece.id, Held(piece), piece.needNum, true);
    icon->GetController("GroUp")->SetPage("Null");  // pieces are found, not made
    item.GetController("state")->SetPage(Held(piece) >= piece.needNum ? "enough" : "few");
}

/// The pieces fly together first; the list waits for them, so that it is these which combine.
void HeroPiecePanel::OnCombine() {
    const HeroPieceTableData* piece = Tables::Get<HeroDataSet>().heroPiecelist.Find(chosen);
    if (combining || !piece || Held(*piece) < piece->needNum) return;
    if (ServerData<ServerBagData>().CheckHeroesBag()) return UIManager::Instance()->ShowPopWarningByIndex("HERO_BAG_FULL");
    combining = true;
    Show(nullptr);
    if (auto* audio = AudioManager::Instance()) audio->PlayUIEffectVoic("heroChip");
    UITool::CreatEffect(*frame.EffectPlace(), "ui_hecheng", 2);
    Tweens::After(1, [this, id = piece->id] {
        combining = false;
        // What was asked before may have been answered meanwhile: the player looks at that.
        if (pane->OnStage() && !result->Visible()) SendMsgHeroPieceCombine(id);
        frame.Redraw();
    })->For(pane.Get());
}

void HeroPiecePanel::OnCombined(EventArgs* args) {
    auto* reply = As<ReplyArgs<GameMessage::GameMessage_GCHeroPieceCombineRET>>(args);
    Ref<NormalHero> hero = reply ? ServerData<ServerHeroData>().GetNormalHero(reply->msg.hero().guid()) : nullptr;
    if (!hero || !hero->heroMain) return;
    made = hero->GetGUID();
    const HeroMainTableData& row = *hero->heroMain;
    result->SetVisible(true);
    result->GetController("c1")->SetIndex(row.colorQuality);
    result->Get("HeroName")->SetText(LocalizedDataTool::GetString(row.name));
    HeroDevelopWindow::ShowStars(*result->Get<Component>("star"), hero->GetStar(), row.IsAwakened(), figurePlace.x);
    HeroDevelopWindow::ShowFigure(*result->Get<Graph>("Spine"), figurePlace, row, hero->GetFashionId(), 130);
    static constexpr std::array lights{"chouka_N", "chouka_R", "chouka_SR", "chouka_SSR", "chouka_UR"};
    auto light = static_cast<size_t>(row.colorQuality - lowestQuality);
    if (light < lights.size()) UITool::CreatEffect(*result->Get<Graph>("effectPos"), lights[light]);
}

void HeroPiecePanel::Drop() {
    Get<List>("ScreenBarPieceClass")->SetSelectedIndex(0);
    result->SetVisible(false);
    for (const char* holder : {"Spine", "effectPos"}) result->Get<Graph>(holder)->SetNativeObject(nullptr);
}

/// Back among the heroes, with the new one.
void HeroPiecePanel::CloseResult() {
    Drop();
    frame.ShowHeroes();
    frame.Heroes().ShowAll();
    frame.ShowHero(made);
    frame.Heroes().ScrollTo(made);
}

}  // namespace Orvane
