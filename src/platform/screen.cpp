#include "platform/screen.h"

#include <SDL.h>
#include <SDL_image.h>

#include <algorithm>
#include <filesystem>
#include <limits>
#include <numeric>
#include <unordered_map>

#include "platform/crew.h"
#include "platform/device.h"
#include "platform/log.h"
#include "platform/painter.h"

namespace Orvane {
namespace {

/// One command of the last frame: enough to see whether it is still there, and where it was.
struct Shown {
    uint64_t hash;
    PixelRect bounds;
};

PixelRect PixelsOf(const Rect& r) {
    return {static_cast<int>(r.x), static_cast<int>(r.y), static_cast<int>(std::ceil(r.Right())), static_cast<int>(std::ceil(r.Bottom()))};
}

/// A few rectangles that cover all that changed. Close ones grow together.
class Damage {
public:
    void Add(PixelRect area) {
        if (area.Empty()) return;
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
    std::vector<PixelRect> areas;

private:
    /// Those two that take in the least of what hasn't changed.
    void JoinTwo() {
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
        areas.erase(areas.begin() + static_cast<ptrdiff_t>(other));
        areas.erase(areas.begin() + static_cast<ptrdiff_t>(one));
        Add(both);
    }
};

Key KeyOf(SDL_Keycode code) {
    switch (code) {
        case SDLK_ESCAPE:
        case SDLK_AC_BACK: return Key::Escape;
        case SDLK_RETURN:
        case SDLK_KP_ENTER: return Key::Enter;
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

/// Brings a part of the picture to a window of another size. Its edges are so chosen that they fall on whole pixels of
/// both where they can.
SDL_Rect Stretch(SDL_Surface* from, PixelRect area, SDL_Surface* to) {
    auto widen = [](int& low, int& high, int size, int target) {
        int step = size / std::gcd(size, target);
        if (step > 64) step = size;
        low = std::max(0, (low / step - 1) * step);
        high = std::min(size, (high / step + 2) * step);
    };
    widen(area.left, area.right, from->w, to->w);
    widen(area.top, area.bottom, from->h, to->h);
    SDL_Rect part{area.left, area.top, area.right - area.left, area.bottom - area.top};
    int left = area.left * to->w / from->w, top = area.top * to->h / from->h;
    SDL_Rect place{left, top, area.right * to->w / from->w - left, area.bottom * to->h / from->h - top};
    if (SDL_SoftStretchLinear(from, &part, to, &place) != 0) SDL_BlitScaled(from, &part, to, &place);
    return place;
}

}  // namespace

std::pair<int, int> DesignResolution(int width, int height) {
    constexpr int designWidth = 1280, designHeight = 720;
    constexpr float designRatio = 1.7777778f;
    float ratio = static_cast<float>(width) / static_cast<float>(height);
    int newWidth = ratio > designRatio ? static_cast<int>(ratio * designHeight) : designWidth;
    int newHeight = ratio < designRatio ? static_cast<int>(designWidth / ratio) : designHeight;
    return newWidth < width ? std::pair(newWidth, newHeight) : std::pair(width, height);
}

struct Screen::Device {
    SDL_Window* window = nullptr;
    Ref<Texture> picture;
    std::vector<Shown> last;
    bool fresh = true;
    std::vector<InputEvent> fed;
    bool closeWanted = false;
    int64_t drawn = 0;
    std::optional<Crew> crew;  ///< its own, when it doesn't draw with all cores

    Damage Compare(std::span<const Canvas::Command> commands);
    void Present(const std::vector<PixelRect>& areas);
    void Read(const SDL_Event& event, std::vector<InputEvent>& events);
    Vec2 ToPicture(int x, int y) const;
};

Screen::Screen(const Options& options) : device(std::make_unique<Device>()) {
    if (options.cores > 0) device->crew.emplace(options.cores);
    bool wanted = !options.hidden && SDL_InitSubSystem(SDL_INIT_VIDEO) == 0;
    std::string_view driver = wanted ? SDL_GetCurrentVideoDriver() : "dummy";
    // Here the parts that changed can go to the window directly; else SDL sends all of it through a renderer each time.
    if (driver == "x11") SDL_SetHint(SDL_HINT_FRAMEBUFFER_ACCELERATION, "0");
    if (driver != "dummy")
        device->window = SDL_CreateWindow(options.title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, options.width,
                                          options.height, SDL_WINDOW_RESIZABLE);
    auto [width, height] = device->window ? DesignResolution(options.width, options.height) : std::pair(options.width, options.height);
    Resize(width, height);
}

Screen::~Screen() {
    if (device->window) SDL_DestroyWindow(device->window);
    if (SDL_WasInit(SDL_INIT_VIDEO)) SDL_QuitSubSystem(SDL_INIT_VIDEO);
}

int Screen::Width() const {
    return device->picture->Width();
}

int Screen::Height() const {
    return device->picture->Height();
}

bool Screen::HasWindow() const {
    return device->window != nullptr;
}

void Screen::BeginWriting(const Rect& place) {
    if (!device->window) return;
    int width = 0, height = 0;
    SDL_GetWindowSize(device->window, &width, &height);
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
    device->picture = Texture::Blank(std::max(width, 1), std::max(height, 1));
    device->fresh = true;
}

Vec2 Screen::Device::ToPicture(int x, int y) const {
    int width = 0, height = 0;
    SDL_GetWindowSize(window, &width, &height);
    return {static_cast<float>(x * picture->Width()) / static_cast<float>(std::max(width, 1)),
            static_cast<float>(y * picture->Height()) / static_cast<float>(std::max(height, 1))};
}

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
        case SDL_MOUSEBUTTONDOWN:
            touch(InputKind::TouchBegin, event.button.x, event.button.y, event.button.button == SDL_BUTTON_RIGHT);
            break;
        case SDL_MOUSEBUTTONUP: touch(InputKind::TouchEnd, event.button.x, event.button.y, event.button.button == SDL_BUTTON_RIGHT); break;
        case SDL_MOUSEMOTION: touch(InputKind::TouchMove, event.motion.x, event.motion.y, false); break;
        case SDL_MOUSEWHEEL: {
            int x = 0, y = 0;
            SDL_GetMouseState(&x, &y);
            touch(InputKind::Wheel, x, y, false);
            events.back().wheel = event.wheel.preciseY;
            break;
        }
        case SDL_KEYDOWN: key(InputKind::KeyDown); break;
        case SDL_KEYUP: key(InputKind::KeyUp); break;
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
    if (!device->window) return events;
    SDL_Event event;
    while (SDL_PollEvent(&event)) {
        if (event.type == SDL_WINDOWEVENT && event.window.event == SDL_WINDOWEVENT_SIZE_CHANGED) {
            auto [width, height] = DesignResolution(event.window.data1, event.window.data2);
            Resize(width, height);
        }
        if (event.type == SDL_WINDOWEVENT && event.window.event == SDL_WINDOWEVENT_EXPOSED) device->fresh = true;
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

Damage Screen::Device::Compare(std::span<const Canvas::Command> commands) {
    Damage damage;
    size_t before = 0, now = 0;
    // Frames are mostly alike. Where they part, the next few commands tell what came and what went.
    constexpr size_t reach = 48;
    while (before < last.size() && now < commands.size()) {
        if (last[before].hash == commands[now].hash) {
            ++before, ++now;
            continue;
        }
        size_t came = 1, went = 1;
        while (came < reach && now + came < commands.size() && commands[now + came].hash != last[before].hash) ++came;
        while (went < reach && before + went < last.size() && last[before + went].hash != commands[now].hash) ++went;
        bool foundCame = came < reach && now + came < commands.size();
        bool foundWent = went < reach && before + went < last.size();
        if (foundCame && (!foundWent || came <= went)) {
            for (; came > 0; --came) damage.Add(PixelsOf(commands[now++].bounds));
        } else if (foundWent) {
            for (; went > 0; --went) damage.Add(last[before++].bounds);
        } else {
            damage.Add(last[before++].bounds);
            damage.Add(PixelsOf(commands[now++].bounds));
        }
    }
    for (; before < last.size(); ++before) damage.Add(last[before].bounds);
    for (; now < commands.size(); ++now) damage.Add(PixelsOf(commands[now].bounds));
    return damage;
}

void Screen::Show(const Canvas& canvas) {
    auto commands = canvas.Commands();
    PixelRect all{0, 0, Width(), Height()};
    Damage damage = device->fresh ? Damage{{all}} : device->Compare(commands);
    // A blur takes in everything below it, so nothing less than the whole picture will do.
    bool blurs = std::ranges::any_of(commands, [](const auto& c) { return c.kind == Canvas::Command::Kind::Blur; });
    if (blurs && !damage.areas.empty()) damage.areas = {all};
    device->fresh = false;
    device->drawn = 0;
    device->last.clear();
    for (const auto& command : commands) device->last.push_back({command.hash, PixelsOf(command.bounds)});
    if (damage.areas.empty()) return;

    for (PixelRect& area : damage.areas) {
        area = area.Intersect(all);
        device->drawn += area.Area();
    }
    Painter(*device->picture, device->crew ? *device->crew : Crew::All()).Draw(canvas, damage.areas, 0xff000000);
    device->picture->Changed();
    device->Present(damage.areas);
}

void Screen::Device::Present(const std::vector<PixelRect>& areas) {
    SDL_Surface* surface = window ? SDL_GetWindowSurface(window) : nullptr;
    if (!surface) return;
    std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)> whole(
        SDL_CreateRGBSurfaceWithFormatFrom(picture->Pixels(), picture->Width(), picture->Height(), 32, picture->Width() * 4,
                                           SDL_PIXELFORMAT_RGB888),
        SDL_FreeSurface);
    bool stretched = surface->w != picture->Width() || surface->h != picture->Height();
    std::vector<SDL_Rect> rects;
    for (const PixelRect& area : areas) {
        if (area.Empty()) continue;
        SDL_Rect part{area.left, area.top, area.right - area.left, area.bottom - area.top}, to = part;
        if (stretched) {
            to = Stretch(whole.get(), area, surface);
        } else {
            SDL_BlitSurface(whole.get(), &part, surface, &to);
        }
        rects.push_back(to);
    }
    SDL_UpdateWindowSurfaceRects(window, rects.data(), static_cast<int>(rects.size()));
}

int64_t Screen::DrawnPixels() const {
    return device->drawn;
}

Ref<Texture> Screen::Capture() const {
    Ref<Texture> copy = Texture::Blank(Width(), Height());
    std::copy_n(device->picture->Pixels(), static_cast<size_t>(Width()) * static_cast<size_t>(Height()), copy->Pixels());
    copy->Changed();
    return copy;
}

bool Screen::SavePicture(const std::string& path) const {
    return SavePng(*device->picture, path);
}

bool SavePng(const Texture& picture, const std::string& path) {
    std::error_code ignored;
    std::filesystem::create_directories(std::filesystem::path(path).parent_path(), ignored);
    std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)> surface(
        SDL_CreateRGBSurfaceWithFormatFrom(const_cast<uint32_t*>(picture.Pixels()), picture.Width(), picture.Height(), 32,
                                           picture.Width() * 4, SDL_PIXELFORMAT_RGB888),
        SDL_FreeSurface);
    if (surface && IMG_SavePNG(surface.get(), path.c_str()) == 0) return true;
    LogSystem::Error("the picture {0} can not be written", path);
    return false;
}

}  // namespace Orvane
