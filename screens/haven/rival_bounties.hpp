#pragma once

#include "engine/ui/page.hpp"
#include "game/bosses/rival_roster.hpp"
#include "game/session/session.hpp"
#include "game/stage/looks.hpp"
#include "view/bodies/dressed_hunter.hpp"

namespace qf {

// The rivals with a bounty: a list, and a card that shows where the chosen one roams and what they still
// carry. The page that shows them keeps this as a member.
class RivalBounties {
public:
    RivalBounties(const Session& session, ui::Page& page);

    void add_list(ui::Control& rows);
    void add_card(ui::Control& row);  // adds nothing if there are no rivals
    std::string first() const { return entries_.empty() ? "BackToContracts" : entries_.front().hunter; }

private:
    void choose(std::size_t index);
    void add_portrait(ui::Control& row);
    void add_facts(ui::Control& rows);
    void add_rewards(ui::Control& rows);
    std::string regions() const;

    const Session& session_;
    ui::Page& page_;
    const std::vector<RivalHuntEntry> entries_;
    std::size_t chosen_ = 0;
    HunterLook look_;  // of the chosen one
    HunterFigure figure_;
};

}
