#pragma once

#include "screens/hud/map_marks.hpp"
#include "screens/hud/map_window.hpp"

namespace qf {

// The land around the hunter, who stands on it, and what is worth knowing in lines below it. Presses go
// through it into the world; where one strikes or aims beneath, it fades.
class Minimap : public HudPart {
public:
    explicit Minimap(const HudContext& context);

    void step() override;
    // `target` is the point of the canvas where the player strikes.
    void frame(float seconds, std::optional<Vec2> target);
    bool quests_hidden = false;  // they are not shown just now, since something else lies there
    Rect plate() const;          // the map and its lines, on the canvas
    Rect quests() const;         // and those of what was promised; empty: nothing was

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

    void draw_marks(Canvas& canvas) const;  // the origin is the map's corner
    void draw_threats(Canvas& canvas) const;
    void draw_places(Canvas& canvas) const;
    void draw_swarm(Canvas& canvas, Vec2 hunter) const;
    void draw_waypoint(Canvas& canvas, Vec2 hunter) const;
    void draw_captions(Canvas& canvas) const;
    void draw_quests(Canvas& canvas) const;
    Vec2 on_map(Vec2 place) const { return window_->share_at(place) * side_; }
    bool within(Vec2 at, float inset) const;  // of its edge
    Rect quest_plate() const;                 // from the map's corner

    const float side_, row_height_;
    std::shared_ptr<MapWindow> window_;  // the next HUD takes it over
    MapMarks marks_;
    std::vector<Caption> captions_;
    std::vector<std::string> quests_;
    float quest_width_ = 0;
    bool quest_title_ = false;
    float since_update_s_ = 1, opacity_ = 1;
};

}
