#pragma once

#include "game/combat/cast_lineage.hpp"
#include "game/skills/projectile_arcs.hpp"
#include "game/stage/stage.hpp"

namespace qf {

class Hunter;

// What a shot is made of.
struct ShotMaterial {
    DamageType type = DamageType::physical;
    Tone tone = Tone::steel;
    Color body, trail;
    float radius = 4;
    bool arrow = false;

    static ShotMaterial of(Element element, Color tint = {});  // a storm takes the tint of its skill
    ShotLook look() const;
};

void tell_shot(Stage& stage, Vec2 muzzle, Vec2 way, const ShotLook& shot);  // sparks where it leaves the hand

// Every shot of the game. It flies straight, tests its whole path in each step, and hits the foes of its
// shooter. A hunter's shot may pass through some bodies, and that of a great enemy through companions; all
// others end at the first.
class Projectile : public Body {
public:
    explicit Projectile(const ShotMaterial& material = ShotMaterial::of(Element::ember))
        : material(material) {}

    ShotMaterial material;
    Vec2 velocity{0, 0};  // pixels a second
    float damage = 12, lifetime = 3;
    int pierces = 0;                 // bodies that it may still pass
    bool passes_companions = false;  // if it is hostile
    float terrain_lift = 0;          // height above the ground; 0: friendly shots pass walls
    AttackBurn attack_burn;
    std::shared_ptr<CastLineage> cast;  // shared by all its shots; null: a basic shot
    bool compact_flight = false;
    Guise guise = Guise::none;  // of its skill
    int grade = 0;

    void set_shooter(const Body& shooter, bool friendly, std::string_view skill);
    void set_projectile_recipe(const ProjectileRecipe& recipe);
    // For hunters' shots, once their place and velocity are set. Walls stop them, but not on the way to their
    // target if the ground between its feet and the hunter's is free: they sink or rise towards it, so the
    // ground right below them may already belong to a wall beside both.
    void leave_hand(const Hunter& hunter, float distance);
    bool friendly() const { return friendly_; }
    Side shot_by() const { return shot_by_; }
    std::string_view skill() const { return skill_; }  // the one it was shot with

    void enter() override;
    void step() override;
    LookRef look() const override { return &look_; }

private:
    struct BodyHit {
        Body* body = nullptr;
        float entry = 1;
        Vec2 contact{0, 0};
    };

    void fly(Vec2 step, float step_fraction);
    BodyHit first_met(const Bodies& candidates, Vec2 from, Vec2 step, float start, float end) const;
    bool has_struck(const Body& body) const;
    bool passes(const Body& body) const;
    bool stopped_by_terrain(Vec2 to);
    bool strike(const BodyHit& met, Vec2 heading, float strength);
    void splinter(Vec2 at, float strength, float seconds_left);
    void finish(Vec2 at, bool hit);
    void show_impact(Vec2 at) const;

    Ref<Body> shooter_;
    std::string skill_;  // the one it was shot with
    Side shot_by_ = Side::nobody;
    bool friendly_ = false, finished_ = false, splinter_ = false;
    float free_way_s_ = 0;  // until it minds walls
    float damage_scale_ = 1;
    ProjectileRecipe recipe_;
    std::vector<BodyId> struck_;  // only for shots without a cast
    ShotLook look_;
};

}
