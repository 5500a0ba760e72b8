#pragma once

#include "engine/text/lang.hpp"

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

// Creatures that belong to a hunter: companions, the bodies they were caught with, and mounts.
namespace qf {

// The body of a creature as it was captured or hatched. Its numbers don't depend on a level.
struct CaptureProfile {
    std::string species;
    Bilingual species_name;
    std::string family = "abyssal", bundle, archetype, element;
    std::optional<std::string> visual_rig;
    std::string boss_art, elite_affix;
    std::vector<std::string> kit;  // skill ids
    std::vector<float> tint;       // red, green, blue factors
    float scale = 1, sprite_lift = 0;
    float body_radius = 8, attack_reach = 27.2f, base_speed = 86.4f;  // pixels, and pixels a second
    float attack_cd = 1.1f;                                           // seconds
    float base_hp = 120, base_damage = 14, power_edge = 1;
    UnknownKeys unknown;

    bool empty() const;  // if nothing is known about the body
    bool operator==(const CaptureProfile&) const = default;
    static void fields(auto& field, auto& body) {
        field("species", body.species);
        field("species_name", body.species_name);
        field("family", body.family);
        field("bundle", body.bundle);
        field("archetype", body.archetype);
        field("element", body.element);
        field("visual_rig", body.visual_rig);
        field("boss_art", body.boss_art);
        field("elite_affix", body.elite_affix);
        field("kit", body.kit);
        field("tint", body.tint);
        field("scale", body.scale);
        field("sprite_lift", body.sprite_lift);
        field("body_radius", body.body_radius);
        field("attack_reach", body.attack_reach);
        field("base_speed", body.base_speed);
        field("attack_cd", body.attack_cd);
        field("base_hp", body.base_hp);
        field("base_damage", body.base_damage);
        field("power_edge", body.power_edge);
        field.rest(body.unknown);
    }
};

// One companion.
struct PetRecord {
    std::int64_t uid = 0;  // unique among everything the hunter owns; below 1: a spirit
    Bilingual name;        // the species and the roll: "Ember Wisp 104%"
    std::string nickname;
    std::string species, bundle, reward_id;
    int bond_xp = 0;  // kills that count towards the bond
    int roll_pct = 100;
    std::vector<std::string> skills;  // the signature kit, in order
    CaptureProfile chassis;
    std::optional<std::vector<std::string>> bond_lessons;  // learned as the bond grows
    std::optional<std::vector<std::string>> skill_build;   // the player's choice for each slot, "" if empty
    std::optional<float> recovery_left;                    // seconds until it recovers from a defeat
    std::optional<float> health_fraction;                  // empty: full health
    UnknownKeys unknown;

    bool operator==(const PetRecord&) const = default;
    static void fields(auto& field, auto& pet) {
        field("uid", pet.uid);
        field("name", pet.name);
        field("nickname", pet.nickname, at_most(24));
        field("species", pet.species);
        field("bundle", pet.bundle);
        field("reward_id", pet.reward_id);
        field("bond_xp", pet.bond_xp, at_least(0));
        field("roll_pct", pet.roll_pct);
        field("skills", pet.skills);
        field("chassis", pet.chassis);
        field("bond_lessons", pet.bond_lessons);
        field("skill_build", pet.skill_build);
        field("recovery_left", pet.recovery_left);
        field("health_fraction", pet.health_fraction);
        field.rest(pet.unknown);
    }
};

// One owned mount.
struct MountRecord {
    std::string key;  // in the mount catalogue; old records only have a name
    std::int64_t uid = -1;
    Bilingual name;
    std::string nickname, kind, rarity, tint;
    float speed_mult = 1;
    std::string species;  // of the egg that hatched it, and its body
    std::optional<CaptureProfile> chassis;
    std::optional<std::int64_t> bond_uid;  // the companion that the hunter rides
    UnknownKeys unknown;

    bool operator==(const MountRecord&) const = default;
    static void fields(auto& field, auto& mount) {
        field("key", mount.key);
        field("uid", mount.uid);
        field("name", mount.name);
        field("nickname", mount.nickname, at_most(24));
        field("kind", mount.kind);
        field("rarity", mount.rarity);
        field("tint", mount.tint);
        field("speed_mult", mount.speed_mult);
        field("species", mount.species);
        field("chassis", mount.chassis);
        field("bond_uid", mount.bond_uid);
        field.rest(mount.unknown);
    }
};

}
