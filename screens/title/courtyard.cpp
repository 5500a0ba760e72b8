#include "screens/title/courtyard.hpp"

#include "engine/base/hash.hpp"
#include "game/frames/actor_frames.hpp"
#include "game/skills/class_tree.hpp"
#include "screens/title/courtyard_land.hpp"
#include "screens/title/strike.hpp"
#include "view/bodies/body_pictures.hpp"
#include "view/kit/depths.hpp"

#include <algorithm>
#include <utility>

namespace qf {

namespace {

constexpr Vec2 ring{76, 46};              // where the hunters stand, from the fire
constexpr float in_front = pi / 2;        // of the fire: the place of the chosen one
constexpr double first_picture_s = 0.02;  // until then nothing but the menu has to be there
constexpr double midnight_s = day_cycle_s / 2;
constexpr Color moonlight{0x8f90bc};
// A fire lights its ring, and shimmers far beyond.
constexpr Lamp near_light{courtyard_fire, 88, 0.9f, 0.25f, 6, Color(0xffa050)};
constexpr Lamp far_light{courtyard_fire, 190, 0.62f, 0.3f, 4, Color(0xff8a48)};

// The whole scene shows on every canvas; a larger one enlarges it.
Camera camera_for(const Canvas& canvas) {
    float zoom = std::max(canvas.size().x / 640, canvas.size().y / 360);
    return {Vec2(chunk_size) * 0.5f, zoom, canvas.size(), canvas.window_scale()};
}

}

// --- the hunters ---

Courtyard::Courtyard() {
    constexpr std::array<float, 6> homes{2.75f, 3.45f, 4.2f, -1.05f, -0.3f, 0.42f};
    for (std::size_t i = 0; i < hunters_.size(); ++i) {
        Hunter& hunter = hunters_[i];
        hunter.class_id = class_ids[i];
        hunter.home = hunter.angle = homes[i];
        hunter.anim.wear(ProtoSprites::hero_frames(hunter.class_id));
        hunter.anim.play("idle");
        hunter.anim.step(0.23 * static_cast<double>(i));  // nobody breathes in step
    }
}

Vec2 Courtyard::Hunter::feet() const { return courtyard_fire + direction_at(angle) * ring; }

void Courtyard::Hunter::step(double seconds, bool is_shown) {
    constexpr float walks = 1.4f;  // radians in a second
    constexpr double blow_every_s = 2.4, first_blow_s = 0.3;
    anim.step(seconds);
    since_blow_s += seconds;
    float way = (is_shown ? in_front : home) - angle;
    if (std::abs(way) > 1e-3f) {
        float step = walks * static_cast<float>(seconds), before = feet().x;
        angle += std::clamp(way, -step, step);
        faces_left = feet().x < before;
        since_blow_s = blow_every_s - first_blow_s;
        return anim.play("walk");
    }
    faces_left = !is_shown && feet().x > courtyard_fire.x;
    if (is_shown && since_blow_s >= blow_every_s) {
        since_blow_s = 0;
        anim.restart("attack");
    } else if (anim.clip() == "walk" || !anim.playing()) {
        anim.play("idle");
    }
}

void Courtyard::step(double seconds) {
    age_s_ += seconds;
    if (land_) land_->view.step(static_cast<float>(seconds), std::nullopt);
    for (Hunter& hunter : hunters_) hunter.step(seconds, hunter.class_id == shown_);
}

// --- the picture ---

Courtyard::Land::Land() {
    world.add(courtyard_land());
    view.darkness().set_skylight(moonlight, 1);
}

void Courtyard::draw(Canvas& canvas) {
    auto scope = canvas.push();
    draw_darkness(canvas);
    if (age_s_ < first_picture_s) return;
    if (!land_) {  // loaded piece by piece, so that the menu answers in between
        land_ = std::make_unique<Land>();
        return;
    }
    Camera camera = camera_for(canvas);
    for (const Lamp& lamp : {near_light, far_light}) land_->view.darkness().queue_light(lamp.at(age_s_, 1));
    land_->view.draw(canvas, camera, midnight_s);
    if (!std::exchange(land_->seen, true)) return;

    canvas.transform(camera.to_canvas());
    draw_shadows(canvas);
    draw_bodies(canvas);
    canvas.depth(depth::effects);
    draw_fire(canvas);
    draw_fireflies(canvas);
    for (const Hunter& hunter : hunters_)
        if (hunter.class_id == shown_ && hunter.anim.clip() != "walk")
            draw_strike(canvas, hunter.class_id, hunter.feet(), hunter.since_blow_s);
}

// The menu doesn't wait for the land to be loaded: the first picture is dark, and then the fire lights up.
void Courtyard::draw_darkness(Canvas& canvas) const {
    constexpr double lit_after_s = 0.7;
    constexpr Color dark{0x070a14};
    auto darkness = static_cast<float>(1 - age_s_ / lit_after_s);
    if (darkness <= 0) return;
    auto scope = canvas.push();
    canvas.depth(depth::screen::post_processing);
    canvas.rect({{0, 0}, canvas.size()}, dark.with_alpha(darkness));
}

// They fall away from the fire, the farther the longer.
void Courtyard::draw_shadows(Canvas& canvas) const {
    constexpr Color shade{0.03f, 0.02f, 0.08f, 0.42f};
    auto scope = canvas.push();
    canvas.depth(depth::body_shadows);
    for (const Hunter& hunter : hunters_) {
        Vec2 feet = hunter.feet(), away = feet - courtyard_fire;
        Vec2 along = glm::normalize(away), across{-along.y, along.x};
        auto one = canvas.push();
        canvas.transform({along * (9 + glm::length(away) * 0.13f), across * 5.0f, feet + along * 9.0f});
        canvas.disk({0, 0}, 1, shade);
    }
}

void Courtyard::draw_bodies(Canvas& canvas) const {
    auto scope = canvas.push();
    canvas.depth(depth::bodies);
    canvas.program(land_->view.scenery().program());
    Picture logs = picture("scenery/landmarks/barricade");
    canvas.sort_by(courtyard_fire.y);
    canvas.sprite(logs, courtyard_fire + Vec2(-17, -12), {.root = Vec2(0)});
    for (const Hunter& hunter : hunters_) {
        BodyPlace place;
        align_root(place, hunter.anim.set(), 0);
        Vec2 feet = hunter.feet();
        place.flip = hunter.faces_left;
        canvas.sort_by(feet.y);
        draw_body(canvas, hunter.anim, place, glm::round(feet), standing(picture_of(hunter.anim), {}));
    }
}

void Courtyard::draw_fire(Canvas& canvas) const {
    constexpr Vec2 size{44, 46};
    Vec2 middle = courtyard_fire - Vec2(0, size.y / 2 - 4);
    Quad flame{Transform::move(middle) * Transform::scale(size), {}, {size.x, size.y}};
    canvas.quads(land_->flame, {&flame, 1});

    constexpr Color fresh{0xffc46a}, cooling{0xff5a2a};
    constexpr int embers = 26;
    auto now = static_cast<float>(age_s_);
    for (int i = 0; i < embers; ++i) {
        auto chance = [i](int salt) { return static_cast<float>(_speck(i, 0, salt)); };
        float age = std::fmod(now / (2.2f + 2 * chance(1)) + chance(2), 1.0f);
        float aside = 14 * (chance(3) - 0.5f) + age * (50 * (chance(4) - 0.5f) + 8 * std::sin(7 * age + i));
        Vec2 at = courtyard_fire + glm::round(Vec2(aside, -14 - 110 * age));
        canvas.rect({at, Vec2(1)}, fresh.mixed(cooling, age).with_alpha(1 - age * age));
    }
}

void Courtyard::draw_fireflies(Canvas& canvas) const {
    constexpr Color light{0xd8f08a};
    constexpr int fireflies = 16;
    auto now = static_cast<float>(age_s_);
    for (int i = 0; i < fireflies; ++i) {
        auto chance = [i](int salt) { return static_cast<float>(_speck(i, 1, salt)); };
        Vec2 home = courtyard_fire + Vec2(420 * chance(1) - 210, 86 + 70 * chance(2));
        Vec2 astray(14 * std::sin(now * 0.5f + 9 * chance(3)), 8 * std::sin(now * 0.8f + 9 * chance(4)));
        float glow = std::max(std::sin(now * (0.7f + chance(5)) + 9 * chance(6)), 0.0f);
        Vec2 at = glm::round(home + astray);
        canvas.rect({at - 1.0f, Vec2(3)}, light.with_alpha(0.22f * glow));
        canvas.rect({at, Vec2(1)}, light.with_alpha(glow));
    }
}

}
