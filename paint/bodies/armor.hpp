#pragma once

#include "paint/bodies/hunter.hpp"

// Pieces of armour sets, capes and the mantles of classes, kneaded onto the very joints of the hunter who
// wears them. They are painted apart and laid over any body in the same pose.
namespace qf::paint {

constexpr int armor_layer = 2;

enum class ArmorSlot { boots, chest, helm, cape, mantle };
struct ArmorPiece {
    std::string_view name;
    ArmorSlot slot;
    int style;  // which of the four sets; of a mantle: how far it has grown
};
std::span<const ArmorPiece> armor_pieces();

struct HunterJoints {
    Vec3 hip, chest, neck, head;
    Vec3 high, front, side;  // of the chest
    Vec3 head_high, head_front, head_side;
    std::array<Vec3, 2> knee, foot;  // far, near
    float bulk = 1;
    Cape cape;  // how cloth moves in this pose
    const HunterLook* look = nullptr;
};
// Hoods and hats are of the make of the helm that goes over them, or their peaks would show as cloth.
struct HelmClay {
    const Clay *shell, *band;
};
HelmClay helm_clay(const ArmorPiece& helm);
void wear(ClayModel& model, const HunterJoints& joints, const ArmorPiece& piece);
void hang_back_piece(ClayModel& model, const HunterJoints& joints, const ArmorPiece& piece);

}
