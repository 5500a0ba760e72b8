#include "game/career/annals.hpp"

#include "game/content/load.hpp"

#include <algorithm>

namespace qf::annals {

std::span<const AchievementGroup> achievements() {
    static const AchievementTable table = load_content<AchievementTable>("hunt_achievements");
    return table.drops;
}

const AchievementRule* achievement(std::string_view id) {
    for (const AchievementGroup& group : achievements())
        for (const AchievementRule& rule : group.achievements)
            if (rule.id == id) return &rule;
    return nullptr;
}

static void count(int& tally) {
    if (tally < std::numeric_limits<int>::max()) ++tally;
}

static void count_species(HuntAnnals& annals, const Event& event) {
    const std::string id(event.subject);
    SpeciesTally& tally = annals.species.try_emplace(id, SpeciesTally{{id, id}}).first->second;
    if (!event.name.en.empty()) tally.name.en = event.name.en;
    tally.name.pt = event.name.pt.empty() ? tally.name.en : event.name.pt;
    count(tally.total);
    if (event.elite) count(tally.elite);
}

std::vector<const AchievementRule*> record(HuntAnnals& annals, const Event& event) {
    if (event.subject.empty()) return {};
    HuntAnnals::Counts& counts = annals.counts[event.what];
    count(counts["*"]);
    if (event.what == AnnalsEvent::defeat)
        count_species(annals, event);
    else
        count(counts[std::string(event.subject)]);

    std::vector<const AchievementRule*> earned;
    for (std::string_view subject : {std::string_view("*"), event.subject})
        for (const AchievementGroup& group : achievements())
            for (const AchievementRule& rule : group.achievements) {
                if (rule.event != event.what || rule.subject != subject) continue;
                if (is_set(annals.earned, rule.id) || progress(annals, rule) < rule.target) continue;
                if (annals.earned.empty()) annals.title = rule.id;  // the first one becomes the title at once
                annals.earned[rule.id] = true;
                earned.push_back(&rule);
            }
    return earned;
}

int progress(const HuntAnnals& annals, const AchievementRule& rule) {
    if (rule.event == AnnalsEvent::defeat && rule.subject != "*") {
        auto tally = annals.species.find(rule.subject);
        return tally == annals.species.end() ? 0 : tally->second.total;
    }
    auto counts = annals.counts.find(rule.event);
    return counts == annals.counts.end() ? 0 : value_or_default(counts->second, rule.subject);
}

std::string display_title(const HuntAnnals& annals) {
    const AchievementRule* rule = achievement(annals.title);
    return rule ? lang::pick(rule->title) : "";
}

bool select_title(HuntAnnals& annals, std::string_view id) {
    if (!id.empty() && !is_set(annals.earned, id)) return false;
    annals.title = id;
    return true;
}

void sanitize(HuntAnnals& annals) {
    std::erase_if(annals.species,
                  [](const auto& entry) { return entry.first.empty() || entry.second.total <= 0; });
    for (auto& [id, tally] : annals.species) {
        if (tally.name.en.empty()) tally.name.en = id;
        if (tally.name.pt.empty()) tally.name.pt = tally.name.en;
        tally.elite = std::min(tally.elite, tally.total);
    }
    for (auto& [event, counts] : annals.counts)
        std::erase_if(counts, [](const auto& count) { return count.second <= 0; });
    std::erase_if(annals.counts, [](const auto& counts) { return counts.second.empty(); });
    std::erase_if(annals.earned, [](const auto& entry) { return !entry.second; });
    if (!is_set(annals.earned, annals.title)) annals.title.clear();
}

}
