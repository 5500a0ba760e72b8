#pragma once

#include "engine/ui/button.hpp"
#include "engine/ui/containers.hpp"

namespace qf {

// A plate for dialogue, at the bottom of the screen, so that the speaker stays visible above it.
struct LowPlate {
    ui::Column& text;  // one row below the other
    ui::Row& answers;

    static LowPlate on(ui::Control& page, std::string_view title);
    ui::Button& answer(std::string_view text, std::string_view name);  // beside the earlier ones
};

}
