/*
 * Plays close-ups and movies in components of a window that it only refers to, so the window's
 * content must outlive it. A close-up first clears both sides, then fills the one where the hero
 * stands. A movie can be prepared by one call and shown by a later one, with its texture kept in
 * between; the player's end callback hides it again. The pass button lets the turn jump over the
 * movie.
 */
#include "battle/hud/battle_shows.h"

#include "assets/resource_loader.h"
#include "battle/field/field_events.h"
#include "battle/field/position.h"
#include "battle/flow/battle_side.h"
#include "battle/flow/mod_battle.h"
#include "battle/flow/turn.h"
#include "data/hero/fashion_tables.h"
#include "media/media_clips.h"
#include "media/movie_player_tool.h"
#include "protocol/battle.pb.h"
#include "toolkit/graph.h"
#include "toolkit/loader.h"
#include "toolkit/transition.h"
#include "ui/ui_manager.h"
#include "ui/ui_tool.h"

namespace Orvane {
namespace {

constexpr float figureSize = 270;  ///< in percent of a hero on the field

}  // namespace

BattleShows::BattleShows(Component& content) : content(content), passButton(content.Get("PassButton")) {
    passButton->SetClick([this](EventContext&) {
        if (ModBattle* battle = ModBattle::Current()) battle->turn->JumpMovie();
        passButton->SetVisible(false);
    });
    passButton->SetVisible(false);
    content.Get("Movie")->SetVisible(false);
    EndCutIn();
}

void BattleShows::EndCutIn() {
    // Both sides are emptied, as the last close-up may have stood on either.
    for (const char* side : {"PlaySpinAnim", "PlaySpinAnimRight"}) {
        Ref<Component> place = content.Get<Component>(side);
        place->SetVisible(false);
        for (const char* holder : {"SpineLoader", "effect"}) place->Get<Graph>(holder)->SetNativeObject(nullptr);
    }
}

void BattleShows::PlaySpineAnim(const PlayBattleUISpineArg& show) {
    // Comes before the test of show.end, which asks for nothing more than this clearing. It also
    // leaves both sides hidden when no figure can be made.
    EndCutIn();
    if (show.end) return;
    bool right = FieldPosition(show.pos).OnRight();
    const auto* costume = Tables::Get<HeroFashionDataSet>().HeroFashionMainList.Find(show.fashionId);
    Ref<SceneObject> figure = UITool::CreateSpine(UIManager::Instance()->GetHeroUISpine(show.name, costume ? costume->spineSort : 0), "b");
    if (!figure) return;
    Ref<Component> place = content.Get<Component>(right ? "PlaySpinAnimRight" : "PlaySpinAnim");
    Ref<Graph> holder = place->Get<Graph>("SpineLoader");
    holder->SetNativeObject(std::make_shared<MaterialGoWrapper>(figure));
    // A negative width mirrors the figure: on the right the scale is -270, 270, 1.
    figure->SetScale({right ? -figureSize : figureSize, figureSize, 1});
    UITool::CreatEffect(*place->Get<Graph>("effect"), "BattleUISpine");
    place->SetVisible(true);
    content.GetTransition(right ? "spinanimmoveRight" : "spinanimmove")->Play();
}

void BattleShows::PlayMovie(const PlayMovieArg& wish) {
    MoviePlayerTool& player = MoviePlayerTool::Instance();
    auto end = [this] { PlayMovieEnd(); };
    if (wish.isPerpare) {
        movieMat = player.PrepareVideo(wish.movieName, end, {.autoRelease = true});
        return;
    }
    ModBattle* battle = ModBattle::Current();
    const auto* round = battle ? battle->GetCurRoundInfo() : nullptr;
    Ref<Loader> screen = content.Get<Loader>("Movie");
    screen->SetVisible(true);
    // Taking the texture out means that it serves one showing only. The name in the wish isn't
    // looked at then, so a prepared movie must be the next one shown.
    if (Ref<Texture> ready = std::exchange(movieMat, nullptr)) {
        screen->SetTexture(ready);
        player.Play();
    } else {
        screen->SetTexture(player.PlayVideo(wish.movieName, end, {.autoRelease = true}));
    }
    // The screen is asked again because PlayMovieEnd hides it, should the end callback have run
    // during the calls above. The button is for a player alone in the room or the one whose hero
    // has the current round.
    passButton->SetVisible(screen->Visible() && battle && (battle->IsSinglePlayerRoom() || (round && round->hero().owner() == SelfGuid())));
}

void BattleShows::PlayMovieEnd() {
    Ref<Loader> screen = content.Get<Loader>("Movie");
    screen->SetTexture(nullptr);
    screen->SetVisible(false);
    passButton->SetVisible(false);
}

}  // namespace Orvane
