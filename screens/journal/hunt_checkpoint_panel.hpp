#pragma once

#include "engine/ui/page.hpp"
#include "game/session/session.hpp"

namespace qf {

// Saves the whole hunter under a name, and restores them later. There is room for one such copy.
class HuntCheckpointPanel : public ui::Fluent<HuntCheckpointPanel, ui::Page> {
public:
    // `restored` is called once the hunter has been replaced, which ends the hunt around them.
    HuntCheckpointPanel(Session& session, std::function<void()> restored);

private:
    void build() override;
    void copy_state(const ui::Control& before) override;
    bool cancel() override;
    void add_form(ui::Control& rows, const std::string& kept);
    void add_question(ui::Control& rows, const std::string& kept);
    void save();
    void restore();

    Session& session_;
    std::function<void()> restored_;
    std::string name_;
    bool is_confirming_ = false, failed_ = false;
};

}
