#pragma once

#include <functional>
#include <string>
#include <string_view>

// What was copied last, here or in another program. Without a window it is only what was copied here.
namespace qf::clipboard {

std::string text();
void copy(std::string_view text);

struct System {
    std::function<std::string()> text;
    std::function<void(const std::string&)> copy;
};
void use(System system);  // an empty one: there is none any more

}
