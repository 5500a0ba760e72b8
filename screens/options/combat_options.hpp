#pragma once

#include "screens/panels/blocking_panel.hpp"
#include "screens/panels/panel_host.hpp"

namespace qf {

// How the game is played: what is felt and shown, how skills are cast, and with which keys. A second page
// says which loot is shown. It lies over a hunt that goes on, and all of it holds as soon as it is chosen.
class CombatOptions : public BlockingPanel {
public:
    struct Player {
        bool in_hunt = false;  // the hunter stays in sight beside the plate
        bool guest = false;    // in somebody else's hunt, whose host says who fetches what lies there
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
    bool plays_by_touch() const {  // with buttons that cast and look by settings of their own
        return needs_.keys.device() == InputDevice::touch;
    }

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
    bool take_key(InputEvent& event);  // true: nothing is waited for any more
    bool bind(Key key);
    void remove_attack_key();
    void reset_keys();

    void build_loot(ui::Control& rows);

    static constexpr int no_binding = -1, attack_binding = skill_slot_count;

    ScreenNeeds needs_;
    Player player_;
    Subpage subpage_ = Subpage::main;
    int binding_ = no_binding;      // the slot, or the attack, that waits for its new key
    std::string_view key_problem_;  // the text of what went wrong
    double shaken_at_s_ = -1;
};

}
