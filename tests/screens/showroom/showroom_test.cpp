#include "screens/showroom/duduzivor_showroom.hpp"
#include "tests/screens/screen_test.hpp"

using namespace qf;

namespace {

struct ShowroomTest : ScreenTest {
    ScreenLoop loop{devices, [this](const Next&) { return std::make_unique<DuduzivorShowroom>(needs); }};

    DuduzivorShowroom& room() { return dynamic_cast<DuduzivorShowroom&>(loop.screen()); }
    void tap(Key key) {
        for (bool pressed : {true, false}) {
            input.push({.kind = InputEvent::Kind::key, .pressed = pressed, .key = key});
            loop.frame(0.5);
        }
    }
};

}

TEST_F(ShowroomTest, digits_open_a_page_from_its_start) {
    loop.open({"showroom", {}});
    loop.frame(0.5);
    EXPECT_EQ(room().page(), DuduzivorShowroom::gate);
    EXPECT_GT(room().time_s(), 0);
    tap(Key::digit_3);
    EXPECT_EQ(room().page(), DuduzivorShowroom::wyrm);
    tap(Key::digit_6);
    EXPECT_EQ(room().page(), DuduzivorShowroom::wyrm);
    tap(Key::digit_5);
    EXPECT_EQ(room().page(), DuduzivorShowroom::lookout);
    EXPECT_EQ(room().time_s(), 0) << "nothing moves there";
    room().pose(7);
    EXPECT_EQ(room().time_s(), 2);
    room().select(DuduzivorShowroom::gate);
    EXPECT_EQ(room().time_s(), 0);
}

TEST(ShowroomPieceTest, is_placed_on_its_point_as_large_as_its_box_allows) {
    const auto stands = [](Vec2 size, Rect at) {
        const Rect found = DuduzivorShowroom::standing(size, {350, 223}, {320, 250});
        EXPECT_EQ(found.pos, at.pos);
        EXPECT_EQ(found.size, at.size);
    };
    stands({700, 446}, {{145, 27}, {350, 223}});
    stands({175, 100}, {{145, 50}, {350, 200}});
}
