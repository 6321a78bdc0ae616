#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <utility>

namespace Orvane {

enum class DevicePlatform { Desktop, Android, Ios };
#if defined(__ANDROID__)
constexpr DevicePlatform devicePlatform = DevicePlatform::Android;
#elif defined(__APPLE__)
constexpr DevicePlatform devicePlatform = DevicePlatform::Ios;
#else
constexpr DevicePlatform devicePlatform = DevicePlatform::Desktop;
#endif

/// What the phone's system gives a game, in its desktop form.
class Device {
public:
    static int MemoryMegabytes();
    /// What programs could still take.
    static int FreeMemoryMegabytes();
    static int GraphicsMemoryMegabytes();
    static std::string Model();
    static std::string OperatingSystem();
    /// The same at every start on this device, made up at the first.
    static std::string UniqueId();
    /// "zh-CN", "ko-KR", "en-US" ...
    static std::string Language();
    static void KeepAwake();
    /// Only web addresses (http, https); anything else is refused with a log line.
    static bool OpenUrl(const std::string& url);
    static bool IsWebAddress(const std::string& url);

    /// Small numbers that outlive the run.
    static int GetInt(const std::string& key, int otherwise = 0);
    static void SetInt(const std::string& key, int value);

    /// Asks the main loop to end.
    static void Quit() { quitting = true; }
    static bool Quitting() { return quitting; }
    static void ClearQuit() { quitting = false; }

    /// The system has asked for memory since the last call.
    static bool TakeLowMemory() { return std::exchange(memoryIsLow, false); }
    static void NoteLowMemory() { memoryIsLow = true; }

    /// Whether the game has come to the front (true) or left it since the last call.
    static std::optional<bool> TakeFront() { return std::exchange(front, std::nullopt); }
    static void NoteFront(bool now) { front = now; }

private:
    static inline bool quitting = false, memoryIsLow = false;
    static inline std::optional<bool> front;
};

}  // namespace Orvane
