#pragma once

#include <memory>

#include "data/hero/units.h"
#include "toolkit/component.h"

namespace Orvane {

class LeaderDevelopWindow;
class SacrificePanel;
class TalentPanel;

/// The leader's weapon alone, over the whole page: pieces of equipment are sacrificed to it, and its talents are lit.
class ArtifactView {
public:
    ArtifactView(LeaderDevelopWindow& page, Ref<Component> pane, Ref<Component> promotion);
    ~ArtifactView();
    void Open();
    /// What was chosen for the weapon stays in the bag.
    void Close();
    bool IsOpen() const { return pane->Visible(); }
    /// False when there was nothing over the view to close first.
    bool CloseTop();
    void Show(const LeaderHero& leader);
    void OnSacrificed();
    void OnTalent();
    /// Everything that the player owns is new.
    void OnSynchronised();

private:
    void ShowLight();

    LeaderDevelopWindow& page;
    const Ref<Component> pane, promotion;
    std::unique_ptr<SacrificePanel> sacrifice;
    std::unique_ptr<TalentPanel> talents;
};

}  // namespace Orvane
