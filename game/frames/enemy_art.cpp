#include "game/frames/enemy_art.hpp"

#include "game/frames/actor_frames.hpp"

#include <algorithm>
#include <map>
#include <memory>
#include <mutex>

namespace qf::enemy_art {

namespace {

using Marks = enemy_marks::Design;

// Everything about the look of great enemies. A new one needs a row here, under the `art.key` of its class or
// the `bundle` of its species.
struct Boss {
    std::string_view key, art;
    Marks marks = Marks::plain;  // of its warnings and its health bar
    float scale = 1;             // how much larger than its body it is drawn
    bool always_painted = true;  // even if the player has chosen small art
    Court court = Court::none;
    std::string_view species = "";  // captured companions of this species use this art
};

constexpr auto bosses = std::to_array<Boss>({
    // dragons
    {.key = "boss",
     .art = "emberwing_matriarch",
     .marks = Marks::matriarch,
     .scale = 1.85f,
     .always_painted = false,
     .species = "core.creature.emberwing_matriarch"},
    {.key = "pyre_sovereign",
     .art = "pyre_crown",
     .marks = Marks::pyre,
     .scale = 1.85f,
     .court = Court::sun,
     .species = "core.creature.pyre_sovereign"},
    {.key = "saltglass_leviathan", .art = "saltglass_leviathan", .marks = Marks::leviathan, .scale = 1.18f},
    {.key = "ebbmaw", .art = "ebbmaw", .marks = Marks::leviathan, .scale = 1.7f},
    {.key = "thundercrest_wyrm", .art = "thundercrest_wyrm", .marks = Marks::thundercrest, .scale = 1.18f},
    {.key = "ashen_thundercrest_wyrm",
     .art = "ashen_thundercrest_wyrm",
     .marks = Marks::ivory_thundercrest,
     .scale = 1.18f,
     .species = "core.creature.ashen_thundercrest_wyrm"},
    {.key = "shadow_wyrm", .art = "shadow_wyrm", .marks = Marks::shadow_wyrm, .scale = 1.85f},
    {.key = "loam_dragon", .art = "loam_dragon", .marks = Marks::matriarch, .scale = 1.85f},
    {.key = "verdigris_dragon", .art = "verdigris_dragon", .marks = Marks::matriarch, .scale = 1.85f},
    {.key = "ninth_shadow", .art = "ninth_shadow", .marks = Marks::shadow_wyrm},
    {.key = "red_corona", .art = "red_corona", .marks = Marks::pyre},
    // witches, and enemies that fight like them
    {.key = "hag",
     .art = "fenwitch_hag",
     .marks = Marks::fenwitch,
     .always_painted = false,
     .species = "core.creature.fenwitch_hag"},
    {.key = "ember_hag", .art = "ember_hag", .marks = Marks::fenwitch},
    {.key = "frost_hag", .art = "frost_hag", .marks = Marks::fenwitch},
    {.key = "dusk_hag", .art = "dusk_hag", .marks = Marks::fenwitch},
    {.key = "bramble_witch", .art = "bramble_witch", .marks = Marks::fenwitch},
    {.key = "lace_witch", .art = "lace_witch", .marks = Marks::fenwitch},
    {.key = "nequia", .art = "nequia", .court = Court::moon},
    {.key = "last_lamplighter", .art = "last_lamplighter"},
    {.key = "temple_ferrier",
     .art = "vesper_ferrier",
     .marks = Marks::ferrier,
     .always_painted = false,
     .species = "core.creature.vesper_ferrier"},
    // giants of stone, and one ram
    {.key = "terravore_colossus",
     .art = "terravore_colossus",
     .marks = Marks::terravore,
     .species = "core.creature.terravore_colossus"},
    {.key = "frozen_colossus", .art = "frozen_colossus", .marks = Marks::terravore},
    {.key = "molten_colossus", .art = "molten_colossus", .marks = Marks::terravore},
    {.key = "ruined_colossus", .art = "ruined_colossus", .marks = Marks::terravore},
    {.key = "cliffmother", .art = "cliffmother", .marks = Marks::terravore},
    {.key = "last_meridian", .art = "last_meridian", .marks = Marks::thundercrest},
    {.key = "castellan_rook", .art = "castellan_rook"},
    {.key = "dungeon_orun", .art = "orun", .marks = Marks::orun},
});

const Boss* find(std::string_view key) {
    auto boss = std::ranges::find(bosses, key, &Boss::key);
    return boss == bosses.end() ? nullptr : &*boss;
}

// The release begins with the blow; the frames after it last longer than the blow itself.
std::optional<FrameSet> phased(const FrameSet& source) {
    FrameSet set = source;
    const Clip *windup = source.find("windup"), *attack = source.find("attack");
    if (windup && attack) {
        std::erase_if(set.clips, [](const Clip& clip) { return clip.name == "lunge"; });
        std::ranges::find(set.clips, "windup", &Clip::name)->name = "lunge";
        return set;
    }
    const Clip *lunge = source.find("lunge"), *idle = source.find("idle"), *walk = source.find("walk");
    if (!lunge || lunge->frames.size() < 2 || !idle || idle->frames.empty()) return std::nullopt;
    std::uint32_t rest = idle->frames[0].picture, tell = lunge->frames[0].picture,
                  contact = lunge->frames[1].picture;
    std::uint32_t follow = lunge->frames.size() > 2 ? lunge->frames[2].picture : rest;
    bool only_walks = walk && !walk->frames.empty() && walk->frames[0].picture == tell;
    if (tell == rest || contact == follow || only_walks) return std::nullopt;
    std::erase_if(set.clips, [](const Clip& clip) { return clip.name == "attack"; });
    Clip& tells = *std::ranges::find(set.clips, "lunge", &Clip::name);
    tells.loop = false;
    tells.frames = {{rest, 0.55f}, {tell, 1.45f}};
    set.clips.push_back({"attack", 5, false, {{contact, 0.75f}, {follow, 1.0f}, {rest, 1.25f}}});
    return set;
}

}

const FrameSet* boss_frames(std::string_view art_key) {
    const Boss* boss = find(art_key);
    if (!boss || (!boss->always_painted && !painted_actors::enabled())) return nullptr;
    return frame_set(boss->art);
}

bool has_row(std::string_view art_key) { return find(art_key) != nullptr; }
Marks marks_of(std::string_view art_key) { return find(art_key) ? find(art_key)->marks : Marks::plain; }
float drawn_scale(std::string_view art_key) { return find(art_key) ? find(art_key)->scale : 1; }

Court court_of(const FrameSet& art) {
    const auto boss = std::ranges::find(bosses, art.name, &Boss::art);
    return boss == bosses.end() ? Court::none : boss->court;
}

const FrameSet* common_frames(const FrameSet* source) {
    if (!source) return nullptr;
    static std::mutex guard;
    static std::map<const FrameSet*, std::unique_ptr<const FrameSet>> known;
    std::lock_guard lock(guard);
    auto [entry, is_new] = known.try_emplace(source);
    if (is_new)
        if (auto set = phased(*source)) entry->second = std::make_unique<const FrameSet>(std::move(*set));
    return entry->second.get();
}

std::string_view captured_boss_key(std::string_view species) {
    const auto boss = std::ranges::find(bosses, species, &Boss::species);
    return species.empty() || boss == bosses.end() ? "" : boss->key;
}

}
