#pragma once

#include "engine/ui/button.hpp"
#include "engine/ui/page.hpp"
#include "engine/ui/tabs.hpp"
#include "game/arena/arena_specs.hpp"
#include "game/league/training_desk.hpp"

namespace qf {

// All controls of the training console: whom to train and how on the left, the results in the tabs. The
// `TrainingDesk` does all the work; the page only shows its state.
class ConsolePage : public ui::Fluent<ConsolePage, ui::Page> {
public:
    ConsolePage(TrainingDesk& desk, std::function<void()> back);

private:
    using Work = std::function<void()>;
    ui::Button& add_button(ui::Control& row, std::string_view text, Work work);
    void refresh_after(const std::string& button);
    void build() override;
    void add_tabs(ui::Tabs& tabs);
    bool cancel() override { return back_(), true; }

    // --- on the left (console_page.cpp) ---
    void add_jobs(ui::Control& rows);
    void add_roster(ui::Control& rows);
    void add_knobs(ui::Control& rows);
    void add_methods(ui::Control& rows);
    void add_net_shapes(ui::Control& rows);

    // --- the tabs (console_tabs.cpp) ---
    void add_progress(ui::Control& rows);
    void add_runs(ui::Control& rows);
    void add_nets(ui::Control& rows);
    void add_default_ai(ui::Control& rows);
    void add_versus(ui::Control& rows);
    void add_history(ui::Control& rows);
    void add_ranks(ui::Control& rows);

    // --- the lab (console_lab.cpp) ---
    void add_lab(ui::Control& rows);
    void add_subject(ui::Control& rows);
    void add_trial(ui::Control& rows);
    void add_trial_progress(ui::Control& rows);
    void add_moves(ui::Control& rows, const feed::Committed& acts);

    TrainingDesk& desk_;
    std::function<void()> back_;
    std::vector<const BuildDef*> roster_;  // creatures first, hunters last
    const ArenaSpecs specs_ = measure_builds();
    int tab_ = 5;            // starts with the lab
    std::string run_, net_;  // the chosen rows of the lists
    std::string about_;      // the history's filter by creature; "": all
    int verdict_kind_ = 0;   // the history's filter by kind; 0: all
    int ai_mode_ = 0, ladder_episodes_ = 1;
    bool every_arena_ = false, pins_only_ = false;
};

}
