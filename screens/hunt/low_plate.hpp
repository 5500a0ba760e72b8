#pragma once

#include "engine/ui/button.hpp"
#include "engine/ui/containers.hpp"

namespace qf {

// Where people say something: low, so that they stay in sight above it.
struct LowPlate {
    ui::Column& text;  // row by row
    ui::Row& answers;

    static LowPlate on(ui::Control& page, std::string_view title);
    ui::Button& answer(std::string_view text, std::string_view name);  // beside those before it
};

}
