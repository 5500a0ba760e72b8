#include "engine/bench/bench.hpp"
#include "engine/canvas/png.hpp"
#include "engine/video/film.hpp"

#include <fmt/format.h>

#include <numeric>

// An overview of a film: small pictures in rows, and the loudness of each second.
//
//     workbench film art/teasers/aventura.ogv --out F.png --from 4 --to 7 --every 0.5 --shrunk 2
namespace qf {

namespace {

constexpr int columns = 6;

void put(Pixels& sheet, const Film& film, Vec2i corner, int shrunk) {
    const Vec2i small = film.size() / shrunk;
    for (int y = 0; y < small.y; ++y)
        for (int x = 0; x < small.x; ++x)
            for (int channel = 0; channel < 4; ++channel) {
                int sum = 0;
                for (int i = 0; i < shrunk * shrunk; ++i) {
                    const Vec2i from = Vec2i(x, y) * shrunk + Vec2i(i % shrunk, i / shrunk);
                    sum += film.picture()[static_cast<std::size_t>(4 * (from.y * film.size().x + from.x) +
                                                                   channel)];
                }
                const Vec2i to = corner + Vec2i(x, y);
                sheet.rgba[static_cast<std::size_t>(4 * (to.y * sheet.size.x + to.x) + channel)] =
                    static_cast<std::uint8_t>(sum / (shrunk * shrunk));
            }
}

void tell_of_sound(const Sound& sound) {
    const std::span<const std::int16_t> samples = sound.samples();
    const auto second = static_cast<std::size_t>(sound.rate());
    for (std::size_t at = 0; at < samples.size(); at += second) {
        const auto part = samples.subspan(at, std::min(second, samples.size() - at));
        const double power = std::accumulate(part.begin(), part.end(), 0.0, [](double sum, double sample) {
            return sum + sample * sample / (32768.0 * 32768.0);
        });
        fmt::print("second {}: {:.0f} dB\n", at / second,
                   10 * std::log10(power / static_cast<double>(part.size()) + 1e-10));
    }
}

int show_film(const Arguments& given) {
    const std::unique_ptr<Film> film = Film::read(given.word(0));
    if (!film) {
        fmt::print(stderr, "the film is missing or can't be played\n");
        return 1;
    }
    const double every = std::max(given.number("every", 0.5), 0.02);
    const double from = given.number("from", 0), to = std::min(given.number("to", 1e6), film->seconds());
    const int count = static_cast<int>(std::max(to - from, 0.0) / every) + 1;
    const int shrunk = std::clamp(static_cast<int>(given.number("shrunk", 3)), 1, 8);
    const Vec2i small = film->size() / shrunk;
    Pixels sheet{{columns * small.x, (count + columns - 1) / columns * small.y}, {}};
    sheet.rgba.resize(static_cast<std::size_t>(4 * sheet.size.x * sheet.size.y));
    const double took = bench::milliseconds(
        [&] {
            for (int i = 0; i < count; ++i) {
                film->seek(from + i * every);
                put(sheet, *film, Vec2i(i % columns, i / columns) * small, shrunk);
            }
        },
        1);
    fmt::print("{} x {}, {:.2f} s; decoded in {:.0f} ms\n", film->size().x, film->size().y, film->seconds(),
               took);
    tell_of_sound(film->sound());
    return write_png(given.option("out", "film.png"), sheet) ? 0 : 1;
}

const bench::Command film{
    "film", "FILE --out PNG [--from S --to S --every S --shrunk 2]  shows a film's pictures and loudness",
    show_film};

}

}
