#pragma once

#include <functional>
#include <string>
#include <string_view>

// The clipboard, shared with other programs. Without a window, it only has what was copied in the game.
namespace qf::clipboard {

std::string text();
void copy(std::string_view text);

struct System {
    std::function<std::string()> text;
    std::function<void(const std::string&)> copy;
};
void use(System system);  // an empty one: the system's clipboard is no longer available

}
