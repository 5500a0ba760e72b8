#pragma once

#include "engine/ui/control.hpp"
#include "game/skills/skill_def.hpp"

namespace qf {

inline constexpr float skill_icon_side = 16;

Color status_colour(Status status);
Color skill_accent(const SkillDef& skill);           // by its form, its element, or the status that it causes
std::string_view skill_kind(const SkillDef& skill);  // "nova", "passive"; a "keystone" also has a drawback
Picture painted_icon(const SkillDef& skill);         // empty if it has none
void draw_skill_icon(Canvas& canvas, Vec2 at, const SkillDef& skill, float alpha = 1);
void draw_lock(Canvas& canvas, Vec2 at);  // within a square of 8 pixels

class SkillIcon : public ui::Fluent<SkillIcon> {
public:
    explicit SkillIcon(const SkillDef& skill) : skill_(skill) { exactly(skill_icon_side, skill_icon_side); }

private:
    void draw(Canvas& canvas, Rect at) const override { draw_skill_icon(canvas, at.pos, skill_); }
    SkillDef skill_;
};

}
