#include "screens/title/starter_build_picker.hpp"

#include "engine/base/clock.hpp"
#include "engine/ui/label.hpp"
#include "engine/ui/shapes.hpp"
#include "game/builds/hunter_build.hpp"
#include "game/frames/actor_frames.hpp"
#include "game/session/accounts.hpp"
#include "game/skills/learning.hpp"
#include "screens/panels/skill_card.hpp"
#include "screens/panels/skill_icon.hpp"
#include "screens/title/class_cards.hpp"
#include "view/bodies/body_pictures.hpp"
#include "view/kit/theme.hpp"

#include <fmt/format.h>
#include <fmt/ranges.h>

#include <algorithm>

namespace qf {

using namespace ui;
using lang::pick;
using lang::t;

StarterBuildPicker::StarterBuildPicker(std::string_view hunter_class, const KeyBindings& keys,
                                       bool for_fingers)
    : hunter_class_(hunter_class),
      keys_(keys),
      button_height_(for_fingers ? 30 : 22),
      tree_(class_tree(hunter_class)),
      options_(learning::starter_skill_options(tree_)) {
    named("StarterBuild").modal();
    recommend();
}

void StarterBuildPicker::attached() {
    if (!options_.empty()) inspected_ = options_.front();
    Page::attached();
    if (inspected_) find(inspected_->id)->focus();
}

// --- the rules for a first build ---

int StarterBuildPicker::cost_of(std::span<const std::string> skills) const {
    return learning::starter_build_cost(tree_, skills);
}

bool StarterBuildPicker::chosen(std::string_view skill) const {
    return std::ranges::find(selected_, skill) != selected_.end();
}

void StarterBuildPicker::recommend() {
    const auto& recommended = tree_.starter_loadout();
    selected_.assign(recommended.begin(), recommended.end());
    message_.clear();
    refresh();
}

void StarterBuildPicker::inspect(const SkillDef& skill) {
    if (std::exchange(inspected_, &skill) != &skill) refresh();
}

void StarterBuildPicker::toggle(const SkillDef& skill) {
    inspect(skill);
    refresh();
    std::vector<std::string> changed = selected_;
    bool removes = std::erase(changed, skill.id) > 0;
    if (!removes) changed.push_back(skill.id);
    if (cost_of(changed) < 0) {
        message_ = removes ? t("starter_remove_dependent") : refusal_of(skill);
        return;
    }
    selected_ = std::move(changed);
    message_.clear();
}

std::string StarterBuildPicker::refusal_of(const SkillDef& skill) const {
    std::vector<std::string_view> missing;
    for (const SkillDef* other : options_)
        if (std::ranges::count(skill.requires_, other->id) > 0 && !chosen(other->id))
            missing.push_back(pick(other->name));
    if (missing.empty()) return std::string(t("starter_budget_full"));
    return t("starter_needs", fmt::format("{}", fmt::join(missing, ", ")));
}

void StarterBuildPicker::show_save_error(std::string_view why) {
    message_ = why;
    refresh();
}

// --- the controls ---

void StarterBuildPicker::build() {
    constexpr float width = 396, beside = 46, aside = 22;  // leaves room for the longest sword
    add<ColorRect>(Color(0.02f, 0.03f, 0.05f, 0.84f));
    add<Drawing>([this](Canvas& canvas, Rect at) {
        draw_hunter(canvas, at.center());
    }).anchored(Anchor::point({0.5f, 0.5f}, {aside - width / 2 - beside, 0}));
    auto& rows =
        add<Panel>().anchored(Anchor::point({0.5f, 0.5f}, {aside, 0})).min_size(width).add<Column>(5);
    add_head(rows);
    if (const ClassCard* card = class_card(hunter_class_))
        rows.add<Label>(t("starter_instruction", pick(card->kit))).wrapped();
    add_options(rows);
    add_details(rows);
    std::string_view message = message_;
    if (message.empty() && selected_.size() < 2) message = t("starter_pick_two");
    rows.add<Label>(message).variation("Accent").wrapped().hidden(message.empty());
    add_actions(rows);
}

// The new hunter, enlarged, with a breathing animation.
void StarterBuildPicker::draw_hunter(Canvas& canvas, Vec2 place) const {
    constexpr float enlarged = 3, frames_each_second = 4;
    AnimState hunter(sprites::hero_frames(hunter_class_));
    hunter.hold(static_cast<int>(clock::seconds() * frames_each_second) % 4);
    BodyPlace feet;
    align_root(feet, hunter.set(), 0);
    auto scope = canvas.push();
    canvas.transform(Transform::move(place + Vec2(0, 50)) * Transform::scale(Vec2(enlarged)));
    draw_body(canvas, hunter, feet, {0, 0});
}

void StarterBuildPicker::add_head(Control& rows) const {
    constexpr int points = initial_skill_points;
    auto& head = rows.add<Row>(6);
    head.add<Label>(t("starter_title", accounts::class_name(hunter_class_))).variation("Accent").wide();
    head.add<Label>(t("starter_balance", points - cost_of(selected_), points)).variation("Accent");
}

void StarterBuildPicker::add_options(Control& rows) {
    auto& grid = rows.add<Grid>(2, 4, 3);
    for (const SkillDef* skill : options_)
        grid.add<Button>(caption_of(*skill))
            .named(skill->id)
            .wide()
            .min_size(0, button_height_)
            .toggles(chosen(skill->id))
            .on_highlight([this, skill](bool on) {
                if (on) inspect(*skill);
            })
            .on_press([this, skill] { toggle(*skill); });
}

std::string StarterBuildPicker::caption_of(const SkillDef& skill) const {
    auto place = std::ranges::find(selected_, skill.id);
    if (place == selected_.end()) return fmt::format("— {}", pick(skill.name));
    const auto slot = static_cast<int>(place - selected_.begin());
    return fmt::format("[{}] {}", keys_.slot_label(slot), pick(skill.name));
}

void StarterBuildPicker::add_details(Control& rows) const {
    constexpr float tallest_card = 104;  // so that nothing moves while the player compares skills
    auto& card = rows.add<Panel>().variation("InsetPanel").min_size(0, tallest_card).add<Column>(2);
    if (!inspected_) return;
    auto& head = card.add<Row>(5);
    head.add<SkillIcon>(*inspected_);
    head.add<Label>(t("starter_detail_cost", pick(inspected_->name), inspected_->cost))
        .variation("Accent")
        .align(Placing::fill, Placing::center);
    HunterBuild beginner;
    beginner.change() = {.class_id = hunter_class_, .level = 1};
    skill_card::add(card, beginner, compute_hunter_stats(beginner, Balance::hunt), *inspected_,
                    skill_card::Length::whole);
}

void StarterBuildPicker::add_actions(Control& rows) {
    auto& row = rows.add<Row>(4);
    auto add = [&](const char* name, const char* text, const char* look) -> Button& {
        return row.add<Button>(t(text), look).named(name).min_size(90, button_height_);
    };
    add("CancelBuild", "starter_back", "Button").on_press([this] { cancelled(); });
    add("RecommendedBuild", "starter_recommended", "Button").wide().on_press([this] { recommend(); });
    add("ConfirmBuild", "starter_confirm", "PrimaryButton").disabled(selected_.size() < 2).on_press([this] {
        confirmed(std::vector(selected_));
    });
}

}
