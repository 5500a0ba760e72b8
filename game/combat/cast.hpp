#pragma once

#include "game/combat/use_skill.hpp"
#include "game/hunter/proto_player.hpp"

// One cast on its way from the decision to the ground. Each kind of
// skill is a function that says whether it struck somebody.
namespace qf {

struct Cast {
    ProtoPlayer& hunter;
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
    template <class T>
    void tell(const T& happening) const {
        hunter.stage().tell(happening);
    }
    void tell_advanced(std::string_view shape, Vec2 from, Vec2 to, float radius, float half_angle,
                       std::vector<Vec2> contacts, float life = 0.3f) const;
};

bool cast_arc(const Cast& cast);
bool cast_nova(const Cast& cast);
bool cast_projectile(const Cast& cast);
bool cast_chain(const Cast& cast);
bool cast_dash(const Cast& cast);
bool cast_buff(const Cast& cast);
bool cast_field(const Cast& cast);

// Strikes all targets. The one that carries the skill's mark and
// stands nearest gives it up, and the mark strikes around.
void strike_with_echo(const Cast& cast, const std::vector<Body*>& targets, Vec2 from);
void touch_ground_along(const Cast& cast, Vec2 from, Vec2 to, float radius);

}
