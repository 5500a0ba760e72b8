#pragma once

#include "engine/jobs/child_process.hpp"
#include "engine/jobs/jobs.hpp"
#include "game/packs/art_review.hpp"
#include "game/packs/pack_audit.hpp"

#include <deque>

namespace qf {

// Everything that the console of packs does and shows, without controls. The program packsmith does the work;
// this class starts it and keeps its reports. `note` is the result of the last button.
class PackDesk {
public:
    // Without a repository (""), it says so and starts nothing.
    PackDesk(files::Path repository, Jobs& jobs, ArtReview::ShowSheet show_sheet);

    std::string note;
    std::string remark;  // recorded with a decision
    struct Draft {
        std::string from, pack, title;
    } draft;

    void refresh();
    void choose(const std::string& pack);
    void check();
    void build();
    void approve();
    void reject();
    void create(bool and_build);
    void review();
    void choose_art(std::size_t index);
    void open_page();           // in the browser
    bool step(double seconds);  // true if packsmith has reported something new

    const PackListing& listing() const { return listing_; }
    const std::string& chosen() const { return chosen_; }
    const PackAudit* audit() const { return audits_.packs.empty() ? nullptr : &audits_.packs.front(); }
    const ArtReview& art() const { return review_; }
    ArtReview& art() { return review_; }
    std::size_t chosen_art() const { return art_; }
    bool busy() const { return job_.has_value(); }  // a command runs in the background
    bool waits() const { return !questions_.empty(); }
    std::string status() const;
    std::string level() const;  // of the status, like that of a finding; "" before a check
    std::string detail() const;

private:
    using Words = std::vector<std::string>;
    using Then = std::function<void(const Finished& said)>;
    struct Question : Job {
        Command command;
        Finished said;
        bool work() override;
    };
    void ask(const Words& words, Then then);
    bool hear();
    Command packsmith(const Words& words) const;
    template <class T>
    T read(const Finished& said);
    bool has_chosen();
    void decide(std::string_view what, std::string_view option);
    void start(const Words& words, const std::string& kind);
    void open_art();

    files::Path repository_;
    Jobs& jobs_;
    PackListing listing_;
    std::string chosen_;
    PackAudits audits_;  // of the chosen pack
    std::size_t art_ = 0;
    ArtReview review_;

    std::deque<std::pair<Question, Then>> questions_;  // asked one after the other; the first one is running
    JobHandle<Question> asked_;
    std::optional<ChildProcess> job_;
    std::string job_kind_;
    double until_look_s_ = 0;
};

}
