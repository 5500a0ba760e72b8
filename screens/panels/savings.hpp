#pragma once

#include "engine/ui/control.hpp"

namespace qf {

// Shows how much of a price the hunter has saved, as long as it isn't enough.
void add_savings(ui::Control& rows, std::int64_t gold, std::int64_t price);

}
