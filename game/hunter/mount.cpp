#include "game/hunter/mount.hpp"

#include "game/career/mounts.hpp"
#include "game/frames/actor_frames.hpp"

namespace qf {

namespace {

const FrameSet* art_of(std::string_view key, const MountProfile& profile) {
    if (profile.source == "species_egg") return ProtoBundleArt::frames_for(profile.bundle);
    return ProtoBundleArt::frames_for(key == HuntMounts::drakeling ? "ember_drake" : key);
}

// Those that hatched keep the colour of their body; the art of all others is painted as it should look.
Color tint_of(const MountRecord& record, const MountProfile& profile) {
    if (profile.source != "species_egg") return {};
    if (!record.chassis) return Color::from_hex(profile.tint, {});
    const std::vector<float>& tint = record.chassis->tint;
    return tint.size() < 3 ? Color() : Color(tint[0], tint[1], tint[2]);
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
    const std::string key = HuntMounts::key_for(record);
    const MountProfile* profile = HuntMounts::profile(key);
    if (!profile) return mount;
    mount.art = art_of(key, *profile);
    mount.tint = tint_of(record, *profile);
    if (profile->signature_attack) mount.signature = signature_of(*profile->signature_attack);
    return mount;
}

}
