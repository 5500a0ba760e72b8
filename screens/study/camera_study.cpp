/*
 * Runs a walk through a loaded piece of land, with a hunter, some wandering creatures and a small
 * plate of controls. The constructor loads the land first, since the start, the picture and the
 * creatures all depend on it; without land, `picture_` stays empty and only the plate works. Input
 * events set the finger's place or switch the camera, `fixed_step` starts attacks, and
 * `frame_step` moves the hunter, then the creatures, then the camera. Places are kept in tiles on
 * the ground, while steering is done in screen directions that the camera translates.
 */
#include "screens/study/camera_study.hpp"

#include "engine/base/log.hpp"
#include "engine/files/config_file.hpp"
#include "engine/input/input.hpp"
#include "engine/ui/button.hpp"
#include "engine/ui/label.hpp"
#include "engine/ui/page.hpp"
#include "game/frames/actor_frames.hpp"
#include "game/hunt/outfit.hpp"
#include "game/hunter/dressing.hpp"
#include "view/bodies/body_pictures.hpp"
#include "view/kit/depths.hpp"
#include "view/kit/theme.hpp"

#include <fmt/format.h>

namespace qf {

using namespace ui;
using lang::t;

namespace {

// Two chunks each way from the middle one: a square of five by five.
constexpr int window_radius = 2;  // chunks

files::Path camera_prefs() { return files::user_folder() / "hunt3d_camera.cfg"; }

// A missing file, a missing entry or an unknown word all lead to perspective.
Projection preferred_projection() {
    std::string word;
    ConfigFile::read(camera_prefs(), {}).get("camera", "projection", word);
    return word == word_of(Projection::isometric) ? Projection::isometric : Projection::perspective;
}

// Builds the file anew from this one entry. A failed write only logs a warning, and the new camera
// stays in use.
void prefer(Projection projection) {
    ConfigFile prefs;
    prefs.set("camera", "projection", std::string(word_of(projection)));
    if (!files::write(camera_prefs(), prefs.written()))
        log::warning("HUNT3D: could not save camera preference");
}

// The study shows the last hunter played.
WornLook last_hunter() {
    // If no hunter was played, or the saved one yields no look, the default class is shown.
    if (const auto last = accounts::last_played())
        if (const auto worn = worn_by_saved(last->name)) return *worn;
    return {.class_id = std::string(default_class)};
}

}

// --- the plate ---

class CameraStudy::Controls : public Page {
public:
    // The hint on the plate prints key names, so it has to be refreshed whenever the bindings'
    // labels change.
    explicit Controls(CameraStudy& study)
        : study_(study), labels_changed_(study.needs_.keys.labels_changed.connect([this] { refresh(); })) {}

private:
    // Reads the projection and the input device at the time of building, so the plate needs a
    // `refresh()` after either changes. The names given here are also used to set the focus, and
    // as each other's neighbours; rename them together.
    void build() override {
        auto& rows = add<Panel>().anchored(Anchor::point({0, 0}, {8, 8})).add<Column>(4);
        auto& buttons = rows.add<Row>(6);
        const bool isometric = study_.camera_.projection() == Projection::isometric;
        buttons.add<Button>(t(isometric ? "study_isometric" : "study_perspective"))
            .named("CameraView")
            .neighbours({.right = "StudyBack"})
            .allows_quick_presses()
            .min_size(150, 24)
            .on_press([this] { study_.toggle_camera(); });
        buttons.add<Button>(t("study_return"))
            .named("StudyBack")
            .neighbours({.left = "CameraView"})
            .min_size(0, 24)
            .on_press([this] { study_.go("title"); });
        // Touch comes before a gamepad, and a gamepad before the keyboard, so a connected pad
        // doesn't hide the touch hint.
        const bool fingers = study_.needs_.keys.device() == InputDevice::touch;
        rows.add<Label>(fingers ? std::string(t("study_touch"))
                        : study_.gamepad_
                            ? std::string(t("study_gamepad"))
                            : t("study_controls", printed_name(Key::v), study_.needs_.keys.walk_label(),
                                study_.needs_.keys.labels("attack", false)))
            .named("StudyKeys");
    }

    CameraStudy& study_;
    Connection labels_changed_;
};

CameraStudy::CameraStudy(const ScreenNeeds& needs, std::optional<std::uint32_t> seed)
    : needs_(needs),
      rng_(seed ? Rng(*seed) : Rng::from_entropy()),
      cast_input_(needs.devices.input.actions),
      gamepad_(needs.devices.input.gamepad()) {
    // A given seed feeds both the land and `rng_`, so the start and the first places of the
    // creatures repeat as well. Without one, the land's seed is drawn from `rng_`.
    if (land_.load_window(window_radius, seed ? *seed : rng_.next())) {
        log::note(fmt::format("hunt3d seed: {} chunks: {}", land_.seed_used, land_.chunk_count()));
        // The start has to be known before the next steps: plants are laid out around it, and
        // creatures are released in a ring around it.
        hunter_ = land_.spawn_point(rng_);
        picture_.emplace(land_, hunter_);
        look_ = standing_hunter(last_hunter());
        release_creatures();
    } else {
        log::error("HUNT3D: no world data");
    }
    // Also runs without land, with the hunter at the origin, so that the plate has a projection to
    // show.
    camera_.apply(preferred_projection(), on_ground(hunter_));
    Controls& plate = controls.root().add<Controls>(*this);
    plate_ = &plate;
    if (gamepad_) controls.focus("CameraView");
}

void CameraStudy::release_creatures() {
    constexpr std::array kinds{"fen_boar", "gloamfen_stalker", "marsh_drake", "serpent", "shade"};
    constexpr std::size_t count = 8;
    for (std::size_t i = 0; i < count; ++i) {
        // Eight creatures from five kinds: the sixth to eighth repeat the first three.
        const std::string_view kind = kinds[i % kinds.size()];
        const FrameSet* frames = bundle_art::frames_for(kind);
        // Frames from the bundled art come first; the sprites stand in if there are none for this
        // kind.
        Wanderer one{.anim = AnimState(frames ? frames : sprites::creature_frames(kind))};
        // The target equals the place, so the creature stands until its first decision. The random
        // delay keeps them from all setting off at once.
        one.at = one.target = land_.random_walkable_in_ring(rng_, hunter_, 6, 18);
        one.next_think = rng_.range(0.0f, 2.0f);
        one.anim.play("idle");
        creatures_.push_back(std::move(one));
    }
}

// Uses `apply` rather than `follow`, so the camera jumps along instead of gliding across the map.
// The place isn't checked for being walkable.
void CameraStudy::put_hunter(Vec2 place) {
    hunter_ = place;
    camera_.apply(camera_.projection(), on_ground(hunter_));
}

void CameraStudy::toggle_camera() {
    const bool isometric = camera_.projection() == Projection::isometric;
    camera_.apply(isometric ? Projection::perspective : Projection::isometric, on_ground(hunter_));
    // Has to come after `apply`, as it saves the projection now in use.
    prefer(camera_.projection());
    if (plate_) plate_->refresh();
}

// --- input ---

void CameraStudy::overlay_input(InputEvent& event) {
    if (cast_input_.loses_pad(event)) cast_input_.reset();
    cast_input_.observe(event);
    // `game_input` sets the finger but drops everything that isn't a press, so its moves and its
    // release are handled here.
    if (event.kind == InputEvent::Kind::mouse_button && !event.pressed) finger_.reset();
    if (event.kind == InputEvent::Kind::mouse_move && finger_) finger_ = event.place;
    ControlScreen::overlay_input(event);
}

void CameraStudy::game_input(InputEvent& event) {
    if (!event.pressed || event.repeat) return;
    // Only an emulated mouse press steers the hunter; other mouse buttons go on to the actions
    // below, where they may be bound.
    if (event.kind == InputEvent::Kind::mouse_button && event.device == InputEvent::emulated) {
        finger_ = event.place;
        event.taken = true;
        return;
    }
    const Actions& actions = needs_.devices.input.actions;
    const bool key_v = event.kind == InputEvent::Kind::key && event.key == Key::v;
    const bool pad_y = event.kind == InputEvent::Kind::pad_button && event.pad_button == PadButton::y;
    // Taken for now; the last branch gives the event back if nothing here wanted it.
    event.taken = true;
    if (actions.matches(event, "ui_cancel"))
        go("title");
    else if (picture_ && (key_v || pad_y))
        toggle_camera();
    else
        event.taken = false;
}

// --- time ---

void CameraStudy::fixed_step(double) {
    // A press during an attack is ignored rather than queued. `move_hero` clears the flag once the
    // animation has ended.
    if (attacking_ || !needs_.devices.input.actions.just_pressed("attack")) return;
    look_.body.anim.restart("attack");
    attacking_ = true;
}

void CameraStudy::frame_step(const FrameTime& time) {
    ControlScreen::frame_step(time);
    if (std::exchange(gamepad_, needs_.devices.input.gamepad()) != gamepad_)
        plate_->refresh(gamepad_ && !controls.focused() ? std::vector<std::string>{"CameraView"}
                                                        : std::vector<std::string>{});
    if (!picture_) return;
    const auto seconds = static_cast<float>(time.seconds);
    time_s_ += time.seconds;
    move_hero(seconds);
    for (Wanderer& one : creatures_) wander(one, seconds);
    // Makes the glide independent of the frame rate: 0.1 % of the way is left after a second,
    // however it is divided. At 60 frames per second the share is about 0.11. It comes after
    // `move_hero`, so the camera aims at the new place.
    camera_.follow(on_ground(hunter_), 1 - std::pow(0.001f, seconds));
}

void CameraStudy::move_hero(float seconds) {
    constexpr float speed = 5.5f, turns_at = 0.01f;  // tiles per second; sideways part that turns the hunter
    constexpr float there = 6;                       // from the finger, in pixels: the hunter stops there
    const Actions& actions = needs_.devices.input.actions;
    AnimState& anim = look_.body.anim;
    // Stepped before `playing()` is asked, so that an attack ending in this frame already gives
    // way to walking or standing.
    anim.step(seconds);
    attacking_ = attacking_ && anim.playing();
    Vec2 direction =
        cast_input_.movement() + Vec2(actions.strength("move_right") - actions.strength("move_left"),
                                      actions.strength("move_down") - actions.strength("move_up"));
    if (finger_) {
        // Measured on the canvas, from the hunter's feet to the finger. Beyond `there` the finger
        // overrides stick and keys; closer than that, they still count.
        const Vec2 to = *finger_ - camera_(on_ground(hunter_));
        if (glm::length(to) > there) direction = direction_of(to);
    }
    // Only shortens: two keys at once give a length of 1.41, which becomes 1, while a half-tilted
    // stick keeps its slower pace.
    if (glm::length(direction) > 1) direction = glm::normalize(direction);
    if (!attacking_) anim.play(direction == Vec2(0) ? "idle" : "walk");
    if (direction == Vec2(0)) return;
    // Walking straight up or down keeps the side the hunter faced last.
    if (std::abs(direction.x) > turns_at) look_.body.place.flip = direction.x < 0;
    const Vec2 next = hunter_ + camera_.ground_direction(direction) * speed * seconds;
    // Tries the whole step, then its x part, then its y part. With rock in tile (4, 2), a step of
    // (0.1, 0.1) from (3.95, 2.5) fails twice and ends at (3.95, 2.6).
    for (Vec2 place : {next, Vec2(next.x, hunter_.y), Vec2(hunter_.x, next.y)})  // slides along walls
        if (land_.is_walkable(place)) {
            hunter_ = place;
            break;
        }
}

void CameraStudy::wander(Wanderer& one, float seconds) {
    constexpr float speed = 2.2f, there = 0.3f;
    one.anim.step(seconds);
    // The next target is chosen around the creature, not the hunter, so creatures may drift away.
    // The farthest takes about 2.6 seconds to reach, so a short wait can cut a walk off.
    if ((one.next_think -= seconds) <= 0) {
        one.next_think = rng_.range(2.5f, 5.0f);
        one.target = land_.random_walkable_in_ring(rng_, one.at, 2, 6);
    }
    const Vec2 way = one.target - one.at;
    // Stopping short also keeps the zero vector away from `normalize` below.
    if (glm::length(way) <= there) return one.anim.play("idle");
    const Vec2 next = one.at + glm::normalize(way) * speed * seconds;
    // Creatures don't slide along walls; a blocked one stands until it picks another target.
    if (!land_.is_walkable(next)) return one.anim.play("idle");
    one.at = next;
    // Judged by the camera's right, because left on the screen is another ground direction in each
    // projection.
    one.left = glm::dot(way, camera_.screen_right()) < 0;
    one.anim.play("walk");
}

// --- the picture ---

void CameraStudy::draw(Canvas& canvas) {
    if (picture_) {
        // Has to come before any `draw_standing`: it gathers the lights that figures are lit by.
        picture_->draw(canvas, camera_, on_ground(hunter_), time_s_);
        picture_->draw_standing(canvas, camera_, on_ground(hunter_),
                                [&](Canvas& feet) { figure_.draw(feet, look_, {0, 0}, 1, {time_s_}); });
        for (const Wanderer& one : creatures_)
            picture_->draw_standing(canvas, camera_, on_ground(one.at), [&](Canvas& feet) {
                BodyPlace place;
                place_roster_sprite(place, one.anim.set(), 1);
                place.flip = one.left;
                draw_body(feet, one.anim, place, {0, 0});
            });
    }
    auto scope = canvas.push();
    // Puts the plate at the hud's depth, apart from the figures, which are placed by their
    // distance.
    canvas.depth(depth::screen::hud);
    ControlScreen::draw(canvas);
}

std::vector<std::string> CameraStudy::state_lines() const {
    auto lines = ControlScreen::state_lines();
    lines.push_back(fmt::format("camera {}", word_of(camera_.projection())));
    lines.push_back(fmt::format("at {:.1f} {:.1f}", hunter_.x, hunter_.y));
    lines.push_back(fmt::format("creatures {}", creatures_.size()));
    return lines;
}

}
