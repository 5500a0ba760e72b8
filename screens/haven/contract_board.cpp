/*
 * Shows a hunter's contracts and turns presses on them into deeds. subpage_ picks one of three
 * views, and the title, the back button, the rows and the card beside them follow from it. The
 * rows are built from the state of the session, so a press changes that state through a deeds
 * function and then refreshes, or it turns to another subpage or screen. A refresh can carry the
 * names of controls that may take the focus, so renaming a button means changing those lists too.
 */
#include "screens/haven/contract_board.hpp"

#include "engine/text/lang.hpp"
#include "engine/ui/button.hpp"
#include "engine/ui/interface.hpp"
#include "engine/ui/label.hpp"
#include "engine/ui/shapes.hpp"
#include "game/content/creatures.hpp"
#include "game/session/deeds/companions.hpp"
#include "game/session/deeds/frontier.hpp"
#include "game/session/deeds/goals.hpp"
#include "screens/panels/stable_offers.hpp"
#include "view/kit/theme.hpp"

namespace qf {

using namespace ui;
using namespace theme;
using lang::pick;
using lang::t;

constexpr Vec2 board_size{Service::normal.x, 284};  // fits a patrol that is in progress

ContractBoard::ContractBoard(HavenScreen& host)
    : Service(host, "ContractBoard", board_size), rivals_(host.session, *this) {}

// Gives the focus to what Eron wants done first, but never to the button that starts a battle.
void ContractBoard::attached() {
    Service::attached();
    const FirstMountState mount = deeds::first_mount_quest_status(host.session).state;
    const bool calls = mount == FirstMountState::ready || mount == FirstMountState::offered;
    // The first name that takes the focus wins. With a mount quest ready or offered the order is
    // ClaimContract, FirstMountQuest, ClaimMerchantBounty, AcceptContract. Otherwise
    // AcceptContract is tried second, ahead of the bounty, and its repetition at the end changes
    // nothing.
    for (std::string_view name : {"ClaimContract", calls ? "FirstMountQuest" : "AcceptContract",
                                  "ClaimMerchantBounty", "AcceptContract"})
        if (interface()->focus(name)) return;
}

std::string ContractBoard::title() const {
    switch (subpage_) {
        case Subpage::board: break;
        case Subpage::first_mount: return pick(contract_table().first_mount.name);
        case Subpage::rivals: return std::string(t("rival_board"));
    }
    return std::string(t("contract_board"));
}

void ContractBoard::turn_to(Subpage subpage, std::vector<std::string> focus) {
    subpage_ = subpage;
    // The subpage and the size are set before the refresh, because the rows are built from
    // subpage_. The rivals need the wide page for the card beside their list.
    resize(subpage == Subpage::rivals ? wide : subpage == Subpage::board ? board_size : normal);
    refresh(std::move(focus));
}

void ContractBoard::back() {
    // The name is chosen before turn_to overwrites subpage_, so the focus goes back to the button
    // that opened the subpage being left.
    turn_to(Subpage::board, {subpage_ == Subpage::rivals ? "RivalBounties" : "FirstMountQuest"});
}

bool ContractBoard::cancel() {
    // On a subpage, cancelling goes up one level and counts as handled; only on the board itself
    // does the base class decide.
    if (subpage_ == Subpage::board) return Service::cancel();
    return back(), true;
}

void ContractBoard::add_above(Control& column) {
    if (subpage_ == Subpage::board) return;
    const bool rivals = subpage_ == Subpage::rivals;
    column.add<Button>(t(rivals ? "rival_board_back" : "mount_quest_back"))
        .named("BackToContracts")
        .min_size(0, button_height)
        .restyle(accent_button(lumen))
        .on_press([this] { back(); });
    if (rivals) note(column, t("rival_board_where"));
}

void ContractBoard::fill(Control& rows) {
    // There is no default case, so compilers can warn when a new subpage is missing here.
    switch (subpage_) {
        case Subpage::board: return fill_board(rows);
        case Subpage::first_mount: return fill_first_mount(rows);
        case Subpage::rivals: return rivals_.add_list(rows);
    }
}

void ContractBoard::add_beside(Control& row) {
    if (subpage_ == Subpage::rivals) rivals_.add_card(row);
}

// --- the board ---

void ContractBoard::fill_board(Control& rows) {
    // The button stays once the mount is owned, since its subpage then explains the controls.
    if (deeds::first_mount_quest_status(host.session).state != FirstMountState::unavailable)
        rows.add<Button>(t("mount_quest_title"))
            .named("FirstMountQuest")
            .min_size(0, button_height)
            .restyle(accent_button(lumen))
            .on_press([this] {
                // At most one of the first two buttons exists. While the quest is active, or when
                // the mount is owned, there is neither, and the way back takes the focus.
                turn_to(Subpage::first_mount,
                        {"AcceptFirstMountQuest", "ClaimFirstMountQuest", "BackToContracts"});
            });
    rows.add<Button>(t("rival_board"))
        .named("RivalBounties")
        .min_size(0, button_height)
        .restyle(accent_button(gold))
        .on_press([this] { turn_to(Subpage::rivals, {rivals_.first()}); });
    rows.add<Button>(t("guild_contract")).named("GuildContract").min_size(0, button_height).on_press([this] {
        host.go_to("guild_battle");
    });
    rows.add<Button>(t("army_contract", contracts::dark_army_contract_size(hunter())))
        .named("ArmyContract")
        .min_size(0, button_height)
        .on_press([this] { fight_army(); });
    note(rows, t(hunter().contracts.dark_army_remaining > 0 ? "army_contract_rest" : "army_contract_risk"));
    add_merchant_bounty(rows);
    add_patrol(rows);
}

void ContractBoard::fight_army() {
    deeds::begin_army_contract(host.session);
    host.go_to("hunt");
}

void ContractBoard::add_merchant_bounty(Control& rows) {
    const MerchantBounty& bounty = contract_table().merchant_bounty;
    // An empty id means that the table has no bounty to offer.
    if (!hunter().frontier.marches_delivered || bounty.id.empty()) return;
    section(rows, pick(bounty.name));
    const auto& claims = hunter().contracts.contract_claims;
    // A claimed bounty gets a note in place of its button, so it can't be collected twice from
    // here.
    if (std::ranges::find(claims, bounty.id) != claims.end()) return note(rows, t("march_bounty_paid"));
    rows.add<Label>(pick(bounty.brief)).wrapped();
    rows.add<Label>(t("march_bounty_pay", bounty.stones)).wrapped().color(gold);
    const bool felled = hunter().biomes.myths.contains(bounty.target);
    // The entry is needed for the hint alone. If the target is unknown, the hint is left out, and
    // the button still depends on felled.
    const CreatureEntry* target = creature_entry(bounty.target);
    if (!felled && target) note(rows, t("march_bounty_open", pick(target->name)));
    rows.add<Button>(t("contract_claim"), "PrimaryButton")
        .named("ClaimMerchantBounty")
        .min_size(0, button_height)
        .disabled(!felled)
        .on_press([this] {
            // The refresh follows a refused claim too, so that the button shows the present state.
            if (deeds::claim_merchant_bounty(host.session)) host.play_ui(Sfx::victory, -14);
            refresh();
        });
}

// --- the patrols, one at a time ---

void ContractBoard::add_patrol(Control& rows) {
    const HuntContract* patrol = contracts::current_contract(hunter());
    // This comes before the check for a missing patrol, so that the reward for the last one is
    // announced as well.
    if (paid_)
        rows.add<Label>(t("contract_paid", pick(paid_->name), paid_->points))
            .named("ContractPaid")
            .wrapped()
            .color(gold);
    if (!patrol) {
        rows.add<Separator>();
        return note(rows, t("contract_finished"));
    }
    section(rows, pick(patrol->name));
    rows.add<Label>(pick(patrol->brief)).wrapped();
    const int kills = contracts::contract_kills(hunter(), *patrol);
    auto add_condition = [&](const std::string& text, bool met) {
        rows.add<Label>(text).wrapped().color(met ? lumen : pale);
    };
    add_condition(t("contract_score", kills, patrol->kills, patrol->points), kills >= patrol->kills);
    // A negative start count means that the current patrol hasn't been accepted yet;
    // add_patrol_button uses the same test.
    if (hunter().contracts.contract_start_kills >= 0)
        rows.add<ProgressBar>(kills, patrol->kills).min_size(0, 5);
    const int equipped = contracts::contract_equipped(hunter());
    // The shown number is capped, but the test isn't: with 4 pieces required and 6 equipped, the
    // text gets 4 of 4 and the condition is met. A patrol that requires 0 has no such line.
    if (patrol->equipped > 0)
        add_condition(t("contract_slots", std::min(equipped, patrol->equipped), patrol->equipped),
                      equipped >= patrol->equipped);
    add_patrol_button(rows, *patrol);
    // The patrol must be an element of the table itself and not a copy, because it is compared by
    // address and patrol[1] is the next element. The last patrol gets no note, which also keeps
    // patrol[1] within the table.
    const HuntContract* last = &contract_table().contracts.back();
    if (patrol != last) note(rows, t("contract_next", pick(patrol[1].name), patrol[1].points));
}

void ContractBoard::add_patrol_button(Control& rows, const HuntContract& patrol) {
    const bool started = hunter().contracts.contract_start_kills >= 0;
    // One button serves both steps. Accepting is always possible, while claiming waits until the
    // patrol is ready. The handler keeps a reference to the patrol, which must therefore outlive
    // the button.
    rows.add<Button>(t(started ? "contract_claim" : "contract_accept"), "PrimaryButton")
        .named(started ? "ClaimContract" : "AcceptContract")
        .min_size(0, button_height)
        .disabled(started && !contracts::contract_ready(hunter(), patrol))
        .on_press([this, &patrol, started] {
            if (!deeds::advance_contract(host.session, patrol.id)) return refresh();
            // Claiming sets the announcement and accepting the next patrol clears it, so it stays
            // on the board in between. A refused step has returned above and leaves it as it was.
            paid_ = started ? &patrol : nullptr;
            if (paid_) host.play_ui(Sfx::victory, -14);
            // After the last patrol there is no AcceptContract button, and the focus falls to
            // CloseService.
            refresh({"AcceptContract", "CloseService"});
        });
}

// --- the first mount ---

void ContractBoard::fill_first_mount(Control& rows) {
    const FirstMountQuestStatus quest = deeds::first_mount_quest_status(host.session);
    auto& row = rows.add<Row>(10);
    row.add<TextureRect>(portrait_of(Mount::of({.key = std::string(mounts::eagle)})), TextureRect::Fit::whole)
        .exactly(140, 128);
    auto& story = row.add<Column>(4).wide();
    if (quest.state == FirstMountState::owned) {
        story.add<Label>(t("mount_quest_owned")).wrapped().color(lumen);
        story.add<Label>(mount_controls(host.keys)).wrapped();
        return;
    }
    story.add<Label>(pick(contract_table().first_mount.brief)).wrapped();
    story.add<Label>(t("mount_quest_progress", quest.kills, quest.target)).wrapped().color(lumen);
    // An active quest has nothing to press, so only the states with a button get past this block.
    if (quest.state == FirstMountState::active) {
        story.add<ProgressBar>(quest.kills, quest.target).min_size(0, 5);
        return note(story, t("mount_quest_haven_next"));
    }
    const bool ready = quest.state == FirstMountState::ready;
    story.add<Button>(t(ready ? "mount_quest_claim" : "mount_quest_accept"), "PrimaryButton")
        .named(ready ? "ClaimFirstMountQuest" : "AcceptFirstMountQuest")
        .min_size(0, button_height)
        .on_press([this, ready] {
            if (!ready)
                deeds::accept_first_mount_quest(host.session);
            else if (deeds::claim_first_mount_quest(host.session))
                host.play_ui(Sfx::victory, -14);
            // Both steps lead to a state without a button, active or owned, so the focus moves to
            // the way back.
            refresh({"BackToContracts"});
        });
}

}
