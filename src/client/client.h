#pragma once

#include <memory>

#include "platform/content.h"
#include "platform/screen.h"

namespace Orvane {

/// The whole game, put together: the one place that knows all features.
class Client {
public:
    explicit Client(Screen& screen);
    ~Client();
    Client(const Client&) = delete;
    Client& operator=(const Client&) = delete;

    void Start();
    void Stop();
    /// One frame. The caller keeps the time.
    void Frame(float seconds);
    /// The frames that the current screen asks for, in a second.
    int FrameRate() const;

private:
    struct Managers;
    struct Impl;
    std::unique_ptr<Impl> impl;
};

}  // namespace Orvane
