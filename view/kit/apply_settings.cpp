#include "view/kit/apply_settings.hpp"

#include "engine/base/platform.hpp"
#include "engine/text/lang.hpp"
#include "engine/ui/label.hpp"
#include "engine/ui/shapes.hpp"
#include "game/settings/display.hpp"
#include "view/kit/theme.hpp"

#include <optional>
#include <utility>

namespace qf {

namespace display {

void apply_saved_scale(Display& display) {
    display.integer_scale = settings().display.scale == WindowScale::integer;
}

void fit_windowed(Display& display) {
    if (display.mode() == Display::Mode::window) display.place(fitted_window(display.usable_area()));
}

// Where only a window of the canvas's own size would fit, which is tiny, the window fills the free desktop.
static void open_well(Display& display) {
    const bool small_screen = fitted_window(display.usable_area()).size == display.canvas;
    small_screen ? display.fill_desktop() : fit_windowed(display);
}

void apply_saved(Display& display) {
    if (!display.has_full_screen()) settings().display.mode = WindowMode::windowed;
    const bool was_full = display.mode() == Display::Mode::full_screen;
    const bool wants_full = settings().display.mode == WindowMode::fullscreen;
    const bool is_new =
        !std::exchange(display.was_placed, true) && display.desktop_size() == Display().size();
    if (was_full != wants_full)
        display.set_full_screen(wants_full);  // else a maximised window stays as it is
    apply_saved_scale(display);
    if (!display.has_window()) return;
    if (!wants_full && (is_new || was_full)) open_well(display);
}

// The desktop or the browser may have changed the mode, so the current one counts, not the saved one.
void cycle_mode(Display& display) {
    const bool full = display.mode() == Display::Mode::full_screen;
    settings().display.mode = full ? WindowMode::windowed : WindowMode::fullscreen;
    apply_saved(display);
}

bool asks_for_full_screen(const InputEvent& event, const Actions& actions) {
    if (!event.pressed || event.repeat) return false;
    return actions.matches(event, "toggle_full_screen") || (event.key == Key::enter && event.alt);
}

// A web page draws 60 frames a second on any screen, because phones would get hot otherwise.
void apply_frame_pacing(Display& display) {
    if (!display.has_window()) return;
    struct Launch {  // options that the program was started with stay in force
        int frame_cap;
        bool vsync;
    };
    static const Launch launch{display.frame_cap, display.vsync()};
    const FramePacing pacing = in_browser ? FramePacing::fps_60 : settings().display.frame_pacing;
    if (launch.frame_cap == 0) display.frame_cap = frame_cap(pacing);
    bool vsync = pacing == FramePacing::vsync;
    if (launch.vsync && display.vsync() != vsync) display.set_vsync(vsync);
}

void show_disk_warning(ui::Control& head) {
    auto warn = [](Canvas& canvas, Rect at) {
        if (settings_are_saved()) return;
        const TextStyle style{.size = theme::size_body, .color = theme::bad, .align = Align::right};
        canvas.text(lang::t("nothing_is_saved"), {at.end().x, at.center().y + 4}, style);
    };
    head.add<ui::Drawing>(warn).wide();
}

ui::Slider& visibility_slider(ui::Control& parent) {
    return parent.add<ui::Slider>(0, 1, 0.05, settings().display.visibility)
        .on_change([](double value) { set_visibility(static_cast<float>(value)); })
        .named("Visibility")
        .tooltip(lang::t("opt_visibility_hint"));
}

ui::Column& visibility_row(ui::Control& parent) {
    auto& row = parent.add<ui::Column>(1);
    row.add<ui::Label>(lang::t("opt_visibility"));
    visibility_slider(row).min_size(180, 20);
    return row;
}

}

void audio::apply_saved(Audio& audio) {
    const AudioSettings& sound = settings().audio;
    audio.set_bus(Bus::music, sound.music_vol, sound.music);
    audio.set_bus(Bus::sfx, sound.sfx_vol, sound.sfx);
}

}
