#include "paint/bodies/beasts.hpp"

namespace qf::paint {

// Ticks of 1/60 s. The windup begins on the first picture of the idle clip and holds its last pose longest.
static std::vector<Clip> roster_clips() {
    return {clip("idle", {18, 18, 18, 18, 18, 18, 18, 18}, 60, true),
            clip("walk", {5, 5, 5, 5, 5, 5, 5, 5}, 60, true), clip("windup", {4, 4, 5, 5, 5, 5, 8}, 60),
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
    return {step.clip, step.frame, before / whole};
}

static Body creature(std::string name, ClayModel (*shape)(const Moment&),
                     std::optional<float> tint = std::nullopt) {
    Body body;
    body.set.name = std::move(name);
    body.set.clips = roster_clips();
    body.set.roster_height_scale = 1;
    body.set.species_tint_strength = tint;
    body.pose = [shape, clips = body.set.clips](const Moment& moment) {
        return shape(unfolded(moment, clips));
    };
    return body;
}

std::vector<Body> roster() {
    constexpr float slight = 0.3f;  // species of these keep most of their own colours
    std::vector<Body> all{creature("fen_boar", fen_boar, slight),
                          creature("serpent", serpent),
                          creature("golem", golem, slight),
                          creature("gloamfen_stalker", gloamfen_stalker, slight),
                          creature("gloamfen_wisp", gloamfen_wisp),
                          creature("shade", shade),
                          creature("marsh_drake", marsh_drake, slight),
                          creature("frostwisp", frostwisp),
                          creature("vitriolmoth", vitriolmoth)};
    for (Body& body : all)
        body.set.baked_spirit_motion =
            body.set.name == "gloamfen_wisp" || body.set.name == "shade" || body.set.name == "frostwisp";
    return all;
}

}
