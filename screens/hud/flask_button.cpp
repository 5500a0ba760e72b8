#include "screens/hud/flask_button.hpp"

#include "engine/text/lang.hpp"
#include "game/hunter/flask.hpp"
#include "screens/hud/skill_chip.hpp"
#include "view/kit/icons.hpp"

namespace qf {

using namespace theme;

const FlaskButton::Plan& FlaskButton::plan_of(HudLayout layout) {
    static const std::array<Plan, 3> plans{{
        {.size = {30, 36},
         .icon = {4, 5},
         .icon_size = 22,
         .key = {3, 46},
         .charges = {12, 41},
         .charge = {7, 4},
         .charge_pitch = 9,
         .burn_below = 32},
        {.size = {26, 21},
         .icon = {6, 1},
         .icon_size = 14,
         .key = {2, 19},
         .charges = {11, 16},
         .charge = {5, 3},
         .charge_pitch = 7,
         .burn_below = 19},
        {.size = {18, 14},
         .icon = {2, 0},
         .icon_size = 14,
         .key = {},
         .charges = {20, 5},
         .charge = {7, 4},
         .charge_pitch = 11,
         .burn_below = 13},
    }};
    return plans[static_cast<std::size_t>(layout)];
}

FlaskButton::FlaskButton(const HudContext& context) : context_(context), plan_(plan_of(context.layout)) {
    exactly(plan_.size.x, plan_.size.y).stops_pointer(!context.touch()).tooltip(lang::t("hud_flask_tip"));
}

bool FlaskButton::press(Vec2) {
    if (context_.touch()) return false;
    context_.input.press(Act::flask);
    return true;
}

void FlaskButton::draw(Canvas& canvas, Rect at) const {
    constexpr Color heals(0xbaffd1), empty(0x858784);
    const HunterSheet& hunter = context_.hunter;
    const bool healing = hunter.flask_heal_left_s > 0 && !hunter.dead;
    if (!context_.touch())
        rail(btn_bg, panel_border.mixed(gold, hovered() ? 0.52f : 0.2f), 6, 0, 1).draw(canvas, at);
    canvas.draw(sprites::icon("ember_flask", plan_.icon_size), {at.pos + plan_.icon, Vec2(plan_.icon_size)},
                healing             ? heals
                : hunter.flasks > 0 ? Color()
                                    : empty);

    Vec2 charge = at.pos + plan_.charges;
    for (int i = 0; i < Flask::max_charges; ++i, charge.x += plan_.charge_pitch) {
        const Rect pip{charge, plan_.charge};
        canvas.rect(pip, i < hunter.flasks ? gold : panel_border);
        if (i == hunter.flasks) canvas.rect(pip, gold.with_alpha(0.25f + 0.5f * hunter.next_flask));
    }
    if (healing) {
        const float width = (at.size.x - 4) * hunter.flask_heal_left_s / Flask::heal_s;
        canvas.rect({at.pos + Vec2(2, plan_.burn_below), {width, 2}}, combat_hud::flask_burn);
    }
    if (context_.touch()) return;
    const std::string key = context_.keys.label("flask");
    if (key.size() > 1)  // too long to fit beside the charges
        draw_key_mark(canvas, at.pos - 1.0f, key, pale);
    else
        canvas.text(key, at.pos + plan_.key, combat_hud::text_style(pale, false));
}

}
