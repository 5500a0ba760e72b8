#pragma once

#include "engine/base/platform.hpp"
#include "engine/base/signal.hpp"
#include "engine/files/files.hpp"
#include "engine/input/actions.hpp"
#include "game/content/skill_slots.hpp"

#include <array>
#include <span>

// The game's named actions and the keys that players give them. Bindings are physical keys; only their labels
// follow the keyboard layout. They belong to the installation, not to a hunter.
namespace qf {

using SkillKeys = std::array<Key, skill_slot_count>;

// The keys that players may choose: one for each skill slot, and one for the basic attack, besides the mouse.
struct CombatKeys {
    SkillKeys skills{Key::digit_1, Key::digit_2, Key::digit_3, Key::q, Key::e, Key::space};
    Key attack = Key::digit_4;  // none: mouse and gamepad only
    bool operator==(const CombatKeys&) const = default;
};

class KeyBindings {
public:
    // Everything that can be cast, by slot: the hunter's skills, the class's own strike, the bestial strike.
    static constexpr std::array<std::string_view, skill_slot_count + 2> cast_actions{
        "slot1", "slot2", "slot3", "slot4", "slot5", "slot6", "skill2", "bestial"};
    static constexpr auto skill_actions = std::span(cast_actions).first<skill_slot_count>();
    static constexpr std::array walk_keys{Key::w, Key::a, Key::s, Key::d};  // up, left, down, right
    static constexpr Key mount_key = Key::z, mount_attack_key = Key::left_ctrl, class_key = Key::h,
                         bestial_key = Key::b, flask_key = Key::r, accept_key = Key::g, capture_key = Key::f,
                         sheet_key = Key::c, help_key = Key::k;

    // Creates the actions and reads the player's keys from the file. In browsers, the mount's attack has a
    // letter beside Ctrl: Ctrl+W closes the tab, which no page can prevent, and riders hold W.
    explicit KeyBindings(Actions& actions, files::Path file = files::user_folder() / "skill_keys.cfg",
                         bool ctrl_w_closes = in_browser);

    Signal<> labels_changed;  // the keys or the input device changed

    const CombatKeys& keys() const { return keys_; }
    bool skill_key_allowed(Key key) const;
    bool attack_key_allowed(Key key) const { return attack_key_allowed(key, keys_.skills); }

    // Return false, and change nothing, if a key is refused or the file can't be written.
    bool rebind_skill_key(int slot, Key key);  // swaps keys if another slot has this one
    bool rebind_attack_key(Key key);
    bool reset_combat_keys() { return save({}); }
    bool was_broken() const { return was_broken_; }  // part of the file was unreadable; a copy was kept

    // --- labels for the device in use ---
    InputDevice device() const { return actions_.device(); }
    // The label of the first binding: "R", "Back". A touch button that only has a picture returns "".
    std::string label(std::string_view action, bool compact = true) const;
    std::string labels(std::string_view action, bool compact = true) const;  // of all bindings: "Click / 4"
    std::string slot_label(int slot) const { return label(cast_actions.at(static_cast<std::size_t>(slot))); }
    std::string skill_labels() const;  // "1 / 2 / 3 / Q / E / Space"
    std::string walk_label() const;    // "W A S D"

    // --- labels for the keyboard, even if another device is in use ---
    std::string skill_key_label(int slot) const;
    std::string attack_key_label() const;

private:
    void make_actions();
    std::vector<std::string> names_of(std::string_view action, bool compact) const;
    CombatKeys read();
    void use(const CombatKeys& keys);
    SkillKeys migrated(const std::vector<int>& old) const;
    bool combat_key_allowed(Key key) const;
    bool attack_key_allowed(Key key, const SkillKeys& skills) const;
    bool save(const CombatKeys& keys);
    bool write(const CombatKeys& keys) const;
    void apply(std::string_view action, Key key);
    void apply_mount_attack();

    Actions& actions_;
    files::Path file_;
    bool ctrl_w_closes_;
    CombatKeys keys_;
    bool was_broken_ = false;
    Connection device_changed_;
};

// The text on an action's touch button; empty if it shows only a picture.
std::string finger_label(std::string_view action);

// Releases everything that moves or attacks. A held attack may continue when a panel opens.
void release_gameplay_actions(Actions& actions, bool keep_held_attack = false);

}
