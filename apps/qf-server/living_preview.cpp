#include "apps/qf-server/living_preview.hpp"

#include "apps/qf-server/fail.hpp"
#include "engine/net/udp_socket.hpp"
#include "game/apart/trial_report.hpp"
#include "game/apart/wired_hunter.hpp"
#include "game/builds/hunter_build.hpp"
#include "game/career/companions.hpp"
#include "game/lairs/capture_profiles.hpp"
#include "game/lairs/hall_hunter.hpp"

#include <chrono>
#include <thread>

namespace qf {

namespace {

// The hunter gets one of the hall's wisps, so that the companion's button has an effect.
std::vector<PetRecord> usual_companions(Rng& rng) {
    constexpr float health = 90;
    const std::optional<PetRecord> wisp = companions::roll_pet(*capture_profiles::guard(1, 3, health), rng);
    return wisp ? std::vector{*wisp} : std::vector<PetRecord>();
}

// Reads what has arrived since the last tick, with a limit, so that a flood of packets can't block the trial.
void receive_input(const UdpSocket& socket, std::uint16_t player, TrialReport& report) {
    constexpr int most = 64;
    std::array<std::byte, sizeof(TrialInput) + 1> room;
    std::uint16_t from = 0;
    for (int i = 0; i < most; ++i) {
        std::span<std::byte> datagram(room);
        if (!socket.receive(datagram, from)) return;
        if (from == player) report.receive(datagram);
    }
}

// For a lair, the hunter described by --hunt-build, or null if that is missing. Otherwise the standard hunter
// of the hall.
std::unique_ptr<BuildSource> hunter_of(const std::optional<HuntBuild>& told, int level, TrialMode mode,
                                       Rng& rng) {
    if (mode == TrialMode::lair) return told ? std::make_unique<WiredHunter>(*told, level) : nullptr;
    return std::make_unique<HunterBuild>(make_player_build(hall_hunter(), rng, true));
}

}

int living_preview(const Arguments& given) {
    const UdpSocket socket;
    const auto player = static_cast<std::uint16_t>(given.number("client-port", 0));
    if (!socket || player == 0) return fail("--client-port is missing, or no socket can be opened");
    const auto mode = from_word<TrialMode>(given.option("mode")).value_or(TrialMode::practice);
    const std::optional<HuntBuild> told = build_wire::decode(given.option("hunt-build"));
    Rng rng(given.seed());
    const std::unique_ptr<BuildSource> hunter =
        hunter_of(told, static_cast<int>(given.number("level", 0)), mode, rng);
    if (!hunter) return fail("--hunt-build is missing or doesn't describe a hunter");

    LairCollection collection{given.has("profile") ? files::Path(given.option("profile"))
                                                   : LairCollection::usual_file()};
    Trial::Terms terms{.lair = given.option("lair"), .mode = mode, .seed = given.seed()};
    if (mode != TrialMode::lair) terms.companions = usual_companions(rng);
    if (told) terms.snares = told->snares, terms.has_stones = told->has_stones;
    Trial trial(*hunter, std::move(terms), &collection);
    TrialReport report(trial, static_cast<std::uint32_t>(given.number("token", 0)));

    constexpr std::chrono::microseconds tick(33'333);
    for (auto next = std::chrono::steady_clock::now(); !report.is_over();
         std::this_thread::sleep_until(next)) {
        receive_input(socket, player, report);
        report.step();
        socket.send(report.packet(), player);
        next = std::max(next + tick, std::chrono::steady_clock::now());  // doesn't catch up after a pause
    }
    return trial.save_wins() ? 0 : 1;
}

}
