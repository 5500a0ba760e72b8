#include "screens/journal/hunt_annals_panel.hpp"

#include "engine/ui/label.hpp"
#include "engine/ui/scroll.hpp"
#include "engine/ui/shapes.hpp"
#include "engine/ui/tabs.hpp"
#include "game/session/deeds/goals.hpp"
#include "view/kit/theme.hpp"

#include <fmt/format.h>

namespace qf {

using namespace ui;
using namespace theme;
using lang::pick;
using lang::t;

void HuntAnnalsPanel::copy_state(const Control& before) {
    shows_achievements_ = static_cast<const HuntAnnalsPanel&>(before).shows_achievements_;
    refresh();
}

void HuntAnnalsPanel::build() {
    constexpr float min_height = 152;
    auto& rows = add<Column>(6);
    auto& tabs = rows.add<TabRow>(4);
    auto add_tab = [&](std::string_view key, std::string_view name, bool achievements) {
        tabs.add<Button>(t(key))
            .named(name)
            .restyle(navigation())
            .choice("annals", achievements == shows_achievements_)
            .wide()
            .min_size(0, 24)
            .on_press([this, achievements] {
                shows_achievements_ = achievements;
                refused_ = false;
                refresh();
            });
    };
    add_tab("annals_species", "AnnalsSpecies", false);
    add_tab("annals_rewards", "AnnalsRewards", true);
    const bool chooses = session_.plays_alone() && !session_.hunter().hunt_annals.earned.empty();
    if (shows_achievements_ && chooses) add_title(rows);
    auto& list = rows.add<Scroll>().named(shows_achievements_ ? "Rewards" : "Species").tall();
    auto& body = list.min_size(0, min_height).add<Column>(3);
    shows_achievements_ ? add_achievements(body) : add_species(body);
    if (refused_) rows.add<Label>(t("annals_title_error")).wrapped().color(gold);
}

void HuntAnnalsPanel::add_species(Control& rows) const {
    std::vector<const SpeciesTally*> felled;
    for (const auto& [id, tally] : session_.hunter().hunt_annals.species) felled.push_back(&tally);
    if (felled.empty()) rows.add<Label>(t("annals_empty")).wrapped().color(dim);
    std::ranges::sort(felled, {},
                      [](const SpeciesTally* tally) { return utf8::sort_key(pick(tally->name)); });
    for (const SpeciesTally* tally : felled)
        rows.add<Label>(t("annals_tally", pick(tally->name), tally->total, tally->elite)).wrapped();
}

void HuntAnnalsPanel::add_title(Control& rows) {
    const HuntAnnals& annals = session_.hunter().hunt_annals;
    std::vector<Option> titles{t("annals_none")};
    std::vector<std::string> ids{""};
    int worn = 0;
    for (const AchievementGroup& group : annals::achievements())
        for (const AchievementRule& rule : group.achievements) {
            if (!is_set(annals.earned, rule.id)) continue;
            if (rule.id == annals.title) worn = static_cast<int>(ids.size());
            titles.emplace_back(pick(rule.title));
            ids.push_back(rule.id);
        }
    const std::string shown = titles[static_cast<std::size_t>(worn)].text;
    rows.add<Label>(t("annals_title", shown)).wrapped().color(gold);
    rows.add<DropDown>()
        .options(std::move(titles), worn)
        .on_pick([this, ids](int index) { choose_title(ids[static_cast<std::size_t>(index)]); })
        .named("HuntTitle")
        .min_size(0, 24);
}

void HuntAnnalsPanel::choose_title(std::string_view id) {
    refused_ = !deeds::select_hunt_title(session_, id);
    refresh();
}

void HuntAnnalsPanel::add_achievements(Control& rows) const {
    const HuntAnnals& annals = session_.hunter().hunt_annals;
    for (const AchievementGroup& group : annals::achievements()) {
        rows.add<Label>(pick(group.name)).wrapped().color(gold);
        for (const AchievementRule& rule : group.achievements) {
            const bool earned = is_set(annals.earned, rule.id);
            const int done = std::min(annals::progress(annals, rule), rule.target);
            const std::string progress =
                earned ? std::string(t("annals_earned")) : fmt::format("{} / {}", done, rule.target);
            rows.add<Label>(fmt::format("{}  ·  {}", pick(rule.name), progress))
                .wrapped()
                .color(earned ? lumen : pale);
            if (!earned && done > 0) rows.add<ProgressBar>(done, rule.target).min_size(0, 4);
            rows.add<Label>(fmt::format("{}  ·  {}", pick(rule.objective),
                                        t("annals_title_reward", pick(rule.title))))
                .wrapped()
                .color(dim);
        }
    }
}

}
