#pragma once

#include "engine/canvas/canvas.hpp"
#include "engine/canvas/program.hpp"
#include "game/frames/army_sheet.hpp"
#include "screens/guild/battle_ground.hpp"

namespace qf {

// The field of the guild's battle, seen from a hill: the valley, both armies and the dust over them. All
// soldiers, mounts, companions and banners are parts of one picture, so they need only a few draw calls.
class BattleView {
public:
    static constexpr Vec2 field_center{320, 177};
    static constexpr float field_scale = 0.46f;
    static Vec2 on_canvas(Vec2 in_field) { return field_center + in_field * field_scale; }

    void clear();
    void step(const GuildBattle& battle);  // call after each step of the battle
    void draw(Canvas& canvas, const GuildBattle& battle, float step_fraction, double time_s);

private:
    struct Figure {
        army_sheet::Figure kind;
        int pose = 0;
        bool ours = true, flip = false;
        Color tint;
        float phase = 0;
    };
    struct Standing {
        float foot_y;
        std::size_t quad;
    };

    void look_for_orders(const GuildBattle& battle);
    void set_mood(const GuildBattle& battle);
    void gather(const GuildBattle& battle, float step_fraction, double time_s);
    void gather_soldier(const Soldier& soldier, std::size_t number, float step_fraction);
    void gather_banners(const GuildBattle& battle, float step_fraction, double time_s);
    void add(const Figure& figure, Vec2 foot);
    void draw_ground(Canvas& canvas) const;
    static void draw_objective(Canvas& canvas);
    void draw_armies(Canvas& canvas, const GuildBattle& battle, double time_s);
    void draw_standard(Canvas& canvas, const GuildBattle& battle, double time_s) const;
    static Quad shadow_of(Quad figure, float foot_y);
    void draw_arrows(Canvas& canvas, const GuildBattle& battle, float step_fraction) const;

    BattleGround ground_;
    std::vector<Quad> figures_, fallen_, sorted_, shadows_;
    std::vector<Standing> order_;
    std::vector<int> steps_since_order_;  // steps since each company took up an order
    int steps_ = 0, strikes_ = 0;
    int ended_ = 0;  // steps since the battle was decided
    Program field_{"battle_field"}, army_{"battle_army"}, dust_{"battle_dust"};
};

}
