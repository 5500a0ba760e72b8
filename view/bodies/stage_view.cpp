/*
 * Turns the state of a stage into pictures in two alternating calls. The frame call advances
 * effects, sky, grass and smoothed values by the time passed, and the draw call queues lights,
 * draws the world, then bodies and effects, then marks on the screen, and last the
 * post-processing. They feed each other: drawing uses the share kept by the last frame, while the
 * next frame uses the visible area and the lists of covered hunters that drawing left behind. With
 * no watched body on the stage, a frame ends early and leaves open houses and cleared sight as
 * they were.
 */
#include "view/bodies/stage_view.hpp"

#include "game/settings/settings.hpp"
#include "view/bodies/burial_fx.hpp"
#include "view/bodies/dressed_hunter.hpp"
#include "view/kit/depths.hpp"

namespace qf {

namespace {

// False for creatures as well, because they have no hunter look.
bool is_airborne(const Body& body) {
    const HunterLook* hunter = hunter_look(body);
    return hunter && hunter->airborne;
}

// 0 to 1. Large foes hide a hunter more than small ones.
float crowd_around(const Stage& stage, const Body& hunter) {
    // A foe with a body radius of 9 counts as 1, and up to 1.5 in all nothing is hidden. Three
    // such foes give about 0.39, and a sum of 5, which a single foe of radius 45 reaches alone,
    // gives 1.
    constexpr float near = 62, common = 9, few = 1.5f, many = 5;
    float around = 0;
    for (const Body* body : stage.bodies.all()) {
        const CreatureLook* look = creature_look(*body);
        if (!look || !look->is_foe()) continue;
        const float size = look->tag->body_radius;
        // Adding the foe's radius measures to the edge of its body, so a giant counts from farther
        // away than a small foe.
        if (glm::distance(body->place, hunter.place) < near + size) around += size / common;
    }
    return glm::smoothstep(few, many, around);
}

}

// The callbacks capture this, so the view must stay at its address while they are connected. Their
// connections are the last member and are therefore destroyed first, before the world view whose
// grass they bend.
StageView::StageView(Stage& stage, World& world, Jobs& jobs, BodyId watched)
    : stage_(stage),
      ground_(world),
      watched_(watched),
      jobs_(jobs),
      world_(world),
      obstacles_(jobs, world),
      footfalls_{stage.hear<GrassFootfall>([this](const GrassFootfall& fall) {
                     world_.grass().offer(fall.who, fall.at, fall.radius, fall.strength);
                 }),
                 stage.hear<LevelCrest>([this](const LevelCrest& told) {  // bends the grass, too
                     const Body* hunter = stage_.find(told.who);
                     if (hunter) world_.grass().offer(told.who, hunter->place, 60, 1.2f);
                 })} {
    post_.connect_to(stage, watched);
    bodies_.own_hunter = watched_;
}

void StageView::frame(const FrameTime& time) {
    const auto seconds = static_cast<float>(time.seconds);
    share_ = time.share;
    // Comparing in each frame lets a changed setting reach the effects without a notice from the
    // settings.
    if (settings().display.effects != quality_.intensity) set_quality({settings().display.effects});
    fx_.step(seconds);
    storms_.step(seconds);
    terrain_.step(seconds);
    toppling_.step(seconds);
    crater_fires_.step(seconds);
    bodies_.step(seconds);
    pieces_.step(seconds);
    arches_.step(seconds);
    hurt_.step(seconds);
    signatures_.step(seconds);
    drift_motes(seconds);
    loot_.step();
    numbers_.step(seconds);
    crest_.step(seconds);
    post_.step(seconds);
    const Body* hunter = stage_.find(watched_);
    // Lamp light and relief are given the same field at the same moment, so that they agree on
    // where the obstacles are.
    if (obstacles_.step(hunter ? std::optional(hunter->place) : std::nullopt)) {
        world_.lighting().set_sdf(obstacles_.field());
        world_.relief().follow(jobs_, obstacles_.field(), ground_);
    }
    // Without a hunter the sky is taken from the middle of what was last drawn.
    update_sky(seconds, hunter ? hunter->place : seen_.center());
    if (!hunter) return world_.step(seconds, std::nullopt);
    // The callback answers with a walker's present place, or with nothing once they have left the
    // stage.
    world_.grass().forget_jumped([this](BodyId who) {
        const Body* walker = stage_.find(who);
        return walker ? std::optional(walker->place) : std::nullopt;
    });
    world_.step(seconds, GrassMotion::Walker{hunter->id(), hunter->place});
    // A null house while the hunter is in the air keeps a roof from opening just because they pass
    // over it.
    world_.scenery().open(is_airborne(*hunter) ? nullptr : ground_.house_around(hunter->place));
    keep_in_sight(*hunter);
    if (!filmed) update_hidden(seconds);
}

// Keeps the hunter and the nearest foes in sight: no hunter should be struck by a foe that a tree hides. Each
// comes into sight and leaves it gradually, even where there are too many for all.
void StageView::keep_in_sight(const Body& hunter) {
    using InSight = StandingProgram::InSight;
    constexpr float farthest = 170, fades_over = 16, clearness = 0.85f;
    // Places as drawn, not as simulated, keep the cleared spots under the sprites between two
    // steps.
    const Vec2 here = hunter.drawn_at(share_);
    std::vector<std::pair<float, InSight>> foes;
    for (const Body* body : stage_.bodies.all()) {
        const CreatureLook* look = creature_look(*body);
        if (!look || !look->is_foe()) continue;
        const Vec2 at = body->drawn_at(share_);
        const float distance = glm::distance(at, here);
        if (distance < farthest) foes.push_back({distance, {at, 14 + look->tag->body_radius}});
    }
    std::ranges::sort(foes, {}, &std::pair<float, InSight>::first);
    // One place is kept for the hunter, who goes first in the list.
    const std::size_t room = StandingProgram::max_in_sight - 1, shown = std::min(foes.size(), room);
    // When there are too many foes, the nearest one left out sets the limit. If it is 100 away, a
    // foe at 92 gets 0.85 * 8 / 16 = 0.425, and one at 100 gets 0. Two foes that change places in
    // the order are thus both near 0, and neither pops in or out.
    const float limit = foes.size() > room ? foes[room].first : farthest;
    std::vector<InSight> all{{here}};
    for (auto& [distance, foe] : std::span(foes).first(shown)) {
        foe.clearness = clearness * std::clamp((limit - distance) / fades_over, 0.0f, 1.0f);
        all.push_back(foe);
    }
    world_.scenery().program().keep_in_sight(all);
}

void StageView::update_hidden(float seconds) {
    constexpr float gathers_per_s = 5;
    // The exponential makes the pace independent of the frame rate: a frame of 1/60 s closes 8
    // percent of the gap, and two of them close as much as one of 1/30 s. After 0.2 s about 63
    // percent is closed.
    const float share = 1 - std::exp(-gathers_per_s * seconds);
    for (const Body* hunter : stage_.bodies.all()) {
        if (!hunter_look(*hunter)) continue;
        own_hunter::Hidden& hidden = bodies_.hidden_hunters[hunter->id()];
        const auto is_in = [&](const std::vector<BodyId>& all) {
            return std::ranges::find(all, hunter->id()) == all.end() ? 0.0f : 1.0f;
        };
        hidden.in_crowd = lerp(hidden.in_crowd, crowd_around(stage_, *hunter), share);
        // The lists come from the last draw, so this follows the picture one frame late. An
        // airborne hunter is in neither list and fades back to 0.
        hidden.behind = lerp(hidden.behind, is_in(behind_), share);
        hidden.fenced = lerp(hidden.fenced, is_in(fenced_), share);
    }
}

// Any part with its own copy of the quality must be told here, since the frame compares against
// quality_ alone and does not ask the parts again.
void StageView::set_quality(EffectsQuality quality) {
    quality_ = quality;
    fx_.set_quality(quality);
    storms_.set_quality(quality);
    bodies_.set_quality(quality);
    numbers_.quality = motes_.quality = quality;
    world_.set_effects(quality.intensity);
    post_.set_intensity(quality.intensity);
}

// Checks the weather five times a second, and lightning in every frame.
void StageView::update_sky(float seconds, Vec2 from) {
    constexpr float every_s = 0.2f;
    Ambient& ambient = world_.ambient();
    // The countdown starts at 0, so the first frame reads the weather at once. A long frame still
    // causes one reading, as the wait is set anew and not added up.
    if ((until_sky_s_ -= seconds) <= 0) {
        until_sky_s_ = every_s;
        LocalSky sky = sky_over(stage_, from);
        if (world_.land().is_underground()) sky.weather = Weather::local;
        ambient.turn_to(sky);
    }
    ambient.strike = storms_.red_strike();
}

// Motes follow the air of the country where the camera is.
void StageView::drift_motes(float seconds) {
    // Until the first draw there is no visible area to fill with motes.
    if (seen_.size.x <= 0) return;
    constexpr float strongest = 32;
    const Air& air = world_.ambient().air();
    motes_.biome_tint = air.tint;
    // Wind is cut at 32 before scaling: a wind of 10 moves motes at 3.5, and one of 50 at 11.2.
    motes_.wind = 0.35f * direction_of(air.wind) * std::min(glm::length(air.wind), strongest);
    motes_.step(seconds, seen_);
}

void StageView::draw(Canvas& canvas, const Camera& camera, double day_s) {
    seen_ = camera.seen();
    // The banner is given in canvas pixels but compared with names in the world, so its size
    // shrinks by the zoom: 400 pixels at zoom 1.6 cover 250 units.
    const Rect letters{camera.to_world(banner_area.pos), banner_area.size / camera.zoom};
    fx_.set_visible_area(seen_);
    world_.scenery().open_lairs(lairs_open);
    bodies_.shows_plates = !filmed;
    // Lights must be queued before world_.draw, which uses them for this picture.
    bodies_.queue_lights(world_, share_);
    const auto* pieces = stage_.shown<Pieces>();
    if (pieces) pieces_.queue_lights(*pieces, seen_);
    fields_.queue_lights(world_.lighting());
    terrain_.queue_lights(seen_);
    crater_fires_.queue_lights(seen_);
    storms_.queue_lights(world_.lighting());
    if (lairs_open) arches_.queue_lights(world_.lighting(), seen_);
    fx_.queue_lights(world_.lighting(), share_);
    loot_.queue_lights(world_.lighting(), camera.seen());
    world_.draw(canvas, camera, day_s);
    const Body* hunter = stage_.find(watched_);
    // Rebuilt in each draw and read by update_hidden in the next frame.
    behind_.clear(), fenced_.clear();
    for (const Body* body : stage_.bodies.all()) {
        const HunterLook* look = hunter_look(*body);
        if (!look || look->airborne) continue;
        const Vec2 feet = body->drawn_at(share_);
        if (world_.scenery().hides(feet)) behind_.push_back(body->id());
        if (world_.scenery().covers_legs(feet) || (pieces && pieces_.cover_legs(*pieces, feet)))
            fenced_.push_back(body->id());
    }
    {
        // The world transform ends with this scope, because the marks and numbers below are placed
        // in canvas pixels.
        auto scope = canvas.push();
        canvas.transform(camera.to_canvas());
        crater_fires_.draw(canvas, seen_);
        terrain_.draw(canvas, seen_);
        fields_.draw(canvas);
        warnings_.draw(canvas, stage_.telegraphs);
        storms_.draw(canvas);
        bodies_.draw(canvas, seen_, share_);
        if (pieces) pieces_.draw(canvas, *pieces, seen_, letters);
        arches_.draw(canvas, seen_, lairs_open, letters);
        toppling_.draw(canvas, seen_);
        draw_ghosts(canvas);
        draw_glints(canvas);
        loot_.draw(canvas, camera.seen(), share_);
        fx_.draw(canvas, share_);
        crest_.draw(canvas, share_);
        signatures_.draw(canvas);
        motes_.draw(canvas);
    }
    if (!filmed) draw_figures(canvas, camera, hunter);
    post_.draw(canvas, camera.to_canvas());
}

void StageView::draw_figures(Canvas& canvas, const Camera& camera, const Body* hunter) {
    const HunterLook* look = hunter ? hunter_look(*hunter) : nullptr;
    const bool buried = look && look->burial_left > 0;  // their time left is shown over their head
    const own_hunter::Hidden hidden = bodies_.hidden_hunters[watched_];
    // Numbers start above whatever is over the head. The burial words grow with the zoom, while
    // the mark's height is used as it is.
    numbers_.over_head = buried ? burial_fx::words_px * camera.zoom : own_hunter::mark_height(hidden);
    numbers_.set_camera(camera, hunter ? std::optional(hunter->drawn_at(share_)) : std::nullopt);
    numbers_.draw(canvas);
    if (hunter && !hunter->dead && !buried)
        own_hunter::draw_mark(canvas, camera.to_canvas()(hunter->drawn_at(share_)), camera.zoom, hidden);
    hurt_.draw(canvas, has_open_panel);
}

void StageView::draw_ghosts(Canvas& canvas) const {
    auto scope = canvas.push();
    for (const StageEffects::Ghost& ghost : fx_.ghosts()) {
        // One unit farther back than a body at the same feet, so a ghost does not cover its
        // hunter.
        canvas.depth(depth::bodies, ghost.at.y - 1);
        dressed_hunter::draw_figure(canvas, ghost.hunter, ghost.at,
                                    ghost.tint.with_alpha(ghost.tint.a * ghost.left()));
    }
}

// Lightning shines on the dragon that called it.
void StageView::draw_glints(Canvas& canvas) const {
    auto scope = canvas.push();
    canvas.blend(Blend::add);
    for (const ThundercrestCast::Glint& glint : storms_.glints()) {
        const Body* dragon = stage_.find(glint.who);
        const LookRef look = dragon ? dragon->look() : LookRef();
        const auto* seen = std::get_if<const CreatureLook*>(&look);
        if (!seen) continue;
        // Half a unit in front of the dragon, so that the added light falls on its body and not
        // behind it.
        canvas.depth(depth::bodies, dragon->place.y + 0.5f);
        BodiesView::draw_sprite(canvas, (*seen)->body, dragon->drawn_at(share_), glint.light);
    }
}

}
