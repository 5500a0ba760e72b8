#pragma once

#include "engine/ui/control.hpp"
#include "game/session/session.hpp"

namespace qf {

// Spends a hunter's attribute points, and takes them back. The page that shows the editor keeps it as a
// member, and is rebuilt after each change, even while a button is held.
class AttributeEditor {
public:
    AttributeEditor(Session& session, int& step_index, std::function<void()> changed)
        : session_(session), step_index_(step_index), changed_(std::move(changed)) {}

    void build(ui::Control& rows);

private:
    void add_head(ui::Control& rows);
    void add_attribute(ui::Control& table, Attribute attribute);
    std::string next_gain(Attribute attribute) const;
    void adjust(Attribute attribute, int direction);
    void refund_all();

    Session& session_;
    int& step_index_;
    std::function<void()> changed_;
};

}
