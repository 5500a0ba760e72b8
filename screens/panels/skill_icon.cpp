#include "screens/panels/skill_icon.hpp"

#include "game/hunter/buffs.hpp"
#include "game/stage/colours.hpp"
#include "view/kit/icons.hpp"
#include "view/kit/theme.hpp"

namespace qf {

Color status_colour(Status status) {
    switch (status) {
        case Status::chill: return colours::cyan;
        case Status::ignite: return Color(0xff9a3c);
        case Status::bleed: return Color(0xff6b6b);
        case Status::expose: return Color(0xcf9dff);
        case Status::stagger: break;
    }
    return Color(0xffd166);
}

Color skill_accent(const SkillDef& skill) {
    if (!skill.params.form.empty()) return form_accent(skill.params.form);
    if (skill.params.element != Element::none) return row_of(skill.params.element).colour;
    if (!skill.applies.empty()) return status_colour(skill.applies.front());
    return skill_kind(skill) == "keystone" ? theme::good : theme::pale;
}

std::string_view skill_kind(const SkillDef& skill) {
    if (skill.is_active()) return word_of(skill.kind);
    const bool takes = std::ranges::any_of(skill.stat_mods, [](const StatMod& mod) { return mod.value < 0; });
    return takes ? "keystone" : "passive";
}

Picture painted_icon(const SkillDef& skill) { return sprites::icon(skill.id, skill_icon_side); }

void draw_skill_icon(Canvas& canvas, Vec2 at, const SkillDef& skill, float alpha) {
    const Picture icon = painted_icon(skill);
    canvas.draw(icon, {at, icon.size}, Color(1, 1, 1, alpha));
}

void draw_lock(Canvas& canvas, Vec2 at) {
    constexpr Color stone(0.82f, 0.78f, 0.68f), keyhole(0.45f, 0.42f, 0.36f);
    canvas.rect({at + Vec2(2, 4), {5, 4}}, stone);
    canvas.rect({at + Vec2(4, 5), {1, 1}}, keyhole);
    canvas.rect({at + Vec2(3, 1), {3, 1}}, stone);
    for (float x : {2.0f, 6.0f}) canvas.rect({at + Vec2(x, 2), {1, 2}}, stone);
}

}
