#pragma once

#include "engine/ui/page.hpp"
#include "game/session/session.hpp"

namespace qf {

// What the hunter has killed, the achievements earned by it, and the choice of one of them as a title.
class HuntAnnalsPanel : public ui::Fluent<HuntAnnalsPanel, ui::Page> {
public:
    explicit HuntAnnalsPanel(Session& session) : session_(session) { named("HuntAnnals"); }

private:
    void build() override;
    void copy_state(const ui::Control& before) override;
    void add_species(ui::Control& rows) const;
    void add_achievements(ui::Control& rows) const;
    void add_title(ui::Control& rows);
    void choose_title(std::string_view id);

    Session& session_;
    bool shows_achievements_ = false, refused_ = false;
};

}
