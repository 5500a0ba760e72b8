#pragma once

#include "engine/files/files.hpp"
#include "game/career/travels.hpp"

namespace qf {

// How players name a world: by its seed in digits. Nothing typed means any world.
bool hunt_seed_valid(std::string_view text);
std::optional<HuntSeed> parse_hunt_seed(std::string_view text);  // none: any world, or no seed at all

// The worlds that were hunted in, and those that the players like. They belong to the installation, not to a
// hunter.
class HuntSeeds {
public:
    explicit HuntSeeds(files::Path file = files::user_folder() / "hunt-seed.cfg");

    std::optional<HuntSeed> last_hunt_seed() const { return last_; }
    const std::vector<HuntSeed>& hunt_seed_history() const { return history_; }      // the newest first
    const std::vector<HuntSeed>& favorite_hunt_seeds() const { return favorites_; }  // the oldest first
    bool is_favorite(HuntSeed seed) const;
    bool can_be_favorite(HuntSeed seed) const;  // it is one, or has been hunted in

    void remember_hunt_seed(HuntSeed seed);  // its world has just been made
    void toggle_favorite_hunt_seed(HuntSeed seed);

    bool was_broken() const { return was_broken_; }  // a part could not be read, and was kept aside

private:
    struct Change {
        HuntSeed seed;
        enum { hunted, liked, disliked } what;
    };
    bool read();
    bool write() const;
    void make(Change change);
    void apply(const Change& change);

    files::Path file_;
    std::optional<HuntSeed> last_;
    std::vector<HuntSeed> history_, favorites_;
    std::vector<Change> unwritten_;
    bool was_broken_ = false;
};

}
