/*
 * Plays one clip at a time, drawn into a texture that the caller gets back. The static methods
 * reach the single tool through Instance, which makes it when needed; Begin sets up a clip, and
 * OnUpdate ends it through End. A new clip drops the old one and its end action uncalled. Volume
 * is kept apart from muting and from the silence of a clip, so that sound can come back at its old
 * level.
 */
#include "media/video_tool.h"

#include "assets/resource_loader.h"
#include "platform/files.h"
#include "platform/scene_object.h"

namespace Orvane {

VideoTool& VideoTool::Instance() {
    if (!instance) instance = SceneObject::Create("VideoTool")->Add<VideoTool>();
    return *instance;
}

void VideoTool::OnDestroyed() {
    // Before instance is cleared, as Stop goes through Instance and would otherwise make a new
    // tool.
    Stop();
    ReleaseBufferTexture();
    if (instance == this) instance = nullptr;
}

Ref<Texture> VideoTool::Begin(Ref<Movie> newClip, const Ref<Texture>& target, std::function<void()> newEndAct, bool autoPlay) {
    ReleaseVideo();
    clip = std::move(newClip);
    // After ReleaseVideo, which clears endAct.
    endAct = std::move(newEndAct);
    clip->SetPicture(target);
    SetVolume();
    clip->Prepare();
    if (autoPlay) clip->Play();
    return target;
}

Ref<Texture> VideoTool::PlayVideo(const std::string& name, std::function<void()> newEndAct, bool autoPlay) {
    auto bytes = ResourceLoader::GetMovie(name);
    // The clip that plays now goes on when the name isn't found.
    if (!bytes) return nullptr;
    VideoTool& tool = Instance();
    tool.silent = false;
    Ref<Movie> found = Movie::FromBytes(name, std::move(*bytes));
    Ref<Texture> target = tool.GetBufferTexture(found->Picture()->Width(), found->Picture()->Height());
    return tool.Begin(found, target, std::move(newEndAct), autoPlay);
}

Ref<Texture> VideoTool::PlayPreparedVideo(const std::string& name, std::function<void()> newEndAct) {
    VideoTool& tool = Instance();
    // With a clip at hand, name and newEndAct go unused: the clip keeps the action it was begun
    // with.
    if (!tool.clip) return PlayVideo(name, std::move(newEndAct), true);
    Play();
    return tool.clip->Picture();
}

Ref<Texture> VideoTool::PlayVideoAtPath(const std::string& name, std::function<void()> newEndAct) {
    VideoTool& tool = Instance();
    tool.silent = true;
    return tool.Begin(Movie::FromFile(DeviceFolders::Current().shipped / (name + ".mp4")), Texture::Blank(1280, 720), std::move(newEndAct),
                      true);
}

void VideoTool::Stop() {
    VideoTool& tool = Instance();
    tool.endAct = nullptr;
    tool.ReleaseVideo();
}

void VideoTool::End() {
    VideoTool& tool = Instance();
    // ReleaseVideo clears the action, so it is taken out first; it is called last because it may
    // start the next clip.
    auto action = std::exchange(tool.endAct, nullptr);
    tool.ReleaseVideo();
    if (action) action();
}

void VideoTool::OnUpdate() {
    if (clip && clip->GetState() == Movie::State::Ended) End();
}

void VideoTool::Pause() {
    if (auto& clip = Instance().clip) clip->Pause();
}

void VideoTool::Play() {
    auto& clip = Instance().clip;
    if (!clip || clip->GetState() == Movie::State::Playing) return;
    if (clip->GetState() == Movie::State::Paused) {
        clip->Resume();
    } else {
        clip->Play();
    }
}

void VideoTool::EnableSound(bool enable) {
    Instance().muted = !enable;
    Instance().SetVolume();
}

void VideoTool::SetSoundVolume(float value) {
    Instance().volume = value;
    Instance().SetVolume();
}

void VideoTool::SetVolume() {
    // With a volume of 0.6, muting gives 0 and unmuting 0.6 again, unless the clip is silent.
    if (clip) clip->SetVolume(muted || silent ? 0 : volume);
}

double VideoTool::Progress() {
    const auto& clip = Instance().clip;
    return clip && clip->GetState() == Movie::State::Playing ? clip->Time() : 0;
}

double VideoTool::Length() {
    const auto& clip = Instance().clip;
    return clip && clip->GetState() == Movie::State::Playing ? clip->Length() : 0;
}

Ref<Texture> VideoTool::GetBufferTexture(int width, int height) {
    // 1280 by 720 gives 12800720; heights below 10000 keep the keys apart.
    Ref<Texture>& texture = bufferTexture[width * 10000 + height];
    if (!texture || !texture->IsAlive()) texture = Texture::Blank(width, height);
    return texture;
}

void VideoTool::ReleaseBufferTexture() {
    for (const auto& [size, texture] : bufferTexture) texture->Dispose();
    bufferTexture.clear();
}

void VideoTool::ReleaseVideo() {
    endAct = nullptr;
    if (!clip) return;
    clip->Stop();
    clip = nullptr;
}

}  // namespace Orvane
