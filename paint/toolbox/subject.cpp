#include "paint/toolbox/subject.hpp"

namespace qf::paint {

static std::vector<const Subject*>& registered() {
    static std::vector<const Subject*> all;
    return all;
}

Subject::Subject(std::string name, Plan plan, Also also)
    : name(std::move(name)), plan(std::move(plan)), also(std::move(also)) {
    registered().push_back(this);
}

std::span<const Subject* const> subjects() { return registered(); }

}
