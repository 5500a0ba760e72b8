/*
 * Marks a slotted spell for 0.48 seconds above the place where it was cast. The handler resolves
 * the style and stores the place, so the sign does not follow the hunter; step counts its time
 * down and draw fades it out.
 */
#include "view/signs/cast_signatures.hpp"

#include "game/settings/settings.hpp"
#include "game/skills/spell_sigil.hpp"
#include "game/stage/happenings.hpp"
#include "view/kit/depths.hpp"
#include "view/signs/spell_mark.hpp"

namespace qf {

namespace {

bool in_company(const Stage& stage) {
    // Bodies on the hunters' side without a hunter look do not count.
    return std::ranges::count_if(stage.side(Side::hunters).all(),
                                 [](const Body* body) { return hunter_look(*body); }) > 1;
}

}

CastSignatures::CastSignatures(Stage& stage)
    : connection_(stage.hear<SlottedSpellCast>([this, &stage](const SlottedSpellCast& told) {
          constexpr float life_s = 0.48f;
          constexpr Vec2 above_names{0, 50};
          if (!in_company(stage)) return;
          // A new cast replaces the sign that the same hunter still has.
          std::erase_if(signs_, [&](const Sign& other) { return other.who == told.who; });
          signs_.push_back(
              {told.who, told.at - above_names, spell_sigil::resolve(told.skill_id, told.sign), life_s});
      })) {}

void CastSignatures::step(float seconds) {
    for (Sign& sign : signs_) sign.left_s -= seconds;
    std::erase_if(signs_, [](const Sign& sign) { return sign.left_s <= 0; });
}

void CastSignatures::draw(Canvas& canvas) const {
    // Asked at each draw, while signs are still stored and timed. Switching the setting on shows
    // those that are still running.
    if (!settings().display.cast_indicators) return;
    constexpr Color tint(0xa7d5dc);
    // Full strength until 0.16 seconds are left; at 0.08 it is half.
    constexpr float radius = 6, fades_s = 0.16f;
    auto scope = canvas.push();
    canvas.depth(depth::cast_signatures);
    for (const Sign& sign : signs_)
        draw_spell_mark(canvas, sign.at, radius, sign.style,
                        tint.with_alpha(std::min(1.0f, sign.left_s / fades_s)));
}

}
