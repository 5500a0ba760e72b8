#include "paint/effects/effects.hpp"

#include "game/content/number_signs.hpp"
#include "paint/effects/pixel_fire.hpp"
#include "paint/toolbox/subject.hpp"

#include <array>

namespace qf::paint {

static void plan_fires(std::vector<Order>& orders) {
    auto add = [&](const std::string& name, int frames, auto paint) {
        for (int frame = 0; frame < frames; ++frame)
            orders.push_back({name + "/" + std::to_string(frame), [=] { return paint(frame); }, "", ""});
    };
    add("camp_fire", camp_fire_frames, camp_fire);
    for (int variant = 0; variant < ground_fire_variants; ++variant)
        add("ground_fire/" + std::to_string(variant), ground_fire_frames,
            [variant](int frame) { return ground_fire(variant, frame); });
    add("low_flame", standing_flame_frames, [](int frame) { return standing_flame(frame, 1); });
    add("high_flame", standing_flame_frames, [](int frame) { return standing_flame(frame, 2); });
}

static std::vector<Order> plan() {
    static constexpr std::array families{"ember", "frost", "storm", "arcane", "umbral",
                                         "steel", "venom", "blood", "stone",  "azure"};
    std::vector<Order> orders;
    for (int family = 0; family < static_cast<int>(families.size()); ++family)
        for (bool hostile : {false, true})
            for (int frame = 0; frame < flight_frames; ++frame)
                orders.push_back({std::string(hostile ? "hostile/" : "friendly/") +
                                      families[static_cast<std::size_t>(family)] + "/" +
                                      std::to_string(frame),
                                  [=] { return shot(family, frame, hostile); }, "", ""});
    orders.push_back({"arrow", arrow, "", ""});
    for (std::size_t style = 0; style < wake_styles.size(); ++style)
        for (int frame = 0; frame < flight_frames; ++frame)
            orders.push_back({"wake/" + std::string(wake_styles[style]) + "/" + std::to_string(frame),
                              [=] { return worn_wake(style, frame); }, "", ""});
    for (std::string_view name : {"spark", "drop", "stain"})
        orders.push_back({"wound/" + std::string(name), [name] { return wound(name); }, "", ""});
    for (std::size_t i = 0; i < number_signs.size(); ++i)
        orders.push_back({"number/" + std::to_string(i), [i] { return glyph(number_signs[i]); }, "", ""});
    plan_fires(orders);
    return orders;
}

static const Subject effects{"effects", plan};

}
