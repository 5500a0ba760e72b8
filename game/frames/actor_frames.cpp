#include "game/frames/actor_frames.hpp"

#include "game/frames/enemy_art.hpp"
#include "game/settings/settings.hpp"

#include <algorithm>

namespace qf {

namespace {

// Actors that are also drawn small, pixel by pixel.
struct Small { std::string_view painted, drawn; };
constexpr std::array<Small, 4> small_actors{{{"gloamfen_stalker", "drawn_stalker"},
                                             {"gloamfen_wisp", "drawn_wisp"},
                                             {"emberwing_matriarch", "drawn_matriarch"},
                                             {"ember_drake", "drawn_drake"}}};

std::string_view small_version(std::string_view actor) {
    auto small = std::ranges::find(small_actors, actor, &Small::painted);
    return small == small_actors.end() ? "" : small->drawn;
}

const FrameSet* painted_or_small(std::string_view actor) {
    const FrameSet* painted = ProtoBundleArt::frames_for(actor);
    return painted ? painted : frame_set(small_version(actor));
}

}

bool ActorArtPreview::enabled() { return settings().display.preview_actor_art; }

const FrameSet* ProtoBundleArt::frames_for(std::string_view actor) {
    bool small = !ActorArtPreview::enabled() && !small_version(actor).empty();
    return small ? nullptr : frame_set(actor);
}

namespace ProtoSprites {

const FrameSet* stalker_frames() { return painted_or_small("gloamfen_stalker"); }
const FrameSet* wisp_frames() { return painted_or_small("gloamfen_wisp"); }
const FrameSet* matriarch_frames() { return painted_or_small("emberwing_matriarch"); }
const FrameSet* drake_frames() { return painted_or_small("ember_drake"); }

const FrameSet* hero_frames(std::string_view class_id) {
    if (ActorArtPreview::enabled()) {
        std::string name = "hunter_" + std::string(class_id.substr(class_id.rfind('.') + 1));
        if (const FrameSet* own = frame_set(name)) return own;
        if (const FrameSet* any = frame_set("hunter_reaver")) return any;
    }
    return frame_set("drawn_hunter");
}

const FrameSet* creature_frames(std::string_view archetype) {
    if (archetype == "dragon") return matriarch_frames();
    if (archetype == "wisp") return wisp_frames();
    const FrameSet* own = archetype == "hag"        ? ProtoBundleArt::frames_for("shade")
                          : archetype == "lunger"   ? ProtoBundleArt::frames_for("fen_boar")
                          : archetype == "brute"    ? ProtoBundleArt::frames_for("golem")
                          : archetype == "colossus" ? EnemyArt::boss_frames(EnemyArt::colossus)
                                                    : nullptr;
    if (own) return own;
    return archetype == "hag" ? wisp_frames() : stalker_frames();
}

}

const FrameSet* hunter_body_frames(const FrameSet* hunter, HunterBody body) {
    if (!hunter || hunter->armor_hunter_rig != HunterRig::lumen) return hunter;
    static constexpr std::array<std::string_view, 4> endings{"", "/no_cape", "/seated", "/seated_no_cape"};
    std::string_view name = hunter->name;
    std::string wanted(name.substr(0, name.find('/')));
    const FrameSet* other = frame_set(wanted.append(endings[static_cast<std::size_t>(body)]));
    return other ? other : hunter;
}

}
