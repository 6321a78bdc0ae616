#pragma once

#include "data/hero/units.h"
#include "team/fight.h"
#include "team/team_choice_window.h"

namespace Orvane {

class GuestPicker;

/// The team for a level of the story, a trial, a festival, a search for the gods, or the tower. Friends and the tower lend their heroes
/// where they do it elsewhere.
class TeamSelectionWindow : public TeamChoiceWindow {
public:
    TeamSelectionWindow();
    ~TeamSelectionWindow() override;
    EnforceWindowPage SelfPage() const override { return EnforceWindowPage::TeamSelectionWindow; }
    void RegisterEvent() override;
    /// `instance` is the trial or the festival. `tag` is the player's team to begin with, unless this kind of fight remembers another one.
    /// With `fromStory` the way back leads to the story.
    void InitShow(int sceneId, TeamTag tag, int instance, SceneTypeEnum sceneType, bool fromStory);

protected:
    void OnInit() override;
    bool Start() override;
    void OnClose() override;
    bool MayChoose(int place) override;
    void Redraw() override;
    /// Who may not come, besides what the level decides.
    virtual void AddRules(TeamSeats&) const {}
    /// The team is there, and the level is known.
    virtual void OnPrepared() {}
    const Fight& Prepared() const { return fight; }

private:
    Team FirstTeam(TeamTag tag) const;
    void ShowGuests();
    void OnGuest();
    void OnChangeMainTeam(EventArgs* args);
    void OnSubmitEditorTeam() { draft.Save(); }
    void OnTower();

    Fight fight;
    bool storyLevel = false;
    std::unique_ptr<GuestPicker> guests;
};

/// Those who have fought in this search already rest.
class SearchGodsTeamWindow final : public TeamSelectionWindow {
public:
    EnforceWindowPage SelfPage() const override { return EnforceWindowPage::SearchGodsTeamWindow; }

protected:
    void AddRules(TeamSeats& seats) const override;
};

}  // namespace Orvane
