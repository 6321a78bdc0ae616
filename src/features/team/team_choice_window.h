#pragma once

#include <memory>

#include "data/team/team_draft.h"
#include "team/start_button.h"
#include "ui/smart_res_window.h"

namespace Orvane {

class EnemyPanel;
class HeroPicker;
class TeamBoard;
class UnitPicker;

/// Puts a team together for one occasion; the player's own teams stay as they are. Scripts open these windows and then say by InitShow
/// what the team is for. Who is tapped takes the first free place, and a tap on a place frees it.
class TeamChoiceWindow : public EnforceWindow {
public:
    TeamChoiceWindow();
    ~TeamChoiceWindow() override;
    bool IsOpaqueFullScreen() override { return true; }
    void SetData(EventArgs* args) override;
    void RegisterEvent() override;

protected:
    /// What the right side shows. Where there is more to see, tabs of the layout lead to it.
    enum Side { Heroes, Leaders, Beasts };

    void OnInit() override;
    void OnHide() override;
    /// The gold button. False when nothing begins; the player has been told why.
    virtual bool Start() = 0;
    virtual void OnStartButton() { begin->Tap(); }
    virtual void OnClose() { CloseSelf(); }
    /// Somebody asks for another leader or god beast. False when he can't have one; he has been told why.
    virtual bool MayChoose(int) { return true; }
    virtual void Redraw();

    void ShowTeam(const Team& team);
    void ShowSide(Side side);
    /// The first place for a hero that is free; -1 when the player has read that there is none.
    int FreePlace() const;

    TeamDraft draft;
    std::unique_ptr<TeamBoard> board;
    std::unique_ptr<EnemyPanel> enemies;
    std::unique_ptr<StartButton> begin;

private:
    void OnPlace(int place);
    void OnHero();
    void OnQuality();

    std::unique_ptr<HeroPicker> heroes;
    std::unique_ptr<UnitPicker> leaders, beasts;
};

}  // namespace Orvane
