#pragma once

#include "game/creatures/creature.hpp"
#include "game/items/forge.hpp"
#include "game/items/found_kinds_bench.hpp"
#include "game/session/session.hpp"
#include "game/stage/ground_loot.hpp"
#include "game/stage/happenings.hpp"

namespace qf {

// Counts what a hunter carries home, for measurements: `earned.gear["rare"]`.
class Earnings {
public:
    Earnings(Stage& stage, const Session& session)
        : session_(session),
          first_level_(session.hunter().level),
          pickups_(stage.hear<Collected>([&](auto& told) {
              if (const Pickup* thing = stage.show<GroundLoot>().find(told.id)) count(*thing);
          })),
          drops_(stage.hear<Dropped>([&](auto& told) {
              const Pickup& thing = *stage.show<GroundLoot>().find(told.id);
              if (thing.kind != PickupKind::gold) return;
              for (const Body* body : stage.creatures.all())
                  if (body->place == thing.from)
                      return void(gold_of[static_cast<const Creature*>(body)->rank()] += thing.amount);
              gold_of_places += thing.amount;
          })) {}

    int gold = 0, stones = 0, snares = 0, runes = 0, essences = 0, eggs = 0;
    std::map<CreatureRank, int> gold_of;  // dropped by each rank
    int gold_of_places = 0;               // from sights and chests
    std::map<std::string, int> gear;      // by rarity
    int sale = 0;                         // what a trader would pay for it
    FoundKinds found;
    int named = 0;  // dropped by one kind of foe only
    int levels() const { return session_.hunter().level - first_level_; }

private:
    void count(const Pickup& thing) {
        switch (thing.kind) {
            case PickupKind::gold: gold += thing.amount; return;
            case PickupKind::stone: stones += thing.amount; return;
            case PickupKind::snare: snares += thing.amount; return;
            case PickupKind::egg: ++eggs; return;
            case PickupKind::item: break;
        }
        if (thing.item->slot == item_slot::rune) return void(++runes);
        if (thing.item->slot == item_slot::material) return void(++essences);
        ++gear[thing.item->rarity];
        sale += items::sell_price(*thing.item);
        named += thing.item->fixed_gear.value_or(false);
        found.bases.insert(thing.item->base_id);
    }

    const Session& session_;
    const int first_level_;
    Connection pickups_, drops_;
};

}
