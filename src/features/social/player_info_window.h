#pragma once

#include <vector>

#include "ui/smart_res_window.h"
#include "widgets/player_actions.h"
#include "widgets/player_head.h"

namespace Orvane {

/// Another player's card, beside what was tapped: who he is, and what can be done about him.
class PlayerInfoWindow final : public EnforceWindow {
public:
    EnforceWindowPage SelfPage() const override { return EnforceWindowPage::PlayerInfoWindow; }
    void SetData(EventArgs* args) override;

protected:
    void OnInit() override;

private:
    void ShowActions(const char* list, const std::vector<PlayerAction>& shown);
    void Place();
    void OnAction(EventContext& context);
    void OnChoice(EventContext& context);
    void OnBack();
    void OnChat();
    void OnDelete();

    PlayerBrief player;
    Vec2 tapped, tappedSize;
    bool right = true;
    std::vector<PlayerAction> actions, choices;  ///< choices are those of the action that was tapped
};

}  // namespace Orvane
