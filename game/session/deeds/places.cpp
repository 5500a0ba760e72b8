#include "game/session/deeds/places.hpp"

#include "engine/base/clock.hpp"

namespace qf::deeds {

// --- biomes ---

static void tell_of(Session& session, const biomes::Opened& opened) {
    for (const BiomeUnlockEntry* biome : opened) session.hunt_biome_unlocked.emit(*biome);
}

void record_hunt_biome_level(Session& session) {
    if (!may::earn_rewards(session.play_mode())) return;
    const biomes::Opened opened = biomes::reach_level(session.edit(), clock::unix_seconds());
    session.mark_unsaved(!opened.empty());
    session.hunt_biomes_changed.emit();
    tell_of(session, opened);
}

void record_hunt_biome_event(Session& session, BiomeEvent event, const BiomeFacts& facts) {
    if (!may::earn_rewards(session.play_mode())) return;
    const auto counted = biomes::count_event(session.edit(), event, facts, clock::unix_seconds());
    if (!session.mark_unsaved(counted.any)) return;
    tell_of(session, counted.opened);
    session.hunt_biomes_changed.emit();
}

bool record_guarded_hunt_entrance(Session& session, std::string_view entrance, std::string_view guardian) {
    if (!session.logged_in()) return false;
    const auto opened =
        biomes::record_entrance_victory(session.edit(), {entrance, guardian}, clock::unix_seconds());
    if (!session.save_if(!opened.empty())) return false;
    session.hunt_biomes_changed.emit();
    tell_of(session, opened);
    return true;
}

bool record_guarded_hunt_boss(Session& session, const biomes::InteriorVictory& won) {
    if (!session.logged_in()) return false;
    if (!session.save_if(biomes::record_interior_boss(session.edit(), won, clock::unix_seconds())))
        return false;
    session.hunt_biomes_changed.emit();
    return true;
}

// --- the place to resume from, and the atlas ---

void record_hunt_resume(Session& session, HuntResume resume) {
    if (resume == session.hunter().travels.hunt_resume) return;
    travels::record_resume(session.edit().travels, std::move(resume));
    session.mark_unsaved(true);
}

void record_hunt_visit(Session& session, HuntSeed seed, const travels::Visit& visit) {
    session.mark_unsaved(travels::record_visit(session.edit().travels, seed, visit));
}

// --- waypoints ---

void record_hunt_spawn(Session& session, HuntSeed seed, Vec2 at, bool inferred) {
    if (!session.plays_alone()) return;
    session.mark_unsaved(
        waypoints::record_spawn(session.edit().travels.hunt_waypoints[seed].edit(), at, inferred));
}

static std::string_view change_waypoints(Session& session, HuntSeed seed,
                                         const std::function<std::string_view(WaypointEntry&)>& change) {
    std::string_view problem;
    const bool written = session.commit([&](HunterState& hunter) {
        problem = change(hunter.travels.hunt_waypoints[seed].edit());
        return problem.empty();
    });
    return written || !problem.empty() ? problem : "hunt_waypoint_save_error";
}

std::string_view add_hunt_waypoint(Session& session, HuntSeed seed, std::string_view label, Vec2 at,
                                   bool track) {
    if (!session.plays_alone()) return "hunt_waypoint_cannot_mark";
    return change_waypoints(session, seed,
                            [&](WaypointEntry& entry) { return waypoints::add(entry, label, at, track); });
}

std::string_view target_hunt_waypoint(Session& session, HuntSeed seed, int index) {
    if (!session.plays_alone()) return "hunt_waypoint_save_error";
    return change_waypoints(session, seed,
                            [&](WaypointEntry& entry) { return waypoints::target(entry, index); });
}

std::string_view remove_hunt_waypoint(Session& session, HuntSeed seed, int index) {
    if (!session.plays_alone()) return "hunt_waypoint_save_error";
    return change_waypoints(session, seed,
                            [&](WaypointEntry& entry) { return waypoints::remove(entry, index); });
}

// --- marks on the world ---

const WorldMarks& world_marks(const Session& session) {
    static const WorldMarks none;
    return session.plays_alone() ? session.hunter().world_marks : none;
}

void record_shelter_ruin(Session& session, HuntSeed seed, GridKey cell, double work) {
    if (!session.plays_alone()) return;
    world_marks::record_shelter_ruin(session.edit().world_marks, seed, cell, work);
    session.mark_unsaved(true);
}

void record_trampled(Session& session, HuntSeed seed, std::span<const Vec2i> tiles) {
    if (!session.plays_alone()) return;
    world_marks::record_trampled(session.edit().world_marks, seed, tiles);
    session.mark_unsaved(true);
}

void record_meteor_crater(Session& session, HuntSeed seed, const MeteorCrater& crater) {
    session.mark_unsaved(session.plays_alone() &&
                         world_marks::record_meteor_crater(session.edit().world_marks, seed, crater));
}

void record_spell_rifts(Session& session, HuntSeed seed, std::vector<SpellRift> rifts) {
    if (!session.plays_alone()) return;
    world_marks::record_spell_rifts(session.edit().world_marks, seed, std::move(rifts));
    session.mark_unsaved(true);
}

void record_found(Session& session, HuntSeed seed, Vec2i tile) {
    if (!session.plays_alone()) return;
    world_marks::record_found(session.edit().world_marks, seed, tile);
    session.mark_unsaved(true);
}

void record_hunt_begun(Session& session, HuntSeed seed) {
    if (!session.plays_alone()) return;
    ++session.edit().world_marks.hunts_begun[seed].edit();
    session.mark_unsaved(true);
}

}
