#pragma once

#include "engine/records/fields.hpp"

#include <cstdint>

// A hunter's weekly accounts: how much gold came and went, for what, and in how much time of play. Nobody
// sees them in the game; they show whether its prices are right. Only solo hunters keep them: an unopened
// ledger books nothing.
namespace qf {

struct HunterState;

struct GoldWeek {
    using Totals = std::map<std::string, std::int64_t>;  // reason to gold
    std::int64_t opening = 0, closing = 0;               // balances
    bool active = false;
    std::map<std::string, Totals> sources, sinks;  // by band of levels
    Totals adjustments;                            // changes that nothing booked

    static void fields(auto& field, auto& week) {
        constexpr Between sum = between(-1e15, 1e15);  // with room to count on
        field("opening", week.opening, sum);
        field("closing", week.closing, sum);
        field("active", week.active);
        field("sources", week.sources, each(each(sum)));
        field("sinks", week.sinks, each(each(sum)));
        field("adjustments", week.adjustments, each(sum));
    }
    bool operator==(const GoldWeek&) const = default;
};

// The moment at which a new hunter could first pay for training.
struct FirstAfford {
    std::int64_t elapsed_ms = 0, price = 0, balance = 0, unix = 0;

    FIELDS(elapsed_ms, price, balance, unix)
    bool operator==(const FirstAfford&) const = default;
};

struct GoldMetrics {
    static constexpr int current_version = 1;

    int version = 0;
    std::string id;               // names the sample; drawn once
    bool fresh = false;           // the hunter had no history before it
    std::int64_t elapsed_ms = 0;  // of play
    std::optional<FirstAfford> first_afford;
    std::string last_week;                   // the newest of them, which is still open
    std::map<std::int64_t, GoldWeek> weeks;  // named by the second at which they began

    bool empty() const { return id.empty(); }
    static void fields(auto& field, auto& metrics) {
        field("version", metrics.version);
        field("id", metrics.id);
        field("fresh", metrics.fresh);
        field("elapsed_ms", metrics.elapsed_ms, between(-1, 1e15));
        field("first_afford", metrics.first_afford);
        field("last_week", metrics.last_week);
        field("weeks", metrics.weeks);
    }
    bool operator==(const GoldMetrics&) const = default;
};

struct GoldChange {
    std::int64_t before = 0, after = 0;
    std::string_view reason;  // "hunt_pickup", "vendor_sale", "forge_attempt", ...
};

namespace gold_metrics {

// Whoever spends has checked the price. What changes hands in a co-op game isn't booked.
void change_gold(HunterState& hunter, std::int64_t amount, std::string_view reason, bool booked);

// Goes on with a sound ledger, else begins one.
void open(GoldMetrics& metrics, std::int64_t balance, bool fresh);
void observe(GoldMetrics& metrics, std::int64_t elapsed_ms, std::int64_t balance);
void record(GoldMetrics& metrics, const GoldChange& change, int level, int training_price, int training_rank);
void checkpoint_restore(GoldMetrics& metrics, std::int64_t before, std::int64_t after);

}

}
