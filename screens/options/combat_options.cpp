/*
 * Shows the combat settings on a plate with two pages: the main one, with switches, display
 * settings and key bindings, and one for the loot filters. build() makes the page that subpage_
 * names, and code that changes what a page shows calls refresh() afterwards. Plain switches write
 * straight into the shared settings, while keys go through KeyBindings. Binding a key spans
 * several events: start_binding() captures the input, take_key() sifts it, bind() tries the key
 * and stop_binding() ends the capture. Meanwhile binding_ and key_problem_ hold the state, which
 * key_hint() puts into words.
 */
#include "screens/options/combat_options.hpp"

#include "engine/app/display.hpp"
#include "engine/base/clock.hpp"
#include "engine/input/input.hpp"
#include "engine/text/lang.hpp"
#include "engine/ui/button.hpp"
#include "engine/ui/interface.hpp"
#include "engine/ui/label.hpp"
#include "engine/ui/popup.hpp"
#include "engine/ui/shapes.hpp"
#include "engine/ui/slider.hpp"
#include "game/content/rarities.hpp"
#include "game/settings/display.hpp"
#include "screens/options/option_sample.hpp"
#include "screens/panels/item_tile.hpp"
#include "view/kit/apply_settings.hpp"
#include "view/kit/theme.hpp"

#include <fmt/format.h>

namespace qf {

using namespace ui;
using lang::t;

// During a hunt the plate sits in the corner, 4 units in from both edges, and draw_shade() leaves
// out the shade, so the hunt stays in view. Otherwise the plate is centred.
Anchor CombatOptions::Player::place_of_plate() const {
    return in_hunt ? Anchor::point({1, 1}, {-4, -4}) : Anchor::point({0.5f, 0.5f});
}

void CombatOptions::Player::draw_shade(Canvas& canvas, Rect at) const {
    constexpr Color shade{Color(0x080c14).with_alpha(0.79f)};
    if (!in_hunt) canvas.rect(at, shade);
}

CombatOptions::CombatOptions(const ScreenNeeds& needs, const Player& player)
    : needs_(needs), player_(player) {
    named("CombatOptions");
}

void CombatOptions::attached() {
    BlockingPanel::attached();
    // This has to match the name of a control that add_options() adds.
    interface()->focus("HuntRefuges");
}

void CombatOptions::build() {
    auto& plate = add<Panel>().anchored(player_.place_of_plate()).min_size(558);
    if (subpage_ == Subpage::loot) return build_loot(plate.add<Column>(6));
    auto& rows = plate.add<Column>(2);
    add_head(rows);
    rows.add<Separator>();
    add_options(rows);
    add_display(rows);
    add_keys(rows);
    add_foot(rows);
}

void CombatOptions::draw(Canvas& canvas, Rect at) const { player_.draw_shade(canvas, at); }

bool CombatOptions::cancel() {
    if (subpage_ == Subpage::main) return BlockingPanel::cancel();
    // Leaves the loot page for the main one and puts the focus back on the button that led there.
    // The loot page's own back button comes through here as well.
    turn_to(Subpage::main, "OpenLootFilters");
    return true;
}

void CombatOptions::turn_to(Subpage subpage, std::string_view focus) {
    // Set before the refresh, because build() chooses the page by it.
    subpage_ = subpage;
    refresh({std::string(focus)});
}

// --- the main page ---

void CombatOptions::add_head(Control& rows) {
    DisplaySettings& display = settings().display;
    auto& head = rows.add<Row>(10);
    head.add<Label>(t("opt_combat")).variation("Title");
    display::show_disk_warning(head);
    auto add_box = [&](std::string_view id, std::string_view text, bool& setting) {
        // The handler outlives this call, so it holds on to the setting itself, which lives in
        // settings(), and to nothing local. The value is stored first because play_test_impact()
        // reads the settings.
        head.add<CheckBox>(t(text), setting).named(id).on_toggle([this, &setting](bool on) {
            setting = on;
            play_test_impact();
        });
    };
    add_box("ScreenShake", "opt_screen_shake", display.screen_shake);
    add_box("Vibration", "opt_vibration", display.vibration);
}

// Lets players feel the shake and the vibration when they switch them on.
void CombatOptions::play_test_impact() {
    if (settings().display.screen_shake) shaken_at_s_ = clock::seconds();
    if (settings().display.vibration) needs_.devices.display.rumble(0.36f, 0.78f, 0.16);
}

Vec2 CombatOptions::shake_offset() const {
    constexpr double shakes_s = 0.35;
    constexpr float farthest = 4;
    const double age_s = clock::seconds() - shaken_at_s_;
    // A negative time means that no shake has been started. The reach shrinks evenly over 0.35 s:
    // after 0.175 s left is 0.5, so the offset is at most 2 units along either axis. The factor
    // 0.73 keeps the two axes out of step, so the movement does not run along one line.
    if (shaken_at_s_ < 0 || age_s >= shakes_s) return {0, 0};
    const auto left = static_cast<float>(1 - age_s / shakes_s), phase = static_cast<float>(77 * age_s);
    return glm::round(Vec2(std::cos(phase), std::sin(0.73f * phase)) * farthest * left);
}

void CombatOptions::add_options(Control& rows) {
    DisplaySettings& display = settings().display;
    auto& columns = rows.add<Row>(8);
    auto& left = columns.add<Panel>().variation("InsetPanel").wide().add<Column>(2);
    auto& right = columns.add<Panel>().variation("InsetPanel").wide().add<Column>(2);
    // The text key also gives the key of the hint: "opt_quickcast" leads to "opt_quickcast_hint".
    // Neighbours are given by name, so whoever renames a control must rename it in the lists of
    // the others too.
    auto add_option = [](Control& column, std::string_view id, std::string_view text, bool& setting,
                         const Neighbours& neighbours) -> Switch& {
        auto& own = column.add<Column>(0);
        auto& option = own.add<Switch>(t(text), setting).on_toggle([&setting](bool on) { setting = on; });
        own.add<Label>(t(fmt::format("{}_hint", text))).variation("Hint").wrapped();
        return static_cast<Switch&>(option.named(id).neighbours(neighbours).min_size(0, 22));
    };
    add_option(left, "HuntRefuges", "opt_hunt_refuges", display.hunt_refuges,
               {.up = "Back", .down = "CooldownProgress", .left = "", .right = "Quickcast"});
    add_option(left, "CooldownProgress", "opt_cooldown_progress", display.cooldown_progress,
               {.up = "HuntRefuges", .down = "CooldownReady", .left = "", .right = "CastIndicators"});
    add_option(left, "CooldownReady", "opt_cooldown_ready", display.cooldown_ready,
               {.up = "CooldownProgress", .down = "CompactHud", .left = "", .right = "CastIndicators"});
    const bool touch = plays_by_touch();
    // One switch serves two settings. Which of them it shows and changes is settled when the page
    // is built, by whether the player uses touch at that moment.
    Switch& quickcast =
        add_option(right, "Quickcast", "opt_quickcast", touch ? display.touch_quickcast : display.quickcast,
                   {.up = "Back", .down = "CastIndicators", .left = "HuntRefuges", .right = ""});
    if (touch) quickcast.tooltip(t("opt_touch_quickcast_hint"));
    add_option(right, "CastIndicators", "opt_cast_indicators", display.cast_indicators,
               {.up = "Quickcast", .down = "HuntZoom", .left = "CooldownProgress", .right = ""});
    // Asks for the quickcast setting at each draw, so the sample follows the switch without a
    // refresh.
    right
        .add<Drawing>([touch](Canvas& canvas, Rect at) {
            draw_option_sample(canvas, at, display::quickcast_enabled(touch));
        })
        .tall();
}

void CombatOptions::add_display(Control& rows) {
    DisplaySettings& display = settings().display;
    // If began_by_touch holds a value, it decides which zoom is shown; the present way of playing
    // counts only when it is empty.
    const float zoom = display::hunt_zoom(player_.began_by_touch.value_or(plays_by_touch()));
    auto& row = rows.add<Row>(8);
    row.add<Switch>(t("opt_compact_hud"), display.compact_hud)
        .on_toggle([&display](bool on) { display.compact_hud = on; })
        .named("CompactHud")
        .tooltip(t("opt_compact_hud_hint"))
        .neighbours({.up = "CooldownReady", .down = "BasicAttackKey", .left = "", .right = "Weather"});
    std::vector<Option> skies;
    // The index of an option is cast to Sky and back, so the words must stand in the order of the
    // enumerators, counted from 0: the third word has to belong to the value 2.
    for (std::string_view sky : words<Sky>) skies.emplace_back(t(fmt::format("opt_sky_{}", sky)));
    row.add<DropDown>()
        .options(std::move(skies), static_cast<int>(display.sky))
        .on_pick([&display](int index) { display.sky = static_cast<Sky>(index); })
        .named("Weather")
        .neighbours(
            {.up = "CooldownReady", .down = "BasicAttackKey", .left = "CompactHud", .right = "HuntZoom"});
    row.add<Label>(t("opt_hunt_zoom", std::lround(zoom * 100)))
        .named("HuntZoomValue")
        .align_text(Align::right)
        .wide();
    row.add<Slider>(DisplaySettings::hunt_zoom_min, DisplaySettings::hunt_zoom_max, 0.01, zoom)
        .ignores_wheel()
        .on_change([this](double value) {
            // The percentage in the label is written when the row is built, so the new zoom is set
            // first and the page then refreshed. A zoom of 1.25 reads as 125.
            display::set_hunt_zoom(static_cast<float>(value));
            refresh();
        })
        .named("HuntZoom")
        .neighbours({.up = "CastIndicators", .down = "BasicAttackKey", .left = "", .right = ""})
        .min_size(126, 24);
}

void CombatOptions::add_foot(Control& rows) {
    auto& row = rows.add<Row>(4);
    row.add<Button>(t("opt_skill_keys_reset"))
        .on_press([this] { reset_keys(); })
        .named("ResetSkillKeys")
        .neighbours({.up = "SkillKey1", .down = "", .left = "", .right = "OpenLootFilters"});
    // The focus goes to the box of the first rarity, by the name that build_loot() puts together
    // in the same way.
    row.add<Button>(t("opt_loot_filters_button"))
        .on_press([this] { turn_to(Subpage::loot, fmt::format("LootRarity_{}", rarities.front())); })
        .named("OpenLootFilters")
        .neighbours({.up = "SkillKey3", .down = "", .left = "ResetSkillKeys", .right = "Back"});
    row.add<Button>(t("opt_back"))
        .on_press([this] { close(); })
        .named("Back")
        .neighbours({.up = "SkillKey1", .down = "HuntRefuges", .left = "OpenLootFilters", .right = ""})
        .wide()
        .min_size(0, 26)
        .restyle(theme::accent_button(theme::lumen));
}

// --- the keys ---

void CombatOptions::add_keys(Control& rows) {
    const KeyBindings& keys = needs_.keys;
    const std::string attack_key = keys.attack_key_label();
    // An empty label means that no key is bound to the attack. The row then says so, and the
    // button that clears the key is disabled.
    const std::string shown = attack_key.empty() ? std::string(t("opt_attack_unbound")) : attack_key;

    auto& attack = rows.add<Row>(4);
    attack.add<Label>(t("opt_attack_primary", t("attack_mouse_label"))).wide();
    add_key_button(attack, "BasicAttackKey", attack_binding, t("opt_attack_alternate", shown),
                   {.up = "CompactHud", .down = "SkillKey1", .left = "", .right = "ClearBasicAttackKey"});
    attack.add<Button>(t("opt_attack_clear"))
        .on_press([this] { remove_attack_key(); })
        .named("ClearBasicAttackKey")
        .disabled(attack_key.empty())
        .neighbours({.up = "CastIndicators", .down = "SkillKey6", .left = "BasicAttackKey", .right = ""})
        .min_size(0, 26);

    constexpr int slots = skill_slot_count;
    rows.add<Label>(t("opt_skill_keys", slots)).named("SpellSlotsTitle").color(theme::gold);
    auto& row = rows.add<Row>(4);
    // Each of these lies below two slots: 0 and 1 lead down to the first, 2 and 3 to the second, 4
    // and 5 to the third. More than six slots would need more names here, as slot / 2 is the
    // index.
    constexpr std::array<std::string_view, 3> below{"ResetSkillKeys", "OpenLootFilters", "Back"};
    // Wraps round at both ends. With six slots, -1 gives (−1 + 6) % 6 + 1, which is SkillKey6, and
    // 6 gives SkillKey1. Adding slots first keeps the remainder from being negative.
    auto name_of = [](int slot) { return fmt::format("SkillKey{}", (slot + slots) % slots + 1); };
    for (int slot = 0; slot < slots; ++slot)
        add_key_button(row, name_of(slot), slot, fmt::format("{} · {}", slot + 1, keys.skill_key_label(slot)),
                       {.up = "BasicAttackKey",
                        .down = std::string(below[static_cast<std::size_t>(slot / 2)]),
                        .left = name_of(slot - 1),
                        .right = name_of(slot + 1)});
    const bool waits = binding_ != no_binding || !key_problem_.empty();
    rows.add<Label>(key_hint())
        .named("KeyHint")
        .wrapped()
        .color(waits ? theme::gold : theme::dim)
        .min_size(0, 22);
}

void CombatOptions::add_key_button(Control& row, std::string_view id, int target, std::string_view text,
                                   const Neighbours& neighbours) {
    auto& button = row.add<Button>(text).on_press([this, target] { start_binding(target); });
    button.named(id).neighbours(neighbours).min_size(0, 26).wide(target == attack_binding ? 0 : 1);
}

std::string CombatOptions::key_hint() const {
    // The problem comes first because binding_ is still set after a refused key, and the request
    // to press a key would otherwise hide the reason.
    if (!key_problem_.empty()) return std::string(t(key_problem_));
    if (binding_ == attack_binding) return std::string(t("opt_attack_press"));
    if (binding_ != no_binding) return t("opt_skill_keys_press", binding_ + 1);
    return std::string(t("opt_skill_keys_hint"));
}

void CombatOptions::start_binding(int target) {
    binding_ = target;
    key_problem_ = "";
    // The capture remembers which control had the focus. If an event finds the focus elsewhere,
    // the binding ends and take_key() does not see that event. The result is true once the binding
    // is over and false while it still waits for a key.
    interface()->capture(Handle<>(this),
                         [this, chosen = Handle<>(interface()->focused())](InputEvent& event) {
                             const bool left = interface()->focused() != chosen.get();
                             if (left) stop_binding();
                             return left || take_key(event);
                         });
    refresh();
}

void CombatOptions::stop_binding() {
    interface()->stop_capture();
    binding_ = no_binding;
    // Since this wipes the problem as well, callers that have one to report must set it after this
    // call.
    key_problem_ = "";
    refresh();
}

bool CombatOptions::take_key(InputEvent& event) {
    if (!event.pressed) return false;
    // Tested before the kind of event, so a cancel that does not come from a key ends the binding
    // too, and a key that means cancel is not bound here.
    if (needs_.devices.input.actions.matches(event, "ui_cancel")) {
        event.taken = true;
        stop_binding();
        return true;
    }
    // Repeats do not count, so a key that is still held down from pressing the button does not
    // bind itself.
    if (event.kind != InputEvent::Kind::key || event.repeat) return false;
    event.taken = true;
    return bind(event.key);
}

bool CombatOptions::bind(Key key) {
    KeyBindings& keys = needs_.keys;
    const bool attack = binding_ == attack_binding;
    const bool allowed = attack ? keys.attack_key_allowed(key) : keys.skill_key_allowed(key);
    // A key that is not allowed is not even tried. If it is allowed but rebinding fails, the other
    // message is shown. Either way binding_ stays as it is, so the next key press is another try
    // for the same target.
    if (allowed && (attack ? keys.rebind_attack_key(key) : keys.rebind_skill_key(binding_, key))) {
        stop_binding();
        return true;
    }
    key_problem_ = allowed ? "opt_skill_keys_save_error" : "opt_skill_keys_reserved";
    refresh();
    return false;
}

void CombatOptions::remove_attack_key() {
    // Goes first, as it clears key_problem_ and would wipe an error set before it. Key::none
    // stands for no key at all.
    stop_binding();
    if (!needs_.keys.rebind_attack_key(Key::none)) key_problem_ = "opt_skill_keys_save_error";
    refresh({"BasicAttackKey"});
}

void CombatOptions::reset_keys() {
    stop_binding();
    if (!needs_.keys.reset_combat_keys()) key_problem_ = "opt_skill_keys_save_error";
}

// --- the loot page ---

void CombatOptions::build_loot(Control& rows) {
    DisplaySettings& display = settings().display;
    rows.add<Label>(t("opt_loot_filters")).variation("Title");
    rows.add<Separator>();
    rows.add<Label>(t(player_.guest ? "opt_loot_filters_guest_hint" : "opt_loot_filters_hint"))
        .variation("Hint")
        .wrapped();
    auto& grid = rows.add<Grid>(2, 14, 4);
    // The same index picks the rarity and its colour, so both lists must have the same order. The
    // handler copies i, because it runs long after the loop has ended.
    for (std::size_t i = 0; i < rarities.size(); ++i)
        grid.add<CheckBox>(rarity_title(rarities[i]), display::loot_rarity_visible(rarities[i]))
            .on_toggle([i](bool shown) { display::set_loot_rarity_visible(shown, rarities[i]); })
            .named(fmt::format("LootRarity_{}", rarities[i]))
            .wide()
            .min_size(0, 24)
            .color(rarity_colors[i]);
    auto add_box = [&](std::string_view id, std::string_view text, bool& setting) {
        rows.add<CheckBox>(t(text), setting).named(id).min_size(0, 24).on_toggle([&setting](bool on) {
            setting = on;
        });
    };
    // A guest gets the rarity boxes alone, together with a hint of their own above them.
    if (!player_.guest) {
        add_box("CompanionLoot", "opt_companion_loot", display.companion_loot);
        add_box("SkipHiddenLoot", "opt_skip_hidden_loot", display.skip_hidden_loot);
    }
    // Calls cancel() and not close(), so it leads back to the main page and leaves the panel open.
    rows.add<Button>(t("opt_back"))
        .on_press([this] { cancel(); })
        .named("LootFiltersBack")
        .min_size(0, 26)
        .restyle(theme::accent_button(theme::lumen));
}

}
