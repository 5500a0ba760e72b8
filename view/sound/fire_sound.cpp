#include "view/sound/fire_sound.hpp"

#include "game/world/surfaces.hpp"
#include "view/sound/positional_pool.hpp"

namespace qf {

FireSound::FireSound(Audio& audio, const Stage& stage)
    : audio_(audio), stage_(stage), voice_(sfx::make_voice(audio, sfx::routine_distance)) {}

void FireSound::step() {
    constexpr float changes = 1.5f / 60;
    look_for_fire();
    if (loudness_ == wanted_) return;
    if (loudness_ == 0) voice_.play(sfx::ground_fire());
    loudness_ += std::clamp(wanted_ - loudness_, -changes, changes);
    voice_.set_volume(loudness_);
    if (loudness_ == 0) voice_.stop();
}

// More fire is louder.
void FireSound::look_for_fire() {
    constexpr float full = 120;  // squares
    const ElementalSurfaces& surfaces = surfaces_on(stage_);
    if (std::exchange(revision_, surfaces.revision) == surfaces.revision) return;
    const Vec2 ear = audio_.listener();
    float burning = 0, nearest = std::numeric_limits<float>::max();
    auto burns = [&](Vec2 at, float squares) {
        burning += squares;
        const float away = glm::distance(at, ear);
        if (away >= nearest) return;
        nearest = away;
        voice_.set_place(at);
    };
    for (const Surface& surface : surfaces.cells)
        if (surface.kind == SurfaceKind::flame) burns(surface.at, surface.strength);
    for (const MeteorFire& fire : surfaces.fires) burns(fire.at, full * std::min(fire.seconds, 1.0f));
    wanted_ = std::min(std::sqrt(burning / full), 1.0f);
}

}
