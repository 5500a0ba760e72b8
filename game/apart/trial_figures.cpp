#include "game/apart/trial_figures.hpp"

#include "game/apart/trial_visuals.hpp"
#include "game/bosses/make_creature.hpp"
#include "game/combat/cast.hpp"
#include "game/creatures/gait.hpp"
#include "game/lairs/capture_profiles.hpp"
#include "game/lairs/trial.hpp"
#include "game/stage/colours.hpp"
#include "game/stage/countdown.hpp"
#include "game/stage/pieces.hpp"

namespace qf {

namespace {

constexpr float heavy_share = 0.2f;  // of the full health, in one blow

const PlayableLair& lair_of(const TrialState& state) {
    const auto& lairs = lair_chapter().playable.lairs;
    return lairs[static_cast<std::size_t>(
        glm::clamp(state.lair, 0.0f, static_cast<float>(lairs.size() - 1)))];
}

// Makes the foe with that index in the state. In the hall, all except the guardian are wisps that he summons.
std::unique_ptr<Creature> make_foe(std::size_t nth, const TrialState& state) {
    if (nth == 0) return make_guardian(lair_of(state));
    const int room = static_cast<int>(state.room);
    return room > 0 && room <= TrialRooms::last ? make_guard(room, static_cast<int>(nth))
                                                : make_creature("gloamfen_wisp");
}

bool was_caught(std::size_t nth, const TrialUpdate& now) {
    const auto room = static_cast<std::size_t>(glm::clamp(now.state.room, 0.0f, float(TrialRooms::last)));
    return room > 0 && now.lair.caught[(room - 1) * TrialRooms::slots + nth] > 0;
}

// The door and the obstacles in a room of a lair.
std::vector<Piece> furniture_of(const TrialState& now) {
    if (now.exit == Vec2(0)) return {};
    std::vector<Piece> pieces{
        {.picture = now.open > 0 ? "lairs/doors/way_up" : "lairs/doors/way_up_shut", .at = now.exit}};
    for (const Rect& block : now.walls)
        pieces.push_back(
            {.picture = block.size.x > block.size.y ? "lairs/hall/wide_tomb" : "lairs/hall/deep_tomb",
             .at = {block.center().x, block.end().y}});
    return pieces;
}

}

TrialFigures::TrialFigures(Stage& stage, const WornLook& worn, const TrialSkills& skills)
    : stage_(stage),
      skills_(skills),
      shots_(stage, skills),
      casts_(stage, skills, shots_),
      hunter_(stage, worn, skills) {}

void TrialFigures::hear(const TrialUpdate& now, const TrialUpdate& before) {
    shots_.show(now, before);
    if (now.state.tick != before.state.tick) {
        casts_.tell(now, before);
        tell_wound(now.state, before.state);
        for (std::size_t nth = 0; nth < foes_.size(); ++nth) tell_blow(nth, now, before);
    }
    hunter_.show(now, before, casts_, shots_);
    for (std::size_t nth = 0; nth < foes_.size(); ++nth) show_foe(nth, now.state, before.state);
    show_companion(now.state, before.state);
    show_ground(now.state);
}

// --- foes ---

void TrialFigures::dress(Figure& figure, float model, std::unique_ptr<Creature> creature) {
    Stage still;
    const Creature& entered = still.add(std::move(creature));
    still.step();
    const CreatureLook& look = *std::get<const CreatureLook*>(entered.look());
    figure = {.model = model,
              .look = look,
              .skills = {entered.skills().begin(), entered.skills().end()},
              .tint = look.body.tint,
              .name = entered.localized_name(),
              .material = entered.wound_material(),
              .windup_s = entered.numbers.windup_time};
}

void TrialFigures::show_foe(std::size_t nth, const TrialState& now, const TrialState& before) {
    const TrialState::Foe &is = now.foes[nth], &was = before.foes[nth];
    const bool bonded = nth == 0 && now.bonds > 0 && now.room == 0;  // in a lair, caught creatures wait above
    if (is.hp <= 0 && !bonded) return trial_bodies::remove(stage_, trial_bodies::foe(nth));
    Figure& figure = foes_[nth];
    const float model = bonded ? -2 : now.lair * TrialRooms::slots + now.room;
    if (figure.model != model) {
        dress(figure, model, make_foe(nth, now));
        const auto follower = bonded ? capture_profiles::guardian(lair_of(now), is.max_hp) : std::nullopt;
        if (follower) figure.look.body.place.scale *= follower->scale;
    }
    CreatureLook& look = figure.look;
    const int level = Trial::level_of_foes(static_cast<int>(now.level), static_cast<int>(now.round));
    if (look.tag->level != level) look.tag.edit().level = level;

    look.body.anim.step(trial_tick_s);
    figure.motion.step(trial_tick_s);
    pose(figure, is);
    if (figure.acts_s <= 0)
        walk(figure, was.hp > 0 || before.bonds > 0 ? is.at - was.at : Vec2(0), now.hunter - is.at);
    look.body.pose = figure.motion.pose(look.tag->body_radius);
    look.body.tint = figure.flash.on(figure.tint);
    figure.flash.step(trial_tick_s);
    look.health = is.max_hp > 0 ? is.hp / is.max_hp : 1;
    look.fights = now.result == 0 && !bonded;
    look.ally = bonded;
    trial_bodies::place(stage_, trial_bodies::foe(nth), bonded ? Side::hunters : Side::creatures, is.at,
                        look);
}

// Shows a blow with its windup, and plays its sound.
void TrialFigures::pose(Figure& figure, const TrialState::Foe& is) {
    figure.acts_s = counted_down(figure.acts_s, trial_tick_s);
    if (std::exchange(figure.blow, is.blow) == is.blow || is.blow == 0) return;
    const std::size_t place = TrialBlow::skill(is.blow);
    const CreatureSkill* skill =
        place > 0 && place <= figure.skills.size() ? &figure.skills[place - 1] : nullptr;
    const bool winds_up = is.blow > 0;
    const float windup_s = skill && skill->windup > 0 ? skill->windup : figure.windup_s;
    figure.acts_s = winds_up ? windup_s : skill ? skill->recovery : 0.4f;
    AnimState& anim = figure.look.body.anim;
    const std::string own = std::string(skill ? skill->name : "") + (winds_up ? "_windup" : "_release");
    const bool has_own = anim.set() && anim.set()->has(own);
    anim.play_phase(has_own ? std::string_view(own) : winds_up ? "lunge" : "attack", figure.acts_s);
    if (winds_up && skill && skill->sound) stage_.tell(PlaySfx{*skill->sound, is.at, -7});
}

void TrialFigures::walk(Figure& figure, Vec2 step, Vec2 to_foe) {
    constexpr float steps_per_tick = 2;
    const auto [walks, clip] = show_gait(figure.look, step / steps_per_tick);
    if (!walks && to_foe.x != 0) figure.look.body.place.flip = to_foe.x < 0;
    figure.look.body.anim.play(clip);
}

void TrialFigures::show_companion(const TrialState& now, const TrialState& before) {
    if (now.companion == Vec2(0)) return trial_bodies::remove(stage_, trial_bodies::companion);
    if (companion_.model < 0) {
        dress(companion_, 0, make_creature("gloamfen_wisp"));
        companion_.look.ally = true;
    }
    companion_.look.body.anim.step(trial_tick_s);
    walk(companion_, before.companion == Vec2(0) ? Vec2(0) : now.companion - before.companion, {0, 0});
    trial_bodies::place(stage_, trial_bodies::companion, Side::hunters, now.companion, companion_.look);
}

// --- wounds ---

void TrialFigures::tell_wound(const TrialState& now, const TrialState& before) {
    const float lost = before.hp - now.hp;
    if (lost <= 0 || now.max_hp <= 0) return;
    const auto by = static_cast<std::size_t>(glm::clamp(now.struck_by, 0.0f, float(foes_.size())));
    const Vec2 from = by > 0 ? now.foes[by - 1].at : now.hunter, way = direction_of(now.hunter - from);
    const bool falls = now.hp <= 0;
    stage_.tell(Struck{.who = trial_bodies::hunter,
                       .at = now.hunter,
                       .direction = way,
                       .share = lost / now.max_hp,
                       .fatal = falls});
    stage_.tell(WoundContact{.who = trial_bodies::hunter,
                             .at = now.hunter,
                             .direction = way,
                             .heavy = falls || lost >= heavy_share * now.max_hp});
    if (lost >= 0.5f)  // less would be shown as 0
        stage_.tell(DamageNumber{now.hunter - Vec2(0, 20), lost, Color(0xff8a7a)});
    stage_.tell(PlaySfx{Sfx::player_hurt, now.hunter, -8});
    stage_.tell(Shake{4, now.hunter});
    if (falls) stage_.tell(HunterFell{trial_bodies::hunter, by > 0 ? foes_[by - 1].name : Bilingual(), ""});
}

// Being caught isn't a wound. Burning shows damage numbers, but no hits.
void TrialFigures::tell_blow(std::size_t nth, const TrialUpdate& now, const TrialUpdate& before) {
    const TrialState::Foe &is = now.state.foes[nth], &was = before.state.foes[nth];
    const float lost = was.hp - is.hp;
    const bool bonded = nth == 0 && now.state.bonds > 0;
    if (lost <= 0 || (is.hp <= 0 && (bonded || was_caught(nth, now)))) return;
    if (is.hp <= 0) return fall(nth, now.state, before.state);
    const Vec2 way = direction_of(was.at - now.state.hunter);
    const bool heavy = lost >= heavy_share * is.max_hp;
    stage_.tell(DamageNumber{was.at - Vec2(0, 18), lost, colours::damage});
    const bool direct = is.flash > 0 && now.state.tick + is.flash > before.state.tick + was.flash;
    if (!direct) return;
    const BodyId who = trial_bodies::foe(nth);
    foes_[nth].motion.hit(way, heavy);
    foes_[nth].flash.begin(0.65f, foes_[nth].look.tag->rank >= CreatureRank::boss);
    stage_.tell(Struck{.who = who, .at = was.at, .direction = way, .share = lost / is.max_hp});
    stage_.tell(WoundContact{
        .who = who, .at = was.at, .direction = way, .material = foes_[nth].material, .heavy = heavy});
    stage_.tell(PlaySfx{Sfx::hit, was.at, -12});
}

// Kills a real creature in the foe's place, so that its death looks like any other.
void TrialFigures::fall(std::size_t nth, const TrialState& now, const TrialState& before) {
    const TrialState::Foe& was = before.foes[nth];
    if (now.result == 1 && nth > 0 && now.foes[nth].flash <= 0) return;  // guards leave with their guardian
    auto body = make_foe(nth, before);
    body->place = was.at;
    body->spawn_level_override = std::max(static_cast<int>(now.level), 1);
    Creature& falls = stage_.add(std::move(body));
    const Vec2 way = direction_of(was.at - now.hunter);
    falls.face(-way);
    falls.hp = was.hp;
    falls.take_damage({.amount = was.hp, .direction = way});
}

// --- the ground ---

void TrialFigures::show_ground(const TrialState& now) {
    stage_.show<Pieces>().of["lair"] = furniture_of(now);
    stage_.telegraphs.show(warnings_in(now), stage_.seconds());
    stage_.fields.show(fields_in(now));
}

std::vector<TelegraphRow> TrialFigures::warnings_in(const TrialState& now) const {
    constexpr float closes_ticks = 15;
    std::vector<TelegraphRow> warnings;
    for (const TrialState::Hazard& hazard : now.hazards) {
        if (hazard.life <= 0 || hazard.active != 0) continue;
        const auto place = glm::round(glm::clamp(hazard.at, Vec2(0), Vec2(1000)));  // each has its own handle
        warnings.push_back(
            {.handle = static_cast<TelegraphHandle>(place.x + 1001 * place.y),
             .ground = Footprint::circle(hazard.at, hazard.radius),
             .lands = stage_.seconds() + hazard.delay * trial_tick_s,
             .duration = std::max(hazard.delay, std::max(now.windup, closes_ticks)) * trial_tick_s,
             .theme = foes_[0].look.tag->design,
             .color = Telegraphs::amber});
    }
    return warnings;
}

// The full duration of a field is the time that was left when it was first reported.
std::vector<HazardField> TrialFigures::fields_in(const TrialState& now) const {
    std::vector<HazardField> fields;
    auto add = [&](HazardField field, float ticks_left) {
        const std::span<const HazardField> before = stage_.fields.all();
        const auto known = std::ranges::find(before, field.at, &HazardField::at);
        field.seconds = known == before.end() ? ticks_left * trial_tick_s : known->seconds;
        field.until = stage_.real_time + ticks_left * trial_tick_s;
        fields.push_back(std::move(field));
    };
    for (const TrialState::Hazard& hazard : now.hazards)
        if (hazard.life > 0 && hazard.active != 0)
            add({.at = hazard.at, .radius = hazard.radius, .kind = FieldKind::mire}, hazard.life);
    const SkillDef* skill = skills_.last(SkillKind::field);
    for (const TrialState::Visual& seen : now.visuals) {
        if (seen.left <= 0 || kind_of(seen) != TrialVisual::field) continue;
        HazardField own{.at = seen.from, .radius = seen.radius, .side = Side::hunters};
        if (skill) {
            own.kind = from_word<FieldKind>(skill->params.field_kind).value_or(FieldKind::fire);
            own.flames = row_of(skill->params.element).damage;
            own.guise = skill->params.cast_style;
        }
        add(std::move(own), seen.left);
    }
    return fields;
}

}
