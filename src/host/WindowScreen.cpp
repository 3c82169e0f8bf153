#include "engine/base/log.h"
#include "engine/director/view.h"
#include "engine/input/input.h"
#include "engine/input/text_input.h"
#include "host/Fingers.h"
#include "host/Screen.h"
#include "host/Wheel.h"

#include <SDL.h>
#include <SDL_syswm.h>
#include <algorithm>
#include <poll.h>

namespace host {

namespace {

constexpr int kMouse = -1, kSecondFinger = -4; // SDL's fingers have other numbers
constexpr SDL_Point kSmallest{160, 240};
constexpr float kPointsPerNotch = 60; // of the mouse's wheel

struct WindowCloser {
    void operator()(SDL_Window* window) const { SDL_DestroyWindow(window); }
};

class WindowScreen : public Screen {
public:
    ~WindowScreen() override
    {
        if (context_) SDL_GL_DeleteContext(context_);
        window_.reset();
        SDL_QuitSubSystem(SDL_INIT_VIDEO);
    }

    bool open(const std::string& title, std::optional<WindowSize> wanted)
    {
        SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0"); // a finger is a finger, not a mouse as well
        SDL_SetHint(SDL_HINT_IME_SHOW_UI, "1");
        SDL_SetHint(SDL_HINT_IME_SUPPORT_EXTENDED_TEXT, "1"); // a sentence comes whole, not in pieces
        SDL_SetHint(SDL_HINT_VIDEO_X11_FORCE_EGL, "1");       // for OpenGL ES
        if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) return failed();
        if (!hasDisplay()) {
            SDL_SetError("there is no display. With --headless a script plays without one: see README.md");
            return failed();
        }
        SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
        SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 2);
        SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
        const WindowSize size = wanted.value_or(fittingSize());
        constexpr Uint32 kFlags = SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI;
        window_.reset(SDL_CreateWindow(title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED,
                                       size.width, size.height, kFlags));
        if (!window_ || !makeContext()) return failed();
        SDL_SetWindowMinimumSize(window_.get(), kSmallest.x, kSmallest.y);
        if (!wanted) {
            fitted_ = size;
            SDL_EventState(SDL_SYSWMEVENT, SDL_ENABLE); // for followDesktop
            fitAgain();                                 // after what was told before
        }
        SDL_StopTextInput();
        measure();
        return true;
    }

    Events takeEvents() override
    {
        if (isDisplayGone()) return {.closed = true};
        followCursor();
        SDL_Event event;
        while (SDL_PollEvent(&event)) {
            take(event);
        }
        mouse_.setNumber(SDL_GetModState() & KMOD_CTRL ? 2 : 1);
        wheel_.advance();
        Events events = events_;
        events_.closed = false;
        return events;
    }

    void present() override { SDL_GL_SwapWindow(window_.get()); }

    bool renewContext() override
    {
        SDL_GL_DeleteContext(context_);
        return makeContext() || failed();
    }

private:
    static bool failed()
    {
        engine::log(std::string("The window can't be opened: ") + SDL_GetError());
        return false;
    }

    /// The player has logged out, or the display's server has ended. SDL mustn't be asked for events then: it
    /// would end the process on the spot.
    bool isDisplayGone() const
    {
        SDL_SysWMinfo info;
        SDL_VERSION(&info.version);
        if (!SDL_GetWindowWMInfo(window_.get(), &info) || info.subsystem != SDL_SYSWM_X11) return false;
        pollfd connection{ConnectionNumber(info.info.x11.display), 0, 0};
        return poll(&connection, 1, 0) > 0;
    }

    /// Without one SDL would draw where nobody looks.
    static bool hasDisplay() { return SDL_strcmp(SDL_GetCurrentVideoDriver(), "offscreen") != 0; }

    /// By how much the desktop enlarges what it shows. Programs of X have to do that themselves: GNOME counts on it,
    /// and shrinks their windows.
    static float enlargement()
    {
        constexpr float kUsualDpi = 96;
        if (SDL_strcmp(SDL_GetCurrentVideoDriver(), "x11") != 0) return 1;
        Display* display = XOpenDisplay(nullptr); // SDL lends its own only once there is a window
        if (!display) return 1;
        const char* dpi = XGetDefault(display, "Xft", "dpi");
        const float factor = dpi ? static_cast<float>(SDL_atof(dpi)) / kUsualDpi : 1;
        XCloseDisplay(display);
        return std::max(1.F, factor);
    }

    /// As large as the pictures are sharp, enlarged like all else on the desktop, if the display has the room.
    static WindowSize fittingSize()
    {
        SDL_Rect room = {0, 0, 0, 1080};
        SDL_GetDisplayUsableBounds(0, &room);
        const auto highest = static_cast<float>(room.h * 9 / 10);
        const int height = static_cast<int>(std::min(960 * enlargement(), highest));
        return {height * 2 / 3, height};
    }

    /// GNOME tells its first program of X only after a moment, when the window is open, how much to enlarge.
    void followDesktop(const XEvent& event)
    {
        if (event.type == PropertyNotify && event.xproperty.atom == XA_RESOURCE_MANAGER) fitAgain();
    }

    /// Leaves a window alone that has been resized.
    void fitAgain()
    {
        const WindowSize size = fittingSize();
        int height = 0;
        SDL_GetWindowSize(window_.get(), nullptr, &height);
        if (height != fitted_.height || height == size.height) return;
        SDL_SetWindowSize(window_.get(), size.width, size.height);
        SDL_SetWindowPosition(window_.get(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED);
        fitted_ = size;
    }

    bool makeContext()
    {
        context_ = SDL_GL_CreateContext(window_.get());
        if (context_) SDL_GL_SetSwapInterval(0); // the frame loop keeps the time
        return context_;
    }

    void measure()
    {
        int width = 0;
        int height = 0;
        SDL_GL_GetDrawableSize(window_.get(), &width, &height);
        engine::View::get().setWindow({static_cast<float>(width), static_cast<float>(height)});
    }

    /// Mouse and input method count in the window's own units, which a fine display splits into several
    /// pixels.
    float pixelsPerUnit() const
    {
        int width = 1;
        SDL_GetWindowSize(window_.get(), &width, nullptr);
        return engine::View::get().window().width / static_cast<float>(std::max(1, width));
    }

    engine::Point toPoint(int x, int y) const
    {
        const engine::Point unit(static_cast<float>(x), static_cast<float>(y));
        return engine::View::get().toPoint(unit * pixelsPerUnit());
    }

    engine::Point toPoint(const SDL_TouchFingerEvent& finger) const
    {
        const engine::Size pixels = engine::View::get().window();
        return engine::View::get().toPoint({finger.x * pixels.width, finger.y * pixels.height});
    }

    /// Shows the input method beside the text that's being edited.
    void followCursor()
    {
        engine::TextReceiver* receiver = engine::TextInput::get().receiver();
        if (receiver != edited_) {
            SDL_StopTextInput(); // ends a composition, of which SDL doesn't tell; its text box has kept it
            if (receiver) SDL_StartTextInput();
            if (!composed_.empty()) kept_ = std::exchange(composed_, {});
            edited_ = receiver;
        }
        if (!receiver) return;
        const engine::Rect place = receiver->field().place;
        const float pixels = pixelsPerUnit();
        const engine::Point corner = engine::View::get().toWindow({place.x, place.top()}) / pixels;
        const engine::Size size = place.size() * (engine::View::get().pixelsPerPoint() / pixels);
        const SDL_Rect box = {static_cast<int>(corner.x), static_cast<int>(corner.y),
                              static_cast<int>(size.width), static_cast<int>(size.height)};
        SDL_SetTextInputRect(&box);
    }

    void take(const SDL_Event& event)
    {
        engine::Input& input = engine::Input::get();
        switch (event.type) {
        case SDL_QUIT: events_.closed = true; break;
        case SDL_WINDOWEVENT: takeWindowEvent(event.window.event); break;
        case SDL_MOUSEBUTTONDOWN:
            if (event.button.button != SDL_BUTTON_LEFT) break;
            SDL_CaptureMouse(SDL_TRUE); // a drag goes on outside the window
            mouse_.press(toPoint(event.button.x, event.button.y));
            break;
        case SDL_MOUSEMOTION:
            if (mouse_.isDown()) mouse_.moveTo(toPoint(event.motion.x, event.motion.y));
            break;
        case SDL_MOUSEBUTTONUP:
            if (event.button.button != SDL_BUTTON_LEFT || !mouse_.isDown()) break;
            SDL_CaptureMouse(SDL_FALSE);
            mouse_.release();
            break;
        case SDL_MOUSEWHEEL: turnWheel(event.wheel); break;
        case SDL_FINGERDOWN: input.touchBegan(event.tfinger.fingerId, toPoint(event.tfinger)); break;
        case SDL_FINGERMOTION: input.touchMoved(event.tfinger.fingerId, toPoint(event.tfinger)); break;
        case SDL_FINGERUP: input.touchEnded(event.tfinger.fingerId, toPoint(event.tfinger)); break;
        case SDL_TEXTINPUT: takeText(event.text.text); break;
        case SDL_TEXTEDITING: compose(event.edit.text); break;
        case SDL_TEXTEDITING_EXT:
            compose(event.editExt.text);
            SDL_free(event.editExt.text);
            break;
        case SDL_KEYDOWN: takeKey(event.key); break;
        case SDL_SYSWMEVENT: followDesktop(event.syswm.msg->msg.x11.event); break;
        default: break;
        }
    }

    void compose(const char* unfinished)
    {
        composed_ = unfinished;
        if (!composed_.empty()) kept_.clear();
        engine::Input::get().composition(unfinished);
    }

    /// Some input methods finish a composition by themselves when it's ended, and SDL brings that to the next
    /// text box, perhaps in pieces.
    void takeText(const char* text)
    {
        composed_.clear();
        if (kept_.starts_with(text))
            kept_.erase(0, SDL_strlen(text));
        else
            engine::Input::get().text(text);
    }

    void turnWheel(const SDL_MouseWheelEvent& wheel)
    {
        if (mouse_.isDown()) return;
        int x = 0;
        int y = 0;
        SDL_GetMouseState(&x, &y);
        wheel_.turn(toPoint(x, y), engine::Point{wheel.preciseX, -wheel.preciseY} * kPointsPerNotch);
    }

    void takeWindowEvent(Uint8 event)
    {
        switch (event) {
        case SDL_WINDOWEVENT_SIZE_CHANGED: measure(); break;
        case SDL_WINDOWEVENT_MINIMIZED:
        case SDL_WINDOWEVENT_HIDDEN: events_.background = true; break;
        case SDL_WINDOWEVENT_RESTORED:
        case SDL_WINDOWEVENT_SHOWN: events_.background = false; break;
        case SDL_WINDOWEVENT_FOCUS_LOST:
            // SDL lets go of the mouse then, and may never hear that its button was released.
            if (mouse_.isDown()) mouse_.cancel();
            break;
        default: break;
        }
    }

    void takeKey(const SDL_KeyboardEvent& key)
    {
        if (!composed_.empty()) return; // the input method has the keys
        if (edited_) kept_.clear();     // what comes now is typed
        if (key.repeat)
            takeEditKey(key.keysym.sym);
        else
            takePressedKey(key.keysym);
    }

    void takePressedKey(const SDL_Keysym& key)
    {
        engine::Input& input = engine::Input::get();
        switch (key.sym) {
        case SDLK_ESCAPE:
        case SDLK_AC_BACK: input.backKey(); break;
        case SDLK_F11: toggleFullscreen(); break;
        case SDLK_RETURN:
        case SDLK_KP_ENTER: key.mod& KMOD_ALT ? toggleFullscreen() : input.returnKey(); break;
        case SDLK_v:
            if (key.mod & KMOD_CTRL) paste();
            break;
        default: takeEditKey(key.sym); break;
        }
    }

    /// These go on while they're held.
    static void takeEditKey(SDL_Keycode pressed)
    {
        using enum engine::EditKey;
        constexpr std::pair<SDL_Keycode, engine::EditKey> kKeys[] = {
            {SDLK_BACKSPACE, Backspace}, {SDLK_DELETE, Delete}, {SDLK_LEFT, Left},
            {SDLK_RIGHT, Right},         {SDLK_HOME, Home},     {SDLK_END, End},
        };
        for (const auto& [key, meaning] : kKeys) {
            if (pressed == key) engine::Input::get().editKey(meaning);
        }
    }

    /// The display keeps its resolution; the game fills it up to its height, with its border beside it.
    void toggleFullscreen()
    {
        if (!hasWindowManager()) return fillDisplay();
        const bool isFull = SDL_GetWindowFlags(window_.get()) & SDL_WINDOW_FULLSCREEN_DESKTOP;
        SDL_SetWindowFullscreen(window_.get(), isFull ? 0 : SDL_WINDOW_FULLSCREEN_DESKTOP);
    }

    /// SDL leaves it to the window manager to resize the window, and believes that it was done.
    bool hasWindowManager() const
    {
        SDL_SysWMinfo info;
        SDL_VERSION(&info.version);
        if (!SDL_GetWindowWMInfo(window_.get(), &info) || info.subsystem != SDL_SYSWM_X11) return true;
        Display* display = info.info.x11.display;
        Atom type = None;
        int format = 0;
        unsigned long count = 0;
        unsigned long left = 0;
        unsigned char* window = nullptr;
        XGetWindowProperty(display, DefaultRootWindow(display), XInternAtom(display, "_NET_SUPPORTED", False),
                           0, 1, False, AnyPropertyType, &type, &format, &count, &left, &window);
        if (window) XFree(window);
        return count > 0;
    }

    /// Without a window manager the window itself becomes as large as the display, and small again.
    void fillDisplay()
    {
        SDL_Rect place = windowed_.value_or(SDL_Rect());
        if (std::exchange(windowed_, std::nullopt)) return moveTo(place);
        SDL_GetWindowPosition(window_.get(), &place.x, &place.y);
        SDL_GetWindowSize(window_.get(), &place.w, &place.h);
        windowed_ = place;
        SDL_GetDisplayBounds(SDL_GetWindowDisplayIndex(window_.get()), &place);
        moveTo(place);
    }

    void moveTo(const SDL_Rect& place)
    {
        SDL_SetWindowPosition(window_.get(), place.x, place.y);
        SDL_SetWindowSize(window_.get(), place.w, place.h);
    }

    static void paste()
    {
        char* text = SDL_GetClipboardText();
        if (engine::TextInput::get().receiver()) engine::Input::get().text(text);
        SDL_free(text);
    }

    std::unique_ptr<SDL_Window, WindowCloser> window_;
    SDL_GLContext context_ = nullptr;
    Events events_;
    Fingers mouse_{kMouse, kSecondFinger}; ///< two while Ctrl is held
    Wheel wheel_;
    WindowSize fitted_;                            ///< which the game chose for the window
    std::optional<SDL_Rect> windowed_;             ///< its place before it filled the display
    const engine::TextReceiver* edited_ = nullptr; ///< only to be compared
    std::string composed_;                         ///< what the input method hasn't finished
    std::string kept_;                             ///< what a text box has kept of that
};

} // namespace

std::unique_ptr<Screen> Screen::openWindow(const std::string& title, std::optional<WindowSize> size)
{
    auto screen = std::make_unique<WindowScreen>();
    return screen->open(title, size) ? std::move(screen) : nullptr;
}

} // namespace host
