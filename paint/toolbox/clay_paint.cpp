/*
 * Turns a clay model into a picture. The corners of the pixels are traced first. Then, block by
 * block, pixels whose corners agree in paint and brightness are done at once, those with uneven
 * brightness queue four more rays, and those on an edge first vote on their material. look_closer
 * empties the queue before the next block, since the eye is set to one block at a time. Results go
 * into the painting and into finished_, whose depths, tones and parts later decide creases and
 * stamps.
 */
#include "paint/toolbox/clay.hpp"
#include "paint/toolbox/noise.hpp"
#include "paint/toolbox/rays.hpp"

#include <array>
#include <span>

// Traces rays to a clay model, lets the rays of each pixel vote on its material, and finishes the picture by
// the rules of pixel art.
namespace qf::paint {

using namespace rays;

namespace {

// A cool light from behind on the right, which only reaches edges.
const Vec3 back_light = glm::normalize(Vec3(0.85f, -0.35f, 0.30f));
constexpr Color back_light_color{0x6f8fd0};
// The tones at which the next colours of a ramp begin.
constexpr std::array<float, 5> tone_steps{0.17f, 0.33f, 0.52f, 0.74f, 0.93f};

struct Look {  // what one ray hit
    // Stays null if the ray hit nothing.
    const ClaySolid* solid = nullptr;
    const Clay* clay = nullptr;
    // Depth grows towards the viewer, so a miss lies behind everything.
    float tone = 0, rim = 0, depth = -infinity;
    Vec3 normal{0};

    // Two misses count as equal. The same clay on two parts doesn't, so the border between the
    // parts is treated as an edge.
    bool same_paint(const Look& other) const {
        return (solid ? solid->part : -1) == (other.solid ? other.solid->part : -1) && clay == other.clay;
    }
};

using Looks = std::array<Look, lanes>;

class Painter {
public:
    Painter(const ClayModel& model, const ClayView& view)
        : model_(model),
          view_(view),
          solids_(prepared(model.solids)),
          eye_(solids_, right, view.screen_up(), view.to_viewer()),
          shadows_(solids_, 1.4f / view.density),
          painting_(sheet()),
          width_(painting_.width()),
          height_(painting_.height()),
          foot_(painting_.foot()),
          finished_(static_cast<std::size_t>(width_) * static_cast<std::size_t>(height_)) {}

    Painting paint() {
        // find_wanted reads the corners, and settle needs both results, so these two come first.
        look_at_corners();
        find_wanted();
        for (int top = 0; top < height_; top += block)
            for (int left = 0; left < width_; left += block) {
                if (!look_into(left, top)) continue;
                for (int y = top; y < std::min(top + block, height_); ++y)
                    for (int x = left; x < std::min(left + block, width_); ++x)
                        if (wanted_[index(x, y)]) settle(x, y);
                // Must happen before the next look_into, which sets the eye to other solids.
                look_closer();
            }
        painting_.tidy(Painting::Tidy::within_materials, 2);
        // Creases are drawn before the stamps, so that they don't shift the colours of eyes and
        // runes.
        draw_creases();
        for (const Stamp& stamp : model_.stamps) press(stamp);
        painting_.outline(Painting::Line::outside);
        if (view_.only_layer >= 0) painting_.keep_layer(view_.only_layer);
        // The painting is moved out, so a Painter can be used once.
        return std::move(painting_);
    }

private:
    // With blocks as wide as the lanes, one call of look traces a row of corners. vote takes its
    // 16 samples in groups of `lanes`, so `lanes` must divide 16.
    static constexpr int block = lanes, samples = 4;
    static constexpr int reach = 6;  // pixels; no rule of finishing looks farther than that

    Painting sheet() const {
        constexpr int margin = 1;  // for the outline
        // The eye measures with y upwards, the sheet with y downwards. If the model spans (-10, 0)
        // to (10, 30) in pixels, the sheet is 22 by 32 and the foot is at (11, 31).
        Vec2i from(glm::floor(eye_.from() * view_.density)), to(glm::ceil(eye_.to() * view_.density));
        Vec2i size = glm::max(to - from, Vec2i(0)) + 2 * margin;
        return {size.x, size.y, {margin - from.x, margin + to.y}};
    }

    // Converts pixels of the picture to units of the model, with y upwards.
    Vec2 place(Vec2 at) const {
        // With density 2 and the foot at (11, 31), pixel (13, 27) becomes (1, 2).
        return Vec2(at.x - static_cast<float>(foot_.x), static_cast<float>(foot_.y) - at.y) / view_.density;
    }

    // Selects the solids that may be visible in a block. Returns false if only one layer is wanted and the
    // block is too far away to affect its pixels.
    bool look_into(int left, int top) {
        // The bottom row of the block gives the lower bound, because y is turned over. One pixel
        // more than the block leaves room for rays up to the far edge of its last pixels.
        Vec2 from = place(Vec2(left, top + block + 1));
        Vec2 to = from + static_cast<float>(block + 1) / view_.density;
        const float far = reach / view_.density;
        if (view_.only_layer >= 0 && !eye_.may_see(view_.only_layer, from - far, to + far)) return false;
        eye_.look_into(from, to);
        return true;
    }

    Points normals_at(const Candidates& solids, const Points& points, LaneMask wanted) const {
        // The four corners of a tetrahedron, weighted by the field there, add up to its gradient.
        // The corners themselves add up to zero, so a constant share of the field cancels out.
        // This takes four samples, where differences along three axes would take six.
        constexpr float step = 0.06f;
        Points sum(Vec3(0));
        for (Vec3 corner : {Vec3(1, -1, -1), Vec3(-1, -1, 1), Vec3(-1, 1, -1), Vec3(1, 1, 1)})
            sum = sum +
                  Points(corner) * field(solids, points + corner * step, all(2 * step + touching), wanted);
        return unit(sum);
    }

    // How exposed the surface is: 0 deep in a fold, 1 on a flat surface.
    Floats open_at(const Candidates& solids, const Points& points, const Points& normals,
                   LaneMask wanted) const {
        // Compares the free distance with the step outwards. On a flat surface both samples give
        // 1, which makes 0.40 + 0.30 * 2 = 1; if both give 0, 0.40 remains.
        auto room = [&](float out) {
            return field(solids, points + normals * all(out), all(out + touching), wanted) / out;
        };
        return saturate(0.40f + 0.30f * (room(1.2f) + room(2.6f)));
    }

    // Finds the material at up to `lanes` places of the picture and, unless `only_paint`, its brightness. The
    // caller knows that nothing is nearer to the viewer than `nearest`.
    Looks look(std::span<const Vec2> places, bool only_paint = false, Floats nearest = all(infinity)) {
        Looks seen;
        Floats across{}, upwards{};
        for (std::size_t i = 0; i < lanes; ++i) {
            // Lanes that aren't needed repeat the last place, so there must be at least one place,
            // and callers use as many results as they gave places.
            const Vec2 at = place(places[std::min(i, places.size() - 1)]);
            across[i] = at.x, upwards[i] = at.y;
        }
        const Rays& rays = eye_.rays(across, upwards);
        if (rays.solids.empty()) return seen;
        const Points base = eye_.base(across, upwards);
        const Hits hits = follow(rays, base, eye_.towards(), nearest);
        LaneMask turned{};  // the rays that need a normal
        for (std::size_t i = 0; i < lanes; ++i) {
            if (!hits.solid[i]) continue;
            seen[i].solid = hits.solid[i];
            seen[i].clay = hits.solid[i]->clay;
            seen[i].depth = hits.along[i];
            // When only the material matters, a normal is needed just for clay on which something
            // may grow. A lane is switched on by -1, which sets all its bits.
            turned[i] = !only_paint || seen[i].clay->top ? -1 : 0;
        }
        if (!any(turned)) return seen;

        const Points points = base + Points(eye_.towards()) * hits.along;
        const Points normals = normals_at(rays.solids, points, turned);
        const Floats open = only_paint ? Floats{} : open_at(rays.solids, points, normals, turned);
        for (std::size_t i = 0; i < lanes; ++i) {
            if (!turned[i]) continue;
            const Vec3 own = hits.solid[i]->local(points[i]);
            seen[i].normal = normals[i];
            // Uses the grain size of the clay that was hit, before overgrow may replace it. The
            // same grains then fray the border of the moss and move the tone.
            const float grains = grain(own * seen[i].clay->grain_size + Vec3(17, 7, 31)) - 0.5f;
            overgrow(seen[i], grains);
            if (!only_paint) shade(seen[i], points[i], own, grains, open[i]);
        }
        return seen;
    }

    static void overgrow(Look& seen, float grains) {
        const bool limb = seen.solid->kind == ClaySolid::Kind::limb;
        // On a stone that turns, moss stays in place.
        const float upwards = limb ? seen.normal.z : glm::dot(seen.normal, seen.solid->along);
        // Takes the place of the clay, so corners and votes treat moss as a material of its own.
        // With top_from 0.55, a face at 0.45 is overgrown if grains is 0.2, as 0.45 + 0.14 = 0.59,
        // but not if it is -0.2.
        if (seen.clay->top && upwards + grains * 0.7f > seen.clay->top_from) seen.clay = seen.clay->top;
    }

    void shade(Look& seen, Vec3 point, Vec3 own, float grains, float open) const {
        const Clay& clay = *seen.clay;
        float facing = std::max(glm::dot(seen.normal, eye_.towards()), 0.0f);
        // Glowing clay needs neither light nor shadow. It returns early and keeps a rim of 0, so
        // the back light doesn't tint it.
        if (clay.glow > 0) {
            seen.tone = saturate(std::pow(facing, 1.4f) * clay.glow + grains * clay.grain);
            return;
        }
        // Starts 0.8 outside the surface, so that the solid doesn't shade the very point it is
        // asked about.
        float lit = shadows_.lit(point + seen.normal * 0.8f);
        // Shadow leaves 40% of the direct light, so shapes stay readable in it.
        float direct = std::max(glm::dot(seen.normal, light), 0.0f) * qf::lerp(0.4f, 1.0f, lit);
        // The weights add up to 0.98, just above the last tone step at 0.93, and 0.08 remains
        // without any light, which is below the first. Grain and lift may push the tone past
        // either end; dab copes with that, as it only counts steps.
        seen.tone = 0.08f + 0.10f * facing + 0.18f * open * (0.6f + 0.4f * seen.normal.z) +
                    0.62f * direct * (0.7f + 0.3f * open) + grains * clay.grain + clay.lift;
        // The sign of x tells on which side of the solid's long axis the point lies.
        if (own.x < 0) seen.tone -= clay.bevel;
        // The point is measured in plates here, so the width is divided as well and the seams are
        // equally wide for plates of every size.
        if (clay.plates > 0 && seam(own / clay.plates, 0.65f / clay.plates)) seen.tone -= 0.15f;
        if (clay.gloss > 0 && lit > 0.5f)
            seen.tone += clay.gloss *
                         std::pow(std::max(glm::dot(seen.normal, unit(light + eye_.towards())), 0.0f), 24.0f);
        // Kept apart from the tone, because draw_crease applies it as a colour after the creases.
        seen.rim = std::max(glm::dot(seen.normal, back_light), 0.0f) * open;
    }

    // Traces the corners of all pixels, which neighbours share. If the four corners of a pixel agree, they
    // decide its material.
    void look_at_corners() {
        // There is one more corner than pixels in each direction, hence the loops up to and
        // including width_ and height_. Corners in skipped blocks stay empty.
        corners_.resize(static_cast<std::size_t>(width_ + 1) * static_cast<std::size_t>(height_ + 1));
        for (int top = 0; top <= height_; top += block)
            for (int left = 0; left <= width_; left += block) {
                if (!look_into(left, top)) continue;
                for (int y = top; y < std::min(top + block, height_ + 1); ++y) {
                    std::array<Vec2, block> row;
                    for (int i = 0; i < block; ++i) row[static_cast<std::size_t>(i)] = Vec2(left + i, y);
                    // The last block of a row may be cut off by the edge, so only the corners that
                    // exist are copied.
                    std::copy_n(look(row).begin(), std::min(block, width_ + 1 - left), &corner(left, y));
                }
            }
    }

    // Marks all pixels or, if only one layer is wanted, those near enough to affect its pixels.
    void find_wanted() {
        wanted_.assign(finished_.size(), view_.only_layer < 0);
        if (view_.only_layer < 0) return;
        for (int y = 0; y <= height_; ++y)
            for (int x = 0; x <= width_; ++x) {
                const ClaySolid* solid = corner(x, y).solid;
                if (!solid || solid->layer != view_.only_layer) continue;
                // A corner lies between pixels, so this marks `reach` pixels on both sides of it:
                // corner 10 marks the columns 4 to 15.
                for (int row = std::max(y - reach, 0); row < std::min(y + reach, height_); ++row)
                    std::fill(wanted_.begin() + index(std::max(x - reach, 0), row),
                              wanted_.begin() + index(std::min(x + reach, width_), row), true);
            }
    }

    Look& corner(int x, int y) {
        return corners_[static_cast<std::size_t>(y) * static_cast<std::size_t>(width_ + 1) +
                        static_cast<std::size_t>(x)];
    }

    struct Unclear {  // a pixel whose brightness up to four more rays must decide
        Vec2i at;
        // Set by vote, which has already picked rays of the winning material.
        bool on_edge = false;
        std::size_t count = 0;
        std::array<Vec2, 4> places = {};
        std::array<float, 4> nearest = {};  // nothing is nearer to the viewer there

        void look_at(Vec2 place, float from) { places[count] = place, nearest[count++] = from; }
    };

    using Corners = std::array<Look, 4>;
    Corners corners_of(Vec2i pixel) {
        const auto [x, y] = std::pair(pixel.x, pixel.y);
        return {corner(x, y), corner(x + 1, y), corner(x, y + 1), corner(x + 1, y + 1)};
    }

    void settle(int x, int y) {
        const Corners corners = corners_of({x, y});
        bool agree = std::all_of(corners.begin(), corners.end(),
                                 [&](const Look& c) { return c.same_paint(corners[0]); });
        // A pixel with four empty corners stays transparent without further rays.
        if (agree && !corners[0].solid) return;
        if (!agree) return vote(x, y);
        auto [darkest, brightest] = std::minmax_element(
            corners.begin(), corners.end(), [](const Look& a, const Look& b) { return a.tone < b.tone; });
        // Below this difference the mean of the corners is good enough, which spares most of the
        // work on even surfaces.
        if (brightest->tone - darkest->tone < 0.08f) return dab(x, y, corners);
        auto [farthest, nearest] = std::minmax_element(
            corners.begin(), corners.end(), [](const Look& a, const Look& b) { return a.depth < b.depth; });
        // Starts in front of the nearest corner by the depth that the corners span, plus 0.5, so
        // that a bulge inside the pixel isn't skipped. Corners between 8 and 10 give 12.5.
        const float start = 2 * nearest->depth - farthest->depth + 0.5f;
        Unclear& pixel = unclear_.emplace_back(Unclear{.at = {x, y}});
        for (Vec2 inside : {Vec2(0.25f, 0.25f), Vec2(0.75f, 0.25f), Vec2(0.25f, 0.75f), Vec2(0.75f, 0.75f)})
            pixel.look_at(Vec2(x, y) + inside, start);
    }

    // Traces as many pixels at once as fit into the lanes.
    void look_closer() {
        // Rays of one pixel stay together. With 8 lanes, pixels with 4, 3 and 4 rays are traced as
        // 7 and then 4. A pixel has up to four rays, so with fewer lanes than that the loop
        // wouldn't advance.
        for (std::size_t first = 0, end = 0; first < unclear_.size(); first = end) {
            std::array<Vec2, lanes> places;
            Floats nearest = all(infinity);
            std::size_t count = 0;
            for (; end < unclear_.size() && count + unclear_[end].count <= lanes; ++end)
                for (std::size_t i = 0; i < unclear_[end].count; ++i, ++count)
                    places[count] = unclear_[end].places[i], nearest[count] = unclear_[end].nearest[i];
            const Looks seen = look(std::span(places).first(count), false, nearest);
            // The results are in the order of the queue, so each pixel takes the next `count` of
            // them.
            const Look* next = seen.data();
            for (const Unclear& pixel : std::span(unclear_).subspan(first, end - first)) {
                finish(pixel, {next, pixel.count});
                next += pixel.count;
            }
        }
        unclear_.clear();
    }

    void finish(const Unclear& pixel, std::span<const Look> seen) {
        if (pixel.on_edge) return dab(pixel.at.x, pixel.at.y, seen);
        const Corners corners = corners_of(pixel.at);
        // The extra rays may hit something small between the corners. They mustn't mix its tone
        // into the agreed material, so they are dropped; if none is left, the corners decide.
        looks_.clear();
        for (const Look& one : seen)
            if (one.same_paint(corners[0])) looks_.push_back(one);
        dab(pixel.at.x, pixel.at.y, looks_.empty() ? std::span<const Look>(corners) : looks_);
    }

    // A pixel on an edge gets the material that fills most of it.
    void vote(int x, int y) {
        std::array<Vec2, samples * samples> places;
        // The rays go through the centres of a grid of 4 by 4 cells: 0.125, 0.375, 0.625 and 0.875
        // of the pixel.
        for (std::size_t i = 0; i < places.size(); ++i)
            places[i] = Vec2(x, y) + (Vec2(i % samples, i / samples) + 0.5f) / static_cast<float>(samples);
        std::array<Look, samples * samples> seen;
        for (std::size_t i = 0; i < seen.size(); i += lanes)
            std::ranges::copy(look(std::span(places).subspan(i, lanes), true), &seen[i]);
        const auto hits = std::ranges::count_if(seen, [](const Look& one) { return one.solid != nullptr; });
        // 16 * 0.42 is 6.72, so a pixel needs 7 hits or it stays transparent. This draws the
        // silhouette, and it ensures that there is a winner below.
        if (static_cast<float>(hits) < samples * samples * 0.42f) return;
        const Look* winner = nullptr;
        std::ptrdiff_t most = 0;
        for (const Look& one : seen) {
            if (!one.solid) continue;
            std::ptrdiff_t votes =
                std::count_if(seen.begin(), seen.end(), [&](const Look& l) { return l.same_paint(one); });
            // In a tie, the material met first wins.
            if (votes > most) most = votes, winner = &one;
        }
        // Rounded up, so that no more than four rays are picked, which is all that Unclear can
        // hold: 10 votes give a step of 3 and the rays 0, 3, 6 and 9; 5 votes give a step of 2 and
        // three rays.
        const std::ptrdiff_t every = (most + 3) / 4;  // four of its rays decide the brightness
        std::ptrdiff_t count = 0;
        Unclear& pixel = unclear_.emplace_back(Unclear{.at = {x, y}, .on_edge = true});
        // These rays were already traced for their material, so the second trace can start at the
        // depth found.
        for (std::size_t i = 0; i < seen.size(); ++i)
            if (seen[i].same_paint(*winner) && count++ % every == 0) pixel.look_at(places[i], seen[i].depth);
    }

    void dab(int x, int y, std::span<const Look> looks) {
        // The first look provides solid and clay for the whole pixel, so there must be at least
        // one and it must have hit something. The rest is averaged.
        Look mean = looks[0];
        mean.tone = mean.rim = mean.depth = 0;
        mean.normal = Vec3(0);
        for (const Look& look : looks) {
            mean.tone += look.tone / static_cast<float>(looks.size());
            mean.rim += look.rim / static_cast<float>(looks.size());
            mean.depth += look.depth / static_cast<float>(looks.size());
            mean.normal += look.normal;
        }
        const Clay& clay = *mean.clay;
        // A tone of 0.6 is above 0.17, 0.33 and 0.52, which gives level 3, the clay's own colour.
        // The result lies between 0 and 5, whatever the tone.
        int level = static_cast<int>(
            std::count_if(tone_steps.begin(), tone_steps.end(), [&](float s) { return mean.tone > s; }));
        Vec3 n = unit(mean.normal);
        // The normal is turned into the frame of the picture: right, down and towards the viewer.
        Dab dab{clay.ramp,        level,
                clay.ramp[level], {n.x, -glm::dot(n, view_.screen_up()), glm::dot(n, view_.to_viewer())},
                mean.depth,       clay.glow > 0,
                mean.solid->layer};
        painting_.put(x - foot_.x, y - foot_.y, dab);
        // Remembered for the creases and stamps, which need depth and part.
        finished_[index(x, y)] = mean;
    }

    std::size_t index(int x, int y) const {
        return static_cast<std::size_t>(y) * static_cast<std::size_t>(width_) + static_cast<std::size_t>(x);
    }

    const Look* finished(int x, int y) const {
        // Beyond the sheet and on transparent pixels the answer is the same, so callers needn't
        // care about borders.
        if (x < 0 || y < 0 || x >= width_ || y >= height_ || !finished_[index(x, y)].solid) return nullptr;
        return &finished_[index(x, y)];
    }

    // Surfaces are darker where something nearer overlaps them, and edges that face the light are brighter.
    void draw_creases() {
        for (int y = 0; y < height_; ++y)
            for (int x = 0; x < width_; ++x)
                if (const Look* here = finished(x, y); here && here->clay->glow <= 0)
                    draw_crease(x, y, *here);
    }

    void draw_crease(int x, int y, const Look& here) {
        int crease = 0;
        bool brink = false;
        for (Vec2i side : {Vec2i(-1, 0), Vec2i(1, 0), Vec2i(0, -1), Vec2i(0, 1)}) {
            const Look* next = finished(x + side.x, y + side.y);
            // Next to the background this is -infinity, so an upper or left silhouette counts as a
            // brink.
            float in_front = next ? next->depth - here.depth : -infinity;
            bool same_part = next && next->solid->part == here.solid->part;
            // Within a part the neighbour must be 2.2 nearer, which then darkens by two levels.
            // Between parts 1.1 is enough: 1.5 darkens by one level, 2.0 by two.
            if (next && in_front > (same_part ? 2.2f : 1.1f))
                crease = std::max(crease, in_front > 1.8f ? 2 : 1);
            if ((side.x < 0 || side.y < 0) && in_front < -1.2f) brink = true;
        }
        int px = x - foot_.x, py = y - foot_.y;
        // A crease takes precedence over a brink. Glossy and dark surfaces get no brighter brink.
        if (crease > 0)
            painting_.shift(px, py, -crease);
        else if (brink && here.clay->gloss <= 0 && here.tone > 0.42f)
            painting_.shift(px, py, 1);
        const Dab& now = painting_.at(px, py);
        // The level is read after the shift above. Below 3 there is a next colour in the ramp to
        // mix with.
        if (here.rim <= 0.68f || now.level >= 3) return;
        Dab cool = now;
        cool.color = now.ramp[now.level + 1].mixed(back_light_color, 0.40f);
        painting_.put(px, py, cool);
    }

    void press(const Stamp& stamp) {
        Vec2 at = view_.project(stamp.place) * view_.density + Vec2(foot_);
        Vec2i center(glm::floor(at));
        const Look* there = finished(center.x, center.y);
        // Hides a stamp whose point is covered. With a slack of 1.5 and the point at depth 10, a
        // surface at 11.4 still shows it, one at 12 doesn't.
        if (!there || there->depth > glm::dot(stamp.place, view_.to_viewer()) + stamp.slack) return;
        // There must be at least one row, and the first sets the width, so the others must not be
        // shorter.
        int height = static_cast<int>(stamp.rows.size()), width = static_cast<int>(stamp.rows[0].size());
        for (int y = 0; y < height; ++y)
            for (int x = 0; x < width; ++x) {
                char digit = stamp.rows[static_cast<std::size_t>(y)][static_cast<std::size_t>(x)];
                // Three columns reach from one left of the centre to one right of it; four begin
                // two to the left.
                int px = center.x - width / 2 + x - foot_.x, py = center.y - height / 2 + y - foot_.y;
                Dab dab = painting_.at(px, py);
                // Transparent pixels are left alone, so a stamp can't extend the silhouette. Each
                // digit must have a colour.
                if (digit < '0' || digit > '9' || dab.clear()) continue;
                dab.ramp = {};
                dab.color = stamp.colors[static_cast<std::size_t>(digit - '0')];
                dab.glows = stamp.glows;
                painting_.put(px, py, dab);
            }
    }

    const ClayModel& model_;
    const ClayView& view_;
    // Members are initialised in this order, not in that of the constructor's list: the eye and
    // the shadows need the prepared solids, the sheet needs the eye, and the sizes need the sheet.
    std::vector<PreparedSolid> solids_;
    Eye eye_;
    Shadows shadows_;
    Painting painting_;
    int width_, height_;
    Vec2i foot_;
    std::vector<Unclear> unclear_;
    std::vector<Look> corners_, looks_;
    std::vector<Look> finished_;
    std::vector<char> wanted_;
};

}

Painting paint(const ClayModel& model, const ClayView& view) { return Painter(model, view).paint(); }

}
