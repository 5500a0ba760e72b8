#include "screens/panels/stable_offers.hpp"

#include "engine/text/lang.hpp"
#include "engine/ui/button.hpp"
#include "engine/ui/containers.hpp"
#include "engine/ui/label.hpp"
#include "engine/ui/shapes.hpp"
#include "game/career/contracts.hpp"
#include "game/stage/colours.hpp"
#include "view/bodies/body_pictures.hpp"
#include "view/kit/theme.hpp"

#include <fmt/format.h>

namespace qf {

using namespace ui;
using namespace theme;
using lang::pick;
using lang::t;

Picture portrait_of(const Mount& mount) {
    AnimState portrait(mount.art);
    portrait.play("idle");
    return picture_of(portrait);
}

std::string mount_facts(std::string_view kind, float speed_mult) {
    return fmt::format("{} · +{}% {}", t(kind == "fly" ? "cp_flying" : "cp_walking"),
                       std::lround((speed_mult - 1) * 100), t("mount_speed"));
}

std::string mount_controls(const KeyBindings& keys) {
    return t("cp_mount_controls", keys.label("mount"), keys.label("mount_attack"));
}

std::string drakeling_status(const HunterState& hunter) {
    if (mounts::can_bond_dragon(hunter)) return std::string(t("hv_dragon_claim"));
    return t(hunter.mounts.mount_duo_victory ? "hv_dragon_ready_later" : "hv_dragon_requirements",
             mounts::profile(mounts::drakeling)->min_level);
}

// Adds the mount's picture, and returns the column beside it.
static Control& add_card(Control& rows, std::string_view key, Color accent) {
    constexpr Vec2 portrait(52, 40);
    const Mount mount = Mount::of({.key = std::string(key)});
    auto& row = rows.add<Panel>()
                    .restyle([&](Look& look) { look.box[State::normal] = chip_box(accent, 0.06f); })
                    .add<Row>(8);
    row.add<TextureRect>(portrait_of(mount), TextureRect::Fit::whole)
        .tint(mount.tint)
        .exactly(portrait.x, portrait.y);
    return row.add<Column>(3).wide().align(ui::Placing::fill, ui::Placing::center);
}

void StableOffers::add_mount(Control& rows, std::string_view key, std::string_view caption) const {
    const MountProfile& offered = *mounts::profile(key);
    auto& card = add_card(rows, key, lumen);
    card.add<Button>(caption)
        .named(key)
        .min_size(0, 22)
        .restyle([](Look& look) { look.text[State::normal] = look.text[State::hover] = colours::cyan; })
        .disabled(!mounts::can_buy_mount(session.hunter(), key))
        .on_press([*this, key] {
            if (buy(session, key)) acquired(key);
        });
    const MountProfile* first = mounts::profile(offered.requires_mount);
    if (first && !mounts::mount_prerequisites_met(session.hunter(), key))
        card.add<Label>(t("hv_mount_requires", pick(first->name))).wrapped().color(dim);
    if (key == mounts::eagle && session.plays_alone())
        card.add<Label>(t("hv_eagle_earned", contract_table().first_mount.kills)).wrapped().color(dim);
    add_savings(card, session.hunter().gold, offered.gold);
}

void StableOffers::add_dragon(Control& rows) const {
    auto& card = add_card(rows, mounts::drakeling, gold);
    const std::string news = drakeling_status(session.hunter());
    if (!mounts::can_bond_dragon(session.hunter())) {
        card.add<Label>(news).wrapped().color(dim);
        return;
    }
    card.add<Button>(news, "PrimaryButton").named("BondDrakeling").min_size(0, 22).on_press([*this] {
        if (bond(session)) acquired(mounts::drakeling);
    });
}

}
