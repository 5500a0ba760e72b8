#pragma once

#include "engine/ui/containers.hpp"

namespace qf {

class Session;

// Lets a player choose which mark they see where a skill is aimed. The page around it is written anew when
// `Session::indicator_choice_changed` or `indicator_themes_changed` says so.
class IndicatorPicker : public ui::Fluent<IndicatorPicker, ui::Row> {
public:
    IndicatorPicker(Session& session, std::string_view skill, Color tint);

private:
    void add_choices(Session& session, const std::string& skill);
};

}
