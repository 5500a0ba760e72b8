#include "view/signs/damage_numbers.hpp"
#include "game/stage/happenings.hpp"

#include <gtest/gtest.h>

namespace qf {
namespace {

TEST(ProtoDamage, shortens_what_is_large) {
    for (auto [amount, text] : {std::pair(999.0f, "999"),
                                {1000.0f, "1k"},
                                {1049.0f, "1k"},
                                {1050.0f, "1.1k"},
                                {1549.6f, "1.6k"},
                                {12345.0f, "12.3k"},
                                {999950.0f, "1000k"}})
        EXPECT_EQ(abbreviated(amount), text);
}

// Six stand one above the other, and after a pause they begin anew.
TEST(ProtoDamage, stacks_numbers_that_come_together) {
    Stage stage;
    ProtoDamage numbers(stage);
    for (int i = 0; i < 7; ++i) stage.tell(DamageNumber{{0, 0}, 5, Color()});
    for (std::size_t i = 0; i < 7; ++i)
        EXPECT_EQ(numbers.labels()[i].stagger, 9 * static_cast<float>(i % 6)) << i;
    numbers.step(0.2f);
    stage.tell(DamageNumber{{0, 0}, 5, Color()});
    EXPECT_EQ(numbers.labels()[7].stagger, 0);
}

// What a great one leaves is picked up thing by thing.
TEST(ProtoDamage, words_never_cover_each_other) {
    Stage stage;
    ProtoDamage words(stage);
    for (int i = 0; i < 3; ++i) {
        stage.tell(FloatingText{{0, 0}, "msg_victory_leg", Color()});
        words.step(0.25f);
    }
    for (int step = 0; step < 4; ++step, words.step(0.05f))
        for (std::size_t i = 1; i < 3; ++i) {
            const auto &below = words.labels()[i - 1], &above = words.labels()[i];
            EXPECT_GE(above.stagger + above.risen(), below.stagger + below.risen() + 13);
        }
}

TEST(ProtoDamage, shows_fewer_at_a_lower_quality) {
    Stage stage;
    ProtoDamage numbers(stage);
    numbers.quality = {0};
    for (int i = 0; i < 17; ++i) stage.tell(DamageNumber{{0, 0}, static_cast<float>(i), Color()});
    EXPECT_EQ(numbers.labels()[0].text, "16");
    EXPECT_TRUE(numbers.labels()[16].text.empty());
}

}
}
