#include "platform/frame_loop.h"

#include <algorithm>
#include <array>
#include <exception>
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

std::array<std::vector<std::weak_ptr<Step>>, 6> phases;

template <class F>
void Guarded(const F& step) {
    try {
        step();
    } catch (const std::exception& failure) {
        LogSystem::Error("a step of the frame failed: {0}", failure.what());
    }
}

void RunPhase(FramePhase phase) {
    auto& steps = phases[static_cast<size_t>(phase)];
    bool left = false;
    for (size_t i = 0; i < steps.size(); ++i) {
        if (auto step = steps[i].lock()) {
            Guarded(step->run);
        } else {
            left = true;
        }
    }
    if (left) std::erase_if(steps, [](const auto& step) { return step.expired(); });
}

}  // namespace

FrameLoop::Seat FrameLoop::Join(FramePhase phase, int order, std::function<void()> run) {
    auto step = std::make_shared<Step>(Step{order, std::move(run)});
    auto& steps = phases[static_cast<size_t>(phase)];
    auto after = std::ranges::find_if(steps, [order](const auto& other) {
        auto held = other.lock();
        return held && held->order > order;
    });
    steps.insert(after, step);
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
