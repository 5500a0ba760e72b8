#pragma once

#include "engine/ui/page.hpp"

namespace qf {

class HavenScreen;

// The plates and buttons over the courtyard that one walks: its people, the gate, and the dock below.
class PlazaControls : public ui::Page {
public:
    explicit PlazaControls(HavenScreen& haven) : haven_(haven) {}

private:
    void build() override;
    void add_titles();
    void add_stations(ui::Control& in_play);
    void add_watch(ui::Control& in_play);
    void add_gate(ui::Control& in_play);
    void add_help(ui::Control& in_play);
    void add_dock(ui::Control& in_play);

    HavenScreen& haven_;
};

}
