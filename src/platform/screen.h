#pragma once

#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "platform/canvas.h"
#include "platform/input.h"

namespace Orvane {

/// The size in which a larger screen is drawn, so that it costs no more than the design size of 1280 x 720: the same
/// shape, with one side as designed. Smaller screens keep theirs.
std::pair<int, int> DesignResolution(int width, int height);

/// Who draws. The best is the graphics card, where there is a real one.
enum class DrawnBy : uint8_t { Best, Card, Processor };

/// Where frames appear: a window where there is a display, a picture in memory where there is none.
class Screen {
public:
    struct Options {
        std::string title = "Orvane";
        int width = 1280, height = 720;
        bool hidden = false;  ///< draw off screen even where there is a display
        int cores = 0;        ///< that draw; 0 means all
        DrawnBy drawnBy = DrawnBy::Best;
    };
    explicit Screen(const Options& options);
    ~Screen();

    int Width() const;
    int Height() const;
    void Resize(int width, int height);
    bool HasWindow() const;

    /// What the player did since the last call. Tests put their own events in with Feed.
    std::vector<InputEvent> TakeInput();
    void Feed(InputEvent event);
    bool CloseWanted() const;
    /// The player writes at this place of the picture: the device shows its keyboard, and its proposals beside the place.
    void BeginWriting(const Rect& place);
    void EndWriting();

    /// The window has lost the last frame: it wants another one, though nothing has changed.
    bool WantsFrame() const;
    /// Shows the frame: only what differs from the last one is drawn.
    void Show(const Canvas& canvas);
    /// From now on it draws a frame when somebody wants its picture, and no other: tests play faster.
    void DrawOnlyAsked(bool only);
    /// Pixels drawn for the last frame.
    int64_t DrawnPixels() const;

    /// The picture shown now.
    Ref<Texture> Capture() const;
    /// What it would show of something else.
    Ref<Texture> Picture(const Canvas& canvas) const;
    /// The picture shown now, as PNG.
    bool SavePicture(const std::string& path) const;

private:
    struct Device;
    std::unique_ptr<Device> device;
};

/// Writes a picture as PNG.
bool SavePng(const Texture& picture, const std::string& path);

}  // namespace Orvane
