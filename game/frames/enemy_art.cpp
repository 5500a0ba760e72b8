#include "game/frames/enemy_art.hpp"

#include "game/frames/actor_frames.hpp"

#include <algorithm>
#include <map>
#include <memory>
#include <mutex>

namespace qf::EnemyArt {

namespace {

struct Boss {
    std::string_view key, art;
    float scale = 1;
    bool warp = false, storm = false;
    bool always_painted = false;  // whatever the player chose
    Court court = Court::none;
};

constexpr std::array<Boss, 17> bosses{{
    {"boss", "emberwing_matriarch", 1.85f, true},
    {"hag", "fenwitch_hag"},
    {"temple_ferrier", "vesper_ferrier"},
    {"pyre_sovereign", "pyre_crown", 1.85f, true, false, true, Court::sun},
    {colossus, "terravore_colossus", 1, false, false, true},
    {"nequia", "nequia", 1, false, false, true, Court::moon},
    {"saltglass_leviathan", "saltglass_leviathan", 1.18f, true, false, true},
    {"thundercrest_wyrm", "thundercrest_wyrm", 1.18f, true, true, true},
    {"ashen_thundercrest_wyrm", "ashen_thundercrest_wyrm", 1.18f, true, true, true},
    {"shadow_wyrm", "shadow_wyrm", 1.85f, true, false, true},
    {"dungeon_orun", "orun", 1, false, false, true},
    {"frozen_colossus", "frozen_colossus", 1, false, false, true},
    {"molten_colossus", "molten_colossus", 1, false, false, true},
    {"ruined_colossus", "ruined_colossus", 1, false, false, true},
    {"ember_hag", "ember_hag", 1, false, false, true},
    {"frost_hag", "frost_hag", 1, false, false, true},
    {"dusk_hag", "dusk_hag", 1, false, false, true},
}};

const Boss* find(std::string_view key) {
    auto boss = std::ranges::find(bosses, key, &Boss::key);
    return boss == bosses.end() ? nullptr : &*boss;
}

using Pairs = std::array<std::array<std::string_view, 2>, 6>;
constexpr Pairs captured{{{"core.creature.emberwing_matriarch", "boss"},
                          {"core.creature.fenwitch_hag", "hag"},
                          {"core.creature.vesper_ferrier", "temple_ferrier"},
                          {"core.creature.pyre_sovereign", "pyre_sovereign"},
                          {"core.creature.terravore_colossus", colossus},
                          {"core.creature.ashen_thundercrest_wyrm", "ashen_thundercrest_wyrm"}}};

// The release goes on from the blow; what follows it is worth more time than the blow itself.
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
    if (!boss || (!boss->always_painted && !ActorArtPreview::enabled())) return nullptr;
    return frame_set(boss->art);
}

float dragon_scale(std::string_view art_key) { return find(art_key) ? find(art_key)->scale : 1; }
bool dragon_warp(std::string_view art_key) { return find(art_key) && find(art_key)->warp; }
bool is_storm_dragon(std::string_view art_key) { return find(art_key) && find(art_key)->storm; }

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
    for (const auto& [known, key] : captured)
        if (known == species) return key;
    return "";
}

DragonPose dragon_pose(float clock, float stride, float tell, float release) {
    float wing = std::sin(0.75f * clock) * qf::lerp(0.019f, 0.033f, stride);
    float tail = std::sin(0.5f * clock - 0.9f) * 0.026f, head = std::sin(0.5f * clock + 0.65f) * 0.012f;
    return {wing + 0.05f * tell - 0.028f * release, tail + 0.018f * tell,
            head - 0.035f * tell + 0.027f * release, release};
}

}
