#pragma once

#include "engine/ui/control.hpp"

#include <array>
#include <span>
#include <string_view>

// The people of the Haven, and what each of them opens. To add a service, write its class in a file of its
// own and put `open<ItsClass>` into a row.
namespace qf {

class HavenScreen;
class Session;
using Opens = void (*)(HavenScreen& haven);

// A person in the courtyard.
struct Station {
    Vec2 at;                               // from `haven`: the painter leaves this place free
    std::string_view name, text;           // of the button
    std::array<std::string_view, 7> sign;  // on their plate, pixel by pixel
    std::string_view resident;             // their id among the settlements' residents
    std::string_view figure;               // their picture
    Color accent;
    double breath_s;                                       // how long a breath takes
    ui::Neighbours keys;                                   // where arrow keys lead from here
    Opens opens = nullptr;                                 // null: they only talk
    bool (*has_reward)(const Session& session) = nullptr;  // whether they have something for the hunter
};
std::span<const Station> stations();

struct DockButton {
    std::string_view name, text;
    Opens opens;
    std::string_view above;  // the courtyard's button to which the up key leads
};
std::span<const DockButton> dock();

}
