/*
 * Keeps a gold ledger in weeks that begin on Monday. Each entry point finds the open week, books
 * any gap between its closing balance and the real one as an adjustment, and then adds its own
 * change. So in each week, opening plus sources minus sinks plus adjustments equals closing.
 * open() must come first, because the other ledger functions ignore a ledger without an id.
 */
#include "game/career/gold_metrics.hpp"

#include "engine/base/clock.hpp"
#include "game/career/hunter_state.hpp"

#include <fmt/format.h>
#include <sodium.h>

namespace qf::gold_metrics {

namespace {

constexpr std::int64_t week_seconds = 7 * 24 * 60 * 60;
constexpr std::int64_t monday_offset_seconds = 3 * 24 * 60 * 60;  // unix time starts on a Thursday

std::string drawn_id() {
    std::array<unsigned char, 16> bytes;
    randombytes_buf(bytes.data(), bytes.size());
    std::string id;
    // Two digits for each byte, with leading zeros, give 32 characters: 10 becomes "0a".
    for (unsigned char byte : bytes) id += fmt::format("{:02x}", byte);
    return id;
}

bool is_valid(const GoldMetrics& metrics) {
    // open() replaces a ledger that fails this test as a whole, with its weeks.
    return metrics.version == GoldMetrics::current_version && !metrics.id.empty() &&
           metrics.elapsed_ms >= 0 && !metrics.weeks.empty();
}

// If the clock was set back, the newest week stays open.
GoldWeek& current_week(GoldMetrics& metrics, std::int64_t balance) {
    std::int64_t now = clock::unix_seconds() + monday_offset_seconds;
    // Second 0, a Thursday, shifts to 259200, and its week starts at -259200, the Monday before
    // (UTC).
    std::int64_t start = now - now % week_seconds - monday_offset_seconds;
    if (!metrics.weeks.empty()) {
        const auto& [newest, week] = *metrics.weeks.rbegin();
        start = std::max(start, newest);
        // A new week opens with the last closing balance, so gold that changed in between shows up
        // as an adjustment.
        balance = week.closing;
    }
    metrics.last_week = std::to_string(start);
    return metrics.weeks.try_emplace(start, GoldWeek{.opening = balance, .closing = balance}).first->second;
}

void reconcile(GoldWeek& week, std::int64_t balance, const std::string& label) {
    if (balance == week.closing) return;
    // Adjustments keep their sign and add up: +50 and then -20 leave 30 under the label.
    week.adjustments[label] += balance - week.closing;
    week.closing = balance;
}

std::string_view band_of(int level) {
    return level < 5 ? "1-4" : level < 10 ? "5-9" : level < 20 ? "10-19" : "20+";
}

}

void change_gold(HunterState& hunter, std::int64_t amount, std::string_view reason, bool booked) {
    // With 30 gold and an amount of -50, nothing is left and the ledger books a loss of 30.
    const std::int64_t left = std::max<std::int64_t>(hunter.gold + amount, 0);  // there is no debt
    // This must run before hunter.gold changes, as it needs the old balance.
    if (booked)
        record(hunter.gold_metrics, {hunter.gold, left, reason}, hunter.level,
               Training::endurance_training_prices.front(), hunter.training.endurance_training_rank);
    hunter.gold = left;
}

void open(GoldMetrics& metrics, std::int64_t balance, bool fresh) {
    if (!is_valid(metrics))
        metrics = {.version = GoldMetrics::current_version, .id = drawn_id(), .fresh = fresh};
    reconcile(current_week(metrics, balance), balance, "external");
}

void observe(GoldMetrics& metrics, std::int64_t elapsed_ms, std::int64_t balance) {
    if (metrics.empty()) return;
    metrics.elapsed_ms += elapsed_ms;
    GoldWeek& week = current_week(metrics, balance);
    // Looking at the balance with no time passed doesn't make a week active.
    week.active |= elapsed_ms > 0;
    reconcile(week, balance, "external");
}

void record(GoldMetrics& metrics, const GoldChange& change, int level, int training_price,
            int training_rank) {
    if (metrics.empty() || change.before == change.after) return;
    GoldWeek& week = current_week(metrics, change.before);
    week.active = true;
    // Changes that bypassed the ledger are settled first, so they don't count under this reason.
    reconcile(week, change.before, "external");

    std::int64_t gained = change.after - change.before;
    auto& totals = gained > 0 ? week.sources : week.sinks;
    // Sources and sinks both hold positive amounts.
    totals[std::string(band_of(level))][std::string(change.reason)] += std::abs(gained);
    week.closing = change.after;

    // Just crossing the price counts: at a price of 100, going from 90 to 120 does, from 100 to
    // 120 doesn't.
    bool affords = change.before < training_price && change.after >= training_price;
    if (affords && metrics.fresh && !metrics.first_afford && training_rank == 0)
        metrics.first_afford = {metrics.elapsed_ms, training_price, change.after, clock::unix_seconds()};
}

void checkpoint_restore(GoldMetrics& metrics, std::int64_t before, std::int64_t after) {
    if (metrics.empty()) return;
    GoldWeek& week = current_week(metrics, before);
    // Settling `before` first keeps earlier gaps out of the restore's own label.
    reconcile(week, before, "external");
    reconcile(week, after, "checkpoint_restore");
}

}
