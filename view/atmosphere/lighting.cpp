/*
 * Turns the lights of one frame into a small picture of light, and works out the colour of the
 * sky. Queued lights pass through `lights_in` into `shining_`, from which the picture is painted,
 * and the first of them are copied into `nearest_` for the view that programs get. `paint` has to
 * gather first, since both the view and the picture depend on those lists. Rocks and the sky's
 * tint persist from frame to frame until they are set again.
 */
#include "view/atmosphere/lighting.hpp"

#include "game/settings/settings.hpp"

#include <algorithm>

namespace qf {

namespace {

constexpr float shoulder = 1.796f;  // a light's reach to either side, in multiples of its radius
constexpr float squash = 1.55f;     // and how much less it reaches up and down

int shadow_casters(float effects) { return effects < 0.2f ? 0 : effects < 0.75f ? 4 : 6; }

}

Color skylight(double day_s, float visibility) {
    constexpr Color moonlight{0.74f, 0.82f, 1.08f}, shade{0.46f, 0.5f, 0.66f},
        night_shade{0.3f, 0.34f, 0.55f}, lifted{0.78f, 0.8f, 0.86f};
    float night = night_at(day_s);
    Color dark = shade.mixed(night_shade, night).mixed(lifted, 0.72f * visibility);
    return Color().mixed(moonlight, night) * dark.mixed({}, sun_at(day_s).daylight);
}

// The margins are wider than the squares in `paint_field`, so that no light pops out at the edge:
// a radius of 30 is kept up to 66 pixels beside the view, while its square reaches only 53.9.
std::vector<Light> lights_in(std::vector<Light> lights, const Rect& seen) {
    auto far = [&seen](const Light& light) {
        Vec2 away = glm::abs(light.place - seen.center()), reach = Vec2(2.2f, 1.43f) * light.radius;
        return away.x > seen.size.x / 2 + reach.x || away.y > seen.size.y / 2 + reach.y;
    };
    std::erase_if(lights, far);
    auto distance = [&seen](const Light& light) {
        Vec2 away = light.place - seen.center();
        return glm::dot(away, away);
    };
    // Sorting has to come before the copy below, which keeps the first passing lights that it
    // meets and so the nearest.
    std::ranges::stable_sort(lights, {}, distance);
    std::vector<Light> shown;
    std::size_t passing = 0;
    std::ranges::copy_if(lights, std::back_inserter(shown), [&passing](const Light& light) {
        // Lasting lights end the test early and so don't use up any of the passing places.
        return light.lasts || passing++ < Lighting::max_passing;
    });
    return shown;
}

Lighting::Lighting() : field_(std::in_place, Vec2(1)) {
    // Gives the program a texture to read until `set_sdf` supplies the real one.
    lamp_.set("rocks", Texture({1, 1}, Texture::Format::r8));
    lamp_.set("rock_area", Color(0, 0, 0, 0));
}

void Lighting::set_skylight(Color tint, float openness) {
    sky_tint_ = tint;
    sky_openness_ = openness;
}

void Lighting::set_sdf(const DistanceField& field) {
    Vec2i size{field.area.width, field.area.height};
    // A new texture is made only if the field's size changes; otherwise its pixels are
    // overwritten.
    if (!rocks_ || rocks_->size() != size) rocks_.emplace(size, Texture::Format::r8, true);
    rocks_->update({0, 0}, size, std::as_bytes(std::span(field.to_rock)));
    Rect area = field.pixels();
    lamp_.set("rocks", *rocks_);
    lamp_.set("rock_area", Color(area.pos.x, area.pos.y, area.size.x, area.size.y));
}

Color Lighting::sky_at(double day_s) const {
    Color light = skylight(day_s, settings().display.visibility) * sky_tint_;
    return light.with_alpha(sun_at(day_s).daylight * sky_openness_);
}

void Lighting::gather(const Rect& seen) {
    shining_ = lights_in(std::move(queued_), seen);
    queued_.clear();
    // Copying into `View::Light` drops `casts` and `lasts`, which only the code here needs.
    nearest_.assign(shining_.begin(),
                    shining_.begin() + static_cast<std::ptrdiff_t>(std::min(shining_.size(), max_holes)));
}

void Lighting::paint_field(Canvas& canvas, const View& view) {
    // The scale follows the height: a canvas 720 high gets 180 / 720 = 0.25.
    float scale = field_height / canvas.size().y;
    if (field_->size() != canvas.size()) field_.emplace(canvas.size(), scale, true);
    std::vector<Quad> squares;
    int casters = shadow_casters(effects);
    for (const Light& light : shining_) {
        float reach = shoulder * std::max(light.radius, 1.0f);
        // Only lights that cast use up the count, and the nearest come first, so distant ones lose
        // their shadows.
        bool casts = light.casts && casters-- > 0;
        // The square spans twice the reach: a radius of 10 gives 35.9 pixels across and 23.2 up
        // and down.
        squares.push_back({Transform::move(light.place) * Transform::scale(Vec2(2, 2 / squash) * reach),
                           light.color.with_alpha(1),
                           {light.place.x, light.place.y, reach, casts ? 1.0f : 0.0f, light.energy}});
    }
    canvas.paint(*field_, [&](Canvas& field) {
        field.view(view);
        field.transform(view.camera);
        field.quads(lamp_, squares);
    });
}

View Lighting::paint(Canvas& canvas, const Transform& camera, const Rect& seen, double day_s,
                     double clock_s) {
    gather(seen);
    View view{camera, static_cast<float>(clock_s), sky_at(day_s), sun_at(day_s).cast, nearest_};
    paint_field(canvas, view);
    return view;
}

}
