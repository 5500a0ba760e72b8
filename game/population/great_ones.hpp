#pragma once

#include "game/population/wilds.hpp"

// What all encounters that place great enemies in a hunt share.
namespace qf {

// Places one of the catalogue of legends, giants and rulers of a region. Without an epithet, its title is
// `title_key`, a text with a placeholder for its name.
Creature& place_catalog_boss(Wilds& wilds, const CreatureEntry& entry, Vec2 at, Vec2 anchor,
                             std::string_view title_key);

// Experienced hunters kill creatures in large numbers, so each carries less gold; legends lose the least.
// Great ones also get a second breath.
void adjust_to_level(Creature& placed);

// Also strengthens great ones, since most hunters grow faster than creatures.
void offset_hunter_advantage(Creature& placed);

// Great ones that hunters seek out live longer than those that roam, and kill more slowly.
void strengthen_sought_boss(Creature& sought);

// One of the witches who live beside the packs of the frontier.
std::unique_ptr<Creature> frontier_witch(Rng& rng);

// Also finds sleeping ones; rivals don't count.
bool boss_within(const Stage& stage, Vec2 at, float distance);

// Whether a dragon of the red storm is close enough to show in the sky.
bool cruor_near(const Stage& stage, Vec2 at);

// A legend that hasn't come in this hunt yet and isn't on the stage now; null if none is left.
Species random_legend(const Wilds& wilds, Rng& rng);

// The legend that waits near the start of a hunt. In a solo hunt, legends that have more of a set that the
// hunter has begun are preferred.
Species legend_in_waiting(const Wilds& wilds, Rng& rng);

}
