#include "view/kit/theme.hpp"

#include <gtest/gtest.h>

namespace qf {

using ui::State;

TEST(Theme, a_variation_inherits_what_it_does_not_set) {
    const ui::Look &button = ui::theme().look("Button"), &primary = ui::theme().look("PrimaryButton");
    EXPECT_NE(primary.box[State::normal].fill, button.box[State::normal].fill);
    for (State same : {State::hover_pressed, State::disabled}) {
        EXPECT_EQ(primary.box[same].fill, button.box[same].fill);
        EXPECT_EQ(primary.text[same], button.text[same]);
    }
    const ui::Box &idle = button.box[State::normal], &down = button.box[State::pressed];
    EXPECT_EQ(down.margin.top, idle.margin.top + 1) << "the caption sinks";
    EXPECT_FLOAT_EQ(down.margin.sum().y, idle.margin.sum().y) << "and the button keeps its size";
}

TEST(Theme, a_chosen_slot_looks_chosen_in_every_state) {
    ui::Look idle = ui::theme().look("Button"), chosen = idle;
    theme::socket_button(theme::gold)(idle);
    theme::socket_button(theme::gold, true)(chosen);
    for (State state : {State::normal, State::hover, State::pressed, State::hover_pressed}) {
        EXPECT_EQ(chosen.box[state].edge, theme::lumen);
        EXPECT_EQ(chosen.box[state].border.top, 1);
    }
    EXPECT_EQ(idle.box[State::normal].edge, theme::darkened(theme::gold, 0.28f));
}

TEST(Theme, a_chip_has_the_requested_opacity) {
    ui::Box chip = theme::chip_box(theme::lumen, 0.3f, 0);
    EXPECT_FLOAT_EQ(chip.fill.a, 0.195f);
    EXPECT_EQ(chip.border.left, 0);
    EXPECT_EQ(theme::chip_box(theme::lumen).border.left, 1);
}

}
