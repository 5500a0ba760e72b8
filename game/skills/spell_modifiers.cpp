#include "game/skills/spell_modifiers.hpp"

#include "game/skills/class_tree.hpp"

#include <algorithm>
#include <cmath>

namespace qf::spell_modifiers {

SkillDef for_hunt(SkillDef def) {
    def.params.merge(def.hunt_reach);
    return def;
}

bool supports(const SkillDef& def, std::string_view key) {
    if (!def.is_active()) return false;
    if (key == "cooldown") return true;
    if (def.kind == SkillKind::buff) return false;
    if (key == "critical") return true;
    if (key != "area") return false;
    if (def.kind != SkillKind::projectile) return def.kind != SkillKind::none;
    const SkillParams& params = def.params;
    return params[Param::jump_range] || params[Param::radius] || params[Param::spread_deg] ||
           def.number(Param::count) > 1;
}

double cooldown_ratio(double base_mult, const SkillModifier& modifier) {
    if (base_mult <= 0) return 1;
    double speed = 1 / base_mult;
    double raised = std::min(speed + modifier.bonus, 1.0 + modifier.cap);
    return speed / std::max(speed, raised);
}

namespace {

// The radius is fully grown at level 60, or at 100 for skills that are learned from 60 on.
float grown_radius(const SkillDef& def, float full, int level) {
    int mature = def.min_level < 60 ? 60 : 100;
    float progress = static_cast<float>(level - def.min_level) / std::max(1, mature - def.min_level);
    return std::lerp(*def.params[Param::radius_at_unlock], full, std::clamp(progress, 0.0f, 1.0f));
}

float legend_progress(const SkillDef& def, int level, int mastery_level) {
    using namespace progression;
    if (!def.world_legend || level < mastery_start) return 0;
    float progress = static_cast<float>(mastery_level - mastery_start) / (mastery_cap - mastery_start);
    return std::clamp(progress, 0.0f, 1.0f);
}

void move_towards_legend(SkillDef& def, float progress) {
    for (std::size_t i = 0; i < words<Param>.size(); ++i) {
        Param key = static_cast<Param>(i);
        std::optional<float>& value = def.params[key];
        if (const auto& legend = (*def.world_legend)[key]; legend && value)
            value = std::lerp(*value, *legend, progress);
    }
    def.legendary_cast = progress >= 1;
    if (def.legendary_cast && !def.legendary_terrain_cast.empty())
        def.params.terrain_cast = def.legendary_terrain_cast;
}

// Enlarges the area of a skill, by its kind and pattern. Arcs never exceed a full circle.
void expand_area(SkillDef& def, float scale) {
    SkillParams& params = def.params;
    auto grow = [&](Param key) { params[key] = def.number(key) * scale; };
    auto grow_present = [&](Param key) {
        if (params[key]) *params[key] *= scale;
    };
    auto grow_arc = [&](Param key) { params[key] = std::min(360.0f, def.number(key) * scale); };

    switch (def.kind) {
        case SkillKind::melee_arc:
        case SkillKind::cone:
            if (params.pattern == SkillPattern::crosscut) {
                grow(Param::cut_arc_deg);
            } else if (params.pattern == SkillPattern::line_strike) {
                grow(Param::radius);
            } else {
                grow_arc(Param::arc_deg);
                grow_present(Param::radius);
            }
            break;
        case SkillKind::chain:
            if (params.pattern == SkillPattern::fire_relay) {
                grow(Param::reach);
                grow_arc(Param::arc_deg);
            } else {
                grow(Param::range);
            }
            break;
        case SkillKind::nova:
        case SkillKind::field:
        case SkillKind::ground_burst:
        case SkillKind::dash_strike: grow(Param::radius); break;
        case SkillKind::projectile:
            grow_present(Param::jump_range);
            grow_present(Param::radius);
            if (params[Param::spread_deg]) grow_arc(Param::spread_deg);
            break;
        case SkillKind::melee_sequence:
            grow_present(Param::radius);
            if (params[Param::arc_deg]) grow_arc(Param::arc_deg);
            break;
        case SkillKind::none:
        case SkillKind::buff:
        case SkillKind::projectile_fan: break;
    }
    grow_present(Param::echo_radius);
    if (def.spread) def.spread->radius *= scale;
    if (def.detonate) def.detonate->radius *= scale;
}

}

SkillDef resolve(SkillDef def, int level, int mastery_level, Choice choice, double base_cdr) {
    SkillParams& params = def.params;
    const bool grows = params[Param::radius_at_unlock].has_value();
    const float legend = legend_progress(def, level, mastery_level);
    const bool modified = choice.modifier && supports(def, choice.key);
    if (!grows && legend <= 0 && !modified) return def;

    const float full_radius = def.number(Param::radius);
    std::optional<float> largest;
    if (grows) {
        params[Param::radius] = grown_radius(def, full_radius, level);
        params[Param::radius_at_unlock].reset();
        largest = full_radius;
    }
    if (legend > 0) {
        move_towards_legend(def, legend);
        if (const auto& limit = def.world_legend->max_radius)
            largest = grows ? std::lerp(full_radius, *limit, legend) : *limit;
    }
    if (modified && choice.key == "area") expand_area(def, 1 + choice.modifier->bonus);
    if (modified && choice.key == "critical") params[Param::crit_bonus] = choice.modifier->bonus;
    if (modified && choice.key == "cooldown")
        params[Param::cd] =
            def.number(Param::cd) * static_cast<float>(cooldown_ratio(base_cdr, *choice.modifier));
    if (grows || legend > 0) {  // the side bursts move apart with the radius
        if (largest && params[Param::radius])
            params[Param::radius] = std::min(*params[Param::radius], *largest);
        if (params[Param::impact_spacing] && full_radius > 0)
            *params[Param::impact_spacing] *= def.number(Param::radius) / full_radius;
    }
    return def;
}

}
