/*
 * Runs the steps of a frame phase by phase, with routines and tweens between Regular and Late.
 * Join hands out a shared pointer while the phases keep weak ones, so a step leaves by being let
 * go. The clock advances before the first phase, and a step that throws a standard exception is
 * logged without stopping those after it.
 */
#include "platform/frame_loop.h"

#include <algorithm>
#include <array>
#include <exception>
#include <utility>
#include <vector>

#include "platform/clock.h"
#include "platform/log.h"
#include "platform/routine.h"
#include "platform/tween.h"

namespace Orvane {
namespace {

struct Step {
    int order;
    std::function<void()> run;
};

using Steps = std::vector<std::weak_ptr<Step>>;
std::array<Steps, 6> phases;
Steps* running = nullptr;  ///< the phase that takes its turn now
Steps joining;             ///< what joined it meanwhile: from the next frame on

template <class F>
void Guarded(const F& step) {
    try {
        step();
    } catch (const std::exception& failure) {
        LogSystem::Error("a step of the frame failed: {0}", failure.what());
    }
}

// Goes before the first step of a higher order, so equal ones run as they joined: a new 10 among
// 0, 10 and 20 lands before the 20.
void Insert(Steps& steps, const std::shared_ptr<Step>& step) {
    auto after = std::ranges::find_if(steps, [&](const auto& other) {
        auto held = other.lock();
        return held && held->order > step->order;
    });
    steps.insert(after, step);
}

void RunPhase(FramePhase phase) {
    auto& steps = phases[static_cast<size_t>(phase)];
    bool left = false;
    running = &steps;
    for (size_t i = 0; i < steps.size(); ++i) {
        // The lock keeps a step alive through its own call, even if it gives up its seat there.
        if (auto step = steps[i].lock()) {
            Guarded(step->run);
        } else {
            left = true;
        }
    }
    running = nullptr;
    if (left) std::erase_if(steps, [](const auto& step) { return step.expired(); });
    for (const auto& step : std::exchange(joining, {}))
        if (auto held = step.lock()) Insert(steps, held);
}

}  // namespace

FrameLoop::Seat FrameLoop::Join(FramePhase phase, int order, std::function<void()> run) {
    auto step = std::make_shared<Step>(Step{order, std::move(run)});
    auto& steps = phases[static_cast<size_t>(phase)];
    // Inserting into the running phase would shift the entries under RunPhase's index, and a step
    // could run twice.
    if (&steps == running) {
        joining.push_back(step);
    } else {
        Insert(steps, step);
    }
    return step;
}

void FrameLoop::Run(float seconds) {
    Clock::Advance(seconds);
    RunPhase(FramePhase::Input);
    RunPhase(FramePhase::Regular);
    Guarded(&Routines::RunDue);
    Guarded(&Tweens::Update);
    RunPhase(FramePhase::Late);
    RunPhase(FramePhase::Directors);
    RunPhase(FramePhase::Draw);
    Guarded(&Routines::RunEndOfFrame);
    RunPhase(FramePhase::Cleanup);
}

}  // namespace Orvane
