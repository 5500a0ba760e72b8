#include "screens/options/option_sample.hpp"

#include "engine/base/clock.hpp"
#include "engine/base/hash.hpp"
#include "game/career/wardrobe.hpp"
#include "game/content/haven_places.hpp"
#include "game/frames/actor_frames.hpp"
#include "game/frames/anim_state.hpp"
#include "game/frames/body_place.hpp"
#include "game/hunter/dressing.hpp"
#include "game/settings/settings.hpp"
#include "view/bodies/body_pictures.hpp"
#include "view/kit/icons.hpp"
#include "view/kit/theme.hpp"

#include <fmt/format.h>

namespace qf {

using namespace theme;

namespace {

// The timing of one loop, in seconds.
constexpr float round_s = 5, pressed_s = 0.6f, waits_s = 0.9f, falls_s = 0.35f, rests_s = 2.6f;

void draw_slot(Canvas& canvas, Rect slot, float since_cast) {
    constexpr Color shutter(0x060c16, 0.85f);
    constexpr float flash_s = 0.5f;
    const DisplaySettings& display = settings().display;
    const float left = since_cast < 0 ? 0 : 1 - since_cast / rests_s;
    canvas.rect(slot, recess);
    canvas.draw(sprites::icon("gm_gloambolt", 22), slot.grown(-2));
    canvas.outline(slot, brass_light);
    if (left > 0 && display.cooldown_progress) {
        canvas.rect({slot.pos + 2.0f, {slot.size.x - 4, std::ceil(left * (slot.size.y - 4))}}, shutter);
        canvas.text(fmt::format("{:.0f}", std::ceil(left * rests_s)), slot.center() + Vec2(0, 4),
                    {.size = size_body, .color = pale, .outline = 1, .align = Align::center});
    }
    const float ready = since_cast < rests_s ? 0 : 1 - (since_cast - rests_s) / flash_s;
    if (ready > 0 && display.cooldown_ready) canvas.outline(slot.grown(2), lumen.with_alpha(ready), 2);
}

// The target, and the skill's effect there.
void draw_target(Canvas& canvas, Vec2 at, bool aims, float since_cast) {
    canvas.transform({Vec2(1, 0), Vec2(0, 0.5f), at});
    if (aims && settings().display.cast_indicators) {
        canvas.disk({0, 0}, 18, lumen.with_alpha(0.18f));
        canvas.ring({0, 0}, 18, lumen, {.width = 1.5f});
    }
    const float fallen = since_cast / falls_s;
    if (fallen >= 0 && fallen < 1)
        canvas.disk({0, 0}, 6 + 16 * fallen, Color(0xcf9dff).with_alpha(1 - fallen));
}

}

static void draw_courtyard(Canvas& canvas, Rect at) {
    constexpr Vec2 lower_corner{290, 156};  // of the visible part
    canvas.draw(picture(settings().display.haven_at_dawn ? "haven/courtyard-dawn" : "haven/arena-courtyard"),
                {at.end() - lower_corner, Vec2(haven::art_size)});
}

static void draw_tree(Canvas& canvas, Vec2 foot) {
    constexpr float height = 52;
    const Picture tree = picture("scenery/everbloom_wilds/tree_b/0");
    const auto now = static_cast<float>(clock::seconds());
    const float lean = settings().display.swaying_scenery ? 0.06f * std::sin(2 * now) : 0,
                size = height / tree.size.y;
    auto scope = canvas.push();
    canvas.transform({Vec2(size, 0), Vec2(-lean * size, size), foot});
    canvas.sprite(tree, {0, 0});
}

static void draw_spray(Canvas& canvas, Vec2 from, float age, int drops, Color color, float reach) {
    for (int i = 0; i < drops && age > 0 && age < 1; ++i) {
        const auto chance = [i](int salt) { return static_cast<float>(chance_at(i, 0, salt)); };
        const Vec2 way(reach * (0.3f + chance(1)), 24 * (chance(2) - 0.7f));
        const Vec2 at = from + way * age + Vec2(0, 22 * age * age);
        canvas.dot(at, color.with_alpha(1 - age * age), chance(3) < 0.4f ? 2 : 1);
    }
}

static HunterLook striking_hunter(double now) {
    WornLook worn;
    worn.class_id = "core.class.reaver";
    worn.level = 50;
    worn.class_mantle = settings().display.class_mantles;
    if (const CosmeticRecord* wings = wardrobe::definition("core.cosmetic.rimecrest_wings"))
        worn.ornaments["wings"] = Ornament::of(*wings);
    HunterLook look = standing_hunter(worn);
    look.body.anim.restart("attack");
    look.body.anim.step(now);
    return look;
}

static void draw_creature(Canvas& canvas, const FrameSet* art, Vec2 feet, double now) {
    AnimState creature(art);
    creature.play("idle");
    creature.step(now);
    BodyPlace place;
    place_roster_sprite(place, creature.set(), 0.8f);
    place.flip = true;
    draw_body(canvas, creature, place, feet);
}

void PictureSample::draw(Canvas& canvas, Rect at) const {
    constexpr double every_s = 1.6, struck_s = 0.25;
    constexpr float most_sparks = 40;
    const DisplaySettings& display = settings().display;
    const double now = std::fmod(clock::seconds(), every_s);
    const Vec2 feet(std::round(at.center().x - 22), at.end().y - 5);
    auto scope = canvas.push();
    canvas.clip(at);
    draw_courtyard(canvas, at);
    draw_tree(canvas, {at.end().x - 20, feet.y});
    draw_creature(canvas, sprites::wisp_frames(), feet + Vec2(38, -38), now);
    draw_creature(canvas, bundle_art::frames_for("marsh_drake"), feet + Vec2(36, 0), now);
    figure_.draw(canvas, striking_hunter(now), feet, 1, {now});
    const Vec2 wound = feet + Vec2(16, -12);
    const auto age = static_cast<float>(now - struck_s) / 0.7f;
    draw_spray(canvas, wound, age, static_cast<int>(display.effects * most_sparks), Color(0xffd98a), 34);
    if (display.show_blood) draw_spray(canvas, wound, age, 14, Color(0xb3202c), 16);
}

void draw_option_sample(Canvas& canvas, Rect at, bool quickcast) {
    constexpr float side = 26;
    const auto now = static_cast<float>(std::fmod(clock::seconds(), round_s));
    const float cast_s = quickcast ? pressed_s : pressed_s + waits_s;
    const Vec2 middle = glm::floor(at.center());
    draw_slot(canvas, {{at.pos.x + 8, middle.y - side / 2}, Vec2(side)}, now - cast_s);
    if (settings().display.hunt_refuges)
        canvas.draw(sprites::icon("ar_way_home", 22), {{at.end().x - 34, middle.y - 11}, Vec2(22)});
    auto scope = canvas.push();
    draw_target(canvas, middle, now > 0.3f && now < cast_s, now - cast_s);
}

}
