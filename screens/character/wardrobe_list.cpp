#include "screens/character/wardrobe_list.hpp"

#include "engine/ui/label.hpp"
#include "game/session/deeds/looks.hpp"
#include "view/kit/icons.hpp"
#include "view/kit/theme.hpp"

#include <fmt/format.h>

namespace qf {

using namespace ui;
using namespace theme;
using lang::pick;
using lang::t;

namespace {

// Low despite its tall icon, since the collection is long.
Style piece_button(bool worn) {
    return [=](Look& look) {
        accent_button(worn ? gold : steel_edge)(look);
        look.all_texts(worn ? gold : pale);
        for (ui::Box& box : look.box) box.margin.top = box.margin.bottom = 1;
    };
}

const CosmeticRecord* owned(const HunterState& hunter, std::string_view id) {
    const auto pieces = wardrobe::cosmetic_collection(hunter);
    const auto found = std::ranges::find(pieces, id, &CosmeticRecord::id);
    return found == pieces.end() ? nullptr : *found;
}

// --- where a piece comes from ---

bool holds(const auto& rows, std::string_view id) {
    return std::ranges::any_of(rows, [&](const auto& row) { return row.id == id; });
}

const DiscoveryQuest* quest_that_pays(std::string_view id) {
    for (const DiscoveryQuest& quest : discoveries::discovery_table().quests)
        if (holds(quest.rewards, id)) return &quest;
    return nullptr;
}

const BiomeUnlockEntry* region_of(std::string_view id) {
    for (const auto& [region, trophies] : wardrobe::biome_cosmetics().biomes)
        if (holds(trophies, id)) return biomes::biome_definition(region);
    return nullptr;
}

std::string source_of(std::string_view id) {
    if (const DiscoveryQuest* quest = quest_that_pays(id))
        return t("cp_back_quest_source", pick(quest->name));
    if (const BiomeUnlockEntry* region = region_of(id)) return t("cp_back_region_source", pick(region->name));
    for (const auto& [rival, reward] : rivals::reward_table())
        if (reward.id == id) return std::string(t("cp_back_rival_source"));
    return std::string(t("discovery_cosmetics"));
}

// --- a piece's state ---

// A piece on the back counts as worn even while it is hidden.
bool is_worn(const HunterState& hunter, const CosmeticRecord& piece) {
    if (piece.kind == "wings") return hunter.wardrobe.hunt_cosmetics.equipped_back == piece.id;
    const CosmeticRecord* worn = wardrobe::worn_cosmetic(hunter, piece.kind);
    return worn && worn->id == piece.id;
}

WardrobePiece class_mantle(const HunterState& hunter) {
    return {.kind = std::string(t("cp_back_slot")),
            .name = t("cp_class_mantle", accounts::class_name(hunter.class_id)),
            .source = t("cp_mantle_source", wardrobe::class_mantle_unlock_level(hunter)),
            .icon = {},
            .worn = hunter.wardrobe.hunt_cosmetics.equipped_back == wardrobe::class_mantle_id};
}

std::string hint_of(const CosmeticRecord& piece) {
    const std::string source = source_of(piece.id);
    if (piece.kind == "wings") return source;
    return fmt::format("{}\n{}", t(piece.kind == "aura" ? "wardrobe_aura_hint" : "wardrobe_attack_hint"),
                       source);
}

}

WardrobePiece wardrobe_piece(const HunterState& hunter, std::string_view id) {
    if (id == wardrobe::class_mantle_id) return class_mantle(hunter);
    const CosmeticRecord* piece = owned(hunter, id);
    if (!piece) return {};
    return {.kind = std::string(t(fmt::format("wardrobe_{}", piece->kind))),
            .name = pick(piece->name),
            .source = source_of(id),
            .icon = sprites::cosmetic_icon(*piece),
            .worn = is_worn(hunter, *piece)};
}

void WardrobeList::build(Control& rows) {
    const auto pieces = wardrobe::cosmetic_collection(session_.hunter());
    if (!pieces.empty()) rows.add<Label>(t("discovery_cosmetics")).variation("Accent");
    for (const CosmeticRecord* piece : pieces) add_piece(rows, *piece);
    add_back(rows);
}

void WardrobeList::add_piece(Control& rows, const CosmeticRecord& piece) {
    const HunterState& hunter = session_.hunter();
    const bool wings = piece.kind == "wings", worn = is_worn(hunter, piece);
    const std::string_view action =
        wings ? (worn ? "cp_back_remove" : "cp_back_equip") : (worn ? "discovery_hide" : "discovery_show");
    std::string label = pick(piece.name);
    if (const int times = wardrobe::hunt_cosmetic_count(hunter, piece.id); times > 1)
        label += fmt::format(" ×{}", times);
    const std::string name = fmt::format("Cosmetic_{}", piece.id.substr(piece.id.rfind('.') + 1));
    rows.add<Button>(t(action, label))
        .icon(sprites::cosmetic_icon(piece))
        .align_text(Align::left)
        .on_press([this, name, id = piece.id] { toggle(id, {name}); })
        .named(name)
        .restyle(piece_button(worn))
        .min_size(0, button_height)
        .tooltip(hint_of(piece))
        .on_highlight(preview_.preview_on_highlight(name, {.cosmetic = piece.id}));
}

void WardrobeList::add_back(Control& rows) {
    const HunterState& hunter = session_.hunter();
    const HuntCosmetics& cosmetics = hunter.wardrobe.hunt_cosmetics;
    const WardrobePiece worn = wardrobe_piece(hunter, cosmetics.equipped_back), mantle = class_mantle(hunter);
    rows.add<Label>(t("cp_back_slot")).named("BackSlot").variation("Accent");
    const std::string title = worn.name.empty()          ? std::string(t("cp_back_empty"))
                              : !cosmetics.wings_visible ? t("cp_back_item_hidden", worn.name)
                                                         : worn.name;
    rows.add<Label>(title).named("BackEquipped").wrapped();
    if (!worn.source.empty()) rows.add<Label>(worn.source).named("BackSource").wrapped().color(dim);
    if (mantle.worn && GearPreview::chest_covers_cape(session_))
        rows.add<Label>(t("cp_cape_covered")).named("BackCovered").wrapped().color(dim);

    auto add_action = [&](std::string_view name, std::string_view action,
                          const WardrobePiece& piece) -> Button& {
        return rows.add<Button>(t(action, piece.name))
            .align_text(Align::left)
            .named(name)
            .min_size(0, button_height)
            .neighbours({.left = name == back_action() ? "ShowWings" : ""});
    };
    if (worn.worn && !mantle.worn)
        add_action("BackRemove", "cp_back_remove", worn).on_press([this] {
            toggle(session_.hunter().wardrobe.hunt_cosmetics.equipped_back,
                   {"BackRemove", "ClassMantleAction", "ShowWings"});
        });
    if (wardrobe::can_equip_class_mantle(hunter))
        add_action("ClassMantleAction", mantle.worn ? "cp_back_remove" : "cp_back_equip", mantle)
            .tooltip(mantle.source)
            .on_highlight(preview_.preview_on_highlight("ClassMantleAction",
                                                        {.cosmetic = std::string(wardrobe::class_mantle_id)}))
            .on_press([this] { toggle(std::string(wardrobe::class_mantle_id), {"ClassMantleAction"}); });
    else if (const int level = wardrobe::class_mantle_unlock_level(hunter))
        rows.add<Label>(t("cp_mantle_locked", level)).named("BackLocked").wrapped().color(dim);
}

std::string_view WardrobeList::back_action() const {
    const HunterState& hunter = session_.hunter();
    const std::string& worn = hunter.wardrobe.hunt_cosmetics.equipped_back;
    if (!worn.empty() && worn != wardrobe::class_mantle_id) return "BackRemove";
    return wardrobe::can_equip_class_mantle(hunter) ? "ClassMantleAction" : "";
}

void WardrobeList::toggle(std::string id, std::vector<std::string> focus) {
    preview_.stop_trying_on();
    deeds::toggle_cosmetic(session_, id);
    page_.refresh(std::move(focus));
}

}
