#include "engine/text/lang.hpp"
#include "engine/ui/label.hpp"
#include "engine/ui/popup.hpp"
#include "engine/ui/shapes.hpp"
#include "game/arena/arena_drill.hpp"
#include "game/frames/enemy_art.hpp"
#include "screens/training/console_page.hpp"
#include "view/bodies/body_pictures.hpp"
#include "view/kit/theme.hpp"

#include <fmt/format.h>

// The lab: one great enemy, the timing of its attacks, and how it learns to win.
namespace qf {

using namespace ui;
using lang::t;

namespace {

struct GreatEnemy {
    std::string_view build, art;
};
constexpr std::array<GreatEnemy, 4> great_enemies{{{"core.arena.pyre_sovereign", "pyre_sovereign"},
                                                   {"core.arena.terravore_colossus", "terravore_colossus"},
                                                   {"core.arena.ashwing_matriarch", "boss"},
                                                   {"core.arena.fenwitch_hag", "hag"}}};

const GreatEnemy* great_enemy(std::string_view build) {
    const auto found = std::ranges::find(great_enemies, build, &GreatEnemy::build);
    return found == great_enemies.end() ? nullptr : &*found;
}

std::string name_of(std::string_view build) {
    const BuildDef* def = build_catalog().find(build);
    return def ? lang::pick(def->name) : std::string(build);
}

void add_portrait(Control& row, std::string_view art, Vec2 size) {
    const FrameSet* frames = enemy_art::boss_frames(art);
    if (!frames) return;
    AnimState portrait(frames);
    portrait.play("idle");
    row.add<TextureRect>(picture_of(portrait), TextureRect::Fit::whole).exactly(size.x, size.y);
}

// The windup, the strike and the pause after it, as bars whose widths are their durations.
void draw_timing(Canvas& canvas, Rect at, const ArenaSpecs::Build& body) {
    constexpr float strike_s = 0.035f, least_s = 0.05f, gap = 2;
    const std::array<std::pair<float, Color>, 3> phases{
        {{std::max(body.windup_time, least_s), Color(0xffb365)},
         {strike_s, Color(0xa65037)},
         {std::max(body.attack_cd, least_s), Color(0x515f60)}}};
    float whole = 0;
    for (const auto& [seconds, colour] : phases) whole += seconds;
    for (const auto& [seconds, colour] : phases) {
        const float width = std::max(std::round((at.size.x - 2 * gap) * seconds / whole), 2.0f);
        canvas.rect({at.pos, {width, at.size.y}}, colour);
        at.pos.x += width + gap;
    }
}

}

void ConsolePage::add_lab(Control& rows) {
    add_subject(rows);
    rows.add<Separator>();
    add_trial(rows);
}

void ConsolePage::add_subject(Control& rows) {
    const GreatEnemy* chosen = great_enemy(desk_.knobs.build);
    std::vector<Option> options;
    int place = -1;
    for (const GreatEnemy& one : great_enemies) {
        if (&one == chosen) place = static_cast<int>(options.size());
        options.emplace_back(name_of(one.build));
    }
    auto& row = rows.add<Row>(8);
    if (chosen) add_portrait(row, chosen->art, {96, 72});
    auto& facts = row.add<Column>(4).wide();
    facts.add<Label>(name_of(desk_.knobs.build)).color(theme::gold);
    if (const auto body = specs_.builds.find(desk_.knobs.build); body != specs_.builds.end()) {
        const ArenaSpecs::Build& build = body->second;
        const ArenaDrill* drill = drill_for(desk_.knobs.build);
        facts
            .add<Label>(t("arena_lab_body", std::lround(build.windup_time * 1000), build.attack_cd,
                          static_cast<int>(drill ? drill->kits.size() : build.kits.size()),
                          drill ? drill->dodge_max : build.dodge_max))
            .color(theme::pale)
            .wrapped();
        if (drill) facts.add<Label>(t("arena_lab_drill")).color(theme::pale).wrapped();
        facts.add<Drawing>([build](Canvas& canvas, Rect at) { draw_timing(canvas, at, build); })
            .tooltip(t("arena_lab_timing"))
            .min_size(0, 6);
    }
    auto& pick = facts.add<Row>(4);
    pick.add<DropDown>()
        .caption(t("arena_lab_enemy"))
        .named("GreatEnemy")
        .options(std::move(options), place)
        .on_pick([this](int index) {
            desk_.choose(std::string(great_enemies[static_cast<std::size_t>(index)].build));
            refresh();
        })
        .disabled(desk_.busy());
    auto& emblem = row.add<Column>(1);
    add_portrait(emblem, "ashen_thundercrest_wyrm", {112, 62});
    emblem.add<Label>("Ashen Thundercrest Wyrm").color(theme::dim).align(Placing::center);
}

void ConsolePage::add_trial(Control& rows) {
    const std::vector<std::string> rivals = desk_.trial_opponents();
    std::string names;
    for (const std::string& rival : rivals) names += (names.empty() ? "" : "  ·  ") + name_of(rival);
    rows.add<Label>(t("arena_lab_rivals", names)).color(theme::pale).wrapped();
    auto& row = rows.add<Flow>(4, 3);
    auto button = [&](std::string_view text, std::string_view about, std::string_view name,
                      Work work) -> Button& {
        return row.add<Button>(t(text))
            .named(name)
            .tooltip(t(about))
            .disabled(desk_.busy())
            .on_press(
                [this, name = std::string(name), work = std::move(work)] { work(), refresh_after(name); });
    };
    const bool goes_on = desk_.stopped_run().has_value();
    button(goes_on ? "lab_resume" : "arena_lab_start", goes_on ? "lab_resume_about" : "arena_lab_budget",
           "StartTrial", [this] { desk_.start_trial(); })
        .variation("PrimaryButton");
    button("arena_lab_trial", "arena_lab_trial_about", "TrialOpponents",
           [this] { desk_.choose_trial_opponents(); });
    button("arena_lab_replay", "arena_lab_replay_about", "ReplayTrial",
           [this, rival = rivals[1]] { desk_.replay(rival); });
    add_trial_progress(rows);
}

void ConsolePage::add_moves(Control& rows, const feed::Committed& acts) {
    const auto body = specs_.builds.find(desk_.run().start().build);
    // Other builds strike instead.
    const bool has_special = body != specs_.builds.end() && body->second.is_player;
    rows.add<Label>(t("arena_lab_moves", acts.attack + (has_special ? 0 : acts.special),
                      has_special ? acts.special : 0, acts.kit, acts.dodge))
        .color(theme::dim)
        .wrapped();
}

void ConsolePage::add_trial_progress(Control& rows) {
    const TrainingRun& run = desk_.run();
    const feed::Start& start = run.start();
    if (!run.error().empty()) {
        rows.add<Label>(run.error()).color(theme::gold).wrapped();
    } else if (run.copying() && !run.learned()) {
        const auto& [word, how] = *run.copying();
        rows.add<Label>(t(word)).color(theme::pale).wrapped();
        rows.add<ProgressBar>(how.round, std::max(how.rounds, 1))
            .text(t("lab_baseline", with_unit(how.samples)));
        for (const feed::Matchup& one : how.matchups)
            rows.add<Label>(fmt::format("{}  {} · {}   {} / {}  ({})", one.passed ? "✓" : "×",
                                        name_of(one.build), one.mind, one.learner_wins, one.baseline_wins,
                                        one.episodes))
                .color(theme::pale)
                .tooltip(t("lab_matchup"));
    } else if (const auto& learned = run.learned()) {
        rows.add<ProgressBar>(learned->steps, std::max(start.budget, 1))
            .text(t("arena_lab_steps", with_unit(learned->steps), with_unit(start.budget)));
        if (learned->committed) add_moves(rows, *learned->committed);
        if (const auto& slots = learned->slots; slots && !start.drill.empty())
            rows.add<Label>(t("arena_lab_slots", (*slots)[0], (*slots)[1], (*slots)[2]))
                .color(theme::dim)
                .wrapped();
    } else if (!run.scores().empty()) {
        const int generation = static_cast<int>(run.generations().size()),
                  planned = std::max(start.generations, 1);
        rows.add<ProgressBar>(generation, planned).text(t("arena_lab_phase", generation, planned));
    } else {
        rows.add<Label>(t("arena_lab_empty")).color(theme::dim).wrapped();
        return;
    }
    for (const TrainingRun::Score& one : run.newest_scores())
        rows.add<ProgressBar>(one.score).text(
            t("arena_lab_share", one.opponent, std::lround(100 * one.score)));
    if (!run.scores().empty()) rows.add<Label>(desk_.gate_text()).color(theme::pale).wrapped();
}

}
