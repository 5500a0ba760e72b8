#pragma once

#include "game/session/session.hpp"

// What players do on the frontier: to its fortress, its settlements and its lairs.
namespace qf::deeds {

// Where its reward went: "inventory" or "stash". "pending": it couldn't be paid yet; "": none is due.
std::string_view record_fortress_assault(Session& session, std::string_view entrance);
bool pledge_frontier_market(Session& session, MarketSide side);
bool buy_frontier_supply(Session& session, const SupplyOffer& offer);
void record_marches_delivery(Session& session);
void record_marches_envoy_outcome(Session& session, EnvoyOutcome outcome);
bool claim_merchant_bounty(Session& session);

// --- what is remembered of solo hunters alone ---

bool advance_political_contract(Session& session, PoliticalContract next);
bool record_watch_town_assault(Session& session, HuntSeed seed);
bool record_watch_town_arrest(Session& session, HuntSeed seed);
bool record_settlement_injury(Session& session, const frontier::ResidentPlace& who);
void learn_settlement_facts(Session& session, std::string_view resident);

// --- lairs ---

// A lair was cleared. `in_the_wilds`: out of a hunt whose deeds open biomes.
void record_lair_clear(Session& session, std::string_view lair, bool in_the_wilds);
DungeonClearResult record_hunt_dungeon_clear(Session& session, LairRun& run);

}
