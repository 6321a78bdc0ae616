#pragma once

#include <filesystem>
#include <memory>
#include <string>

#include "platform/frame_loop.h"
#include "platform/ref.h"
#include "platform/sound.h"
#include "platform/texture.h"

namespace Orvane {

/// Plays a movie file into a texture, in real time, with its sound. One that can't be read gives a log line, shows
/// nothing and is over at once.
class Movie final : public RefCounted {
public:
    static Ref<Movie> FromFile(const std::filesystem::path& file);
    static Ref<Movie> FromBytes(std::string name, std::string bytes);

    /// Black until the first picture.
    const Ref<Texture>& Picture() const { return picture; }
    /// Draws to this one instead, in its size.
    void SetPicture(Ref<Texture> target);
    /// Shows the first picture, so that Play begins without delay.
    void Prepare();
    /// From the beginning.
    void Play();
    void Pause();
    void Resume();
    void Stop();
    /// Silent or not.
    void SetVolume(float volume) { sound->SetVolume(volume); }

    enum class State { Stopped, Playing, Paused, Ended };
    State GetState() const { return state; }
    /// Seconds since the beginning; and of the whole.
    double Time() const { return time; }
    double Length() const;

private:
    struct File;
    Movie(std::string name, std::shared_ptr<const std::string> bytes);
    ~Movie() override;
    void Step();
    void KeepStep();

    std::string name;
    std::shared_ptr<const std::string> bytes;  ///< none for a file on the disk
    std::unique_ptr<File> file;
    Ref<Texture> picture;
    Ref<AudioPlayer> sound;
    State state = State::Stopped;
    double time = 0;
    bool atBegin = true;
    FrameLoop::Seat seat;
};

}  // namespace Orvane
