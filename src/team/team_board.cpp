/*
 * Draws a draft on the pane and turns touches into places of the team. Show() works out a Look for
 * each hero's place, from the level's own hero or the player's, and ShowHero() runs only where
 * that differs from what `shown` remembers, so figures aren't built again at every redraw. A tap
 * hands its place to `tapped`, while a finger held for half a second brings up details. The hold
 * handlers of the heroes read `shown` too, to learn who stands there.
 */
#include "team/team_board.h"

#include "data/constant_table.h"
#include "data/hero/fashion_tables.h"
#include "data/hero/hero_tables.h"
#include "data/hero/server_hero_data.h"
#include "data/level/level_table.h"
#include "data/localized_data_tool.h"
#include "data/server_data.h"
#include "team/team_draft.h"
#include "toolkit/graph.h"
#include "ui/ui_tool.h"
#include "widgets/beast_heads.h"
#include "widgets/hero_tips.h"
#include "widgets/holding.h"
#include "widgets/leader_heads.h"

namespace Orvane {
namespace {

constexpr float usualScale = 80, holdTime = 0.5f;
constexpr Vec2 feet{80, 300};

std::string Frame(int slot) { return "heroHead" + std::to_string(slot + 1); }

}  // namespace

/// A finger that stays asks who that is.
TeamBoard::TeamBoard(Ref<Component> given, std::function<void(int)> tapped) : pane(std::move(given)) {
    // `tapped` is copied into each click handler, because the handlers outlive this constructor. A
    // click is ignored when Holding reports that a hold has ended, so asking who that is doesn't
    // also choose the place.
    auto bind = [&](const std::string& name, int place, std::function<bool()> tell) {
        Object* part = pane->Get(name).Get();
        Holding::Watch(*part, holdTime, std::move(tell));
        part->SetClick([tapped, part, place](EventContext&) {
            if (!Holding::Ended(*part)) tapped(place);
        });
    };
    Component* board = pane.Get();
    bind("leaderHead", Team::LEADER_POS, [board] {
        board->Get<LeaderHead>("leaderHead")->ShowSLeaderTip();
        return true;
    });
    bind("godbeastHead", Team::GODBEAST_POS, [board] {
        board->Get<GodbeastHead>("godbeastHead")->ShowGodBeastMsgTip();
        return true;
    });
    // The beast's head is hidden while no beast is in the team, so the empty place needs a handler
    // of its own.
    pane->Get("godbeastEmpty")->SetClick([tapped](EventContext&) { tapped(Team::GODBEAST_POS); });
    for (int slot = 0; slot < TeamDraft::heroPlaces; ++slot) {
        bind(Frame(slot), slot + Team::NORMAL_HERO_POS, [this, board, slot] {
            // Looked up when the finger stays, not when the handler is made, so it finds whoever
            // stands there now. The level's own hero and an empty place have guid 0.
            Ref<NormalHero> hero = ServerData<ServerHeroData>().GetNormalHero(shown[static_cast<size_t>(slot)].guid);
            if (hero) HeroInfoUI::Show(*hero, *board);
            return hero != nullptr;
        });
    }
}

void TeamBoard::Show(const TeamDraft& draft, const LevelInfoData* level) {
    const auto& roster = ServerData<ServerHeroData>();
    Ref<LeaderHero> leader = roster.GetLeaderHero(draft.At(Team::LEADER_POS));
    Ref<GodBeast> beast = roster.GetGodBeast(draft.At(Team::GODBEAST_POS));
    auto leaderHead = pane->Get<LeaderHead>("leaderHead");
    leaderHead->SetVisible(leader != nullptr);
    leaderHead->Init(leader);
    auto beastHead = pane->Get<GodbeastHead>("godbeastHead");
    beastHead->SetVisible(beast != nullptr);
    beastHead->Init(beast);
    beastHead->SetGrayed(!draft.BeastsMayCome());
    pane->Get("noBeast")->SetVisible(!draft.BeastsMayCome());
    for (int slot = 0; slot < TeamDraft::heroPlaces; ++slot) {
        int place = slot + Team::NORMAL_HERO_POS;
        Ref<NormalHero> hero = roster.GetNormalHero(draft.At(place));
        Look look;
        // The level's own hero covers whatever the draft holds at this place. Without a property
        // row, his level and star are shown as 0.
        if (level && draft.IsFixed(place)) {
            const EnemyPropertyData* property = Tables::Get<LevelDataSet>().GetEnemyProperty(level->storyheroproperty);
            look = {level->storyhero, property ? property->level : 0, property ? property->star : 0, 0, true};
        } else if (hero) {
            look = {hero->GetConfigId(), hero->GetLevel(), hero->GetStar(), hero->GetFashionId(), false, hero->GetGUID()};
        }
        // `shown` has four entries, so heroPlaces must not exceed four.
        if (!(shown[static_cast<size_t>(slot)] == look)) ShowHero(slot, look);
    }
}

void TeamBoard::ShowHero(int slot, const Look& look) {
    shown[static_cast<size_t>(slot)] = look;
    const HeroMainTableData* row = Tables::Get<HeroDataSet>().heroMainlist.Find(look.hero);
    auto frame = pane->Get<Component>(Frame(slot));
    auto figure = frame->Get<Graph>("herospine");
    frame->GetController("goToBattle")->SetPage(row ? "yes" : "no");
    frame->GetController("heroType")->SetPage(look.guest ? "story" : "normal");
    if (!row) return figure->SetNativeObject(nullptr);
    frame->GetController("star")->SetIndex(look.star);
    frame->Get("level")->SetText(std::to_string(look.level));
    frame->Get("max")->SetVisible(look.level >= Tables::Get<ConstantDataSet>().GetConststar_limit(look.star));
    frame->Get("name")->SetText(LocalizedDataTool::GetString(row->name));
    figure->SetPosition(feet);
    const HeroFashionMainTableData* dress = Tables::Get<HeroFashionDataSet>().HeroFashionMainList.Find(look.fashion);
    // The cast cuts off fractions: a drawingScale of 1.01 gives 80.8 and so 80. Without a fashion
    // row the figure gets spineSort 0.
    UITool::CreateHeroSprine(*figure, row->id, row->animID, dress ? dress->spineSort : 0, static_cast<int>(usualScale * row->drawingScale), 0);
}

// Sets the mark of each hero's frame, so the earlier one goes at the same time. A place outside
// the heroes' range, such as -1, clears them all.
void TeamBoard::Mark(int place) {
    for (int slot = 0; slot < TeamDraft::heroPlaces; ++slot)
        pane->Get<Component>(Frame(slot))->GetController("marked")->SetIndex(slot + Team::NORMAL_HERO_POS == place ? 1 : 0);
}

}  // namespace Orvane
