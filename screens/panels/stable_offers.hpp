#pragma once

#include "engine/canvas/picture.hpp"
#include "engine/ui/control.hpp"
#include "game/hunter/mount.hpp"
#include "game/session/session.hpp"
#include "game/settings/key_bindings.hpp"
#include "screens/panels/savings.hpp"

namespace qf {

Picture portrait_of(const Mount& mount);
std::string mount_facts(std::string_view kind, float speed_mult);  // "Flies · +35% speed"
std::string mount_controls(const KeyBindings& keys);               // what gets on, and lets it attack

std::string drakeling_status(const HunterState& hunter);  // what it waits for, or that it does

// What a stable has for a hunter, and what still keeps each from coming along. In the Haven and in the wilds
// it is sold by other deeds.
struct StableOffers {
    Session& session;
    std::function<bool(Session& session, std::string_view key)> buy;
    bool (*bond)(Session& session);
    std::function<void(std::string_view key)> acquired;  // that one belongs to the hunter now

    void add_mount(ui::Control& rows, std::string_view key, std::string_view caption) const;
    void add_dragon(ui::Control& rows) const;
};

}
