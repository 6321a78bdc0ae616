/*
 * Shows the weapon view over the leader page and shares its work between a sacrifice panel and a
 * talent panel. Open makes the pane visible and fills both panels; later news from the page is
 * passed on to them only while the pane is visible. That visibility is the sole record of whether
 * the view is open.
 */
#include "leader/artifact_view.h"

#include "data/item/server_bag_data.h"
#include "data/server_data.h"
#include "leader/leader_window.h"
#include "leader/sacrifice_panel.h"
#include "leader/talent_panel.h"
#include "ui/window_fit.h"
#include "widgets/resource_bar.h"

namespace Orvane {

ArtifactView::ArtifactView(LeaderDevelopWindow& page, Ref<Component> newPane, Ref<Component> newPromotion)
    : page(page), pane(std::move(newPane)), promotion(std::move(newPromotion)),
      sacrifice(std::make_unique<SacrificePanel>(page, pane->Get<Component>("Sacrifice"), promotion)),
      talents(std::make_unique<TalentPanel>(page, pane->Get<Component>("openlight"))) {
    pane->Get("ReturnButton3")->SetClick([this](EventContext&) { Close(); });
    promotion->Get("TriggerComponent/n1")->SetClick([this](EventContext&) { promotion->SetVisible(false); });
}

// Defined here, where both panel types are complete, as the unique_ptrs need.
ArtifactView::~ArtifactView() = default;

void ArtifactView::Open() {
    Ref<LeaderHero> leader = page.Leader();
    if (!leader) return;
    for (const char* package : {"UIRes/TalentPicture", "UIRes/EquipmentWindow", "UIRes/EquipIcon", "UIRes/MaterialIcon"})
        page.AddPackageToPool(package);
    pane->GetController("Sacrifice")->SetPage("Sacrifice");
    // Must come before Show, which returns at once while the pane is hidden.
    pane->SetVisible(true);
    WindowFit::CheckScreenWidth(*pane);
    sacrifice->Open();
    Show(*leader);
}

void ArtifactView::Close() {
    if (!IsOpen()) return;
    pane->SetVisible(false);
    promotion->SetVisible(false);
    sacrifice->Leave();
    talents->Leave();
}

// Closes one layer per call: the promotion, then the sacrifice panel's tip, then the view itself.
// Returns true whenever the view was open, and false only if it was closed already.
bool ArtifactView::CloseTop() {
    if (!IsOpen()) return false;
    if (promotion->Visible()) promotion->SetVisible(false);
    else if (!sacrifice->CloseTip()) Close();
    return true;
}

void ArtifactView::Show(const LeaderHero& leader) {
    if (!IsOpen()) return;
    sacrifice->Show(leader);
    talents->Show(leader);
    ShowLight();
}

void ArtifactView::ShowLight() {
    int light = SacrificePanel::light;
    pane->Get<ResourcesComponent>("ownResources")->Init(light, ServerData<ServerBagData>().GetItemCount(light));
}

void ArtifactView::OnSacrificed() {
    if (IsOpen()) sacrifice->OnSacrificed();
    // Outside the check, so the amount is refreshed even while the view is closed.
    ShowLight();
}

void ArtifactView::OnSynchronised() {
    if (IsOpen()) sacrifice->OnSynchronised();
}

void ArtifactView::OnTalent() {
    if (IsOpen()) talents->OnLit();
    ShowLight();
}

}  // namespace Orvane
