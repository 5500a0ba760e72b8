/*
 * Nothing has to be fetched outside a browser, so both answers are constant.
 */
#include "engine/files/fetched.hpp"

namespace qf::files {

bool is_fetched(const Path&) { return true; }
bool are_persistent() { return true; }

}
