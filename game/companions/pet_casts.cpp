/*
 * Chooses a companion's skill, winds it up and carries out the blow. ready_skill() picks one that
 * suits the foe, begin_cast() fixes its aim in cast_ and shows a warning, and strike() takes that
 * cast, sets the cooldowns and passes it to bite() or execute(). execute() works out the damage
 * once and hands it to the function for the skill's behaviour. Direct hits are built by hit_of(),
 * which credits them to the hunter if there is one on the stage, as do shots and fields through
 * striker().
 */
#include "game/combat/projectile.hpp"
#include "game/combat/use_skill.hpp"
#include "game/companions/pet.hpp"
#include "game/creatures/creature.hpp"
#include "game/stage/colours.hpp"

#include <algorithm>

// What a companion does to its foes. In content files, lengths are in tiles and short times in ticks.
namespace qf {

namespace {

// Thirty ticks make a second, so a windup of 12 ticks takes 0.4 s.
constexpr float tick_s = 1.0f / 30;
// Share of its damage that a skill with a field deals at once. The field deals the same every second.
constexpr float leaves_on_ground = 0.5f;
constexpr float dash_half_width = 1.2f * tile_px;
constexpr float least_radius = 8;

const ElementRow& element_of(const CompanionSkillDef& skill) {
    // A damage type that can't be read counts as physical, so a skill has an element in any case.
    return row_of(from_word<DamageType>(skill.damage_type).value_or(DamageType::physical));
}

FieldKind field_of(DamageType type) {
    // Earth also decides the look of the impact: cast_field() shows a slam of stone for it and a
    // burst for the other kinds.
    if (type == DamageType::physical) return FieldKind::earth;
    const bool is_wet = type == DamageType::venom || type == DamageType::water;
    return is_wet ? FieldKind::mire : FieldKind::fire;
}

float impact_radius(const CompanionSkillNumbers& numbers) {
    // The first radius that is given wins, even if a later one is larger. With none, it is 2.5
    // tiles. This one value sets the warned area, the reach of the impact and its picture, so they
    // change together.
    for (const std::optional<float>& radius :
         {numbers.impact_radius_m, numbers.quake_radius_m, numbers.field_radius_m})
        if (radius) return std::max(*radius * tile_px, least_radius);
    return 2.5f * tile_px;
}

float field_radius(const CompanionSkillNumbers& numbers) {
    // Separate from impact_radius(), so a small impact can leave a wide field: an impact radius of
    // 1 and a field radius of 3 give just that.
    return std::max(numbers.field_radius_m.value_or(2.2f) * tile_px, least_radius);
}

int most_summons(const CompanionSkillNumbers& numbers) {
    // A cap of 0 still allows one spirit. Both the choice of the skill and the summoning use this
    // limit, so they agree on when there is room.
    return std::max(static_cast<int>(numbers.summon_cap), 1);
}

// Great ones can't be pushed.
bool can_be_pushed(const Body& foe) {
    const auto* creature = dynamic_cast<const Creature*>(&foe);
    return !creature || !creature->is_boss();
}

bool is_about_to_pounce(const Body& foe) {
    const auto* creature = dynamic_cast<const Creature*>(&foe);
    return creature && creature->phase() == CreaturePhase::windup && creature->cast().skill &&
           creature->cast().skill->leap;
}

}

// --- the choice ---

float Pet::cooldown_of(const CompanionSkillDef& skill) const {
    const auto running = cooldowns_.find(&skill);
    // No entry means that the skill is ready, which is why clear_fight() can simply erase entries.
    return running == cooldowns_.end() ? 0 : running->second;
}

int Pet::live_summons() const {
    // Spirits are looked up, not just counted, because references to those that have gone stay in
    // the list until the next summoning.
    return static_cast<int>(
        std::ranges::count_if(summons_, [this](Ref<Pet> spirit) { return stage().find(spirit) != nullptr; }));
}

const CompanionSkillDef* Pet::ready_skill(const Body& foe) const {
    // The order of the plan is the order of preference: the first skill that is both recharged and
    // wanted is taken, even if a later one would hit harder.
    for (const CompanionSkillDef* skill : plan_.definitions)
        if (cooldown_of(*skill) <= 0 && is_wanted(*skill, foe)) return skill;
    return nullptr;
}

bool Pet::is_wanted(const CompanionSkillDef& skill, const Body& foe) const {
    const CompanionSkillNumbers& numbers = skill.numbers;
    const float distance = glm::distance(foe.place, place);
    switch (skill.behavior) {
        case CompanionMove::buff: {
            if (haste_left_ > 0) return false;
            if (!numbers.trigger_below_hp_pct) return true;
            // Multiplied out to avoid dividing by max_hp. With a trigger of 40 and a maximum of
            // 50, the skill is wanted at 20 health or less.
            return 100 * hp <= *numbers.trigger_below_hp_pct * max_hp &&
                   std::ranges::find(used_once_, &skill) == used_once_.end();
        }
        case CompanionMove::summon: return live_summons() < most_summons(numbers);
        // Adding the foe's radius measures the reach to its edge, so large foes can be struck from
        // further away.
        case CompanionMove::melee_arc: return distance <= numbers.reach_m * tile_px + foe.body_radius;
        case CompanionMove::dash:
            // A foe closer than two tiles is left to other skills, since a dash would carry the
            // companion past it.
            return distance >= 2 * tile_px && distance <= numbers.dash_range_m * tile_px;
        default:
            // A skill that strikes along a line is held back until the foe is within that line.
            // The others use the usual reach of 10 tiles.
            return distance <= (numbers.line_length_m > 0 ? numbers.line_length_m : usual_reach_m) * tile_px;
    }
}

// --- from the decision to the blow ---

void Pet::begin_cast(const CompanionSkillDef& skill, Vec2 at) {
    // Aim is fixed here, so a foe that moves during the windup isn't followed. A point right under
    // the companion gives no direction, and it then faces right.
    cast_ = {.skill = &skill, .at = at, .direction = at == place ? Vec2(1, 0) : direction_of(at - place)};
    // The lower limit applies before haste: 12 ticks at a haste of 1.25 take 0.32 s, while 2 ticks
    // are raised to 0.1 s and then become 0.08 s. The windup must begin before warn(), which uses
    // the time left as the length of the warning.
    begin_windup(std::max(skill.numbers.windup_ticks * tick_s, 0.1f) / haste_);
    const std::optional<Footprint> ground = ground_of(cast_);
    if (skill.telegraph && ground) warn(*ground, element_of(skill).colour);
}

// Players must see what will hurt them, and only that. On their own side, the companion shows gathering
// power, like a mount.
void Pet::warn(const Footprint& ground, Color colour) {
    if (side == Side::creatures) {
        stage().telegraphs.raise({.ground = ground, .duration = windup_left_, .color = colour});
        return;
    }
    // A lane leads away from the companion, so the power gathers around its body. Other shapes are
    // shown at their own place and size.
    const bool leads_away = ground.shape == Footprint::Shape::lane;
    stage().tell(CastEffect{.shape = CastShape::mount_charge,
                            .who = id(),
                            .at = leads_away ? place : ground.at,
                            .radius = leads_away ? 2 * body_radius : ground.radius,
                            .life = windup_left_,
                            .tint = colour});
}

// The area that it warns about; none for skills that strike no ground.
std::optional<Footprint> Pet::ground_of(const Cast& cast) const {
    const CompanionSkillNumbers& numbers = cast.skill->numbers;
    switch (cast.skill->behavior) {
        case CompanionMove::melee_arc:
            // cast_arc() tests foes against this same shape, so a change here alters the blow as
            // well as the warning.
            return Footprint::sector(place, cast.direction, numbers.reach_m * tile_px,
                                     glm::radians(numbers.arc_deg));
        case CompanionMove::dash:
            return Footprint::lane(place, place + cast.direction * (numbers.dash_range_m * tile_px),
                                   dash_half_width);
        case CompanionMove::aoe_field:
        case CompanionMove::channel:
            // With a line length, the impact radius becomes half the width of the lane, as
            // spots_of() sets its impacts along the middle of it.
            if (numbers.line_length_m > 0)
                return Footprint::lane(place, place + cast.direction * (numbers.line_length_m * tile_px),
                                       impact_radius(numbers));
            return Footprint::circle(cast.at, impact_radius(numbers));
        default: return std::nullopt;
    }
}

void Pet::strike() {
    // Taken out before anything else happens, so casting() is already empty while the blow is
    // carried out. The copy keeps the aim.
    const Cast cast = std::exchange(cast_, {});
    const float recovery =
        cast.skill ? std::max(cast.skill->numbers.recovery_ticks * tick_s, 0.2f) : record_.chassis.attack_cd;
    // 9 ticks of recovery are 0.3 s, and a haste of 1.5 makes that 0.2 s. The blow is then shown
    // for 0.2 s too, as it never outlasts the recovery.
    cooldown_ = recovery / haste_;
    release_left_ = std::min(cooldown_, 0.25f);
    look_.body.anim.play_phase("attack", release_left_);
    motion_.recoil(cast.direction, false);
    if (!cast.skill) return bite();
    // Set before execute(), so a skill that grants haste doesn't shorten its own cooldown. For
    // example, 8 s with an effect of 0.9 and a haste of 1.2 become 6 s.
    cooldowns_[cast.skill] = std::max(cast.skill->numbers.cooldown_s, 0.5f) * plan_.effects.cooldown / haste_;
    execute(cast);
}

// Also hits a foe that has stepped back a little.
void Pet::bite() {
    constexpr float follows_px = 4;
    // The target may have died or left during the windup. The lunge then hits nothing, but its
    // recovery has been spent.
    Body* foe = stage().find_living(target_);
    if (!foe) return;
    const Vec2 way = foe->place - place;
    // With a reach of 20 and a foe of radius 6, the blow lands at up to 30 between their centres.
    if (glm::length(way) > record_.chassis.attack_reach + foe->body_radius + follows_px) return;
    foe->take_damage(hit_of(nullptr, damage_, direction_of(way)));
}

const Body& Pet::striker() const {
    const Body* hunter = stage().find(owner);
    return hunter ? *hunter : *this;
}

// Its damage numbers have their own colours, so that players can tell them from their own.
Hit Pet::hit_of(const CompanionSkillDef* skill, float amount, Vec2 direction) const {
    static constexpr ElementRow teeth{.damage = DamageType::physical, .colour = colours::cyan};
    const ElementRow& element = skill ? element_of(*skill) : teeth;
    return {.amount = amount,
            .direction = direction,
            .type = element.damage,
            .colour = element.colour,
            .source = stage().ref(striker()),
            .by = skill ? std::string_view(skill->id) : "blow"};
}

void Pet::execute(const Cast& cast) {
    const CompanionSkillDef& skill = *cast.skill;
    const auto resonance = plan_.effects.damage.find(skill.id);
    // A skill without an entry in the plan's effects keeps its plain damage. A damage_ of 20, a
    // coefficient of 1.5 and an entry of 1.2 give 36.
    const float damage = damage_ * skill.numbers.damage_coeff *
                         (resonance == plan_.effects.damage.end() ? 1 : resonance->second);
    // From those 36, a skill with a field deals 18 at once, and cast_field() receives another 18
    // for each second on the ground.
    const float impact = skill.numbers.field_duration_s ? damage * leaves_on_ground : damage;
    switch (skill.behavior) {
        case CompanionMove::melee_arc: cast_arc(cast, impact); break;
        case CompanionMove::projectile: cast_projectile(cast, impact); break;
        case CompanionMove::aoe_field:
        case CompanionMove::channel: cast_field(cast, impact, damage * leaves_on_ground); break;
        case CompanionMove::dash: cast_dash(cast, impact); break;
        case CompanionMove::buff: cast_buff(skill); break;
        case CompanionMove::summon: cast_summon(skill); break;
    }
    // Told last, so after a dash the name appears where the companion has arrived.
    stage().tell(SkillName{place - Vec2(0, 26), skill.id, element_of(skill).colour});
}

// --- kinds of skills ---

bool Pet::is_stalker(const PetRecord& pet) { return pet.chassis.species == "core.creature.gloamfen_stalker"; }

void Pet::cast_arc(const Cast& cast, float damage) {
    const CompanionSkillNumbers& numbers = cast.skill->numbers;
    const ElementRow& element = element_of(*cast.skill);
    // Never empty here, since ground_of() returns a sector for each melee_arc, the only behaviour
    // that leads to this function.
    const Footprint ground = *ground_of(cast);
    const bool stalks = is_stalker(record_);
    bool struck = false;
    for (Body& foe : stage().foes_of(*this)) {
        if (!ground.touches(foe.place, foe.body_radius)) continue;
        struck = true;
        // Kept so that the chill below follows only a hit that really cost the foe health.
        const float hp_before = foe.hp;
        // Checked before the damage, while the foe is still in the windup of its leap. It applies
        // only when no hunter is found on the stage.
        if (stalks && !stage().find(owner) && numbers.pounce_interrupt_s > 0 && is_about_to_pounce(foe))
            foe.apply_status(Status::stagger, 0, numbers.pounce_interrupt_s);
        foe.take_damage(hit_of(cast.skill, damage, cast.direction));
        if (stalks && exhibition && numbers.exhibition_chill_s > 0 && foe.hp < hp_before)
            foe.apply_slow(numbers.exhibition_chill_s);
    }
    // Healing depends on the damage of one hit, not on the number of foes: 30 damage at 20 percent
    // restores 6, whether one or five were struck. A resting companion must stay at 0 health.
    if (struck && !resting()) hp = std::min(hp + damage * numbers.blood_leech_pct / 100, max_hp);
    stage().tell(PlaySfx{Sfx::swing, place, -10});
    stage().tell(BladeArc{.who = id(),
                          .at = place,
                          .direction = cast.direction,
                          .reach = ground.radius,
                          .arc_deg = numbers.arc_deg,
                          .tone = element.tone});
}

void Pet::cast_projectile(const Cast& cast, float damage) {
    const CompanionSkillNumbers& numbers = cast.skill->numbers;
    const ElementRow& element = element_of(*cast.skill);
    const int count = std::max(static_cast<int>(numbers.projectile_count), 1);
    const float spread = count > 1 ? glm::radians(numbers.spread_deg) : 0;
    const Vec2 muzzle = place + Vec2(0, -8) + cast.direction * 8.0f;
    for (int i = 0; i < count; ++i) {
        // Spreads the shots evenly about the aim: three shots over 30 degrees turn by -15, 0 and
        // 15. A single shot has no spread, and the lower limit of 1 prevents a division by zero.
        const float turn =
            spread * (static_cast<float>(i) / static_cast<float>(std::max(count - 1, 1)) - 0.5f);
        auto shot = std::make_unique<Projectile>(
            ShotMaterial{element.damage, element.tone, element.shot, element.trail});
        shot->set_shooter(striker(), true, cast.skill->id);
        shot->place = muzzle;
        shot->velocity =
            direction_at(angle_of(cast.direction) + turn) * (numbers.projectile_speed_mps * tile_px);
        shot->damage = damage;
        shot->lifetime = 2;
        // Set for each shot but the middle one. With four shots, the second counts as the middle.
        shot->compact_flight = i != (count - 1) / 2;
        stage().add(std::move(shot));
    }
    stage().tell(PlaySfx{Sfx::bolt, place, -10});
    stage().tell(Orbital{.at = muzzle, .colour = element.colour});
}

// The places it strikes: along a line, scattered around the point it is aimed at, or that point.
std::vector<Vec2> Pet::spots_of(const Cast& cast) const {
    const CompanionSkillNumbers& numbers = cast.skill->numbers;
    std::vector<Vec2> spots;
    if (numbers.line_length_m > 0) {
        const float apart = std::max(
            numbers.field_radius_m.value_or(numbers.line_width_m.value_or(2)) * tile_px, least_radius);
        // A line of 6 tiles with spots 2 tiles apart gets three, centred at 1, 3 and 5 tiles. A
        // remainder is dropped, so 5 tiles get two, but there is at least one.
        const int count = std::max(static_cast<int>(numbers.line_length_m * tile_px / apart), 1);
        for (int i = 0; i < count; ++i)
            spots.push_back(place + cast.direction * (apart * (static_cast<float>(i) + 0.5f)));
        return spots;
    }
    constexpr float scatter = 1.6f * tile_px;
    for (int i = 0; i < static_cast<int>(numbers.meteor_count); ++i) {
        // Two separate draws in a fixed order. As arguments of one call they could be drawn in
        // either order, and the same seed might give other places.
        const float x = stage().rng.range(-scatter, scatter), y = stage().rng.range(-scatter, scatter);
        spots.push_back(cast.at + Vec2(x, y));
    }
    // The result must never be empty, because cast_field() divides by its size.
    if (spots.empty()) spots.push_back(cast.at);
    return spots;
}

void Pet::cast_field(const Cast& cast, float damage, float damage_per_second) {
    const CompanionSkillDef& skill = *cast.skill;
    const CompanionSkillNumbers& numbers = skill.numbers;
    const ElementRow& element = element_of(skill);
    const std::vector<Vec2> spots = spots_of(cast);
    // Damage is divided among the spots: 40 over four spots is 10 each, and only a foe within
    // reach of all four takes 40. The fields share theirs in the same way.
    const float radius = impact_radius(numbers), share = 1 / static_cast<float>(spots.size());
    for (Vec2 spot : spots) {
        for (Body& foe : stage().foes_of(*this)) {
            if (glm::distance(foe.place, spot) > radius + foe.body_radius) continue;
            // A foe exactly on the spot has no direction away from it, so it is pushed the way the
            // cast was aimed.
            const Vec2 away = foe.place == spot ? cast.direction : direction_of(foe.place - spot);
            // Without damage there is no hit, but the push and the slowing below still work.
            if (damage > 0) foe.take_damage(hit_of(&skill, damage * share, away));
            if (numbers.knockback_m > 0 && can_be_pushed(foe)) foe.shove(away, numbers.knockback_m * tile_px);
            if (numbers.slow_pct > 0) foe.apply_slow(1);
        }
        if (numbers.field_duration_s.value_or(0) > 0)
            stage().fields.lay(stage(), {.at = spot,
                                         .radius = field_radius(numbers),
                                         .seconds = *numbers.field_duration_s,
                                         .damage_per_second = damage_per_second * share,
                                         .kind = field_of(element.damage),
                                         .flames = element.damage,
                                         .side = side,
                                         .source = stage().ref(striker()),
                                         .by = skill.id});
        if (field_of(element.damage) == FieldKind::earth)
            stage().tell(BruteSlam{.at = spot, .radius = radius, .stone = true});
        else
            stage().tell(CastEffect{.shape = burst_shape(skill.id, CastShape::shockwave),
                                    .who = id(),
                                    .at = spot,
                                    .radius = radius,
                                    .tone = element.tone});
        stage().tell(Orbital{.at = spot, .count = 5, .radius = 12, .life = 0.35f, .colour = element.colour});
    }
    stage().tell(PlaySfx{Sfx::bolt, place, -8});
    stage().tell(Shake{2, place});
}

void Pet::cast_dash(const Cast& cast, float damage) {
    constexpr int parts = 8;
    const ElementRow& element = element_of(*cast.skill);
    const Vec2 from = place, part = cast.direction * (cast.skill->numbers.dash_range_m * tile_px / parts);
    // Moves in eighths of the range and stops before the first part that isn't walkable. With a
    // range of 4 tiles and the point at 2.5 blocked, it ends at 2.
    for (int i = 0; i < parts && stage().world.is_walkable(place + part); ++i) place += part;
    // Built from the way really covered, so a dash cut short by a wall doesn't strike foes beyond
    // it.
    const Footprint way = Footprint::lane(from, place, dash_half_width);
    if (damage > 0)
        for (Body& foe : stage().foes_of(*this))
            if (way.touches(foe.place, foe.body_radius))
                foe.take_damage(hit_of(cast.skill, damage, cast.direction));
    stage().tell(PlaySfx{Sfx::swing, place, -10});
    stage().tell(CastEffect{.shape = CastShape::ribbon_streak,
                            .who = id(),
                            .at = from,
                            .to = place,
                            .life = 0.25f,
                            .width = 6,
                            .tone = element.tone});
    stage().tell(CastEffect{
        .shape = CastShape::shockwave, .who = id(), .at = place, .radius = 26, .tone = element.tone});
}

void Pet::cast_buff(const CompanionSkillDef& skill) {
    const CompanionSkillNumbers& numbers = skill.numbers;
    haste_left_ = std::max(numbers.duration_s, 1.0f);
    // The larger bonus counts, they aren't added: 30 and 20 percent give 1.3. This haste divides
    // windups, recoveries and cooldowns.
    haste_ = 1 + std::max(numbers.attack_speed_pct, numbers.cast_speed_pct) / 100;
    if (numbers.once_per_fight > 0) used_once_.push_back(&skill);
    stage().tell(PlayUi{Sfx::capture, -16});
    stage().tell(Aura{
        .who = id(), .tone = element_of(skill).tone, .radius = 18, .life = haste_left_, .orbit_ribbons = 2});
}

// Weaker images of itself, which have no skills and aren't kept.
void Pet::cast_summon(const CompanionSkillDef& skill) {
    constexpr float power = 0.35f, scatter = tile_px;
    constexpr int weakest_pct = 10;
    const CompanionSkillNumbers& numbers = skill.numbers;
    // Spirits that are gone must be dropped first, or they would take up room. With a cap of 3 and
    // two alive, a skill that calls two adds just one.
    std::erase_if(summons_, [this](Ref<Pet> spirit) { return !stage().find(spirit); });
    const int room = most_summons(numbers) - static_cast<int>(summons_.size());
    const int count = std::min(std::max(static_cast<int>(numbers.summon_count), 1), room);
    PetRecord image{.uid = -1, .name = record_.name, .species = record_.species, .bundle = record_.bundle};
    // A roll of 120 gives spirits 42, and one of 20 would give 7 but is raised to 10. Level and
    // body stay the same, so the roll is what makes them weaker.
    image.roll_pct =
        std::max(static_cast<int>(std::lround(power * static_cast<float>(record_.roll_pct))), weakest_pct);
    image.chassis = record_.chassis;
    for (int i = 0; i < count; ++i) {
        auto spirit = std::make_unique<Pet>(image, level_);
        spirit->spirit_ = true;
        spirit->life_left_ = std::max(numbers.summon_lifetime_s, 1.0f);
        // With the same owner, a spirit's hits are credited to the same hunter as its summoner's.
        spirit->owner = owner;
        spirit->side = side;
        const float x = stage().rng.range(-scatter, scatter), y = stage().rng.range(-scatter, scatter);
        spirit->place = stage().world.slide_walkable(place, place + Vec2(x, y));
        // The spirit must be fully set up by now: its pointer is moved to the stage, and only the
        // reference in summons_ remains for dismiss_summons().
        summons_.push_back(stage().ref(stage().add(std::move(spirit))));
        stage().tell(CastEffect{.shape = CastShape::ring,
                                .at = place + Vec2(x, y),
                                .radius = 14,
                                .tone = element_of(skill).tone});
    }
}

}
