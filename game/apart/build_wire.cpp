#include "game/apart/build_wire.hpp"

#include "engine/base/number.hpp"
#include "game/hunter/ground_aim.hpp"
#include "game/hunter/hunter_stats.hpp"
#include "game/skills/class_tree.hpp"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <span>

namespace qf {

namespace {

// The reaper's skills have no pattern: their guise is sent in its place.
struct WiredPattern {
    std::optional<SkillPattern> pattern;
    Guise style = Guise::none;
    bool operator==(const WiredPattern&) const = default;
};

// Words are sent as their index in these tables, or as 0 if they have none.
constexpr std::array kinds{SkillKind::none,         SkillKind::melee_arc,     SkillKind::cone,
                           SkillKind::nova,         SkillKind::projectile,    SkillKind::chain,
                           SkillKind::dash_strike,  SkillKind::buff,          SkillKind::field,
                           SkillKind::ground_burst, SkillKind::melee_sequence};
static_assert(kinds.size() + 1 == words<SkillKind>.size(),
              "add the new kind at the end; only projectile_fan is never in a slot");
constexpr std::array<WiredPattern, 10> patterns{{{},
                                                 {SkillPattern::leap_slam},
                                                 {SkillPattern::fire_relay},
                                                 {SkillPattern::line_strike},
                                                 {SkillPattern::crosscut},
                                                 {SkillPattern::omnislash},
                                                 {SkillPattern::runic_combo},
                                                 {{}, Guise::reaper_sweep},
                                                 {{}, Guise::reaper_bolt},
                                                 {{}, Guise::reaper_chain}}};
constexpr std::array<std::string_view, 3> arc_modes{"", "fork", "chain"};
constexpr std::array<std::string_view, 4> runes{"", "rune_of_cinders", "rune_of_echoes", "rune_of_the_gale"};
constexpr std::array kits{ClassKit::melee, ClassKit::mage, ClassKit::rogue};
constexpr std::array effects{ClassFx::none, ClassFx::ignite, ClassFx::chill};

// Where the patterns are in the first section, and its length with each group that may follow them.
constexpr std::size_t first_pattern = 197, bare = 227, with_arcs = 257, with_mastery = 260, with_burn = 262;

// Encoding and decoding go through the same list of fields below: `Writer` writes numbers, `Reader` reads
// them.
class Writer {
public:
    static constexpr bool reads = false;
    std::string line;

    void number(double& value) { put(value); }
    void number(float& value) { put(fmt::format("{:.6g}", value)); }
    void number(int& value) { put(value); }
    void flag(bool& value) { put(value ? 1 : 0); }
    template <std::size_t count, class Word>
    void word(const std::array<Word, count>& table, auto& value) {
        const auto found = std::ranges::find(table, value);
        put(found == table.end() ? 0 : static_cast<int>(found - table.begin()));
    }
    void param(ParamNumbers& params, Param key, float usual) {
        float value = params[key].value_or(usual);
        number(value);
    }

private:
    void put(auto value) { line += fmt::format("{}{}", line.empty() ? "" : ",", value); }
};

class Reader {
public:
    static constexpr bool reads = true;

    explicit Reader(std::string_view section) {
        for (std::size_t from = 0; from <= section.size();) {
            const std::size_t to = std::min(section.find(',', from), section.size());
            fields_.push_back(section.substr(from, to - from));
            from = to + 1;
        }
    }
    std::size_t size() const { return fields_.size(); }
    void go_to(std::size_t field) { next_ = field; }
    bool is_valid() const { return valid_ && next_ == fields_.size(); }

    void number(double& value) { value = take(); }
    void number(float& value) { value = static_cast<float>(take()); }
    void number(int& value) {
        constexpr double most = 1e6;
        const double given = take();
        valid_ = valid_ && std::abs(given) <= most && given == std::floor(given);
        value = valid_ ? static_cast<int>(given) : 0;
    }
    void flag(bool& value) { value = take() != 0; }
    template <std::size_t count, class Word>
    void word(const std::array<Word, count>& table, auto& value) {
        int place = 0;
        number(place);
        valid_ = valid_ && place >= 0 && place < static_cast<int>(count);
        value = table[valid_ ? static_cast<std::size_t>(place) : 0];
    }
    void param(ParamNumbers& params, Param key, float) { params[key] = static_cast<float>(take()); }
    void name(std::string& value) {
        if (next_ < fields_.size()) value = fields_[next_];
        ++next_;
    }

private:
    double take() {
        const std::optional<double> value = parse_number(next_ < fields_.size() ? fields_[next_] : "");
        ++next_;
        valid_ = valid_ && value;
        return valid_ ? *value : 0;
    }

    std::vector<std::string_view> fields_;
    std::size_t next_ = 0;
    bool valid_ = true;
};

// --- statuses: one bit each ---

int bit_of(Status status) { return 1 << static_cast<int>(status); }

void statuses(auto& wire, std::vector<Status>& list) {
    int mask = 0;
    for (Status status : list) mask |= bit_of(status);
    wire.number(mask);
    list.clear();
    for (std::size_t i = 0; i < words<Status>.size(); ++i)
        if (mask & bit_of(static_cast<Status>(i))) list.push_back(static_cast<Status>(i));
}

void status(auto& wire, std::optional<Status>& one) {
    std::vector<Status> list;
    if (one) list.push_back(*one);
    statuses(wire, list);
    one = list.empty() ? std::nullopt : std::optional(list.front());
}

// --- the first section ---

constexpr float usual_radius = 2.5f;

void walk_head(auto& wire, HuntBuild& build) {
    DerivedStats& stats = build.stats;
    wire.word(kits, stats.class_kit);
    wire.word(effects, stats.class_fx);
    wire.flag(build.has_stones);
    wire.number(build.charge.max);
    for (std::string& rune : build.runes) wire.word(runes, rune);
    for (double* number : {&stats.max_hp, &stats.melee_damage, &stats.rend_damage, &stats.skill_damage_mult,
                           &stats.move_speed_mult, &stats.attack_speed_mult, &stats.dodge_recharge_s,
                           &stats.crit_chance, &stats.crit_mult, &stats.leech_pct, &stats.cdr_mult,
                           &stats.phys_reduction, &stats.resist_pct, &stats.status_resist_pct})
        wire.number(*number);
    wire.number(build.charge.per_stack);
}

// The range of a skill. Shots have a speed and a lifetime instead, so the product of both is sent.
void walk_range(auto& wire, SkillDef& skill) {
    using enum SkillKind;
    float nowhere = 0;
    switch (skill.kind) {
        case melee_arc: return wire.param(skill.params, Param::reach, 2.2f);
        case melee_sequence:
        case cone: return wire.param(skill.params, Param::reach, 3);
        case chain:
        case field:
        case ground_burst: return wire.param(skill.params, Param::range, 5);
        case dash_strike: return wire.param(skill.params, Param::dist, 4.5f);
        case projectile: {
            float range = skill.number(Param::speed) * skill.number(Param::lifetime);
            wire.number(range);
            if (wire.reads) skill.params[Param::lifetime] = range;  // divided by its speed later
            return;
        }
        default: wire.number(nowhere);
    }
}

void walk_slot(auto& wire, SkillDef& skill) {
    using enum SkillKind;
    SkillParams& params = skill.params;
    wire.word(kinds, skill.kind);
    const SkillKind kind = skill.kind;
    wire.param(params, Param::cd, 6);
    wire.param(params, Param::mult, 1);
    walk_range(wire, skill);
    wire.param(params, Param::arc_deg, kind == melee_arc ? 90 : 50);
    if (kind == ground_burst)
        wire.param(params, Param::delay, 0.4f);
    else
        wire.param(params, Param::duration, kind == buff ? 5 : 6);
    wire.param(params, kind == ground_burst ? Param::impact_spacing : Param::spread_deg, 0);
    if (kind == ground_burst || kind == melee_sequence)
        wire.param(params, Param::impact_interval, 0);
    else
        wire.param(params, Param::speed, 13);
    if (kind == melee_sequence)
        wire.param(params, Param::finish_mult, 1);
    else
        wire.param(params, Param::dps_mult, 0.4f);
    if (params.pattern == SkillPattern::fire_relay)
        wire.param(params, Param::reach, 2);
    else
        wire.param(params, Param::radius, kind == nova ? 2.6f : usual_radius);
    wire.param(params, kind == chain ? Param::jumps : Param::count, kind == chain ? 3 : 1);
    statuses(wire, skill.applies);
    statuses(wire, skill.consumes);
    wire.number(skill.charge_gain);
    wire.flag(skill.charge_spend);
    wire.flag(params.leech);

    SkillArea spread = skill.spread.value_or(SkillArea()), detonate = skill.detonate.value_or(SkillArea());
    wire.number(spread.radius);
    wire.number(detonate.radius);
    wire.number(detonate.mult);
    if (spread.radius > 0) skill.spread = spread;
    if (detonate.radius > 0) skill.detonate = detonate;
    for (std::size_t i = 0; i < words<Status>.size(); ++i) {
        const auto against = skill.bonus_vs.find(static_cast<Status>(i));
        float bonus = against == skill.bonus_vs.end() ? 1 : against->second;
        wire.number(bonus);
        if (bonus != 1) skill.bonus_vs[static_cast<Status>(i)] = bonus;
    }
    BuffMults mults = params.mults.value_or(BuffMults());
    for (float* mult : {&mults.damage, &mults.move, &mults.attack_speed, &mults.armor, &mults.leech})
        wire.number(*mult);
    if (mults != BuffMults()) params.mults = mults;

    if (wire.reads && kind == projectile && *params[Param::speed] > 0)
        *params[Param::lifetime] /= *params[Param::speed];
}

void walk_patterns(auto& wire, HuntBuild& build) {
    for (SkillDef& skill : build.slots) {
        SkillParams& params = skill.params;
        WiredPattern wired{params.pattern, params.pattern ? Guise::none : params.cast_style};
        wire.word(patterns, wired);
        if (wire.reads) params.pattern = wired.pattern, params.cast_style = wired.style;
    }
}

void walk_first(auto& wire, HuntBuild& build, std::size_t length) {
    walk_head(wire, build);
    for (SkillDef& skill : build.slots) walk_slot(wire, skill);
    wire.number(build.snares);
    walk_patterns(wire, build);
    for (SkillDef& skill : build.slots) {
        status(wire, skill.params.echo_status);
        wire.param(skill.params, Param::echo_radius, 0);
        wire.param(skill.params, Param::echo_mult, 0);
        status(wire, skill.params.priority_status);
    }
    if (length < with_arcs) return;
    for (SkillDef& skill : build.slots) {
        wire.word(arc_modes, skill.params.arc_mode);
        for (Param key : {Param::arc_hops, Param::hops_per_hit, Param::jump_range, Param::arc_falloff})
            wire.param(skill.params, key, 0);
    }
    if (length < with_mastery) return;
    for (int* ranks : {&build.mastery.forks, &build.mastery.chains, &build.mastery.volley})
        wire.number(*ranks);
    if (length < with_burn) return;
    wire.number(build.stats.attack_burn.dps);
    wire.number(build.stats.attack_burn.duration);
}

std::size_t length_of(const HuntBuild& build) {
    if (build.stats.attack_burn.dps > 0) return with_burn;
    if (build.mastery != ProjectileMastery()) return with_mastery;
    const bool arcs = std::ranges::any_of(build.slots, [](const SkillDef& skill) {
        return std::ranges::find(arc_modes, skill.params.arc_mode) > arc_modes.begin() &&
               std::ranges::find(arc_modes, skill.params.arc_mode) != arc_modes.end();
    });
    return arcs ? with_arcs : bare;
}

// --- the sections after it ---

std::string terrain_of(const HuntBuild& build) {
    std::string names = build.slots[0].params.terrain_cast;
    for (std::size_t i = 1; i < build.slots.size(); ++i) names += "," + build.slots[i].params.terrain_cast;
    return names;
}

constexpr float usual_cut_deg = 20, usual_dash_radius = 1.2f;

bool dashes(const SkillDef& skill) {
    return skill.kind == SkillKind::dash_strike && skill.params.pattern != SkillPattern::leap_slam;
}

bool has_modifiers(const SkillDef& skill) {
    const SkillParams& params = skill.params;
    return params[Param::crit_bonus].value_or(0) > 0 ||
           params[Param::cut_arc_deg].value_or(usual_cut_deg) != usual_cut_deg ||
           (dashes(skill) && params[Param::radius].value_or(usual_dash_radius) != usual_dash_radius);
}

void walk_modifiers(auto& wire, HuntBuild& build) {
    for (SkillDef& skill : build.slots) {
        float usual = usual_dash_radius;
        wire.param(skill.params, Param::crit_bonus, 0);
        wire.param(skill.params, Param::cut_arc_deg, usual_cut_deg);
        if (dashes(skill))
            wire.param(skill.params, Param::radius, usual);
        else
            wire.number(usual);
    }
}

void walk_shots(auto& wire, HuntBuild& build) {
    for (ProjectileRecipe& shot : build.shots) {
        wire.number(shot.pierce_hits);
        wire.number(shot.pierce_loss);
        wire.number(shot.fork_count);
        wire.number(shot.fork_spread);
        wire.number(shot.fork_scale);
    }
}

constexpr std::string_view projectiles = "projectiles=", basic_attack = "basic_attack=",
                           advanced_fx = "advanced_fx=";

std::vector<std::string_view> parted(std::string_view text) {
    std::vector<std::string_view> sections;
    for (std::size_t from = 0; from <= text.size();) {
        const std::size_t to = std::min(text.find(';', from), text.size());
        sections.push_back(text.substr(from, to - from));
        from = to + 1;
    }
    return sections;
}

bool read_section(std::string_view section, HuntBuild& build) {
    auto cut = [&](std::string_view label) {
        return section.starts_with(label) ? (section.remove_prefix(label.size()), true) : false;
    };
    const bool shots = cut(projectiles), basic = !shots && cut(basic_attack),
               advanced = !shots && !basic && cut(advanced_fx);
    Reader wire(section);
    if (shots) {
        walk_shots(wire, build);
    } else if (basic) {
        wire.number(build.stats.basic_attack_damage);
        build.stats.basic_attack_attribute = Attribute::intellect;
    } else if (advanced) {
        int mask = 0;
        wire.number(mask);
        for (std::size_t i = 0; i < build.slots.size(); ++i)  // different motifs tell their casts apart
            if (mask & (1 << i)) build.slots[i].params.advanced_fx = static_cast<CastMotif>(i);
    } else {
        walk_modifiers(wire, build);
    }
    return wire.is_valid();
}

// Hunters walk and dash in short steps, so a single absurd distance would keep the program busy forever.
bool has_sane_movement(const HuntBuild& build) {
    constexpr double fastest = 40;  // times the usual speed: some 4000 pixels a second
    const auto is_sane = [](const SkillDef& skill) {
        return std::abs(ground_aim::shape(skill).reach) <= CastGeometry::farthest &&
               std::abs(skill.params.mults.value_or(BuffMults()).move) <= fastest;
    };
    return std::abs(build.stats.move_speed_mult) <= fastest && std::ranges::all_of(build.slots, is_sane);
}

}

HuntBuild hunt_build_of(const BuildSource& hunter, const ProjectileMastery& mastery, int stones, int snares) {
    constexpr int most_snares = 10'000;
    HuntBuild build{.stats = stats::compute(hunter),
                    .has_stones = stones > 0,
                    .snares = std::clamp(snares, 0, most_snares),
                    .mastery = mastery};
    if (const ClassCharge* charge = class_tree(hunter.class_id()).charge()) build.charge = *charge;
    for (std::size_t i = 0; i < build.runes.size(); ++i)
        build.runes[i] = hunter.rune_effect(HuntBuild::sockets[i]);
    // The line has no gear, so the skills include what armour sets add to them.
    const HunterStats worn = compute_hunter_stats(hunter, Balance::hunt);
    const std::span<const std::string> loadout = hunter.skill_loadout();
    for (std::size_t i = 0; i < std::min(loadout.size(), build.slots.size()); ++i) {
        const SkillDef* skill = hunter.node_learned(loadout[i]) ? hunter.skill_def(loadout[i]) : nullptr;
        if (!skill) continue;
        SkillDef& slot = build.slots[i] = *hunter.effective_skill_def(*skill, build.stats.cdr_mult);
        slot.params[Param::mult] = slot.number(Param::mult) * worn.set_bonus(slot);
        build.shots[i] = projectile_arcs::projectile_recipe(build.slots[i].params);
    }
    return build;
}

std::string build_wire::encode(const HuntBuild& given) {
    HuntBuild build = given;
    std::string text;
    auto add = [&](std::string_view label, auto&& walk) {
        Writer wire;
        walk(wire);
        text += fmt::format("{}{}{}", text.empty() ? "" : ";", label, wire.line);
    };
    add("", [&](Writer& wire) { walk_first(wire, build, length_of(build)); });
    text += ";" + terrain_of(build);
    if (std::ranges::any_of(build.slots, has_modifiers))
        add("", [&](Writer& wire) { walk_modifiers(wire, build); });
    if (std::ranges::any_of(build.shots, [](const ProjectileRecipe& shot) { return !shot.empty(); }))
        add(projectiles, [&](Writer& wire) { walk_shots(wire, build); });
    if (build.stats.basic_attack_attribute == Attribute::intellect)
        add(basic_attack, [&](Writer& wire) { wire.number(build.stats.basic_attack_damage); });
    int advanced = 0;
    for (std::size_t i = 0; i < build.slots.size(); ++i)
        if (build.slots[i].params.advanced_fx) advanced |= 1 << i;
    if (advanced != 0) add(advanced_fx, [&](Writer& wire) { wire.number(advanced); });
    return text;
}

std::optional<HuntBuild> build_wire::decode(std::string_view text) {
    const std::vector<std::string_view> sections = parted(text);
    if (sections.size() < 2) return std::nullopt;
    HuntBuild build;
    Reader first(sections[0]), terrain(sections[1]);
    const std::size_t length = first.size();
    if (length != bare && length != with_arcs && length != with_mastery && length != with_burn)
        return std::nullopt;
    first.go_to(first_pattern);  // the meaning of other numbers depends on them
    walk_patterns(first, build);
    first.go_to(0);
    walk_first(first, build, length);
    for (SkillDef& skill : build.slots) terrain.name(skill.params.terrain_cast);
    if (!first.is_valid() || !terrain.is_valid()) return std::nullopt;
    for (SkillDef& skill : build.slots)  // dashes have another default radius
        if (dashes(skill) && skill.params[Param::radius] == usual_radius) skill.params[Param::radius].reset();
    for (std::string_view section : std::span(sections).subspan(2))
        if (!read_section(section, build)) return std::nullopt;
    return has_sane_movement(build) ? std::optional(build) : std::nullopt;
}

}
