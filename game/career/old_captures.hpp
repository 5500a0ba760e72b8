#pragma once

#include "game/career/pet_record.hpp"

namespace qf {

class Bestiary;

// Gives a companion caught by an older game the name and look that its species has today.
void recover_capture_identity(PetRecord& pet, const Bestiary& bestiary);

}
