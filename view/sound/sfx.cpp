#include "view/sound/sfx.hpp"

#include "view/sound/recipes.hpp"
#include "view/sound/takes.hpp"

#include <array>
#include <optional>

namespace qf::ProtoSfx {

const Sound& stream(Sfx name) {
    if (name == Sfx::hit) return weapon_contacts().front();
    static std::array<std::optional<Sound>, words<Sfx>.size()> made;
    std::optional<Sound>& sound = made[static_cast<std::size_t>(name)];
    if (!sound) sound = Sound::from_wave(recipes::of(name));
    return *sound;
}

void warm() {
    for (std::size_t name = 0; name < words<Sfx>.size(); ++name) stream(static_cast<Sfx>(name));
    ground_fire();
    meteor_impacts();
    storm_charges();
    storm_impacts();
    storm_triple_impacts();
}

const Sound& biome_bed(Biome biome) {
    static std::array<std::optional<Sound>, biome_count> made;
    std::optional<Sound>& bed = made[static_cast<std::size_t>(biome)];
    if (!bed)
        bed = Sound::from_wave(recipes::biome_bed(HuntBiomes::profile(biome).tones), recipes::bed_rate, true);
    return *bed;
}

const Sound& weather(Weather weather) {
    static std::array<std::optional<Sound>, words<Weather>.size()> made;
    std::optional<Sound>& loop = made[static_cast<std::size_t>(weather)];
    if (!loop) loop = Sound::from_wave(recipes::weather(weather), recipes::weather_rate, true);
    return *loop;
}

const Sound& ground_fire() {
    static const Sound loop = Sound::from_wave(recipes::ground_fire(), recipes::weather_rate, true);
    return loop;
}

void warm_biome_beds() {
    for (int biome = 0; biome < biome_count; ++biome) biome_bed(static_cast<Biome>(biome));
    for (std::size_t i = 0; i < words<Weather>.size(); ++i) weather(static_cast<Weather>(i));
}

std::span<const Sound, 2> weapon_contacts() {
    static const std::array takes{Sound::from_wave(takes::weapon_contact(0)),
                                  Sound::from_wave(takes::weapon_contact(1))};
    return takes;
}

std::span<const Sound, 3> meteor_impacts() {
    auto take = [](int number) { return Sound::from_wave(takes::meteor_impact(number), takes::meteor_rate); };
    static const std::array takes{take(0), take(1), take(2)};
    return takes;
}

std::span<const Sound, 2> storm_charges() {
    static const std::array takes{Sound::from_wave(takes::storm_charge(false)),
                                  Sound::from_wave(takes::storm_charge(true))};
    return takes;
}

std::span<const Sound, 2> storm_impacts() {
    static const std::array takes{Sound::from_wave(takes::storm_impact(false, false)),
                                  Sound::from_wave(takes::storm_impact(true, false))};
    return takes;
}

std::span<const Sound, 2> storm_triple_impacts() {
    static const std::array takes{Sound::from_wave(takes::storm_impact(false, true)),
                                  Sound::from_wave(takes::storm_impact(true, true))};
    return takes;
}

}
