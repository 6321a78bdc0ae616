/*
 * Draws a team draft on a board and passes taps on its places to the owner. Show asks LookAt what
 * each hero place should hold, compares that with the look kept in shown, and lets ShowHero
 * rebuild only the places that differ; ShowPlace then adds what depends on the fight. A long hold
 * on a hero opens his tip from the same stored look. Slots count from 0, places in the team from
 * Team::NORMAL_HERO_POS, so the two must not be mixed up.
 */
#include "widgets/team_board.h"

#include "data/constant_table.h"
#include "data/hero/fashion_tables.h"
#include "data/hero/hero_tables.h"
#include "data/hero/server_hero_data.h"
#include "data/localized_data_tool.h"
#include "data/server_data.h"
#include "data/team/team_draft.h"
#include "toolkit/graph.h"
#include "toolkit/list.h"
#include "toolkit/progress_bar.h"
#include "ui/ui_tool.h"
#include "widgets/beast_heads.h"
#include "widgets/carried_hp.h"
#include "widgets/center_row.h"
#include "widgets/hero_tips.h"
#include "widgets/holding.h"
#include "widgets/leader_heads.h"

namespace Orvane {
namespace {

constexpr float fullScale = 94, holdTime = 0.5f;
constexpr Vec2 feet{80, 300};

std::string FrameOf(int slot) {
    return "heroHead" + std::to_string(slot + 1);
}

const char* TypeOf(const TeamGuest& guest) {
    switch (guest.kind) {
        case TeamGuest::Kind::Friend: return "friend";
        case TeamGuest::Kind::Hired: return "tower";
        case TeamGuest::Kind::Partner: return "partner";
        default: return "story";
    }
}

/// The player's own, or the partner's who leads.
template <class Unit>
Ref<Unit> UnitAt(const TeamDraft& draft, int place, Ref<Unit> own) {
    // A guest hides the player's own unit even when the guest's isn't of the wanted class: the
    // cast then gives null and the head is hidden.
    const TeamGuest* guest = draft.GuestAt(place);
    return guest ? Ref<Unit>(dynamic_cast<Unit*>(guest->unit.Get())) : own;
}

}  // namespace

void ShowTeamNames(List& list, const TeamDraft& draft) {
    constexpr std::array tags{TeamTag::One, TeamTag::Two, TeamTag::Three, TeamTag::Four};
    list.Fill(tags, [&draft](Component& tab, TeamTag tag) {
        // The draft's name comes from the draft itself, which may differ from the saved team; a
        // tag without a team gets the default name.
        const Team* team = tag == draft.Shown().tag ? &draft.Shown() : ServerData<ServerTeamData>().GetTeamInfoByTag(tag);
        tab.SetText(team ? team->name : ServerTeamData::DefaultName(tag));
    });
    // Needs tags that run from 1 in the order of the tabs: value 3 selects index 2.
    list.SetSelectedIndex(static_cast<int>(draft.Shown().tag) - 1);
}

/// A finger that stays asks who that is.
TeamBoard::TeamBoard(Ref<Component> given, std::function<void(int)> tapped) : pane(std::move(given)) {
    auto bind = [&](const std::string& name, int place, std::function<bool()> tell) {
        Object* part = pane->Get(name).Get();
        Holding::Watch(*part, holdTime, std::move(tell));
        part->SetClick([tapped, part, place](EventContext&) {
            // The tap that ends a long hold has already asked for a tip and must not choose the
            // place too.
            if (!Holding::Ended(*part)) tapped(place);
        });
    };
    // The handlers belong to parts of the pane, so a Ref to it in them would make a circle that is
    // never freed.
    Component* board = pane.Get();
    bind("leaderHead", Team::LEADER_POS, [board] {
        board->Get<LeaderHead>("leaderHead")->ShowSLeaderTip();
        return true;
    });
    bind("godbeastHead", Team::GODBEAST_POS, [board] {
        board->Get<GodbeastHead>("godbeastHead")->ShowGodBeastMsgTip();
        return true;
    });
    pane->Get("godbeastEmpty")->SetClick([tapped](EventContext&) { tapped(Team::GODBEAST_POS); });
    for (int slot = 0; slot < TeamDraft::heroPlaces; ++slot) {
        // This handler keeps a pointer to the board, which must therefore stay where it was built
        // as long as the pane can be touched. An empty place has nothing to tell and returns
        // false.
        bind(FrameOf(slot), slot + Team::NORMAL_HERO_POS, [this, board, slot] {
            const Ref<NormalHero>& hero = shown[static_cast<size_t>(slot)].unit;
            if (hero) HeroInfoUI::Show(*hero, *board, shown[static_cast<size_t>(slot)].type == "partner");
            return hero != nullptr;
        });
    }
}

void TeamBoard::Show(const TeamDraft& draft) {
    const auto& roster = ServerData<ServerHeroData>();
    auto leader = UnitAt(draft, Team::LEADER_POS, roster.GetLeaderHero(draft.At(Team::LEADER_POS)));
    auto beast = UnitAt(draft, Team::GODBEAST_POS, roster.GetGodBeast(draft.At(Team::GODBEAST_POS)));
    auto leaderHead = pane->Get<LeaderHead>("leaderHead");
    leaderHead->SetVisible(leader != nullptr);
    leaderHead->Init(leader);
    auto beastHead = pane->Get<GodbeastHead>("godbeastHead");
    beastHead->SetVisible(beast != nullptr);
    beastHead->Init(beast);
    beastHead->SetGrayed(draft.IsBarred(Team::GODBEAST_POS));
    pane->Get("noBeast")->SetVisible(draft.IsBarred(Team::GODBEAST_POS));
    for (int slot = 0; slot < TeamDraft::heroPlaces; ++slot) {
        Look look = LookAt(draft, slot + Team::NORMAL_HERO_POS);
        // An empty place equals a fresh Look, so on the first call ShowHero is skipped there and
        // the layout's own state stays. ShowPlace runs each time, since seats can change while the
        // hero stays, and it must come second because it reads the look that ShowHero stores.
        if (!(shown[static_cast<size_t>(slot)] == look)) ShowHero(slot, look);
        ShowPlace(slot, draft);
    }
}

/// What the fight says of the place, and what earlier ones have left of whoever stands there.
void TeamBoard::ShowPlace(int slot, const TeamDraft& draft) {
    auto frame = pane->Get<Component>(FrameOf(slot));
    auto closed = draft.Seats().closed.find(slot + Team::NORMAL_HERO_POS);
    bool open = closed == draft.Seats().closed.end();
    frame->GetController("seat")->SetPage(open ? "open" : "closed");
    frame->Get("closedWords")->SetText(open ? "" : closed->second);
    const Ref<NormalHero>& hero = shown[static_cast<size_t>(slot)].unit;
    bool carried = hero && draft.Seats().carried != CarriedHp::None;
    frame->GetController("carried")->SetPage(carried ? "yes" : "no");
    if (carried) ShowCarriedHp(*frame->Get<ProgressBar>("hpProgress"), *hero, draft.Seats().carried);
}

TeamBoard::Look TeamBoard::LookAt(const TeamDraft& draft, int place) {
    // A guest comes first and brings his own level, star and fashion, so he can be drawn even if
    // his unit isn't known.
    if (const TeamGuest* guest = draft.GuestAt(place))
        return {
            guest->hero, guest->level, guest->star, guest->fashion, TypeOf(*guest), false, dynamic_cast<NormalHero*>(guest->unit.Get())};
    Ref<NormalHero> hero = ServerData<ServerHeroData>().GetNormalHero(draft.At(place));
    if (!hero) return {};
    // The numbers are copied, so a hero who levels up differs from the stored look although his
    // unit is the same object.
    return {hero->GetConfigId(), hero->GetLevel(), hero->GetStar(), hero->GetFashionId(), "normal", draft.StaysOutside(place), hero};
}

void TeamBoard::ShowHero(int slot, const Look& look) {
    shown[static_cast<size_t>(slot)] = look;
    const HeroMainTableData* row = Tables::Get<HeroDataSet>().heroMainlist.Find(look.hero);
    auto frame = pane->Get<Component>(FrameOf(slot));
    auto figure = frame->Get<Graph>("herospine");
    frame->GetController("goToBattle")->SetPage(row ? "yes" : "no");
    frame->GetController("heroType")->SetPage(look.type);
    frame->GetController("noUse")->SetPage(look.outside ? "yes" : "no");
    // Without a row the old figure goes, and the parts below keep their last values under the page
    // "no".
    if (!row) return figure->SetNativeObject(nullptr);
    frame->GetController("awake")->SetPage(row->IsAwakened() ? "yes" : "no");
    frame->GetController("star")->SetIndex(look.star);
    frame->Get("level")->SetText(std::to_string(look.level));
    frame->Get("max")->SetVisible(look.level >= Tables::Get<ConstantDataSet>().GetConststar_limit(look.star));
    CenterLine(*frame, {"levelWords", "level", "max"}, 6, frame->Width() - 12);
    frame->Get("name")->SetText(LocalizedDataTool::GetString(row->name));
    figure->SetPosition(feet);
    const HeroFashionMainTableData* dress = Tables::Get<HeroFashionDataSet>().HeroFashionMainList.Find(look.fashion);
    // With a configured factor of 0.8 and a drawingScale of 2, 94 * 0.8 * 2 = 150.4 is cut to 150.
    float scale = fullScale * ConstantDataTool::GetFloatVal("hero_spine_select_scale");
    UITool::CreateHeroSprine(*figure, row->id, row->animID, dress ? dress->spineSort : 0, static_cast<int>(scale * row->drawingScale), 0);
}

void TeamBoard::Mark(int place, PlaceMark mark) {
    int slot = place - Team::NORMAL_HERO_POS;
    // The places of leader and beast fall outside and are ignored. The mark's value is the page
    // number, so PlaceMark must keep the order of the pages: Fill is 2.
    if (slot >= 0 && slot < TeamDraft::heroPlaces)
        pane->Get<Component>(FrameOf(slot))->GetController("change")->SetIndex(static_cast<int>(mark));
}

void TeamBoard::ClearMarks() {
    for (int place = Team::NORMAL_HERO_POS; place < Team::MAX_TEAMMATE; ++place) Mark(place, PlaceMark::None);
}

}  // namespace Orvane
