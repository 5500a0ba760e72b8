#pragma once

#include "game/career/pet_record.hpp"

namespace qf {

class Bestiary;

// Gives a companion that was caught in an older version the current name and look of its species.
void recover_capture_identity(PetRecord& pet, const Bestiary& bestiary);

}
