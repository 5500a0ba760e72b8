#include "game/world/crater_basins.hpp"

#include <algorithm>
#include <tuple>

namespace qf {

namespace {

void sort_by_place(CraterBasin& disks) {
    std::ranges::sort(disks, {},
                      [](const CraterDisk& disk) { return std::tuple(disk.at.x, disk.at.y, disk.radius); });
}

}

std::vector<CraterBasin> connected_basins(std::span<const CraterDisk> craters) {
    CraterBasin left;
    CraterBasin sorted(craters.begin(), craters.end());
    sort_by_place(sorted);
    for (const CraterDisk& disk : sorted) {
        if (!left.empty() && left.back().at == disk.at) left.pop_back();  // the larger one comes last
        left.push_back(disk);
    }
    std::vector<CraterBasin> basins;
    while (!left.empty()) {
        CraterBasin basin{left.front()};
        left.erase(left.begin());
        for (std::size_t i = 0; i < basin.size(); ++i) {
            const CraterDisk disk = basin[i];
            const auto apart = std::ranges::stable_partition(
                left, [&](const CraterDisk& other) { return !other.overlaps(disk); });
            basin.insert(basin.end(), apart.begin(), apart.end());
            left.erase(apart.begin(), apart.end());
        }
        sort_by_place(basin);
        basins.push_back(std::move(basin));
    }
    return basins;
}

CraterBasin surface_disks(const CraterBasin& basin) {
    CraterBasin surface;
    for (const CraterDisk& disk : basin) {
        const auto buries = [&](const CraterDisk& other) {
            return other.radius > disk.radius &&
                   glm::distance(other.at, disk.at) <= other.radius - disk.radius;
        };
        if (std::ranges::none_of(basin, buries)) surface.push_back(disk);
    }
    return surface;
}

}
