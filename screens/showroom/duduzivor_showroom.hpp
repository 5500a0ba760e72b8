#pragma once

#include "engine/app/control_screen.hpp"
#include "game/stage/looks.hpp"
#include "screens/panels/panel_host.hpp"
#include "view/bodies/dressed_hunter.hpp"

namespace qf {

// The keep's best pieces one by one, each on the keep's own floor and in its own light.
class DuduzivorShowroom : public ControlScreen {
public:
    enum Page { gate, shrine, wyrm, obol, lookout };
    static constexpr int page_count = 5;

    explicit DuduzivorShowroom(const ScreenNeeds& needs);

    void select(Page page);
    void pose(float time_s);  // shows this moment of the page's loop
    Page page() const { return page_; }
    float time_s() const { return time_s_; }
    const Rect& architecture() const { return architecture_; }  // where the page's piece is drawn

    void game_input(InputEvent& event) override;
    void frame_step(const FrameTime& time) override;
    void draw(Canvas& canvas) override;
    std::vector<std::string> state_lines() const override;

    // Scales `size` to fit into `box`, and puts the middle of its lower edge on `feet`.
    static Rect standing(Vec2 size, Vec2 box, Vec2 feet);

private:
    class Controls;

    Picture art() const;
    bool has_art() const;
    void draw_backdrop(Canvas& canvas) const;
    void draw_floor(Canvas& canvas) const;
    void draw_hunter(Canvas& canvas) const;

    ScreenNeeds needs_;
    Page page_ = gate;
    float time_s_ = 0;
    Rect architecture_;
    AnimState wyrm_;
    HunterLook hunter_;
    HunterFigure figure_;
    ui::Handle<Controls> controls_;
};

}
