#include "game/rewards/kill_rewards.hpp"

#include "game/hunter/proto_player.hpp"

namespace qf {

void KillRewards::creature_died(ProtoCreature&, const Hit&) {
    ++session_.change().kills;
    feed_flasks();
}

void KillRewards::feed_flasks() {
    for (ProtoPlayer& hunter : stage().hunters)
        if (hunter.flask.count_kill() && hunter.role == HunterRole::local)
            stage().tell(FieldHint{hunter.id(), "msg_flask_charge"});
}

}
