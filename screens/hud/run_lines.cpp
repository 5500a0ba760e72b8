#include "screens/hud/run_lines.hpp"

#include "engine/text/lang.hpp"
#include "engine/ui/label.hpp"
#include "game/content/progression.hpp"
#include "game/items/roll_item.hpp"
#include "game/skills/class_tree.hpp"
#include "game/skills/mastery.hpp"
#include "game/stage/colours.hpp"

namespace qf {

using namespace theme;
using lang::t;

namespace {

int carried(const HunterState& hunter) { return static_cast<int>(hunter.items.inventory.size()); }

void draw_diamond(Canvas& canvas, Vec2 middle, float half, Color color) {
    for (float y = -half; y <= half; ++y) {
        const float width = 2 * (half - std::abs(y)) + 1;
        canvas.rect({middle + Vec2(-std::floor(width / 2), y), {width, 1}}, color);
    }
}

// Returns a skill in the hunter's slots that spends charge, or else the first one that the class can learn.
const SkillDef* spends_charge(const ClassTree& tree, const HunterSheet& hunter) {
    const SkillDef* first = nullptr;
    for (const SkillDef& node : tree.nodes()) {
        if (!node.charge_spend) continue;
        if (std::ranges::any_of(
                hunter.slots, [&](const SlotSheet& slot) { return base_skill_id(slot.skill_id) == node.id; }))
            return &node;
        if (!first || node.min_level < first->min_level) first = &node;
    }
    return first;
}

}

std::string charge_text(const ClassTree& tree, const HunterSheet& hunter, int level) {
    const std::string text = t("hud_charge", lang::pick(tree.charge()->name), hunter.charge_stacks);
    if (hunter.charge_stacks < tree.charge()->max) return text;
    const SkillDef* spender = spends_charge(tree, hunter);
    if (!spender) return text;
    const std::string_view name = lang::pick(spender->name);
    return text + (level < spender->min_level ? t("hud_charge_later", name, spender->min_level)
                                              : t("hud_charge_use", name));
}

constexpr float beside_diamond = 9;

Vec2 HudText::text_size() const {
    Vec2 size(0);
    for (const Line& line : lines()) {
        const float before = line.has_diamond ? beside_diamond : 0;
        size = {std::max(size.x, before + text_width(line.text, line.style)), size.y + pitch()};
    }
    return size;
}

void HudText::draw(Canvas& canvas, Rect at) const {
    Rect row{at.pos, {0, 11}};
    for (const Line& line : lines()) {
        const float before = line.has_diamond ? beside_diamond : 0;
        if (line.has_diamond) draw_diamond(canvas, row.pos + Vec2(3, 5), 2, line.style.color);
        canvas.text(line.text, {row.pos.x + before, combat_hud::baseline(line.style, row)}, line.style);
        row.pos.y += pitch();
    }
}

std::vector<HudText::Line> ChargeLine::lines() const {
    const ClassTree& tree = class_tree(context_.class_id());
    if (!tree.charge() || context_.hunter.charge_stacks <= 0) return {};
    return {{charge_text(tree, context_.hunter, context_.level()),
             combat_hud::text_style(magic, context_.touch(), size_micro)}};
}

RunSummary::RunSummary(const HudContext& context) : HudText(context) {
    exactly(context.touch() ? 230 : 200, 11).stops_pointer(!context.touch()).tooltip([this](Control& plate) {
        plate.add<ui::Label>(details()).variation("TooltipText");
    });
}

std::vector<HudText::Line> RunSummary::lines() const {
    const HunterState& hunter = context_.session.hunter();
    TextStyle style = combat_hud::text_style(pale, context_.touch());
    if (!context_.touch()) style.outline = 0;
    return {
        {t("hud_summary", hunter.level, hunter.gold, carried(hunter), items::inventory_cap), style, false}};
}

std::string RunSummary::details() const {
    const HunterState& hunter = context_.session.hunter();
    std::string text =
        t("hud_stats", hunter.level, hunter.gold, hunter.kills, hunter.stones, hunter.snares, carried(hunter),
          items::inventory_cap, static_cast<int>(hunter.companions.pets.size()),
          static_cast<int>(companions::max_pets));
    if (hunter.level < progression::mastery_start) return text;
    text += "\n" + t("cp_mastery_level", mastery::level(hunter.skills, hunter.level));
    if (const int prestige = mastery::prestige(hunter.skills); prestige > 0)
        text += " · " + t("cp_prestige_rank", prestige);
    return text;
}

// Companions don't recover near a fight.
bool CompanionLines::held_back() const {
    const HuntLink* hunt = context_.session.hunt();
    return !hunt || hunt->companion_combat_active();
}

std::vector<HudText::Line> CompanionLines::lines() const {
    constexpr Color well = colours::cyan;
    std::vector<Line> lines;
    for (const PetRecord& companion : context_.session.hunter().companions.pets) {
        const bool rests = companion.recovery_left.value_or(0) > 0;
        std::string text = companions::companion_name(companion);
        if (rests) text += t(held_back() ? "hud_companion_downed" : "hud_resting");
        lines.push_back({std::move(text), combat_hud::text_style(rests ? bad : well, context_.touch())});
    }
    return lines;
}

}
