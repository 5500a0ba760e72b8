#pragma once

#include "game/combat/use_skill.hpp"
#include "game/hunter/hunter.hpp"

// One cast, from the decision to its effect. Each kind of skill is a function that returns whether it hit a
// body; for shots, buffs and fields, it returns true.
namespace qf {

constexpr float timer_epsilon_s = 0.00001f;  // tolerance for rounding errors in sums of seconds

struct Cast {
    Hunter& hunter;
    SkillRef def;
    Vec2 aim{1, 0};    // the direction
    Vec2 at{0, 0};     // the point it is aimed at
    float damage = 0;  // fixed for the whole cast, crit included
    bool crit = false;

    const SkillParams& params() const { return def->params; }
    const ElementRow& element() const { return row_of(params().element); }
    float pixels(Param key) const { return def->number(key) * tile_size; }
    Color colour() const { return Color::from_hex(params().cast_tint, element().colour); }
    Hit hit(Vec2 direction) const;
    void touch_ground(std::span<const Vec2> points, float radius, Vec2 axis = {0, 0}) const;
    template <class T>
    void tell(const T& happening) const {
        hunter.stage().tell(happening);
    }
};

// The hunter's movement for a cast.
struct CastPose {
    HunterAction action = HunterAction::cast;
    float seconds = 0.26f;
    BodyMotion motion;
};
// Returns nothing if each blow of the skill has its own movement.
std::optional<CastPose> pose_of(const SkillDef& def, Vec2 aim, bool on_foot);

int grade_of(const SkillDef& def);          // higher for skills that are learned late
bool has_combo_bonus(const SkillDef& def);  // is stronger in combination with other skills

// Shows a cast in the colours of its skill; `how` gives the shape and the place.
void tell_cast(const Body& hunter, const SkillDef& def, CastEffect how);

// Shows a cast in its skill's own advanced look; `how` gives the shape and the place.
void tell_advanced_cast(Stage& stage, const SkillDef& def, AdvancedCast how);

void tell_buff(const Body& hunter, const SkillDef& def);  // also shows how long it lasts
CastShape lane_of(const SkillParams& params);             // depends on what the skill does to the ground
CastShape link_of(const SkillParams& params);             // from body to body

bool cast_arc(const Cast& cast);
bool cast_nova(const Cast& cast);
bool cast_projectile(const Cast& cast);
bool cast_chain(const Cast& cast);
bool cast_dash(const Cast& cast);
bool cast_buff(const Cast& cast);
bool cast_field(const Cast& cast);

Afterimage dash_afterimage(const Hunter& hunter, Vec2 way);  // of a hunter who has just dashed that way

// Hits all targets. The nearest one with the skill's echo mark loses it, which hurts the other foes around
// it.
void strike_with_echo(const Cast& cast, const std::vector<Body*>& targets, Vec2 from);
std::vector<Vec2> places_of(const std::vector<Body*>& bodies);
void touch_ground_along(const Cast& cast, Vec2 from, Vec2 to, float radius);

}
