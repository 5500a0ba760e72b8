#pragma once

#include "engine/records/fields.hpp"

// What the frontier and its settlements remember of a hunter.
namespace qf {

enum class PoliticalContract : std::uint8_t { none, witnessed, slain, spared, pursuit, favored, avenged };
template <>
inline constexpr std::array<std::string_view, 7> words<PoliticalContract>{
    "", "witnessed", "slain", "spared", "pursuit", "favored", "avenged",
};

enum class EnvoyOutcome : std::uint8_t { none, safe, lost };
template <>
inline constexpr std::array<std::string_view, 3> words<EnvoyOutcome>{"", "safe", "lost"};

enum class MarketSide : std::uint8_t { none, merchant, warden };
template <>
inline constexpr std::array<std::string_view, 3> words<MarketSide>{"", "merchant", "warden"};

struct FrontierMarket {
    MarketSide side = MarketSide::none;
    bool bought = false;

    static void fields(auto& field, auto& market) {
        field("side", market.side);
        field("bought", market.bought);
    }
    bool operator==(const FrontierMarket&) const = default;
};

struct WatchTownLaw {
    bool wanted = false;
    int arrests = 0;

    static void fields(auto& field, auto& law) {
        field("wanted", law.wanted);
        field("arrests", law.arrests, between(0, 999999));
    }
    bool operator==(const WatchTownLaw&) const = default;
};

struct Frontier {
    PoliticalContract political_contract = PoliticalContract::none;
    bool marches_delivered = false;
    EnvoyOutcome marches_envoy_outcome = EnvoyOutcome::none;
    FrontierMarket frontier_market;
    std::map<std::uint32_t, WatchTownLaw> watch_town_law;  // by hunt seed
    std::map<std::string, bool> settlement_injuries;       // resident
    std::map<std::string, bool> settlement_knowledge;      // fact

    static void fields(auto& field, auto& frontier) {
        field("political_contract", frontier.political_contract);
        field("marches_delivered", frontier.marches_delivered);
        field("marches_envoy_outcome", frontier.marches_envoy_outcome);
        field("frontier_market", frontier.frontier_market);
        field("watch_town_law", frontier.watch_town_law);
        field("settlement_injuries", frontier.settlement_injuries);
        field("settlement_knowledge", frontier.settlement_knowledge);
    }
    bool operator==(const Frontier&) const = default;
};

}
