#pragma once

#include "engine/files/files.hpp"
#include "game/career/travels.hpp"

namespace qf {

// Players name a world by its seed in digits. An empty text means any world.
bool hunt_seed_valid(std::string_view text);
std::optional<HuntSeed> parse_hunt_seed(std::string_view text);  // empty: any world, or an invalid seed

// The worlds in which players have hunted, and their favorites, for all hunters of this installation.
class HuntSeeds {
public:
    explicit HuntSeeds(files::Path file = files::user_folder() / "hunt-seed.cfg");

    std::optional<HuntSeed> last_hunt_seed() const { return last_; }
    const std::vector<HuntSeed>& hunt_seed_history() const { return history_; }      // the newest first
    const std::vector<HuntSeed>& favorite_hunt_seeds() const { return favorites_; }  // the oldest first
    bool is_favorite(HuntSeed seed) const;
    bool can_be_favorite(HuntSeed seed) const;  // it is one already, or was hunted in

    void remember_hunt_seed(HuntSeed seed);  // call it when its world was generated
    void toggle_favorite_hunt_seed(HuntSeed seed);

    bool was_broken() const { return was_broken_; }  // part of the file was unreadable; a copy was kept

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
