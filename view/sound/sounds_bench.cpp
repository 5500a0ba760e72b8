#include "engine/bench/bench.hpp"
#include "engine/files/files.hpp"
#include "view/sound/battle_sounds.hpp"
#include "view/sound/cast_layers.hpp"
#include "view/sound/craft_sounds.hpp"
#include "view/sound/recipes.hpp"
#include "view/sound/sfx.hpp"
#include "view/sound/takes.hpp"

#include <fmt/format.h>

#include <cmath>

using namespace qf;

struct NamedSound {
    std::string name;
    Sound sound;
};

// With the volume that it has in a fight.
static Sound as_heard(const Ensemble::Layer& layer) {
    const Sound plain = Ensemble::sound_of(layer);
    std::vector<std::int16_t> samples(plain.samples().begin(), plain.samples().end());
    const double volume = std::pow(10, layer.db / 20);
    for (std::int16_t& sample : samples) sample = static_cast<std::int16_t>(sample * volume);
    return Sound(std::move(samples), plain.rate());
}

static std::vector<NamedSound> all_sounds() {
    std::vector<NamedSound> all;
    for (std::size_t i = 0; i < words<Sfx>.size(); ++i)
        if (auto name = static_cast<Sfx>(i); name != Sfx::hit)
            all.push_back({std::string(words<Sfx>[i]), sfx::sound_of(name)});
    auto add = [&](std::string_view name, std::span<const Sound> takes) {
        for (std::size_t i = 0; i < takes.size(); ++i)
            all.push_back({fmt::format("{}_{}", name, i + 1), takes[i]});
    };
    add("weapon_contact", sfx::weapon_contacts());
    add("meteor_impact", sfx::meteor_impacts());
    add("storm_charge", sfx::storm_charges());
    add("storm_impact", sfx::storm_impacts());
    add("storm_triple", sfx::storm_triple_impacts());
    all.push_back({"anvil_struck", sfx::anvil_struck()});
    all.push_back({"steel_refused", sfx::steel_refused()});
    all.push_back({"spirit_bound", sfx::spirit_bound()});
    all.push_back({"army_marches", sfx::army_marches()});
    all.push_back({"armies_clash", sfx::armies_clash()});
    all.push_back({"army_roars", sfx::army_roars()});
    all.push_back({"horn_ours", sfx::horn(true)});
    all.push_back({"horn_theirs", sfx::horn(false)});
    all.push_back({"ground_fire", sfx::ground_fire()});
    for (const cast_layers::Guised& one : cast_layers::by_guise())
        all.push_back({fmt::format("cast_{}", word_of(one.guise)), as_heard(one.layer)});
    for (std::size_t i = 0; i < cast_layers::by_tone().size(); ++i)
        all.push_back({fmt::format("cast_in_{}", words<Tone>[i]), as_heard(cast_layers::by_tone()[i])});
    all.push_back({"cast_late", as_heard(cast_layers::late().front())});
    for (int i = 0; i < biome_count; ++i) {
        auto biome = static_cast<Biome>(i);
        std::string_view id = word_of(biome);
        all.push_back({fmt::format("bed_{}", id.substr(id.rfind('.') + 1)), sfx::biome_bed(biome)});
    }
    for (std::size_t i = 0; i < words<Weather>.size(); ++i)
        if (const Sound& loop = sfx::weather(static_cast<Weather>(i)); !loop.samples().empty())
            all.push_back({fmt::format("weather_{}", words<Weather>[i]), loop});
    return all;
}

struct Measured {
    double peak = 0, loudness_db = 0, centre_hz = 0;
    double first = 0, last = 0;  // shares of full scale at both ends
};

// The spectral centre comes from how steep the wave is: the power of its slope over its own.
static Measured measure(const Sound& sound) {
    std::span<const std::int16_t> samples = sound.samples();
    Measured found;
    double power = 0, slope_power = 0, before = 0;
    for (std::int16_t sample : samples) {
        double value = sample / 32767.0;
        found.peak = std::max(found.peak, std::abs(value));
        power += value * value;
        slope_power += (value - before) * (value - before);
        before = value;
    }
    found.loudness_db = 10 * std::log10(power / static_cast<double>(samples.size()) + 1e-12);
    found.centre_hz = std::sqrt(slope_power / (power + 1e-12)) * sound.rate() / (2 * M_PI);
    found.first = samples.front() / 32767.0;
    found.last = samples.back() / 32767.0;
    return found;
}

static int show_sounds(const Arguments& arguments) {
    files::Path folder = arguments.option("out");
    fmt::print("{:24} {:>7} {:>6} {:>9} {:>9} {:>7} {:>7}\n", "sound", "seconds", "peak", "loudness",
               "centre Hz", "starts", "ends");
    bool whole = true;
    for (const auto& [name, sound] : all_sounds()) {
        Measured found = measure(sound);
        fmt::print("{:24} {:7.2f} {:6.2f} {:6.1f} dB {:9.0f} {:7.3f} {:7.3f}\n", name, sound.seconds(),
                   found.peak, found.loudness_db, found.centre_hz, found.first, found.last);
        if (!folder.empty())
            whole &= files::write(folder / (name + ".wav"), to_wav(sound.samples(), sound.rate()));
    }
    return whole ? 0 : 1;
}

static const bench::Command sounds{
    "sounds", "[--out DIR]  measures every sound, and writes them as WAV files", show_sounds};
static const bench::Measure warming{"computing the sounds of a hunt", "ms", 60, [] {
                                        return bench::milliseconds(
                                            [] {
                                                for (std::size_t i = 0; i < words<Sfx>.size(); ++i)
                                                    recipes::of(static_cast<Sfx>(i));
                                                for (int take : {0, 1, 2}) takes::meteor_impact(take);
                                                for (bool red : {false, true}) {
                                                    takes::weapon_contact(red);
                                                    takes::storm_charge(red);
                                                    takes::storm_impact(red, false);
                                                    takes::storm_impact(red, true);
                                                }
                                            },
                                            5);
                                    }};
