#pragma once

#include "game/apart/trial_state.hpp"
#include "game/hunter/hunter.hpp"
#include "game/stage/happenings.hpp"

namespace qf {

// The numbers by which another program knows casts.
enum class TrialVisual : std::uint8_t {
    swing = 0,
    echo = 1,
    chain = 2,
    refill = 3,
    ward = 4,
    star_falls = 7,
    star_lands = 8,
    leap_landing = 20,
    ember_relay = 21,
    frost_corridor = 22,
    veil_cut = 23,
    meteor_falls = 24,
    meteor_lands = 25,
    veil_relay = 26,
    conduction = 27,
    rock_lift = 28,
    sector = 29,
    dash_corridor = 30,
    circle = 31,
    field = 32,
    omnislash = 34,
    rune_sweep = 35,
    rune_charge = 36,
    rune_storm = 37,
    rune_fire = 38,
    steam = 39,
    basic_sector = 40,
    reaper_sweep = 41,
    reaper_charge = 42,
    reaper_bolt = 43,
    reaper_chain = 44,
    mastery_link = 45,
    contact = 46,
    advanced = 64  // from here on, five for each skill slot
};

// A cast of an advanced skill: its slot and its shape.
struct AdvancedVisual {
    CastSlot slot = 0;
    AdvancedShape shape = AdvancedShape::sector;

    static std::optional<AdvancedVisual> of(float kind);
    float kind() const;
};

TrialVisual kind_of(const TrialState::Visual& seen);  // the same for all advanced skills

// Shapes without a number become circles.
TrialVisual visual_of(CastShape shape);
CastShape shape_of(TrialVisual visual);
bool spans_arc(TrialVisual visual);  // whether its length is its angle in degrees

inline constexpr Tone ward_tone = Tone::azure, refill_tone = Tone::mending;  // of their auras

// Shots without an entry of their own are sent as bolts, again with each state.
bool is_shot(const TrialState::Visual& seen);

// Collects the visible casts of a trial for another program, each for as long as it lasts.
class SeenCasts {
public:
    using Visual = TrialState::Visual;
    using Visuals = std::array<Visual, 32>;

    // In a lair, the hunter's shots are sent separately.
    SeenCasts(const Hunter& hunter, bool in_lair);

    void step();  // advances by one tick
    Visuals all() const;

private:
    void show(Visual visual, float seconds, BodyId by);
    void show_cast(const CastEffect& cast);
    void show_advanced(const AdvancedCast& cast);
    void show_star(const Starfall& star);
    void show_aura(const Aura& aura);
    void show_links(const SparkLinks& links);
    void show_reactions(const ElementReactions& met);

    const Hunter& hunter_;
    const bool in_lair_;
    Visuals visuals_{};
    std::vector<Connection> seen_;
};

}
