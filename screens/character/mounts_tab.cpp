#include "screens/character/mounts_tab.hpp"

#include "engine/ui/label.hpp"
#include "engine/ui/shapes.hpp"
#include "game/hunter/mount.hpp"
#include "game/session/deeds/companions.hpp"
#include "screens/panels/stable_offers.hpp"
#include "view/kit/theme.hpp"

#include <fmt/format.h>

namespace qf {

using namespace ui;
using namespace theme;
using lang::pick;
using lang::t;

void MountsTab::build() {
    const Mounts& owned = session_.hunter().mounts;
    const bool stable = deeds::party_stable_available(session_);
    const FirstMountState quest = deeds::first_mount_quest_status(session_).state;
    const bool offers_quest = deeds::field_mount_quest_available(session_) &&
                              quest != FirstMountState::unavailable && quest != FirstMountState::owned;

    auto& rows = add_list();
    rows.add<Label>(t("cp_mounts_header", owned.mounts.size())).variation("Accent");
    if (offers_quest) add_first_mount_quest(rows);
    if (owned.mounts.empty() && !stable && !offers_quest)
        rows.add<Label>(t(quest == FirstMountState::ready ? "home_eagle" : "cp_mounts_none"))
            .wrapped()
            .color(dim);
    for (const MountRecord& mount : owned.mounts) add_card(rows, card_of(mount));
    if (!owned.mounts.empty()) rows.add<Label>(mount_controls(panel_.host.keys)).wrapped().color(lumen);
    if (stable) add_party_stable(rows);
}

CompanionCard MountsTab::card_of(const MountRecord& mount) {
    const Mount seen = Mount::of(mount);
    const bool ridden = mount.uid == session_.hunter().mounts.active_mount;
    CompanionCard card{.uid = mount.uid,
                       .name = companions::companion_name(mount),
                       .kind_name = pick(mount.name),
                       .nickname = mount.nickname,
                       .portrait = portrait_of(seen),
                       .tint = seen.tint,
                       .facts = mount_facts(mount.kind, mount.speed_mult),
                       .status = [ridden] { return std::string(ridden ? t("cp_active_tag") : ""); },
                       .chosen = ridden};
    if (ridden) return card;
    card.action = "cp_select";
    card.act = [this, uid = mount.uid] { select(uid); };
    return card;
}

void MountsTab::select(std::int64_t uid) {
    if (deeds::select_mount(session_, uid)) refresh({details_of(uid)});
}

// --- the first mount ---

void MountsTab::add_first_mount_quest(Control& rows) {
    const FirstMountQuestStatus quest = deeds::first_mount_quest_status(session_);
    const HuntContract& terms = contract_table().first_mount;
    auto& row = rows.add<Panel>()
                    .restyle([](Look& look) { look.box[State::normal] = chip_box(gold, 0.06f); })
                    .add<Row>(8);
    row.add<TextureRect>(portrait_of(Mount::of({.key = std::string(mounts::eagle)})), TextureRect::Fit::whole)
        .exactly(70, 62);
    auto& story = row.add<Column>(4).wide();
    story.add<Label>(pick(terms.name)).wrapped().color(gold);
    if (quest.state == FirstMountState::offered) story.add<Label>(pick(terms.brief)).wrapped();
    story.add<Label>(t("mount_quest_progress", quest.kills, quest.target)).wrapped().color(lumen);
    if (quest.state == FirstMountState::active) return;
    const bool ready = quest.state == FirstMountState::ready;
    story.add<Button>(t(ready ? "mount_quest_claim" : "mount_quest_accept"), "PrimaryButton")
        .named("FirstMountAction")
        .min_size(0, 22)
        .align(ui::Placing::begin)
        .on_press([this, ready] { ready ? claim_quest() : accept_quest(); });
}

void MountsTab::accept_quest() {
    deeds::accept_first_mount_quest(session_);
    show_news();
}

void MountsTab::claim_quest() {
    if (deeds::claim_first_mount_quest(session_)) panel_.host.hint(t("mount_quest_owned"));
    show_news();
}

void MountsTab::show_news() { refresh({"Mounts"}); }

// --- the stable that travels with a party ---

void MountsTab::add_party_stable(Control& rows) {
    rows.add<Label>(t("hv_stable_master")).variation("Accent");
    rows.add<Label>(t("gold_line", session_.hunter().gold)).color(gold);
    const StableOffers offers{session_, deeds::buy_party_mount, deeds::bond_party_dragon,
                              [this](std::string_view) { show_news(); }};
    auto owns = [this](std::string_view key) { return mounts::owns_mount(session_.hunter().mounts, key); };
    for (std::string_view key : {mounts::eagle, mounts::strider}) {
        const MountProfile& mount = *mounts::profile(key);
        if (!owns(key)) offers.add_mount(rows, key, t("cp_mount_offer", pick(mount.name), mount.gold));
    }
    if (!owns(mounts::drakeling)) offers.add_dragon(rows);
}

}
