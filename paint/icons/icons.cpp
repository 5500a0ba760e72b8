/*
 * Turns the lists of icons into orders and registers them, along with the program's own icon, as
 * the subject "icons". plan() gathers the lists, add() makes an order for each size and rarity,
 * and the painting waits in each order's function until that is called. There the relief is
 * painted, finished, dyed if a rarity asks for it, and framed. Rarity 0 stands for the undyed
 * picture throughout.
 */
#include "paint/icons/icons.hpp"

#include "game/content/rarities.hpp"
#include "paint/icons/signs.hpp"
#include "paint/toolbox/frame.hpp"
#include "paint/toolbox/subject.hpp"

#include <fmt/format.h>

#include <memory>

// Every icon is painted once for each size at which it is shown, and never scaled.
namespace qf::paint::icons {

// In logical pixels; the pictures have two pixels to each.
static const std::vector<int> kind_sizes{10, 14, 16, 18, 22, 28}, gear_sizes{14, 22, 28}, dyed_sizes{14, 22},
    wardrobe_sizes{22}, skill_sizes{16, 18, 22, 28};
constexpr int scale = 2;

// Bright pixels lean to the colour of the rarity, dark ones keep their own.
static void dye(Image& image, Color rarity) {
    for (int y = 0; y < image.height(); ++y)
        for (int x = 0; x < image.width(); ++x) {
            Color was = image.get(x, y);
            // Nearly clear pixels are left as they are, since a tint on them would hardly show.
            if (was.a <= 0.05f) continue;
            float value = std::max({was.r, was.g, was.b});
            // The share of the rarity's colour grows with the brightest channel, up to 0.52, so
            // the shading survives. mixed may alter the alpha, so the old one is put back.
            image.set(x, y, was.mixed(rarity, 0.52f * smooth(0.06f, 0.8f, value)).with_alpha(was.a));
        }
}

static Order order(std::shared_ptr<const Icon> icon, int size, std::size_t rarity) {
    std::string name = rarity == 0 ? fmt::format("{}/{}", icon->name, size)
                                   : fmt::format("{}/{}/{}", icon->name, rarities[rarity], size);
    // Captures by value, because the function runs after order() has returned. Each copy shares
    // the icon and so keeps it alive.
    return {name, [=] {
                Image image = qf::paint::paint(icon->relief, size * scale).finish(name, scale).colors;
                if (rarity > 0) dye(image, rarity_colors[rarity]);
                return framed(name, std::move(image), scale);
            }};
}

static void add(std::vector<Order>& plan, std::vector<Icon> icons, const std::vector<int>& sizes) {
    for (Icon& each : icons) {
        // One icon serves many orders; sharing it spares a copy of its layers for each.
        auto icon = std::make_shared<const Icon>(std::move(each));
        for (int size : sizes) plan.push_back(order(icon, size, 0));
        if (!icon->dyed) continue;
        // Starts at 1, as rarity 0 was ordered above under the plain name.
        for (std::size_t rarity = 1; rarity < rarities.size(); ++rarity)
            for (int size : dyed_sizes) plan.push_back(order(icon, size, rarity));
    }
}

static std::vector<Order> plan() {
    std::vector<Order> plan;
    add(plan, kinds(), kind_sizes);
    add(plan, gear(), gear_sizes);
    add(plan, wardrobe(), wardrobe_sizes);
    // The list deduces one type for all its elements, so these functions must keep the same
    // signature.
    for (auto skills : {reaver, emberkin, frostbinder, mage, rogue, archer, wild_skills})
        add(plan, skills(), skill_sizes);
    return plan;
}

// A quill over a fane by moonlight: the program's own icon.
static Relief emblem() {
    using namespace ramps;
    Relief r;
    Shape plate = polygon({{4, 1}, {24, 1}, {27, 4}, {27, 24}, {24, 27}, {4, 27}, {1, 24}, {1, 4}});
    r.add(plate, gold, 1.3f, 0.2f, 0.4f);
    r.add(grown(plate, -1.5f), night, 9, -0.9f);
    r.add(disc({11, 11}, 6.6f), linen, 5, 0.8f);
    r.add(polygon({{3.6f, 18.6f}, {11, 13.6f}, {18.4f, 18.6f}}), teal, 1.4f, 0.4f);
    for (float x : {5.4f, 9.1f, 12.9f, 16.6f})
        r.add(limb({x, 19.6f}, {x, 23.6f}, 0.9f, 0.9f), teal, 0.9f, 0.9f);
    r.add(limb({4, 24.4f}, {18, 24.4f}, 0.9f, 0.9f), teal, 0.9f, 0.2f);
    return std::move(r) + at(quill(chalk), {17, 13.4f}, 0.72f);
}

static bool write_emblem(const files::Path& art, std::span<const Picture>) {
    // Painted at 64 pixels and enlarged four times, which makes 256 to a side.
    return qf::paint::paint(emblem(), 64).finish("icon", 1).colors.enlarged(4).save(art / "icon.png");
}

static const Subject subject{"icons", plan, write_emblem};

}
