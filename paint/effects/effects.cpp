#include "paint/effects/effects.hpp"

#include "paint/toolbox/subject.hpp"

#include <array>

namespace qf::paint {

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
    for (std::size_t i = 0; i < glyphs.size(); ++i)
        orders.push_back({"number/" + std::to_string(i), [i] { return glyph(glyphs[i]); }, "", ""});
    return orders;
}

static const Subject effects{"effects", plan};

}
