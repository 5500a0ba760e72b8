#include "engine/app/held_device.hpp"

#include <emscripten.h>

#include <array>

// clang-format off
// SDL would only know after the first touch.
EM_JS(bool, page_is_touched, (), { return matchMedia("(pointer: coarse)").matches; })

EM_JS(void, page_wants_text, (bool wanted, const char* keyboard, double end), {
    Module.wantsText(wanted, UTF8ToString(keyboard), end);
})

// SDL doesn't support rumble in browsers. Phones vibrate at one strength only, so weaker rumbles are shorter:
// the usual strong one, 0.78, lasts 95 ms.
EM_JS(void, page_rumble, (float weak, float strong, double seconds), {
    const whole_ms = 95 / 0.78, pad = Array.from(navigator.getGamepads()).find(pad => pad);
    const how = {duration: 1000 * seconds, weakMagnitude: weak, strongMagnitude: strong};
    if (pad && pad.vibrationActuator) pad.vibrationActuator.playEffect("dual-rumble", how);
    if (!pad && navigator.vibrate) navigator.vibrate(Math.round(whole_ms * strong));
})
// clang-format on

namespace qf::held_device {

bool has_touch_screen() { return page_is_touched(); }
void show_keyboard(const std::optional<ui::TextTarget>& field, float end) {
    static constexpr std::array keyboards{"text", "numeric", "url"};  // as pages name them
    const auto keyboard = field ? field->keyboard : ui::Keyboard::text;
    page_wants_text(field.has_value(), keyboards.at(static_cast<std::size_t>(keyboard)), end);
}
void rumble(float weak, float strong, double seconds) { page_rumble(weak, strong, seconds); }

}
