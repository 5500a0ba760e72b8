#include "view/effects/damage_numbers.hpp"

#include "engine/text/lang.hpp"
#include "game/content/companion_skill.hpp"
#include "game/skills/class_tree.hpp"
#include "view/kit/depths.hpp"

#include <fmt/format.h>

namespace qf {

namespace {

constexpr Vec2 over_bar{0, 9};  // a health bar floats where the number begins
constexpr float life_s = 0.75f, rise_px = 18, digit_advance = 3;
constexpr std::string_view glyphs = "0123456789k.+";

std::string shortened_number(float amount) {
    const float whole = std::max(std::round(amount), 1.0f);
    return whole < 10000 ? fmt::format("{:.0f}", whole) : fmt::format("{:.1f}k", whole / 1000);
}

const SkillDef* find_skill(std::string_view id) {
    for (std::string_view class_id : class_ids)
        if (const SkillDef* skill = class_tree(class_id).find(id)) return skill;
    return nullptr;
}

const Picture& glyph(char sign) {
    static const auto pictures = [] {
        std::array<Picture, glyphs.size()> all;
        for (std::size_t i = 0; i < all.size(); ++i) all[i] = picture(fmt::format("effects/number/{}", i));
        return all;
    }();
    return pictures[glyphs.find(sign)];
}

}

ProtoDamage::ProtoDamage(Stage& stage)
    : heard_{stage.hear<DamageNumber>([this](const DamageNumber& told) {
                 add({told.at - over_bar, shortened_number(told.amount), told.colour, true, told.crit});
             }),
             stage.hear<HealNumber>([this](const HealNumber& told) {
                 add({told.at, "+" + shortened_number(told.amount), Color(0x9fefbc), true});
             }),
             stage.hear<FloatingText>([this](const FloatingText& told) {
                 add({told.at, ProtoLang::t(told.key, told.with), told.colour});
             }),
             stage.hear<SkillName>([this](const SkillName& told) {
                 Label label{told.at, "", told.colour};
                 const SkillDef* skill = find_skill(told.skill_id);
                 label.text = skill ? ProtoLang::pick(skill->name) : pet_skill_name(told.skill_id);
                 if (!skill) label.text_size = ProtoTheme::size_micro;  // companions speak more quietly
                 add(std::move(label));
             })} {}

// A blow that counts starts large, a critical one stays so.
float ProtoDamage::Label::digit_size() const {
    if (crit) return age < 0.09f ? 4 : 3;
    return age < 0.05f ? 3 : 2;
}

float ProtoDamage::Label::width() const {
    if (!is_number) return text_width(text, {.font = Font::heading, .size = text_size});
    return digit_advance * (crit ? 3.0f : 2.0f) * static_cast<float>(text.size());
}

float ProtoDamage::Label::risen() const {
    const float left = 1 - age / life_s;
    return rise_px * (1 - left * left);
}

void ProtoDamage::add(Label label) {
    label.is_number ? stand_aside(label) : stand_above(label);
    if (labels_.size() == most) labels_.pop_front();
    labels_.push_back(std::move(label));
}

// Numbers that appear together in one place stand side by side, so that each can be read.
void ProtoDamage::stand_aside(Label& label) const {
    constexpr float together_s = 0.25f, same_place = 12, gap = 3;
    float left = 0, right = 0;  // what they cover, from where this one would stand
    bool alone = true;
    for (const Label& other : labels_) {
        if (other.age >= together_s || glm::distance(other.at, label.at) >= same_place) continue;
        const float middle = other.at.x - label.at.x + other.aside, half = other.width() / 2;
        left = alone ? middle - half : std::min(left, middle - half);
        right = alone ? middle + half : std::max(right, middle + half);
        alone = false;
    }
    const float room = label.width() / 2 + gap;
    if (!alone) label.aside = right <= -left ? right + room : left - room;
}

// Words are long: they begin over those that they would cover, and the older ones never catch up.
void ProtoDamage::stand_above(Label& label) const {
    constexpr float gap = 6;
    for (const Label& other : labels_) {
        const float line = std::max(label.text_size, other.text_size) + 3;
        const float apart = std::abs(other.at.x + other.aside - label.at.x);
        const float below = label.at.y - label.above - (other.at.y - other.above);
        const bool covers = below < line && below > -line - other.risen();
        if (other.is_number || !covers || apart >= (label.width() + other.width()) / 2 + gap) continue;
        label.above += below + other.risen() + line;
    }
}

void ProtoDamage::step(float seconds) {
    for (Label& label : labels_) label.age += seconds;
    while (!labels_.empty() && labels_.front().age >= life_s) labels_.pop_front();
}

void ProtoDamage::draw(Canvas& canvas, const Camera& camera) const {
    auto scope = canvas.push();
    canvas.depth(depth::screen::damage_numbers);
    const Transform to_canvas = camera.to_canvas();
    for (const Label& label : labels_) {
        const float share = label.age / life_s;
        const float alpha = std::min((1 - share) * 3.5f, 1.0f);
        const Vec2 at = glm::round(to_canvas(label.at) + Vec2(label.aside, -label.above - label.risen()));
        if (label.is_number)
            draw_number(canvas, label, at, alpha);
        else
            canvas.text(label.text, at,
                        {.font = Font::heading,
                         .size = label.text_size,
                         .color = label.colour.with_alpha(alpha),
                         .outline = 1.5f,
                         .outline_color = ProtoTheme::shadow_edge.with_alpha(alpha),
                         .align = Align::center});
    }
}

void ProtoDamage::draw_number(Canvas& canvas, const Label& label, Vec2 at, float alpha) {
    const float size = label.digit_size(), advance = digit_advance * size;
    const Color colour = label.crit ? Color(0xffcf5a, alpha) : label.colour.with_alpha(alpha);
    Vec2 place = at - Vec2(advance * static_cast<float>(label.text.size()) / 2, 2 * size);
    for (char sign : label.text) {
        canvas.sprite(glyph(sign), place, {.tint = colour, .scale = Vec2(size)});
        place.x += sign == '.' ? advance / 2 : advance;
    }
}

}
