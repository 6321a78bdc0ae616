#pragma once

#include "data/hero/units.h"
#include "toolkit/button.h"
#include "widgets/beast_heads.h"
#include "widgets/tip_panel.h"

namespace Orvane {

/// A leader, in a team or to choose from.
class LeaderHead final : public Button {
public:
    void Init(const Ref<LeaderHero>& leader, HeadPicture picture = HeadPicture::Small);
    /// One of whom only this is known. Without a level none is shown.
    void Init(const HeroMainTableData& row, int level = 0, HeadPicture picture = HeadPicture::Small);
    const Ref<LeaderHero>& Leader() const { return leaderHero; }
    void ShowSLeaderTip();

private:
    Ref<LeaderHero> leaderHero;
};

/// The leader's picture with the level.
class LeaderIcon final : public Component {
public:
    void Init(const Ref<LeaderHero>& leader);
    void ShowLeaderMsgTip();

private:
    Ref<LeaderHero> leaderHero;
};

/// A leader: attributes and the skills that are equipped.
class LeaderInfoUI final : public SharedTip<LeaderInfoUI> {
public:
    static constexpr const char* component = "LeaderInfo";
    void Init(const Ref<LeaderHero>& leader);
    static void Show(const Ref<LeaderHero>& leader, Object& from);

protected:
    void OnClose() override;
};

}  // namespace Orvane
