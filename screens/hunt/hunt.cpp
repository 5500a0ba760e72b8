#include "screens/hunt/hunt.hpp"

#include "engine/text/lang.hpp"
#include "view/kit/theme.hpp"

#include <fmt/format.h>

namespace qf {

HuntScreen::HuntScreen(const ScreenNeeds& needs, HuntPlan plan)
    : needs_(needs), hunt_(needs.session, needs.devices.jobs, std::move(plan)) {}

void HuntScreen::overlay_input(InputEvent& event) {
    ControlScreen::overlay_input(event);
    if (play_ && !event.taken) play_->overlay_input(event);
}

void HuntScreen::control_input(InputEvent& event) {
    if (play_) play_->control_input(event);
}

void HuntScreen::game_input(InputEvent& event) {
    if (play_) return play_->game_input(event);
    if (event.pressed && needs_.devices.input.actions.means(event, "ui_cancel")) go("haven");
}

void HuntScreen::fixed_step(double real_seconds) {
    if (play_) play_->fixed_step(real_seconds);
}

void HuntScreen::frame_step(const FrameTime& time) {
    ControlScreen::frame_step(time);
    if (!play_ && hunt_.boot()) {
        if (hunt_.mode() == HuntMode::open)
            needs_.session.hunt_seeds.remember_hunt_seed(hunt_.world().hunt_seed());
        played_.emplace(hunt_);
        play_.emplace(*played_, needs_, *this);
    }
    if (play_) play_->frame_step(time);
}

void HuntScreen::leave() { hunt_.return_home(); }

void HuntScreen::draw(Canvas& canvas) {
    if (play_)
        play_->draw(canvas);
    else
        draw_boot(canvas);
}

void HuntScreen::draw_boot(Canvas& canvas) const {
    using namespace ProtoTheme;
    constexpr Vec2 size(220, 6);
    const Vec2 middle = canvas.size() * 0.5f;
    const Rect bar{glm::floor(middle - size * 0.5f), size};
    canvas.rect({{0, 0}, canvas.size()}, shadow_edge);
    canvas.text(ProtoLang::t(hunt_.failed() ? "hunt_no_world" : "hunt_loading"), middle - Vec2(0, 14),
                {.font = Font::heading, .size = size_title, .color = gold, .align = Align::center});
    if (hunt_.failed()) return;
    canvas.rect(bar.grown(2), brass_shade);
    canvas.rect(bar.grown(1), recess);
    canvas.rect({bar.pos, {std::round(size.x * hunt_.booted()), size.y}}, lumen);
}

std::vector<std::string> HuntScreen::state_lines() const {
    auto lines = ControlScreen::state_lines();
    if (!play_) return lines.emplace_back("loading"), lines;
    const ProtoPlayer& hunter = hunt_.player();
    lines.emplace_back(play_->paused() ? "paused" : "hunting");
    lines.push_back(fmt::format("class {}", needs_.session.class_id()));
    lines.push_back(fmt::format("at {:.1f} {:.1f}", hunter.place.x, hunter.place.y));
    lines.push_back(fmt::format("health {:.0f}", hunter.hp));
    lines.push_back(fmt::format("dodges {}", hunter.dodge.charges()));
    lines.push_back(fmt::format("flask {}", hunter.flask.charges()));
    lines.push_back(fmt::format("kills {}", needs_.session.hunter().kills));
    lines.push_back(fmt::format("leads to {}", play_->wayfinder().leads_to()));
    lines.push_back(fmt::format("refuge {}", hunt_.refuge().contains(hunter.place) ? "here" : "elsewhere"));
    const HuntSeed seed = hunt_.stage().world.hunt_seed();
    lines.push_back(
        fmt::format("chunks {}", recorded(needs_.session.hunter().travels.hunt_atlas, seed).visited.size()));
    for (CastSlot slot = 0; slot <= class_slot; ++slot) {
        if (hunter.cast_skill_id(slot).empty()) continue;
        const float left_s = hunter.cast_slot_cd(slot);
        lines.push_back(fmt::format("slot {} {} {}", slot + 1, hunter.cast_skill_id(slot),
                                    left_s > 0 ? "cooling" : "ready"));
        lines.push_back(fmt::format("cooldown {} {:.1f}", slot + 1, left_s));
    }
    return lines;
}

}
