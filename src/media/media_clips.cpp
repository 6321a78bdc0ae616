/*
 * Lets a skill's timeline play sounds and movies within the running battle. The movie clip sets
 * normal speed, posts an event that asks for the movie and then looks each frame for the player's
 * wish to skip. Skipping moves the director to the clip's end and ends the movie in the player
 * tool. When the clip stops, the battle resets its speed.
 */
#include "media/media_clips.h"

#include "engine/script/class.h"
#include "media/battle_media.h"
#include "media/movie_player_tool.h"
#include "media/sound_components.h"
#include "platform/clock.h"
#include "platform/director.h"
#include "platform/field_reader.h"

namespace Orvane {

void PlaySound::OnStart() {
    const BattleMedia* battle = BattleMedia::Current();
    AudioManager* audio = AudioManager::Instance();
    if (!audio) return;
    audio->PlayRandomEffect(musicNameList, random,
                            {.loop = isLoop,
                             .volumeFactor = volumeFactor,
                             .type = audioType,
                             .delOnJumpMovie = deleteOnJumpMovie,
                             .timeScaleBase = battle ? battle->GetBaseTimeScale() : 1});
}

void PlayMovie::OnStart() {
    BattleMedia* battle = BattleMedia::Current();
    if (!battle) return;
    // A movie passed over here leaves the speed alone and reports neither its beginning nor the
    // skipped seconds.
    if (battle->SkipsMovies()) {
        JumpMovie();
        return;
    }
    Clock::SetTimeScale(1);
    auto args = std::make_shared<PlayMovieArg>();
    args->isPerpare = isPerpare;
    args->movieName = movieName;
    EventSystem::Instance()->PostEvent(MessageDefine::PlayMovie, args);
    battle->MovieBegins();
}

void PlayMovie::OnFrame() {
    BattleMedia* battle = BattleMedia::Current();
    if (!battle || !battle->TakeJumpRequest()) return;
    battle->SendJumpMovie(JumpMovie());
    battle->ResetTimeScale();
}

void PlayMovie::OnStop() {
    if (BattleMedia* battle = BattleMedia::Current()) battle->ResetTimeScale();
}

/// Passes over the rest of it; gives the seconds.
float PlayMovie::JumpMovie() {
    // Taken before the director moves: with a duration of 5 and a time of 2, 3 seconds are
    // skipped.
    auto skipped = static_cast<float>(duration) - static_cast<float>(Time());
    GetDirector().SetTime(End());
    // Also runs the end action of the movie on show, if it has one.
    MoviePlayerTool::Instance().End();
    if (AudioManager* audio = AudioManager::Instance()) audio->ClearMovieSound();
    return skipped;
}

void RegisterMediaKinds() {
    Clip::Register<PlaySound>("PlaySound");
    Clip::Register<PlayMovie>("PlayMovie");
    Behaviour::Register<AutoPlaySound>("AutoPlaySound");
    Behaviour::Register<AutoPlaySoundEffect>("AutoPlaySoundEffect");
    Behaviour::Register<AudioEffectController>("AudioEffectController");
    Behaviour::Register<PlayBGM>("PlayBGM");
    Behaviour::Register<PlayVoice>("PlayVoice");
}

SCRIPT_ARGS(PlayMovieArg, movieName, isPerpare)

}  // namespace Orvane
