/*
 * Measures skills by setting up a fresh stage for each trial, with one hunter and rows of dummies,
 * using the skill once and letting the stage run. The dummies and a listening encounter note the
 * damage, statuses and traces on the ground, and a trial sums them up in one result. Those results
 * are printed by a command, compared with what the skill's data claims, and set against each other
 * to find skills that cost more and do less.
 */
#include "engine/bench/bench.hpp"
#include "game/builds/hunter_build.hpp"
#include "game/builds/typical_hunter.hpp"
#include "game/combat/use_skill.hpp"
#include "game/hunter/hunter.hpp"
#include "game/skills/class_tree.hpp"

#include <fmt/format.h>
#include <fmt/ranges.h>

#include <algorithm>
#include <array>
#include <set>

// Casts every skill at fixed targets without a display, and prints what it did or compares that with what the
// skill promises.
namespace qf {

namespace {

// How long a trial runs after the cast, so that shots in flight, fields and statuses can do their
// work. Whatever comes later isn't counted.
constexpr float most_seconds = 4;

// Stays in its place and never dies.
struct TargetDummy : Body {
    explicit TargetDummy(Vec2 at) : Body(Side::creatures) {
        teleport(at);
        hp = max_hp = 1e6f;
    }
    // A dummy does nothing in its turn, but it must still take the damage of its statuses, or
    // those would be missing from the result.
    void step() override { apply_status_damage(); }
    // Field damage is kept apart and isn't counted as a hit, so a foe that stands in a field
    // doesn't look as if it had been struck many times.
    void take_damage(const Hit& hit) override {
        hp -= hit.amount;
        (hit.kind == HitKind::field ? burnt : struck) += hit.amount;
        if (hit.kind != HitKind::field) ++hits;
    }
    void apply_status(Status status, float power, float seconds, Ref<Body> source) override {
        // The base class makes the status work. The set also remembers it after it has run out, so
        // it can be read at the end of the trial.
        Body::apply_status(status, power, seconds, source);
        taken_on.insert(status);
    }
    int hits = 0;
    float struck = 0, burnt = 0;
    std::set<Status> taken_on;
};

struct Listener : Encounter {
    void terrain_touched(const TerrainTouch& touch) override { ground.insert(std::string(touch.id)); }
    void field_laid(HazardField& field) override { fields.insert(word_of(field.kind)); }
    std::set<std::string> ground;
    std::set<std::string_view> fields;
};

// What one cast did to targets that stand in rows before the hunter. Damage is in multiples of a weapon blow.
struct Tried {
    // The first is whether the cast was accepted, the second whether the hunter's buffs differed
    // from the default right after it.
    bool committed = false, stronger = false;
    int bodies = 0, most_hits = 0;
    // The first two are sums over all dummies, while `most` is the highest total, fields included,
    // that a single dummy took.
    float struck = 0, burnt = 0, most = 0, cooldown = 0;
    std::set<Status> statuses;
    std::set<std::string> ground;
    std::set<std::string_view> fields;
};

std::set<Status> wanted_marks(const SkillDef& skill) {
    std::set<Status> marks(skill.consumes.begin(), skill.consumes.end());
    for (const auto& [status, _] : skill.bonus_vs) marks.insert(status);
    for (const auto& mark : {skill.params.priority_status, skill.params.echo_status})
        if (mark) marks.insert(*mark);
    // Spreading and detonating count as uses of ignite, even if the skill doesn't list it among
    // its marks.
    if (skill.spread || skill.detonate) marks.insert(Status::ignite);
    return marks;
}

// `marked`: the targets have the marks that the skill uses. `best`: the hunter also has full charge.
enum class Moment : std::uint8_t { plain, marked, best };

Tried try_out(const BuildSource& build, const SkillDef& skill, Moment moment, std::size_t foes = 12) {
    Stage stage;
    auto& heard = stage.open(std::make_unique<Listener>());
    auto& hunter = stage.add(std::make_unique<Hunter>(build));
    std::vector<TargetDummy*> posts;
    // The nearest posts come first, and in each row the one straight ahead. With 8 foes, that is
    // all three at 24 and at 48, then two at 72.
    for (float x : {24.0f, 48.0f, 72.0f, 96.0f})
        for (float y : {0.0f, -20.0f, 20.0f})
            if (posts.size() < foes) posts.push_back(&stage.add(std::make_unique<TargetDummy>(Vec2(x, y))));
    stage.step();
    // Crits would make the damage depend on chance, and trials couldn't be compared.
    hunter.stats.crit_chance = 0;
    if (moment == Moment::best) hunter.charge_stacks = hunter.stats.charge_max;
    // Calls the base version by name, so that the marks given here stay out of taken_on, which is
    // to hold only what the cast applies.
    if (moment != Moment::plain)
        for (TargetDummy* post : posts)
            for (Status mark : wanted_marks(skill)) post->Body::apply_status(mark, 1, most_seconds);

    Tried tried;
    tried.committed = use_skill(hunter, skill, {60, 0});
    // The cooldown and the buffs are read before the stage runs on, because they may be over by
    // the end of the trial.
    tried.cooldown = hunter.cooldowns.left(skill.id);
    tried.stronger = hunter.buffs.now() != BuffMults();
    for (float left = most_seconds; left > 0; left -= Body::step_s) stage.step();
    for (const TargetDummy* post : posts) {
        tried.bodies += post->hits > 0;
        tried.most_hits = std::max(tried.most_hits, post->hits);
        // Dividing by the hunter's attack damage turns the sum into multiples of a blow: 120
        // damage at an attack damage of 50 becomes 2.4.
        tried.struck += post->struck / hunter.stats.attack_damage;
        tried.burnt += post->burnt / hunter.stats.attack_damage;
        tried.most = std::max(tried.most, (post->struck + post->burnt) / hunter.stats.attack_damage);
        tried.statuses.insert(post->taken_on.begin(), post->taken_on.end());
    }
    tried.ground = heard.ground;
    tried.fields = heard.fields;
    return tried;
}

std::string told(const Tried& tried) {
    std::string line = fmt::format("{:2} struck", tried.bodies);
    if (tried.most_hits > 1) line += fmt::format(", up to {} times", tried.most_hits);
    if (tried.struck > 0)
        line += fmt::format(", {:.1f} each at most, {:.1f} in all", tried.most, tried.struck);
    if (tried.burnt > 0) line += fmt::format(", {:.1f} burnt", tried.burnt);
    for (Status status : tried.statuses) line += fmt::format(", {}", word_of(status));
    for (std::string_view field : tried.fields) line += fmt::format(", leaves {}", field);
    for (const std::string& ground : tried.ground) line += fmt::format(", ground: {}", ground);
    if (tried.stronger) line += ", strengthens the hunter";
    return line;
}

HunterBuild max_level_hunter(std::string_view class_id) {
    HunterBuild build;
    build.change() = {.class_id = std::string(class_id), .level = 100};
    return build;
}

// The damage of one cast to one foe and to eight, under plain and under the best conditions.
struct Press {
    // Points into the hunter's class tree, which must outlive the press.
    const SkillDef* skill;
    float cooldown;
    // In this order: the foe that took the most and all eight in plain conditions, then the same
    // two at the skill's best.
    std::array<float, 4> damage;

    bool is_beaten_by(const Press& other) const {
        // The other must be ready at least as soon and do at least as much in all four cases, so a
        // tie counts as beaten. Against 100, 300, 150 and 400, a rival with 120, 300, 150 and 390
        // fails on the last.
        return other.cooldown <= cooldown &&
               std::ranges::equal(other.damage, damage, std::ranges::greater_equal());
    }
};

std::vector<Press> presses(const TypicalHunter& hunter) {
    std::vector<Press> presses;
    // Trials give multiples of a blow, so this factor turns them back into damage for this hunter.
    const float blow = static_cast<float>(stats::compute(hunter).attack_damage);
    for (const SkillDef& skill : hunter.class_tree()) {
        // Buffs are left out because the comparison is by damage, and so are skills above the
        // hunter's level.
        if (!skill.is_active() || skill.kind == SkillKind::buff || skill.min_level > hunter.level()) continue;
        const Tried plain = try_out(hunter, skill, Moment::plain, 8),
                    best = try_out(hunter, skill, Moment::best, 8);
        presses.push_back({&skill,
                           plain.cooldown,
                           {blow * plain.most, blow * (plain.struck + plain.burnt), blow * best.most,
                            blow * (best.struck + best.burnt)}});
    }
    return presses;
}

void show_presses(const TypicalHunter& hunter) {
    const DerivedStats stats = stats::compute(hunter);
    fmt::print("a plain blow {:.0f} every {:.2f} s\n{:28}{:>6}{:>7}{:>7}{:>8}{:>8}{:>16}\n",
               stats.basic_attack_damage, stats.attack_interval_s, "* equipped", "level", "points", "s",
               "one", "eight", "at its best");
    for (const auto& [skill, cooldown, damage] : presses(hunter)) {
        // Marks the skills that are in the hunter's loadout, so the table also shows what the
        // chosen spending has equipped.
        const bool at_hand =
            std::ranges::find(hunter.skill_loadout(), skill->id) != hunter.skill_loadout().end();
        fmt::print("{:2}{:26}{:6}{:7}{:7.1f}{:8.0f}\n", at_hand ? "*" : "", skill->name.en, skill->min_level,
                   skill->cost, cooldown, fmt::join(damage, ""));
    }
}

int show_casts(const Arguments& given) {
    const std::string class_id = "core.class." + given.word(0, "mage");
    // A level switches to tables of damage, one for each way through the class, with the level
    // held between 1 and 100. Without it, the active skills are tried one by one by a hunter of
    // level 100.
    if (given.has("level")) {
        for (const ClassBranch* way : TypicalHunter::ways(class_tree(class_id))) {
            TypicalHunter hunter(class_id, std::clamp(static_cast<int>(given.number("level", 60)), 1, 100));
            hunter.follow(*way, given.has("planned") ? Spending::planned : Spending::even);
            fmt::print("{}: ", way->name.en);
            show_presses(hunter);
        }
        return 0;
    }
    const HunterBuild hunter = max_level_hunter(class_id);
    for (const SkillDef& skill : class_tree(class_id).nodes()) {
        // The word may stand anywhere in the id. An empty word is found in each id and so filters
        // nothing.
        if (!skill.is_active() || skill.id.find(given.option("skill")) == std::string::npos) continue;
        const Tried plain = try_out(hunter, skill, Moment::plain);
        fmt::print("{:26} {:14} {:4.1f} s  {}\n", skill.id, word_of(skill.kind), plain.cooldown, told(plain));
        if (given.has("texts")) fmt::print("    {}\n    {}\n", skill.desc.en, skill.desc.pt);
        // Only skills that use marks get a second line, from a new trial in which the targets have
        // those marks from the start.
        if (const std::set<Status> marks = wanted_marks(skill); !marks.empty()) {
            std::vector<std::string_view> words;
            for (Status mark : marks) words.push_back(word_of(mark));
            fmt::print("{:50}{} on {}\n", "", told(try_out(hunter, skill, Moment::marked)),
                       fmt::join(words, ", "));
        }
    }
    return 0;
}

// --- what skills promise ---

void check_cast(const bench::Report& report, std::string_view class_id, const SkillDef& skill) {
    auto fault = [&](std::string_view what) { report("skill_trees", skill.id, what); };
    const HunterBuild hunter = max_level_hunter(class_id);
    const Tried plain = try_out(hunter, skill, Moment::plain),
                marked = try_out(hunter, skill, Moment::marked);
    const SkillParams& params = skill.params;
    // Ends the check here, because a cast that didn't happen would fail the tests below as well. A
    // cast that starts no cooldown is reported in the same way.
    if (!plain.committed || plain.cooldown <= 0) return fault("can't be cast");
    // A buff is judged by the change in the hunter, and other kinds by damage, whether it comes
    // from blows or from fields.
    if (skill.kind == SkillKind::buff ? !plain.stronger : plain.struck + plain.burnt <= 0)
        fault("has no effect on targets in front of the hunter");
    for (Status status : skill.applies)
        if (!plain.statuses.contains(status)) fault(fmt::format("doesn't apply {}", word_of(status)));
    if (!skill.bonus_vs.empty() && marked.struck <= plain.struck)
        fault("gains nothing from the marks it uses");
    // An echo may show in either of two ways, more bodies struck or more damage in all, and one of
    // them is enough.
    if (params.echo_status && marked.bodies <= plain.bodies && marked.struck <= plain.struck)
        fault("has no echo");
    if (!params.terrain_cast.empty() && !plain.ground.contains(params.terrain_cast))
        fault("doesn't touch the ground");
    // A field skill that names a terrain effect was tested for it just above, so it needs no
    // hazard field as well.
    if (skill.kind == SkillKind::field && params.terrain_cast.empty() && plain.fields.empty())
        fault("leaves no field");
}

// Blows grow with might, spells also with intellect, so each is compared only with its own kind.
bool should_beat(const SkillDef& skill, const SkillDef& other) {
    // The dearer skill must also be learned no earlier than the other, and the other must be off
    // the advanced routes or on the same one. Equal costs are never compared, which also keeps a
    // skill from being set against itself.
    return skill.cost > other.cost && skill.min_level >= other.min_level &&
           skill.is_weapon_blow() == other.is_weapon_blow() &&
           (other.advanced_route.empty() || other.advanced_route == skill.advanced_route);
}

void check_prices(const bench::Report& report, std::string_view class_id, int level) {
    TypicalHunter hunter(class_id, level, "rare");  // named gear favours an element
    hunter.follow_first_way(Spending::planned);
    // The trials run once for each skill, before the comparison in pairs, because each of them
    // steps a whole stage for several seconds.
    const std::vector<Press> all = presses(hunter);
    for (const Press& press : all)
        for (const Press& other : all)
            if (should_beat(*press.skill, *other.skill) && press.is_beaten_by(other))
                report("skill_trees", press.skill->id,
                       fmt::format("costs more than {} and does less at level {}", other.skill->id, level));
}

const bench::Check prices{"what skills are worth",
                          [](const bench::Report& report) {
                              // Three levels are tried because the skills within reach, the points
                              // spent and the hunter's stats differ between them, so a result at
                              // one doesn't settle the others.
                              for (std::string_view class_id : class_ids)
                                  for (int level : {30, 60, 100}) check_prices(report, class_id, level);
                          },
                          true};

const bench::Check what_skills_do{"what skills do",
                                  [](const bench::Report& report) {
                                      // Passive skills are left out, as there is nothing to cast.
                                      for (std::string_view class_id : class_ids)
                                          for (const SkillDef& skill : class_tree(class_id).nodes())
                                              if (skill.is_active()) check_cast(report, class_id, skill);
                                  },
                                  true};

// Both forms of the command end up in show_casts, which tells them apart by whether a level is
// given.
const bench::Command casts{
    "cast",
    "CLASS [--skill WORD] [--texts], or CLASS --level 60 [--planned]  what each skill does to fixed targets",
    show_casts};

}

}
