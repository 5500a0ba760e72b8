#include "game/companions/pet.hpp"
#include "game/creatures/archetypes.hpp"
#include "game/creatures/gait.hpp"
#include "game/frames/actor_frames.hpp"
#include "game/frames/enemy_art.hpp"

namespace qf {

namespace {

constexpr std::string_view orun = "fen_bells.creature.orun";
constexpr Color bond(0.8f, 1.025f, 1.15f), unknown_bond(0.6f, 1.05f, 1.3f), rests(0.42f, 0.62f, 0.72f);
constexpr float spirit_alpha = 0.62f;

const std::string& bundle_of(const PetRecord& pet) {
    return pet.chassis.bundle.empty() ? pet.bundle : pet.chassis.bundle;
}

const Archetype& kind_of(const CaptureProfile& body) { return archetype_of(kind_from_word(body.archetype)); }

// The kind whose pictures it uses if nothing else defines its look.
const Archetype& drawn_kind_of(const CaptureProfile& body) {
    return archetype_of(kind_from_word(body.visual_rig.value_or(body.archetype)));
}

// If record and body name different species, the companion isn't drawn as either great one.
bool is_consistent(const PetRecord& pet) {
    return pet.species.empty() || pet.chassis.species.empty() || pet.species == pet.chassis.species;
}

// The key under which to look for its pictures among those of great ones. Most companions have none there.
std::string_view boss_of(const PetRecord& pet) {
    const CaptureProfile& body = pet.chassis;
    const std::string& species = pet.species.empty() ? body.species : pet.species;
    const Archetype& kind = kind_of(body);
    if (kind.kind == CreatureKind::guardian) return species == orun ? "dungeon_orun" : "";
    if (!is_consistent(pet)) return "";
    if (!body.boss_art.empty()) return body.boss_art;
    // Captured before `boss_art` was recorded: its species says how it looks, or its kind if the species was
    // generated or is unknown.
    const bool by_kind =
        species.starts_with("gen.creature.") || (species.empty() && kind.end == GreatEnd::pair);
    const std::string_view captured = by_kind ? kind.boss_art : enemy_art::captured_boss_key(species);
    return captured.empty() ? std::string_view(bundle_of(pet)) : captured;
}

}

const FrameSet* Pet::frames_for(const PetRecord& pet) {
    const CaptureProfile& body = pet.chassis;
    if (const FrameSet* boss = enemy_art::boss_frames(boss_of(pet))) return boss;
    if (kind_of(body).kind == CreatureKind::guardian)
        return sprites::wisp_frames();  // only Orun has pictures
    if (const FrameSet* own = bundle_art::frames_for(bundle_of(pet))) return own;
    return sprites::creature_frames(drawn_kind_of(body).art);
}

Color Pet::species_tint(const CaptureProfile& body, const FrameSet* frames) {
    const std::vector<float>& tint = body.tint;
    return visual_tint(frames, tint.size() < 3 ? Color() : Color(tint[0], tint[1], tint[2]));
}

// A captured great one is drawn smaller, in proportion to its body.
SpriteLook Pet::portrait(const PetRecord& pet) {
    const CaptureProfile& body = pet.chassis;
    const FrameSet* frames = frames_for(pet);
    SpriteLook sprite{.anim = AnimState(frames), .tint = species_tint(body, frames)};
    sprite.anim.play("idle");
    if (place_boss_sprite(sprite.place, frames, body.body_radius)) {
        sprite.place.scale *= enemy_art::drawn_scale(boss_of(pet));
    } else if (!place_roster_sprite(sprite.place, frames, body.scale)) {
        const float lift = frames && frames->capture_ground_root ? 0 : body.sprite_lift;
        sprite.place.position = {0, -lift};
        sprite.place.scale = Vec2(body.scale);
        align_root(sprite.place, frames, lift);
    }
    return sprite;
}

// Prefers art that shows the windup of a blow.
void Pet::dress() {
    const CaptureProfile& body = record_.chassis;
    look_.body = portrait(record_);
    own_tint_ = look_.body.tint;
    if (const FrameSet* phased = enemy_art::common_frames(look_.body.anim.set()))
        look_.body.anim.wear(phased);
    if (kind_of(body).kind != CreatureKind::hag && body.boss_art.empty())
        look_.sway.form = float_form(bundle_of(record_), drawn_kind_of(body).floats);
    look_.sway.phase = sway_phase(id());
    look_.shadow.width = std::max(std::round(16 * body.scale), 6.0f);
    look_.shadow.height = std::max(std::round(5 * body.scale), 2.0f);
    look_.bar_y = -2 * body_radius - 6;
    look_.ally = true;
    look_.tag.edit() = {
        .level = level_, .bundle = record_.bundle, .archetype = body.archetype, .body_radius = body_radius};
}

void Pet::finish_step() {
    motion_.step(step_s);
    look_.body.anim.step(step_s);
    show();
}

void Pet::show() {
    SpriteLook& body = look_.body;
    body.pose = motion_.pose(body_radius);
    const bool known = record_.chassis.power_edge > 0;  // unknown bodies never grow
    const Color cast = resting() ? rests : known ? bond : unknown_bond;
    body.tint = own_tint_ * cast.mixed({2.5f, 2.5f, 2.5f}, flash_);
    look_.alpha = spirit_ ? spirit_alpha : 1;
    look_.health = resting() ? 1 - rest_left_ / rest_s : glm::clamp(hp / max_hp, 0.0f, 1.0f);
}

}
