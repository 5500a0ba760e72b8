#include "game/apart/trial_bodies.hpp"

#include "game/stage/puppet.hpp"

namespace qf::trial_bodies {

void place(Stage& stage, BodyId id, Side side, Vec2 at, AnyLook look) {
    auto* puppet = static_cast<Puppet*>(stage.find(id));
    if (!puppet) {
        auto made = std::make_unique<Puppet>();
        made->side = side;
        puppet = &stage.add(std::move(made), id);
    }
    puppet->show(at, std::move(look), steps_per_tick);
}

void remove(Stage& stage, BodyId id) {
    if (Body* body = stage.find(id)) body->leave();
}

}
