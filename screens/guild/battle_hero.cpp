#include "screens/guild/battle_hero.hpp"

#include "engine/text/lang.hpp"
#include "game/hunt/outfit.hpp"
#include "game/hunter/dressing.hpp"
#include "game/settings/settings.hpp"
#include "game/skills/spell_sigil.hpp"
#include "screens/guild/battle_view.hpp"
#include "view/kit/combat_hud.hpp"
#include "view/signs/spell_mark.hpp"

namespace qf {

static constexpr Color ring_color{0xffe1a0};

BattleHero::BattleHero(const Session& session) : session_(session), look_(standing_hunter(worn_by(session))) {
    update_mark();
}

void BattleHero::update_mark() {
    mark_ = spell_sigil::resolve(strike_id, session_.indicators().choice(session_.hunter(), strike_id));
}

void BattleHero::strike() {
    flash_s_ = flash_lasts_s;
    look_.body.anim.restart("attack");
}

bool BattleHero::is_down() const { return look_.body.anim.clip() == "death" && !look_.body.anim.playing(); }

bool BattleHero::shows_strike() const { return flash_s_ > 0 && settings().display.cast_indicators; }

void BattleHero::frame(const GuildBattle& battle, float step_fraction, float seconds) {
    constexpr float turns = 0.01f, walks = 0.1f;
    const Vec2 at = battle.hero_position(step_fraction), moved = at - at_;
    at_ = at;
    if (std::abs(moved.x) > turns) look_.body.place.flip = moved.x < 0;
    const GuildBattle::Snapshot now = battle.snapshot();
    order_ = now.order;
    since_shout_s_ = (static_cast<float>(now.order_ticks) + step_fraction) * GuildBattle::step_s;
    AnimState& anim = look_.body.anim;
    const bool still_strikes = anim.clip() == "attack" && anim.playing();
    if (now.hp <= 0) {
        if (anim.clip() != "death") anim.play("death");  // only once
    } else if (!still_strikes)
        anim.play(glm::length(moved) > walks ? "walk" : "idle");
    anim.step(seconds);
    flash_s_ = std::max(flash_s_ - seconds, 0.0f);
}

// The order that the hunter has shouted, and a ring that shows how far it has been heard.
void BattleHero::draw_shout(Canvas& canvas) const {
    constexpr std::array<std::string_view, 4> texts{"", "guild_order_forward", "guild_order_hold",
                                                    "guild_order_back"};
    constexpr float lasts_s = 1.5f;
    if (order_ == GuildBattle::Order::none || since_shout_s_ > lasts_s) return;
    const float fades = std::min(3 * (1 - since_shout_s_ / lasts_s), 1.0f);
    const float heard = GuildBattle::voice * since_shout_s_ / GuildBattle::step_s * BattleView::field_scale;
    const Vec2 feet = BattleView::on_canvas(at_);
    canvas.ring(feet, heard, tint.with_alpha(0.5f * fades), {.width = 1.5f});
    const std::string_view text = lang::t(texts[static_cast<std::size_t>(order_)]);
    TextStyle style = combat_hud::text_style(tint.with_alpha(fades), false, theme::size_title);
    style.outline_color.a = fades;
    style.align = Align::center;
    canvas.text(text, feet - Vec2(0, 34 + 4 * std::min(4 * since_shout_s_, 1.0f)), style);
}

void BattleHero::draw(Canvas& canvas, double time_s) const {
    constexpr float enlarged = 0.7f, scale = BattleView::field_scale;
    const Vec2 feet = BattleView::on_canvas(at_);
    canvas.ring(feet, 13 * scale, ring_color, {.width = 2 * scale});
    if (shows_strike()) {
        const Color shown = tint.with_alpha(flash_s_ / flash_lasts_s);
        const float radius = GuildBattle::strike_radius * scale;
        canvas.disk(feet, radius, shown.with_alpha(0.3f * shown.a));
        canvas.ring(feet, radius, shown, {.width = 3 * scale});
        draw_spell_mark(canvas, feet - Vec2(0, 21 * scale), 8 * scale, mark_, shown);
    }
    figure_.draw(canvas, look_, feet, enlarged, {time_s});
    draw_shout(canvas);
    const Vec2 above = feet - Vec2(0, 27);
    canvas.polygon(std::array{above + Vec2(-3.5f, -3.5f), above + Vec2(3.5f, -3.5f), above}, ring_color);
}

}
