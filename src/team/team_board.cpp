#include "team/team_board.h"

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
#include "widgets/leader_heads.h"

namespace Orvane {
namespace {

constexpr float usualScale = 80;
constexpr Vec2 feet{80, 300};

std::string Frame(int slot) { return "heroHead" + std::to_string(slot + 1); }

}  // namespace

TeamBoard::TeamBoard(Ref<Component> given, std::function<void(int)> tapped) : pane(std::move(given)) {
    pane->Get("leaderHead")->SetClick([tapped](EventContext&) { tapped(Team::LEADER_POS); });
    pane->Get("godbeastHead")->SetClick([tapped](EventContext&) { tapped(Team::GODBEAST_POS); });
    pane->Get("godbeastEmpty")->SetClick([tapped](EventContext&) { tapped(Team::GODBEAST_POS); });
    for (int slot = 0; slot < TeamDraft::heroPlaces; ++slot)
        pane->Get(Frame(slot))->SetClick([tapped, slot](EventContext&) { tapped(slot + Team::NORMAL_HERO_POS); });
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
        if (level && draft.IsFixed(place)) {
            const EnemyPropertyData* property = Tables::Get<LevelDataSet>().GetEnemyProperty(level->storyheroproperty);
            look = {level->storyhero, property ? property->level : 0, property ? property->star : 0, 0, true};
        } else if (hero) {
            look = {hero->GetConfigId(), hero->GetLevel(), hero->GetStar(), hero->GetFashionId(), false};
        }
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
    frame->Get("name")->SetText(LocalizedDataTool::GetString(row->name));
    figure->SetPosition(feet);
    const HeroFashionMainTableData* dress = Tables::Get<HeroFashionDataSet>().HeroFashionMainList.Find(look.fashion);
    UITool::CreateHeroSprine(*figure, row->id, row->animID, dress ? dress->spineSort : 0, static_cast<int>(usualScale * row->drawingScale), 0);
}

void TeamBoard::Mark(int place) {
    for (int slot = 0; slot < TeamDraft::heroPlaces; ++slot)
        pane->Get<Component>(Frame(slot))->GetController("marked")->SetIndex(slot + Team::NORMAL_HERO_POS == place ? 1 : 0);
}

}  // namespace Orvane
