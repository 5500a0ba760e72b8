#pragma once

#include "engine/base/signal.hpp"
#include "engine/files/files.hpp"
#include "engine/input/actions.hpp"

#include <array>

// The game's named actions and the keys that players give them. A binding is a place on the keyboard; only
// its label follows the layout. Bindings belong to the installation, not to a hunter.
namespace qf {

// The keys that players may choose: one for each skill slot, and one beside the mouse for the basic attack.
struct CombatKeys {
    std::array<Key, 6> skills{Key::digit_1, Key::digit_2, Key::digit_3, Key::q, Key::e, Key::space};
    Key attack = Key::digit_4;  // none: mouse and gamepad only
    bool operator==(const CombatKeys&) const = default;
};

class KeyBindings {
public:
    static constexpr int skill_slot_count = 6;
    static constexpr std::array<std::string_view, skill_slot_count> skill_actions{"slot1", "slot2", "slot3",
                                                                                  "slot4", "slot5", "slot6"};
    static constexpr std::array walk_keys{Key::w, Key::a, Key::s, Key::d};  // up, left, down, right
    static constexpr Key mount_key = Key::z, mount_attack_key = Key::left_ctrl, class_key = Key::h,
                         bestial_key = Key::b, flask_key = Key::r, accept_key = Key::g, capture_key = Key::f,
                         sheet_key = Key::c, help_key = Key::k;

    // Makes the actions and takes the player's keys from the file.
    explicit KeyBindings(Actions& actions, files::Path file = files::user_folder() / "skill_keys.cfg");

    Signal<> skill_keys_changed;

    const CombatKeys& keys() const { return keys_; }
    bool skill_key_allowed(Key key) const;
    bool attack_key_allowed(Key key) const { return attack_key_allowed(key, keys_.skills); }

    // False where a key is refused or the file can't be written; then nothing has changed.
    bool rebind_skill_key(int slot, Key key);  // a key that another slot holds is exchanged
    bool rebind_attack_key(Key key);
    bool reset_combat_keys() { return save({}); }
    bool was_broken() const { return was_broken_; }  // a part of the file was unreadable, and is kept aside

    std::string skill_key_label(int slot, bool compact = false) const;
    std::string attack_key_label(bool compact = false) const;
    std::string attack_binding_label(bool compact = true) const;  // mouse, and the key if there is one
    std::string skill_key_summary() const;
    static std::string fixed_key_label(Key key) { return printed_name(key); }
    static std::string walk_keys_label();  // "W A S D"

private:
    void make_actions();
    CombatKeys read();
    void use(const CombatKeys& keys);
    std::array<Key, 6> migrated(const std::vector<int>& old) const;
    bool combat_key_allowed(Key key) const;
    bool attack_key_allowed(Key key, const std::array<Key, 6>& skills) const;
    bool save(const CombatKeys& keys);
    bool write(const CombatKeys& keys) const;
    void apply(std::string_view action, Key key);

    Actions& actions_;
    files::Path file_;
    CombatKeys keys_;
    bool was_broken_ = false;
};

// Lets go of everything that moves or strikes. The attack may go on where a layer opens over a held button.
void release_gameplay_actions(Actions& actions, bool keep_held_attack = false);

}
