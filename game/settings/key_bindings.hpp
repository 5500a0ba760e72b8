#pragma once

#include "engine/base/signal.hpp"
#include "engine/files/files.hpp"
#include "engine/input/actions.hpp"
#include "game/content/skill_slots.hpp"

#include <array>
#include <span>

// The game's named actions and the keys that players give them. A binding is a place on the keyboard; only
// its label follows the layout. Bindings belong to the installation, not to a hunter.
namespace qf {

using SkillKeys = std::array<Key, skill_slot_count>;

// The keys that players may choose: one for each skill slot, and one beside the mouse for the basic attack.
struct CombatKeys {
    SkillKeys skills{Key::digit_1, Key::digit_2, Key::digit_3, Key::q, Key::e, Key::space};
    Key attack = Key::digit_4;  // none: mouse and gamepad only
    bool operator==(const CombatKeys&) const = default;
};

class KeyBindings {
public:
    // All that is cast, by its slot: the skills at hand, a class's own strike, and the beast's.
    static constexpr std::array<std::string_view, skill_slot_count + 2> cast_actions{
        "slot1", "slot2", "slot3", "slot4", "slot5", "slot6", "skill2", "bestial"};
    static constexpr auto skill_actions = std::span(cast_actions).first<skill_slot_count>();
    static constexpr std::array walk_keys{Key::w, Key::a, Key::s, Key::d};  // up, left, down, right
    static constexpr Key mount_key = Key::z, mount_attack_key = Key::left_ctrl, class_key = Key::h,
                         bestial_key = Key::b, flask_key = Key::r, accept_key = Key::g, capture_key = Key::f,
                         sheet_key = Key::c, help_key = Key::k;

    // Makes the actions and takes the player's keys from the file.
    explicit KeyBindings(Actions& actions, files::Path file = files::user_folder() / "skill_keys.cfg");

    Signal<> labels_changed;  // by other keys, or another device

    const CombatKeys& keys() const { return keys_; }
    bool skill_key_allowed(Key key) const;
    bool attack_key_allowed(Key key) const { return attack_key_allowed(key, keys_.skills); }

    // False where a key is refused or the file can't be written; then nothing has changed.
    bool rebind_skill_key(int slot, Key key);  // a key that another slot holds is exchanged
    bool rebind_attack_key(Key key);
    bool reset_combat_keys() { return save({}); }
    bool was_broken() const { return was_broken_; }  // a part of the file was unreadable, and is kept aside

    // --- what players read on what presses an action, on the device that they use ---
    InputDevice device() const { return actions_.device(); }
    // The first that does: "R", "Back". Buttons for fingers have numbers or words, or only a picture: "".
    std::string label(std::string_view action, bool compact = true) const;
    std::string labels(std::string_view action, bool compact = true) const;  // all of them: "Click / 4"
    std::string slot_label(int slot) const { return label(cast_actions.at(static_cast<std::size_t>(slot))); }
    std::string skill_labels() const;  // "1 / 2 / 3 / Q / E / Space"
    std::string walk_label() const;    // "W A S D"

    // --- of the keyboard, whatever is in use ---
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

    Actions& actions_;
    files::Path file_;
    CombatKeys keys_;
    bool was_broken_ = false;
    Connection device_changed_;
};

// What stands on an action's button for fingers, which may show a picture alone.
std::string finger_label(std::string_view action);

// Lets go of everything that moves or strikes. The attack may go on where a layer opens over a held button.
void release_gameplay_actions(Actions& actions, bool keep_held_attack = false);

}
