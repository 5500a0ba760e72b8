#pragma once

#include "game/career/pet_record.hpp"

namespace qf::bench {

// Companions caught from creatures of these kinds ("stalker,ember_wisp"), with the highest bond.
std::vector<PetRecord> companions_of(const std::string& kinds);

}
