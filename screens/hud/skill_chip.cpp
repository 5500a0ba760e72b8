#include "screens/hud/skill_chip.hpp"

#include "engine/text/lang.hpp"
#include "engine/ui/label.hpp"
#include "game/settings/settings.hpp"
#include "screens/hud/hunter_marks.hpp"
#include "view/kit/icons.hpp"
#include "view/signs/spell_mark.hpp"

#include <fmt/format.h>

namespace qf {

using namespace theme;

namespace {

constexpr float large = 26, small = 22;
constexpr float name_width = 40;

// Slots are painted for each size.
struct SlotPictures {
    Picture face, trim, halo;  // the halo is a trim that is one pixel larger on each side
};
const SlotPictures& slot_pictures(bool compact) {
    auto of = [](int side) {
        return SlotPictures{picture(fmt::format("hud/face/{}", side)),
                            picture(fmt::format("hud/trim/{}", side)),
                            picture(fmt::format("hud/trim/{}", side + 2))};
    };
    static const std::array<SlotPictures, 2> pictures{of(static_cast<int>(large)),
                                                      of(static_cast<int>(small))};
    return pictures[compact ? 1 : 0];
}

}

TextStyle chip_name_style(std::string_view word) {
    constexpr float least = 6;
    TextStyle style{.size = size_body, .color = dim, .align = Align::center};
    while (style.size > least && text_width(word, style) > name_width) style.size -= 0.5f;
    return style;
}

bool fits_chip(std::string_view word) { return text_width(word, chip_name_style(word)) <= name_width; }

std::string_view chip_name(std::string_view name) {
    const std::string_view word = name.substr(0, name.find(' '));
    return fits_chip(word) ? word : word.substr(0, word.find('-'));
}

void draw_skill_mark(Canvas& canvas, Rect square, const SlotSheet& skill, std::string_view sigil,
                     Color tint) {
    const Picture icon = sigil.empty() ? sprites::icon(skill.skill_id, square.size.x) : Picture();
    if (icon)
        canvas.draw(icon, square, tint);
    else
        draw_spell_mark(canvas, square.center() + Vec2(0, 1), square.size.x * 0.36f,
                        sigil.empty() ? spell_sigil::resolve(skill.skill_id) : sigil,
                        tint_of(skill.kind) * tint);
}

SkillChip::SkillChip(const HudContext& context, CastSlot slot)
    : context_(context), slot_(slot), compact_(context.layout == HudLayout::compact) {
    const float side = compact_ ? small : large;
    exactly(side, side).stops_pointer(true).tooltip([this](Control& plate) {
        const SlotSheet& skill = context_.hunter.slot(slot_);
        plate.add<ui::Label>(skill ? lang::pick(skill.name) : lang::t("hud_slot_empty"))
            .variation("TooltipText");
    });
}

std::string_view SkillChip::shown_text() const {
    return compact_ ? "" : chip_name(lang::pick(context_.hunter.slot(slot_).name));
}

bool SkillChip::cuts_text() const { return !fits_chip(shown_text()); }

void SkillChip::draw(Canvas& canvas, Rect at) const {
    constexpr Color empty_face(0x697781), cooling_frame(0x61717b);
    const SlotPictures& slot = slot_pictures(compact_);
    const SlotSheet& skill = context_.hunter.slot(slot_);
    canvas.draw(slot.face, at, skill ? Color() : empty_face);
    if (!skill) return draw_key(canvas, at.pos, dim);

    draw_skill_mark(canvas, at.grown(-2), skill, context_.marks.chosen_sigil(skill.skill_id));
    const bool cooling = skill.left_s > 0 && settings().display.cooldown_progress;
    if (cooling) draw_cooldown(canvas, at, skill);
    if (const float denied = context_.input.skill_deny_flash(slot_); denied > 0)
        canvas.rect(at.grown(-2), Color(0xd6394c, 0.5f * denied));

    const bool aimed = context_.marks.aims(slot_);
    const float ready = context_.marks.skill_ready_flash(slot_);
    const Color frame = aimed ? lumen : cooling ? cooling_frame : lightened(brass_light, ready);
    canvas.draw(slot.trim, at, frame);
    if (aimed || ready > 0) canvas.draw(slot.halo, at.grown(1), frame.with_alpha(0.8f * (aimed ? 1 : ready)));
    draw_key(canvas, at.pos, pale);
    if (!compact_) draw_name(canvas, at);
}

// A dark shutter over the icon shrinks upwards, while a line at the bottom fills.
void SkillChip::draw_cooldown(Canvas& canvas, Rect at, const SlotSheet& skill) const {
    constexpr Color shutter(0x060c16, 0.85f);
    const float side = at.size.x, left = skill.cooling();
    const int seconds = static_cast<int>(std::ceil(skill.left_s));
    const Vec2 plate(compact_ || seconds < 10 ? 12 : 20, compact_ ? 8 : 12);
    canvas.rect({at.pos + 2.0f, {side - 4, std::min(std::ceil(left * side), side - 4)}}, shutter);
    canvas.rect({at.pos + Vec2(4, side - 4), {std::round((1 - left) * (side - 8)), 1}}, tint_of(skill.kind));
    const Rect backing{at.center() - plate * 0.5f, plate};
    const TextStyle style{.font = compact_ ? Font::body : Font::heading,
                          .size = compact_ ? size_body : size_title,
                          .color = pale,
                          .outline = 1,
                          .outline_color = recess,
                          .align = Align::center};
    canvas.rect(backing, recess);
    canvas.text(fmt::format("{}", seconds), {at.center().x, combat_hud::baseline(style, backing)}, style);
}

void SkillChip::draw_key(Canvas& canvas, Vec2 corner, Color color) const {
    draw_key_mark(canvas, corner, context_.keys.slot_label(slot_), color);
}

void draw_key_mark(Canvas& canvas, Vec2 corner, std::string_view key, Color color) {
    const TextStyle style{.size = size_micro, .color = color};
    canvas.rect({corner + 2.0f, {std::ceil(text_width(key, style)) + 2, 8}}, recess);
    canvas.text(key, corner + Vec2(3, 8), style);
}

void SkillChip::draw_name(Canvas& canvas, Rect at) const {
    std::string word(shown_text());
    const TextStyle style = chip_name_style(word);
    if (text_width(word, style) > name_width) word = shortened(word, style, name_width);
    canvas.text(word, {at.center().x, at.end().y + 9}, style);
}

}
