#pragma once

#include "game/session/session.hpp"

// Where players have been, what they changed in the world there, and which biomes this opened.
namespace qf::deeds {

void record_hunt_biome_level(Session& session);
void record_hunt_biome_event(Session& session, BiomeEvent event, const BiomeFacts& facts);
bool record_guarded_hunt_entrance(Session& session, std::string_view entrance, std::string_view guardian);
bool record_guarded_hunt_boss(Session& session, const biomes::InteriorVictory& won);

// --- the place to resume from, and the atlas ---

void record_hunt_resume(Session& session, HuntResume resume);
void record_hunt_visit(Session& session, HuntSeed seed, const travels::Visit& visit);

// --- waypoints: these return the key of a text that explains a refusal, or "" ---

void record_hunt_spawn(Session& session, HuntSeed seed, Vec2 at, bool inferred = false);
std::string_view add_hunt_waypoint(Session& session, HuntSeed seed, std::string_view label, Vec2 at,
                                   bool track = false);
std::string_view target_hunt_waypoint(Session& session, HuntSeed seed, int index);
std::string_view remove_hunt_waypoint(Session& session, HuntSeed seed, int index);

// --- marks on the world: only solo hunters leave them ---

const WorldMarks& world_marks(const Session& session);
void record_shelter_ruin(Session& session, HuntSeed seed, GridKey cell, double work = 0);
void record_trampled(Session& session, HuntSeed seed, std::span<const Vec2i> tiles);
void record_meteor_crater(Session& session, HuntSeed seed, const MeteorCrater& crater);
void record_spell_rifts(Session& session, HuntSeed seed, std::vector<SpellRift> rifts);
void record_found(Session& session, HuntSeed seed, Vec2i tile);
void record_hunt_begun(Session& session, HuntSeed seed);

}
