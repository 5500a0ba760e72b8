#pragma once

#include "screens/haven/service.hpp"
#include "screens/journal/hunt_seed_field.hpp"

namespace qf {

// The gate: the world of the next hunt, and the hunter's other lives, which are solo worlds.
class HuntExit : public Service {
public:
    explicit HuntExit(HavenScreen& host);

private:
    enum class Subpage { gate, lives, new_life };

    std::string title() const override;
    std::string_view close_button() const override {
        return subpage_ == Subpage::gate ? "HuntCancel" : "CloseService";
    }
    float highest_rows() const override { return subpage_ == Subpage::gate ? 288 : 0; }
    void attached() override;
    bool cancel() override;
    void fill(ui::Control& rows) override;
    void fill_gate(ui::Control& rows);
    void fill_lives(ui::Control& rows);
    void fill_new_life(ui::Control& rows);
    std::string land_note() const;  // where the hunt will begin

    Subpage first_subpage() const;  // hunters in another life see the list of lives first
    void turn_to(Subpage subpage);
    void start();
    void enter_life(std::string_view world);
    void create();

    Subpage subpage_;
    HuntSeedField seed_, new_seed_;
    std::string name_;
    bool failed_ = false;
};

}
