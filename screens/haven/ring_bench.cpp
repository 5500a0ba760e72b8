/*
 * Runs the courtyard's duel outside the game, for three purposes: to draw one moment of it, to
 * print how its rounds end, and to time a step. The constants of type `bench::Scene`,
 * `bench::Command` and `bench::Measure` tie each function to its name. The statistics and the
 * timing step the bare exhibition, while the scene uses the whole `RingDuel` with its view.
 */
#include "engine/canvas/scene.hpp"
#include "screens/haven/haven_plaza.hpp"
#include "screens/haven/ring_duel.hpp"

#include <fmt/format.h>

// The scene `ring`: the duel in the courtyard, `--seconds` after the start of its `--round` (1 to 3), beside
// a companion with `--stalker`.
namespace qf {

namespace {

void show(Canvas& canvas, const Arguments& given) {
    HavenPlaza courtyard;
    RingDuel duel(courtyard.people_program(), Rng(given.seed()));
    duel.shows_score = true;
    if (given.has("stalker"))
        duel.invite_stalker({{.uid = 1, .chassis = {.species = "core.creature.gloamfen_stalker"}}});
    while (duel.round() < given.number("round", 1)) duel.step();
    const double seconds = given.number("seconds", 5);
    // The view gets a frame after each step, so that it and the excitement build up over time. The
    // default of 5 seconds makes 300 steps.
    for (int i = 0; i < static_cast<int>(seconds * 60); ++i) {
        duel.step();
        duel.frame({.real_seconds = Body::step_s, .seconds = Body::step_s, .share = 1});
    }
    courtyard.excitement = duel.excitement();
    courtyard.draw(canvas, seconds);
    duel.draw(canvas);
}

const bench::Scene courtyard{"ring", show};

double microseconds_of_a_step() {
    // As many steps as a minute of the duel has. A run of 36 ms would give 36 * 1000 / 3600 = 10
    // µs a step.
    constexpr int steps = 60 * 60;
    Exhibition exhibition = RingDuel::exhibition(Rng(1));
    auto watch = [&] {
        for (int i = 0; i < steps; ++i) exhibition.step();
    };
    return bench::milliseconds(watch, 5) * 1000 / steps;
}

// A show is boring if everybody knows who wins, if it ends at once, or if both fighters only walk about.
int show_outcomes(const Arguments& given) {
    struct Tally {
        int rounds = 0, first = 0, draws = 0;
        float seconds = 0, quiet = 0;
    };
    std::map<std::string, Tally> all;
    Exhibition exhibition = RingDuel::exhibition(Rng(given.seed()));
    for (int i = 0; i < static_cast<int>(given.number("rounds", 90)); ++i) {
        const int number = exhibition.number();
        // Copied, because the score moves on with the exhibition.
        const std::array sides = exhibition.score()->sides;
        Tally& one = all[fmt::format("{} : {}", sides[0].name, sides[1].name)];
        Duel::Outcome outcome = Duel::Outcome::open;
        float health = 0, unhurt_s = 0;
        // A round goes on for a while after it is decided, so times are counted only while the
        // outcome is open.
        while (exhibition.number() == number) {
            if (outcome == Duel::Outcome::open) one.seconds += Body::step_s;
            const Exhibition::Score score = *exhibition.score();
            const float now = score.sides[0].health + score.sides[1].health;
            // `exchange` returns the total of the step before and stores the new one. A change in
            // health sets the time back to 0, and so does the first step, which compares with 0.
            unhurt_s = std::exchange(health, now) == now ? unhurt_s + Body::step_s : 0;
            // Only what exceeds two seconds is quiet: a pause of 3.5 s adds about 1.5 s.
            if (outcome == Duel::Outcome::open && unhurt_s > 2) one.quiet += Body::step_s;
            outcome = score.outcome;
            exhibition.step();
        }
        ++one.rounds;
        one.first += outcome == Duel::Outcome::first;
        one.draws += outcome == Duel::Outcome::draw;
    }
    // The percentage is the first side's, with a draw as half a win: 15 wins and 4 draws in 30
    // rounds give 57%. An entry has at least one round by now, so nothing is divided by zero.
    for (const auto& [who, one] : all)
        fmt::print("{:<40}{:4.0f}% {:4.1f} s {:4.1f} s quiet\n", who,
                   100 * (one.first + one.draws / 2.0) / one.rounds,
                   one.seconds / static_cast<float>(one.rounds), one.quiet / static_cast<float>(one.rounds));
    return 0;
}

const bench::Command ring{"ring", "[--rounds 90]  how the duels in the Haven end, and how long they last",
                          show_outcomes};
const bench::Measure step{"a step of the duel in the ring", "µs", 20, microseconds_of_a_step};

}

}
