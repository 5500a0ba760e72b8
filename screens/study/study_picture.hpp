#pragma once

#include "engine/canvas/canvas.hpp"
#include "engine/canvas/program.hpp"
#include "screens/study/study_camera.hpp"
#include "screens/study/study_land.hpp"

namespace qf {

// The study's land in three dimensions: flat ground, rocks as boxes, plants as upright pictures. It uses no
// 3D renderer: each corner is projected and lit here, and drawn with the canvas.
class StudyPicture {
public:
    StudyPicture(const StudyLand& land, Vec2 spawn);

    // Call this first in each frame. The hunter carries a lantern, and rocks and plants in front of them are
    // cut open.
    void draw(Canvas& canvas, const StudyCamera& camera, Vec3 hunter, double time_s);
    // Draws a figure that stands there, in pixels relative to its feet.
    void draw_standing(Canvas& canvas, const StudyCamera& camera, Vec3 feet,
                       const std::function<void(Canvas&)>& draw) const;

private:
    struct Glow {
        Vec3 at, color;
        float range;
    };
    struct Plant {
        Vec3 foot;
        Picture picture;
        float shine;
    };
    void plant(Vec2 spawn);
    void open_before(const StudyCamera& camera, Vec3 hunter);
    Color light_at(Vec3 point, Vec3 normal, const StudyCamera& camera) const;
    Vertex corner(const StudyCamera& camera, Vec3 point, Vec3 normal) const;
    struct Shine {
        float above = 1, below = 1;
    };
    void face(Canvas& canvas, const StudyCamera& camera, const std::array<Vec3, 4>& corners, Vec3 normal,
              const Picture& picture, Shine light) const;
    void draw_shadow(Canvas& canvas, const StudyCamera& camera, Vec3 foot, float radius) const;
    void draw_ground(Canvas& canvas, const StudyCamera& camera, float time_s) const;
    void draw_rock(Canvas& canvas, const StudyCamera& camera, Vec2i tile) const;
    void draw_plant(Canvas& canvas, const StudyCamera& camera, const Plant& plant) const;

    const StudyLand& land_;
    std::vector<Plant> plants_;
    std::vector<Glow> glows_;       // of mushrooms
    std::vector<Glow> near_glows_;  // the lantern, and those that shine into the visible area
    Vec3 hunter_{0};
    Program opening_{"study"};
};

}
