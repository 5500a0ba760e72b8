#include "game/career/gold_metrics.hpp"

#include "engine/base/clock.hpp"
#include "engine/records/json.hpp"

#include <gtest/gtest.h>

using namespace qf;

namespace {

constexpr std::int64_t monday = 1'700'438'400, day = 86'400;  // 20 November 2023
constexpr int training_price = 50;

TEST(GoldMetrics, groups_gold_by_week_level_range_and_reason) {
    clock::Frozen clock(0, monday + day);
    GoldMetrics metrics;
    gold_metrics::record(metrics, {0, 20, "hunt_pickup"}, 1, training_price, 0);
    EXPECT_TRUE(metrics.empty()) << "an unopened ledger books nothing";

    gold_metrics::open(metrics, 0, true);
    EXPECT_EQ(metrics.id.size(), 32u);
    gold_metrics::record(metrics, {0, 20, "hunt_pickup"}, 1, training_price, 0);
    gold_metrics::observe(metrics, 120'000, 20);
    gold_metrics::record(metrics, {20, 55, "hunt_pickup"}, 4, training_price, 0);
    gold_metrics::record(metrics, {55, 42, "death"}, 20, training_price, 0);
    gold_metrics::checkpoint_restore(metrics, 42, 55);
    gold_metrics::observe(metrics, 0, 60);

    ASSERT_TRUE(metrics.weeks.contains(monday));
    const GoldWeek& week = metrics.weeks.at(monday);
    EXPECT_EQ(week.sources.at("1-4").at("hunt_pickup"), 55);
    EXPECT_EQ(week.sinks.at("20+").at("death"), 13);
    EXPECT_EQ(week.adjustments, (GoldWeek::Totals{{"checkpoint_restore", 13}, {"external", 5}}));
    EXPECT_EQ(metrics.first_afford, (FirstAfford{120'000, 50, 55, monday + day}));
    EXPECT_EQ(metrics.last_week, std::to_string(monday));
    EXPECT_EQ(from_json<GoldMetrics>(to_json(metrics)), metrics);
}

TEST(GoldMetrics, weeks_follow_the_calendar_and_never_decrease) {
    GoldMetrics metrics;
    {
        clock::Frozen clock(0, monday);
        gold_metrics::open(metrics, 70, false);
        gold_metrics::record(metrics, {70, 100, "vendor_sale"}, 5, training_price, 0);
    }
    {
        clock::Frozen clock(0, monday + 7 * day);
        gold_metrics::record(metrics, {100, 75, "frontier_supplies"}, 9, training_price, 0);
    }
    clock::Frozen clock(0, monday);
    gold_metrics::record(metrics, {75, 74, "frontier_supplies"}, 9, training_price, 0);
    EXPECT_EQ(metrics.weeks.at(monday).closing, 100);
    EXPECT_EQ(metrics.weeks.at(monday + 7 * day).opening, 100);
    EXPECT_EQ(metrics.weeks.at(monday + 7 * day).sinks.at("5-9").at("frontier_supplies"), 26);
    EXPECT_FALSE(metrics.first_afford);
}

TEST(GoldMetrics, an_invalid_ledger_is_replaced) {
    for (const char* saved :
         {R"({"version": 1, "id": "a", "last_week": 5})", R"({"version": 2, "id": "a"})", "[]"}) {
        GoldMetrics metrics = from_json<GoldMetrics>(saved);
        gold_metrics::open(metrics, 7, false);
        EXPECT_EQ(metrics.id.size(), 32u) << saved;
        EXPECT_EQ(metrics.weeks.size(), 1u);
        EXPECT_EQ(metrics.weeks.begin()->second.closing, 7);
    }
}

}
