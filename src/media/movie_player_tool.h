#pragma once

#include <functional>
#include <string>

#include "platform/behaviour.h"
#include "platform/movie.h"

namespace Orvane {

/// The one movie that the game shows at a time. Whoever shows it puts its texture on a loader.
class MoviePlayerTool final : public Behaviour {
public:
    /// Made when it is first asked for; lives as long as the scene does.
    static MoviePlayerTool& Instance();

    struct Options {
        bool autoRelease = false;   ///< the movie goes when it stops or ends
        bool delayRelease = false;  ///< but two seconds later, so that the next screen can cover it
    };
    /// Ready to start without delay. A new movie replaces the current one. `endAct` is called when it ends.
    Ref<Texture> PrepareVideo(const std::string& name, std::function<void()> endAct, Options options);
    Ref<Texture> PlayVideo(const std::string& name, std::function<void()> endAct, Options options);
    bool HasMovie() const { return movie != nullptr; }
    void Play();
    void Prepare();
    void Pause();
    void ContinuePlay();
    /// Without the end action.
    void Stop();
    /// As if it had come to its end.
    void End();
    void ReleaseMovieCtrl();
    /// Seconds, while it plays.
    double Progress() const;

    void OnUpdate() override;
    void OnDestroyed() override;

private:
    void Create(const std::string& name, std::function<void()> newEndAct, Options newOptions);
    void Finish(bool delayed);
    Routine ReleaseLater(Ref<Movie> which);

    static inline MoviePlayerTool* instance = nullptr;

    Ref<Movie> movie;
    std::function<void()> endAct;
    Options options;
};

/// A movie of the game's content, wherever it lies: downloaded, shipped, or among the plain files. A missing one is over at
/// once.
Ref<Movie> FindMovie(const std::string& name);

}  // namespace Orvane
