/*
 * Plays a sequence by moving a time and calling reactions on its own copies of the clips. Play
 * builds the copies and puts the director on a common list; StepAll steps those that run, and Step
 * begins the play, lets time pass and wraps or ends it. A reaction may itself play, stop or jump,
 * which raises `steered`; Call notices this, and the interrupted step gives up. Local shared
 * pointers keep the clips alive until then.
 */
#include "platform/director.h"

#include <algorithm>
#include <cmath>
#include <exception>

#include "platform/clock.h"
#include "platform/log.h"
#include "platform/scene_object.h"

namespace Orvane {
namespace {

std::vector<Ref<Director>> playingDirectors;

}  // namespace

double Clip::Time() const {
    // For a start of 2 and a duration of 3, director time 4 gives 2, and 9 gives 3.
    return std::clamp(director->Time() - start, 0.0, duration);
}

void Director::OnCreated() {
    if (plays.empty()) return;
    SetSequence(Sequence::Load(plays));
    if (!sequence) LogSystem::Error("{0}: there is no sequence {1}", Owner().name, plays);
}

void Director::OnEnabled() {
    if (playsWhenEnabled) Play();
}

void Director::SetSequence(Ref<Sequence> newSequence) {
    Stop();
    sequence = std::move(newSequence);
}

void Director::Play() {
    if (clips) {
        // End sets the time to 0; keeping it lets the new clips take over at the same place.
        double from = time;
        End();
        time = from;
    }
    // The reactions called by End may have destroyed this director.
    if (!IsAlive()) return;
    playing = true;
    begun = false;
    ++steered;
    if (std::find(playingDirectors.begin(), playingDirectors.end(), this) == playingDirectors.end()) playingDirectors.emplace_back(this);
    if (!sequence) return;
    length = sequence->Length();
    if (time >= length) time = 0;
    // Each play has its own copies, because a clip carries its director and its active flag, while
    // the sequence can be shared.
    auto made = std::make_shared<Clips>();
    for (const auto& track : sequence->tracks)
        for (const auto& clip : track.clips) {
            made->push_back(clip->Copy());
            made->back()->director = this;
        }
    clips = made;
    for (const auto& clip : *made) {
        try {
            clip->OnBuild(Owner());
        } catch (const std::exception& failure) {
            LogSystem::Error("a clip of {0} failed: {1}", sequence->name, failure.what());
        }
        // OnBuild has stopped or restarted the director, so the remaining clips belong to no
        // current play.
        if (clips != made) return;
    }
}

void Director::Resume() {
    if (!playing && sequence) Play();
}

void Director::Stop() {
    if (playing) {
        End();
    } else {
        time = 0;
    }
}

/// All that is active stops, then the sequence itself.
void Director::End() {
    // Cleared before the reactions, so that a Stop from within one finds nothing left to end.
    // Clips that were not yet told of the start are not told of the stop.
    auto mine = std::exchange(clips, nullptr);
    bool told = std::exchange(begun, false);
    playing = false;
    unsigned now = ++steered;
    if (mine && told) {
        for (const auto& clip : *mine)
            if (clip->active) StopClip(*clip);
        for (const auto& clip : *mine) Call(*clip, &Clip::OnSequenceStop);
    }
    // A reaction may have begun something new, with a time of its own.
    if (now == steered) time = 0;
}

/// False when the reaction steered the director, so that the rest of the step is void.
bool Director::Call(Clip& clip, Reaction reaction) {
    unsigned before = steered;
    try {
        (clip.*reaction)();
    } catch (const std::exception& failure) {
        LogSystem::Error("a clip of {0} failed: {1}", sequence ? sequence->name : Owner().name, failure.what());
    }
    return steered == before;
}

bool Director::StartClip(Clip& clip) {
    // Set before the reaction, so that a Stop inside OnStart reaches this clip, too. A clip
    // without length gets OnStart, OnFrame and OnStop in one go.
    clip.active = true;
    if (!Call(clip, &Clip::OnStart)) return false;
    return clip.duration > 0 || FinishClip(clip);
}

bool Director::StopClip(Clip& clip) {
    clip.active = false;
    return Call(clip, &Clip::OnStop);
}

/// One more look at its very end, so that a movement arrives however slow the frames are.
bool Director::FinishClip(Clip& clip) {
    return Call(clip, &Clip::OnFrame) && StopClip(clip);
}

void Director::SetTime(double seconds) {
    if (!std::isfinite(seconds)) return;
    double to = std::max(0.0, seconds);
    if (clips) to = std::min(to, length);
    // Before the first step there is nothing to stop or start; Begin looks at the time by itself.
    if (!clips || !begun) {
        time = to;
        return;
    }
    unsigned now = ++steered;
    // Clips that set the time in OnStart or OnStop nest these calls. The eighteenth level ends the
    // play before the stack runs out.
    if (jumps > 16) {
        LogSystem::Error("the clips of {0} chase each other through time", sequence->name);
        return Stop();
    }
    auto mine = clips;
    ++jumps;
    for (size_t i = 0; i < mine->size() && now == steered; ++i) {
        Clip& clip = *(*mine)[i];
        if (clip.active && !clip.Covers(to)) StopClip(clip);
    }
    bool elsewhere = to != time;
    // Clips that stop still see the old time, those that start already see the new one.
    if (now == steered) time = to;
    for (size_t i = 0; i < mine->size() && now == steered; ++i) {
        Clip& clip = *(*mine)[i];
        // A jump to the present time doesn't play clips without length again.
        bool flash = elsewhere && clip.duration == 0 && clip.start == to;
        if (!clip.active && (flash || clip.Covers(to))) StartClip(clip);
    }
    --jumps;
}

/// What is active at the current instant starts.
bool Director::Begin() {
    auto mine = clips;
    for (const auto& clip : *mine) {
        bool flash = clip->duration == 0 && clip->start == time;
        if ((flash || clip->Covers(time)) && !StartClip(*clip)) return false;
    }
    return true;
}

/// Lets the time pass, with all that happens on the way. False when a reaction steered elsewhere.
bool Director::Pass(double to) {
    struct Moment {
        double when;
        bool starts;  ///< at one instant, ends come before starts, and starts in track order
        Clip* clip;
    };
    auto mine = clips;
    std::vector<Moment> moments;
    for (const auto& clip : *mine) {
        // A start at the present time is left out, as it has had its turn. From 0 to 3, with A
        // active until 1 and B lasting from 1 to 2, the moments are: A ends at 1, B starts at 1, B
        // ends at 2.
        bool starts = clip->start > time && clip->start <= to;
        if (starts) moments.push_back({clip->start, true, clip.get()});
        if ((clip->active || (starts && clip->duration > 0)) && clip->End() <= to) moments.push_back({clip->End(), false, clip.get()});
    }
    std::ranges::stable_sort(moments,
                             [](const Moment& a, const Moment& b) { return a.when != b.when ? a.when < b.when : a.starts < b.starts; });
    for (const Moment& moment : moments) {
        time = moment.when;
        if (!(moment.starts ? StartClip(*moment.clip) : FinishClip(*moment.clip))) return false;
    }
    time = to;
    return true;
}

void Director::Step(double passed) {
    if (!clips) {
        playing = false;
        return;
    }
    auto mine = clips;
    auto tell = [&](Reaction reaction, bool onlyActive) {
        return std::ranges::all_of(*mine, [&](const auto& clip) { return (onlyActive && !clip->active) || Call(*clip, reaction); });
    };
    if (!begun) {
        begun = true;
        // The first step passes no time, so a play shows its starting point however long the frame
        // was.
        passed = 0;
        if (!tell(&Clip::OnSequenceStart, false) || !Begin()) return;
    }
    double to = time + passed;
    // With length 2, time 1.5 and 1 second passed, `to` is 2.5: pass to 2, begin again at 0, pass
    // on to 0.5. Going round calls neither OnSequenceStop nor OnSequenceStart.
    while (to >= length) {
        if (!Pass(length)) return;
        if (!loop) return End();
        // Without a length `to` would never shrink, and this loop would not end.
        if (length <= 0) return;
        for (const auto& clip : *mine)
            if (clip->active && !StopClip(*clip)) return;
        to -= length;
        time = 0;
        if (!Begin()) return;
    }
    if (Pass(to)) tell(&Clip::OnFrame, true);
}

void Director::StepAll() {
    // By index and up to the old count, because a reaction may play other directors and so grow
    // the list. Those added wait for the next call.
    for (size_t i = 0, count = playingDirectors.size(); i < count && i < playingDirectors.size(); ++i) {
        Ref<Director> director = playingDirectors[i];
        if (director->playing && director->Running()) director->Step(Clock::Delta());
    }
    std::erase_if(playingDirectors, [](const auto& director) { return !director->playing || !director->IsAlive(); });
}

SceneObject* Director::Find(const std::string& key) const {
    auto known = objects.find(key);
    // A listed key is final: even when its object is gone, it is not tried as a path.
    return known != objects.end() ? known->second.Get() : Owner().Find(key);
}

Ref<SceneObject> Director::Copy(const std::string& key, SceneObject* parent) const {
    auto known = templates.find(key);
    Ref<ObjectTemplate> made = ObjectTemplate::Load(known == templates.end() ? key : known->second);
    return made ? made->Copy(parent) : nullptr;
}

}  // namespace Orvane
