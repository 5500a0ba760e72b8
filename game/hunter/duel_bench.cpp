/*
 * Tells a fight played by a bot line by line, and times two others. show_duel() builds a hunter
 * from the command's words, puts foes in a ring around it and steps the stage until one side is
 * gone or time runs out, while Commentary prints wounds, casts, strikes and windups. The two
 * measures set up their stage first and time only the steps, with fighters made to last the whole
 * run.
 */
#include "engine/bench/bench.hpp"
#include "game/bosses/boss_duel_bench.hpp"
#include "game/bosses/make_creature.hpp"
#include "game/builds/hunter_build.hpp"
#include "game/combat/projectile.hpp"
#include "game/creatures/swarm_spacing.hpp"
#include "game/hunter/player_bot.hpp"
#include "game/skills/class_tree.hpp"
#include "game/stage/blame.hpp"
#include "game/stage/happenings.hpp"
#include "game/stage/wound_log_bench.hpp"

#include <fmt/format.h>
#include <fmt/ranges.h>

#include <array>
#include <set>

// Fights between a hunter and creatures without a display. Prints what happened, or how long it took.
namespace qf {

namespace {

HunterBuild build_of(const std::string& class_name, int level) {
    HunterBuild build;
    HunterBuild::Values& values = build.change();
    values.class_id = "core.class." + class_name;
    values.level = level;
    for (const std::string& skill : class_tree(values.class_id).starter_loadout())
        values.learned_nodes.push_back(skill);
    values.skill_loadout = values.learned_nodes;
    return build;
}

// Places creatures of that level around the hunter.
void surround(Stage& stage, const std::string& foe, int foes, int level) {
    for (int i = 0; i < foes; ++i) {
        auto creature = make_creature(foe);
        creature->spawn_level_override = level;
        // Four foes stand at 0, 90, 180 and 270 degrees, 90 pixels from the origin. They are set
        // up before stage.add(), because the pointer is moved away there.
        creature->place = creature->pack_anchor =
            direction_at(tau * static_cast<float>(i) / static_cast<float>(foes)) * 90.0f;
        stage.add(std::move(creature));
    }
}

// Prints what happens, with the time in seconds.
class Commentary {
public:
    Commentary(Stage& stage, const Hunter& hunter) : stage_(stage), hunter_(hunter), wounds_(stage) {}

    void say(std::string_view what) const { fmt::print("{:6.2f} s  {}\n", stage_.seconds(), what); }

    void step() {
        for (const WoundLog::Wound& wound : wounds_.since_last())
            say(fmt::format("{} loses {:.1f}: {}", wound.who == hunter_.id() ? "the hunter" : wound.name,
                            wound.lost, blame(wound.whose, wound.skill)));
        for (const Creature& creature : stage_.creatures) {
            // The set remembers who is winding up: insert() succeeds once, so a windup is told
            // when it starts and not in each step. Leaving the phase erases the creature, and its
            // next windup is told again.
            if (creature.phase() != CreaturePhase::windup)
                winding_up_.erase(creature.id());
            else if (winding_up_.insert(creature.id()).second)
                say(fmt::format("{} winds up: {}", creature.localized_name().en, creature.cast().name()));
        }
    }

private:
    Stage& stage_;
    const Hunter& hunter_;
    WoundLog wounds_;
    std::set<BodyId> winding_up_;
    // Made after the other members and destroyed before them, because the callbacks call say(),
    // which reads stage_.
    std::array<Connection, 2> connections_{
        stage_.hear<SlottedSpellCast>([this](auto& cast) { say("casts " + cast.skill_id); }),
        stage_.hear<BladeArc>(
            [this](auto& arc) { say(fmt::format("strikes up to {:.0f} px away", arc.reach)); })};
};

int show_duel(const Arguments& given) {
    if (given.has("boss")) return bench::show_boss_duel(given);
    const std::string foe = given.option("foe", "stalker");
    // A throwaway creature tests the word here, since surround() uses the result without a check.
    if (!make_creature(foe)) {
        fmt::print(stderr, "unknown creature \"{}\"; choose one of: {}\n", foe,
                   fmt::join(creature_words(), ", "));
        return 1;
    }
    const HunterBuild build = build_of(given.word(0, "reaver"), static_cast<int>(given.number("level", 1)));
    Stage stage(open_ground(), HuntHost::none(), given.seed());
    auto& hunter = stage.add(std::make_unique<Hunter>(build));
    const int foes = static_cast<int>(given.number("foes", 1));
    surround(stage, foe, foes, build.level());

    const double limit_s = given.number("seconds", 60);
    Commentary commentary(stage, hunter);
    PlayerBot player(hunter);
    // The bot decides first, then the stage moves on, and the commentary tells what that step did.
    // The time limit, 60 seconds unless given, ends a fight that neither side wins.
    while (!hunter.dead && !stage.creatures.all().empty() && stage.seconds() < limit_s) {
        player.play();
        stage.step();
        commentary.step();
    }
    commentary.say(fmt::format("{}: {:.0f} of {:.0f} health, {} of {} foes are alive",
                               hunter.dead ? "the hunter dies" : "the hunter lives", hunter.hp, hunter.max_hp,
                               stage.creatures.all().size(), foes));
    return 0;
}

const bench::Command duel{
    "duel", "CLASS [--level N] [--foe WORD] [--foes N] [--boss NAME]  a fight, line by line", show_duel};

// --- speed ---

struct Sandbag : Body {  // takes all damage and never dies
    Sandbag() : Body(Side::creatures) {}
};

// Fights one sandbag 30 pixels from the origin for 6000 steps and returns the mean per step: 60 ms
// in all would give 60 * 1000 / 6000 = 10 µs.
double microseconds_of_a_hunter() {
    constexpr int steps = 6000;
    const HunterBuild build = build_of("reaver", 30);
    Stage stage;
    auto& hunter = stage.add(std::make_unique<Hunter>(build));
    stage.add(std::make_unique<Sandbag>()).place = {30, 0};
    PlayerBot player(hunter);
    auto fight_on = [&] {
        for (int i = 0; i < steps; ++i) {
            player.play();
            stage.step();
        }
    };
    return bench::milliseconds(fight_on) * 1000 / steps;
}

// All kinds at once, crowded around four hunters who shoot without a pause.
double milliseconds_of_a_crowd() {
    constexpr int steps = 60, dragons = 8, wisps = 40, creatures = 416;
    constexpr std::size_t shots = 64;
    struct Immortal : Hunter {
        using Hunter::Hunter;
        // Hits do nothing, so the four hunters stay in the fight for the whole measurement.
        void take_damage(const Hit&) override {}
    };
    const HunterBuild build = build_of("reaver", 100);
    Stage stage;
    stage.open(std::make_unique<CrowdSpacing>());
    for (int i = 0; i < 4; ++i) stage.add(std::make_unique<Immortal>(build)).teleport({16 * i, 0});
    for (int i = 0; i < creatures; ++i) {
        constexpr std::array great{"matriarch", "pyre", "colossus"};
        // The first 8 cycle through the great ones and the next 40 are wisps. Of the remaining
        // 368, about one in five is a brute and one in five a lunger; the rest are stalkers.
        auto creature = make_creature(i < dragons           ? great[i % great.size()]
                                      : i < dragons + wisps ? "wisp"
                                      : i % 5 == 0          ? "brute"
                                      : i % 5 == 1          ? "lunger"
                                                            : "stalker");
        // Each creature stands one radian further round than the last, and the distance grows from
        // 20 to about 124 pixels, so they spiral outward instead of sharing a spot.
        creature->place = direction_at(static_cast<float>(i)) * (20.0f + static_cast<float>(i) / 4);
        // So much health that the shots don't thin out the crowd during the run.
        creature->hp = creature->max_hp = 1e6f;
        stage.add(std::move(creature)).give_chase();
    }
    auto fight_on = [&] {
        for (int i = 0; i < steps; ++i) {
            // Tops up the shots before each step, so that spent ones are replaced and each step
            // begins with at least 64.
            while (stage.friendly_shots.all().size() < shots) {
                auto shot = std::make_unique<Projectile>();
                shot->set_shooter(*stage.hunters.all()[0], true, "bolt");
                shot->velocity = stage.rng.direction() * 200.0f;
                stage.add(std::move(shot));
            }
            stage.step();
        }
    };
    return bench::milliseconds(fight_on) / steps;
}

const bench::Measure one_hunter{"a hunter's step in a fight", "µs", 10, microseconds_of_a_hunter};
const bench::Measure crowd{"a step with 416 creatures, 4 hunters and 64 shots", "ms", 2,
                           milliseconds_of_a_crowd};

}

}
