#include "game/content/lair_rooms.hpp"

#include <fmt/format.h>

namespace qf {

static std::string_view word_of_site(std::string_view site) {
    if (site == DungeonLayout::tower) return "tower";
    if (site == DungeonLayout::cave) return "cave";
    if (site == DungeonLayout::tomb) return "tomb";
    return "shrine";
}

static Rect with_walls(const TileRect& floor) {
    const Rect ground = pixels_of(floor);
    return {ground.pos - lair_corner, ground.size + lair_corner + Vec2(lair_rim)};
}

const std::vector<DungeonLayout>& painted_lairs() {
    static const std::vector<DungeonLayout> all{DungeonLayout(5),
                                                DungeonLayout(4),
                                                DungeonLayout(3),
                                                DungeonLayout(2),
                                                DungeonLayout(1),
                                                DungeonLayout(3, DungeonLayout::tower),
                                                DungeonLayout(2, DungeonLayout::cave),
                                                DungeonLayout(3, DungeonLayout::tomb)};
    return all;
}

std::vector<LairPart> lair_parts(const DungeonLayout& layout) {
    constexpr Rect canvas{{0, 0}, {640, 360}};
    if (layout.is_hall()) return {{"hall/unlit", canvas}};
    const int last = layout.count() - 1;
    std::vector<LairPart> parts;
    auto add = [&](const char* name, const TileRect& floor, LairPart::Kind kind, int stage) {
        parts.push_back({fmt::format("{}/{}{}", word_of_site(layout.site()), name, stage), with_walls(floor),
                         kind, stage});
    };
    for (int i = 0; i <= last; ++i) add("way_", DungeonLayout::stage(i).link, LairPart::way, i);
    for (const DungeonLayout::SideRoom& side : DungeonLayout::side_rooms) {
        if (!layout.has(side)) continue;
        add("passage_", side.link, LairPart::passage, side.beside);
        add("small_", side.room, LairPart::small_room, side.beside);
    }
    add("end_", DungeonLayout::stage(last).vestibule, LairPart::landing, last);
    for (int i = 0; i <= last; ++i) add("", DungeonLayout::stage(i).room, LairPart::room, i);
    return parts;
}

std::string lair_earth_picture(const DungeonLayout& layout) {
    return fmt::format("{}/earth", word_of_site(layout.site()));
}

std::array<Vec2, 2> lamps_at_door(int stage) {
    constexpr float into_way = 5, before = 6;
    const Rect door = pixels_of(DungeonLayout::stage(stage).door);
    const Vec2 middle = door.center(), half = door.size * 0.5f;
    if (half.x < half.y) return {middle - Vec2(0, half.y - into_way), middle + Vec2(0, half.y + 1)};
    return {middle - Vec2(half.x - into_way, -before), middle + Vec2(half.x - into_way, before)};
}

Vec2 lair_room_corner(const DungeonLayout& layout, int stage) {
    return pixels_of(layout.is_hall() ? layout.floors().front().area : DungeonLayout::stage(stage).room).pos;
}

std::optional<Vec2> lair_way_in(const DungeonLayout& layout) {
    constexpr float before_wall = 20;
    if (layout.is_hall() || layout.site() == DungeonLayout::tomb) return std::nullopt;
    const int along = layout.site() == DungeonLayout::tower  ? tower_stairs
                      : layout.site() == DungeonLayout::cave ? mouth_of_cave
                                                             : shrine_door;
    return lair_room_corner(layout, 0) + Vec2(along, before_wall);
}

Color lair_tint(const DungeonLayout& layout) {
    if (!layout.site().empty()) return {};
    switch (layout.count()) {
        case 3: return {0.8f, 1.08f, 0.74f};   // the crypt below the reeds
        case 5: return {1.06f, 0.92f, 1.05f};  // the choir
        default: return {};
    }
}

const LairRoomLights& lair_room_lights(std::string_view site, int stage) {
    using enum LairRoomLights::Light;
    constexpr Color moon{0x8cc4ff}, storm{0xa8b8ff}, day{0xffe2b0}, deep{0x74f0d0}, candle{0xffb070},
        grave{0xb48cff}, pale{0xb8c4e0}, fire{0xff9a48};
    static const std::array<std::vector<LairRoomLights>, 5> all{{
        {
            {{{flame, {86, 12}}, {flame, {154, 12}}, {rune, {22, 274}}, {rune, {410, 274}}}, {300, 84}, moon},
            {{{flame, {250, 12}}, {flame, {358, 12}}, {rune, {22, 338}}, {rune, {442, 338}}},
             {110, 84},
             moon},
            {{{flame, {96, 12}}, {flame, {368, 12}}, {rune, {22, 290}}, {rune, {442, 290}}}, {228, 96}, moon},
            {{{lilac, {150, 12}}, {lilac, {330, 12}}, {flame, {22, 322}}, {flame, {458, 322}}},
             {240, 90},
             moon},
            {{{flame, {106, 12}}, {flame, {214, 12}}, {flame, {22, 306}}, {flame, {426, 306}}},
             {312, 92},
             moon},
        },
        {
            {{{flame, {150, 16}}, {flame, {318, 16}}, {rune, {40, 190}}, {rune, {392, 190}}},
             {236, 60},
             pale},
            {{{flame, {258, 16}}, {flame, {350, 16}}, {rune, {40, 240}}, {rune, {424, 240}}},
             {176, 80},
             storm},
            {{{flame, {150, 16}}, {flame, {312, 16}}, {lilac, {40, 200}}, {lilac, {424, 200}}},
             {232, 50},
             fire},
        },
        {
            {{{flame, {160, 30}}, {flame, {410, 112}}, {rune, {60, 214}}, {rune, {360, 226}}},
             {216, 80},
             day},
            {{{rune, {84, 64}}, {rune, {350, 34}}, {rune, {44, 206}}, {rune, {420, 206}}}, {232, 90}, deep},
        },
        {
            {{{flame, {140, 14}}, {flame, {290, 14}}, {lilac, {30, 196}}, {lilac, {402, 196}}},
             {216, 70},
             candle},
            {{{flame, {120, 14}}, {flame, {344, 14}}, {lilac, {30, 254}}, {lilac, {434, 254}}},
             {232, 90},
             candle},
            {{{lilac, {140, 14}}, {lilac, {324, 14}}, {flame, {30, 208}}, {flame, {434, 208}}},
             {232, 80},
             grave},
        },
        {
            {{{flame, {59, 16}}, {flame, {517, 16}}, {flame, {59, 138}}, {flame, {517, 138}}},
             {288, 74},
             moon,
             0.42f},
        },
    }};
    constexpr std::array<std::string_view, 5> sites{"", DungeonLayout::tower, DungeonLayout::cave,
                                                    DungeonLayout::tomb, DungeonLayout::hall};
    const auto known = std::ranges::find(sites, site);
    const auto which = static_cast<std::size_t>(known == sites.end() ? 0 : known - sites.begin());
    return all.at(which).at(static_cast<std::size_t>(stage));
}

}
