#include "engine/files/fetched.hpp"

namespace qf::files {

bool is_here(const Path&) { return true; }
bool outlast_the_program() { return true; }

}
