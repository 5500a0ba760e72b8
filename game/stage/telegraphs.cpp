#include "game/stage/telegraphs.hpp"

#include "game/stage/stage.hpp"

#include <algorithm>

namespace qf {

namespace {

constexpr int aura_slot = 0, first_general = 1;
constexpr float shortest_s = 0.01f;

bool is_pounce(TelegraphKind kind) {
    return kind == TelegraphKind::pounce || kind == TelegraphKind::pounce_impact;
}

Color color_of(const Telegraphs::Raised& raised) {
    using enum enemy_marks::Design;
    if (raised.storm && raised.theme == ivory_thundercrest) return Telegraphs::storm_red;
    return raised.theme == plain ? raised.color : enemy_marks::tint(raised.theme);
}

}

TelegraphHandle Telegraphs::raise(const Raised& raised) {
    const bool lane = raised.ground.shape == Footprint::Shape::lane;
    const TelegraphKind kind = lane && raised.kind == TelegraphKind::ring ? TelegraphKind::line : raised.kind;
    const int slot = is_pounce(kind) ? free_slot(general_cap, capacity) : claim_general(raised.theme);
    return activate(slot, {.kind = kind,
                           .ground = raised.ground,
                           .theme = raised.theme,
                           .duration = std::max(raised.duration, shortest_s),
                           .synced = raised.driven,
                           .color = color_of(raised),
                           .beams = std::max(raised.beams, 1),
                           .storm = raised.storm});
}

TelegraphHandle Telegraphs::aura(const Body& owner, Color color, float radius, float seconds) {
    const int slot = pool_[aura_slot].active ? claim_general(enemy_marks::Design::plain) : aura_slot;
    return activate(slot, {.kind = TelegraphKind::aura,
                           .ground = Footprint::circle(owner.place, radius),
                           .duration = seconds,
                           .color = color,
                           .owner = owner.stage().ref(owner)});
}

bool Telegraphs::sync(TelegraphHandle handle, const Footprint& ground, float remaining) {
    Desc* desc = find_to_change(handle);
    if (!desc) return false;
    desc->ground = ground;
    desc->t = glm::clamp(desc->duration - remaining, 0.0f, desc->duration);
    return true;
}

void Telegraphs::impact_pounce(TelegraphHandle handle, float seconds) {
    Desc* desc = find_to_change(handle);
    if (!desc || !is_pounce(desc->kind)) return clear(handle);
    desc->kind = TelegraphKind::pounce_impact;
    desc->synced = false;
    desc->t = 0;
    desc->duration = seconds;
}

void Telegraphs::clear(TelegraphHandle handle) {
    if (Desc* desc = find_to_change(handle)) release(*desc);
}

const Telegraphs::Desc* Telegraphs::find(TelegraphHandle handle) const {
    const auto slot = static_cast<std::size_t>(handle >> 16);
    if (handle < 0 || slot >= pool_.size() || !pool_[slot].active) return nullptr;
    return generations_[slot] == (handle & 0xffff) ? &pool_[slot] : nullptr;
}

bool Telegraphs::has_crowded_warnings(int threshold, const Rect& seen) const {
    if (active_count_ < threshold) return false;
    return std::ranges::count_if(pool_, [&](const Desc& desc) {
               return desc.is_danger() && seen.contains(desc.ground.at);
           }) >= threshold;
}

bool Telegraphs::has_danger_warning() const { return std::ranges::any_of(pool_, &Desc::is_danger); }

void Telegraphs::step(const Stage& stage, float seconds) {
    if (active_count_ == 0) return;
    for (Desc& desc : pool_) {
        if (!desc.active) continue;
        if (!desc.synced) desc.t += seconds;
        if (desc.kind == TelegraphKind::aura) {
            const Body* owner = stage.find(desc.owner);
            if (owner) desc.ground.at = owner->place;
            if (!owner || (desc.duration > 0 && desc.t >= desc.duration)) release(desc);
        } else if (desc.t >= desc.duration && !(desc.kind == TelegraphKind::pounce && desc.synced)) {
            release(desc);  // a late leap still lands where the warning is
        }
    }
}

// --- the pool ---

int Telegraphs::free_slot(int first, int end) const {
    for (int slot = first; slot < end; ++slot)
        if (!pool_[static_cast<std::size_t>(slot)].active) return slot;
    return -1;
}

// Returns the first free slot, otherwise that of the warning nearest to its end, plain ones first. A plain
// warning replaces only plain ones, and nothing replaces an aura.
int Telegraphs::claim_general(enemy_marks::Design theme) const {
    if (const int slot = free_slot(first_general, general_cap); slot >= 0) return slot;
    int best = -1;
    float best_score = -1;
    for (int slot = first_general; slot < general_cap; ++slot) {
        const Desc& desc = pool_[static_cast<std::size_t>(slot)];
        const bool plain = desc.theme == enemy_marks::Design::plain;
        if (desc.kind == TelegraphKind::aura || (!plain && theme == enemy_marks::Design::plain)) continue;
        const float score = desc.t / desc.duration + (plain ? 2.0f : 0.0f);
        if (score > best_score) best = slot, best_score = score;
    }
    return best;
}

TelegraphHandle Telegraphs::activate(int slot, const Desc& desc) {
    if (slot < 0) return no_telegraph;
    const auto place = static_cast<std::size_t>(slot);
    if (!pool_[place].active) ++active_count_;
    pool_[place] = desc;
    pool_[place].active = true;
    return slot << 16 | ++generations_[place];
}

void Telegraphs::release(Desc& desc) {
    desc.active = false;
    --active_count_;
}

// --- guests ---

// Auras aren't sent: the happening `Aura` tells guests about them.
std::vector<TelegraphRow> Telegraphs::rows_for_guests(double now) const {
    std::vector<TelegraphRow> rows;
    for (std::size_t slot = 0; slot < pool_.size(); ++slot) {
        const Desc& desc = pool_[slot];
        if (!desc.is_danger() || desc.left() <= 0) continue;
        rows.push_back({.handle = static_cast<TelegraphHandle>(slot << 16 | generations_[slot]),
                        .kind = desc.kind,
                        .ground = desc.ground,
                        .lands = now + desc.left(),
                        .duration = desc.duration,
                        .theme = desc.theme,
                        .color = desc.color,
                        .beams = desc.beams,
                        .storm = desc.storm});
    }
    return rows;
}

void Telegraphs::show(std::span<const TelegraphRow> rows, double now) {
    for (Desc& desc : pool_)
        if (desc.active && desc.of_host != no_telegraph &&
            std::ranges::find(rows, desc.of_host, &TelegraphRow::handle) == rows.end())
            release(desc);
    for (const TelegraphRow& row : rows) {
        auto known = std::ranges::find_if(
            pool_, [&](const Desc& desc) { return desc.active && desc.of_host == row.handle; });
        if (known == pool_.end()) {
            const TelegraphHandle handle = raise({.ground = row.ground,
                                                  .duration = row.duration,
                                                  .theme = row.theme,
                                                  .color = row.color,
                                                  .kind = row.kind,
                                                  .beams = row.beams,
                                                  .storm = row.storm});
            if (handle == no_telegraph) continue;
            known = pool_.begin() + (handle >> 16);
            known->of_host = row.handle;
        }
        known->kind = row.kind;
        known->ground = row.ground;
        known->duration = row.duration;
        known->t = glm::clamp(row.duration - static_cast<float>(row.lands - now), 0.0f, row.duration);
    }
}

}
