/*
 * Collects the subjects in a list, to which their constructor adds them.
 */
#include "paint/toolbox/subject.hpp"

namespace qf::paint {

// A static inside a function exists before the first subject registers, whatever the order of the
// sources.
static std::vector<const Subject*>& registered() {
    static std::vector<const Subject*> all;
    return all;
}

Subject::Subject(std::string name, Plan plan, WriteExtra write_extra)
    : name(std::move(name)), plan(std::move(plan)), write_extra(std::move(write_extra)) {
    registered().push_back(this);
}

std::span<const Subject* const> subjects() { return registered(); }

}
