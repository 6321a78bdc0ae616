#pragma once

#include <map>
#include <memory>
#include <string>
#include <vector>

#include "platform/behaviour.h"
#include "platform/clip.h"
#include "platform/object_template.h"
#include "platform/sequence.h"

namespace Orvane {

/// Plays sequences on its object, in scaled time. A long frame skips nothing: every clip that it crosses acts, at its
/// own instant.
class Director final : public Behaviour {
public:
    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override { Stop(); }

    const Ref<Sequence>& GetSequence() const { return sequence; }
    /// Ends what plays. None is allowed.
    void SetSequence(Ref<Sequence> newSequence);
    /// At the end it stops, or begins again.
    void SetLoop(bool value) { loop = value; }
    bool Loop() const { return loop; }

    /// All clips are made and look around now; the first of them start in the frame's own step for directors.
    void Play();
    /// Goes on if it doesn't play.
    void Resume();
    void Stop();
    /// Without a sequence it plays until the frame ends.
    bool IsPlaying() const { return playing; }

    /// Within a reaction of a clip this is the reaction's own instant.
    double Time() const { return time; }
    /// Takes effect at once: clips that are active at one of both times only stop or start, those without length at the new
    /// time play, those between are passed over.
    void SetTime(double seconds);

    /// The object that a clip's field means: one that this director knows by that key, or one below its own by path.
    SceneObject* Find(const std::string& key) const;
    /// A new copy of the template behind a key, or of the content's template with that path.
    Ref<SceneObject> Copy(const std::string& key, SceneObject* parent = nullptr) const;

    bool playsWhenEnabled = false;
    std::string plays;                                ///< the content's sequence with this path
    std::map<std::string, Ref<SceneObject>> objects;  ///< what clips refer to by key
    std::map<std::string, std::string> templates;

    FIELDS(loop, playsWhenEnabled, plays, objects, templates)

    /// The frame's step for all directors.
    static void StepAll();

private:
    using Clips = std::vector<std::unique_ptr<Clip>>;
    using Reaction = void (Clip::*)();

    void Step(double passed);
    bool Pass(double to);
    bool Call(Clip& clip, Reaction reaction);
    bool StartClip(Clip& clip);
    bool StopClip(Clip& clip);
    bool FinishClip(Clip& clip);
    bool Begin();
    void End();

    Ref<Sequence> sequence;
    std::shared_ptr<Clips> clips;  ///< of the running play, in track order
    double time = 0, length = 0;
    bool loop = false, playing = false;
    bool begun = false;    ///< had its first step since Play
    unsigned steered = 0;  ///< counts what makes the rest of a step void
    int jumps = 0;         ///< within each other
};

}  // namespace Orvane
