#pragma once

#include "game/population/wilds.hpp"

// How the great enemies of a hunt come to stand in it, whoever sends them.
namespace qf {

// One of the catalogue of legends, giants and rulers of a region. Without an epithet it is called by
// `title_key`, a text with a place for its name.
Creature& place_catalog_boss(Wilds& wilds, const CreatureEntry& entry, Vec2 at, Vec2 anchor,
                             std::string_view title_key);

// Creatures grow as hunters do who wear usual gear and spread their points over all attributes. Most do
// better: so far named gear, the forge and a plan put them ahead. 0 up to level 28, 1 at the highest.
float hunter_advantage(int level);

// Great ones make up for that. All others fall quickly and by the hundred, so each carries less gold: only
// legends leave a fortune.
void offset_hunter_advantage(Creature& placed);

// Whom hunters seek out lasts longer than those who roam, and kills slowly.
void strengthen_sought_boss(Creature& sought);

// One of the witches who live beside the packs of the frontier.
std::unique_ptr<Creature> frontier_witch(Rng& rng);

bool boss_within(const Stage& stage, Vec2 at, float distance);  // also one that sleeps; rivals are none

// Whether a dragon of the red storm is so near that the sky shows it.
bool cruor_near(const Stage& stage, Vec2 at);

// A legend that this hunt has not had yet, and who isn't there; null: none.
Species random_legend(const Wilds& wilds, Rng& rng);

// The one who waits near the start of a hunt. Whoever hunts alone meets there who has more of a set that they
// have begun.
Species legend_in_waiting(const Wilds& wilds, Rng& rng);

}
