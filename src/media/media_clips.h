#pragma once

#include <string>
#include <vector>

#include "engine/event_system.h"
#include "media/audio_manager.h"
#include "platform/clip.h"

namespace Orvane {

/// One of several sounds.
class PlaySound final : public ClipKind<PlaySound> {
public:
    std::vector<std::string> musicNameList;
    std::vector<int> random;  ///< weights, one a name; none for equal chances
    bool isLoop = false;
    float volumeFactor = 1;
    AudioType audioType = AudioType::SkillSound;
    bool deleteOnJumpMovie = false;
    FIELDS(musicNameList, random, isLoop, volumeFactor, audioType, deleteOnJumpMovie)

    void OnStart() override;
};

/// Asks the battle's window for a full-screen movie.
struct PlayMovieArg final : EventArgs {
    bool isPerpare = false;  ///< only makes it ready
    std::string movieName;
};

/// A skill's movie: at normal speed whatever the battle's, and over as soon as the player skips it.
class PlayMovie final : public ClipKind<PlayMovie> {
public:
    std::string movieName;
    bool isPerpare = false;
    FIELDS(movieName, isPerpare)

    void OnStart() override;
    void OnFrame() override;
    void OnStop() override;

private:
    float JumpMovie();
};

/// Makes the kinds of this folder known to templates and sequences.
void RegisterMediaKinds();

}  // namespace Orvane
