#include "game/frames/army_sheet.hpp"
#include "paint/battle/army.hpp"
#include "paint/battle/battlefield.hpp"
#include "paint/studio/sources.hpp"
#include "paint/toolbox/frame.hpp"
#include "paint/toolbox/subject.hpp"

#include <fmt/format.h>

// The guild's battle: the valley, in two halves that share a page, and all soldiers in one picture.
namespace qf::paint {

// The field is painted with light and shadow, so it needs no normals.
static Picture unlit(Picture picture) {
    picture.normals = Image(picture.colors.width(), picture.colors.height());
    return picture;
}

static std::vector<Order> plan_battle() {
    constexpr float density = 2;
    const std::string sheet = source_fingerprint("game/frames/army_sheet.hpp");
    std::vector<Order> orders;
    orders.push_back(
        {"army", [] { return framed("army", army(), density); }, "army" + sheet, "paint/battle"});
    for (bool ours : {true, false})
        for (int beat = 0; beat < army_sheet::pose_count; ++beat) {
            const std::string name = fmt::format("standard/{}/{}", ours ? "ours" : "theirs", beat);
            orders.push_back({name, [=] { return unlit(standard(ours, beat).finish(name, density)); }});
        }
    for (int half : {0, 1}) {
        const std::string name = fmt::format("field/{}", half);
        orders.push_back({name, [=] {
                              const Image whole = battlefield();
                              const int width = whole.width() / 2;
                              return framed(name, whole.part(half * width, 0, width, whole.height()),
                                            density);
                          }});
    }
    return orders;
}

static const Subject battle{"battle", plan_battle};

}
