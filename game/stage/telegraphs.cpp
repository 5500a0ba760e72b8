#include "game/stage/telegraphs.hpp"

#include <algorithm>

namespace qf {

namespace {

constexpr int first_general = 1;
constexpr float shortest_s = 0.01f;

}

TelegraphHandle ProtoTelegraphs::ring(const Ring& ring) {
    int slot = claim_general(ring.theme);
    if (slot < 0) return no_telegraph;
    auto place = static_cast<std::size_t>(slot);
    bool plain = ring.theme == EnemyMarks::Design::plain;
    pool_[place] = {.active = true,
                    .theme = ring.theme,
                    .pos = ring.pos,
                    .dir = ring.direction,
                    .radius = ring.radius,
                    .half_angle = ring.arc >= tau - 0.001f ? 0 : glm::clamp(ring.arc / 2, 0.001f, pi),
                    .duration = std::max(ring.duration, shortest_s),
                    .synced = ring.driven,
                    .color = plain ? ring.color : EnemyMarks::tint(ring.theme)};
    return slot << 16 | ++generations_[place];
}

bool ProtoTelegraphs::sync_ring(TelegraphHandle handle, Vec2 at, float remaining) {
    Desc* desc = find(handle);
    if (!desc) return false;
    desc->pos = at;
    desc->t = glm::clamp(desc->duration - remaining, 0.0f, desc->duration);
    return true;
}

void ProtoTelegraphs::clear(TelegraphHandle handle) {
    if (Desc* desc = find(handle)) release(*desc);
}

const ProtoTelegraphs::Desc* ProtoTelegraphs::ring_descriptor(TelegraphHandle handle) const {
    return const_cast<ProtoTelegraphs*>(this)->find(handle);
}

bool ProtoTelegraphs::has_crowded_warnings(int threshold, const Rect& seen) const {
    if (active_count_ < threshold) return false;
    return std::ranges::count_if(
               pool_, [&](const Desc& desc) { return desc.active && seen.contains(desc.pos); }) >= threshold;
}

void ProtoTelegraphs::step(float seconds) {
    if (active_count_ == 0) return;
    for (Desc& desc : pool_) {
        if (!desc.active) continue;
        if (!desc.synced) desc.t += seconds;
        if (desc.t >= desc.duration) release(desc);
    }
}

ProtoTelegraphs::Desc* ProtoTelegraphs::find(TelegraphHandle handle) {
    auto slot = static_cast<std::size_t>(handle >> 16);
    if (handle < 0 || slot >= pool_.size() || !pool_[slot].active) return nullptr;
    return generations_[slot] == (handle & 0xffff) ? &pool_[slot] : nullptr;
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
