#pragma once

#include "screens/haven/field_notes.hpp"
#include "screens/haven/service.hpp"

#include <array>
#include <span>

namespace qf {

struct EndgameDrop;

// What hunters can read up on: the game's effects, the origins of its creatures, this hunter's kills, and the
// legendary expeditions.
class Codex : public Service {
public:
    explicit Codex(HavenScreen& host) : Service(host, "CodexPage") {}

private:
    enum class Subpage { effects, field_notes, annals, checkpoint, expeditions };
    struct Link;
    static const std::array<Link, 4> links;

    std::string title() const override;
    bool cancel() override;
    void add_above(ui::Control& column) override;
    void fill(ui::Control& rows) override;

    void fill_effects(ui::Control& rows);
    void fill_field_notes(ui::Control& rows);
    void add_sources(ui::Control& rows, std::span<const FieldNotes::Source> sources);
    void add_level_tabs(ui::Control& tabs);
    void fill_expedition(ui::Control& rows, const EndgameDrop& drop);
    std::string next_step(const EndgameDrop& drop) const;  // towards it; "": none

    void turn_to(Subpage subpage, std::string_view focus);
    void open_source(const std::string& address);

    Subpage subpage_ = Subpage::effects;
    std::size_t expedition_ = 0;
    std::string unopened_;  // the address that couldn't be opened in a browser
};

}
