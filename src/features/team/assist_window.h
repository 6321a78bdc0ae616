#pragma once

#include <memory>
#include <optional>

#include "data/social/server_friend_list.h"
#include "data/team/team_draft.h"
#include "toolkit/button.h"
#include "toolkit/list.h"
#include "ui/smart_res_window.h"

namespace Orvane {

class TeamBoard;
struct InfiniteTowerHeroData;

/// Somebody who would come along for one fight: a friend's hero, once a day, or one of the tower's, for coins.
struct GuestOffer {
    TeamGuest guest;
    FriendPtr lender;
    const InfiniteTowerHeroData* hire = nullptr;
    int left = 0;  ///< how often he still can be hired

    bool Is(const TeamGuest* other) const { return other && other->friendGuid == guest.friendGuid && other->hireId == guest.hireId; }
    /// Why not; none when he comes.
    const char* Refusal() const;
};

/// A card of such a hero. `barred`: another one comes along already.
class GuestCard : public Button {
public:
    void Init(const GuestOffer& offer, bool placed, bool picked, bool barred);

protected:
    virtual void Show(const GuestOffer& offer) = 0;
};

class TeamEditHelpHeroHead final : public GuestCard {
public:
    void OnConstruct() override;

protected:
    void Show(const GuestOffer& offer) override;
};

class TeamEditHiredHeroHead final : public GuestCard {
public:
    void OnConstruct() override;

protected:
    void Show(const GuestOffer& offer) override;
};

/// Heroes of others for one fight: the player picks one, and then the place where he shall stand. The team's page follows each step.
class SelectAssistWindow final : public EnforceWindow {
public:
    SelectAssistWindow();
    ~SelectAssistWindow() override;
    EnforceWindowPage SelfPage() const override { return EnforceWindowPage::SelectAssistWindow; }
    bool IsOpaqueFullScreen() override { return true; }
    void SetData(EventArgs* args) override;

protected:
    void OnInit() override;
    void OnShown() override;

private:
    TeamGuest::Kind Kind() const { return hires ? TeamGuest::Kind::Hired : TeamGuest::Kind::Friend; }
    const TeamGuest* Placed() const { return draft.GuestAt(draft.PlaceOf(Kind())); }
    void Refresh();
    void Redraw();
    void DrawRow(int index, Component& row);
    void OnOffer(EventContext& context);
    void OnPlace(int place);
    void Dismiss();
    void Report(int place);

    bool hires = false;
    TeamDraft draft;
    std::unique_ptr<TeamBoard> board;
    Ref<List> list;
    std::vector<GuestOffer> offers;
    std::optional<TeamGuest> picked;
};

}  // namespace Orvane
