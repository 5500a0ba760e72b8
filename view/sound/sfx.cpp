#include "view/sound/sfx.hpp"

#include "game/content/hunt_biomes.hpp"
#include "view/sound/recipes.hpp"
#include "view/sound/takes.hpp"

#include <algorithm>
#include <array>
#include <mutex>
#include <optional>

namespace qf::sfx {

namespace {

// Made by the first caller, which may be the game or a worker thread.
class MadeOnce {
public:
    template <class Make>
    const Sound& get(const Make& make) {
        std::lock_guard lock(guard_);
        if (!sound_) sound_ = make();
        return *sound_;
    }

private:
    std::mutex guard_;
    std::optional<Sound> sound_;
};

using Makers = std::vector<std::function<void()>>;  // one for each sound, or for a few that belong together

Makers of_fights() {
    Makers all{ground_fire, meteor_impacts, storm_charges, storm_impacts, storm_triple_impacts};
    for (std::size_t name = 0; name < words<Sfx>.size(); ++name)
        all.push_back([name] { sound_of(static_cast<Sfx>(name)); });
    return all;
}

Makers of_countries() {
    Makers all;
    for (int biome = 0; biome < biome_count; ++biome)
        all.push_back([biome] { biome_bed(static_cast<Biome>(biome)); });
    for (std::size_t i = 0; i < words<Weather>.size(); ++i)
        all.push_back([i] { weather(static_cast<Weather>(i)); });
    return all;
}

}

const Sound& sound_of(Sfx name) {
    if (name == Sfx::hit) return weapon_contacts().front();
    static std::array<MadeOnce, words<Sfx>.size()> all;
    return all[static_cast<std::size_t>(name)].get([&] { return Sound::from_wave(recipes::of(name)); });
}

const Sound& biome_bed(Biome biome) {
    static std::array<MadeOnce, biome_count> all;
    return all[static_cast<std::size_t>(biome)].get([&] {
        return Sound::from_wave(recipes::biome_bed(biomes::profile(biome).tones), recipes::bed_rate, true);
    });
}

const Sound& weather(Weather weather) {
    static std::array<MadeOnce, words<Weather>.size()> all;
    return all[static_cast<std::size_t>(weather)].get(
        [&] { return Sound::from_wave(recipes::weather(weather), recipes::weather_rate, true); });
}

void preload() {
    for (const auto& make : of_fights()) make();
}

void preload_biome_beds() {
    for (const auto& make : of_countries()) make();
}

bool Preload::work() {
    if (left_.empty()) {
        left_ = of_fights();
        std::ranges::move(of_countries(), std::back_inserter(left_));
    }
    left_.back()();
    left_.pop_back();
    return left_.empty();
}

const Sound& ground_fire() {
    static const Sound loop = Sound::from_wave(recipes::ground_fire(), recipes::weather_rate, true);
    return loop;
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
