#pragma once

#include "engine/text/lang.hpp"

namespace qf {

// Names the attacker and the blow as players read them: "Fenwitch Hag's hex". Either may be unknown.
std::string blame(const Bilingual& whose, std::string_view skill);

}
