#include "game/stage/telegraphs.hpp"

#include <algorithm>

namespace qf {

namespace {

constexpr int first_general = 1;
constexpr float shortest_s = 0.01f;

}

TelegraphHandle ProtoTelegraphs::raise(const Raised& raised) {
    const int slot = claim_general(raised.theme);
    if (slot < 0) return no_telegraph;
    const auto place = static_cast<std::size_t>(slot);
    const bool plain = raised.theme == EnemyMarks::Design::plain;
    pool_[place] = {.active = true,
                    .ground = raised.ground,
                    .theme = raised.theme,
                    .duration = std::max(raised.duration, shortest_s),
                    .synced = raised.driven,
                    .color = plain ? raised.color : EnemyMarks::tint(raised.theme)};
    return slot << 16 | ++generations_[place];
}

bool ProtoTelegraphs::sync(TelegraphHandle handle, const Footprint& ground, float remaining) {
    Desc* desc = find_to_change(handle);
    if (!desc) return false;
    desc->ground = ground;
    desc->t = glm::clamp(desc->duration - remaining, 0.0f, desc->duration);
    return true;
}

void ProtoTelegraphs::clear(TelegraphHandle handle) {
    if (Desc* desc = find_to_change(handle)) release(*desc);
}

const ProtoTelegraphs::Desc* ProtoTelegraphs::find(TelegraphHandle handle) const {
    const auto slot = static_cast<std::size_t>(handle >> 16);
    if (handle < 0 || slot >= pool_.size() || !pool_[slot].active) return nullptr;
    return generations_[slot] == (handle & 0xffff) ? &pool_[slot] : nullptr;
}

bool ProtoTelegraphs::has_crowded_warnings(int threshold, const Rect& seen) const {
    if (active_count_ < threshold) return false;
    return std::ranges::count_if(pool_, [&](const Desc& desc) {
               return desc.active && seen.contains(desc.ground.at);
           }) >= threshold;
}

void ProtoTelegraphs::step(float seconds) {
    if (active_count_ == 0) return;
    for (Desc& desc : pool_) {
        if (!desc.active) continue;
        if (!desc.synced) desc.t += seconds;
        if (desc.t >= desc.duration) release(desc);
    }
}

void ProtoTelegraphs::show(std::span<const Desc> warnings) {
    pool_ = {};
    active_count_ = static_cast<int>(std::min(warnings.size(), pool_.size()));
    std::copy_n(warnings.begin(), active_count_, pool_.begin());
}

// The first free place; else that of the warning nearest to its
// end, plain ones first. A plain one displaces no other.
int ProtoTelegraphs::claim_general(EnemyMarks::Design theme) {
    int best = -1;
    float best_score = -1;
    for (int slot = first_general; slot < general_cap; ++slot) {
        const Desc& desc = pool_[static_cast<std::size_t>(slot)];
        if (!desc.active) {
            ++active_count_;
            return slot;
        }
        bool plain = desc.theme == EnemyMarks::Design::plain;
        if (!plain && theme == EnemyMarks::Design::plain) continue;
        float score = desc.t / desc.duration + (plain ? 2.0f : 0.0f);
        if (score > best_score) best = slot, best_score = score;
    }
    return best;
}

void ProtoTelegraphs::release(Desc& desc) {
    desc.active = false;
    --active_count_;
}

}
