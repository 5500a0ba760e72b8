#include "paint/bodies/beasts.hpp"

namespace qf::paint {

// Ticks of 1/60 s. The windup begins on the first picture of the idle clip and holds its last pose longest.
static std::vector<Clip> roster_clips() {
    return {clip("idle", {18, 18, 18, 18, 18, 18, 18, 18}, 60, true),
            clip("walk", {4, 4, 4, 4, 4, 4, 4, 4}, 60, true), clip("windup", {4, 4, 5, 5, 5, 5, 8}, 60),
            clip("lunge", 8, 12), clip("attack", {4, 4, 5, 6, 7, 7, 7, 8}, 60)};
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

using Shape = ClayModel (*)(const Moment&);

static Body creature(std::string name, Shape shape, std::optional<float> tint = std::nullopt,
                     std::size_t species = 0) {
    Body body;
    body.set.name = species == 0 ? std::move(name) : name + "_" + std::to_string(species + 1);
    body.set.clips = roster_clips();
    body.set.roster_height_scale = 1;
    body.set.species_tint_strength = tint;
    body.pose = [shape, species, clips = body.set.clips](Moment moment) {
        moment.species = species;
        return shape(unfolded(moment, clips));
    };
    return body;
}

std::vector<Body> roster() {
    constexpr float slight = 0.3f;  // species of these keep most of their own colours
    struct Rig {
        std::string_view name;
        Shape shape;
        std::optional<float> tint;
    };
    std::vector<Body> all;
    for (const Rig& rig :
         {Rig{"frostwisp", frostwisp}, Rig{"vitriolmoth", vitriolmoth}, Rig{"fen_boar", fen_boar, slight},
          Rig{"serpent", serpent}, Rig{"golem", golem, slight},
          Rig{"gloamfen_stalker", gloamfen_stalker, slight}, Rig{"gloamfen_wisp", gloamfen_wisp},
          Rig{"shade", shade}, Rig{"marsh_drake", marsh_drake, slight}, Rig{"wreck_crab", wreck_crab, slight},
          Rig{"storm_heron", storm_heron, slight}, Rig{"star_jelly", star_jelly, slight}})
        for (std::size_t species = 0; species < 3; ++species)
            all.push_back(creature(std::string(rig.name), rig.shape, rig.tint, species));
    for (Body& body : all)
        for (std::string_view spirit : {"gloamfen_wisp", "shade", "frostwisp", "star_jelly"})
            if (body.set.name.starts_with(spirit)) body.set.baked_spirit_motion = true;
    return all;
}

}
