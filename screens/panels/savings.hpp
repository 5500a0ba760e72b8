#pragma once

#include "engine/ui/control.hpp"

namespace qf {

// How much of a price a hunter has, as long as it isn't all of it.
void add_savings(ui::Control& rows, std::int64_t gold, std::int64_t price);

}
