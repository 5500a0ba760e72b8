#include "screens/hud/skill_bar.hpp"

#include "game/hunter/flask.hpp"
#include "screens/hud/skill_chip.hpp"
#include "view/kit/theme.hpp"

#include <fmt/format.h>

namespace qf {

using namespace ui;
using namespace ProtoTheme;

namespace {

class FlaskChip : public Kind<FlaskChip> {
public:
    explicit FlaskChip(const HudShown& shown) : shown_(shown) { exactly(22, 26).stops_pointer(true); }
    bool press(Vec2) override { return shown_.input.press(Act::flask), true; }

private:
    void draw(Canvas& canvas, Rect at) const override {
        constexpr Color fill(0xe2703a), empty(0x3a4a55), heals(0x9fd6a8);
        const HunterSheet& hunter = shown_.hunter;
        const float full = static_cast<float>(hunter.flasks) / Flask::max_charges;
        const Vec2 middle = at.pos + Vec2(11, 11);
        canvas.rect({middle - Vec2(3, 10), {6, 5}}, brass_light);
        canvas.disk(middle, 8, brass_shade);
        canvas.disk(middle, 7, recess);
        {
            auto scope = canvas.push();
            canvas.clip({middle + Vec2(-7, 7 - 14 * full), {14, 14 * full}});
            canvas.disk(middle, 6.5f, fill);
        }
        canvas.rect({middle - Vec2(4, 3), {2, 3}}, pale.with_alpha(0.7f));
        Vec2 pip = at.pos + Vec2(2, 21);
        for (int i = 0; i < Flask::max_charges; ++i, pip.x += 10)
            canvas.rect({pip, {8, 3}}, i < hunter.flasks ? gold : empty);
        if (hunter.flask_heal_left_s > 0)
            canvas.rect({at.pos + Vec2(2, 25), {18 * hunter.flask_heal_left_s / Flask::heal_s, 1}}, heals);
    }

    const HudShown& shown_;
};

}

SkillBar::SkillBar(const HudShown& shown) : HudPart(shown) {
    auto& chips = add<Row>(3);
    chips.add<FlaskChip>(shown).named("Flask");
    for (CastSlot slot = 0; slot <= class_slot; ++slot)
        chips.add<SkillChip>(shown, slot).named(fmt::format("Slot{}", slot + 1));
}

}
