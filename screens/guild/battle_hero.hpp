#pragma once

#include "game/arena/guild_battle.hpp"
#include "game/session/session.hpp"
#include "game/stage/looks.hpp"
#include "view/bodies/dressed_hunter.hpp"

namespace qf {

// The player's hunter amid the armies, in their own gear, with the ring of their strike.
class BattleHero {
public:
    static constexpr std::string_view strike_id = "guild.skill.standard_strike";
    static constexpr Color tint{0xffd784};

    explicit BattleHero(const Session& session);

    void update_mark();  // reads which mark the player has chosen for the strike
    void strike();
    void rest() { flash_s_ = 0; }
    void frame(const GuildBattle& battle, float step_fraction, float seconds);
    void draw(Canvas& canvas, double time_s) const;
    bool shows_strike() const;
    bool is_down() const;  // has fallen, and the animation is over
    const std::string& mark() const { return mark_; }

private:
    static constexpr float flash_lasts_s = 0.14f;
    void draw_shout(Canvas& canvas) const;

    const Session& session_;
    HunterLook look_;
    HunterFigure figure_;
    std::string mark_;
    Vec2 at_{0, 0};
    float flash_s_ = 0;
    GuildBattle::Order order_ = GuildBattle::Order::none;
    float since_shout_s_ = 0;  // since the order was shouted
};

}
