#pragma once

#include "engine/text/lang.hpp"

namespace qf {

// Whose blow it was, and which, as players read it: "Mother Moorhen's hex". Either may be unknown.
std::string blame(const Bilingual& whose, std::string_view skill);

}
