/*
 * Keeps the player's combat keys the same in three places: the file, keys_ and the bindings in
 * Actions. The constructor creates the actions with their fixed bindings, then reads the file and
 * applies its keys. A rebind reads the file again, checks the new key against the fixed bindings
 * and the other combat keys, writes the file, and only then changes the bindings and emits
 * labels_changed. Labels aren't stored: they are made on demand from the bindings or from keys_.
 */
#include "game/settings/key_bindings.hpp"

#include "engine/base/log.hpp"
#include "engine/files/config_file.hpp"
#include "engine/text/lang.hpp"

#include <fmt/format.h>
#include <fmt/ranges.h>

#include <algorithm>

namespace qf {

namespace {

constexpr int file_version = 2;
constexpr Key former_attack_key = Key::x;
// By slot. The first three are still the defaults today, so migrated() replaces only the last
// three.
constexpr std::array former_skill_keys{Key::digit_1, Key::digit_2, Key::digit_3,
                                       Key::digit_4, Key::digit_5, Key::digit_6};

constexpr Key lore_key = Key::l;  // opens the lore during trials, without an action
constexpr Key camera_key = Key::v;

// The mount attacks with the first of these that the player hasn't given to a skill or the attack.
constexpr std::array mount_attack_letters{Key::x, Key::t, Key::y, Key::u, Key::i, Key::j, Key::o, Key::p};
// Six skills and the attack can take at most seven of the eight letters. apply_mount_attack()
// relies on this when it uses the result of its search without checking for the end.
static_assert(mount_attack_letters.size() > skill_slot_count + 1, "one must always be free");

constexpr std::array punctuation{
    Key::minus,      Key::equal, Key::left_bracket, Key::right_bracket, Key::backslash,  Key::semicolon,
    Key::apostrophe, Key::comma, Key::period,       Key::slash,         Key::back_quote,
};

bool is_punctuation(Key key) { return std::ranges::find(punctuation, key) != punctuation.end(); }
bool is_keypad_digit(Key key) { return key >= Key::pad_1 && key <= Key::pad_0; }

std::string_view keypad_operator(Key key) {
    switch (key) {
        case Key::pad_multiply: return "N*";
        case Key::pad_divide: return "N/";
        case Key::pad_subtract: return "N-";
        case Key::pad_add: return "N+";
        case Key::pad_point: return "N.";
        default: return "";
    }
}

bool is_keypad(Key key) { return is_keypad_digit(key) || !keypad_operator(key).empty(); }

bool can_be_bound(Key key) {
    // The ranges rely on the order of the enumerators in Key: letters, then digits with 0 as the
    // last.
    const bool plain = (key >= Key::a && key <= Key::digit_0) || (key >= Key::f1 && key <= Key::f12);
    return plain || key == Key::space || is_punctuation(key) || is_keypad(key);
}

// Whether players may give its key to something else.
bool gives_key_away(std::string_view action) {
    // These actions don't block a key in combat_key_allowed(). Skills and the attack have checks
    // of their own, and the mount's attack moves to another letter when its own is taken.
    return action == "attack" || action == "mount_attack" ||
           std::ranges::find(KeyBindings::skill_actions, action) != KeyBindings::skill_actions.end();
}

std::string name_of(Key key, bool compact) {
    const std::string_view space = compact ? "skill_key_space_short" : "skill_key_space";
    if (key == Key::space) return std::string(lang::t(space));
    // The keypad's digits run from 1 to 9 and then 0, so pad_1 gives (0 + 1) % 10 = 1 and pad_0
    // gives (9 + 1) % 10 = 0.
    if (is_keypad_digit(key)) return fmt::format("N{}", (int(key) - int(Key::pad_1) + 1) % 10);
    if (is_keypad(key)) return std::string(keypad_operator(key));
    return printed_name(key);
}

std::string name_of(MouseButton button, bool compact) {
    if (button == MouseButton::right) return std::string(lang::t("right_mouse_label"));
    return std::string(lang::t(compact ? "attack_mouse_label_short" : "attack_mouse_label"));
}

std::string name_of(PadButton button) {
    if (button == PadButton::left_stick) return std::string(lang::t("pad_left_stick_pressed"));
    if (button == PadButton::right_stick) return std::string(lang::t("pad_right_stick_pressed"));
    // Indexed by the button's value. The two empty places are those of the pressed sticks, which
    // have returned above.
    static constexpr std::array<std::string_view, 15> names{
        "A", "B", "X", "Y", "Back", "Guide", "Start", "", "", "LB", "RB", "↑", "↓", "←", "→"};
    return std::string(names.at(static_cast<std::size_t>(button)));
}

bool is_on(const Binding& binding, InputDevice device) {
    // Everything that isn't on the gamepad counts as keyboard, mouse buttons included.
    const bool pad =
        binding.kind == InputEvent::Kind::pad_button || binding.kind == InputEvent::Kind::pad_axis;
    return device == (pad ? InputDevice::pad : InputDevice::keyboard);
}

std::string name_of(const Binding& binding, bool compact) {
    switch (binding.kind) {
        case InputEvent::Kind::mouse_button: return name_of(static_cast<MouseButton>(binding.code), compact);
        case InputEvent::Kind::pad_button: return name_of(static_cast<PadButton>(binding.code));
        case InputEvent::Kind::pad_axis: return binding.code == int(PadAxis::left_trigger) ? "LT" : "RT";
        default: return name_of(static_cast<Key>(binding.code), compact);
    }
}

}

KeyBindings::KeyBindings(Actions& actions, files::Path file, bool ctrl_w_closes)
    : actions_(actions),
      file_(std::move(file)),
      ctrl_w_closes_(ctrl_w_closes),
      device_changed_(actions.device_changed.connect([this] { labels_changed.emit(); })) {
    // Must come before read(), which refuses keys that fixed actions hold and can find them only
    // once the actions exist. The keys are then applied one by one rather than with use(), which
    // skips keys equal to those in keys_ and so would leave the defaults unbound.
    make_actions();
    keys_ = read();
    apply("attack", keys_.attack);
    for (std::size_t slot = 0; slot < keys_.skills.size(); ++slot)
        apply(skill_actions[slot], keys_.skills[slot]);
    apply_mount_attack();
}

void KeyBindings::make_actions() {
    struct Default {
        std::string_view action;
        std::vector<Binding> bindings;
    };
    // The slots get only their gamepad buttons here, and the attack its mouse button and trigger;
    // their keys come from apply(). Actions may share a button: Y is both slot4 and accept.
    const Default defaults[]{
        {"move_left", {walk_keys[1], Key::left}},
        {"move_right", {walk_keys[3], Key::right}},
        {"move_up", {walk_keys[0], Key::up}},
        {"move_down", {walk_keys[2], Key::down}},
        {"attack", {MouseButton::left, Binding(PadAxis::right_trigger, 1)}},
        {"dodge", {Key::left_shift, Key::right_shift, MouseButton::right, PadButton::b}},
        {"capture", {capture_key, PadButton::right_stick}},
        {"slot1", {PadButton::left_shoulder}},
        {"slot2", {PadButton::right_shoulder}},
        {"slot3", {PadButton::x}},
        {"slot4", {PadButton::y}},
        {"slot5", {PadButton::up}},
        {"slot6", {PadButton::down}},
        {"skill2", {class_key, PadButton::left}},
        {"bestial", {bestial_key, PadButton::right}},
        {"mount", {mount_key, PadButton::left_stick}},
        {"mount_attack", {Binding(PadAxis::left_trigger, 1)}},
        {"flask", {flask_key, PadButton::back}},
        {"accept", {accept_key, PadButton::y}},
        {"next_offer", {Key::enter, PadButton::a}},
        {"toggle_character", {sheet_key, Key::tab}},
        {"toggle_keybinds", {help_key}},
        {"toggle_debug", {Key::f3}},
        {"toggle_full_screen", {Key::f11}},
        {"ui_accept", {Key::enter, Key::space, PadButton::a}},
        {"ui_cancel", {Key::escape, PadButton::b, PadButton::start}},
    };
    for (const Default& entry : defaults) actions_.add(entry.action, entry.bindings);
}

// --- which keys ---

bool KeyBindings::combat_key_allowed(Key key) const {
    // The lore key has no action, so the loop below couldn't find it and it is refused by name.
    if (!can_be_bound(key) || key == lore_key) return false;
    for (std::string_view action : actions_.names()) {
        if (gives_key_away(action)) continue;
        // Space may cast a skill and also confirm in menus. Without this exception the default key
        // of the sixth slot would be refused.
        if (key == Key::space && (action == "ui_accept" || action == "ui_select")) continue;
        const std::span<const Binding> bindings = actions_.bindings(action);
        if (std::ranges::find(bindings, Binding(key)) != bindings.end()) return false;
    }
    return true;
}

// A key that another slot holds is allowed, since rebind_skill_key() swaps the two.
bool KeyBindings::skill_key_allowed(Key key) const { return key != keys_.attack && combat_key_allowed(key); }

bool KeyBindings::attack_key_allowed(Key key, const SkillKeys& skills) const {
    // None is allowed whatever the skills are, which gives the search in read() a certain end.
    if (key == Key::none) return true;
    return key != camera_key && std::ranges::find(skills, key) == skills.end() && combat_key_allowed(key);
}

bool KeyBindings::rebind_skill_key(int slot, Key key) {
    // Takes over what another running game may have written, so that save() doesn't put older keys
    // back into the file.
    use(read());
    if (slot < 0 || slot >= skill_slot_count || !skill_key_allowed(key)) return false;
    CombatKeys keys = keys_;
    Key& own = keys.skills[static_cast<std::size_t>(slot)];
    // Gives the slot's old key to whichever slot holds the new one, so it must run before own
    // changes. With 1 in the first slot and Q in the fourth, choosing Q for the first leaves 1 in
    // the fourth.
    std::ranges::replace(keys.skills, key, own);
    own = key;
    return save(keys);
}

bool KeyBindings::rebind_attack_key(Key key) {
    use(read());
    // Unlike a skill key, a key held by a slot is refused here, not swapped.
    return attack_key_allowed(key) && save({keys_.skills, key});
}

void KeyBindings::apply(std::string_view action, Key key) {
    // A copy, because the loop unbinds from the list it would otherwise be walking. Only keys are
    // removed; mouse and gamepad bindings stay.
    std::vector<Binding> held(actions_.bindings(action).begin(), actions_.bindings(action).end());
    for (const Binding& binding : held)
        if (binding.kind == InputEvent::Kind::key) actions_.unbind(action, binding);
    actions_.add(action);
    if (key != Key::none) actions_.bind(action, key);
}

// The first key is the one that players read.
void KeyBindings::apply_mount_attack() {
    const auto is_taken = [this](Key key) {
        return key == keys_.attack || std::ranges::find(keys_.skills, key) != keys_.skills.end();
    };
    // This removes Ctrl as well, so both Ctrl keys are bound again below, after the letter. If X
    // is a skill key and T is free, the letter is T.
    apply("mount_attack",
          ctrl_w_closes_ ? *std::ranges::find_if_not(mount_attack_letters, is_taken) : Key::none);
    actions_.add("mount_attack", std::array{Binding(mount_attack_key), Binding(Key::right_ctrl)});
}

// --- the file ---

bool KeyBindings::write(const CombatKeys& keys) const {
    ConfigFile file;
    std::vector<int> slots;
    for (Key key : keys.skills) slots.push_back(int(key));
    file.set("keyboard", "version", file_version);
    file.set("keyboard", "skill_slots", slots);
    file.set("keyboard", "attack_key", int(keys.attack));
    return files::write(file_, file.written());
}

bool KeyBindings::save(const CombatKeys& keys) {
    // The file comes first: if it can't be written, keys_ and the bindings stay as they were.
    if (!write(keys)) return false;
    use(keys);
    return true;
}

void KeyBindings::use(const CombatKeys& keys) {
    // Without a change, listeners to labels_changed aren't disturbed.
    if (keys == keys_) return;
    for (std::size_t slot = 0; slot < keys.skills.size(); ++slot)
        if (keys.skills[slot] != keys_.skills[slot]) apply(skill_actions[slot], keys.skills[slot]);
    if (keys.attack != keys_.attack) apply("attack", keys.attack);
    // Must be set before apply_mount_attack(), which looks in keys_ for the letters that are
    // taken. The signal comes last, so listeners find the new bindings in place.
    keys_ = keys;
    apply_mount_attack();
    labels_changed.emit();
}

// Reads the keys from the file, since another running game may have changed them. Missing ones stay.
CombatKeys KeyBindings::read() {
    const ConfigFile file = ConfigFile::read(file_, {"skill_slots"});
    // Once set, this stays set, even if a later read finds the file whole.
    was_broken_ |= !file.is_whole();
    CombatKeys keys = keys_;
    std::vector<int> slots;
    // A file without a version keeps 0 here and is treated as one of the first version.
    int version = 0, attack = int(keys.attack);
    file.get("keyboard", "skill_slots", slots);
    file.get("keyboard", "version", version);
    file.get("keyboard", "attack_key", attack);

    // With a missing list or a wrong number of slots, the skill keys stay as they are in keys_.
    bool usable = slots.size() == keys.skills.size();
    if (usable && version == 0) {
        keys.skills = migrated(slots);
    } else if (usable) {
        SkillKeys stored{};
        bool valid = true;
        for (std::size_t slot = 0; slot < stored.size(); ++slot) {
            const Key key = static_cast<Key>(slots[slot]);
            const bool repeated = std::ranges::find(stored, key) != stored.end();
            // One repeated, forbidden or unrepresentable key rejects the whole list, not just its
            // slot. Comparing the number with the cast key catches values that don't fit into Key.
            valid = valid && !repeated && int(key) == slots[slot] && combat_key_allowed(key);
            stored[slot] = key;
        }
        if (valid) keys.skills = stored;
    }

    // Tried in order, after the skills are settled, because the attack may not share their keys.
    // If the stored key is 4 and a skill now holds 4, the default 4 fails too and X is next; none
    // ends the search.
    const int candidates[]{attack, int(CombatKeys().attack), int(former_attack_key), int(Key::none)};
    for (int candidate : candidates) {
        keys.attack = static_cast<Key>(candidate);
        if (int(keys.attack) == candidate && attack_key_allowed(keys.attack, keys.skills)) break;
    }
    // Brings a damaged or older file up to date with the keys just worked out. A file of a later
    // version isn't rewritten for its version.
    if (!file.is_whole() || (usable && version < file_version)) write(keys);
    return keys;
}

// The first version had other default keys. Slots that still have them get the new defaults.
SkillKeys KeyBindings::migrated(const std::vector<int>& old) const {
    const SkillKeys defaults = CombatKeys().skills;
    SkillKeys keys{};
    auto taken = [&](Key key) { return std::ranges::find(keys, key) != keys.end(); };

    // The first pass keeps what the player chose, the second fills the gaps. They can't be one
    // loop, since a default may be in use in a later slot. The old keys 1 2 3 4 5 6 become 1 2 3 Q
    // E Space.
    for (std::size_t slot = 0; slot < keys.size(); ++slot) {
        Key key = static_cast<Key>(old[slot]);
        bool former_default = key == former_skill_keys[slot] && key != defaults[slot];
        // X is dropped because it was the attack key then, and of repeated keys the first slot
        // wins.
        if (int(key) != old[slot] || key == former_attack_key || former_default || taken(key)) continue;
        if (combat_key_allowed(key)) keys[slot] = key;
    }
    for (std::size_t slot = 0; slot < keys.size(); ++slot) {
        if (keys[slot] != Key::none) continue;
        // The search finds a key, since the other five slots can't hold all six defaults. From Q 2
        // 3 4 5 6, the fourth slot finds its Q taken and gets 1, so the result is Q 2 3 1 E Space.
        keys[slot] = taken(defaults[slot]) ? *std::ranges::find_if_not(defaults, taken) : defaults[slot];
    }
    return keys;
}

// --- labels ---

std::vector<std::string> KeyBindings::names_of(std::string_view action, bool compact) const {
    if (device() == InputDevice::touch) return {finger_label(action)};
    std::vector<std::string> names;
    for (const Binding& binding : actions_.bindings(action)) {
        if (!is_on(binding, device())) continue;
        std::string name = name_of(binding, compact);
        // Keys with the same printed name are listed once.
        if (std::ranges::find(names, name) == names.end()) names.push_back(std::move(name));
    }
    return names;
}

std::string KeyBindings::label(std::string_view action, bool compact) const {
    const std::vector<std::string> names = names_of(action, compact);
    return names.empty() ? "" : names.front();
}

std::string KeyBindings::labels(std::string_view action, bool compact) const {
    return fmt::format("{}", fmt::join(names_of(action, compact), " / "));
}

std::string KeyBindings::skill_labels() const {
    std::vector<std::string> labels;
    for (std::string_view action : skill_actions) labels.push_back(label(action, false));
    return fmt::format("{}", fmt::join(labels, " / "));
}

std::string KeyBindings::walk_label() const {
    if (device() == InputDevice::pad) return std::string(lang::t("pad_left_stick"));
    if (device() == InputDevice::touch) return std::string(lang::t("touch_stick"));
    std::vector<std::string> labels;
    // The arrow keys walk too, but aren't named.
    for (Key key : walk_keys) labels.push_back(printed_name(key));
    return fmt::format("{}", fmt::join(labels, " "));
}

std::string KeyBindings::skill_key_label(int slot) const {
    // at() throws for a slot out of range; a negative one becomes a huge index and throws as well.
    return name_of(keys_.skills.at(static_cast<std::size_t>(slot)), false);
}

std::string KeyBindings::attack_key_label() const {
    return keys_.attack == Key::none ? "" : name_of(keys_.attack, false);
}

std::string finger_label(std::string_view action) {
    const auto slot = std::ranges::find(KeyBindings::skill_actions, action);
    // Skill buttons show their place counted from 1, so "slot3" gives "3".
    if (slot != KeyBindings::skill_actions.end())
        return std::to_string(slot - KeyBindings::skill_actions.begin() + 1);
    static constexpr std::array<std::pair<std::string_view, std::string_view>, 4> words{
        {{"capture", "touch_capture"},
         {"mount", "touch_mount"},
         {"mount_attack", "touch_mount_attack"},
         {"ui_cancel", "touch_menu"}}};
    const auto word = std::ranges::find(words, action, [](const auto& entry) { return entry.first; });
    return word == words.end() ? "" : std::string(lang::t(word->second));
}

// --- while playing ---

void release_gameplay_actions(Actions& actions, bool keep_held_attack) {
    if (!keep_held_attack) actions.release("attack");
    // Capture, the mount and the flask aren't released here.
    for (std::string_view action :
         {"mount_attack", "dodge", "bestial", "skill2", "move_up", "move_down", "move_left", "move_right"})
        actions.release(action);
    for (std::string_view action : KeyBindings::skill_actions) actions.release(action);
}

}
