/*
 * Opens the SDL window, keeps its shape within limits and turns SDL's events into calls of Input,
 * Screen and Engine. Open comes first, as it has RendererState make the window that the rest asks
 * for through TheWindow. TakeEvents then empties SDL's queue and hands each event to HandleEvent,
 * along with how long ago a press may have happened. Positions change units and direction on the
 * way in, and PlaceCaret does the reverse on the way out.
 */
#include "engine/draw/Window.h"

#include <algorithm>

#include "engine/Engine.h"
#include "engine/device/Input.h"
#include "engine/device/Screen.h"
#include "engine/draw/RendererState.h"
#include "engine/draw/x11/PressAge.h"
#include "engine/time/Clock.h"

namespace {

// Between a long phone and a tablet: the game's screens are made for these shapes.
constexpr float narrowestAspect = 0.42f, widestAspect = 0.8f;
constexpr float usualAspect = 9.0f / 16, usualShareOfDisplay = 0.9f;

SDL_Window* TheWindow() { return RendererState::Get().window; }

// What the system counts in points from the top left, the game counts in pixels from the bottom left.
Vector2 ToScreen(float x, float y) {
    int width = 1, height = 1;
    SDL_GetWindowSize(TheWindow(), &width, &height);
    Vector2 screen = Screen::Size();
    // In a window of 400 by 800 points with 800 by 1600 pixels, the point (100, 200) becomes (200,
    // 1200).
    return {x / static_cast<float>(width) * screen.x, (1 - y / static_cast<float>(height)) * screen.y};
}

void FollowSize() {
    int width, height;
    SDL_GetWindowSize(TheWindow(), &width, &height);
    float aspect = static_cast<float>(width) / static_cast<float>(std::max(height, 1));
    // The height stays and the width gives way: 1200 by 800 has an aspect of 1.5, which becomes
    // 0.8, so the width becomes 640.
    float allowedAspect = std::clamp(aspect, narrowestAspect, widestAspect);
    // A height of 799 at 0.42 gives a width of 335, whose aspect is slightly below 0.42. Without
    // the tolerance, each call would ask for a new size again.
    if (std::abs(allowedAspect - aspect) > 0.01f)  // whole pixels hardly ever fit exactly
        SDL_SetWindowSize(TheWindow(), std::max(static_cast<int>(static_cast<float>(height) * allowedAspect), 1),
                          height);
    // Asked anew because the size may just have changed, and in pixels, which on a sharp display
    // are more than the points used above.
    SDL_GetWindowSizeInPixels(TheWindow(), &width, &height);
    Screen::SetSize(width, height);
}

struct KeyName {
    SDL_Keycode code;
    Key key;
};
// Several codes may lead to one key. What isn't listed reaches the game as Key::Other.
constexpr KeyName keys[] = {{SDLK_ESCAPE, Key::Back},
                            {SDLK_AC_BACK, Key::Back},
                            {SDLK_RETURN, Key::Return},
                            {SDLK_KP_ENTER, Key::Return},
                            {SDLK_TAB, Key::Tab},
                            {SDLK_BACKSPACE, Key::Backspace},
                            {SDLK_DELETE, Key::Delete},
                            {SDLK_LEFT, Key::Left},
                            {SDLK_RIGHT, Key::Right},
                            {SDLK_UP, Key::Up},
                            {SDLK_DOWN, Key::Down},
                            {SDLK_HOME, Key::Home},
                            {SDLK_END, Key::End},
                            {SDLK_PAGEUP, Key::PageUp},
                            {SDLK_PAGEDOWN, Key::PageDown},
                            {SDLK_a, Key::A},
                            {SDLK_c, Key::C},
                            {SDLK_v, Key::V},
                            {SDLK_x, Key::X},
                            {SDLK_z, Key::Z}};

void HandleKey(const SDL_KeyboardEvent& event) {
    const SDL_Keysym& pressed = event.keysym;
    KeyPress press;
    press.key = Key::Other;
    for (const KeyName& each : keys)
        if (each.code == pressed.sym) press.key = each.key;
    // Held, they would close or confirm one window after another.
    if ((press.key == Key::Back || press.key == Key::Return) && event.repeat) return;
    // SDL sends no SDL_TEXTINPUT for Return and Tab, so their text travels with the key. That of
    // ordinary characters arrives as an event of its own, which HandleEvent passes to Input::Type.
    if (press.key == Key::Return) press.text = "\n";
    if (press.key == Key::Tab) press.text = "\t";
    press.shift = pressed.mod & KMOD_SHIFT;
    // The Command key of a Mac counts as control, so shortcuts work with either.
    press.control = pressed.mod & (KMOD_CTRL | KMOD_GUI);
    press.alt = pressed.mod & KMOD_ALT;
    Input::Press(std::move(press));
}

// Some systems give huge ids. 0 is the mouse.
int FingerOf(SDL_FingerID id) { return static_cast<int>(id % 1000) + 1; }

// SDL reports each touch a second time, as the mouse's.
bool IsTouchAsMouse(const SDL_Event& event) {
    switch (event.type) {
        case SDL_MOUSEBUTTONDOWN:
        case SDL_MOUSEBUTTONUP: return event.button.which == SDL_TOUCH_MOUSEID;
        case SDL_MOUSEMOTION: return event.motion.which == SDL_TOUCH_MOUSEID;
        default: return false;
    }
}

void HandleEvent(const SDL_Event& event, double pressAge) {
    if (IsTouchAsMouse(event)) return;
    // SDL gives touches as fractions of the window. They are multiplied by its size because
    // ToScreen divides by it again.
    auto touched = [&] {
        int width = 1, height = 1;
        SDL_GetWindowSize(TheWindow(), &width, &height);
        return ToScreen(event.tfinger.x * static_cast<float>(width), event.tfinger.y * static_cast<float>(height));
    };
    // Reads the button's part of the event, so it holds for button events alone. A motion has its
    // position elsewhere, which is why that case calls ToScreen itself.
    auto clicked = [&] { return ToScreen(static_cast<float>(event.button.x), static_cast<float>(event.button.y)); };
    switch (event.type) {
        case SDL_QUIT: Engine::Quit(); break;
        case SDL_APP_WILLENTERBACKGROUND: Engine::Pause(true); break;
        case SDL_APP_DIDENTERFOREGROUND: Engine::Pause(false); break;
        case SDL_APP_LOWMEMORY: Engine::Events().OnLowMemory.InvokeGuarded("low memory"); break;
        case SDL_WINDOWEVENT:
            if (event.window.event == SDL_WINDOWEVENT_SIZE_CHANGED) FollowSize();
            // CardDevice doesn't present a frame equal to the last one. This makes it forget that
            // one, so that the next is shown even if nothing in it changed.
            RendererState::Get().device->PresentAnew();  // another window may have covered it
            // The release of a finger or button may now go to another window, and it would seem
            // held for good.
            if (event.window.event == SDL_WINDOWEVENT_FOCUS_LOST) {
                Input::CancelFingers();
                Input::Compose("");
            }
            break;
        case SDL_RENDER_TARGETS_RESET:
        case SDL_RENDER_DEVICE_RESET: RendererState::Get().Begin(); break;
        // Nothing in the game has a use for the other buttons. As second fingers they would pinch during a drag.
        case SDL_MOUSEBUTTONDOWN:
            if (event.button.button == SDL_BUTTON_LEFT) Input::FingerDown(clicked(), 0, pressAge);
            break;
        case SDL_MOUSEBUTTONUP:
            if (event.button.button == SDL_BUTTON_LEFT) Input::FingerUp(clicked());
            break;
        case SDL_MOUSEMOTION:
            Input::FingerMove(ToScreen(static_cast<float>(event.motion.x), static_cast<float>(event.motion.y)));
            break;
        case SDL_MOUSEWHEEL: Input::Wheel({event.wheel.preciseX, event.wheel.preciseY}); break;
        // An id of 12345 becomes finger 346. Motion and release compute the same number, which
        // ties them to this press.
        case SDL_FINGERDOWN: Input::FingerDown(touched(), FingerOf(event.tfinger.fingerId), pressAge); break;
        case SDL_FINGERMOTION: Input::FingerMove(touched(), FingerOf(event.tfinger.fingerId)); break;
        case SDL_FINGERUP: Input::FingerUp(touched(), FingerOf(event.tfinger.fingerId)); break;
        case SDL_KEYDOWN: HandleKey(event.key); break;
        case SDL_TEXTINPUT: Input::Type(event.text.text); break;
        case SDL_TEXTEDITING: Input::Compose(event.edit.text); break;
        default: break;
    }
}

}  // namespace

void Window::Open(const std::string& title, int width, int height) {
    if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0)
        throw std::runtime_error(std::string("no window can be opened: ") + SDL_GetError());
    // What SDL takes when there is no display: the game would run where nobody sees it.
    if (!std::getenv("SDL_VIDEODRIVER") && std::string_view(SDL_GetCurrentVideoDriver()) == "offscreen")
        throw std::runtime_error("no window can be opened: there is no display");
    // Stays as it is if SDL can't tell the bounds.
    SDL_Rect display{0, 0, 1280, 800};
    SDL_GetDisplayUsableBounds(0, &display);
    // The height comes first since the width follows from it: a display 800 high gives 720, and
    // that a width of 405.
    if (height <= 0) height = static_cast<int>(static_cast<float>(display.h) * usualShareOfDisplay);
    if (width <= 0) width = std::min(display.w, static_cast<int>(static_cast<float>(height) * usualAspect));
    RendererState::Get().OpenWindow(title, width, height);
    float dpi;
    if (SDL_GetDisplayDPI(0, &dpi, nullptr, nullptr) == 0 && dpi > 0) Screen::SetDpi(dpi);
    // Only now is there a window to measure. The sides asked for may have a shape that isn't
    // allowed, and Screen needs the size in pixels.
    FollowSize();
    SDL_StopTextInput();                         // until a field asks for it
    SDL_EventState(SDL_SYSWMEVENT, SDL_ENABLE);  // for SecondsSincePress
}

// The order matters: TheWindow asks RendererState for its window, which is done only once that has
// started.
bool Window::IsOpen() { return RendererState::IsStarted() && TheWindow(); }
bool Window::IsHidden() { return SDL_GetWindowFlags(TheWindow()) & (SDL_WINDOW_HIDDEN | SDL_WINDOW_MINIMIZED); }

void Window::SetSize(int width, int height) {
    if (!IsOpen()) return Screen::SetSize(width, height);
    int units = 1;  // a window on a sharp display has fewer of them than pixels
    SDL_GetWindowSize(TheWindow(), &units, nullptr);
    // With 400 units for 800 pixels this is 0.5, so a width of 1000 pixels asks for 500 units.
    // Screen isn't told here: it learns the size when TakeEvents meets the event of the change.
    const float unit = static_cast<float>(units) / static_cast<float>(Screen::Width());
    SDL_SetWindowSize(TheWindow(), static_cast<int>(static_cast<float>(width) * unit),
                      static_cast<int>(static_cast<float>(height) * unit));
}

void Window::TakeEvents() {
    if (!IsOpen()) return;
    const double now = Clock::RealTime();
    // Whatever came before the last call was taken then, so no press can be older than this.
    const double sinceLastTime = now - std::exchange(RendererState::Get().eventsTaken, now);
    double pressAge = sinceLastTime;  // where nobody knows it, a press may be that old
    SDL_Event event;
    while (SDL_PollEvent(&event)) {
        // An age found with one event stays for those after it until another is found. If 0.016
        // seconds have passed since the last call, an age of 0.004 is kept, and one of 0.05 is cut
        // to 0.016.
        if (const std::optional<double> age = SecondsSincePress(event)) pressAge = std::min(*age, sinceLastTime);
        HandleEvent(event, pressAge);
    }
}

void Window::Tell(const std::string& title, const std::string& text) {
    SDL_ShowSimpleMessageBox(SDL_MESSAGEBOX_INFORMATION, title.c_str(), text.c_str(), /*window=*/nullptr);
}

void Window::SetTyping(bool typing) {
    // Before the check for a window, so that unfinished text goes even without one.
    if (!typing) Input::Compose("");
    if (!IsOpen()) return;
    if (typing)
        SDL_StartTextInput();
    else
        SDL_StopTextInput();
}

void Window::PlaceCaret(const Rect& pixels) {
    if (!IsOpen()) return;
    int width = 1, height = 1;
    SDL_GetWindowSize(TheWindow(), &width, &height);
    const float scale = static_cast<float>(height) / Screen::Size().y;
    // SDL wants the upper edge counted from the top, hence YMax. With 800 points for 1600 pixels,
    // a caret at y 1200 that is 40 high ends at 1240, which is 620 points from the bottom and 180
    // from the top.
    const SDL_Rect place{static_cast<int>(pixels.x * scale), height - static_cast<int>(pixels.YMax() * scale),
                         static_cast<int>(pixels.width * scale), static_cast<int>(pixels.height * scale)};
    SDL_SetTextInputRect(&place);
}
