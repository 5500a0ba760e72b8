#include "game/hunter/mount.hpp"

#include "game/career/mounts.hpp"
#include "game/companions/pet.hpp"
#include "game/frames/actor_frames.hpp"

namespace qf {

namespace {

// Hatched mounts look like companions of their species and keep the colour of their body. The art of all
// others is painted as it should look.
void dress(Mount& mount, const std::string& key, const MountProfile& profile) {
    if (profile.source != "species_egg") {
        mount.art = bundle_art::frames_for(key == mounts::drakeling ? "ember_drake" : key);
        return;
    }
    const PetRecord body{.species = profile.egg_species,
                         .bundle = profile.bundle,
                         .chassis = mount.record.chassis.value_or(CaptureProfile())};
    mount.art = Pet::frames_for(body);
    mount.tint = mount.record.chassis ? Pet::species_tint(body.chassis, mount.art)
                                      : visual_tint(mount.art, Color::from_hex(profile.tint, {}));
    if (!mount.art || !mount.art->contact_span) return;
    constexpr float width = 104, back = 0.38f;  // of a great one, shrunk enough to be ridden
    mount.scale = width / mount.art->width;
    mount.saddle = back * mount.art->height;
}

// A mount without art of its own looks like a drake, or like a stalker in the mount's colour.
void dress_plainly(Mount& mount) {
    mount.art = mount.flies() ? sprites::drake_frames() : sprites::stalker_frames();
    if (!mount.flies()) mount.tint = Color::from_hex(mount.record.tint, {});
}

MountSignature signature_of(const MountAttack& attack) {
    return {.windup = attack.windup,
            .cooldown = attack.cooldown,
            .radius = attack.radius,
            .damage = attack.damage,
            .tint = Color::from_hex(attack.tint, {}),
            .status = from_word<Status>(attack.effect),
            .power = attack.power,
            .duration = attack.duration};
}

}

Mount Mount::of(const MountRecord& record) {
    Mount mount{.record = record};
    const std::string key = mounts::key_for(record);
    const MountProfile* profile = mounts::profile(key);
    if (profile) dress(mount, key, *profile);
    if (!mount.art) dress_plainly(mount);
    if (profile && profile->signature_attack) mount.signature = signature_of(*profile->signature_attack);
    return mount;
}

}
