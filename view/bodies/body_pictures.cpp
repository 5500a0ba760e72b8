#include "view/bodies/body_pictures.hpp"

#include "engine/canvas/read_ahead.hpp"

#include <algorithm>
#include <unordered_map>

namespace qf {

namespace {

struct BodyPictures {
    std::vector<Picture> all, of_each_page;
};

// Names are looked up once for each set; sets live as long as the program.
const BodyPictures& pictures_of(const FrameSet& set) {
    static std::unordered_map<const FrameSet*, BodyPictures> known;
    auto [entry, is_new] = known.try_emplace(&set);
    BodyPictures& found = entry->second;
    if (!is_new) return found;
    for (const BodyPicture& body : set.pictures) {
        const Picture& shown = found.all.emplace_back(picture("bodies/" + set.name + "/" + body.name));
        if (std::ranges::find(found.of_each_page, shown.page, &Picture::page) == found.of_each_page.end())
            found.of_each_page.push_back(shown);
    }
    return found;
}

}

Picture picture_of(const AnimState& anim) {
    int index = anim.picture();
    return index < 0 ? Picture() : pictures_of(*anim.set()).all[static_cast<std::size_t>(index)];
}

void preload_body(const AnimState& anim) {
    if (!anim.set()) return;
    for (const Picture& page : pictures_of(*anim.set()).of_each_page) preload(page);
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
