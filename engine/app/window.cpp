#include "engine/app/window.hpp"

#include "engine/app/covered_edges.hpp"
#include "engine/app/full_screen.hpp"
#include "engine/app/held_device.hpp"
#include "engine/app/run_frame_loop.hpp"
#include "engine/app/screen_loop.hpp"
#include "engine/app/sdl_events.hpp"
#include "engine/app/system_clipboard.hpp"
#include "engine/base/clock.hpp"
#include "engine/base/log.hpp"
#include "engine/base/platform.hpp"
#include "engine/input/input.hpp"

#include <fmt/format.h>
#include <langinfo.h>

#include <chrono>
#include <clocale>
#include <csignal>
#include <cstdlib>
#include <optional>
#include <thread>

namespace qf {

namespace {

constexpr int usual_width = 1280, usual_height = 720;
constexpr int hidden_frame_cap = 20;

// Without a display, SDL falls back to drivers that show nothing. To use one of those on purpose, name it in
// SDL_VIDEODRIVER.
bool find_display() {
    log::StderrMuted muted;
    if (SDL_Init(SDL_INIT_VIDEO) != 0) return false;
    std::string_view driver = SDL_GetCurrentVideoDriver();
    return std::getenv("SDL_VIDEODRIVER") ||
           (driver != "offscreen" && driver != "dummy" && driver != "evdev");
}

// SDL turns SIGTERM into a request to quit. Closing the terminal should do the same. The log's output may be
// gone by then, which must not end the program (SIGPIPE).
void quit_on_hangup() {
    const auto former = std::signal(SIGHUP, [](int) { std::raise(SIGTERM); });
    if (former == SIG_IGN) std::signal(SIGHUP, SIG_IGN);
    std::signal(SIGPIPE, SIG_IGN);
}

// Other events wait until the next frame, but a page that is being closed never shows one.
int handle_before_close(void* window, SDL_Event* event) {
    const bool hidden = event->type == SDL_WINDOWEVENT && event->window.event == SDL_WINDOWEVENT_HIDDEN;
    if (hidden || event->type == SDL_APP_TERMINATING) static_cast<Window*>(window)->went_to_background.emit();
    return 0;
}

}

struct Window::Parts {
    SDL_Window* window = nullptr;
    SDL_GLContext context = nullptr;
    std::optional<SdlEvents> events;

    ~Parts() {
        events.reset();
        if (context) SDL_GL_DeleteContext(context);
        if (window) SDL_DestroyWindow(window);
        SDL_Quit();
    }

    explicit Parts(const std::string& title) {
        // Our own Input turns touches into button presses, and must be able to tell them from a real mouse.
        SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");
        SDL_SetHint(SDL_HINT_MOUSE_TOUCH_EVENTS, "0");
        SDL_SetHint(SDL_HINT_VIDEO_X11_FORCE_EGL, "1");
        // The page may have text fields of its own.
        SDL_SetHint(SDL_HINT_EMSCRIPTEN_KEYBOARD_ELEMENT, "#canvas");
        if (!find_display()) log::fatal("Quillfane needs a display, and found none.");
        quit_on_hangup();
        log::show_fatal([](const std::string& message) {
            SDL_ShowSimpleMessageBox(SDL_MESSAGEBOX_ERROR, "Quillfane", message.c_str(), nullptr);
        });
        SDL_InitSubSystem(SDL_INIT_GAMECONTROLLER);  // may fail: the game also works without gamepads

        SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
        SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
        SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
        window = SDL_CreateWindow(title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, usual_width,
                                  usual_height,
                                  SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI);
        if (!window) log::fatal(fmt::format("Quillfane couldn't open a window.\n{}", SDL_GetError()));
        context = SDL_GL_CreateContext(window);
        if (!context)
            log::fatal(
                fmt::format("Quillfane needs a graphics driver with OpenGL ES 3.0.\n{}", SDL_GetError()));
        events.emplace();
    }
};

Window::Window(const std::string& title) : parts_(std::make_unique<Parts>(title)) {
    SDL_AddEventWatch(handle_before_close, this);
    set_keyboard_layout(text_in_layout);
    clipboard::use(system_clipboard());
    set_vsync(true);
    covered = edges_covered_now();
    handheld = in_browser && touch_screen();
}

Window::~Window() {
    SDL_DelEventWatch(handle_before_close, this);
    set_keyboard_layout({});
    clipboard::use({});
}

bool Window::ask(const std::string& text, std::string_view yes, std::string_view no) {
    const std::string first(yes), second(no);
    const std::array buttons{
        SDL_MessageBoxButtonData{SDL_MESSAGEBOX_BUTTON_ESCAPEKEY_DEFAULT, 0, second.c_str()},
        SDL_MessageBoxButtonData{SDL_MESSAGEBOX_BUTTON_RETURNKEY_DEFAULT, 1, first.c_str()}};
    SDL_MessageBoxData box{SDL_MESSAGEBOX_WARNING,
                           parts_->window,
                           SDL_GetWindowTitle(parts_->window),
                           text.c_str(),
                           static_cast<int>(buttons.size()),
                           buttons.data(),
                           nullptr};
    // The desktop's message box only shows letters that the locale supports.
    std::setlocale(LC_CTYPE, "");
    if (std::string_view(::nl_langinfo(CODESET)) != "UTF-8") ::setenv("LC_ALL", "C.UTF-8", 1);
    int answer = 0;
    if (SDL_ShowMessageBox(&box, &answer) == 0) return answer == 1;
    // A Wayland window needs the program zenity for this. A box without a parent window uses X11.
    box.window = nullptr;
    return SDL_ShowMessageBox(&box, &answer) == 0 && answer == 1;
}

void Window::run(ScreenLoop& loop, Input& input) {
    Renderer renderer;
    double before = clock::seconds();
    run_frame_loop([&] {
        if (in_browser && too_early()) return true;
        if (!poll_events(input)) loop.end();
        if (!loop.running()) return false;
        double now = clock::seconds();
        loop.frame(now - std::exchange(before, now));
        loop.draw(renderer.begin(stretch()));
        renderer.end();
        SDL_GL_SwapWindow(parts_->window);
        if (loop.running()) update_keyboard(loop.screen().text_target());
        wait_for_next_picture();
        return true;
    });
}

void Window::update_keyboard(const std::optional<ui::TextTarget>& field) {
    if (std::exchange(text_target_, field) == field) return;
    const Stretch now = stretch();
    const float end = field ? now.area().pos.y + field->place.end().y * now.factor() : 0;
    held_device::show_keyboard(field, end / static_cast<float>(std::max(now.window.y, 1)));
}

bool Window::poll_events(Input& input) {
    const int points = desktop_size().x;
    Stretch now = stretch();
    float pixels_to_point = points > 0 ? static_cast<float>(now.window.x) / static_cast<float>(points) : 1;
    SDL_Event event;
    while (SDL_PollEvent(&event)) {
        if (event.type == SDL_QUIT) return false;
        if (event.type == SDL_WINDOWEVENT && event.window.event == SDL_WINDOWEVENT_SIZE_CHANGED)
            covered = edges_covered_now();  // the phone may have been turned
        if (auto translated = parts_->events->translate(event, now, pixels_to_point))
            input.push(std::move(*translated));
    }
    return true;
}

// The browser sets the pace, so frames that come much too early are skipped.
bool Window::too_early() const { return frame_cap > 0 && clock::seconds() < next_picture_ - 0.5 / frame_cap; }

void Window::wait_for_next_picture() {
    int cap = mode() == Mode::minimized ? hidden_frame_cap : frame_cap;
    double now = clock::seconds();
    next_picture_ = cap > 0 ? std::max(next_picture_ + 1.0 / cap, now) : now;
    if (next_picture_ > now && !in_browser)
        std::this_thread::sleep_for(std::chrono::duration<double>(next_picture_ - now));
}

Vec2i Window::size() const {
    Vec2i size{usual_width, usual_height};
    SDL_GL_GetDrawableSize(parts_->window, &size.x, &size.y);
    return size;
}

Vec2i Window::desktop_size() const {
    Vec2i size;
    SDL_GetWindowSize(parts_->window, &size.x, &size.y);
    return size;
}

Display::Mode Window::mode() const {
    Uint32 flags = SDL_GetWindowFlags(parts_->window);
    if (flags & SDL_WINDOW_MINIMIZED) return Mode::minimized;
    if (full_screen::is_on(parts_->window)) return Mode::full_screen;
    return flags & SDL_WINDOW_MAXIMIZED ? Mode::maximized : Mode::window;
}

bool Window::has_full_screen() const { return full_screen::is_possible(); }

void Window::set_full_screen(bool full) { full_screen::set(parts_->window, full); }

Rect Window::usable_area() const {
    SDL_Rect area;
    if (SDL_GetDisplayUsableBounds(SDL_GetWindowDisplayIndex(parts_->window), &area) != 0)
        return Display::usable_area();
    return {Vec2(area.x, area.y), Vec2(area.w, area.h)};
}

void Window::place(Rect rect) {
    if (in_browser) return;  // the page decides
    SDL_SetWindowSize(parts_->window, static_cast<int>(rect.size.x), static_cast<int>(rect.size.y));
    SDL_SetWindowPosition(parts_->window, static_cast<int>(rect.pos.x), static_cast<int>(rect.pos.y));
}

// Without a window manager, maximizing does nothing, so the size is set, too.
void Window::fill_desktop() {
    place(usable_area());
    SDL_MaximizeWindow(parts_->window);
}

bool Window::vsync() const { return in_browser || SDL_GL_GetSwapInterval() != 0; }

void Window::set_vsync(bool on) {
    if (!in_browser) SDL_GL_SetSwapInterval(on ? 1 : 0);
}

bool Window::touch_screen() const { return held_device::has_touch_screen(); }

void Window::rumble(float weak, float strong, double seconds) {
    if (parts_->events->rumble(weak, strong, seconds)) return;
    held_device::rumble(weak, strong, seconds);
}

// The address is passed to the desktop's opener as an argument, never through a shell.
bool Window::browse(const std::string& address) { return SDL_OpenURL(address.c_str()) == 0; }

}
