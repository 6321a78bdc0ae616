#pragma once

#include <functional>
#include <map>
#include <string>

#include "platform/behaviour.h"
#include "platform/movie.h"

namespace Orvane {

/// Plays short clips of the game's content into textures that clips of one size share.
class VideoTool final : public Behaviour {
public:
    static VideoTool& Instance();

    /// None when there is no such clip.
    static Ref<Texture> PlayVideo(const std::string& name, std::function<void()> endAct, bool autoPlay);
    /// Goes on with the clip that is there, or plays this one.
    static Ref<Texture> PlayPreparedVideo(const std::string& name, std::function<void()> endAct);
    /// A file that came with the client, without sound.
    static Ref<Texture> PlayVideoAtPath(const std::string& name, std::function<void()> endAct);
    static void Stop();
    static void End();
    static void Pause();
    static void Play();
    static void EnableSound(bool enable);
    static void SetSoundVolume(float volume);
    static double Progress();
    static double Length();

    Ref<Texture> GetBufferTexture(int width, int height);
    void ReleaseBufferTexture();

    void OnUpdate() override;
    void OnDestroyed() override;

private:
    Ref<Texture> Begin(Ref<Movie> newClip, const Ref<Texture>& target, std::function<void()> newEndAct, bool autoPlay);
    void ReleaseVideo();
    void SetVolume();

    static inline VideoTool* instance = nullptr;

    Ref<Movie> clip;
    std::function<void()> endAct;
    std::map<int, Ref<Texture>> bufferTexture;  ///< by width * 10000 + height
    float volume = 1;
    bool muted = false, silent = false;
};

}  // namespace Orvane
