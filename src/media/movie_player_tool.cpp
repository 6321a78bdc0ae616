/*
 * Holds a single movie with its end action and winds both up together. Create swaps in a new
 * movie, OnUpdate notices when it has ended, and Stop, End and OnUpdate all go through Finish. The
 * options decide whether Finish lets the movie go or keeps it for another showing, in which case
 * the end action is kept too.
 */
#include "media/movie_player_tool.h"

#include "assets/resource_loader.h"
#include "platform/scene_object.h"

namespace Orvane {

Ref<Movie> FindMovie(const std::string& name) {
    if (auto path = ResourceLoader::GetVideoPath(name + ".usm"); !path.empty()) return Movie::FromFile(path);
    return Movie::FromBytes(name, ResourceLoader::GetMovie(name).value_or(""));
}

MoviePlayerTool& MoviePlayerTool::Instance() {
    if (!instance) {
        Ref<SceneObject> object = SceneObject::Create("MoviePlayerTool");
        object->survivesSceneChange = true;
        instance = object->Add<MoviePlayerTool>();
    }
    return *instance;
}

void MoviePlayerTool::OnDestroyed() {
    ReleaseMovieCtrl();
    if (instance == this) instance = nullptr;
}

// The movie it replaces goes without its end action being called.
void MoviePlayerTool::Create(const std::string& name, std::function<void()> newEndAct, Options newOptions) {
    ReleaseMovieCtrl();
    movie = FindMovie(name);
    endAct = std::move(newEndAct);
    options = newOptions;
}

Ref<Texture> MoviePlayerTool::PrepareVideo(const std::string& name, std::function<void()> newEndAct, Options newOptions) {
    Create(name, std::move(newEndAct), newOptions);
    movie->Prepare();
    return movie->Picture();
}

Ref<Texture> MoviePlayerTool::PlayVideo(const std::string& name, std::function<void()> newEndAct, Options newOptions) {
    Create(name, std::move(newEndAct), newOptions);
    movie->Play();
    return movie->Picture();
}

void MoviePlayerTool::Play() {
    if (movie) movie->Play();
}

void MoviePlayerTool::Prepare() {
    if (movie) movie->Prepare();
}

void MoviePlayerTool::Pause() {
    if (movie) movie->Pause();
}

void MoviePlayerTool::ContinuePlay() {
    if (movie) movie->Resume();
}

void MoviePlayerTool::Stop() {
    if (!movie) return;
    if (options.autoRelease) endAct = nullptr;
    Finish(options.delayRelease);
}

void MoviePlayerTool::End() {
    if (!movie) return;
    auto action = options.autoRelease ? std::exchange(endAct, nullptr) : endAct;
    Finish(false);
    // Last of all: it may well start the next movie.
    if (action) action();
}

void MoviePlayerTool::OnUpdate() {
    if (!movie || movie->GetState() != Movie::State::Ended) return;
    // The action is taken out before Finish and called after it, since it may start a movie, which
    // replaces movie, endAct and options.
    auto action = options.autoRelease ? std::exchange(endAct, nullptr) : endAct;
    Finish(options.delayRelease);
    if (action) action();
}

void MoviePlayerTool::Finish(bool delayed) {
    movie->Stop();
    if (!options.autoRelease) return;
    if (delayed) {
        StartRoutine(ReleaseLater(movie));
    } else {
        ReleaseMovieCtrl();
    }
}

Routine MoviePlayerTool::ReleaseLater(Ref<Movie> which) {
    co_await Seconds(2);
    // Say a movie ends at 10 seconds and its action starts another: at 12 the two differ, and the
    // new one plays on.
    if (movie == which) ReleaseMovieCtrl();
}

void MoviePlayerTool::ReleaseMovieCtrl() {
    if (!movie) return;
    movie->Stop();
    // Disposed by hand, since a loader may still hold the texture.
    movie->Picture()->Dispose();
    movie = nullptr;
}

double MoviePlayerTool::Progress() const {
    // A paused movie gives 0 too.
    return movie && movie->GetState() == Movie::State::Playing ? movie->Time() : 0;
}

}  // namespace Orvane
