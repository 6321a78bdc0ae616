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

/// Where frames appear: a window where there is a display, a picture in memory where there is none.
class Screen {
public:
    struct Options {
        std::string title = "Orvane";
        int width = 1280, height = 720;
        bool hidden = false;  ///< draw off screen even where there is a display
        int cores = 0;        ///< that draw; 0 means all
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

    /// Shows the frame: only what differs from the last one is drawn.
    void Show(const Canvas& canvas);
    /// Pixels drawn for the last frame.
    int64_t DrawnPixels() const;

    /// The picture shown now.
    Ref<Texture> Capture() const;
    /// The same as PNG.
    bool SavePicture(const std::string& path) const;

private:
    struct Device;
    std::unique_ptr<Device> device;
};

/// Writes a picture as PNG.
bool SavePng(const Texture& picture, const std::string& path);

}  // namespace Orvane
