#include "engine/video/film.hpp"
#include "apps/filmer/film_writer.hpp"

#include <gtest/gtest.h>

#include <unistd.h>

using namespace qf;

namespace {

// Two seconds: the first is red, the second blue.
std::string two_colours() {
    constexpr int rate = 48000, pictures_a_second = 10;
    const Vec2i size{40, 24};
    FilmWriter film(size, pictures_a_second);
    for (int i = 0; i < 2 * pictures_a_second; ++i) {
        Pixels picture{size, {}};
        for (int pixel = 0; pixel < size.x * size.y; ++pixel)
            for (int part : {i < pictures_a_second ? 200 : 20, 30, i < pictures_a_second ? 20 : 200, 255})
                picture.rgba.push_back(static_cast<std::uint8_t>(part));
        film.add(picture);
    }
    return film.finish(std::vector<float>(std::size_t{2} * rate, 0.25f), rate);
}

struct FilmTest : testing::Test {
    files::Path path = std::filesystem::temp_directory_path() / ("qf_film_" + std::to_string(::getpid()));
    ~FilmTest() override { std::filesystem::remove(path); }

    std::unique_ptr<Film> read(std::string_view file) {
        EXPECT_TRUE(files::write(path, file));
        return Film::read(path);
    }
};

bool is_red(const Film& film) {
    const std::vector<std::uint8_t>& picture = film.picture();
    EXPECT_NEAR(picture[0] + picture[2], 220, 24);
    return picture[0] > picture[2];
}

}

TEST_F(FilmTest, shows_the_picture_of_any_time) {
    const auto film = read(two_colours());
    ASSERT_TRUE(film);
    EXPECT_EQ(film->size(), Vec2i(40, 24));
    EXPECT_NEAR(film->seconds(), 2, 0.01);
    EXPECT_NEAR(film->sound().seconds(), 2, 0.05);
    EXPECT_TRUE(film->seek(0));
    EXPECT_TRUE(is_red(*film));
    EXPECT_FALSE(film->seek(0.05)) << "the same picture";
    for (double late : {1.5, 99.0}) {
        film->seek(late);
        EXPECT_FALSE(is_red(*film));
    }
    EXPECT_TRUE(film->seek(0.5));
    EXPECT_TRUE(is_red(*film));
}

TEST_F(FilmTest, damaged_films_are_refused_or_played_in_part) {
    const std::string whole = two_colours();
    EXPECT_FALSE(read(""));
    EXPECT_FALSE(read("OggS and nothing more"));
    EXPECT_FALSE(read(whole.substr(0, 60)));
    std::string holed = whole;
    for (std::size_t at = holed.size() / 2; at < holed.size() / 2 + 40; ++at) holed[at] ^= 0x5a;
    for (const std::string& file : {holed, whole.substr(0, whole.size() - 300)})
        if (const auto film = read(file)) film->seek(1.9);
}
