#pragma once

#include <functional>
#include <memory>

namespace Orvane {

/// The steps of a frame that others join, in this order. Between Regular and Late, routines that are due go on, then
/// tweens move; after Draw come the routines that wait for the end of the frame.
enum class FramePhase { Input, Regular, Late, Directors, Draw, Cleanup };

/// Runs frames. Each part of the client joins the phase where its work belongs.
class FrameLoop {
public:
    /// Keeps a step in the loop; the step leaves with it.
    using Seat = std::shared_ptr<void>;

    /// Steps of a phase run by `order`, then in the order in which they joined. A failing step is logged; the rest
    /// runs.
    [[nodiscard]] static Seat Join(FramePhase phase, int order, std::function<void()> step);

    /// One frame, `seconds` after the last one.
    static void Run(float seconds);
};

}  // namespace Orvane
