#include "game/frames/actor_frames.hpp"

#include "game/content/endgame_drops.hpp"
#include "game/settings/settings.hpp"

#include <algorithm>

namespace qf {

namespace {

// Actors that also have a small, pixel-drawn version.
struct Small {
    std::string_view painted, drawn;
};
constexpr std::array<Small, 4> small_actors{{{"gloamfen_stalker", "drawn_stalker"},
                                             {"gloamfen_wisp", "drawn_wisp"},
                                             {"emberwing_matriarch", "drawn_matriarch"},
                                             {"ember_drake", "drawn_drake"}}};

std::string_view small_version(std::string_view actor) {
    auto small = std::ranges::find(small_actors, actor, &Small::painted);
    return small == small_actors.end() ? "" : small->drawn;
}

const FrameSet* painted_or_small(std::string_view actor) {
    const FrameSet* painted = bundle_art::frames_for(actor);
    return painted ? painted : frame_set(small_version(actor));
}

}

bool painted_actors::enabled() { return settings().display.painted_actors; }

const FrameSet* bundle_art::frames_for(std::string_view actor) {
    actor = endgame_drops::art_source(actor);
    if (actor.ends_with("_preview"))
        actor.remove_suffix(std::string_view("_preview").size());  // previews have no pictures of their own
    if (actor == "marsh_drake" && settings().display.painted_marsh_drake) actor = "marsh_drake_4";
    bool small = !painted_actors::enabled() && !small_version(actor).empty();
    return small ? nullptr : frame_set(actor);
}

std::string_view bundle_art::rig_of(std::string_view actor) {
    for (std::string_view animal : {"_2", "_3", "_4"})
        if (actor.ends_with(animal)) actor.remove_suffix(animal.size());
    return actor;
}

namespace sprites {

const FrameSet* stalker_frames() { return painted_or_small("gloamfen_stalker"); }
const FrameSet* wisp_frames() { return painted_or_small("gloamfen_wisp"); }
const FrameSet* drake_frames() { return painted_or_small("ember_drake"); }

const FrameSet* hero_frames(std::string_view class_id) {
    const FrameSet* own = frame_set("hunter_" + std::string(class_id.substr(class_id.rfind('.') + 1)));
    return own ? own : frame_set("hunter_reaver");
}

const FrameSet* creature_frames(std::string_view art) {
    const FrameSet* own = painted_or_small(art);
    return own ? own : stalker_frames();
}

}

static std::string state_of(const FrameSet& hunter, bool seated) {
    return hunter.name.substr(0, hunter.name.find('/')) + (seated ? "/seated" : "");
}

const FrameSet* hunter_body_frames(const FrameSet* hunter, bool seated, bool chest_covers_cape) {
    if (!hunter || hunter->armor_hunter_rig != HunterRig::lumen) return hunter;
    const FrameSet* other = frame_set(state_of(*hunter, seated) + (chest_covers_cape ? "/no_cape" : ""));
    return other ? other : hunter;
}

const FrameSet* armor_frames(const FrameSet* hunter, std::string_view piece) {
    if (!hunter || hunter->armor_hunter_rig != HunterRig::lumen || piece == "no_cape") return nullptr;
    return frame_set(state_of(*hunter, hunter->hunter_seated) + "/" + std::string(piece));
}

}
