/*
 * Draws two armies pixel by pixel, in all their poses, onto one sheet, and the large standard
 * apart from it. Each cell gets its own small painting: the figure is drawn, copied, outlined
 * where the pose calls for it, and then given its weapon, which is why the drawing functions
 * return the weapon instead of painting it. Coordinates count from the foot point of the cell,
 * with y negative upwards. Poses act through small shifts of feet, trunk and hands, while the same
 * digit patterns serve the upright ones.
 */
#include "paint/battle/army.hpp"

#include "game/frames/army_sheet.hpp"
#include "paint/toolbox/painting.hpp"
#include "paint/toolbox/ramps.hpp"

namespace qf::paint {

namespace {

using army_sheet::Figure;

// The colours that tell the armies apart from afar: light cloth and round shields, or dark iron and long
// ones.
struct Livery {
    Ramp cloth, shield, boss, metal, crest, hide;
    bool ours;
};
const Livery guild{ramps::teal, ramps::trim, ramps::gold, ramps::steel, ramps::linen, ramps::scales, true};
const Livery host{ramps::crimson, ramps::dark_crimson, ramps::ember, ramps::iron,
                  ramps::ember,   ramps::bristle,      false};

void line(Painting& into, Vec2i from, Vec2i to, const Ramp& ramp, float level) {
    const Vec2i way = to - from;
    // One step per pixel along the longer axis leaves no gaps: from {0, 0} to {4, 2} takes 4 steps
    // and puts 5 pixels. Equal ends still put one pixel, since the division uses at least 1.
    const int steps = std::max(std::abs(way.x), std::abs(way.y));
    for (int i = 0; i <= steps; ++i) {
        const Vec2 at =
            Vec2(from) + Vec2(way) * (static_cast<float>(i) / static_cast<float>(std::max(steps, 1)));
        into.put(static_cast<int>(std::lround(at.x)), static_cast<int>(std::lround(at.y)), ramp, level);
    }
}

// Rows of digits, each a step of the ramp.
void rows(Painting& into, Vec2i corner, std::initializer_list<std::string_view> art, const Ramp& ramp) {
    int y = corner.y;
    for (std::string_view row : art) {
        int x = corner.x;
        for (char sign : row) {
            // A dot leaves what was painted before, so patterns can overlap; a digit becomes its
            // level, '4' giving 4.
            if (sign != '.') into.put(x, y, ramp, static_cast<float>(sign - '0'));
            ++x;
        }
        ++y;
    }
}

// The defaults are the standing figure, and stance_of() overrides what a pose changes. Spear ends
// count from the cell's foot point, whereas the shield is added to the lean and rise.
struct SoldierStance {
    int far = -2, near = 1;  // feet
    int far_up = 0, near_up = 0;
    int lean = 0, rise = 0;          // of everything above the belt
    Vec2i butt{3, -3}, tip{3, -20};  // of the spear
    Vec2i shield{1, -10};
};

void legs(Painting& into, const SoldierStance& stance) {
    auto leg = [&](int hip, int foot, int up, float level) {
        line(into, {hip, -5}, {foot, -1 - up}, ramps::trousers, level);
        into.put(foot, -up, ramps::leather, level);
        into.put(foot + 1, -up, ramps::leather, level + 1);
    };
    // The far leg goes first and a level darker, so the near one covers it where they cross.
    leg(-1, stance.far, stance.far_up, 1);
    leg(1, stance.near, stance.near_up, 2);
}

void body(Painting& into, const Livery& livery, Vec2i at) {
    rows(into, at + Vec2i(-2, -10), {".443.", "54432", "54432", "44332", ".332."}, livery.cloth);
    rows(into, at + Vec2i(-1, -5), {"232"}, ramps::leather);
}

void head(Painting& into, const Livery& livery, Vec2i at, bool hooded) {
    rows(into, at + Vec2i(0, -12), {"343", ".32"}, ramps::skin);
    if (hooded) return rows(into, at + Vec2i(-1, -14), {".44.", "5443", "43..", "43.."}, livery.cloth);
    rows(into, at + Vec2i(-1, -14), {".43.", "4433", "43.."}, livery.metal);
    if (livery.ours)
        rows(into, at + Vec2i(-2, -15), {"34.", "3.."}, livery.crest);
    else
        into.put(at.x + 2, at.y - 14, livery.metal, 4), into.put(at.x - 1, at.y - 15, livery.metal, 3);
}

void shield(Painting& into, const Livery& livery, Vec2i at) {
    if (livery.ours) {
        rows(into, at, {".33.", "4332", "4332", "3221", ".21."}, livery.shield);
        rows(into, at + Vec2i(1, 1), {"43", "32"}, livery.boss);
    } else {
        rows(into, at + Vec2i(0, -1), {"444", "543", "443", "432", "332", ".2."}, livery.shield);
        rows(into, at + Vec2i(1, 0), {"4", "3", "2"}, livery.boss);
    }
}

// A spear, lance or blade. It is drawn over the finished figure, since a dark line on both sides would make
// it three times as broad. Soldiers who don't fight hold it behind their body.
struct SoldierWeapon {
    // Equal ends, as by default, mean that there is no weapon to draw.
    Vec2i from{0, 0}, tip{0, 0};
    int steel = 2;  // length of the steel part, from the tip
    bool in_front = false;
};

void hold(Painting& into, const Painting& figure, const Livery& livery, const SoldierWeapon& weapon) {
    const Vec2i way = weapon.tip - weapon.from;
    const int length = std::max(std::abs(way.x), std::abs(way.y));
    // A weapon of length 0 is skipped whole, which also keeps the division from being by zero.
    for (int i = 0; i <= length && length > 0; ++i) {
        const Vec2i at(
            glm::round(Vec2(weapon.from) + Vec2(way) * (static_cast<float>(i) / static_cast<float>(length))));
        const bool steel = length - i <= weapon.steel;
        // Tested against the figure before its outline, so a weapon behind the body may cross the
        // dark line but not the body itself.
        if (!weapon.in_front && !figure.at(at.x, at.y).clear()) continue;
        into.put(at.x, at.y, steel ? livery.metal : ramps::wood, steel ? 4 : 3);
    }
}

// An upright bow. `drawn` is how many pixels its string is pulled back, with an arrow on it.
void bow(Painting& into, Vec2i middle, int drawn) {
    rows(into, middle + Vec2i(-1, -5), {"3..", ".4.", "..4", "..4", "..3", "..3", "..3", ".3.", "2.."},
         ramps::wood);
    // The string is two lines that meet at the nock. Undrawn they form one upright line; at 4 the
    // nock moves from x -1 to -5 and the arrow reaches from there to 4, relative to the middle.
    line(into, middle + Vec2i(-1, -4), middle + Vec2i(-1 - drawn, -1), ramps::linen, 4);
    line(into, middle + Vec2i(-1 - drawn, -1), middle + Vec2i(-1, 2), ramps::linen, 4);
    if (drawn) line(into, middle + Vec2i(-1 - drawn, -1), middle + Vec2i(4, -1), ramps::linen, 5);
}

SoldierStance stance_of(int pose) {
    using namespace army_sheet;
    // Poses without a case keep the standing stance. The lying pose doesn't get here, as soldier()
    // deals with it first.
    SoldierStance stance;
    switch (pose) {
        case walks:
            stance.far = -4, stance.near = 3, stance.lean = 1, stance.tip = {6, -20}, stance.butt = {1, -3};
            break;
        case treads:
            stance.far = 0, stance.near = -1, stance.far_up = 1, stance.rise = 1, stance.lean = 1,
            stance.tip = {6, -21}, stance.butt = {1, -4};
            break;
        case draws:
            stance.far = -4, stance.near = 2, stance.lean = -1, stance.butt = {-9, -9}, stance.tip = {7, -10};
            break;
        case strikes:
            stance.far = -5, stance.near = 4, stance.lean = 2, stance.butt = {-3, -8}, stance.tip = {14, -8};
            break;
        case cheers: stance.tip = {5, -22}, stance.butt = {3, -7}, stance.shield = {-5, -10}; break;
        case jumps:
            stance.far = -3, stance.near = 2, stance.rise = 2, stance.far_up = 2, stance.near_up = 1,
            stance.tip = {4, -22}, stance.butt = {3, -9}, stance.shield = {-5, -13};
            break;
        default: break;
    }
    return stance;
}

// Fallen soldiers lie on their back, half in the mud, with their weapon beside them.
void fallen(Painting& into, const Livery& livery, Figure figure) {
    rows(into, {-5, -1}, {"..1122", "112221"}, livery.cloth);
    rows(into, {-7, 0}, {"01"}, ramps::trousers);
    rows(into, {1, -1}, {"21", "10"}, livery.metal);
    if (figure != Figure::archer) rows(into, {3, 0}, {"121", ".0."}, livery.shield);
    line(into, {-4, 1}, {4, 1}, ramps::bark, 2);
}

// Returns the weapon for painted() to add later. An archer's bow is part of the figure instead and
// gets the outline, so an empty weapon goes back.
SoldierWeapon soldier(Painting& into, const Livery& livery, Figure figure, int pose) {
    using namespace army_sheet;
    if (pose == lies) return fallen(into, livery, figure), SoldierWeapon();
    const SoldierStance stance = stance_of(pose);
    // The trunk follows half the lean, rounded towards zero: a lean of 2 moves it by 1, a lean of
    // 1 or -1 not at all, while head and shield move in full.
    const Vec2i torso(stance.lean / 2, -stance.rise), above(stance.lean, -stance.rise);
    legs(into, stance);
    body(into, livery, torso);
    head(into, livery, above, figure == Figure::archer);
    const bool fights = pose == draws || pose == strikes, arm_up = pose == cheers || pose == jumps;
    if (figure == Figure::archer) {
        bow(into, above + Vec2i(arm_up ? 4 : 5, arm_up ? -13 : -8), fights ? 4 : 0);
        return {};
    }
    shield(into, livery, above + (figure == Figure::swordsman && !arm_up ? Vec2i(-3, -9) : stance.shield));
    // These ends already include the pose, so the lean isn't added again.
    if (figure == Figure::spearman) return {stance.butt, stance.tip, 2, fights};
    // The hand moves with the upper body, and the blade is a vector from it. A strike leans by 2,
    // so the hand is at {7, -8} and the tip at {13, -7}.
    const Vec2i hand = above + (pose == draws     ? Vec2i(-3, -12)
                                : pose == strikes ? Vec2i(5, -8)
                                : arm_up          ? Vec2i(4, -12)
                                                  : Vec2i(4, -7));
    const Vec2i blade = pose == draws     ? Vec2i(-4, -5)
                        : pose == strikes ? Vec2i(6, 1)
                        : arm_up          ? Vec2i(1, -7)
                                          : Vec2i(3, -5);
    return {hand, hand + blade, 6, true};
}

// --- mounts, riders and beasts ---

void mount(Painting& into, const Livery& livery, int pose) {
    using namespace army_sheet;
    const int rise = pose == treads || pose == strikes || pose == jumps ? 1 : 0;
    const Ramp& hide = livery.hide;
    auto leg = [&](int hip, int knee, int foot, float level) {
        line(into, {hip, -7 - rise}, {knee, -4}, hide, level);
        line(into, {knee, -4}, {foot, 0}, ramps::hoof, level + 1);
    };
    const int stride = pose == walks || pose == draws ? 3 : pose == treads || pose == strikes ? -2 : 0;
    // Far legs come first and darker, and the near pair swings against them. A stride of 3 puts
    // the far hooves at -7 and 7 and the near ones both at 0; a stride of -2 gives -2 and 2
    // against -5 and 5.
    leg(-4, -5 - stride / 2, -4 - stride, 1);
    leg(4, 5 + stride / 2, 4 + stride, 1);
    leg(-3, -4 + stride / 2, -3 + stride, 2);
    leg(3, 4 - stride / 2, 3 - stride, 2);
    rows(into, {-7, -12 - rise},
         {"..44444443..", ".5544444433.", "254443333332", "2.33322222..", "2..2221....."}, hide);
    // Neck and head.
    rows(into, {4, -17 - rise}, {"..44..", ".54432", ".54321", ".443..", "544...", "443..."}, hide);
    rows(into, {-2, -12 - rise}, {"4443", "4332", ".32."}, livery.cloth);
}

SoldierWeapon rider(Painting& into, const Livery& livery, int pose) {
    using namespace army_sheet;
    if (pose == lies) {
        rows(into, {-8, -4}, {"...22221....", ".1222222111.", "011111111110"}, livery.hide);
        rows(into, {2, -3}, {"2211", ".110"}, livery.cloth);
        return {};
    }
    const int rise = pose == treads || pose == strikes || pose == jumps ? 1 : 0;
    const bool fights = pose == draws || pose == strikes, arm_up = pose == cheers || pose == jumps;
    mount(into, livery, pose);
    const Vec2i seat(0, -7 - rise);
    rows(into, seat + Vec2i(-2, -9), {".443", "5443", "5433", "4332"}, livery.cloth);
    head(into, livery, seat + Vec2i(0, 1), false);
    rows(into, seat + Vec2i(0, -6), {".3", "32", "21"}, ramps::trousers);
    if (livery.ours)
        rows(into, seat + Vec2i(-5, -8), {"..3", ".33", "332", "32."}, livery.crest);  // a short cloak
    if (fights) return {{-5, -14}, {14, -12}, 3, true};
    return {{3, -12}, arm_up ? Vec2i(6, -26) : Vec2i(5, -25), 3, false};
}

void beast(Painting& into, const Livery& livery, int pose) {
    using namespace army_sheet;
    const Ramp& hide = livery.ours ? ramps::dead_wood : ramps::fur;
    if (pose == lies) return rows(into, {-4, -1}, {"..2221.", "1111110"}, hide);
    const int leap = pose == strikes || pose == jumps ? 2 : pose == treads ? 1 : 0;
    const int stride = pose == walks || pose == strikes ? 2 : pose == treads || pose == draws ? -1 : 0;
    for (int side : {-1, 1}) {
        // Each end of the body gets a lighter leg and a dark one that swing in opposite
        // directions. The halved leap lifts the feet by 1 at a leap of 2 but leaves them down at
        // 1.
        line(into, {side * 3, -3 - leap}, {side * (3 + stride), -leap / 2}, hide, side < 0 ? 2 : 3);
        line(into, {side * 3 - 1, -3 - leap}, {side * (2 - stride), -leap / 2}, hide, 1);
    }
    rows(into, {-5, -7 - leap}, {"...44443...", ".544444433.", "5.3333322.."}, hide);
    rows(into, {3, -9 - leap}, {"4..4.", "54443", ".4432"}, hide);
    line(into, {-5, -6 - leap}, {-8, -8 - leap}, hide, 3);
}

// --- banners ---

// Cloth that flies from the top of its pole, its sign in the middle.
struct Cloth {
    int height, width, pole;
    Ramp ground, sign;
    bool swallow_tailed;
};

bool in_sign(const Cloth& cloth, Vec2i at) {
    const Vec2i away = glm::abs(at - Vec2i(cloth.width * 2 / 5, cloth.height / 2));
    const int reach = cloth.height / 3;
    if (cloth.swallow_tailed) return away.x + away.y <= reach && away != Vec2i(0);  // a star
    // A band three pixels thick whose ends bend upwards: for height 11 its middle is row 5 at the
    // centre and row 4 two columns away.
    return away.x <= reach && std::abs(at.y - cloth.height / 2 + away.x / 2) < 2;   // open jaws
}

void fly(Painting& into, const Cloth& cloth, int beat) {
    line(into, {0, 0}, {0, -cloth.pole}, ramps::wood, 3);
    into.put(0, -cloth.pole - 1, ramps::gold, 4), into.put(0, -cloth.pole - 2, ramps::gold, 5);
    const auto width = static_cast<float>(cloth.width);
    for (int x = 0; x < cloth.width; ++x) {
        const float along = static_cast<float>(x) / width;
        // The beats together make one full turn of the wave, so the last leads back into the first
        // without a jump.
        const float turn = along * 5.2f - static_cast<float>(beat) * tau / army_sheet::pose_count;
        // Both terms grow with the distance from the pole, so the first column stays fixed to it
        // and the free end swings and sags most.
        const int down =
            static_cast<int>(std::lround(width / 9 * along * std::sin(turn) + width / 10 * along));
        const float light = 3 + 1.3f * std::cos(turn) * std::min(2 * along + 0.2f, 1.0f);
        const int from_end = cloth.width - x;
        for (int y = 0; y < cloth.height; ++y) {
            // Cuts a wedge from the free end. At height 11 the last column keeps just rows 0 and
            // 10, the fifth from the end loses only row 5, and the sixth is whole.
            if (cloth.swallow_tailed && std::abs(2 * y + 1 - cloth.height) < cloth.height - 2 * from_end)
                continue;
            // The last five columns lose 0 to 4 rows at the bottom: at width 16 these are 2, 4, 1,
            // 3 and 0.
            if (!cloth.swallow_tailed && from_end < 6 && y >= cloth.height - (x * 7 % 5)) continue;  // torn
            // The sign is looked up before the column is shifted, so it bends with the cloth.
            const bool hem = y == 0 || y == cloth.height - 1, sign = in_sign(cloth, {x, y});
            into.put(x + 1, y + down - cloth.pole + 1, hem || sign ? cloth.sign : cloth.ground,
                     light + (sign ? 0.6f : 0));
        }
    }
}

void banner(Painting& into, const Livery& livery, int beat) {
    fly(into, {11, 16, 33, livery.cloth, livery.boss, livery.ours}, beat);
}

Painting painted(const Livery& livery, Figure figure, int pose) {
    const army_sheet::Cell cell = army_sheet::cell(livery.ours, figure, pose);
    Painting into(cell.size.x, cell.size.y, cell.foot);
    SoldierWeapon weapon;
    switch (figure) {
        case Figure::rider: weapon = rider(into, livery, pose); break;
        case Figure::beast: beast(into, livery, pose); break;
        case Figure::banner: banner(into, livery, pose); break;
        default: weapon = soldier(into, livery, figure, pose);
    }
    const Painting figure_alone = into;
    // The fallen go without an outline. A banner's poses are just beats of its waving, so none of
    // them counts as lying.
    if (pose != army_sheet::lies || figure == Figure::banner) into.outline(Painting::Line::outside);
    hold(into, figure_alone, livery, weapon);
    return into;
}

}

Image army() {
    Image sheet(army_sheet::size.x, army_sheet::size.y);
    for (const Livery& livery : {guild, host})
        for (std::size_t row = 0; row < army_sheet::heights.size(); ++row)
            for (int pose = 0; pose < army_sheet::pose_count; ++pose) {
                // The row number becomes the figure, so the heights must follow the order of the
                // enum.
                const auto figure = static_cast<Figure>(row);
                const Vec2i corner = army_sheet::cell(livery.ours, figure, pose).corner;
                sheet.paste(painted(livery, figure, pose).finish("", 1).colors, corner.x, corner.y);
            }
    return sheet;
}

Painting standard(bool ours, int beat) {
    constexpr Vec2i size{58, 104}, foot{5, 100};
    constexpr int pole = 90;
    Painting into(size.x, size.y, foot);
    // A low heap: 3 rows high around the middle, 2 at a distance of 2 or 3, and 1 at 4, darkening
    // from left to right.
    for (int x = -4; x <= 4; ++x)  // stones hold it
        for (int y = 0; y < 3 - std::abs(x) / 2; ++y)
            into.put(x, -y, ramps::field_stone, 4 - 0.4f * static_cast<float>(x + 4));
    const Cloth cloth = ours ? Cloth{29, 44, pole, ramps::gold, ramps::teal, true}
                             : Cloth{29, 44, pole, ramps::crimson, ramps::gold, false};
    fly(into, cloth, beat);
    for (int y = 2; y < pole; ++y) into.put(-1, -y, ramps::braid, 4);
    into.outline(Painting::Line::outside);
    return into;
}

}
