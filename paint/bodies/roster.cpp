#include "paint/bodies/beasts.hpp"
#include "paint/bodies/skeleton.hpp"
#include "paint/toolbox/ramps.hpp"

namespace qf::paint {

// Ticks of 1/60 s. The windup begins with the first picture of the idle clip and holds its last pose longest.
static std::vector<Clip> roster_clips() {
    return {clip("idle", {18, 18, 18, 18, 18, 18, 18, 18}, 60, true),
            clip("walk", {4, 4, 4, 4, 4, 4, 4, 4}, 60, true),
            clip("windup", {4, 4, 5, 5, 5, 5, 8}, 60),
            clip("lunge", 8, 12),
            clip("attack", {4, 4, 5, 6, 7, 7, 7, 8}, 60),
            clip("fallen", 2, 6)};
}

// Companions play the whole strike as one clip, made of frames of the other two.
static Moment unfolded(const Moment& moment, std::span<const Clip> clips) {
    if (!moment.is("lunge")) return moment;
    struct Step {
        std::string_view clip;
        int frame;
    };
    constexpr std::array<Step, 8> steps{{{"windup", 2},
                                         {"windup", 4},
                                         {"windup", 6},
                                         {"attack", 0},
                                         {"attack", 1},
                                         {"attack", 2},
                                         {"attack", 4},
                                         {"attack", 6}}};
    const Step& step = steps[static_cast<std::size_t>(moment.frame)];
    auto clip = std::ranges::find(clips, step.clip, &Clip::name);
    float before = 0, whole = -clip->frames.back().duration;
    for (std::size_t i = 0; i < clip->frames.size(); ++i) {
        whole += clip->frames[i].duration;
        if (static_cast<int>(i) < step.frame) before += clip->frames[i].duration;
    }
    return {step.clip, step.frame, before / whole, moment.species};
}

using ModelOf = ClayModel (*)(const Moment&);

enum class Fall { over, back, down };  // on its side, on its back, or out of the air

// The dead: half turned while the blow carries them, then lying on the ground. Nothing on them glows any
// more.
static ClayModel fallen(ClayModel model, Fall fall, int frame) {
    const Stance s(0.5f);
    const float half = frame == 0 ? 0.45f : 1;
    static const Clay cold{.ramp = ramps::ash, .lift = 0.06f};
    std::erase_if(model.stamps, [&](const Stamp& stamp) { return stamp.glows || fall == Fall::down; });
    for (ClaySolid& solid : model.solids)
        if (solid.clay->glow > 0) solid.clay = &cold;
    if (fall == Fall::over) model.turn({0, 0, 0}, s.forward, -1.65f * half);
    if (fall == Fall::back) model.turn({0, 0, 0}, s.aside, 1.45f * half);
    if (fall == Fall::down) model.turn({0, 0, 0}, near, 0.9f * half);
    float low = 100, left = 100, right_end = -100;
    for (const ClaySolid& solid : model.solids) {
        low = std::min(low, solid.a.z);
        left = std::min(left, solid.a.x), right_end = std::max(right_end, solid.a.x);
    }
    model.move({-(left + right_end) / 2, 0, 2.0f - low + (frame == 0 ? 3.0f : 0)});
    model.settle();
    return model;
}

struct Rig {
    std::string_view name;
    ModelOf shape;
    Fall fall;
    std::optional<float> tint = std::nullopt;
    std::size_t species = 3;
};

static Body creature(const Rig& rig, std::size_t species) {
    Body body;
    body.set.name = rig.name;
    if (species > 0) body.set.name += "_" + std::to_string(species + 1);
    body.set.clips = roster_clips();
    body.set.roster_height_scale = 1;
    body.set.species_tint_strength = rig.tint;
    body.pose = [rig, species, clips = body.set.clips](Moment moment) {
        moment.species = species;
        ClayModel model = rig.shape(unfolded(moment, clips));
        return moment.is("fallen") ? fallen(std::move(model), rig.fall, moment.frame) : model;
    };
    return body;
}

std::vector<Body> roster() {
    constexpr float slight = 0.3f;  // species of these keep most of their own colours
    const std::array<Rig, 12> rigs{{{"frostwisp", frostwisp, Fall::down},
                                    {"vitriolmoth", vitriolmoth, Fall::down},
                                    {"fen_boar", fen_boar, Fall::over, slight},
                                    {"serpent", serpent, Fall::over},
                                    {"golem", golem, Fall::back, slight},
                                    {"gloamfen_stalker", gloamfen_stalker, Fall::over, slight},
                                    {"gloamfen_wisp", gloamfen_wisp, Fall::down},
                                    {"shade", lost_shade, Fall::back},
                                    {"marsh_drake", marsh_drake, Fall::over, slight, 4},
                                    {"wreck_crab", wreck_crab, Fall::over, slight},
                                    {"storm_heron", storm_heron, Fall::back, slight},
                                    {"star_jelly", star_jelly, Fall::down, slight}}};
    std::vector<Body> all;
    for (const Rig& rig : rigs)
        for (std::size_t species = 0; species < rig.species; ++species) all.push_back(creature(rig, species));
    for (Body& body : all)
        for (std::string_view spirit : {"gloamfen_wisp", "shade", "frostwisp", "star_jelly"})
            if (body.set.name.starts_with(spirit)) body.set.baked_spirit_motion = true;
    return all;
}

}
