#include "paint/worn/worn.hpp"

// The ornaments that come with the rarest gear, in the size in which they are worn.
namespace qf::paint {

namespace {

struct Relic {
    std::string_view name;
    Ramp ramp;
    std::vector<std::string_view> rows;  // digits are steps of the ramp
};

const std::vector<Relic>& relics() {
    static const std::vector<Relic> all{
        {"thundercrest_stormheart",
         ramps::bolt,
         {".....22.....", "...223322...", "..23445432..", ".2345555432.", ".2345455532.", ".2344554432.",
          "..23545432..", "..23455432..", "...234532...", "...223432...", "....2332....", ".....22....."}},
        {"ivory_bloodseal",
         {0x3a0c24, 0x7a1430, 0xc22a40, 0xf26a5a, 0xfaeecb, 0xffffff},
         {"..4444..", ".422224.", "42133124", "42333324", "42133124", "42213224", ".422224.", "..4444.."}},
        {"saltglass_inlay",
         {0x4b2d24, 0xa87549, 0xe6ba78, 0xffedbc, 0xffffff, 0xffffff},
         {"00..................00", "0110..............0110", "01210............01210",
          ".012210........012210.", ".0123210......0123210.", "..01232210..01223210..",
          "...0123321001233210...", "....01233221223210....", ".....012333333210.....",
          "......0123443210......", ".......01233210.......", "........012210........",
          ".........0110.........", "..........00.........."}},
        {"rook_circuit",
         {0x431c27, 0xa82944, 0xf7606e, 0xffd0ae, 0xffffff, 0xffffff},
         {"...0000...", "..012210..", ".01233210.", "0121..1210", "012....210", "012....210", "0121..1210",
          ".01211210.", "..011110..", "...0000..."}},
        {"lamplighter_lens",
         {0x291b3a, 0x62608a, 0xaf89e1, 0xf0d3ff, 0xffffff, 0xffffff},
         {"....00....", "...0110...", "..012210..", ".01233210.", "0123443210", "0123443210", ".01233210.",
          "..012210..", "...0110...", "....00...."}},
    };
    return all;
}

Picture paint_relic(const Relic& relic) {
    const Vec2i size(static_cast<int>(relic.rows[0].size()), static_cast<int>(relic.rows.size()));
    Painting p(size.x, size.y, size / 2);
    for (int y = 0; y < size.y; ++y)
        for (int x = 0; x < size.x; ++x) {
            const char level = relic.rows[static_cast<std::size_t>(y)][static_cast<std::size_t>(x)];
            if (level == '.') continue;
            const Vec2i at = Vec2i(x, y) - size / 2;
            if (level >= '3')
                p.shine(at.x, at.y, relic.ramp, static_cast<float>(level - '0'));
            else
                p.put(at.x, at.y, relic.ramp, static_cast<float>(level - '0'));
        }
    return p.finish("", 2);
}

}

std::vector<Order> relic_orders() {
    std::vector<Order> orders;
    for (const Relic& relic : relics())
        orders.push_back(
            {"relic/" + std::string(relic.name), [&relic] { return paint_relic(relic); }, "", ""});
    return orders;
}

}
