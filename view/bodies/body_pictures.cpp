#include "view/bodies/body_pictures.hpp"

#include <unordered_map>

namespace qf {

// Names are looked up once for each set; sets live as long as the program.
static const std::vector<Picture>& pictures_of(const FrameSet& set) {
    static std::unordered_map<const FrameSet*, std::vector<Picture>> known;
    auto [entry, is_new] = known.try_emplace(&set);
    if (is_new)
        for (const BodyPicture& body : set.pictures)
            entry->second.push_back(picture("bodies/" + set.name + "/" + body.name));
    return entry->second;
}

Picture picture_of(const AnimState& anim) {
    int index = anim.picture();
    return index < 0 ? Picture() : pictures_of(*anim.set())[static_cast<std::size_t>(index)];
}

void draw_body(Canvas& canvas, const AnimState& anim, const BodyPlace& place, Vec2 at, Sprite how) {
    Picture picture = picture_of(anim);
    if (!picture) return;
    how.flip = place.flip;
    how.scale = place.scale;
    Vec2 foot = place.offset - anim.set()->root_offset().value_or(Vec2(0));  // from the place's own position
    canvas.sprite(picture, at + place.position + foot * place.scale, how);
}

}
