#include "screens/guild/battle_hero.hpp"

#include "game/hunt/outfit.hpp"
#include "game/hunter/dressing.hpp"
#include "game/settings/settings.hpp"
#include "game/skills/spell_sigil.hpp"
#include "screens/guild/battle_view.hpp"
#include "view/signs/spell_mark.hpp"

namespace qf {

static constexpr Color ring_color{0xffe1a0};

BattleHero::BattleHero(const Session& session) : session_(session) {
    dress();
    take_mark();
}

void BattleHero::dress() { look_ = standing_hunter(worn_by(session_)); }

void BattleHero::take_mark() {
    mark_ = SpellSigil::resolve(strike_id, session_.indicators().choice(session_.hunter(), strike_id));
}

bool BattleHero::shows_strike() const { return flash_s_ > 0 && settings().display.cast_indicators; }

void BattleHero::frame(const QfGuildBattle& battle, float share_of_step, float seconds) {
    constexpr float turns = 0.01f, walks = 0.1f;
    const Vec2 at = battle.hero_position(share_of_step), moved = at - at_;
    at_ = at;
    if (std::abs(moved.x) > turns) look_.body.place.flip = moved.x < 0;
    const bool fallen = battle.snapshot().hp <= 0;
    look_.body.anim.play(fallen                       ? "death"
                         : flash_s_ > 0               ? "attack"
                         : glm::length(moved) > walks ? "walk"
                                                      : "idle");
    look_.body.anim.step(seconds);
    flash_s_ = std::max(flash_s_ - seconds, 0.0f);
}

void BattleHero::draw(Canvas& canvas, double time_s) const {
    constexpr float enlarged = 0.62f, scale = BattleView::field_scale;
    const Vec2 feet = BattleView::on_canvas(at_);
    canvas.ring(feet, 13 * scale, ring_color, {.width = 2 * scale});
    if (shows_strike()) {
        const Color shown = tint.with_alpha(flash_s_ / flash_lasts_s);
        canvas.ring(feet, QfGuildBattle::strike_radius * scale, shown, {.width = 3 * scale});
        draw_spell_mark(canvas, feet - Vec2(0, 21 * scale), 8 * scale, mark_, shown);
    }
    figure_.draw(canvas, look_, feet, enlarged, {time_s});
    const Vec2 above = feet - Vec2(0, 24);
    canvas.polygon(std::array{above + Vec2(-3.5f, -3.5f), above + Vec2(3.5f, -3.5f), above}, ring_color);
}

}
