#pragma once

#include "engine/records/fields.hpp"
#include "game/career/flags.hpp"

#include <cstdint>

// What the frontier and its settlements remember of a hunter.
namespace qf {

struct HunterState;

WORDS(PoliticalContract, (none, ""), witnessed, slain, spared, pursuit, favored, avenged);
WORDS(EnvoyOutcome, (none, ""), safe, lost);
WORDS(MarketSide, (none, ""), merchant, warden);

struct SupplyOffer {
    int price = 0, stones = 0, snares = 0;

    FIELDS(price, stones, snares)
    bool operator==(const SupplyOffer&) const = default;
};

struct FrontierMarket {
    MarketSide side = MarketSide::none;
    bool bought = false;

    FIELDS(side, bought)
    bool operator==(const FrontierMarket&) const = default;
};

struct WatchTownLaw {
    static constexpr int max_arrests = 999'999;

    bool wanted = false;
    int arrests = 0;

    static void fields(auto& field, auto& law) {
        field("wanted", law.wanted);
        field("arrests", law.arrests, between(0, max_arrests));
    }
    bool operator==(const WatchTownLaw&) const = default;
};

struct Frontier {
    PoliticalContract political_contract = PoliticalContract::none;
    bool marches_delivered = false;
    EnvoyOutcome marches_envoy_outcome = EnvoyOutcome::none;
    FrontierMarket frontier_market;
    std::map<std::uint32_t, WatchTownLaw> watch_town_law;  // by hunt seed
    Flags settlement_injuries;                             // by seed, site and resident
    Flags settlement_knowledge;                            // by fact
    bool old_injuries_healed = true;  // false in saves of earlier versions, which also kept accidents

    FIELDS(political_contract, marches_delivered, marches_envoy_outcome, frontier_market, watch_town_law,
           settlement_injuries, settlement_knowledge, old_injuries_healed)
    bool operator==(const Frontier&) const = default;
};

// A refused call changes nothing.
namespace frontier {

// --- the market hamlet and the marches ---

bool pledge(Frontier& frontier, MarketSide side);  // can't be changed later
int frontier_market_price(const Frontier& frontier, int base_price, MarketSide side);

int supply_price(const HunterState& hunter, const SupplyOffer& offer);  // 0 if the hunter can't buy it
void take_supply(HunterState& hunter, const SupplyOffer& offer);        // the caller charges the price

bool record_marches_delivery(Frontier& frontier);
bool record_marches_envoy_outcome(Frontier& frontier, EnvoyOutcome outcome);
bool claim_merchant_bounty(HunterState& hunter);  // needs delivery and myth boss

// --- the political contract ---

bool advance_political_contract(HunterState& hunter, PoliticalContract next);  // pays the reward of that step

// --- the watch town's law, in each world ---

WatchTownLaw watch_town_record(const Frontier& frontier, std::uint32_t seed);
bool record_watch_town_assault(Frontier& frontier, std::uint32_t seed);
bool record_watch_town_arrest(Frontier& frontier, std::uint32_t seed);

// --- residents ---

struct ResidentPlace {
    std::int64_t seed = -1;  // -1 before the first hunt
    std::string_view site, resident;
};
bool settlement_injured(const Frontier& frontier, const ResidentPlace& who);
bool record_settlement_injury(Frontier& frontier, const ResidentPlace& who);
bool knows_settlement_fact(const Frontier& frontier, std::string_view fact);
bool learn_settlement_facts(Frontier& frontier, std::string_view resident);  // if requirements are met

}

}
