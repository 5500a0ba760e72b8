#pragma once

#include "game/session/session.hpp"

// What players do on the frontier: at its fortress, in its settlements and in its lairs.
namespace qf::deeds {

// Returns a word of `Destination`: where the reward went. "pending" if it couldn't be paid, "" if none is due
std::string_view record_fortress_assault(Session& session, std::string_view entrance);
bool pledge_frontier_market(Session& session, MarketSide side);
bool buy_frontier_supply(Session& session, const SupplyOffer& offer);
void record_marches_delivery(Session& session);
void record_marches_envoy_outcome(Session& session, EnvoyOutcome outcome);
bool claim_merchant_bounty(Session& session);

// --- only for solo hunters ---

bool advance_political_contract(Session& session, PoliticalContract next);
bool record_watch_town_assault(Session& session, HuntSeed seed);
bool record_watch_town_arrest(Session& session, HuntSeed seed);
bool record_settlement_injury(Session& session, const frontier::ResidentPlace& who);
void learn_settlement_facts(Session& session, std::string_view resident);

// --- lairs ---

// A lair was completed. `in_the_wilds`: during a hunt in which events open biomes.
void record_lair_clear(Session& session, std::string_view lair, bool in_the_wilds);
DungeonClearResult record_hunt_dungeon_clear(Session& session, LairRun& run);

}
