#include "engine/bench/bench.hpp"
#include "game/builds/hunter_build.hpp"
#include "game/combat/use_skill.hpp"
#include "game/hunter/hunter.hpp"
#include "game/skills/class_tree.hpp"

#include <fmt/format.h>
#include <fmt/ranges.h>

#include <set>

// Casts every skill at fixed targets, without a display: what it did is printed, or compared with what the
// skill promises.
namespace qf {

namespace {

constexpr int level = 100;
constexpr float most_seconds = 4;

// Stands where it is put and never falls.
struct Post : Body {
    explicit Post(Vec2 at) : Body(Side::creatures) {
        teleport(at);
        hp = max_hp = 1e6f;
    }
    void step() override { suffer_statuses(); }
    void take_damage(const Hit& hit) override {
        hp -= hit.amount;
        (hit.kind == HitKind::field ? burnt : struck) += hit.amount;
        if (hit.kind != HitKind::field) ++hits;
    }
    void apply_status(Status status, float power, float seconds, Ref<Body> source) override {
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

// What one cast did to a dozen who stand in rows before the hunter. Damage is counted in blows of its weapon.
struct Tried {
    bool committed = false, stronger = false;
    int bodies = 0, most_hits = 0;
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
    if (skill.spread || skill.detonate) marks.insert(Status::ignite);
    return marks;
}

Tried try_out(std::string_view class_id, const SkillDef& skill, bool marked) {
    HunterBuild build;
    build.change().class_id = class_id;
    build.change().level = level;
    Stage stage;
    auto& heard = stage.open(std::make_unique<Listener>());
    auto& hunter = stage.add(std::make_unique<Hunter>(build));
    std::vector<Post*> posts;
    for (float x : {24.0f, 48.0f, 72.0f, 96.0f})
        for (float y : {0.0f, -20.0f, 20.0f}) posts.push_back(&stage.add(std::make_unique<Post>(Vec2(x, y))));
    stage.step();
    hunter.stats.crit_chance = 0;
    if (marked)
        for (Post* post : posts)
            for (Status mark : wanted_marks(skill)) post->Body::apply_status(mark, 1, most_seconds);

    Tried tried;
    tried.committed = use_skill(hunter, skill, {60, 0});
    tried.cooldown = hunter.cooldowns.left(skill.id);
    tried.stronger = hunter.buffs.now() != BuffMults();
    for (float left = most_seconds; left > 0; left -= Body::step_s) stage.step();
    for (const Post* post : posts) {
        tried.bodies += post->hits > 0;
        tried.most_hits = std::max(tried.most_hits, post->hits);
        tried.struck += post->struck / hunter.stats.attack_damage;
        tried.burnt += post->burnt / hunter.stats.attack_damage;
        tried.most = std::max(tried.most, post->struck / hunter.stats.attack_damage);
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
    if (tried.stronger) line += ", the hunter grows stronger";
    return line;
}

int show_casts(const Arguments& given) {
    const std::string class_id = "core.class." + given.word(0, "mage");
    for (const SkillDef& skill : class_tree(class_id).nodes()) {
        if (!skill.is_active() || skill.id.find(given.option("skill")) == std::string::npos) continue;
        const Tried plain = try_out(class_id, skill, false);
        fmt::print("{:26} {:14} {:4.1f} s  {}\n", skill.id, word_of(skill.kind), plain.cooldown, told(plain));
        if (given.has("texts")) fmt::print("    {}\n    {}\n", skill.desc.en, skill.desc.pt);
        if (const std::set<Status> marks = wanted_marks(skill); !marks.empty()) {
            std::vector<std::string_view> words;
            for (Status mark : marks) words.push_back(word_of(mark));
            fmt::print("{:50}{} on {}\n", "", told(try_out(class_id, skill, true)), fmt::join(words, ", "));
        }
    }
    return 0;
}

// --- what is promised ---

void check_cast(const bench::Report& report, std::string_view class_id, const SkillDef& skill) {
    auto fault = [&](std::string_view what) { report("skill_trees", skill.id, what); };
    const Tried plain = try_out(class_id, skill, false), marked = try_out(class_id, skill, true);
    const SkillParams& params = skill.params;
    if (!plain.committed || plain.cooldown <= 0) return fault("can't be cast");
    if (skill.kind == SkillKind::buff ? !plain.stronger : plain.struck + plain.burnt <= 0)
        fault("does nothing to those who stand before the hunter");
    for (Status status : skill.applies)
        if (!plain.statuses.contains(status)) fault(fmt::format("leaves nobody with {}", word_of(status)));
    if (!skill.bonus_vs.empty() && marked.struck <= plain.struck)
        fault("gains nothing from what it looks for");
    if (params.echo_status && marked.bodies <= plain.bodies && marked.struck <= plain.struck)
        fault("has no echo");
    if (!params.terrain_cast.empty() && !plain.ground.contains(params.terrain_cast))
        fault("doesn't touch the ground");
    if (skill.kind == SkillKind::field && params.terrain_cast.empty() && plain.fields.empty())
        fault("leaves no field");
}

const bench::Check what_skills_do{"what skills do", [](const bench::Report& report) {
                                      for (std::string_view class_id : class_ids)
                                          for (const SkillDef& skill : class_tree(class_id).nodes())
                                              if (skill.is_active()) check_cast(report, class_id, skill);
                                  }};

const bench::Command casts{
    "cast", "CLASS [--skill WORD] [--texts]  casts every skill at fixed targets and says what it did",
    show_casts};

}

}
