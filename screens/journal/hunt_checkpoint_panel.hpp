#pragma once

#include "engine/ui/page.hpp"
#include "game/session/session.hpp"

namespace qf {

// Keeps the whole hunter as they are now under a name, and brings them back to that moment. There is room for
// one.
class HuntCheckpointPanel : public ui::Fluent<HuntCheckpointPanel, ui::Page> {
public:
    // `restored`: the hunter is who they were then, and the hunt around them is over.
    HuntCheckpointPanel(Session& session, std::function<void()> restored)
        : session_(session), restored_(std::move(restored)) {
        named("HuntCheckpoint");
    }

private:
    void build() override;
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
