/*
 * A body is empty only while every field, unknown keys included, has its default.
 */
#include "game/career/pet_record.hpp"

namespace qf {

bool CaptureProfile::empty() const { return *this == CaptureProfile(); }

}
