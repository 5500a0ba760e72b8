/*
 * Turns what the stage tells into labels that rise and fade: numbers made of small pictures, and
 * words as text. Words pass through say, which drops repeats, and gold through add_up, which sums
 * it; all end in add, which finds a free place and writes into a ring of slots. step ages the
 * slots and draw shows the living ones. Placement reads the camera and hunter from set_camera, so
 * that must come before labels are added.
 */
#include "view/signs/damage_numbers.hpp"

#include "engine/base/utf8.hpp"
#include "engine/text/lang.hpp"
#include "game/content/companion_skill.hpp"
#include "game/content/number_signs.hpp"
#include "game/skills/class_tree.hpp"
#include "game/stage/colours.hpp"
#include "game/stage/happenings.hpp"
#include "view/kit/depths.hpp"
#include "view/kit/reading_time.hpp"

#include <fmt/format.h>

namespace qf {

namespace {

constexpr Vec2 over_bar{0, 9};  // a health bar floats where the number begins
constexpr float digit_advance = 3, rise_px = 16;

// Loads the pictures once, at the first call. Their names are positions in number_signs, so a
// number may hold no sign that is missing there.
const Picture& glyph(char sign) {
    static const auto pictures = [] {
        std::array<Picture, number_signs.size()> all;
        for (std::size_t i = 0; i < all.size(); ++i) all[i] = picture(fmt::format("effects/number/{}", i));
        return all;
    }();
    return pictures[number_signs.find(sign)];
}

}

std::string abbreviated(float amount) {
    // Rounds to whole numbers before it chooses the form: 999.6 becomes 1000 and so "1k". From
    // there it rounds to tenths of a thousand: 1249 gives 12 and "1.2k", 1250 gives 13 and "1.3k".
    const auto whole = std::llround(amount);
    if (whole < 1000) return fmt::format("{}", whole);
    const auto tenths = (whole + 50) / 100;
    return tenths % 10 == 0 ? fmt::format("{}k", tenths / 10)
                            : fmt::format("{}.{}k", tenths / 10, tenths % 10);
}

DamageNumbers::DamageNumbers(Stage& stage, BodyId watched)
    : connections_{stage.hear<DamageNumber>([this](const DamageNumber& told) {
                       add({told.at - over_bar, abbreviated(told.amount), told.colour, true, told.crit});
                   }),
                   stage.hear<HealNumber>([this](const HealNumber& told) {
                       say({told.at, lang::t("msg_healed", {std::lround(told.amount)}), Color(0x9fefbc)});
                   }),
                   stage.hear<FloatingText>([this, watched](const FloatingText& told) {
                       if (concerns(told.who, watched))
                           say({told.at, lang::t(told.key, told.with), told.colour});
                   }),
                   stage.hear<GoldArrived>([this](const GoldArrived& told) { add_up(told); }),
                   stage.hear<SkillName>([this](const SkillName& told) {
                       Label label{told.at, "", told.colour};
                       // An id that is not found here is taken for a companion's skill.
                       if (const SkillDef* skill = find_skill(told.skill_id)) {
                           const std::string& name = lang::pick(skill->name);
                           label.text = skill->params.form.empty() ? utf8::upper(name) : name;
                       } else {
                           label.text = pet_skill_name(told.skill_id);
                           label.text_size = theme::size_micro;  // smaller, because it is only a companion
                       }
                       say(std::move(label));
                   })} {}

// Skips words that a label close by has just shown.
void DamageNumbers::say(Label label) {
    constexpr float just_now_s = 0.5f, close_by = 120;
    // Compact mode drops words here. Gold goes straight to add and is still shown.
    if (compact) return;
    const bool said = std::ranges::any_of(labels_, [&](const Label& other) {
        return other.text == label.text && other.age < std::min(just_now_s, other.life) &&
               glm::distance(other.at, label.at) < close_by;
    });
    if (!said) add(std::move(label));
}

void DamageNumbers::add_up(const GoldArrived& told) {
    constexpr float counted = 0.3f;  // share of its life at which a sum waits for more
    auto text_of = [](int gold) { return lang::t("msg_gold", {gold}); };
    // Looks for a sum that is still showing. If add drops the first label because it is out of
    // sight, the next arrival starts a new sum.
    const auto sum = std::ranges::find_if(
        labels_, [this](const Label& label) { return label.gold > 0 && is_alive(label); });
    if (sum == labels_.end()) {
        Label first{told.at, text_of(told.amount), colours::gold};
        first.gold = told.amount;
        return add(std::move(first));
    }
    sum->gold += told.amount;
    sum->text = text_of(sum->gold);
    sum->at = told.at;
    // Takes an older sum back to 0.3 of its life, so that the new total can be read; a younger one
    // keeps its age. With a life of 1 second, age 0.8 becomes 0.3.
    sum->age = std::min(sum->age, counted * sum->life);
}

// Labels that follow one another quickly are stacked, so that each can be read.
void DamageNumbers::add(Label label) {
    constexpr float together_s = 0.18f;
    constexpr std::size_t highest = 6;
    constexpr float beside_the_picture = 60;
    // Leaves before the stack and the ring change, so labels out of sight take no slot and push no
    // others up.
    if (!camera_.seen().grown(beside_the_picture).contains(label.at)) return;
    if (since_last_s_ > together_s) stacked_ = 0;
    // Labels less than 0.18 seconds apart begin 0, 9, 18 and up to 45 pixels higher; the seventh
    // begins at 0 again.
    label.stagger = static_cast<float>(stacked_) * (compact ? 4.0f : 9.0f);
    label.scatter = rng_.range(-5.0f, 5.0f);
    label.life = label.rises_s = compact ? 0.55f : label.crit ? 1.05f : 0.85f;
    // Long words live longer, but rises_s stays as it was: they stop at the top and wait there to
    // be read.
    if (!label.is_number) label.life = std::max(label.life, reading_time(label.text));
    stacked_ = (stacked_ + 1) % highest;
    since_last_s_ = 0;
    if (label.is_number) {
        const bool theirs = befalls_hunter(label);
        // Set before anything is measured, because minor changes the digit size and with it the
        // width that the placement uses.
        label.minor = !theirs && !label.crit && is_crowded();
        if (!theirs) label.aside = beside_hunter(label);
        // Comes after beside_hunter, since free_place starts from the aside found so far.
        label.aside += free_place(label);
    } else
        label.stagger += free_height(label);

    // Quality sets how many slots are in use. When it falls, the remainder brings next_ back into
    // range: 20 with 16 slots goes on at 4. The label in that slot is replaced even if it is still
    // alive.
    const std::size_t most = quality.between(16, capacity), place = next_ % most;
    next_ = (place + 1) % most;
    labels_[place] = std::move(label);
}

void DamageNumbers::step(float seconds) {
    since_last_s_ += seconds;
    for (Label& label : labels_) label.age += seconds;
    const auto live = std::ranges::count_if(labels_, [](const Label& one) { return one.age < one.life; });
    // Remembers the most labels that were alive at once.
    peak_ = std::max(peak_, static_cast<std::size_t>(live));
}

// A critical hit starts large. Whole numbers keep the pixels sharp.
float DamageNumbers::digit_size(const Label& label) const {
    // Compact and minor numbers stay at 1, critical or not. Otherwise a critical hit has 4 for the
    // first fifth of its life and then 3, and a plain one 2.
    if (compact || label.minor) return 1;
    return !label.crit ? 2 : label.share() < 0.2f ? 4 : 3;
}

// --- placement ---

void DamageNumbers::set_camera(const Camera& camera, std::optional<Vec2> hunter) {
    camera_ = camera;
    hunter_ = hunter;
}

float DamageNumbers::width_of(const Label& label) const {
    if (!label.is_number) return text_width(label.text, {.font = Font::heading, .size = label.text_size});
    return digit_advance * digit_size(label) * static_cast<float>(label.text.size());
}

// Gives the point on the canvas where a label starts, before it rises. A label that would lie on
// the hunter is lifted above the head. The stagger comes off last, so stacked labels keep their
// distances after that lift. Since draw asks again each frame, labels follow the camera and make
// way for a moving hunter.
Vec2 DamageNumbers::begins_at(const Label& label) const {
    constexpr Vec2 half_body{11, 17};  // of a hunter, from the middle
    const float above = 4 + over_head;
    const Transform to_canvas = camera_.to_canvas();
    Vec2 at = to_canvas(label.at) + Vec2(label.aside, 0);
    if (hunter_) {
        const Vec2 middle = to_canvas(*hunter_ - Vec2(0, half_body.y)), half = half_body * camera_.zoom;
        const Vec2 away = glm::abs(at - middle);
        if (away.x < half.x && away.y < half.y + above) at.y = middle.y - half.y - above;
    }
    return at - Vec2(0, label.stagger);
}

bool DamageNumbers::is_crowded() const {
    constexpr int many = 8;
    // The new label is not in the ring yet and does not count itself.
    return std::ranges::count_if(labels_,
                                 [this](const Label& one) { return one.is_number && is_alive(one); }) >= many;
}

bool DamageNumbers::befalls_hunter(const Label& label) const {
    // The label has already been raised by over_bar, so 29 above the hunter's place means a hit
    // told at 20 above it.
    constexpr Vec2 struck{0, -29};
    constexpr float since_then = 5;  // pixels that a hunter may have moved
    return hunter_ && glm::distance(label.at, *hunter_ + struck) < since_then;
}

// How far aside the label must begin to leave the hunter free, on the nearer side.
float DamageNumbers::beside_hunter(const Label& label) const {
    constexpr Vec2 half_body{11, 17};
    constexpr float gap = 3;
    if (!hunter_) return 0;
    const Vec2 away = (label.at - *hunter_ + Vec2(0, half_body.y)) * camera_.zoom;
    // At zoom 1 a number 12 wide needs 11 + 6 + 3 = 20 pixels. If it begins 5 to the right of the
    // middle, it moves 15 further right; 5 to the left, 15 further left.
    const float room = half_body.x * camera_.zoom + width_of(label) / 2 + gap;
    if (std::abs(away.x) >= room || std::abs(away.y) >= 2 * half_body.y * camera_.zoom) return 0;
    return std::copysign(room, away.x) - away.x;
}

// How far aside it must begin to be beside other young labels, on the nearer side.
float DamageNumbers::free_place(const Label& label) const {
    constexpr float young_s = 0.3f, height = 9, gap = 2;
    const Vec2 at = begins_at(label);
    // Tries both sides in one pass, and each label in the way pushes its side further out. With
    // two numbers 12 wide the room is 14: another one 4 to the right makes right 18 and left -10,
    // so the new number goes 10 to the left. A tie goes right.
    float left = 0, right = 0;
    for (const Label& other : labels_) {
        if (other.age >= std::min(young_s, other.life)) continue;
        const Vec2 away = begins_at(other) - at;
        const float room = (width_of(label) + width_of(other)) / 2 + gap;
        if (std::abs(away.y) >= height || std::abs(away.x) >= 3 * room) continue;
        if (std::abs(away.x - right) < room) right = away.x + room;
        if (std::abs(away.x - left) < room) left = away.x - room;
    }
    return right <= -left ? right : left;
}

// Words are long: they begin above those that they would cover, and the older ones never catch up.
float DamageNumbers::free_height(const Label& label) const {
    constexpr float line = 13, gap = 6;
    const Vec2 at = begins_at(label);
    float higher = 0;
    for (std::size_t i = 0; i < capacity; ++i) {  // the oldest first
        const Label& other = labels_[(next_ + i) % capacity];
        if (other.is_number || other.age >= other.life) continue;
        const Vec2 from = begins_at(other);
        const float below = at.y - higher - from.y, room = (width_of(label) + width_of(other)) / 2 + gap;
        // Passes over labels that are far enough to the side, that began at least a line above
        // this one, or that this one already clears by a line even after their rise.
        if (std::abs(from.x - at.x) >= room || below >= line || below <= -line - other.risen()) continue;
        // Puts the label one line above where the other is now. If both begin at the same point
        // and the other has risen 10, the result is 10 + 13 = 23.
        higher += below + other.risen() + line;
    }
    return higher;
}

float DamageNumbers::Label::risen() const {
    // Fast at first and slower towards the top: halfway through rises_s it has risen 12 of 16
    // pixels. The lower limit of 0 holds it at 16 when life lasts longer; without it the square
    // would bring the label down again.
    const float left = std::max(1 - age / rises_s, 0.0f);
    return rise_px * (1 - left * left);
}

void DamageNumbers::draw(Canvas& canvas) const {
    auto scope = canvas.push();
    canvas.depth(depth::screen::damage_numbers);
    for (const Label& label : labels_) {
        if (!is_alive(label)) continue;
        // Fades over the last 0.3 of its life: at a share of 0.85 the alpha is 0.5.
        const float share = label.share(),
                    alpha = std::min((1 - share) / 0.3f, 1.0f) * (label.minor ? 0.75f : 1.0f);
        // Drifts sideways by up to 5 pixels over its life. The floor keeps it on whole pixels.
        const Vec2 at = glm::floor(begins_at(label) + Vec2(label.scatter * share, -label.risen()));
        if (label.is_number)
            draw_number(canvas, label, at, alpha);
        else
            canvas.text(label.text, at,
                        {.font = Font::heading,
                         .size = label.text_size,
                         .color = label.colour.with_alpha(alpha),
                         .outline = 1.5f,
                         .outline_color = theme::shadow_edge.with_alpha(alpha),
                         .align = Align::center});
    }
}

void DamageNumbers::draw_number(Canvas& canvas, const Label& label, Vec2 at, float alpha) const {
    const float size = digit_size(label), advance = digit_advance * size;
    // Critical hits have one colour, whatever colour was told.
    const Color colour = label.crit ? Color(0xffcf5a, alpha) : label.colour.with_alpha(alpha);
    // Centres the number: four signs at size 2 advance 6 each, so the first starts 12 pixels to
    // the left.
    Vec2 place = at - Vec2(advance * static_cast<float>(label.text.size()) / 2, 2 * size);
    for (char sign : label.text) {
        canvas.sprite(glyph(sign), place, {.tint = colour, .scale = Vec2(size)});
        place.x += sign == '.' ? advance / 2 : advance;
    }
}

}
