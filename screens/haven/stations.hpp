#pragma once

#include "engine/ui/control.hpp"

#include <array>
#include <span>
#include <string_view>

// Who stands where in the Haven, and what each place opens. A new service is a file with its class, and
// `open<ItsClass>` in its row.
namespace qf {

class HavenScreen;
class Session;
using Opens = void (*)(HavenScreen& haven);

// One of the people of the courtyard.
struct Station {
    Vec2 at;                               // of `haven`, where the painter has made room for them
    std::string_view name, text;           // of the button
    std::array<std::string_view, 7> sign;  // on their plate, pixel by pixel
    std::string_view resident;             // in the graph of the settlements
    std::string_view figure;               // the picture
    Color accent;
    double breath_s;                                       // how fast they move
    ui::Neighbours keys;                                   // where arrow keys lead from here
    Opens opens = nullptr;                                 // none: they only talk
    bool (*has_reward)(const Session& session) = nullptr;  // whether they have something for the hunter
};
std::span<const Station> stations();

struct DockButton {
    std::string_view name, text;
    Opens opens;
    std::string_view above;  // the button of the courtyard that lies there for the keys
};
std::span<const DockButton> dock();

}
