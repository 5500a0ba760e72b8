/*
 * Draws small frames with programs made from shader text and checks the colors of single pixels.
 * The fixture writes each shader into a temporary folder, a Program is built on its path, and the
 * callback given to frame() draws with it. What frame() returns is then compared with the expected
 * colors. The last test needs no frame and only feeds driver messages to a ShaderSource.
 */
#include "engine/canvas/program.hpp"
#include "engine/base/log.hpp"
#include "engine/canvas/shader_source.hpp"
#include "tests/engine/canvas/frame.hpp"

#include <filesystem>

#include <unistd.h>

using namespace qf;

class ProgramTest : public FrameTest {
protected:
    // The process id in the name keeps test processes that run at the same time out of each
    // other's folders.
    ProgramTest()
        : folder(std::filesystem::temp_directory_path() / ("quillfane-shaders-" + std::to_string(getpid()))) {
        std::filesystem::create_directories(folder);
    }
    ~ProgramTest() override { std::filesystem::remove_all(folder); }

    // The Program gets the path without ".frag" and has to add the ending itself, so the file must
    // be written under the longer name.
    Program program(const std::string& name, const std::string& text) {
        files::write(folder / (name + ".frag"), text);
        return Program((folder / name).string());
    }

    files::Path folder;
};

TEST_F(ProgramTest, each_call_keeps_the_values_it_was_made_with) {
    Program fill = program("fill",
                           "#include \"canvas.glsl\"\nuniform vec4 paint[2];\nuniform sampler2D map;\n"
                           "void main() { pixel = paint[1] * texelFetch(map, ivec2(0), 0); }\n");
    Pixels seen = frame([&](Canvas& canvas) {
        Texture map({1, 1}, Texture::Format::rgba8);
        map.update({0, 0}, {1, 1}, std::as_bytes(std::span("\xff\xff\xff\xff", 4)));
        fill.set("map", map);
        float x = 0;
        for (Color color : {red, green}) {
            // The shader reads paint[1], so the changing color comes second. Blue would show up if
            // the array arrived shifted by one.
            const Color paint[] = {blue, color};
            fill.set("paint", paint);
            const Quad square{Transform::move({x + 5, 5}) * Transform::scale({10, 10})};
            canvas.quads(fill, std::span(&square, 1));
            x += 20;
        }
    });
    // Both quads use the same Program. If the draw calls shared the values set last, this one
    // would be green too.
    EXPECT_TRUE(alike(seen.at(5, 5), red));
    EXPECT_TRUE(alike(seen.at(25, 5), green));
    EXPECT_TRUE(alike(seen.at(15, 5), black));
}

TEST_F(ProgramTest, reads_the_screen_below_its_depth) {
    Program inverse = program("inverse",
                              "#include \"canvas.glsl\"\n"
                              "void main() { pixel = vec4(1.0 - screen_pixel().rgb, 1.0); }\n");
    Pixels seen = frame([&](Canvas& canvas) {
        auto scope = canvas.push();
        // The inverting square is asked for first but lies at depth 5, so it must see the red
        // drawn later at depth 0. At (5, 5) red becomes cyan, and at (15, 5) the black background
        // becomes white.
        canvas.depth(5);
        canvas.read_screen();
        canvas.program(&inverse);
        canvas.rect({{0, 0}, {20, 20}}, white);
        canvas.program(nullptr);
        canvas.depth(0);
        canvas.rect({{0, 0}, {10, 36}}, red);
    });
    EXPECT_TRUE(alike(seen.at(5, 5), {0, 1, 1}));
    EXPECT_TRUE(alike(seen.at(5, 30), red));
    EXPECT_TRUE(alike(seen.at(15, 5), white));
}

TEST_F(ProgramTest, an_error_is_logged_once_with_its_line_and_shows_pink) {
    Program broken =
        program("broken", "#include \"canvas.glsl\"\n\nvoid main() {\n    pixel = missing_thing;\n}\n");
    Program missing((folder / "absent").string());
    // Capturing starts after both constructors, so the two expected lines have to come from
    // drawing.
    log::Captured log;
    // The second frame shows that the same errors are not logged again.
    for (int i = 0; i < 2; ++i) {
        Pixels seen = frame([&](Canvas& canvas) {
            canvas.program(&broken);
            canvas.rect({{0, 0}, {10, 10}}, green);
            canvas.program(&missing);
            canvas.rect({{20, 0}, {10, 10}}, green);
        });
        for (int x : {5, 25}) {
            EXPECT_GT(seen.at(x, 5).r, 0.7f);
            EXPECT_LT(seen.at(x, 5).g, 0.4f);
        }
    }
    EXPECT_TRUE(log.mentions("broken.frag:4: "));
    EXPECT_TRUE(log.mentions("absent.frag: missing"));
    EXPECT_EQ(log.lines().size(), 2u);
}

TEST(ShaderSource, finds_file_and_line_in_the_messages_of_any_driver) {
    const ShaderSource source{"", {"fog.frag", "canvas.glsl"}};
    struct Case {
        std::string said, end;
    };
    // The number before the line is an index into the list of names: 0 is fog.frag and 1 is
    // canvas.glsl. Only the first of several messages is kept, and one without a position gets the
    // first name and no line.
    const Case cases[] = {
        {"0:12(5): error: `x' undeclared\n0:13(1): error: more", "fog.frag:12: error: `x' undeclared"},
        {"ERROR: 1:7: 'x' : undeclared identifier\n", "canvas.glsl:7: 'x' : undeclared identifier"},
        {"0(3) : error C1503: undefined variable \"x\"", "fog.frag:3: error C1503: undefined variable \"x\""},
        {"out of memory 99", "fog.frag: out of memory 99"},
    };
    for (const Case& one : cases)
        EXPECT_TRUE(source.readable(one.said).ends_with(one.end)) << source.readable(one.said);
}
