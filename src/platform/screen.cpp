/*
 * Puts frames on a window or an unseen picture, and turns SDL's events into input for the program.
 * A painter for the graphics card or the processor does the drawing and can be exchanged when the
 * card fails. Each frame is compared with the hashes and bounds of the one before, so that only
 * changed rectangles are painted; a resize or a lost window picture sets a flag that makes the
 * next frame whole. The painter must exist before the first resize and go before the window does.
 */
#include "platform/screen.h"

#include <SDL.h>
#include <SDL_image.h>

#include <algorithm>
#include <filesystem>
#include <limits>
#include <optional>
#include <utility>

#include "platform/card_painter.h"
#include "platform/device.h"
#include "platform/log.h"
#include "platform/processor_painter.h"

namespace Orvane {
namespace {

/// One command of the last frame: enough to see whether it is still there, and where it was.
struct Shown {
    // Equal hashes count as the same command, so nothing else of it is compared.
    uint64_t hash;
    PixelRect bounds;
};

/// A few rectangles that cover all that changed. Close ones grow together.
class Damage {
public:
    // Joins two when their union is at most a quarter larger than both together. Two squares of 10
    // by 10 side by side give 200 against a limit of 250 and join; with a gap of 10 between them
    // the union is 300, and they stay apart. A joined one is added anew, since it may now reach
    // others; the list shrinks each time, so this ends.
    void Add(PixelRect area) {
        if (area.Empty() || Holds(area)) return;
        for (size_t i = 0; i < areas.size(); ++i) {
            PixelRect both = areas[i].Union(area);
            if (both.Area() <= (areas[i].Area() + area.Area()) * 5 / 4) {
                areas.erase(areas.begin() + static_cast<ptrdiff_t>(i));
                return Add(both);
            }
        }
        areas.push_back(area);
        if (areas.size() > 12) JoinTwo();
    }
    // One rectangle must hold the area alone; several that cover it together don't count.
    bool Holds(const PixelRect& area) const {
        return std::ranges::any_of(areas, [&](const PixelRect& known) { return known.Holds(area); });
    }
    std::vector<PixelRect> areas;

private:
    /// Those two that take in the least of what hasn't changed.
    void JoinTwo() {
        // Needs at least two areas; Add calls it with 13, which leaves 12 at most.
        size_t one = 0, other = 1;
        int64_t least = std::numeric_limits<int64_t>::max();
        for (size_t i = 0; i < areas.size(); ++i)
            for (size_t j = i + 1; j < areas.size(); ++j) {
                int64_t more = areas[i].Union(areas[j]).Area() - areas[i].Area() - areas[j].Area();
                if (more >= least) continue;
                least = more;
                one = i, other = j;
            }
        PixelRect both = areas[one].Union(areas[other]);
        // The later one goes first, so that the earlier index still fits.
        areas.erase(areas.begin() + static_cast<ptrdiff_t>(other));
        areas.erase(areas.begin() + static_cast<ptrdiff_t>(one));
        Add(both);
    }
};

/// The window needs its picture anew. Telephones keep nothing of one that was behind others.
bool LosesPicture(const SDL_Event& event) {
    switch (event.type) {
        case SDL_RENDER_DEVICE_RESET:
        case SDL_RENDER_TARGETS_RESET:
        case SDL_APP_DIDENTERFOREGROUND: return true;
        case SDL_WINDOWEVENT: break;
        default: return false;
    }
    auto kind = event.window.event;
    return kind == SDL_WINDOWEVENT_EXPOSED || kind == SDL_WINDOWEVENT_SHOWN || kind == SDL_WINDOWEVENT_RESTORED ||
           kind == SDL_WINDOWEVENT_MAXIMIZED;
}

// The back key of a telephone counts as Escape, and both enter keys are one. A key without a name
// here still gives an event, as Other.
Key KeyOf(SDL_Keycode code) {
    switch (code) {
        case SDLK_ESCAPE:
        case SDLK_AC_BACK: return Key::Escape;
        case SDLK_RETURN:
        case SDLK_KP_ENTER: return Key::Enter;
        case SDLK_TAB: return Key::Tab;
        case SDLK_BACKSPACE: return Key::Backspace;
        case SDLK_DELETE: return Key::Delete;
        case SDLK_LEFT: return Key::Left;
        case SDLK_RIGHT: return Key::Right;
        case SDLK_HOME: return Key::Home;
        case SDLK_END: return Key::End;
        case SDLK_w: return Key::W;
        case SDLK_a: return Key::A;
        case SDLK_s: return Key::S;
        case SDLK_q: return Key::Q;
        default: return Key::Other;
    }
}

}  // namespace

// Keeps the shape of the window but limits the picture to about 1280 by 720, with the longer side
// growing beyond that. 2560 by 1080 gives 1706 by 720, and 1500 by 1000 gives 1280 by 853. A
// window no wider than the result keeps its own size, such as 1000 by 700. Fractions are cut off.
std::pair<int, int> DesignResolution(int width, int height) {
    constexpr int designWidth = 1280, designHeight = 720;
    constexpr float designRatio = 1.7777778f;
    float ratio = static_cast<float>(width) / static_cast<float>(height);
    int newWidth = ratio > designRatio ? static_cast<int>(ratio * designHeight) : designWidth;
    int newHeight = ratio < designRatio ? static_cast<int>(designWidth / ratio) : designHeight;
    return newWidth < width ? std::pair(newWidth, newHeight) : std::pair(width, height);
}

struct Screen::Device {
    bool video = false;  ///< SDL's part for it is open
    SDL_Window* window = nullptr;
    std::unique_ptr<Painter> painter;
    // It can differ from the window's size; ToPicture and BeginWriting convert between the two.
    int width = 0, height = 0;  ///< of the picture
    int cores = 0;
    // Bounds are stored as Touched gives them, ready to be used as damage when a command goes
    // away.
    std::vector<Shown> last;
    // The last frame is no basis for a comparison; the next one is painted whole.
    bool fresh = true;
    bool onlyAsked = false;
    std::optional<Canvas> waiting;  ///< the last frame, if it hasn't been drawn
    // Handed out by TakeInput ahead of SDL's events.
    std::vector<InputEvent> fed;
    bool closeWanted = false;
    // Pixels painted for the last frame; where areas overlap, they count more than once.
    int64_t drawn = 0;

    void Open(const Options& options);
    void UseProcessor();
    void Draw(const Canvas& canvas);
    void DrawWaiting() {
        // Emptied before drawing, so the same frame isn't drawn twice.
        if (waiting) Draw(*std::exchange(waiting, std::nullopt));
    }
    Damage Compare(std::span<const Canvas::Command> commands);
    void Read(const SDL_Event& event, std::vector<InputEvent>& events);
    Vec2 ToPicture(int x, int y) const;
};

Screen::Screen(const Options& options) : device(std::make_unique<Device>()) {
    // Must be set before Open, which may make the processor's painter with it.
    device->cores = options.cores;
    device->Open(options);
    bool fitted = device->window && !options.hidden;
    // A hidden picture, or one without a window, gets exactly the size asked for.
    auto [width, height] = fitted ? DesignResolution(options.width, options.height) : std::pair(options.width, options.height);
    Resize(width, height);
}

// Tries the card first, unless the processor is asked for, and falls back to the processor with a
// plain window or none. Either way a painter is there at the end, but without a size: Resize has
// to follow.
void Screen::Device::Open(const Options& options) {
    // Cards draw off screen, too, but not without a window.
    if (options.hidden) SDL_SetHintWithPriority(SDL_HINT_VIDEODRIVER, "offscreen", SDL_HINT_OVERRIDE);
    // The other way to a card, GLX, ends the program where the driver is broken.
    SDL_SetHint(SDL_HINT_VIDEO_X11_FORCE_EGL, "1");
    // A hidden screen needs SDL's video only for a card. Without video the driver counts as
    // "dummy", and no window is opened.
    bool wanted = !options.hidden || options.drawnBy == DrawnBy::Card;
    video = wanted && SDL_InitSubSystem(SDL_INIT_VIDEO) == 0;
    std::string_view driver = video ? SDL_GetCurrentVideoDriver() : "dummy";
    if (options.hidden) SDL_ResetHint(SDL_HINT_VIDEODRIVER);
    auto open = [&](uint32_t flags) {
        window = SDL_CreateWindow(options.title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, options.width, options.height,
                                  SDL_WINDOW_RESIZABLE | flags);
    };
    if (driver != "dummy" && options.drawnBy != DrawnBy::Processor) {
        // Stays hidden until the card has proved usable, so a failed try doesn't flash up. That
        // window is then destroyed, as its flags were chosen for the card.
        open(CardPainter::PrepareWindow() | SDL_WINDOW_HIDDEN);
        if (window) painter = CardPainter::For(window, options.drawnBy == DrawnBy::Card);
        if (painter) return SDL_ShowWindow(window);
        if (window) SDL_DestroyWindow(std::exchange(window, nullptr));
    }
    if (driver != "dummy") open(0);
    LogSystem::Debug("the processor draws");
    UseProcessor();
}

// The new painter knows no size yet, so both ways that lead here resize it before it draws.
void Screen::Device::UseProcessor() {
    // Here the parts that changed can go to the window directly; else SDL sends all of it through a renderer each time.
    if (window && std::string_view(SDL_GetCurrentVideoDriver()) == "x11") SDL_SetHint(SDL_HINT_FRAMEBUFFER_ACCELERATION, "0");
    painter = std::make_unique<ProcessorPainter>(window, cores);
}

Screen::~Screen() {
    // The painter was made for the window, so it goes first, and SDL's video last.
    device->painter = nullptr;
    if (device->window) SDL_DestroyWindow(device->window);
    if (device->video) SDL_QuitSubSystem(SDL_INIT_VIDEO);
}

int Screen::Width() const {
    return device->width;
}

int Screen::Height() const {
    return device->height;
}

bool Screen::HasWindow() const {
    return device->window != nullptr;
}

void Screen::BeginWriting(const Rect& place) {
    if (!device->window) return;
    int width = 0, height = 0;
    SDL_GetWindowSize(device->window, &width, &height);
    // SDL wants the place in window units: with a picture 1280 wide in a window 2560 wide, x 100
    // becomes 200.
    float across = static_cast<float>(width) / static_cast<float>(Width()),
          down = static_cast<float>(height) / static_cast<float>(Height());
    SDL_Rect at{static_cast<int>(place.x * across), static_cast<int>(place.y * down), static_cast<int>(place.width * across),
                static_cast<int>(place.height * down)};
    SDL_SetTextInputRect(&at);
    SDL_StartTextInput();
}

void Screen::EndWriting() {
    if (device->window) SDL_StopTextInput();
}

void Screen::Resize(int width, int height) {
    // At least one pixel each way, which also keeps the divisions by this size from meeting zero.
    device->width = std::max(width, 1);
    device->height = std::max(height, 1);
    device->painter->Resize(device->width, device->height);
    device->fresh = true;
}

// The way back from BeginWriting's scaling: x 500 in a window 2560 wide is 250 in a picture 1280
// wide. A window that reports no size counts as one unit, to avoid dividing by zero.
Vec2 Screen::Device::ToPicture(int x, int y) const {
    int across = 0, down = 0;
    SDL_GetWindowSize(window, &across, &down);
    return {static_cast<float>(x * width) / static_cast<float>(std::max(across, 1)),
            static_cast<float>(y * height) / static_cast<float>(std::max(down, 1))};
}

// Adds at most one input event; what concerns the program as a whole goes to Orvane::Device or
// closeWanted instead. Positions are converted with the window's size, so a window must exist.
void Screen::Device::Read(const SDL_Event& event, std::vector<InputEvent>& events) {
    auto touch = [&](InputKind kind, int x, int y, bool secondary) {
        InputEvent made;
        made.kind = kind;
        made.position = ToPicture(x, y);
        made.secondary = secondary;
        events.push_back(made);
    };
    auto key = [&](InputKind kind) {
        InputEvent made;
        made.kind = kind;
        made.key = KeyOf(event.key.keysym.sym);
        events.push_back(made);
    };
    switch (event.type) {
        case SDL_APP_LOWMEMORY: Orvane::Device::NoteLowMemory(); break;
        case SDL_APP_DIDENTERBACKGROUND:
        case SDL_APP_WILLENTERFOREGROUND: Orvane::Device::NoteFront(event.type == SDL_APP_WILLENTERFOREGROUND); break;
        case SDL_WINDOWEVENT:
            if (event.window.event == SDL_WINDOWEVENT_MINIMIZED) Orvane::Device::NoteFront(false);
            if (event.window.event == SDL_WINDOWEVENT_RESTORED) Orvane::Device::NoteFront(true);
            break;
        case SDL_QUIT: closeWanted = true; break;
        // The right button alone is secondary; others act as a plain touch.
        case SDL_MOUSEBUTTONDOWN:
            touch(InputKind::TouchBegin, event.button.x, event.button.y, event.button.button == SDL_BUTTON_RIGHT);
            break;
        case SDL_MOUSEBUTTONUP: touch(InputKind::TouchEnd, event.button.x, event.button.y, event.button.button == SDL_BUTTON_RIGHT); break;
        // Moves are reported whether a button is down or not.
        case SDL_MOUSEMOTION: touch(InputKind::TouchMove, event.motion.x, event.motion.y, false); break;
        case SDL_MOUSEWHEEL: {
            int x = 0, y = 0;
            // The place is asked for separately, and the amount is then set on the event that was
            // just added.
            SDL_GetMouseState(&x, &y);
            touch(InputKind::Wheel, x, y, false);
            events.back().wheel = event.wheel.preciseY;
            break;
        }
        case SDL_KEYDOWN: key(InputKind::KeyDown); break;
        case SDL_KEYUP: key(InputKind::KeyUp); break;
        // Typed text comes apart from the keys, so one key press can give both a KeyDown and a
        // Text.
        case SDL_TEXTINPUT: {
            InputEvent made;
            made.kind = InputKind::Text;
            made.text = event.text.text;
            events.push_back(made);
            break;
        }
        default: break;
    }
}

std::vector<InputEvent> Screen::TakeInput() {
    std::vector<InputEvent> events = std::exchange(device->fed, {});
    // Without a window, fed events are the only input.
    if (!device->window) return events;
    SDL_Event event;
    while (SDL_PollEvent(&event)) {
        // Done while reading, so that later events of the same batch are converted with the new
        // picture size.
        if (event.type == SDL_WINDOWEVENT && event.window.event == SDL_WINDOWEVENT_SIZE_CHANGED) {
            auto [width, height] = DesignResolution(event.window.data1, event.window.data2);
            Resize(width, height);
        }
        if (LosesPicture(event)) device->fresh = true;
        device->Read(event, events);
    }
    return events;
}

void Screen::Feed(InputEvent event) {
    device->fed.push_back(std::move(event));
}

bool Screen::CloseWanted() const {
    return device->closeWanted;
}

// Walks both lists side by side. With A, B, C before and A, X, B, C now, A matches; then B is
// found one step after X, so X alone counts as new, and B and C match again. Reads the last
// frame's list, so it must run before Draw replaces it.
Damage Screen::Device::Compare(std::span<const Canvas::Command> commands) {
    Damage damage;
    size_t before = 0, now = 0;
    // Frames are mostly alike. Where they part, the next few commands tell what came and what went.
    constexpr size_t reach = 48;
    while (before < last.size() && now < commands.size()) {
        // Once the whole picture is damaged, further comparing can't add anything.
        if (damage.Holds({0, 0, width, height})) return damage;
        if (last[before].hash == commands[now].hash) {
            ++before, ++now;
            continue;
        }
        // Counts how far ahead the other list's current command turns up again. It starts at 1,
        // since the two current ones are known to differ, and the limit keeps a large change from
        // costing a full search at each step.
        size_t came = 1, went = 1;
        while (came < reach && now + came < commands.size() && commands[now + came].hash != last[before].hash) ++came;
        while (went < reach && before + went < last.size() && last[before + went].hash != commands[now].hash) ++went;
        bool foundCame = came < reach && now + came < commands.size();
        bool foundWent = went < reach && before + went < last.size();
        // When both are found, as after a swap, the shorter way wins; on a tie it counts as added.
        if (foundCame && (!foundWent || came <= went)) {
            for (; came > 0; --came) damage.Add(Touched(commands[now++].bounds));
        } else if (foundWent) {
            for (; went > 0; --went) damage.Add(last[before++].bounds);
        } else {
            // Found on neither side: it was replaced, so both its old place and its new one need
            // paint.
            damage.Add(last[before++].bounds);
            damage.Add(Touched(commands[now++].bounds));
        }
    }
    // One list has ended; what is left in the other was removed or added at the end.
    for (; before < last.size(); ++before) damage.Add(last[before].bounds);
    for (; now < commands.size(); ++now) damage.Add(Touched(commands[now].bounds));
    return damage;
}

bool Screen::WantsFrame() const {
    // Stays true until a frame has really been drawn, not just kept waiting.
    return device->fresh;
}

void Screen::Show(const Canvas& canvas) {
    // Nobody sees it, and telephones forbid it. The way back brings a whole frame.
    if (device->window && SDL_GetWindowFlags(device->window) & SDL_WINDOW_MINIMIZED) return;
    // A later frame replaces the waiting one, so only the newest is drawn when asked.
    if (device->onlyAsked) device->waiting = canvas;
    else device->Draw(canvas);
}

void Screen::Device::Draw(const Canvas& canvas) {
    auto commands = canvas.Commands();
    PixelRect all{0, 0, width, height};
    // Compared before the list below is replaced. A fresh frame skips that and takes the whole
    // picture.
    Damage damage = fresh ? Damage{{all}} : Compare(commands);
    // A blur takes in everything below it, so nothing less than the whole picture will do.
    bool blurs = std::ranges::any_of(commands, [](const auto& c) { return c.kind == Canvas::Command::Kind::Blur; });
    // Where nothing changed, a blur doesn't force a new painting either.
    if (blurs && !damage.areas.empty()) damage.areas = {all};
    fresh = false;
    drawn = 0;
    last.clear();
    for (const auto& command : commands) last.push_back({command.hash, Touched(command.bounds)});
    // The window already shows this frame; drawn stays at 0.
    if (damage.areas.empty()) return;

    for (PixelRect& area : damage.areas) {
        // Bounds may reach past the edges; only what lies within the picture is painted and
        // counted.
        area = area.Intersect(all);
        drawn += area.Area();
    }
    if (painter->Show(canvas, damage.areas)) return;
    LogSystem::Warn("the graphics card fails; the processor draws from now on");
    // The new painter has neither the size nor the earlier picture, so it is resized and paints
    // everything. The processor stays in charge from then on.
    UseProcessor();
    painter->Resize(width, height);
    painter->Show(canvas, {&all, 1});
}

void Screen::DrawOnlyAsked(bool only) {
    device->onlyAsked = only;
    // Switching back draws the frame that was held.
    if (!only) device->DrawWaiting();
}

int64_t Screen::DrawnPixels() const {
    return device->drawn;
}

Ref<Texture> Screen::Capture() const {
    // The waiting frame comes first, or the picture would show an older one. If the painter has
    // none to give, a blank one of the same size stands in, so SavePicture gets something to
    // write.
    device->DrawWaiting();
    Ref<Texture> picture = device->painter->Capture();
    return picture ? picture : Texture::Blank(Width(), Height());
}

Ref<Texture> Screen::Picture(const Canvas& canvas) const {
    if (Ref<Texture> picture = device->painter->Picture(canvas)) return picture;
    // If the current painter gives no picture, a short-lived one without a window draws it. The
    // screen's own frame and its damage stay untouched.
    ProcessorPainter other(nullptr, device->cores);
    other.Resize(Width(), Height());
    return other.Picture(canvas);
}

bool Screen::SavePicture(const std::string& path) const {
    return SavePng(*Capture(), path);
}

bool SavePng(const Texture& picture, const std::string& path) {
    std::error_code ignored;
    // A failure here isn't reported on its own; if the folder is missing, writing below fails and
    // is logged.
    std::filesystem::create_directories(std::filesystem::path(path).parent_path(), ignored);
    // The surface borrows the pixels instead of copying them, so the picture must outlive it. A
    // row takes 4 bytes per pixel, 400 for a width of 100. The format has no alpha, so the file
    // holds no transparency.
    std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)> surface(
        SDL_CreateRGBSurfaceWithFormatFrom(const_cast<uint32_t*>(picture.Pixels()), picture.Width(), picture.Height(), 32,
                                           picture.Width() * 4, SDL_PIXELFORMAT_RGB888),
        SDL_FreeSurface);
    if (surface && IMG_SavePNG(surface.get(), path.c_str()) == 0) return true;
    LogSystem::Error("the picture {0} can not be written", path);
    return false;
}

}  // namespace Orvane
