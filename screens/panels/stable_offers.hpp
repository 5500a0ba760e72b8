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
std::string mount_controls(const KeyBindings& keys);               // how to mount, and how to attack with it

std::string drakeling_status(const HunterState& hunter);  // what it is still waiting for, or that it is ready

// What a stable offers, and what the hunter still lacks for each mount. The Haven and hunts use different
// deeds to sell them.
struct StableOffers {
    Session& session;
    std::function<bool(Session& session, std::string_view key)> buy;
    bool (*bond)(Session& session);
    std::function<void(std::string_view key)> acquired;  // called when a mount has become the hunter's

    void add_mount(ui::Control& rows, std::string_view key, std::string_view caption) const;
    void add_dragon(ui::Control& rows) const;
};

}
