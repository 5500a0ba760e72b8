#include "view/bodies/court_motes.hpp"

#include "game/frames/enemy_art.hpp"

namespace qf::court_motes {

void draw(Canvas& canvas, const CreatureLook& look, Vec2 at, double seconds) {
    const FrameSet* art = look.body.anim.set();
    const enemy_art::Court court = art ? enemy_art::court_of(*art) : enemy_art::Court::none;
    if (court == enemy_art::Court::none || look.dead) return;

    constexpr Color tip(0xfff0b2), moonlight(0x84dcca), sunlight(0xff6526);
    const bool moon = court == enemy_art::Court::moon, charges = look.body.anim.clip() == "lunge";
    const Color tone = moon ? moonlight : sunlight;
    const float span = look.tag->body_radius * (moon ? 2.85f : 1.8f);
    const auto time = static_cast<float>(std::floor(seconds * 60) / 60);
    for (int i = 0; i < (charges ? 12 : 7); ++i) {
        const auto number = static_cast<float>(i);
        const float age = glm::fract(time * (moon ? 0.44f : 0.75f) + 0.618f * number);
        const float energy = std::sin(pi * age), turn = 2.4f * number + 1.5f * time;
        Vec2 point = moon ? Vec2(std::cos(turn) * (0.85f + 0.27f * age), -0.55f - 1.45f * age)
                          : Vec2(-0.45f + 0.6f * std::sin(turn) - 0.4f * age, -0.35f - 1.3f * age);
        if (charges) point = lerp(point, Vec2(0.81f, -1.02f), age * age);
        if (look.body.place.flip) point.x = -point.x;
        point = at + glm::round(point * span);
        canvas.disk(point, 2.1f, tone.with_alpha(0.22f * energy));
        canvas.line(point, point + Vec2(0, 1 + 2.2f * energy),
                    tone.mixed(tip, energy * energy).with_alpha(energy));
        if (moon && energy > 0.92f)
            canvas.line(point + Vec2(-1, 1), point + Vec2(2, 1), tip.with_alpha(0.8f * energy));
    }
}

}
