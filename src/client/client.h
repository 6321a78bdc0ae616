#pragma once

#include <functional>
#include <memory>

#include "platform/content.h"
#include "platform/screen.h"

namespace Orvane {

struct SystemConfig;

/// The whole game, put together: the one place that knows all features.
class Client {
public:
    /// `configure` changes the settings for this run.
    explicit Client(Screen& screen, std::function<void(SystemConfig&)> configure = nullptr);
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
