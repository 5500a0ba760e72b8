/*
 * Keeps its own copy of each copied text, so that reading still works without system functions.
 */
#include "engine/input/clipboard.hpp"

namespace qf::clipboard {

static std::string copied;
static System system;

std::string text() { return system.text ? system.text() : copied; }

void copy(std::string_view text) {
    copied = text;
    if (system.copy) system.copy(copied);
}

void use(System other) { system = std::move(other); }

}
