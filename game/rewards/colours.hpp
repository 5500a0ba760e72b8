#pragma once

#include "engine/base/color.hpp"

// The colours of texts about finds.
namespace qf::found {

constexpr Color gold(0xffd166), stone(0xb06cff), snare(0x7fe7ff), wonder(0xcf9dff), legend(0xd84aff);

}
