#pragma once

#include "engine/app/display.hpp"
#include "engine/audio/audio.hpp"
#include "engine/input/actions.hpp"
#include "engine/ui/containers.hpp"
#include "engine/ui/slider.hpp"

// Applies the settings to the window and the sound card.
namespace qf {

namespace display {

void apply_saved(Display& display);  // window mode and stretch; a new window is fitted to the screen
void cycle_mode(Display& display);   // from window to full screen and back
bool asks_for_full_screen(const InputEvent& event, const Actions& actions);  // or for the window again
void apply_saved_scale(Display& display);  // only the stretch, before the first frame
void apply_frame_pacing(Display& display);
void fit_windowed(Display& display);

void show_disk_warning(ui::Control& head);  // while settings can't be saved

// The world's visibility at night.
ui::Slider& visibility_slider(ui::Control& parent);
ui::Column& visibility_row(ui::Control& parent);  // with its label above

}

namespace audio {

void apply_saved(Audio& audio);

}

}
