#include "paint/bodies/birds.hpp"
#include "paint/bodies/clays.hpp"
#include "paint/bodies/dragon.hpp"

// The mounts of hunters.
namespace qf::paint {

namespace {

using namespace clays;

const Clay drake_copper{.ramp = {0x200e2a, 0x4a1a34, 0x84303a, 0xc2583a, 0xec924c, 0xffd28a}},
    drake_wing{.ramp = {0x2a0f30, 0x561a3a, 0x8c2c3e, 0xc4503c, 0xf08e46, 0xffd084}, .lift = 0.08f},
    far_wing{.ramp = {0x200c28, 0x3c1230, 0x642038, 0x943a3a, 0xbc6440, 0xdc9a5e}},
    belly{.ramp = ramps::linen, .lift = 0.14f};

// With a rider, a mount hovers and flies; other places use idle and walk.
std::vector<Clip> flying_clips() {
    return {clip("hover", 8, 10, true), clip("fly", 8, 12, true), clip("idle", 8, 10, true),
            clip("walk", 8, 12, true)};
}

ClayModel ember_drake(const Moment& moment) {
    static const DragonLook look = [] {
        DragonLook drake{&drake_copper, &belly, &drake_wing,     &far_wing,      &ivory,
                         &ember,        &flame, Color(0xffd166), Color(0xffffff)};
        drake.crest_kind = Crest::spikes;
        drake.size = 0.46f, drake.neck = 0.85f, drake.bulk = 0.95f, drake.wings = 0.95f, drake.saddled = true;
        return drake;
    }();
    const bool hovers = moment.is("hover") || moment.is("idle");
    const float phase = moment.at * tau;
    DragonMove move{.phase = phase,
                    .tail = std::sin(phase),
                    .thrust = hovers ? 0.15f : 0.55f,
                    .wings = -0.2f + 1.5f * std::cos(phase),
                    .flying = true};
    return dragon(move, look);
}

Body mount(std::string name, std::vector<Clip> clips, ClayModel (*shape)(const Moment&)) {
    Body body;
    body.set.name = std::move(name);
    body.set.clips = std::move(clips);
    body.set.authored_palette = true;
    body.pose = shape;
    body.ridden = true;
    return body;
}

}

std::vector<Body> mounts() {
    return {mount("ember_drake", flying_clips(), ember_drake),
            mount("gloam_eagle", flying_clips(), gloam_eagle),
            mount("gloam_strider", {clip("idle", 6, 6, true), clip("walk", 8, 12, true)}, gloam_strider)};
}

}
