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
    void add_stations();
    void add_gate();
    void add_help();
    void add_dock();
    bool covered() const;  // what stands where panels end

    HavenScreen& haven_;
};

}
