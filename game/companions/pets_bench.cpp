#include "engine/bench/bench.hpp"
#include "game/companions/pet.hpp"

#include <fmt/format.h>

// Shows what companions can do: casts each skill once at three dummies, then lets the companion fight with
// it.
namespace qf {

namespace {

// Takes all damage, never dies, and returns to its post.
struct Dummy : Body {
    Dummy() : Body(Side::creatures) {}
    void step() override {
        const Vec2 way = post - place;
        if (glm::length(way) > 1)
            place += direction_of(way) * (returns_at * (has_status(Status::chill) ? 0.7f : 1.0f) * step_s);
        statuses.count_down(step_s);
    }
    void take_damage(const Hit& hit) override { taken += hit.amount; }
    void shove(Vec2 direction, float distance) override { place += direction * distance; }

    static constexpr float returns_at = 70;
    Vec2 post{0, 0};
    float taken = 0;
};

// A hunter who only stands there.
struct Watcher : Body {
    Watcher() : Body(Side::hunters) {}
};

struct PetRange {
    Stage stage;
    Pet* pet;
    std::vector<Dummy*> dummies;

    PetRange(std::vector<std::string> skills, float distance, int count) {
        const Watcher& watcher = stage.add(std::make_unique<Watcher>());
        const PetRecord record{.uid = 1,
                               .species = "core.creature.gloamfen_stalker",
                               .skills = std::move(skills),
                               .chassis = {.species = "core.creature.gloamfen_stalker"}};
        auto body = std::make_unique<Pet>(record, 1);
        body->owner = stage.ref<Body>(watcher);
        pet = &stage.add(std::move(body));
        for (int i = 0; i < count; ++i) {
            auto dummy = std::make_unique<Dummy>();
            dummy->place = dummy->post = {distance, 18.0f * static_cast<float>(i % 2 ? -i : i)};
            dummies.push_back(&stage.add(std::move(dummy)));
        }
    }
    void run(float seconds) {
        for (int i = 0; i < static_cast<int>(seconds * 60); ++i) stage.step();
    }
    float dealt() const {
        float sum = 0;
        for (const Dummy* dummy : dummies) sum += dummy->taken;
        return sum;
    }
};

// Within reach of the skill, but not too close for it.
float distance_for(const CompanionSkillDef& skill) {
    return skill.behavior == CompanionMove::dash ? 3.5f * tile_size : 2 * tile_size;
}

std::string what_it_did(const CompanionSkillDef& skill) {
    PetRange range({skill.id}, distance_for(skill), 3);
    const Vec2 before = range.dummies.front()->place, from = range.pet->place;
    range.pet->begin_cast(skill, before);
    while (range.pet->casting()) range.stage.step();
    // Wait until its shots arrive.
    for (int i = 0; i < 12 && !range.stage.friendly_shots.all().empty(); ++i) range.stage.step();
    std::string did;
    auto add = [&]<class... Args>(fmt::format_string<Args...> what, Args&&... args) {
        did += (did.empty() ? "" : ", ") + fmt::format(what, std::forward<Args>(args)...);
    };
    int struck = 0;
    for (const Dummy* dummy : range.dummies) struck += dummy->taken > 0;
    if (struck > 0) add("{:.0f} damage to {} of 3", range.dealt(), struck);
    if (const float pushed = glm::distance(range.dummies.front()->place, before); pushed > 1)
        add("pushes {:.0f} px", pushed);
    if (range.dummies.front()->has_status(Status::chill)) add("slows");
    if (const float moved = glm::distance(range.pet->place, from); moved > 1) add("moves {:.0f} px", moved);
    if (const auto& fields = range.stage.fields.all(); !fields.empty())
        add("leaves {} burning for {:.0f} s", word_of(fields.front().kind), fields.front().seconds);
    if (const int spirits = range.pet->live_summons()) add("calls {}", spirits);
    if (range.pet->haste() > 1) add("{:.0f}% faster", 100 * (range.pet->haste() - 1));
    return did.empty() ? "nothing" : did;
}

// The dummies change sides, as if foes died and others came, so the companion has to reach them again and
// again. It is wounded, so that it also uses skills that require this.
float damage_per_second(const std::vector<std::string>& skills, int dummies) {
    constexpr int groups = 200;
    float seconds = 0;
    PetRange range(skills, 3.5f * tile_size, dummies);
    range.pet->hp = 0.35f * range.pet->max_hp;
    for (int i = 0; i < groups; ++i) {
        const float stands_s = 3 + 5 * glm::fract(0.618f * static_cast<float>(i));
        range.run(stands_s);
        seconds += stands_s;
        for (Dummy* dummy : range.dummies) {
            dummy->post.x *= -1;
            dummy->teleport(dummy->post);
        }
    }
    return range.dealt() / seconds;
}

int show_companions(const Arguments&) {
    const float one = damage_per_second({}, 1), three = damage_per_second({}, 3);
    fmt::print("without a skill, a companion of level 1 deals {:.1f} damage per second\n\n", one);
    fmt::print("{:<18}{:>9}{:>9}   cast once at three dummies\n", "", "alone", "at three");
    for (const CompanionSkillDef& skill : companion_tables().skills)
        fmt::print("{:<18}{:>+8.0f}%{:>+8.0f}%   {}\n", lang::pick(skill.name),
                   100 * (damage_per_second({skill.id}, 1) / one - 1),
                   100 * (damage_per_second({skill.id}, 3) / three - 1), what_it_did(skill));
    return 0;
}

double microseconds_in_a_crowd() {
    constexpr int steps = 600, crowd = 416;
    PetRange range({"core.skill.ground_pound"}, 2 * tile_size, crowd);
    Stage& stage = range.stage;
    for (int i = 0; i < 2; ++i)
        stage.add(std::make_unique<Pet>(range.pet->record(), 1)).owner = range.pet->owner;
    auto fight_on = [&] { range.run(steps * Body::step_s); };
    const double with = bench::milliseconds(fight_on, 5);
    for (Pet& pet : stage.companions) pet.leave();
    return (with - bench::milliseconds(fight_on, 5)) * 1000 / steps;
}

const bench::Measure in_a_crowd{"three companions in a crowd of 416", "µs a step", 30,
                                microseconds_in_a_crowd};

const bench::Command companions{
    "companions", "what each skill of companions does, and what it adds to a fight", show_companions};

}

}
