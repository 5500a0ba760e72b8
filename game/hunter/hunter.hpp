#pragma once

#include "game/combat/ground_bursts.hpp"
#include "game/combat/melee_sequence.hpp"
#include "game/hunter/attack_echoes.hpp"
#include "game/hunter/body_motion.hpp"
#include "game/hunter/buffs.hpp"
#include "game/hunter/cast_buffer.hpp"
#include "game/hunter/cooldowns.hpp"
#include "game/hunter/dodge.hpp"
#include "game/hunter/flask.hpp"
#include "game/hunter/footfalls.hpp"
#include "game/hunter/ground_aim.hpp"
#include "game/hunter/hunter_stats.hpp"
#include "game/hunter/innates.hpp"
#include "game/hunter/mounting.hpp"
#include "game/stage/intent.hpp"
#include "game/stage/sight.hpp"
#include "game/stage/stage.hpp"

namespace qf {

enum class HunterRole : std::uint8_t {
    local,   // played on this machine
    guest,   // at the co-op host: played on another machine, or by a bot
    fighter  // in the arena: controlled by a policy
};

// What depends on who controls the body.
struct RoleTraits {
    bool plays_here = false;  // its player watches this stage: gets hints, and the body turns to the pointer
    bool has_career = false;  // it is the session's hunter: its gold, wards and bounties count
    bool buffers_casts = false;  // a cast requested early waits until it is possible
    bool hastened = false;       // buffs speed it up, and its mount can attack
    bool duels = false;          // uses the arena's balance, and aims like a policy
};
constexpr RoleTraits traits_of(HunterRole role) {
    switch (role) {
        case HunterRole::local:
            return {.plays_here = true, .has_career = true, .buffers_casts = true, .hastened = true};
        case HunterRole::guest: return {};
        case HunterRole::fighter: return {.duels = true};
    }
    return {};
}

// One blow of a weapon, which hits every foe in its arc.
struct ArcBlow {
    Vec2 direction{1, 0};
    float reach = 0, arc_deg = 0;
    float mult = 1;
    Power power = Power::weapon;
    Rune rune = Rune::none;
    bool may_crit = true;
    AttackBurn burn = {};
    bool shows_contact = false;  // wounds appear where the blade met the body
    std::string_view by = "blow";
};

enum class HunterAction : std::uint8_t {
    attack,
    cast,  // from the hand, toward a target
    heavy,
    spin,
    dodge,
    death,
    call,  // with a raised hand: from the sky, or all around
};

// Countdowns in seconds. They are kept when the hunter travels to another stage, and reset by a revival.
struct Timers {
    float attack = 0, rend = 0, class_skill = 0;  // until each is possible again
    float held = 0;                               // until the hunter may act again
    float grace = 0;                              // invulnerable after a revival
    float rift_hint = 0, reaper_swing = 0;

    void step(float seconds) {
        for (float* left : {&attack, &rend, &class_skill, &held, &grace, &rift_hint, &reaper_swing})
            *left = counted_down(*left, seconds);
    }
};

// State of the hunter's picture that lasts from step to step.
struct Pose {
    float flash = 0;        // 1 right after a hit, then fading
    float action_left = 0;  // seconds until the clip may change again
    Footfalls feet;
};

// A hunter's body. The controlling code writes `intent`, and `step` carries it out as far as the rules allow.
class Hunter : public Body {
public:
    // The build must outlive the body, which reads it again whenever it changes.
    explicit Hunter(const BuildSource& build, HunterRole role = HunterRole::local);

    const BuildSource& build;
    const HunterRole role;
    const RoleTraits traits = traits_of(role);
    Intent intent;
    bool input_blocked = false;  // by a panel over the hunt on its player's screen
    Sight sight;

    // --- parts with rules of their own ---
    HunterStats stats;
    Dodge dodge;
    Flask flask;
    Buffs buffs;
    Cooldowns cooldowns;  // of skills
    CastBuffer cast_buffer;
    AttackEchoes echoes;
    GroundBursts ground_bursts;
    MeleeSequence melee_sequence;
    Mounting mounting{*this};
    BodyMotion motion;
    Pose pose;
    int charge_stacks = 0;  // of the class

    void enter() override;
    void step() override;
    void finish_step() override;
    LookRef look() const override { return &look_; }
    Bilingual localized_name() const override;

    // --- stats (hunter.cpp) ---
    void apply_stats();  // caps health at a new maximum, but never heals
    void refresh_on_level_up(std::vector<TextValue> points = {});
    void inherit_travel_state(const Hunter& origin);  // from the body of the same hunter on another stage
    void clear_input_buffers();
    bool is_airborne() const { return dodge.vaulting() || mounting.flying(); }
    bool is_buried() const { return burial_left_ > 0; }
    bool can_act() const { return !dead && !is_buried(); }
    bool has_spawn_protection() const { return timers_.grace > 0; }  // can't be hurt yet
    void hold(float seconds);                                        // it can't act or move for that long
    bool is_arrested() const { return timers_.held > 0; }
    bool is_held() const { return input_blocked || is_arrested(); }
    bool is_at_rest() const;  // may walk, but isn't riding, dodging, attacking or being hurt
    // Increases whenever the current aim must be dropped, e.g. by a dodge, a burial or a death.
    std::uint32_t aims_dropped() const { return aims_dropped_; }

    // --- moving (hunter_moves.cpp) ---
    void try_move(Vec2 step, bool follow_grade = false, Vec2 pushed = {0, 0});
    void face(Vec2 direction);    // left or right
    float walking_speed() const;  // pixels a second, on foot
    bool faces_left() const { return look_.body.place.flip; }
    Vec2 hand() const { return place + Vec2(0, -10); }

    // --- the basic attack and the innates (basic_attack.cpp, innates.cpp); they don't check cooldowns ---
    void attack();
    bool arc_hit(const ArcBlow& blow);  // returns true if it hit a foe
    void launch_basic_projectile(Vec2 direction, float damage, AttackBurn burn, float distance, bool arrow);
    void bow_release(Vec2 muzzle, Vec2 direction);
    Vec2 projectile_target(Vec2 requested) const;
    void fire_echo(const AttackEcho& echo);
    bool execute_innate_cast(CastSlot slot, Vec2 at);
    float attack_cd() const { return timers_.attack; }
    // The damage of a blow with that power, times `mult`. Everything that strengthens a hunter's damage
    // applies here.
    float damage_of(float mult, Power power, bool crit = false) const;
    float damage_multiplier(bool crit) const;      // from buffs and the crit
    void leech(float damage, float at_least = 0);  // heals by the hunter's leech share of that damage
    void leave_class_effect(Body& foe);
    // Calls strike(foe, direction away from the middle) for every foe whose body reaches into the circle.
    // Returns whether there was one.
    template <class Strike>
    bool for_foes_within(Vec2 middle, float radius, Strike&& strike) {
        bool any = false;
        for (Body& foe : stage().foes_of(*this)) {
            const Vec2 away = foe.place - middle;
            if (glm::length(away) > radius + foe.body_radius) continue;
            any = true;
            strike(foe, away == Vec2(0) ? Vec2(1, 0) : direction_of(away));
        }
        return any;
    }
    bool roll_crit(float bonus = 0);

    // --- cast slots (hunter_casts.cpp) ---
    // Returns "" if the slot holds nothing that can be cast.
    std::string_view cast_skill_id(CastSlot slot) const;
    SkillRef effective_cast_skill(CastSlot slot) const;  // as it would be cast now; null if there is none
    float cast_slot_cd(CastSlot slot) const;             // seconds
    bool cast_slot(CastSlot slot, Vec2 at);

    // --- being hurt (hunter_hurt.cpp) ---
    void take_damage(const Hit& hit) override;
    void missed_by(const Footprint& ground) override;
    void shove(Vec2 direction, float distance) override;
    void knockback(Vec2 push);  // moves it about 0.8 times as far
    void apply_status(Status status, float power, float seconds, Ref<Body> source = {}) override;
    bool apply_burial(float raw_damage = -1);
    void respawn(Vec2 at);
    bool drink_flask();

    // --- visuals (hunter_shows.cpp) ---
    void play_action(HunterAction action, float seconds = 0.25f);
    const WornLook& worn() const { return *look_.worn; }
    void dress(const WornLook& worn);  // does nothing if they wear it already
    void swing_as_reaper() { timers_.reaper_swing = 0.27f; }
    void set_seated(bool seated);  // chooses the frames of a rider, or of a hunter on foot

private:
    // The parts of a step, in order.
    void act_on_intent();
    void accept_offer();
    void count_down();
    Vec2 choose_stride();
    Vec2 walk_and_fight();
    void ask_for_dodge();
    void begin_dodge(Vec2 way);
    Vec2 rush();
    void cast_buffered();
    void advance_vault();
    void tread(Vec2 moved);
    void animate(Vec2 moved);
    void show();

    bool pressed(Act act) const;
    void wind_burst();
    void ranged_attack(bool arrow);
    float innate_damage(bool crit = false) const;  // damage of the class's own skill
    void whirlwind();
    void frost_nova();
    void fan_of_knives(Vec2 at);
    void shadow_rend(Vec2 at);
    void die(const Hit& last);
    void tell_hurt();
    void tell_healed(float health) const;
    void tell_dodged(Vec2 direction);
    void tell_crit(Vec2 at) const;
    Color body_tint() const;

    std::uint64_t stats_revision_ = 0;
    bool stats_applied_ = false;
    std::array<SkillRef, 2> innates_;  // of the class; of the beast
    Intent last_intent_;               // tells which presses and casts were already handled
    std::uint32_t aims_dropped_ = 0;

    struct {
        float attack = 0, dodge = 0;  // seconds for which each stays requested
    } buffered_s_;
    Timers timers_;
    float burial_left_ = 0;
    Vec2 knockback_{0, 0}, swing_direction_{1, 0};

    struct {
        float damage = 0, wound = 0;
        Vec2 at{0, 0}, direction{0, 0};
    } hurt_;  // in this step
    struct Dodged {
        Vec2 from;
        double at;
    };
    std::optional<Dodged> dodged_;  // until a blow has missed because of it

    HunterLook look_;
};

}
