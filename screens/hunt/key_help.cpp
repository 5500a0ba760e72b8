#include "screens/hunt/key_help.hpp"

#include "engine/text/lang.hpp"
#include "engine/ui/label.hpp"
#include "view/kit/theme.hpp"

namespace qf {

using namespace ui;
using lang::t;

void KeyHelp::build() {
    constexpr float key_width = 82, right_edge = 8, top = 44;
    auto& rows =
        add<Panel>().named("Keys").anchored(Anchor::point({1, 0}, {-right_edge, top})).add<Column>(2);
    rows.add<Label>(t("kb_title")).size(theme::size_micro).color(theme::gold);
    auto row = [&](std::string_view key, std::string_view meaning) {
        auto& line = rows.add<Row>(8);
        line.add<Label>(key).size(theme::size_micro).color(theme::gold).min_size(key_width);
        line.add<Label>(t(meaning)).size(theme::size_micro).color(theme::pale);
    };
    row(t("kb_move_k", KeyBindings::walk_keys_label()), "kb_move_v");
    row(t("kb_aim_k"), "kb_aim_v");
    row(t("kb_zoom_k"), "kb_zoom_v");
    row(keys_.attack_binding_label(), "kb_atk_v");
    row(t("kb_dodge_k"), "kb_dodge_v");
    auto fixed = [&](Key key, std::string_view meaning) { row(KeyBindings::fixed_key_label(key), meaning); };
    if (hunter_.slot(bestial_slot)) fixed(KeyBindings::bestial_key, "kb_bestial_v");
    fixed(KeyBindings::class_key, "kb_class_v");
    row(keys_.skill_key_summary(), "kb_slots_v");
    fixed(KeyBindings::flask_key, "kb_flask_v");
    fixed(KeyBindings::accept_key, "kb_accept_v");
    fixed(Key::enter, "kb_next_offer_v");
    if (has_snares_) fixed(KeyBindings::capture_key, "kb_f_v");
    if (has_mount_) fixed(KeyBindings::mount_key, "kb_z_v");
    if (hunter_.mount_attack_ready >= 0)
        row(t("kb_saddle_k", KeyBindings::fixed_key_label(KeyBindings::mount_attack_key)), "kb_saddle_v");
    row(KeyBindings::fixed_key_label(KeyBindings::sheet_key) + " / Tab", "kb_c_v");
    fixed(KeyBindings::help_key, "kb_k_v");
    row("Esc", "kb_esc_v");
}

}
