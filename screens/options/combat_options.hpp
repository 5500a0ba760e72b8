#pragma once

#include "screens/panels/blocking_panel.hpp"
#include "screens/panels/panel_host.hpp"

namespace qf {

// How the game is played: feedback, display, casting and keys. A second page says which loot is shown. Every
// change takes effect at once, also in a hunt below the panel.
class CombatOptions : public BlockingPanel {
public:
    struct Player {
        bool in_hunt = false;  // the hunter stays in sight beside the plate
        bool guest = false;    // in another player's hunt: the filters don't change what companions fetch
        // A hunt keeps the default zoom of the device that it began with.
        std::optional<bool> began_by_touch = {};
        ui::Anchor place_of_plate() const;
        void draw_shade(Canvas& canvas, Rect at) const;  // none over a hunt
    };
    CombatOptions(const ScreenNeeds& needs, const Player& player);

private:
    enum class Subpage { main, loot };

    void attached() override;
    void build() override;
    bool cancel() override;
    void draw(Canvas& canvas, Rect at) const override;
    Vec2 shake_offset() const override;
    void turn_to(Subpage subpage, std::string_view focus);
    // Touch has its own setting for quickcast, and another default zoom.
    bool plays_by_touch() const { return needs_.keys.device() == InputDevice::touch; }

    // --- the main page ---
    void add_head(ui::Control& rows);
    void add_options(ui::Control& rows);
    void add_display(ui::Control& rows);
    void add_foot(ui::Control& rows);
    void play_test_impact();

    // --- the keys ---
    void add_keys(ui::Control& rows);
    void add_key_button(ui::Control& row, std::string_view id, int target, std::string_view text,
                        const ui::Neighbours& neighbours);
    std::string key_hint() const;
    void start_binding(int target);
    void stop_binding();
    bool take_key(InputEvent& event);  // true: stops waiting for a key
    bool bind(Key key);
    void remove_attack_key();
    void reset_keys();

    void build_loot(ui::Control& rows);

    static constexpr int no_binding = -1, attack_binding = skill_slot_count;

    ScreenNeeds needs_;
    Player player_;
    Subpage subpage_ = Subpage::main;
    int binding_ = no_binding;      // the slot, or the attack, that waits for a new key
    std::string_view key_problem_;  // the key of the problem's text
    double shaken_at_s_ = -1;
};

}
