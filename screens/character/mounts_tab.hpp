#pragma once

#include "screens/character/companion_cards.hpp"

namespace qf {

// What there is to ride. In the wilds also the way to a first mount, or the stable that a party has along.
class MountsTab : public ui::Fluent<MountsTab, CompanionCards> {
public:
    explicit MountsTab(CharacterPanel& panel)
        : Fluent(panel), mounts_(session_.mounts_changed.connect([this] { refresh(); })) {
        named("MountsTab");
    }

private:
    void build() override;
    CompanionCard card_of(const MountRecord& mount);
    void add_first_mount_quest(ui::Control& rows);
    void add_party_stable(ui::Control& rows);

    void select(std::int64_t uid);
    void accept_quest();
    void claim_quest();
    void show_news();  // the tab's own button has the focus, since what was pressed is gone

    Connection mounts_;
};

}
