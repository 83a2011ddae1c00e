// The game in an SDL window: turns system events into input and runs at most 60 frames a second.
#include <SDL.h>

#include <algorithm>
#include <cmath>
#include <filesystem>
#include <memory>

#include "engine/audio/audio.h"
#include "engine/base/log.h"
#include "engine/graphics/letterbox.h"
#include "engine/graphics/painter.h"
#include "engine/graphics/renderer.h"
#include "engine/io/file_writer.h"
#include "engine/io/files.h"
#include "engine/io/thread_pool.h"
#include "engine/os/os.h"
#include "engine/platform/application.h"
#include "engine/platform/input.h"
#include "engine/scene/world.h"
#include "engine/time/clocks.h"

namespace {

constexpr double FrameSeconds = 1 / 60.;
constexpr float WheelStep = 0.06f;     // of the screen's height
constexpr double WheelTimeout = 0.15;  // idle seconds after which a wheel drag ends
constexpr double Early = 0.002;        // wake early, so that vsync paces a display of about 60 Hz

class Window {
public:
    explicit Window(Renderer& renderer) : _renderer(renderer) {
        SDL_StopTextInput();
        Letterbox::Start(_renderer.Screen());
        FitScreen();
    }

    void TakeEvents() {
        SDL_Event event;
        while (SDL_PollEvent(&event)) Take(event);
        if (_wheel && DeviceTime().RealSeconds() > _wheelEnd) {
            SendInput({InputEvent::Release, RightButton, *_wheel, {}});
            _wheel.reset();
        }
        if (IsTextWanted() && !SDL_IsTextInputActive()) SDL_StartTextInput();
        if (!IsTextWanted() && SDL_IsTextInputActive()) SDL_StopTextInput();
    }
    bool IsHidden() const { return _hidden; }

private:
    void Take(const SDL_Event& event) {
        switch (event.type) {
            case SDL_QUIT:
                QuitApplication();
                break;
            case SDL_WINDOWEVENT:
                TakeWindow(event.window.event);
                break;
            case SDL_RENDER_DEVICE_RESET:
                _renderer.Restart();
                break;
            case SDL_APP_WILLENTERBACKGROUND:
                Hide(true);
                break;
            case SDL_APP_DIDENTERFOREGROUND:
                Hide(false);
                break;
            case SDL_MOUSEBUTTONDOWN:
                TakeButton(event.button, InputEvent::Press);
                break;
            case SDL_MOUSEBUTTONUP:
                TakeButton(event.button, InputEvent::Release);
                break;
            case SDL_MOUSEMOTION:
                if (event.motion.which == SDL_TOUCH_MOUSEID) break;
                for (const auto& [button, pointer] :
                     {std::pair{SDL_BUTTON_LMASK, 0}, {SDL_BUTTON_RMASK, RightButton}}) {
                    if (event.motion.state & Uint32(button))
                        Send(InputEvent::Move, pointer, event.motion.x, event.motion.y);
                }
                break;
            case SDL_MOUSEWHEEL:
                TakeWheel(event.wheel);
                break;
            case SDL_FINGERDOWN:
                TakeFinger(event.tfinger, InputEvent::Press);
                break;
            case SDL_FINGERMOTION:
                TakeFinger(event.tfinger, InputEvent::Move);
                break;
            case SDL_FINGERUP:
                TakeFinger(event.tfinger, InputEvent::Release);
                break;
            case SDL_TEXTINPUT:
                SendInput({.kind = InputEvent::Text, .text = event.text.text});
                break;
            case SDL_KEYDOWN:
                TakeKey(event.key.keysym);
                break;
            case SDL_KEYUP:
                if (event.key.keysym.sym == SDLK_ESCAPE || event.key.keysym.sym == SDLK_AC_BACK) {
                    SendInput({InputEvent::Back});
                }
                break;
            default:
                break;
        }
    }
    void TakeWindow(Uint8 what) {
        Painter::Invalidate();  // the system may have discarded the window's contents
        if (what == SDL_WINDOWEVENT_SIZE_CHANGED) FitScreen();
        if (what == SDL_WINDOWEVENT_HIDDEN || what == SDL_WINDOWEVENT_MINIMIZED) Hide(true);
        if (what == SDL_WINDOWEVENT_SHOWN || what == SDL_WINDOWEVENT_RESTORED) Hide(false);
    }
    void TakeButton(const SDL_MouseButtonEvent& event, InputEvent::Kind kind) {
        if (event.which == SDL_TOUCH_MOUSEID) return;
        if (event.button == SDL_BUTTON_LEFT) Send(kind, 0, event.x, event.y);
        if (event.button == SDL_BUTTON_RIGHT) Send(kind, RightButton, event.x, event.y);
    }
    // The wheel is sent as a right-button drag, which scroll views follow.
    void TakeWheel(const SDL_MouseWheelEvent& event) {
        if (!_wheel) {
            _wheel = InFrame(Point{float(event.mouseX), float(event.mouseY)} * _pixelsPerPoint);
            SendInput({InputEvent::Press, RightButton, *_wheel, {}});
        }
        *_wheel += Point{-event.preciseX, event.preciseY} * (World::ScreenPixels().height * WheelStep);
        _wheelEnd = DeviceTime().RealSeconds() + WheelTimeout;
        SendInput({InputEvent::Move, RightButton, *_wheel, {}});
    }
    void TakeFinger(const SDL_TouchFingerEvent& event, InputEvent::Kind kind) {
        auto slot = std::ranges::find(_fingers, event.fingerId);
        if (slot == _fingers.end()) {
            if (kind != InputEvent::Press) return;
            slot = std::ranges::find(_fingers, NoFinger);
            if (slot == _fingers.end()) slot = _fingers.insert(slot, NoFinger);
            *slot = event.fingerId;
        }
        const Size pixels = Letterbox::Window();
        SendPixel(kind, int(slot - _fingers.begin()), {event.x * pixels.width, event.y * pixels.height});
        if (kind == InputEvent::Release) *slot = NoFinger;
    }
    void TakeKey(const SDL_Keysym& key) {
        if (!IsTextWanted()) return;
        if (key.sym == SDLK_BACKSPACE) SendInput({.kind = InputEvent::Text, .text = "\b"});
        if (key.sym == SDLK_RETURN || key.sym == SDLK_KP_ENTER) SendInput({.kind = InputEvent::Text, .text = "\n"});
        if (key.sym == SDLK_v && key.mod & KMOD_CTRL) {
            const std::unique_ptr<char, void (*)(void*)> text(SDL_GetClipboardText(), SDL_free);
            if (text) SendInput({.kind = InputEvent::Text, .text = text.get()});
        }
    }
    void Send(InputEvent::Kind kind, int pointer, int x, int y) {
        SendPixel(kind, pointer, Point{float(x), float(y)} * _pixelsPerPoint);
    }
    static void SendPixel(InputEvent::Kind kind, int pointer, Point pixel) {
        const Point at = InFrame(pixel);
        const Size frame = World::ScreenPixels();
        const bool isOutside = at.x < 0 || at.y < 0 || at.x > frame.width || at.y > frame.height;
        if (kind != InputEvent::Press || !isOutside) SendInput({kind, pointer, at, {}});  // off-screen pages lie there
    }
    static Point InFrame(Point pixel) { return pixel - Point{Letterbox::Frame().x, Letterbox::Frame().y}; }

    void FitScreen() {
        int width = 0, height = 0;
        SDL_GetWindowSize(_renderer.Window(), &width, &height);
        Letterbox::Resize(_renderer.Screen());
        if (width > 0) _pixelsPerPoint = _renderer.Screen().width / float(width);
    }
    void Hide(bool hidden) {
        if (_hidden == hidden) return;
        _hidden = hidden;
        MuteAudio(hidden);
        for (const Touch& touch : GameInput().touches) SendInput({.kind = InputEvent::Cancel, .pointer = touch.id});
        OnApplicationPause()(hidden);
        if (hidden) SaveWriter().Finish();  // no frames run while hidden, and the system may kill the app
    }

    static constexpr SDL_FingerID NoFinger = -1;
    Renderer& _renderer;
    float _pixelsPerPoint = 1;
    std::vector<SDL_FingerID> _fingers;
    bool _hidden = false;
    std::optional<Point> _wheel;  // current position of the wheel's drag
    double _wheelEnd = 0;
};

WindowOptions FittingWindow(const std::string& title) {  // phone-shaped, shrunk to fit the display
    WindowOptions options{.title = title};
    SDL_Rect bounds;
    if (SDL_InitSubSystem(SDL_INIT_VIDEO) == 0 && SDL_GetDisplayUsableBounds(0, &bounds) == 0) {
        const double scale = std::min({1., bounds.h * 0.92 / options.height, bounds.w * 0.92 / options.width});
        options.width = int(options.width * scale);
        options.height = int(options.height * scale);
    }
    return options;
}

bool SetSaveFolder(const std::string& name) {
    char* folder = SDL_GetPrefPath("", name.c_str());
    if (!folder) {
        LogError("there is no folder to save in: {}", SDL_GetError());
        return false;
    }
    ProgramFolders().documents = folder + std::string("save");
    ProgramFolders().persistent = folder + std::string("save/old");
    SDL_free(folder);
    return true;
}

// Two instances would overwrite each other's saves.
bool LockSaveFolder() {
    const std::string& folder = ProgramFolders().documents;
    std::error_code error;
    std::filesystem::create_directories(folder, error);
    if (error) {
        LogError("there is no folder to save in: {}: {}", folder, error.message());
        return false;
    }
    if (Os::LockFolder(folder)) return true;
    LogError("the game is already running: another copy uses {}", folder);
    return false;
}

class WindowedGame {
public:
    bool Open(const Application& application) {
        SDL_SetHint(SDL_HINT_VIDEO_ALLOW_SCREENSAVER, "1");
        if (!SetSaveFolder(application.folder) || !LockSaveFolder()) return false;
        _renderer = Renderer::Open(FittingWindow(application.title));
        if (!_renderer) return false;
        Os::EndIfDisplayIsLost();
        Painter::SetRenderer(_renderer.get());
        OpenAudio();
        _window.emplace(*_renderer);
        application.start();
        _last = _next = DeviceTime().RealSeconds();
        return true;
    }
    // Sleeps until the next frame is due, or until something happens to a hidden window.
    void Wait() const {
        if (_window->IsHidden()) {
            SDL_WaitEvent(nullptr);
            return;
        }
        const double wait = _next - Early - DeviceTime().RealSeconds();
        if (wait > 0) SDL_Delay(Uint32(std::ceil(wait * 1000)));
    }
    void Frame() {
        _window->TakeEvents();  // after the wait, or the aim would trail the finger by a frame
        if (_window->IsHidden()) return;
        const double now = DeviceTime().RealSeconds();
        _next = std::max(_next + FrameSeconds, now);
        World::RunFrame(now - _last);
        _last = now;
    }
    void Close(const Application& application) {
        FinishBackground();  // tasks must not outlive the data they use
        application.stop();
        World::Reset();
        CloseAudio();
        Painter::SetRenderer(nullptr);
    }

private:
    std::unique_ptr<Renderer> _renderer;
    std::optional<Window> _window;
    double _last = 0, _next = 0;  // when the last frame began, and when the next one should
};

}  // namespace

int RunInWindow(const Application& application) {
    WindowedGame game;
    if (!game.Open(application)) return 1;
    while (!IsQuitting()) {  // phones and browsers have a loop of their own, which calls Frame
        game.Wait();
        game.Frame();
    }
    game.Close(application);
    return 0;
}
