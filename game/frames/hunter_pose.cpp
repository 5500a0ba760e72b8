#include "game/frames/hunter_pose.hpp"

#include <algorithm>

namespace qf::HunterPose {

namespace {

struct Anchors {
    std::string_view clip;
    std::vector<Vec2> frames;  // from the picture's middle, facing right
};

const std::vector<Anchors>& anchors_of(HunterRig rig) {
    static const std::vector<Anchors> baseline{
        {"idle", {{-3, -3.5}, {-3, -3}}},
        {"walk", {{-3, -3}, {-3, -3.5}, {-3, -3}, {-3, -3}, {-3, -3.5}, {-3, -3.5}, {-3, -3}, {-3, -3.5}}},
        {"attack", {{-1.5, -3}, {-1, -2.5}, {-2, -3}, {-3, -3.5}}},
        {"cast", {{-4, -3}, {-4, -3}, {-3, -2.5}, {-3, -3.5}}},
        {"heavy", {{0, -3}, {0, -2.5}, {0, -2.5}, {-3, -3}, {-3, -3.5}}},
        {"spin", {{-5, -3}, {-1, -2.5}, {0, -2.5}, {-3, -3}, {-3, -3.5}}},
        {"dodge", {{1, -1}, {0, -1}, {-1, -2}, {-3, -3.5}}}};
    static const std::vector<Anchors> lumen{{"idle", {{-3, 7}, {-3.5, 7}, {-4, 7.5}, {-3, 7}}},
                                            {"walk", {{3.5, 8.5}, {2.5, 7.5}, {1.5, 8}, {2, 7.5}}},
                                            {"attack", {{-4.5, 10.5}, {-5, 10.5}, {-3, 11}, {-3, 7.5}}},
                                            {"cast", {{-4, 7.5}, {-5, 7.5}, {-6.5, 9}, {-3, 8}}},
                                            {"call", {{-4, 9.5f}, {-4, 7}, {-5, 6.5f}, {-3, 7.5f}}},
                                            {"heavy", {{-5, 11}, {-4, 10}, {-5, 12}, {-3, 7.5}}},
                                            {"spin", {{-2, 10.5}, {-3, 9.5}, {1, 11}, {-3, 9.5}}},
                                            {"dodge", {{0.5, 12.5}, {2.5, 15}, {-2, 15}, {-1.5, 12.5}}}};
    return rig == HunterRig::lumen ? lumen : baseline;
}

}

bool is_hunter(const AnimState& anim) {
    return anim.set() && anim.set()->armor_hunter_rig != HunterRig::none;
}

Vec2 back(const AnimState& anim, const BodyPlace& place, float facing) {
    const auto& table = anchors_of(anim.set() ? anim.set()->armor_hunter_rig : HunterRig::none);
    auto row = std::ranges::find(table, anim.clip(), &Anchors::clip);
    const std::vector<Vec2>& frames = row == table.end() ? table[0].frames : row->frames;
    auto frame = std::min(static_cast<std::size_t>(std::max(anim.frame(), 0)), frames.size() - 1);
    return Vec2(frames[frame].x * facing, frames[frame].y) + place.offset;
}

float stride(const AnimState& anim) {
    const Clip* walk = anim.set() && anim.clip() == "walk" ? anim.set()->find("walk") : nullptr;
    if (!walk) return 0;
    float half = std::max(1.0f, static_cast<float>(walk->frames.size()) / 2);
    return std::sin((static_cast<float>(anim.frame()) + anim.progress()) * tau / half);
}

}
