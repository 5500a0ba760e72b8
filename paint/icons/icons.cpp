#include "paint/icons/icons.hpp"

#include "game/content/rarities.hpp"
#include "paint/toolbox/subject.hpp"

#include <fmt/format.h>

#include <memory>

// Every icon is painted once for each size at which it is shown, and never scaled.
namespace qf::paint::icons {

// In logical pixels; the pictures have two pixels to each.
static const std::vector<int> kind_sizes{10, 14, 16, 18, 22, 28}, gear_sizes{14, 22, 28}, dyed_sizes{14, 22},
    skill_sizes{16, 18, 22, 28};
constexpr int scale = 2;

// Bright pixels lean to the colour of the rarity, dark ones keep their own.
static void dye(Image& image, Color rarity) {
    for (int y = 0; y < image.height(); ++y)
        for (int x = 0; x < image.width(); ++x) {
            Color was = image.get(x, y);
            if (was.a <= 0.05f) continue;
            float value = std::max({was.r, was.g, was.b});
            image.set(x, y, was.mixed(rarity, 0.52f * smooth(0.06f, 0.8f, value)).with_alpha(was.a));
        }
}

static Order order(std::shared_ptr<const Icon> icon, int size, std::size_t rarity) {
    std::string name = rarity == 0 ? fmt::format("{}/{}", icon->name, size)
                                   : fmt::format("{}/{}/{}", icon->name, rarities[rarity], size);
    return {name, [=] {
                Picture picture = qf::paint::paint(icon->relief, size * scale).finish(name, scale);
                if (rarity > 0) dye(picture.colors, rarity_colors[rarity]);
                return picture;
            }};
}

static void add(std::vector<Order>& plan, std::vector<Icon> icons, const std::vector<int>& sizes) {
    for (Icon& each : icons) {
        auto icon = std::make_shared<const Icon>(std::move(each));
        for (int size : sizes) plan.push_back(order(icon, size, 0));
        if (!icon->dyed) continue;
        for (std::size_t rarity = 1; rarity < rarities.size(); ++rarity)
            for (int size : dyed_sizes) plan.push_back(order(icon, size, rarity));
    }
}

static std::vector<Order> plan() {
    std::vector<Order> plan;
    add(plan, kinds(), kind_sizes);
    add(plan, gear(), gear_sizes);
    for (auto skills : {reaver, emberkin, frostbinder, mage, rogue, archer, wild_skills})
        add(plan, skills(), skill_sizes);
    return plan;
}

static const Subject subject{"icons", plan};

}
