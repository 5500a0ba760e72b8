#include "view/effects/damage_numbers.hpp"

#include "engine/text/lang.hpp"
#include "game/skills/class_tree.hpp"
#include "view/kit/depths.hpp"
#include "view/kit/theme.hpp"

#include <fmt/format.h>

namespace qf {

namespace {

constexpr Vec2 over_bar{0, 9};  // a health bar floats where the number begins
constexpr float life_s = 0.75f, rise_px = 18;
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
                 add({told.at, std::string(ProtoLang::t(told.key)), told.colour});
             }),
             stage.hear<SkillName>([this](const SkillName& told) {
                 const SkillDef* skill = find_skill(told.skill_id);
                 if (skill) add({told.at, ProtoLang::pick(skill->name), told.colour});
             })} {}

// Several in one place step aside from one another; a word that one blow calls out over a pack is read once.
void ProtoDamage::add(Label label) {
    constexpr float pack_px = 60;
    const auto says_it = [&](const Label& other) {
        return other.age < 0.2f && other.text == label.text && glm::distance(other.at, label.at) < pack_px;
    };
    if (!label.is_number && std::ranges::any_of(labels_, says_it)) return;
    for (const Label& other : labels_)
        if (other.age < 0.2f && glm::distance(other.at, label.at) < 8)
            label.aside = other.aside > 0 ? -9 : other.aside + 9;
    if (labels_.size() == most) labels_.pop_front();
    labels_.push_back(std::move(label));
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
        const float share = label.age / life_s, rise = rise_px * (1 - (1 - share) * (1 - share));
        const float alpha = std::min((1 - share) * 3.5f, 1.0f);
        const Vec2 at = glm::round(to_canvas(label.at) + Vec2(label.aside, -rise));
        if (label.is_number)
            draw_number(canvas, label, at, alpha);
        else
            canvas.text(label.text, at,
                        {.font = Font::heading,
                         .size = ProtoTheme::size_body,
                         .color = label.colour.with_alpha(alpha),
                         .outline = 1.5f,
                         .outline_color = ProtoTheme::shadow_edge.with_alpha(alpha),
                         .align = Align::center});
    }
}

// In whole pixels of the window: a blow that counts starts large, a critical one stays so. All others are
// small enough to leave a pack and its health in sight.
void ProtoDamage::draw_number(Canvas& canvas, const Label& label, Vec2 at, float alpha) {
    const float small = std::round(1.5f * canvas.window_scale()) / canvas.window_scale();
    const float size = label.crit ? (label.age < 0.09f ? 4.0f : 3.0f) : label.age < 0.05f ? 2.0f : small;
    const float advance = 3 * size;
    const Color colour = label.crit ? Color(0xffcf5a, alpha) : label.colour.with_alpha(alpha);
    Vec2 place = at - Vec2(advance * static_cast<float>(label.text.size()) / 2, 2 * size);
    for (char sign : label.text) {
        canvas.sprite(glyph(sign), place, {.tint = colour, .scale = Vec2(size)});
        place.x += sign == '.' ? advance / 2 : advance;
    }
}

}
