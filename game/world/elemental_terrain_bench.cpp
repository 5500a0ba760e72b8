/*
 * Drives ElementalTerrainRules without a world, once to show results and once to measure time. The
 * first part casts short series of elements on one spot and prints a row for each; the second
 * times single steps of a crowded scene. Both stand in for the land with two lambdas by which
 * everything feeds fire and it never rains, so that the outcome depends on the rules alone.
 */
#include "engine/bench/bench.hpp"
#include "game/world/elemental_terrain_rules.hpp"

#include <fmt/format.h>

// The rules of the elements: a table of what happens when they meet, and what they cost.
namespace qf {

namespace {

// The casts go in order to the same rules with no time between them, so each meets what the
// earlier ones left. With tsunami, sear and lightning, the water has boiled away before the
// lightning, which then finds nothing to conduct it.
struct TriedCasts {
    std::string_view what;
    std::vector<std::string_view> casts;
};

int show_elements(const Arguments&) {
    const std::vector<TriedCasts> trials{
        {"lightning on dry ground", {"lightning"}},
        {"a meteor", {"meteor"}},
        {"fire", {"sear"}},
        {"water", {"tsunami"}},
        {"lightning on water", {"tsunami", "lightning"}},
        {"fire on water", {"tsunami", "sear"}},
        {"lightning where water has boiled away", {"tsunami", "sear", "lightning"}},
        {"water on fire", {"sear", "tsunami"}},
        {"water on a burning crater", {"meteor", "tsunami"}},
        {"frost on fire", {"sear", "frost"}},
        {"lightning on ice", {"tsunami", "frost", "lightning"}},
        {"fire on ice", {"frost", "sear"}},
        {"a whirlwind beside a rock", {"tornado"}},
        {"a whirlwind over fire", {"sear", "tornado"}}};
    fmt::print("{:<38} {:>4} {:>5} {:>4} {:>6} {:>5} {:>6} {:>5}  {:>7} {:>7} {:>5}\n", "", "wet", "flame",
               "ice", "crater", "winds", "steam", "rocks", "at once", "a beat", "chill");
    for (const TriedCasts& trial : trials) {
        // New rules for each trial, so that no surface is carried over from the row before.
        ElementalTerrainRules rules(
            {.feeds_fire = [](Vec2) { return true; }, .rains = [](Vec2) { return false; }});
        // The rock is 24 pixels from the cast, within its radius of 28.
        const Vec2 at{4, 4}, rock{28, 4};
        std::vector<ElementReaction> reactions;
        for (std::string_view id : trial.casts) {
            const bool lifts = ElementalTerrainRules::lifts_rock(id);
            // Assigned, not appended: the columns for steam, rocks and harm at once show the last
            // cast alone. The rock is passed only to casts that can lift one; otherwise the span
            // has length 0.
            reactions =
                rules.cast({id, {&at, 1}, 28, 100}, {&rock, lifts ? 1u : 0u}, [](Vec2) { return true; });
        }
        // Taken before time passes, so the counts of surfaces show the state right after the last
        // cast.
        ElementalSurfaces seen;
        rules.show(seen);
        auto lying = [&](SurfaceKind kind) { return std::ranges::count(seen.cells, kind, &Surface::kind); };
        auto met = [&](ReactionKind kind) {
            return std::ranges::count(reactions, kind, &ElementReaction::kind);
        };
        auto total = [](const GroundHarm& harm) {
            return harm.damage[0] + harm.damage[1] + harm.damage[2] + harm.damage[3];
        };
        const float at_once = total(ElementalTerrainRules::harm_of(reactions, at));
        // Half a second, longer than the quarter of a second for which new fire and wind are
        // harmless. A damage of 100 gives 35 at once for lightning on water, and 2 here for a
        // burning cell.
        for (int i = 0; i < 30; ++i) rules.tick(1.0f / 60);
        const GroundHarm later = rules.harm_at(at);
        fmt::print("{:<38} {:>4} {:>5} {:>4} {:>6} {:>5} {:>6} {:>5}  {:>7.1f} {:>7.1f} {:>5.1f}\n",
                   trial.what, lying(SurfaceKind::wet), lying(SurfaceKind::flame), lying(SurfaceKind::frost),
                   std::ranges::count(seen.fires.empty() ? std::vector<bool>() : seen.fires[0].mask, true),
                   seen.vortices.empty()   ? "-"
                   : seen.vortices[0].fire ? "fire"
                                           : "air",
                   met(ReactionKind::steam), met(ReactionKind::rock_lift), at_once, total(later),
                   later.chill_s);
    }
    return 0;
}

const bench::Command elements{"elements", "what happens when the elements meet, case by case", show_elements};

// The slowest step within two seconds, with eight burning craters of a legend's size, burning grass between
// them, and 416 creatures.
double worst_step_of_one() {
    ElementalTerrainRules rules(
        {.feeds_fire = [](Vec2) { return true; }, .rains = [](Vec2) { return false; }});
    std::vector<Vec2> creatures;
    // 26 columns and 16 rows, 40 pixels apart, make the 416.
    for (int i = 0; i < 416; ++i) creatures.push_back(Vec2(i % 26, i / 26) * 40.0f);
    for (int i = 0; i < 8; ++i) {
        const Vec2 at = Vec2(i % 4, i / 4) * 260.0f;
        rules.cast({"meteor_legend", {&at, 1}, 192, 100}, {}, [](Vec2) { return true; });
    }
    double worst = 0;
    // Two seconds. The rims of the craters can catch fire from 0.75 s on, so the spreading into
    // the grass is measured too.
    for (int i = 0; i < 120; ++i) {
        float suffered = 0;
        const double spent = bench::milliseconds(
            [&] {
                // Harm is looked up only in steps that end a beat, so the slowest step holds both
                // the work of the beat and all the lookups.
                if (!rules.tick(1.0f / 60)) return;
                for (Vec2 place : creatures) suffered += rules.harm_at(place).damage[0];
            },
            1);
        worst = std::max(worst, spent);
    }
    return worst;
}

// Other programs disturb single steps, but not the same in each of five runs.
double worst_step() {
    double least = worst_step_of_one();
    for (int run = 1; run < 5; ++run) least = std::min(least, worst_step_of_one());
    return least;
}

const bench::Measure step{"a step of eight burning craters", "ms", 0.3, worst_step};

}

}
