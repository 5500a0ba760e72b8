#include "engine/bench/bench.hpp"
#include "game/hunter/player_bot.hpp"
#include "game/land/generated_world.hpp"
#include "game/settlements/watch_town.hpp"

#include <fmt/format.h>

// "workbench raid": how long the watch town needs to drive a raider away, alone and with a hunter's help.
namespace qf {

namespace {

class Raid {
public:
    Raid(int level, std::uint32_t seed) : stage_(world_, HuntHost::none(), seed) {
        world_.load_chunks(*GeneratedWorld(seed).window({1, -1}, {1, -1}));
        session_.edit().level = level;
        hunter_ = &stage_.add(std::make_unique<Hunter>(session_));
        people_ =
            &stage_.open(std::make_unique<SettlementRoster>(session_, world_, SettlementRoster::watch_town));
        stage_.open(std::make_unique<WatchTown>(session_, *hunter_, world_, *people_));
        hunter_->teleport(world_.town_site()->site() - Vec2(0, 200));
        while (!raider()) stage_.step();
    }

    void show(bool helps) {
        constexpr float notices = 400;
        PlayerBot player(*hunter_);
        float seconds = 0;
        for (; raider(); seconds += Body::step_s) {
            if (helps && !hunter_->dead) player.play(notices);
            stage_.step();
        }
        int hurt = 0;
        for (const std::string& id : settlement_graph().settlements.at("core.settlement.watch").residents)
            if (const TownActor* actor = people_->actor(id)) hurt += actor->injured();
        fmt::print("  {} {:4.1f} s, {} hurt{}", helps ? "with a hunter" : "alone", seconds, hurt,
                   hunter_->dead ? ", the hunter dies" : "");
    }

    // The duration of a step during a raid while a crowd comes over the fields.
    double milliseconds() {
        constexpr int steps = 60, crowd = 400;
        hunter_->hp = hunter_->max_hp = 1e9f;
        for (int i = 0; i < crowd; ++i) {
            auto creature = std::make_unique<Creature>();
            creature->teleport(hunter_->place + Vec2(i % 40 * 5 - 100, -50 - i / 40 * 10));
            stage_.add(std::move(creature)).give_chase();
        }
        return bench::milliseconds([&] {
                   for (int i = 0; i < steps; ++i) stage_.step();
               }) /
               steps;
    }

private:
    const Raider* raider() const {
        for (const Body* body : stage_.creatures.all())
            if (auto* found = dynamic_cast<const Raider*>(body)) return found;
        return nullptr;
    }

    World world_;
    Session session_;
    Stage stage_;
    Hunter* hunter_ = nullptr;
    SettlementRoster* people_ = nullptr;
};

int show_raids(const Arguments& given) {
    for (int level : {1, 8, 15, 30, 60}) {
        fmt::print("level {:2}", level);
        for (bool helps : {false, true}) Raid(level, given.seed()).show(helps);
        fmt::print("\n");
    }
    return 0;
}

const bench::Command raid{"raid", "[--seed N]  how long the watch town fights a raider", show_raids};
const bench::Measure raided_town{"a step with the watch town under a raid beside 400 creatures", "ms", 2,
                                 [] { return Raid(30, 1).milliseconds(); }};

}

}
