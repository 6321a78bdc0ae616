/*
 * Puts a skill's close-up or movie over the battle's window. Only one close-up stands at a time:
 * PlaySpineAnim clears the last one, then notes in curPlace the component that it fills, so that
 * EndCutIn knows what to empty. A movie can be prepared by an earlier call, whose texture waits in
 * movieMat for the next call that plays one. Close-ups without a movie share the pass button with
 * movies, so each path sets its visibility anew.
 */
#include "battle/hud/battle_shows.h"

#include "assets/resource_loader.h"
#include "battle/field/avatar.h"
#include "battle/field/avatar_effects.h"
#include "battle/field/battle_field.h"
#include "battle/field/field_events.h"
#include "battle/flow/battle_side.h"
#include "battle/flow/mod_battle.h"
#include "battle/flow/turn.h"
#include "data/constant_table.h"
#include "data/hero/fashion_tables.h"
#include "data/hero/hero_tables.h"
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

constexpr float heroSize = 270, beastSize = 54;  ///< in percent of the drawings

/// Where the unit is seen, which isn't always where messages place it.
FieldPosition SeenAt(int pos) {
    // Without a battle, a field or a unit at this position, the position itself has to do.
    ModBattle* battle = ModBattle::Current();
    const Avatar* unit = battle && battle->field ? battle->field->GetAvatarByPos(pos) : nullptr;
    return unit ? unit->realPos : FieldPosition(pos);
}

/// The hero's picture in this costume, or in the one that he always has.
int SpineSort(int fashionId, int heroId) {
    const auto& costumes = Tables::Get<HeroFashionDataSet>().HeroFashionMainList;
    const auto* costume = costumes.Find(fashionId);
    // The hero is looked up only if the costume is unknown. If his own costume isn't found either,
    // the sort is 0.
    const HeroMainTableData* hero = costume ? nullptr : Tables::Get<HeroDataSet>().heroMainlist.Find(heroId);
    if (hero) costume = costumes.Find(hero->fashionId);
    return costume ? costume->spineSort : 0;
}

void ShowSkillEffect(Graph& holder, const std::string& name, bool mirrored) {
    Ref<SceneObject> effect = AvatarEffectCtrl::EffectInit(ResourceLoader::GetSkillEffectPrefab(name));
    if (!effect) return;
    holder.SetNativeObject(std::make_shared<MaterialGoWrapper>(effect));
    // The negative x scale turns the effect round for the right side.
    effect->SetScale({mirrored ? -1.f : 1.f, 1, 1});
}

/// What stands over a way through the secret area doesn't belong into a movie.
void ShowRunBar(bool show) {
    ModBattle* battle = ModBattle::Current();
    if (battle && battle->secretRoom)
        EventSystem::Instance()->PostEvent(MessageDefine::OnSecretAreaSwitchBar, std::make_shared<BoolArg>(show));
}

}  // namespace

BattleShows::BattleShows(Component& content) : content(content), passButton(content.Get("PassButton")) {
    passButton->SetClick([this](EventContext&) {
        if (ModBattle* battle = ModBattle::Current()) battle->turn->JumpMovie();
        passButton->SetVisible(false);
    });
    passButton->SetVisible(false);
    content.Get("Movie")->SetVisible(false);
}

void BattleShows::EndCutIn() {
    // Taking curPlace away first makes a second call do nothing, so the window can call this at
    // every round's start.
    Ref<Component> place = std::exchange(curPlace, nullptr);
    if (!place) return;
    place->SetVisible(false);
    for (const char* holder : {"SpineLoader", "effect"}) place->Get<Graph>(holder)->SetNativeObject(nullptr);
    content.Get("effectPosPlaySpinAnim")->SetVisible(false);
    content.Get<Graph>("effectPosPlaySpinAnim/effectPos")->SetNativeObject(nullptr);
}

void BattleShows::PlaySpineAnim(const PlayBattleUISpineArg& show) {
    EndCutIn();
    // This request only ends a close-up. The button stays if a movie is still on the screen, as it
    // belongs to that one then.
    if (show.end) return passButton->SetVisible(content.Get("Movie")->Visible());
    FieldPosition pos = SeenAt(show.pos);
    Ref<SceneObject> figure =
        UITool::CreateSpine(UIManager::Instance()->GetHeroUISpine(show.name, SpineSort(show.fashionId, show.heroId)), "b");
    // The previous close-up is already cleared here, so a missing figure leaves the stage empty.
    if (!figure) return;
    std::string own = show.name + (pos.OnRight() ? "_right" : "_left");
    // A god beast "drake" on the right looks for a child "drake_right". Without one it uses the
    // same place and transition as heroes do on that side.
    bool hasOwn = pos.IsGodBeast() && content.GetChild(own);
    curPlace = content.Get<Component>(hasOwn ? own : pos.OnRight() ? "PlaySpinAnimRight" : "PlaySpinAnim");
    curPlace->Get<Graph>("SpineLoader")->SetNativeObject(std::make_shared<MaterialGoWrapper>(figure));
    float size = pos.IsGodBeast() ? beastSize : heroSize;
    // A hero on the right is scaled by -270, 270, and a god beast on the left by 54, 54; the sign
    // mirrors the figure.
    figure->SetScale({pos.OnRight() ? -size : size, size, 1});
    curPlace->SetVisible(true);
    if (hasOwn) return ShowGodBeast(show.name, own, show.heroId);
    UITool::CreatEffect(*curPlace->Get<Graph>("effect"), "BattleUISpine");
    content.GetTransition(pos.OnRight() ? "spinanimmoveRight" : "spinanimmove")->Play();
}

// The place's name is also the name of its transition, and its ending tells the side.
void BattleShows::ShowGodBeast(const std::string& name, const std::string& place, int heroId) {
    bool mirrored = place.ends_with("_right");
    curPlace->GetController("type")->SetPage(name);
    ShowSkillEffect(*curPlace->Get<Graph>("effect"), name + "_texiao", mirrored);
    if (heroId == ConstantDataTool::GetIntVal("godbeast_dragon_effect")) {
        content.Get("effectPosPlaySpinAnim")->SetVisible(true);
        ShowSkillEffect(*content.Get<Graph>("effectPosPlaySpinAnim/effectPos"), "godbeastdragon_texiao_02", mirrored);
    }
    content.GetTransition(place)->Play();
}

void BattleShows::PlayMovie(const PlayMovieArg& wish) {
    MoviePlayerTool& player = MoviePlayerTool::Instance();
    Ref<Loader> screen = content.Get<Loader>("Movie");
    // The movie may end when this window is long gone.
    auto end = [screen, button = passButton] {
        ShowRunBar(true);
        screen->SetTexture(nullptr);
        screen->SetVisible(false);
        button->SetVisible(false);
    };
    // Preparing changes nothing on the screen; the end callback is handed over here already, which
    // is why the later Play passes none.
    if (wish.isPerpare) {
        movieMat = player.PrepareVideo(wish.movieName, end, {.autoRelease = true});
        return;
    }
    ModBattle* battle = ModBattle::Current();
    const auto* round = battle ? battle->GetCurRoundInfo() : nullptr;
    // Alone, the player may always pass. With others only the owner of the acting hero may, and
    // nobody if no round is known.
    bool mayPass = battle && (battle->IsSinglePlayerRoom() || (round && round->hero().owner() == SelfGuid()));
    if (wish.movieName.empty()) return passButton->SetVisible(mayPass);  // a close-up of the skill's own
    screen->SetVisible(true);
    ShowRunBar(false);
    // The prepared texture is used once: taken out here, it can't show up again under the next
    // movie.
    if (Ref<Texture> ready = std::exchange(movieMat, nullptr)) {
        screen->SetTexture(ready);
        player.Play();
    } else {
        screen->SetTexture(player.PlayVideo(wish.movieName, end, {.autoRelease = true}));
    }
    // If the end callback has run by now, the screen is hidden, and the button must not come back
    // without a movie.
    passButton->SetVisible(screen->Visible() && mayPass);
}

}  // namespace Orvane
