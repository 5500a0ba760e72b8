#include "view/world/world_view.hpp"

#include "game/settings/settings.hpp"
#include "view/kit/depths.hpp"

namespace qf {

WorldView::WorldView(World& world)
    : land_(world), trail_(world), scenery_(world, land_), rooks_(world), ambient_(world.hunt_seed()) {
    if (world.dungeon()) {
        constexpr Color torchlight{0.62f, 0.6f, 0.78f};
        dungeon_.emplace(world);
        lighting_.set_skylight(torchlight, 0);
        fog_.weather = 0;
    }
    if (!dungeon_ || world.dungeon()->is_hall()) ground_.emplace(land_, relief_);
    bind_lights();
}

// The pictures of the light are replaced when the canvas changes its size, so they are bound again.
void WorldView::bind_lights() {
    auto share = [this](Program& program) {
        lighting_.bind_to(program);
        shadows_.bind_to(program);
    };
    if (ground_)
        for (Program* program : ground_->programs()) share(*program);
    share(scenery_.program().program());
    for (Program* program :
         {&fog_.program(), &trail_.program(), ambient_.programs()[0], ambient_.programs()[1]}) {
        land_.bind_to(*program);
        share(*program);
    }
    if (!dungeon_) return;
    land_.bind_to(dungeon_->water());
    share(dungeon_->water());
}

// No weather reaches below the ground.
void WorldView::apply_weather() {
    if (dungeon_) return;
    const Air& air = ambient_.air();
    constexpr float coloured = 0.5f, dimmed = 0.3f;
    const float cover = 1 - air.openness;
    const Color light = Color().mixed(air.tint, coloured * cover) * Color().mixed({0, 0, 0}, dimmed * cover);
    lighting_.set_skylight(light, glm::smoothstep(0.45f, 0.95f, air.openness));
    fog_.weather = air.density;
    fog_.tint = air.mist;
}

void WorldView::set_effects(float level) {
    lighting_.effects = fog_.effects = grass_.effects = ambient_.effects = level;
}

void WorldView::step(float seconds, const std::optional<GrassMotion::Walker>& focus) {
    clock_s_ += seconds;
    grass_.update(focus, seconds);
    scenery_.program().press_grass(grass_.pressed());
    ambient_.step(seconds);
    apply_weather();
    scenery_.program().set_wind(settings().display.swaying_scenery ? 1 + ambient_.gale() : 0);
    waves_.step(seconds);
}

void WorldView::draw(Canvas& canvas, const Camera& camera, double day_s) {
    Rect seen = camera.seen();
    land_.show(seen);
    scenery_.update(canvas, camera);
    for (const Lamp& lamp : scenery_.lamps()) lighting_.queue_light(lamp.at(clock_s_, lighting_.effects));
    if (dungeon_)
        for (const Lamp& lamp : dungeon_->lamps())
            lighting_.queue_light(lamp.at(clock_s_, lighting_.effects));
    if (const auto flash = ambient_.flash(seen)) lighting_.queue_light(*flash);
    View view = lighting_.paint(canvas, camera.to_canvas(), seen, day_s, clock_s_);
    shadows_.paint(canvas, view,
                   [this](Canvas& shade, const Program& program) { scenery_.draw_shadows(shade, program); });
    bind_lights();

    canvas.view(view);
    if (ground_) ground_->draw(canvas, camera, waves_.rings());
    {
        auto scope = canvas.push();
        canvas.transform(camera.to_canvas());
        trail_.draw(canvas);
    }
    scenery_.draw(canvas, camera);
    if (dungeon_) dungeon_->draw(canvas, camera, scenery_.program());
    rooks_.draw(canvas, camera, scenery_.program(), clock_s_);
    if (!dungeon_) ambient_.draw(canvas, camera.to_canvas(), seen);
    auto scope = canvas.push();
    canvas.depth(depth::fog);
    fog_.draw(canvas, view, LandMap::wrapped(seen), night_at(day_s));
}

}
