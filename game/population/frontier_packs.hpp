#pragma once

#include "game/population/elite_returns.hpp"
#include "game/population/frontier_bosses.hpp"
#include "game/population/frontier_rivals.hpp"

#include <set>

namespace qf {

// Places packs where hunters come for the first time, out of everybody's sight. The land is divided into
// sectors, a third of a chunk wide, and each gets its pack once per hunt. What it contains depends on the
// world's seed.
class FrontierPacks : public Encounter {
public:
    struct Beside {  // may appear beside a new pack
        FrontierBosses& bosses;
        FrontierRivals& rivals;
    };
    FrontierPacks(Wilds& wilds, EliteReturns& elites, Beside beside)
        : wilds_(wilds), elites_(elites), beside_(beside) {}

    void step() override;

private:
    struct Scan {
        float radius = 0;
        std::vector<Vec2> observers;  // hunters with few creatures around them
        std::vector<Vec2i> sectors;   // near them
    };
    struct Place {
        std::vector<Vec2> positions;  // the anchor first
        float phase = 0;              // the angle at which the search for them began
        Vec2 anchor() const { return positions.front(); }
    };

    void scan();
    Scan look_around() const;
    bool populate(Vec2i sector, const Scan& scan);
    std::optional<Place> find_place(Vec2i sector, std::size_t size, Rng& rng) const;
    bool is_in_the_way(const Place& place, const Scan& scan) const;
    bool elite_leads(Vec2 anchor, Rng& rng) const;
    void build_pack(const Place& place, bool elite_lead, Rng& rng);
    void offer_company(const Place& place, Vec2i sector);

    Wilds& wilds_;
    EliteReturns& elites_;
    Beside beside_;
    std::set<std::pair<int, int>> spent_;  // sectors that are done
    float next_scan_s_ = 0;
    std::size_t cursor_ = 0;
};

}
