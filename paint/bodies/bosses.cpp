#include "paint/bodies/beasts.hpp"
#include "paint/bodies/boss_move.hpp"
#include "paint/bodies/great_ones.hpp"

namespace qf::paint {

namespace {

using Pose = ClayModel (*)(const BossMove&);

Body witch(std::string name, Pose pose) {
    Body body = boss(std::move(name), 24, boss_clips({"hex", "blink", "summon", "mire", "curse"}));
    body.pose = [pose](const Moment& moment) { return pose(boss_move(moment)); };
    return body;
}

Body colossus(std::string name, Pose pose, float span = 90) {
    Body body = boss(std::move(name), span, boss_clips({"quake", "upheaval", "spikes", "boulder"}));
    body.view.pitch = 0.42f;
    body.pose = [pose](const Moment& moment) { return pose(boss_move(moment)); };
    return body;
}

}

std::vector<Body> bosses() {
    Body ram = boss("orun", 40, boss_clips({"toll", "pools", "leap", "sweep", "ward"}));
    ram.set.clips.push_back(clip("hit", 2, 10));
    ram.pose = orun;
    return {witch("fenwitch_hag", fenwitch),
            witch("ember_hag", ember_hag),
            witch("frost_hag", frost_hag),
            witch("dusk_hag", dusk_hag),
            witch("vesper_ferrier", ferrier),
            witch("bramble_witch", bramble_witch),
            witch("lace_witch", lace_witch),
            witch("nequia", nequia),
            witch("last_lamplighter", lamplighter),
            colossus("terravore_colossus", terravore_colossus),
            colossus("frozen_colossus", frozen_colossus),
            colossus("molten_colossus", molten_colossus),
            colossus("ruined_colossus", ruined_colossus),
            colossus("castellan_rook", castellan),
            colossus("cliffmother", cliffmother, 121),
            colossus("last_meridian", last_meridian, 116),
            ram};
}

}
