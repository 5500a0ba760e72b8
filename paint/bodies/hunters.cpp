#include "paint/bodies/clays.hpp"
#include "paint/bodies/hunter.hpp"

// The six classes. Each has a silhouette, a colour and a weapon that no other has.
namespace qf::paint {

namespace {

using namespace clays;

const Clay white_wool{.ramp = ramps::pelt, .lift = 0.06f}, ashen{.ramp = ramps::ash}, violet{.ramp = ramps::violet},
    dark_violet{.ramp = ramps::dark_violet}, frost{.ramp = ramps::frost, .glow = 0.9f}, dark_sky{.ramp = ramps::trousers};

struct HunterClass { std::string_view name;  HunterLook look; };

const std::array<HunterClass, 6> classes{{
    {"reaver", {&crimson, &dark_crimson, &ember, &pelt, &auburn, &leather, &rune, Weapon::great_sword, Headgear::hood, 1.2f,
                6.2f, 17, false, true}},
    {"rogue", {&teal, &dark_teal, &trim, &ember, &auburn, &linen, &rune, Weapon::daggers}},
    {"archer", {&fern, &dark_fern, &braid, &sky, &leather, &leather, &bolt, Weapon::bow, Headgear::hood, 0.9f, 11, 12}},
    {"mage", {&violet, &dark_violet, &gold, &gold, &white_wool, &dark_violet, &gloam, Weapon::staff, Headgear::hat, 0.9f, 6, 15,
              true}},
    {"emberkin", {&ashen, &dark_crimson, &ember, &ember, &ember, &leather, &flame, Weapon::mace, Headgear::flames, 1.08f, 6, 16}},
    {"frostbinder", {&sky, &dark_sky, &white_wool, &white_wool, &white_wool, &white_wool, &frost, Weapon::lance, Headgear::hood,
                     1.0f, 5, 18, true, false, true}},
}};

std::vector<Clip> hunter_clips() {
    return {clip("idle", 4, 4, true), clip("walk", 4, 9, true), clip("attack", 4, 14), clip("cast", 4, 14),
            clip("heavy", 4, 12),     clip("spin", 4, 14),      clip("dodge", 4, 20),  clip("death", 4, 7)};
}

Body hunter_body(const HunterClass& kind, std::string_view ending, bool cape) {
    Body body;
    body.set.name = "hunter_" + std::string(kind.name) + std::string(ending);
    body.set.width = body.set.height = 64;
    body.set.root = {32, 60};
    body.set.clips = hunter_clips();
    body.set.armor_hunter_rig = HunterRig::lumen;
    body.set.archer_hunter = kind.look.weapon == Weapon::bow;
    HunterLook look = kind.look;
    if (!cape) look.cape = 0;
    body.pose = [look](const Moment& moment) { return hunter(hunter_pose(moment, look.weapon), look); };
    return body;
}

}

std::vector<Body> hunters() {
    std::vector<Body> all;
    for (const HunterClass& kind : classes) {
        all.push_back(hunter_body(kind, "", true));
        all.push_back(hunter_body(kind, "/no_cape", false));
    }
    return all;
}

}
