#pragma once

#include "engine/ui/containers.hpp"

namespace qf {

class Session;

// Lets players choose the mark that they see where a skill is aimed. The page around it must be refreshed on
// `Session::indicator_choice_changed` and `indicator_themes_changed`.
class IndicatorPicker : public ui::Fluent<IndicatorPicker, ui::Row> {
public:
    IndicatorPicker(Session& session, std::string_view skill, Color tint);

private:
    void add_choices(Session& session, const std::string& skill);
};

}
