#pragma once

#include "engine/base/color.hpp"

// Colours of texts and marks that mean the same everywhere. The look of the interface is in
// view/kit/theme.hpp.
namespace qf::colours {

constexpr Color gold(0xffd166), stone(0xb06cff), wonder(0xcf9dff), legend(0xd84aff);
constexpr Color cyan(0x7fe7ff);    // snares, companions, wards and cold
constexpr Color damage(0xffe9d0);  // numbers of damage without an element

}
