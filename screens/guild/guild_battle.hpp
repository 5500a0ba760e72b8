#pragma once

#include "engine/app/control_screen.hpp"
#include "screens/guild/battle_hero.hpp"
#include "screens/guild/battle_hud.hpp"
#include "screens/guild/battle_sound.hpp"
#include "screens/guild/battle_view.hpp"

namespace qf {

// The battle that the guild's contract leads to. `GuildBattle` has its rules. This screen shows it from a
// hill, and lets the player lead their hunter through it.
class GuildBattleScene : public ControlScreen {
public:
    explicit GuildBattleScene(const ScreenNeeds& needs);

    void overlay_input(InputEvent& event) override;
    void control_input(InputEvent& event) override;
    void game_input(InputEvent& event) override;
    void frame_step(const FrameTime& time) override;
    void draw(Canvas& canvas) override;
    void leave() override;
    std::vector<std::string> state_lines() const override;

    const GuildBattle& battle() const { return battle_; }

private:
    Vec2 direction() const;
    bool strikes() const;
    void step_battle();
    void refresh_hud();
    void record_victory();
    void restart();

    ScreenNeeds needs_;
    GuildBattle battle_;
    BattleView view_;
    BattleHero hero_;
    BattleSound sound_;
    BattleHud* hud_;

    double time_s_ = 0, unsimulated_s_ = 0, hud_s_ = 0, next_try_s_ = 0;
    int seen_strikes_ = 0, victories_;
    bool recorded_ = false;
    GuildBattle::Result shown_ = GuildBattle::Result::open;
    Vec2 stick_{0, 0};
    bool shoulder_held_ = false;
    std::optional<Vec2> finger_;  // held on the field: the hunter walks towards it
    Connection mark_changed_, themes_changed_;
};

}
