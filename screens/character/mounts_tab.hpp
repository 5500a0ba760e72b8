#pragma once

#include "screens/character/companion_cards.hpp"

namespace qf {

// The hunter's mounts. In a hunt also the quest for a first mount, or the stable that travels with a party.
class MountsTab : public ui::Fluent<MountsTab, CompanionCards> {
public:
    explicit MountsTab(CharacterPanel& panel)
        : Fluent(panel),
          mounts_(session_.mounts_changed.connect([this] { refresh(); })),
          labels_(panel.host.keys.labels_changed.connect([this] { refresh(); })) {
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
    void show_news();  // focuses the tab's own button, since the pressed one is gone

    Connection mounts_, labels_;
};

}
