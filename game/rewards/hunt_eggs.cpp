#include "game/rewards/hunt_eggs.hpp"

#include "game/career/dragon_gifts.hpp"
#include "game/creatures/creature.hpp"
#include "game/session/deeds/companions.hpp"
#include "game/stage/happenings.hpp"

namespace qf {

void HuntEggs::creature_died(Creature& creature, const Hit&) {
    if (!may::earn_rewards(session_.play_mode())) return;
    const CreatureEntry& species = creature.entry();
    const DragonGift* lineage = dragon_gift(creature.species_identity().id);
    if (!lineage && !species.egg_chance && !creature.capture.possible) return;

    double chance = creature.pays_as_elite() ? elite_chance : common_chance;
    if (species.egg_chance) chance = *species.egg_chance;
    if (lineage) chance = lineage->egg_chance;
    if (!rng.chance(chance)) return;

    std::optional<PetRecord> egg = companions::roll_pet(creature.capture_profile(), stage().rng);
    if (!egg) return;
    const Vec2 aside(12, -12), at = creature.place + aside;
    stage().tell(CastEffect{.shape = CastShape::shockwave,
                            .at = at,
                            .to = at,
                            .radius = 25,
                            .tone = Tone::gold,
                            .tint = egg_color});
    stage().tell(FloatingText{
        at - Vec2(0, 42), "msg_hunt_egg_found", egg_color, {creature.species_identity().name}, hunter_.id()});
    stage().tell(PlayUi{Sfx::capture, -6, hunter_.id()});
    drops_.drop_egg(std::move(*egg), drop_origin(creature, aside));
}

bool claim_hunt_egg(Session& session, const Hunter& hunter, const PetRecord& egg, Vec2 at) {
    const EggClaim claim = deeds::claim_hunt_egg(session, egg);
    Stage& stage = hunter.stage();
    if (claim == EggClaim::save_failed) stage.tell(FieldHint{hunter.id(), "msg_hunt_egg_retry"});
    if (claim == EggClaim::refused || claim == EggClaim::save_failed) return false;
    if (claim == EggClaim::already_claimed) return true;

    const MountProfile* mount =
        claim == EggClaim::mount ? mounts::profile(mounts::egg_mount_key(egg.species)) : nullptr;
    stage.tell(FieldHint{hunter.id(),
                         "msg_hunt_egg_" + std::string(word_of(claim)),
                         {mount ? mount->name : egg.chassis.species_name}});
    stage.tell(Orbital{.at = at, .count = 5, .radius = 15, .life = 0.6f, .colour = egg_color});
    stage.tell(PlayUi{Sfx::victory, -6, hunter.id()});
    return true;
}

}
