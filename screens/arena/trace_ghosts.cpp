#include "screens/arena/trace_ghosts.hpp"

namespace qf {

static void draw_ghost(Canvas& canvas, const ArenaTrace::Side& then, Color tint) {
    constexpr float radius = 13, health_radius = 16, aim = 20;
    canvas.ring(then.at, radius, then.dodges ? tint.with_alpha(0.45f * tint.a) : tint,
                {.width = then.dodges ? 1.0f : 2.0f});
    if (then.health > 0)
        canvas.arc(then.at, health_radius, -pi / 2, tau * glm::clamp(then.health, 0.0f, 1.0f),
                   tint.with_alpha(0.7f * tint.a), {.width = 2});
    if (then.aim != Vec2(0))
        canvas.line(then.at, then.at + direction_of(then.aim) * aim, tint.with_alpha(0.8f * tint.a),
                    {.width = 1.5f});
    if (then.winds_up) canvas.disk(then.at, 3, Color(1, 0.95f, 0.6f, tint.a));
}

void draw_ghosts(Canvas& canvas, const TraceDrift& drift, const Duel& duel) {
    constexpr float visible = 2, far = 24;
    constexpr Color lost(1, 0.35f, 0.35f, 0.85f);
    const bool ran_out = drift.frame() >= drift.trace().frames.size();
    for (std::size_t i : {0u, 1u}) {
        const ArenaTrace::Side then = drift.trace().side(drift.frame(), i);
        draw_ghost(canvas, then, duel_tints[i].with_alpha(ran_out ? 0.25f : 0.8f));
        const Body* body = duel.fighter(i).body();
        if (!body || drift.side(i).now <= visible) continue;
        const bool strays = drift.side(i).now > far;
        canvas.line(then.at, body->place, strays ? lost : duel_tints[i].with_alpha(0.45f),
                    {.width = strays ? 2.0f : 1.0f});
    }
}

}
