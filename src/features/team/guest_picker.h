#pragma once

#include <functional>
#include <optional>
#include <vector>

#include "data/social/server_friend_list.h"
#include "data/team/team_args.h"
#include "toolkit/button.h"
#include "toolkit/list.h"

namespace Orvane {

class TeamDraft;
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

/// Heroes of others. A tap picks one, who then waits for a place; who comes along already is sent home.
class GuestPicker {
public:
    GuestPicker(Ref<List> list, const TeamDraft& draft, std::function<void()> sendHome, std::function<void()> picked);

    /// The player has opened it.
    void Open() { picked.reset(), list->FromTop(); }
    /// Who offers himself now.
    void Collect(TeamGuest::Kind newKind);
    bool Empty() const { return offers.empty(); }
    void Refresh() { list->RefreshList(); }
    const std::optional<TeamGuest>& Picked() const { return picked; }
    void Unpick() { picked.reset(); }

private:
    const TeamGuest* Placed() const;
    void Draw(int index, Component& row);
    void OnOffer(EventContext& context);

    Ref<List> list;
    const TeamDraft& draft;
    std::function<void()> sendHome, changed;
    TeamGuest::Kind kind = TeamGuest::Kind::Friend;
    std::vector<GuestOffer> offers;
    std::optional<TeamGuest> picked;
};

}  // namespace Orvane
