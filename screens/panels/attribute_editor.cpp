/*
 * Shows each attribute with its value, a preview of the next gain, and buttons that spend or
 * refund points. Both directions end in deeds::adjust_attribute, with a negative amount for a
 * refund. The chosen amount lives outside the editor, which only holds a reference to it. After a
 * successful change or a new amount, changed_ lets the owner rebuild the rows, which brings
 * previews and disabled buttons up to date.
 */
#include "screens/panels/attribute_editor.hpp"

#include "engine/text/lang.hpp"
#include "engine/ui/label.hpp"
#include "engine/ui/popup.hpp"
#include "game/items/derived_stats.hpp"
#include "game/session/deeds/belongings.hpp"
#include "screens/panels/skill_card.hpp"
#include "view/kit/theme.hpp"

#include <fmt/format.h>
#include <fmt/ranges.h>

namespace qf {

using namespace ui;
using lang::t;

namespace {

// Stands for no number of points, so it must be replaced by the real amount before any arithmetic.
constexpr int all = 0;
// step_index_ points into this array, and the drop-down lists its options in the same order.
constexpr std::array steps{1, 5, 10, all};  // points per press

}

void AttributeEditor::build(Control& rows) {
    add_head(rows);
    auto& table = rows.add<Grid>(4, 4, 4);
    for (std::size_t i = 0; i < attribute_count; ++i) add_attribute(table, static_cast<Attribute>(i));
    rows.add<Label>(t("attr_both")).wrapped();
    rows.add<Label>(t("attr_hold")).wrapped().color(theme::dim);
}

void AttributeEditor::add_head(Control& rows) {
    bool any_refundable = false;
    for (std::size_t i = 0; i < attribute_count; ++i)
        any_refundable |= training::refundable(session_.hunter(), static_cast<Attribute>(i)) > 0;
    auto& head = rows.add<Row>(4);
    head.add<Label>(t("unspent_points", session_.hunter().training.attribute_points))
        .color(theme::gold)
        .wide();
    head.add<Button>(t("attr_reset_all"))
        .named("RefundAll")
        .min_size(0, 20)
        .disabled(!any_refundable)
        .on_press([this] { refund_all(); });
    std::vector<Option> options;
    for (int step : steps) options.emplace_back(step == all ? t("attr_all") : fmt::format("×{}", step));
    head.add<DropDown>()
        .options(std::move(options), step_index_)
        .on_pick([this](int index) {
            step_index_ = index;
            changed_();
        })
        .named("Amount")
        .min_size(0, 20);
}

// Adds four cells in a fixed order: description, value, minus and plus. The grid is filled cell by
// cell, so leaving one out would shift all that follow.
void AttributeEditor::add_attribute(Control& table, Attribute attribute) {
    constexpr Vec2 size(25, 19);
    const Training& training = session_.hunter().training;
    const int value = training.attributes[attribute];
    auto& what = table.add<Column>(0).wide();
    what.add<Label>(fmt::format("{} · {}", t(fmt::format("attr_{}", word_of(attribute))),
                                t(fmt::format("fxs_{}", word_of(attribute)))));
    const std::string more = next_gain(attribute);
    what.add<Label>(more).color(theme::lumen).shortened().tooltip(more);
    table.add<Label>(std::to_string(value))
        .named(fmt::format("Value_{}", word_of(attribute)))
        .align_text(Align::right)
        .align(Placing::fill, Placing::center)
        .min_size(size.x);
    // The press handler copies the attribute and direction, as it outlives this call. The amount
    // is worked out only at the press, from the points left by then.
    auto add_button = [&](std::string_view name, std::string_view sign, int direction, bool able) {
        table.add<Button>(sign)
            .named(fmt::format("{}_{}", name, word_of(attribute)))
            .min_size(size.x, size.y)
            .repeats()
            .disabled(!able)
            .on_press([this, attribute, direction] { adjust(attribute, direction); });
    };
    add_button("Refund", "−", -1, training::refundable(session_.hunter(), attribute) > 0);
    add_button("Add", "+", 1, training.attribute_points > 0);
}

// What the next press on "+" would change. Without free points, it shows the effect of one point.
std::string AttributeEditor::next_gain(Attribute attribute) const {
    const int free = session_.hunter().training.attribute_points;
    const int step = steps[static_cast<std::size_t>(step_index_)];
    Attributes then = session_.attributes();
    // With 3 free points and a step of 5, the preview adds 3. With none, the lower bound makes it
    // 1.
    then[attribute] += std::max(step == all ? free : std::min(step, free), 1);
    return fmt::format("{}",
                       fmt::join(skill_card::changes(stats::compute(session_),
                                                     stats::compute(session_, session_.equipment(), then)),
                                 " · "));
}

// Limits a step to what can be spent or refunded. With a step of 10 and 4 refundable points, a
// press on minus passes -4.
void AttributeEditor::adjust(Attribute attribute, int direction) {
    const HunterState& hunter = session_.hunter();
    const int most =
        direction > 0 ? hunter.training.attribute_points : training::refundable(hunter, attribute);
    const int step = steps[static_cast<std::size_t>(step_index_)];
    if (deeds::adjust_attribute(session_, attribute, direction * (step == all ? most : std::min(step, most))))
        changed_();
}

void AttributeEditor::refund_all() {
    // Collects the results and reports once at the end, so the rows are rebuilt after the last
    // refund and not between two of them. The operator |= calls the deed for each attribute, while
    // || would stop calling it after the first success.
    bool any = false;
    for (std::size_t i = 0; i < attribute_count; ++i) {
        const auto attribute = static_cast<Attribute>(i);
        any |=
            deeds::adjust_attribute(session_, attribute, -training::refundable(session_.hunter(), attribute));
    }
    if (any) changed_();
}

}
