/*
 * Moves a hunter's frontier story forward in steps that can't be skipped, and sets the prices and
 * rewards that depend on it. Functions that return bool test the stored state first and give true
 * just when they changed it; take_supply tests nothing and relies on supply_price. The marches
 * delivery must be recorded before an envoy outcome or the merchant bounty is accepted. The envoy
 * outcome and a favored contract then change what merchants charge. Law is kept by world seed,
 * injuries by a text key and knowledge by fact id.
 */
#include "game/career/frontier.hpp"

#include "game/career/contracts.hpp"
#include "game/career/discoveries.hpp"
#include "game/career/hunter_state.hpp"
#include "game/career/political_contract.hpp"
#include "game/content/load.hpp"
#include "game/content/settlement_graph.hpp"
#include "game/items/named_gear.hpp"

#include <algorithm>

namespace qf {

const PoliticalContractTable& political_contract() {
    static const auto table = load_content<PoliticalContractTable>("political_contract");
    return table;
}

namespace frontier {

// --- the market hamlet and the marches ---

bool pledge(Frontier& frontier, MarketSide side) {
    // Refusing `none` keeps a pledge from reporting success without choosing a side.
    if (side == MarketSide::none || frontier.frontier_market.side != MarketSide::none) return false;
    frontier.frontier_market.side = side;
    return true;
}

// With a merchant_discount of 3, say, a base price of 10 becomes 7 for a favored hunter, then 5 if
// the envoy is safe or 9 if lost. The floor of 1 matters because supply_price takes 0 as "can't
// buy".
int frontier_market_price(const Frontier& frontier, int base_price, MarketSide side) {
    // Wardens pay the base price, and an offer without a positive price stays without one.
    if (base_price <= 0 || side != MarketSide::merchant) return base_price;
    int price = base_price;
    if (frontier.political_contract == PoliticalContract::favored)
        price = std::max(1, price - political_contract().merchant_discount);
    switch (frontier.marches_envoy_outcome) {
        case EnvoyOutcome::safe: return std::max(1, price - 2);
        case EnvoyOutcome::lost: return price + 2;
        case EnvoyOutcome::none: return price;
    }
    return price;
}

// The hunter can buy one supply in all, since `bought` blocks every later offer too.
int supply_price(const HunterState& hunter, const SupplyOffer& offer) {
    const FrontierMarket& market = hunter.frontier.frontier_market;
    if (market.side == MarketSide::none || market.bought) return 0;
    const int price = frontier_market_price(hunter.frontier, offer.price, market.side);
    // A negative price would pass the gold test, so it is ruled out first.
    return price > 0 && price <= hunter.gold ? price : 0;
}

// Ask supply_price before this call: once `bought` is set, it returns 0 and the amount to charge
// is lost.
void take_supply(HunterState& hunter, const SupplyOffer& offer) {
    hunter.stones += offer.stones;
    hunter.snares += offer.snares;
    hunter.frontier.frontier_market.bought = true;
}

// The exchange returns the old flag, so just the first delivery gives true.
bool record_marches_delivery(Frontier& frontier) { return !std::exchange(frontier.marches_delivered, true); }

bool record_marches_envoy_outcome(Frontier& frontier, EnvoyOutcome outcome) {
    // The first outcome after the delivery is final.
    const bool awaited = frontier.marches_delivered && frontier.marches_envoy_outcome == EnvoyOutcome::none;
    if (!awaited || outcome == EnvoyOutcome::none) return false;
    frontier.marches_envoy_outcome = outcome;
    return true;
}

// --- the political contract ---

static bool follows(PoliticalContract state, PoliticalContract next) {
    using enum PoliticalContract;
    // Each state has a single predecessor. After witnessed the path splits into slain, pursuit,
    // avenged or spared, favored, so going from slain to favored is refused, as is repeating a
    // state.
    switch (next) {
        case none: return false;
        case witnessed: return state == none;
        case slain:
        case spared: return state == witnessed;
        case pursuit: return state == slain;
        case favored: return state == spared;
        case avenged: return state == pursuit;
    }
    return false;
}

bool advance_political_contract(HunterState& hunter, PoliticalContract next) {
    if (!follows(hunter.frontier.political_contract, next)) return false;
    const PoliticalContractTable& contract = political_contract();
    if (next == PoliticalContract::favored) {
        // The trophy is made before anything changes. If it comes out empty, the contract stays at
        // spared and the step can be tried again.
        ItemRecord trophy = items::make_fixed_gear(contract.trophy.id, contract.trophy.name_pt, hunter.level);
        if (trophy.empty()) return false;
        rewards::keep_gear(hunter, std::move(trophy));
    }
    // Both endings teach the same spell.
    if (next == PoliticalContract::favored || next == PoliticalContract::avenged)
        discoveries::discover_world_spell(hunter, contract.spell);
    hunter.frontier.political_contract = next;
    return true;
}

bool claim_merchant_bounty(HunterState& hunter) {
    const MerchantBounty& bounty = contract_table().merchant_bounty;
    auto& claims = hunter.contracts.contract_claims;
    // The claims list stops a second payment, and a bounty without an id is never open.
    const bool open = !bounty.id.empty() && std::ranges::find(claims, bounty.id) == claims.end();
    if (!open || !hunter.frontier.marches_delivered || !hunter.biomes.myths.contains(bounty.target))
        return false;
    claims.push_back(bounty.id);
    hunter.stones += bounty.stones;
    return true;
}

// --- the watch town's law ---

WatchTownLaw watch_town_record(const Frontier& frontier, std::uint32_t seed) {
    // Uses find, not [], because reading must not add a record for a world without one.
    auto found = frontier.watch_town_law.find(seed);
    return found == frontier.watch_town_law.end() ? WatchTownLaw() : found->second;
}

bool record_watch_town_assault(Frontier& frontier, std::uint32_t seed) {
    // A world without a record gets one here. A further assault while wanted returns false.
    return !std::exchange(frontier.watch_town_law[seed].wanted, true);
}

bool record_watch_town_arrest(Frontier& frontier, std::uint32_t seed) {
    if (!watch_town_record(frontier, seed).wanted) return false;
    WatchTownLaw& law = frontier.watch_town_law[seed];
    // An arrest clears `wanted`, so the next one needs a new assault. The cap keeps the count
    // within the range that fields() declares.
    law = {false, std::min(law.arrests + 1, WatchTownLaw::max_arrests)};
    return true;
}

// --- residents ---

// Residents who travel stay injured in all settlements of a world.
static std::string injury_key(const ResidentPlace& who, const Resident& resident) {
    // For seed 7, site "mill" and resident "ada" the key is "7/mill/ada", or "7/ada" if she
    // travels. Saves hold these keys, so their format must stay.
    std::string key = std::to_string(who.seed) + '/';
    if (!resident.travels()) key.append(who.site) += '/';
    return key.append(who.resident);
}

bool settlement_injured(const Frontier& frontier, const ResidentPlace& who) {
    const Resident* resident = settlement_graph().resident(who.resident);
    // An id that the settlement graph doesn't know counts as not injured.
    return resident && is_set(frontier.settlement_injuries, injury_key(who, *resident));
}

bool record_settlement_injury(Frontier& frontier, const ResidentPlace& who) {
    const Resident* resident = settlement_graph().resident(who.resident);
    if (!resident || settlement_injured(frontier, who)) return false;
    frontier.settlement_injuries[injury_key(who, *resident)] = true;
    return true;
}

bool knows_settlement_fact(const Frontier& frontier, std::string_view fact) {
    return is_set(frontier.settlement_knowledge, fact);
}

bool learn_settlement_facts(Frontier& frontier, std::string_view resident_id) {
    const Resident* resident = settlement_graph().resident(resident_id);
    if (!resident) return false;
    auto knows = [&](std::string_view fact) { return knows_settlement_fact(frontier, fact); };
    // New facts are collected first and stored after the loop, so the order of offers doesn't
    // matter. If B requires A and both are offered, the first call teaches A and the second B.
    std::vector<std::string> learned;
    for (const std::string& id : resident->offers) {
        const SettlementFact* fact = settlement_graph().fact(id);
        // A fact without requirements passes all_of and is learned at once.
        if (fact && !knows(id) && std::ranges::all_of(fact->requires_, knows)) learned.push_back(id);
    }
    for (const std::string& id : learned) frontier.settlement_knowledge[id] = true;
    return !learned.empty();
}

}

}
