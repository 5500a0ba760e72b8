#pragma once

#include "game/career/bonds.hpp"
#include "game/content/tiles.hpp"
#include "game/creatures/creature_motion.hpp"
#include "game/stage/stage.hpp"

#include <map>

namespace qf {

// A creature that follows a hunter and fights beside them. It is created from a record, which it never
// changes: the Retinue records its state. When downed, it rests and keeps following.
class Pet : public Body {
public:
    static constexpr float rest_s = 15;
    static constexpr float follows_beyond = 2.5f * tile_size, rejoins_beyond = 12 * tile_size;
    static constexpr float usual_reach_m = 10;      // of its skills, in tiles
    static constexpr float leash = 11 * tile_size;  // how far from its hunter it acts

    Pet(const PetRecord& record, int level);
    static bool is_stalker(const PetRecord& pet);  // stalkers interrupt leaps, and fight in the Haven's show

    // The fighter whom it follows and defends; none: the first hunter of its stage.
    Ref<Body> owner;
    bool fetches_loot = false;  // for its hunter
    bool exhibition = false;    // it fights in the Haven's show

    const PetRecord& record() const { return record_; }
    std::int64_t uid() const { return record_.uid; }  // below 1: it isn't kept
    bool is_spirit() const { return spirit_; }        // summoned by another companion, for a few seconds

    void enter() override;
    void step() override;
    void finish_step() override;
    LookRef look() const override { return veiled ? LookRef() : &look_; }
    bool is_threat() const override { return !resting(); }
    Bilingual localized_name() const override;

    // --- its growth and its rest (pet.cpp) ---
    void follow_record(const PetRecord& record, int level);  // keeps its share of health and its cooldowns
    float damage() const { return damage_; }
    bool resting() const { return rest_left_ > 0; }
    float rest_left() const { return rest_left_; }
    void recover(float seconds);
    void take_damage(const Hit& hit) override;
    std::optional<ShotContact> sweep_projectile(const ShotSweep& shot) const override;
    void apply_status(Status, float, float, Ref<Body>) override {}  // nothing slows or burns a companion
    void relocate_at(Vec2 at);                                      // drops what it was doing
    void inherit_travel_state(const Pet& origin);  // from the same companion on another stage
    void dismiss();                                // it leaves, together with those it has summoned

    // --- its skills (pet_casts.cpp) ---
    const std::vector<const CompanionSkillDef*>& skills() const { return plan_.definitions; }
    float cooldown_of(const CompanionSkillDef& skill) const;  // seconds
    void begin_cast(const CompanionSkillDef& skill, Vec2 at);
    const CompanionSkillDef* casting() const { return cast_.skill; }
    int live_summons() const;
    float haste() const { return haste_; }

    // --- how companions look, also on cards and under a saddle (pet_art.cpp) ---
    static SpriteLook portrait(const PetRecord& pet);         // standing, in its own size and colours
    static const FrameSet* frames_for(const PetRecord& pet);  // never null while there is any art
    static Color species_tint(const CaptureProfile& chassis, const FrameSet* frames = nullptr);

private:
    // The parts of a step (pet_step.cpp).
    void count_down();
    const Body* find_owner() const;
    void hold_back();
    void wind_up();
    void acquire(const Body& owner);
    Vec2 fight(const Body& foe, const Body& owner);
    void lunge(Vec2 direction);
    void begin_windup(float seconds);
    Vec2 follow(const Body& owner);
    void rejoin(const Body& owner);
    Vec2 fetch_loot(const Body& owner);
    Vec2 make_room(const Body& owner) const;
    void walk(Vec2 step);
    void animate();

    // Attacks and skills (pet_casts.cpp).
    struct Cast {
        const CompanionSkillDef* skill = nullptr;  // null: a lunge
        Vec2 at{0, 0}, direction{1, 0};            // fixed when the windup begins
    };
    void strike();
    void bite();
    const CompanionSkillDef* ready_skill(const Body& foe) const;
    bool is_wanted(const CompanionSkillDef& skill, const Body& foe) const;
    std::optional<Footprint> ground_of(const Cast& cast) const;
    void warn(const Footprint& ground, Color colour);
    std::vector<Vec2> spots_of(const Cast& cast) const;
    void execute(const Cast& cast);
    void cast_arc(const Cast& cast, float damage);
    void cast_projectile(const Cast& cast, float damage);
    void cast_field(const Cast& cast, float damage, float damage_per_second);
    void cast_dash(const Cast& cast, float damage);
    void cast_buff(const CompanionSkillDef& skill);
    void cast_summon(const CompanionSkillDef& skill);
    const Body& striker() const;  // the body to which its hits are credited: its hunter, otherwise itself
    Hit hit_of(const CompanionSkillDef* skill, float amount, Vec2 direction) const;

    void say(std::string_view key) const;
    void vanish();
    void dismiss_summons();
    void drop_cast();
    void clear_fight();
    void dress();
    void show();

    PetRecord record_;
    CompanionBuildPlan plan_;
    int level_ = 0;
    float damage_ = 0, rest_left_ = 0;
    bool spirit_ = false;
    float life_left_ = 0;  // of a spirit

    Ref<Body> target_;
    Cast cast_;
    float windup_left_ = 0, cooldown_ = 0;  // until the blow falls, and until the next may begin
    float haste_left_ = 0, haste_ = 1;
    // The skills that are recharging, including those no longer equipped.
    std::map<const CompanionSkillDef*, float> cooldowns_;
    std::vector<const CompanionSkillDef*> used_once_;  // in this fight
    std::vector<Ref<Pet>> summons_;

    std::uint64_t loot_ = 0;  // what it is fetching; 0: nothing
    float next_look_s_ = 0, grass_stride_ = 0;

    CreatureMotion motion_;
    CreatureLook look_;
    Color own_tint_;
    Vec2 stepped_{0, 0};                  // the last step it has taken
    float flash_ = 0, release_left_ = 0;  // seconds for which its blow is still shown
};

}
