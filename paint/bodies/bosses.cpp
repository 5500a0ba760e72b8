#include "paint/bodies/beasts.hpp"
#include "paint/bodies/boss_move.hpp"
#include "paint/bodies/great_ones.hpp"

namespace qf::paint {

std::vector<Body> bosses() {
    Body hag = boss("fenwitch_hag", 24, boss_clips({"hex", "blink", "summon", "mire", "curse"}));
    hag.pose = [](const Moment& moment) { return fenwitch(boss_move(moment)); };
    Body lighter = boss("last_lamplighter", 24, boss_clips({"hex", "blink", "summon", "mire", "curse"}));
    lighter.pose = [](const Moment& moment) { return lamplighter(boss_move(moment)); };
    Body boatman = boss("vesper_ferrier", 24, boss_clips({"hex", "blink", "summon", "mire", "curse"}));
    boatman.pose = [](const Moment& moment) { return ferrier(boss_move(moment)); };
    Body queen = boss("nequia", 24, boss_clips({"hex", "blink", "summon", "mire", "curse"}));
    queen.pose = [](const Moment& moment) { return nequia(boss_move(moment)); };
    Body colossus = boss("terravore_colossus", 90, boss_clips({"quake", "upheaval", "spikes", "boulder"}));
    colossus.view.pitch = 0.42f;
    colossus.pose = [](const Moment& moment) { return terravore_colossus(boss_move(moment)); };
    Body keep = boss("castellan_rook", 90, boss_clips({"quake", "upheaval", "spikes", "boulder"}));
    keep.view.pitch = 0.42f;
    keep.pose = [](const Moment& moment) { return castellan(boss_move(moment)); };
    Body ram = boss("orun", 40, boss_clips({}));
    ram.set.clips.push_back(clip("hit", 2, 10));
    ram.pose = orun;
    return {hag, lighter, boatman, queen, colossus, keep, ram};
}

}
