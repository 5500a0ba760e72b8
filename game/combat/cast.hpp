#pragma once

#include "game/combat/use_skill.hpp"
#include "game/hunter/hunter.hpp"

// One cast on its way from the decision to the ground. Each kind of
// skill is a function that says whether it struck somebody.
namespace qf {

constexpr float timer_epsilon_s = 0.00001f;  // seconds: so much may the last bits of a sum leave over

struct Cast {
    Hunter& hunter;
    SkillRef def;
    Vec2 aim{1, 0};    // the way it goes
    Vec2 at{0, 0};     // the point that it is meant for
    float damage = 0;  // settled for the whole cast, crit included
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

// How its hunter moves for it; none: each of its blows is seen by itself.
struct CastPose {
    HunterAction action = HunterAction::cast;
    float seconds = 0.26f;
    BodyMotion motion;
};
std::optional<CastPose> pose_of(const SkillDef& def, Vec2 aim, bool on_foot);

int grade_of(const SkillDef& def);          // greater for those that are learned late
bool has_combo_bonus(const SkillDef& def);  // is stronger where another skill has been before it

// Shows a cast in the colours of its skill; `how` says the shape and the place.
void tell_cast(const Body& hunter, const SkillDef& def, CastEffect how);

// Shows a cast in its skill's own advanced look, of which `how` says the shape and the place.
void tell_advanced_cast(Stage& stage, const SkillDef& def, AdvancedCast how);

void tell_buff(const Body& hunter, const SkillDef& def);  // and that it lasts
CastShape lane_of(const SkillParams& params);             // a line shows what it does to the ground
CastShape link_of(const SkillParams& params);             // from body to body

bool cast_arc(const Cast& cast);
bool cast_nova(const Cast& cast);
bool cast_projectile(const Cast& cast);
bool cast_chain(const Cast& cast);
bool cast_dash(const Cast& cast);
bool cast_buff(const Cast& cast);
bool cast_field(const Cast& cast);

Afterimage dash_afterimage(const Hunter& hunter, Vec2 way);  // of one who has just rushed that way

// Strikes all targets. The one that carries the skill's mark and
// stands nearest gives it up, and the mark strikes around.
void strike_with_echo(const Cast& cast, const std::vector<Body*>& targets, Vec2 from);
std::vector<Vec2> places_of(const std::vector<Body*>& bodies);
void touch_ground_along(const Cast& cast, Vec2 from, Vec2 to, float radius);

}
