#include "screens/character/attributes_tab.hpp"

#include "engine/ui/label.hpp"
#include "engine/ui/scroll.hpp"
#include "game/career/training.hpp"
#include "view/kit/theme.hpp"

#include <fmt/format.h>

namespace qf {

using namespace ui;
using namespace theme;
using lang::pick;
using lang::t;

std::string basic_attack_text(const DerivedStats& stats) {
    std::string text = t("cp_basic_attack_damage", stats.basic_attack_damage,
                         t(fmt::format("attr_{}", word_of(stats.basic_attack_attribute))));
    if (stats.basic_attack_passive) text += " · " + pick(stats.basic_attack_passive->name);
    return text;
}

void AttributesTab::build() {
    auto& rows = add<Column>(3);
    auto& card = rows.add<Panel>().variation("InsetPanel").add<Column>(0);
    const DerivedStats stats = stats::compute(panel_.host.session);
    add_basic_attack(card.add<Row>(6), stats);
    if (stats.basic_attack_passive) card.add<Label>(t("cp_attack_by_intellect")).wrapped().color(dim);
    auto& below = rows.add<Panel>().variation("InsetPanel").tall();
    auto& list = below.add<Scroll>().named("AttributesScroll").add<Column>(5);
    editor_.build(list);
    if (const int price = training::endurance_training_price(panel_.host.session.hunter()))
        list.add<Label>(t("cp_training_at_home", price)).named("TrainingAtHome").wrapped().color(dim);
}

void AttributesTab::add_basic_attack(Control& row, const DerivedStats& stats) {
    row.add<Label>(basic_attack_text(stats))
        .named("AttributeBasicAttack")
        .wrapped()
        .align(ui::Placing::fill, ui::Placing::center)
        .wide();
    if (!stats.basic_attack_offer || stats.basic_attack_passive) return;
    row.add<Button>(t("cp_view_basic_attack_passive", pick(stats.basic_attack_offer->name)))
        .named("ViewBasicAttackPassive")
        .min_size(0, 22)
        .color(gold)
        .on_press([this, node = stats.basic_attack_offer->id] {
            panel_.memory.skills = {.node = node};
            panel_.turn_to(CharacterTab::skills, "SkillDescription");
        });
}

}
