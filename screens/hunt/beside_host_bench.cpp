#include "engine/app/screen_maker.hpp"
#include "engine/canvas/offscreen.hpp"
#include "engine/canvas/png.hpp"
#include "screens/hunt/coop_bench.hpp"
#include "screens/hunt/hunt_bench.hpp"

#include <fmt/format.h>

#include <cmath>

// Compares a guest's view with their host's.
//
//     workbench beside_host raid swarm --out DIR
//
// paints what both see at the same moment into one picture for each of these scenes, or for all scenes if
// none is named, and prints how far they differ.
namespace qf::bench {

Pixels side_by_side(const Pixels& left, const Pixels& right) {
    Pixels both{{left.size.x * 2, left.size.y}, {}};
    const std::size_t row = static_cast<std::size_t>(left.size.x) * 4;
    for (std::size_t y = 0; y < static_cast<std::size_t>(left.size.y); ++y)
        for (const Pixels* half : {&left, &right}) {
            const auto from = half->rgba.begin() + static_cast<std::ptrdiff_t>(y * row);
            both.rgba.insert(both.rgba.end(), from, from + static_cast<std::ptrdiff_t>(row));
        }
    return both;
}

namespace {

constexpr std::array<std::string_view, 19> scene_options{"--scene refuge",
                                                         "--scene house",
                                                         "--scene swarm",
                                                         "--scene ambush",
                                                         "--scene assault",
                                                         "--scene marshal",
                                                         "--scene town",
                                                         "--scene raid",
                                                         "--scene market",
                                                         "--scene border",
                                                         "--foe matriarch --foes 1",
                                                         "--foes 8",
                                                         "--foes 0 --mount gloam_eagle",
                                                         "--foes 0 --moment pyre",
                                                         "--foes 0 --moment burial",
                                                         "--foes 0 --moment meteor",
                                                         "--foes 0 --moment wings --others 2",
                                                         "--scene arch",
                                                         "--scene refuge --ruined"};

Arguments arguments_of(std::string_view line) {
    std::vector<std::string> words;
    for (std::size_t from = 0; from < line.size();) {
        const std::size_t end = std::min(line.find(' ', from), line.size());
        words.emplace_back(line.substr(from, end - from));
        from = end + 1;
    }
    return Arguments(words);
}

bool is_requested(std::string_view told, const Arguments& given) {
    for (std::size_t i = 0; i < given.word_count(); ++i)
        if (told.find(given.word(i)) != std::string_view::npos) return true;
    return given.word_count() == 0;
}

// The share of pixels that differ, in the middle of the picture, which no plate of the HUD covers.
double difference(const Pixels& one, const Pixels& other) {
    constexpr float visible = 0.12f;
    int differs = 0, all = 0;
    for (int y = one.size.y / 4; y < one.size.y * 3 / 4; ++y)
        for (int x = one.size.x / 4; x < one.size.x * 3 / 4; ++x, ++all) {
            const Color here = one.at(x, y), there = other.at(x, y);
            differs += std::abs(here.r - there.r) + std::abs(here.g - there.g) + std::abs(here.b - there.b) >
                       3 * visible;
        }
    return static_cast<double>(differs) / all;
}

class BesideHost {
public:
    BesideHost(Devices& devices, Renderer& renderer, const Arguments& given)
        : scene_(devices, given), renderer_(renderer) {}

    // Guests see each moment later than their host.
    std::pair<Pixels, Pixels> look(int steps) {
        draw_host();  // effects are only visible from the second frame on
        draw_guest();
        for (int i = 0; i < steps; ++i) pass();
        const std::uint64_t moment = scene_.headless_host().hunt().stage().step_count;
        const Pixels host = draw_host();
        while (scene_.guest_hunt().shown_moment() < moment) pass();
        return {draw_guest(), host};
    }

private:
    void pass() {
        scene_.fixed_step(Body::step_s);
        scene_.frame_step({.real_seconds = Body::step_s, .seconds = Body::step_s, .share = 1});
    }
    Pixels draw_host() {
        scene_.draw_host(renderer_.begin({}));
        renderer_.end();
        return renderer_.read();
    }
    Pixels draw_guest() {
        scene_.HuntScreen::draw(renderer_.begin({}));
        renderer_.end();
        return renderer_.read();
    }

    GuestScene scene_;
    Renderer& renderer_;
};

int beside_host(const Arguments& given) {
    const files::Path folder = given.option("out", ".");
    std::filesystem::create_directories(folder);
    Offscreen offscreen;
    Renderer renderer;
    for (std::string_view told : scene_options) {
        std::string name(told.substr(2));
        for (std::size_t at = 0; (at = name.find("--")) != std::string::npos;) name.erase(at, 2);
        if (!is_requested(told, given)) continue;
        const Arguments asked = arguments_of(std::string(told) + " --peace");
        BenchDevices devices(asked);
        const auto [guest, host] =
            BesideHost(*devices, renderer, asked).look(static_cast<int>(given.number("steps", 90)));
        write_png(folder / (name + ".png"), side_by_side(guest, host));
        fmt::print("{:28} {:5.1f} % differ\n", name, 100 * difference(guest, host));
    }
    return 0;
}

const Command beside{"beside_host", "[SCENE] --out DIR  what a guest and their host see at the same moment",
                     beside_host};

// --- smoothness ---

// How unevenly a hunter who walks back and forth moves on a guest's screen, in pixels per step, over a
// connection with 60 ms of delay and 5 % loss.
double uneven_steps(bool own) {
    constexpr int warm_up = 120, watched = 600, turns_every = 90;
    const Arguments line = arguments_of("--delay 0.06 --jitter 0.02 --loss 0.05 --foes 0 --peace");
    BenchDevices devices(line);
    GuestScene scene(*devices, line);
    Hunter& host = scene.headless_host().hunt().hunt.player();
    const BodyId walker = own ? scene.guest_hunt().hunter.who : host.id();
    std::vector<float> steps;
    for (int i = 0; i < warm_up + watched; ++i) {
        const bool back = i / turns_every % 2;
        host.intent.move = own ? Vec2(0) : Vec2(back ? -1 : 1, 0);
        if (own && i % turns_every == 0) {
            devices->input.actions.release_all();
            devices->input.actions.press(back ? "move_left" : "move_right");
        }
        const Body* seen = scene.guest_hunt().stage().find(walker);
        const Vec2 before = seen->place;
        scene.fixed_step(Body::step_s);
        if (i >= warm_up) steps.push_back(glm::distance(seen->place, before));
    }
    double sum = 0, squares = 0;
    for (float step : steps) sum += step;
    const double mean = sum / static_cast<double>(steps.size());
    for (float step : steps) squares += (step - mean) * (step - mean);
    fmt::print("{:.2f} px per step on average, {:.2f} at most\n", mean, std::ranges::max(steps));
    return std::sqrt(squares / static_cast<double>(steps.size()));
}

// The CPU time of a frame in a fight, without the graphics card's work.
double frame_ms(HuntScreen& screen, const std::function<void()>& before) {
    constexpr int warm_up = 60, watched = 240;
    Offscreen offscreen;
    Renderer renderer;
    std::vector<double> frames;
    for (int i = 0; i < warm_up + watched; ++i) {
        before();
        const double from = cpu_time_ms();
        screen.HuntScreen::fixed_step(Body::step_s);
        screen.HuntScreen::frame_step({.real_seconds = Body::step_s, .seconds = Body::step_s, .share = 0.5f});
        screen.HuntScreen::draw(renderer.begin({}));
        if (i >= warm_up) frames.push_back(cpu_time_ms() - from);
        renderer.end();
        offscreen.finish();
    }
    std::ranges::nth_element(frames, frames.begin() + watched / 2);
    return frames[watched / 2];
}

// A guest's frame time, relative to the same fight played alone.
double guest_frame() {
    const Arguments fight = arguments_of("--foes 12 --foe brute --class mage --peace");
    double alone = 0, guest = 0;
    {
        BenchDevices devices(fight);
        const std::unique_ptr<Screen> screen = screen_maker("hunt")->make(*devices, fight);
        alone = frame_ms(static_cast<HuntScreen&>(*screen), [] {});
    }
    {
        BenchDevices devices(fight);
        GuestScene scene(*devices, fight);
        guest = frame_ms(scene, [&] { scene.pass(); });
    }
    fmt::print("alone {:.2f} ms, as a guest {:.2f} ms\n", alone, guest);
    return guest / alone;
}

const Measure guest_frames{"guest_frame_beside_one_alone", "x", 1.25, guest_frame};
const Measure gliding{"guest_uneven_steps", "px", 0.5, [] { return uneven_steps(false); }};
const Measure walking{"guest_uneven_steps_of_their_own", "px", 0.5, [] { return uneven_steps(true); }};

}

}
