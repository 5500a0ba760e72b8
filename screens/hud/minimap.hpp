#pragma once

#include "screens/hud/map_marks.hpp"
#include "screens/hud/map_window.hpp"

namespace qf {

// A map of the land around the hunter with creatures and hunters on it, and below it lines with useful facts.
// Presses go through it into the world. It fades while the player aims at a point that it covers.
class Minimap : public HudPart {
public:
    explicit Minimap(const HudContext& context);

    void step() override;
    // `target` is the point of the canvas that the player aims at.
    void frame(float seconds, std::optional<Vec2> target);
    bool quests_hidden = false;  // while something else covers their place
    Rect plate() const;          // the map and the lines below it, on the canvas
    Rect quests() const;         // the lines of the quests; empty: there are none

private:
    struct Caption {
        std::string text;
        Color color;
        bool shrine = false;
        float width = 0;
    };
    static float side_of(const HudContext& context);

    void copy_state(const ui::Control& before) override;
    void draw(Canvas& canvas, Rect at) const override;
    void update_marks();
    void write_captions();
    void write_quests();

    void draw_marks(Canvas& canvas) const;  // relative to the map's corner
    void draw_threats(Canvas& canvas) const;
    void draw_places(Canvas& canvas) const;
    void draw_swarm(Canvas& canvas, Vec2 hunter) const;
    void draw_waypoint(Canvas& canvas, Vec2 hunter) const;
    void draw_captions(Canvas& canvas) const;
    void draw_quests(Canvas& canvas) const;
    Vec2 on_map(Vec2 place) const { return window_->share_at(place) * side_; }
    bool within(Vec2 at, float inset) const;  // at least `inset` pixels from the map's edge
    Rect quest_plate() const;                 // relative to the map's corner

    const float side_, row_height_;
    std::shared_ptr<MapWindow> window_;  // handed over when the HUD is rebuilt
    MapMarks marks_;
    std::vector<Caption> captions_;
    std::vector<std::string> quests_;
    float quest_width_ = 0;
    bool quest_title_ = false;
    float since_update_s_ = 1, opacity_ = 1;
};

}
