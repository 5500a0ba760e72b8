#include "game/apart/trial_link.hpp"

#include "game/apart/trial_report.hpp"
#include "game/builds/hunter_build.hpp"

#include <gtest/gtest.h>

#include <cmath>
#include <cstring>

namespace qf {
namespace {

// Both ends of the connection, in one program.
struct TrialLinkTest : testing::Test {
    explicit TrialLinkTest(TrialMode mode = TrialMode::practice)
        : trial(build, {.mode = mode}),
          link(token, lair_chapter().simulation_stamp,
               mode == TrialMode::lair ? TrialLink::Place::lair : TrialLink::Place::hall) {}
    void hear() {
        std::array<std::byte, 64> room;
        std::uint16_t from = 0;
        for (std::span<std::byte> datagram(room); server.receive(datagram, from); datagram = room)
            if (++packets % loses_every != 0) report.receive(datagram);
    }
    void pass(int ticks) {
        for (int i = 0; i < ticks; ++i) {
            hear();
            report.step();
            server.send(report.packet(), link.port());
            link.step(1 / 30.0);
        }
    }
    void send(std::vector<std::byte> packet, auto&& spoil) {
        TrialStateHead head;
        std::memcpy(&head, packet.data(), sizeof head);
        spoil(head);
        std::memcpy(packet.data(), &head, sizeof head);
        server.send(packet, link.port());
        link.step(1 / 30.0);
    }

    static constexpr std::uint32_t token = 9;
    HunterBuild build;
    Trial trial;
    TrialReport report{trial, token};
    const UdpSocket server;
    TrialLink link;
    int packets = 0, loses_every = 1000;
};

TEST_F(TrialLinkTest, sends_nothing_before_the_first_packet_arrives) {
    for (int i = 0; i < 95; ++i) link.step(1 / 30.0);
    hear();
    EXPECT_EQ(packets, 0);
    EXPECT_EQ(link.trouble(), TrialLink::Trouble::silence);
    pass(3);
    EXPECT_TRUE(link.is_connected());
    EXPECT_EQ(link.trouble(), TrialLink::Trouble::none);
    EXPECT_GT(packets, 0);
    EXPECT_EQ(link.state().max_hp, trial.hunter().max_hp);
}

TEST_F(TrialLinkTest, a_press_counts_once_even_if_packets_are_lost) {
    loses_every = 2;
    pass(4);
    pass(100);
    link.press(TrialInput::retry);
    pass(60);
    EXPECT_LT(trial.ticks(), 60u) << "the trial must restart";
    EXPECT_GT(trial.ticks(), 50u) << "but only once";
}

TEST_F(TrialLinkTest, keeps_every_packet_that_arrives_in_one_step) {
    pass(4);
    for (int i = 0; i < 3; ++i) {
        report.step();
        server.send(report.packet(), link.port());
    }
    const float tick = link.state().tick;
    link.step(1 / 30.0);
    ASSERT_EQ(link.updates().size(), 3u);
    EXPECT_EQ(link.updates()[0].state.tick, tick + 1);
    EXPECT_EQ(link.state().tick, tick + 3);
}

TEST_F(TrialLinkTest, reading_only_pauses_the_trial) {
    pass(4);
    link.paused = true;
    link.press(TrialInput::retry);
    pass(10);
    const float tick = link.state().tick;
    pass(10);
    EXPECT_EQ(link.state().tick, tick);
    link.paused = false;
    pass(5);
    EXPECT_LT(link.state().tick, tick) << "the press was kept for later";
}

TEST_F(TrialLinkTest, ignores_packets_with_invalid_numbers) {
    pass(4);
    const float tick = link.state().tick;
    for (float bad : {NAN, -INFINITY, 1e20f}) {
        std::vector<std::byte> packet = report.packet();
        std::memcpy(packet.data() + sizeof(TrialStateHead) + sizeof(float), &bad, sizeof bad);
        server.send(packet, link.port());
        link.step(1 / 30.0);
        EXPECT_TRUE(link.updates().empty()) << bad;
    }
    EXPECT_EQ(link.state().tick, tick);
    pass(1);
    EXPECT_FALSE(link.updates().empty());
}

TEST_F(TrialLinkTest, ignores_packets_of_other_senders) {
    pass(4);
    const float heard = link.state().heard;
    const std::vector<std::byte> packet = report.packet();
    auto refuses = [&](auto&& spoil) {
        send(packet, spoil);
        EXPECT_TRUE(link.updates().empty());
    };
    refuses([](TrialStateHead& head) { ++head.token; });
    refuses([](TrialStateHead& head) { head.tag = TrialStateHead::lair_tag; });
    refuses([](TrialStateHead& head) { head.sequence = 1; });
    refuses([](TrialStateHead& head) { ++head.floats; });
    const UdpSocket stranger;
    stranger.send(packet, link.port());
    link.step(1 / 30.0);
    EXPECT_TRUE(link.updates().empty());
    refuses([](TrialStateHead& head) { ++head.stamp; });
    EXPECT_EQ(link.trouble(), TrialLink::Trouble::other_stamp);
    EXPECT_EQ(link.state().heard, heard);
    pass(1);
    EXPECT_EQ(link.trouble(), TrialLink::Trouble::none);
}

struct LairLinkTest : TrialLinkTest {
    LairLinkTest() : TrialLinkTest(TrialMode::lair) {}
};

TEST_F(LairLinkTest, reports_the_state_of_the_lair) {
    pass(2);
    EXPECT_EQ(link.state().room, 1);
    EXPECT_EQ(link.state().exit, trial.rooms()->plan().exit);
    EXPECT_EQ(link.last().lair.snares, 0);
    link.press(TrialInput::capture);
    int answers = 0;
    for (int i = 0; i < 8; ++i) {
        EXPECT_EQ(link.awaits(TrialInput::capture), answers == 0);
        pass(1);
        for (const TrialUpdate& word : link.updates()) answers += (word.heard & TrialInput::capture) != 0;
    }
    EXPECT_EQ(answers, 1);
    EXPECT_EQ(link.last().lair.answer, static_cast<float>(TrialRooms::Answer::no_snare));
}

TEST_F(LairLinkTest, a_cast_reaches_the_place_it_was_aimed_at) {
    pass(2);
    loses_every = 2;
    link.cast(TrialInput::first_slot, {300, 200});
    link.wants.aim = {10, 10};
    const Intent& heard = trial.hunter().intent;
    for (int i = 0; i < 9 && heard.casts[0].count == 0; ++i) pass(1);
    EXPECT_EQ(heard.casts[0].at, Vec2(300, 200));
    pass(30);
    EXPECT_EQ(heard.casts[0].count, 1u);
    EXPECT_EQ(heard.aim, Vec2(10, 10));
}

// --- after the state ---

TEST(TrialTailTest, reads_the_cooldowns_behind_the_ground) {
    const std::vector<float> cooldowns{1, 2, 3, 4, 5, 6, 7, 8};
    auto behind = [&](std::vector<float> ground) {
        ground.insert(ground.end(), cooldowns.begin(), cooldowns.end());
        return read_tail(ground);
    };
    const std::optional<TrialTail> plain = behind({0, 0});
    ASSERT_TRUE(plain);
    EXPECT_EQ(plain->cooldowns.whole[5], 6);
    EXPECT_EQ(plain->cooldowns.left[1], 8);
    std::vector<float> grid(302), ice(452);
    grid[0] = -1, ice[0] = -2;
    for (const std::vector<float>& ground : {{2, 40, 41, 1, 10, 10, 5, 9}, {303, 40, 41, 0}, grid, ice}) {
        ASSERT_TRUE(behind(ground)) << ground[0];
        EXPECT_EQ(behind(ground)->cooldowns.left[0], 7) << ground[0];
    }
    EXPECT_TRUE(read_tail({}));
    for (const std::vector<float>& bad : std::vector<std::vector<float>>{
             {0}, {0.5f, 0}, {-3, 0}, {752, 0}, {1, 0}, {0, 9}, {0, 1, 5, 5, 5}, {0, 0, 1, 5}})
        EXPECT_FALSE(read_tail(bad)) << bad[0] << " " << bad.size();
}

TEST(TrialTailTest, the_ground_is_decoded_with_its_fires) {
    ElementalSurfaces ground;
    ground.vortices = {{.at = {100, 90}, .radius = 40, .strength = 0.5f, .fire = true}};
    ground.fires = {{.at = {320, 180}, .radius = 24, .seconds = 3, .origin = {39, 21}, .size = {2, 2}}};
    ground.fires[0].mask = {true, false, true, true};
    ground.cells = {{surface_center({79, 44}), SurfaceKind::wet, 1},
                    {surface_center({0, 0}), SurfaceKind::flame, 1},
                    {surface_center({80, 3}), SurfaceKind::wet, 1},  // outside the hall
                    {surface_center({5, 5}), SurfaceKind::ash, 1}};
    for (const auto& [more, kind] : {std::pair(0, SurfaceKind::rock),
                                     {0, SurfaceKind::frost},
                                     {600, SurfaceKind::rock},
                                     {600, SurfaceKind::frost}}) {
        ElementalSurfaces wide = ground;
        for (int i = 0; i < more; ++i) wide.cells.push_back({surface_center({i % 80, 10 + i / 80}), kind, 1});
        wide.cells.push_back({surface_center({7, 30}), kind, 1});
        const std::vector<float> numbers = ground_in_numbers(wide);
        ASSERT_TRUE(read_tail(numbers)) << more;
        const ElementalSurfaces there = ground_of(numbers);
        EXPECT_EQ(there.cells.size(), static_cast<std::size_t>(3 + more));
        const auto last = std::ranges::find(there.cells, surface_center({7, 30}), &Surface::at);
        ASSERT_NE(last, there.cells.end());
        EXPECT_EQ(last->kind, kind);
        ASSERT_EQ(there.vortices.size(), 1u);
        EXPECT_TRUE(there.vortices[0].fire);
        ASSERT_EQ(there.fires.size(), 1u);
        EXPECT_EQ(there.fires[0].mask, ground.fires[0].mask);
    }
}

}
}
