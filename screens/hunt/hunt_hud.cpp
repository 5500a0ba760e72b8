#include "screens/hunt/hunt_hud.hpp"

#include "engine/text/lang.hpp"
#include "screens/hunt/skill_chip.hpp"
#include "view/kit/marks.hpp"
#include "view/kit/theme.hpp"

#include <algorithm>

namespace qf {

using namespace ui;
using namespace ProtoTheme;
using ProtoLang::t;

namespace {

constexpr Color health_full(0x6fae84), health_bright(0x9fd6a8), danger(0xd6394c), danger_bright(0xff7a76),
    lost(0x8f8a83), flask_fill(0xe2703a), pip_off(0x3a4a55);

// Health that was just lost stays pale for a moment, so that a player sees how hard the blow was.
class Vitals : public Kind<Vitals, Panel> {
public:
    explicit Vitals(const HuntHud::Shown& shown) : shown_(shown) {}

    void step() {
        constexpr float falls_per_s = 0.4f;
        ghost_ = std::max(ghost_ - falls_per_s * Body::step_s, health());
    }

private:
    float health() const { return glm::clamp(shown_.hunter.hp / shown_.hunter.max_hp, 0.0f, 1.0f); }

    void draw_over(Canvas& canvas, Rect at) const override {
        const ProtoPlayer& hunter = shown_.hunter;
        const Rect bar{at.pos + Vec2(6, 6), {at.size.x - 12, 11}};
        const bool low = health() < 0.3f;
        auto part = [&](float share, Color color) {
            canvas.rect({bar.pos, {std::round(bar.size.x * share), bar.size.y}}, color);
        };
        canvas.rect(bar.grown(1), steel_edge);
        canvas.rect(bar, shadow_edge);
        part(ghost_, lost);
        part(health(), low ? danger : health_full);
        canvas.rect({bar.pos, {std::round(bar.size.x * health()), 2}}, low ? danger_bright : health_bright);
        canvas.text(t("hunt_hud_health", static_cast<int>(std::ceil(hunter.hp)),
                      static_cast<int>(std::ceil(hunter.max_hp))),
                    bar.center() + Vec2(0, 3),
                    {.size = size_body,
                     .color = pale,
                     .outline = 1,
                     .outline_color = shadow_edge,
                     .align = Align::center});

        // Dodges: the one that comes back fills up.
        Vec2 pip = at.pos + Vec2(6, 21);
        for (int i = 0; i < Dodge::max_charges; ++i, pip.x += 17) {
            const float filled = i < hunter.dodge.charges() ? 1
                                 : i == hunter.dodge.charges()
                                     ? hunter.dodge.recharge_progress(hunter.stats.dodge_recharge_s)
                                     : 0;
            canvas.rect({pip, {15, 4}}, pip_off);
            canvas.rect({pip, {std::floor(15 * filled), 4}}, filled >= 1 ? lumen : darkened(lumen, 0.45f));
        }
    }

    const HuntHud::Shown& shown_;
    float ghost_ = 1;
};

class FlaskChip : public Kind<FlaskChip> {
public:
    FlaskChip(const ProtoPlayer& hunter, std::function<void()> drink)
        : hunter_(hunter), drink_(std::move(drink)) {
        exactly(24, 34).stops_pointer(true);
    }
    bool press(Vec2) override { return drink_(), true; }

private:
    void draw(Canvas& canvas, Rect at) const override {
        const float full = static_cast<float>(hunter_.flask.charges()) / Flask::max_charges;
        const Vec2 middle = at.pos + Vec2(12, 13);
        canvas.rect({middle - Vec2(3, 10), {6, 5}}, brass_light);
        canvas.disk(middle, 8, brass_shade);
        canvas.disk(middle, 7, recess);
        {
            auto scope = canvas.push();
            canvas.clip({middle + Vec2(-7, 7 - 14 * full), {14, 14 * full}});
            canvas.disk(middle, 6.5f, flask_fill);
        }
        canvas.rect({middle - Vec2(4, 3), {2, 3}}, pale.with_alpha(0.7f));
        Vec2 pip = at.pos + Vec2(3, 25);
        for (int i = 0; i < Flask::max_charges; ++i, pip.x += 10)
            canvas.rect({pip, {8, 3}}, i < hunter_.flask.charges() ? gold : pip_off);
        if (hunter_.flask.heal_left_s() > 0)
            canvas.rect({at.pos + Vec2(3, 30), {18 * hunter_.flask.heal_left_s() / Flask::heal_s, 2}},
                        health_bright);
    }

    const ProtoPlayer& hunter_;
    std::function<void()> drink_;
};

}

HuntHud::HuntHud(const Shown& shown) : shown_(shown) {
    named("Hud").anchored(Anchor::all());
    add<Vitals>(shown_).named("Vitals").anchored(Anchor::point({0, 0}, {6, 6})).exactly(196, 32);
    auto& chips = add<Panel>().named("Hotbar").anchored(Anchor::point({0, 0}, {6, 41})).add<Row>(3);
    chips.add<FlaskChip>(shown_.hunter, [this] { on_flask(); }).named("Flask");
    for (CastSlot slot = 0; slot <= class_slot; ++slot)
        chips.add<SkillChip>(shown_, slot, [this](CastSlot pressed) { on_slot(pressed); })
            .named("Slot" + std::to_string(slot + 1));
}

void HuntHud::step() {
    find<Vitals>("Vitals")->step();
    hint_left_s_ = std::max(hint_left_s_ - Body::step_s, 0.0f);
}

void HuntHud::hint(std::string_view text) {
    hint_ = text;
    hint_left_s_ = hint_s;
}

bool HuntHud::covers(Vec2 point) const {
    return std::ranges::any_of(children(),
                               [&](const auto& plate) { return plate->canvas_rect().contains(point); });
}

void HuntHud::draw_over(Canvas& canvas, Rect at) const {
    const HunterState& hunter = shown_.session.hunter();
    canvas.text(t("hunt_hud_level", hunter.level, hunter.gold, hunter.kills), at.pos + Vec2(9, 98),
                {.size = size_micro, .color = pale, .outline = 1.5f, .outline_color = shadow_edge});
    draw_hint(canvas);
}

std::string HuntHud::controls_hint() const {
    switch (shown_.input.cast_input.device()) {
        case CastInput::Device::pad: return std::string(t("hunt_controls_pad"));
        case CastInput::Device::touch: return std::string(t("touch_aim_hint"));
        default:
            return t("hunt_controls", shown_.keys.attack_binding_label(false), t("hunt_dodge_keys"),
                     KeyBindings::fixed_key_label(Key::r));
    }
}

// While a skill is aimed, how to cast it; else what the hunt has to say.
void HuntHud::draw_hint(Canvas& canvas) const {
    const CastInput& hands = shown_.input.cast_input;
    const bool aims = hands.pending_slot() >= 0 && !hands.buffered_hold();
    if (!aims && hint_left_s_ <= 0) return;
    const std::string text = aims            ? hands.hint_text(shown_.keys.attack_binding_label())
                             : hint_.empty() ? controls_hint()
                                             : hint_;
    const TextStyle style{.size = size_body, .color = aims ? lumen : pale, .align = Align::center};
    const float width = std::ceil(text_width(text, style)) + 16;
    auto scope = canvas.push();
    if (!aims) canvas.tint({1, 1, 1, std::min(hint_left_s_ * 2, 1.0f)});
    const Rect plate{glm::round(Vec2((canvas.size().x - width) / 2, canvas.size().y - 26)), {width, 17}};
    box(panel_bg.with_alpha(0.88f), panel_border).draw(canvas, plate);
    canvas.text(text, plate.center() + Vec2(0, 3), style);
}

}
