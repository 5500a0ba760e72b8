/*
 * Declares a page with three subpages. The overrides read subpage_ to decide what to show, turn_to
 * changes it and refreshes, and the helpers each add one part of the board or one subpage.
 */
#pragma once

#include "screens/haven/rival_bounties.hpp"
#include "screens/haven/service.hpp"

namespace qf {

struct HuntContract;

// Eron's board: the contracts, what they pay, and the hunter's progress.
class ContractBoard : public Service {
public:
    explicit ContractBoard(HavenScreen& host);

private:
    enum class Subpage { board, first_mount, rivals };

    void attached() override;
    std::string title() const override;
    bool cancel() override;
    void add_above(ui::Control& column) override;
    void fill(ui::Control& rows) override;
    void add_beside(ui::Control& row) override;

    void fill_board(ui::Control& rows);
    void add_merchant_bounty(ui::Control& rows);
    void add_patrol(ui::Control& rows);
    void add_patrol_button(ui::Control& rows, const HuntContract& patrol);
    void fill_first_mount(ui::Control& rows);

    void turn_to(Subpage subpage, std::vector<std::string> focus);
    void back();
    void fight_army();

    Subpage subpage_ = Subpage::board;
    // Not owned: it points to the patrol given to add_patrol_button. Null until a claim succeeds,
    // and again when the next patrol is accepted.
    const HuntContract* paid_ = nullptr;  // the patrol whose reward has just been collected
    RivalBounties rivals_;
};

}
