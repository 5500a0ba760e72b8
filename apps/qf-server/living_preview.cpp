#include "apps/qf-server/living_preview.hpp"

#include "apps/qf-server/udp_socket.hpp"
#include "game/builds/proto_build.hpp"
#include "game/career/companions.hpp"
#include "game/lairs/capture_profiles.hpp"
#include "game/lairs/trial_report.hpp"

#include <fmt/format.h>

#include <chrono>
#include <thread>

namespace qf {

namespace {

// A wisp of the hall, so that there is somebody to command.
std::vector<PetRecord> usual_companions(Rng& rng) {
    constexpr float health = 90;
    const std::optional<PetRecord> wisp = companions::roll_pet(*CaptureProfiles::guard(1, 3, health), rng);
    return wisp ? std::vector{*wisp} : std::vector<PetRecord>();
}

// Whatever has come since the last tick, but never without end.
void hear(UdpSocket& player, TrialReport& report) {
    constexpr int most = 64;
    std::array<std::byte, sizeof(TrialInput) + 1> room;
    for (int i = 0; i < most; ++i) {
        std::span<std::byte> datagram(room);
        if (!player.receive(datagram)) return;
        report.receive(datagram);
    }
}

}

int living_preview(const bench::Arguments& given) {
    UdpSocket player(static_cast<std::uint16_t>(given.number("client-port", 0)));
    if (!player) {
        fmt::print(stderr, "qf-server: nobody can be reached at that port\n");
        return 1;
    }
    Rng rng(given.seed());
    const ProtoBuild build = make_player_build(
        *std::ranges::find(build_catalog().builds, BuildKind::player, &BuildDef::kind), rng, true);
    LairCollection collection{given.has("profile") ? files::Path(given.option("profile"))
                                                   : LairCollection::usual_file()};
    Trial trial(build,
                {.lair = given.option("lair"),
                 .rush = given.option("mode") == "rush",
                 .seed = given.seed(),
                 .companions = usual_companions(rng)},
                &collection);
    TrialReport report(trial, static_cast<std::uint32_t>(given.number("token", 0)));

    constexpr std::chrono::microseconds tick(33'333);
    for (auto next = std::chrono::steady_clock::now(); !report.is_over();
         std::this_thread::sleep_until(next += tick)) {
        hear(player, report);
        report.step();
        player.send(report.packet());
    }
    return trial.keep() ? 0 : 1;
}

}
