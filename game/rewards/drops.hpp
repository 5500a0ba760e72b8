#pragma once

#include "game/content/creature_entry.hpp"
#include "game/hunter/hunter.hpp"
#include "game/items/loot.hpp"
#include "game/session/session.hpp"
#include "game/stage/ground_loot.hpp"

namespace qf {

struct FloatingText;

// The bags of a party's other hunters. The host keeps them.
class GuestBags {
public:
    virtual ~GuestBags() = default;
    virtual bool finds_gear(const Hunter& hunter) const = 0;       // false for a bot, also for one that hosts
    virtual bool give(Hunter& guest, const ItemRecord& item) = 0;  // returns false if the bag is full
};

// Where something falls: out of a body, to a place beside it. It becomes visible `later` steps after the
// death.
struct DropOrigin {
    Vec2 body{0, 0}, aside{0, 0};
    int later = 0;
};
// Loot of great ones appears after their fall.
DropOrigin drop_origin(const Creature& creature, Vec2 aside = {0, 0});

// Gear for every hunter who is near. Each has their own luck.
struct GearDrop {
    bool elite = false;
    double chance = 1;
    items::LootSource source = items::LootSource::kill;
    double quality = 0;
    int enemy_level = 1;
};

// What a great dragon leaves for every hunter who is near: a piece of a set, and its own legendary.
struct DragonTrophies {
    std::string_view dragon, set_of;  // species
    CreatureGear legendary;
    int enemy_level = 1;
};

// Puts the rewards of a hunt on the ground, and gives them to hunters who come near.
class Drops : public Encounter {
public:
    // `records`: finds count for the hunter's biomes.
    Drops(Session& session, Hunter& hunter, bool records)
        : session_(session), hunter_(hunter), records_(records) {}

    GuestBags* guests = nullptr;  // null: the hunter plays alone

    void begin() override;
    void step() override;

    void drop(PickupKind kind, int amount, const DropOrigin& where);
    void drop_item(ItemRecord item, const DropOrigin& where, const Hunter& whose);
    void drop_item(ItemRecord item, const DropOrigin& where) { drop_item(std::move(item), where, hunter_); }
    void drop_gear(const GearDrop& gear, const DropOrigin& where);
    void drop_dragon_trophies(const DragonTrophies& trophies, const DropOrigin& where);
    void drop_egg(PetRecord egg, const DropOrigin& where);

    // The hunters who get gear of their own from what falls there.
    std::vector<const Hunter*> recipients(Vec2 at) const;

private:
    static constexpr float magnet_px = 24, magnet_speed = 160, collect_px = 10, guest_px = 16;
    static constexpr float warning_px = 14, egg_retry_s = 2, party_px = 24 * tile_size;

    void lay(Pickup pickup, const DropOrigin& where, float scatter);
    void draw_in(Pickup& pickup);
    bool is_passed_over(const Pickup& pickup) const;
    void warn_of_full_bag(Pickup& pickup);
    void reach_guests();

    bool hand_over(Pickup& pickup, const Body& by);
    bool give_item(const Pickup& pickup, std::vector<FloatingText>& says);
    void give_stones(const Pickup& pickup, std::vector<FloatingText>& says);

    Session& session_;
    Hunter& hunter_;
    const bool records_;
    GroundLoot* loot_ = nullptr;  // of the stage
};

}
