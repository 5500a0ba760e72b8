#pragma once

#include "engine/app/control_screen.hpp"
#include "engine/audio/audio.hpp"
#include "game/hunter/cast_input.hpp"
#include "game/stage/looks.hpp"
#include "screens/panels/panel_host.hpp"
#include "screens/study/study_picture.hpp"
#include "view/bodies/dressed_hunter.hpp"

namespace qf {

// A walk through a piece of the world in three dimensions, just to look around. It shares nothing with the
// hunt, and saves only the chosen camera.
class CameraStudy : public ControlScreen {
public:
    // Without a seed, it shows another world each time.
    explicit CameraStudy(const ScreenNeeds& needs, std::optional<std::uint32_t> seed = {});

    void overlay_input(InputEvent& event) override;
    void game_input(InputEvent& event) override;
    void fixed_step(double real_seconds) override;
    void frame_step(const FrameTime& time) override;
    void draw(Canvas& canvas) override;
    std::vector<std::string> state_lines() const override;

    const StudyCamera& camera() const { return camera_; }
    Vec2 hunter() const { return hunter_; }
    void put_hunter(Vec2 place);
    const StudyLand& land() const { return land_; }
    void toggle_camera();

private:
    class Controls;
    struct Wanderer {
        AnimState anim;
        Vec2 at, target;
        float next_think = 0;  // seconds
        bool left = false;
    };

    void release_creatures();
    void move_hero(float seconds);
    void wander(Wanderer& one, float seconds);

    ScreenNeeds needs_;
    Rng rng_;
    StudyLand land_;
    StudyCamera camera_{{640, 360}};
    std::optional<StudyPicture> picture_;  // empty without land

    Vec2 hunter_{0, 0};
    HunterLook look_;
    bool attacking_ = false;
    std::vector<Wanderer> creatures_;
    CastInput cast_input_;
    ui::Handle<Controls> plate_;
    bool gamepad_ = false;
    std::optional<Vec2> finger_;  // held on the canvas: the hunter walks towards it
    double time_s_ = 0;
    HunterFigure figure_;
};

}
