#pragma once

#include <vector>

#include "data/social/marquee_args.h"

namespace Orvane {

class MessageDispatcher;

/// Lets the server's notices go across the screen, one after the other, some of them again and again.
class MarqueeManager {
public:
    MarqueeManager();
    static void Register(MessageDispatcher& dispatcher);
    /// Each frame.
    void Update();

private:
    void ShowNewMarquee(EventArgs* args);
    void PlayMarqueeEnd();
    void Queue(MarqueeData notice);
    void Play();

    std::vector<MarqueeData> queue;    ///< the next one first
    std::vector<MarqueeData> waiting;  ///< for their next time
    bool playing = false;
    double playAfter = 0;  ///< 0 when nothing is to come
    double nextLook = 0;   ///< once a second
    int arrivals = 0;
    EventScope events;
};

}  // namespace Orvane
