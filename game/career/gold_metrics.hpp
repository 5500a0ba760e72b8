#pragma once

#include "engine/records/fields.hpp"

#include <cstdint>

// A hunter's weekly accounts: how much gold they gained and spent, for what, and in how much playing time.
// The game never shows them; they tell whether its prices are right. Only solo hunters have them: a ledger
// that wasn't opened records nothing.
namespace qf {

struct HunterState;

struct GoldWeek {
    using Totals = std::map<std::string, std::int64_t>;  // reason to gold
    std::int64_t opening = 0, closing = 0;               // balances
    bool active = false;
    std::map<std::string, Totals> sources, sinks;  // by level range
    Totals adjustments;                            // changes without a record

    static void fields(auto& field, auto& week) {
        constexpr Between sum = between(-1e15, 1e15);  // leaves room for additions
        field("opening", week.opening, sum);
        field("closing", week.closing, sum);
        field("active", week.active);
        field("sources", week.sources, each(each(sum)));
        field("sinks", week.sinks, each(each(sum)));
        field("adjustments", week.adjustments, each(sum));
    }
    bool operator==(const GoldWeek&) const = default;
};

// When a new hunter could first afford training.
struct FirstAfford {
    std::int64_t elapsed_ms = 0, price = 0, balance = 0, unix = 0;

    FIELDS(elapsed_ms, price, balance, unix)
    bool operator==(const FirstAfford&) const = default;
};

struct GoldMetrics {
    static constexpr int current_version = 1;

    int version = 0;
    std::string id;               // a random id for the sample
    bool fresh = false;           // the hunter had no history when the accounts began
    std::int64_t elapsed_ms = 0;  // playing time
    std::optional<FirstAfford> first_afford;
    std::string last_week;                   // the newest week, which is still open
    std::map<std::int64_t, GoldWeek> weeks;  // by their first second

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

// The caller has checked the price. Gold in co-op games isn't recorded (`booked` is false).
void change_gold(HunterState& hunter, std::int64_t amount, std::string_view reason, bool booked);

// Continues a valid ledger, or begins a new one.
void open(GoldMetrics& metrics, std::int64_t balance, bool fresh);
void observe(GoldMetrics& metrics, std::int64_t elapsed_ms, std::int64_t balance);
void record(GoldMetrics& metrics, const GoldChange& change, int level, int training_price, int training_rank);
void checkpoint_restore(GoldMetrics& metrics, std::int64_t before, std::int64_t after);

}

}
