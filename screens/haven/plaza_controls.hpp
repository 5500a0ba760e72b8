#pragma once

#include "engine/ui/page.hpp"

namespace qf {

class HavenScreen;

// The plates and buttons over the courtyard: its people, the gate, and the dock at the bottom.
class PlazaControls : public ui::Page {
public:
    explicit PlazaControls(HavenScreen& haven) : haven_(haven) {}

private:
    void build() override;
    void add_titles();
    void add_stations(ui::Control& layer);
    void add_watch(ui::Control& layer);
    void add_gate(ui::Control& layer);
    void add_help(ui::Control& layer);
    void add_dock(ui::Control& layer);

    HavenScreen& haven_;
};

}
