/*
 * Draws a party's places as one strip and sets a row of labels under it. build() turns the party
 * into a list of places and adds the controls; draw() runs later, through the Drawing that build()
 * adds, and reads that list. Pictures and labels line up because both share the width evenly among
 * max_hunters places. The strip is painted from back to front: the gate, then for each place the
 * lantern, the shadow and the hunter.
 */
#include "screens/lobby/party_places.hpp"

#include "engine/base/clock.hpp"
#include "engine/base/rng.hpp"
#include "engine/text/lang.hpp"
#include "engine/ui/label.hpp"
#include "engine/ui/shapes.hpp"
#include "game/hunter/dressing.hpp"
#include "game/session/accounts.hpp"
#include "view/kit/soft_pictures.hpp"
#include "view/kit/theme.hpp"

#include <fmt/format.h>

namespace qf {

using namespace ui;
using namespace theme;
using lang::t;

namespace {

constexpr float enlarged = 2, feet_height = 12;

HunterLook seen(const RosterEntry& who) {
    return standing_hunter({.class_id = who.class_id, .level = who.level, .trail = who.look});
}

// The way out of the Haven, at dusk.
void draw_gate(Canvas& canvas, Rect at) {
    constexpr Color ground{0x1e2430}, trodden{0x4a4348}, dusk{0x6d6b7e}, night{0x121829}, star{0xaeb9dc};
    constexpr float wall_top = 34;  // in the picture
    const Picture gate = picture("haven/southern-approach");
    const Vec2 middle(std::round(at.center().x), at.end().y);
    canvas.rect(at, ground);
    auto scope = canvas.push();
    canvas.clip(at);
    {
        auto soft = canvas.push();
        canvas.soft(true);
        canvas.draw(sprites::glow_picture(), {{middle.x - 90, at.pos.y - 20}, {180, at.size.y + 60}},
                    trodden);
        canvas.draw(sprites::glow_picture(), {{at.pos.x - 40, middle.y - 30}, {at.size.x + 80, 48}}, trodden);
    }
    const Rect wall{{middle.x - std::round(gate.size.x / 2), middle.y - gate.size.y - 14}, gate.size};
    const Vec2 above(at.size.x, wall.pos.y + wall_top - at.pos.y);
    canvas.rect({at.pos, above}, night);
    // Made anew with the same seed at each draw, so the stars keep their places from frame to
    // frame.
    Rng sky(9);
    for (int i = 0; i < 40; ++i) {
        const Vec2 place(sky.unit() * above.x, sky.unit() * above.y);
        canvas.dot(at.pos + glm::floor(place), star.with_alpha(static_cast<float>(0.2 + 0.6 * sky.unit())));
    }
    canvas.draw(gate, wall, dusk);
}

void draw_lantern(Canvas& canvas, Vec2 foot, bool burns, double now) {
    constexpr Color out{0x3d4656}, flame{0xffc76a};
    const Picture lantern = picture("scenery/landmarks/lantern");
    canvas.draw(lantern, {foot - Vec2(std::round(lantern.size.x / 2), lantern.size.y - 4), lantern.size},
                burns ? Color() : out);
    if (!burns) return;
    // Sways between 0.35 and 0.45. The foot's x shifts the phase, so lanterns side by side do not
    // flicker in step.
    const auto flicker = static_cast<float>(0.4 + 0.05 * std::sin(now * 7 + foot.x));
    auto scope = canvas.push();
    canvas.soft(true);
    canvas.blend(Blend::add);
    canvas.draw(sprites::glow_picture(), Rect{foot - Vec2(0, 10), {0, 0}}.grown(34),
                flame.with_alpha(flicker));
}

}

// The Drawing added here captures this object, which must therefore outlive the controls in rows.
void PartyPlaces::build(Control& rows, const Party& party, PeerId own) {
    std::vector<Place> before = std::exchange(places_, {});
    for (const auto& [peer, who] : party) {
        const std::size_t index = places_.size();
        // Places are compared by their position in the party. A hunter whose class and look are
        // unchanged keeps the old HunterLook, and with it the progress of the animation, so a
        // change of readiness does not start it afresh.
        const bool same = index < before.size() && before[index].who.class_id == who.class_id &&
                          before[index].who.look == who.look;
        places_.push_back({who, same ? before[index].look : seen(who)});
    }
    rows.add<Drawing>([this](Canvas& canvas, Rect at) { draw(canvas, at); })
        .named("PartyPlaces")
        .min_size(0, 84)
        .tall();
    auto& row = rows.add<Row>(0);
    const auto host = party.find(host_peer);  // everybody will hunt at the host's level
    // Without a host in the party there is no level, and add_place() shows the class name alone.
    const auto level = host == party.end() ? std::nullopt : std::optional(host->second.level);
    for (const auto& [peer, who] : party)
        add_place(row, who, level,
                  peer == own         ? "party_you"
                  : peer == host_peer ? "party_host_role"
                                      : "party_ally");
    for (std::size_t free = party.size(); free < max_hunters; ++free)
        row.add<Label>(t("party_free_place")).color(dim).align_text(Align::center).wide().min_size(1);
}

void PartyPlaces::add_place(Control& row, const RosterEntry& who, std::optional<int> level,
                            std::string_view role) {
    const std::string_view class_name = accounts::class_name(who.class_id);
    auto& place = row.add<Column>(0).wide().min_size(1);
    place.add<Label>(who.name).shortened().align_text(Align::center).color(gold);
    place.add<Label>(level ? t("party_class_and_level", class_name, *level) : std::string(class_name))
        .shortened()
        .align_text(Align::center);
    place
        .add<Label>(fmt::format("{}{}{}", t(role), who.ready ? " · " : "", who.ready ? t("party_ready") : ""))
        .shortened()
        .align_text(Align::center)
        .color(who.ready ? lumen : dim);
}

void PartyPlaces::draw(Canvas& canvas, Rect at) {
    constexpr double longest_step_s = 0.1;
    const double now = clock::seconds();
    // Counts at most 0.1 s, so the first draw, or one after a pause of 3 s, does not make the
    // animations leap.
    const double passed = std::min(now - std::exchange(drawn_at_s_, now), longest_step_s);
    draw_gate(canvas, at);
    const float width = at.size.x / static_cast<float>(max_hunters);
    // Runs over free places too, which get an unlit lantern. With four places in 400 units, width
    // is 100 and the feet stand 50, 150, 250 and 350 from the left.
    for (std::size_t i = 0; i < max_hunters; ++i) {
        const Vec2 feet(at.pos.x + std::round((static_cast<float>(i) + 0.5f) * width),
                        at.end().y - feet_height);
        const bool taken = i < places_.size();
        draw_lantern(canvas, feet + Vec2(36, 3), taken && places_[i].who.ready, now);
        if (!taken) continue;
        HunterLook& look = places_[i].look;
        look.body.anim.step(passed);
        const Picture shadow = sprites::shadow_picture({look.shadow.width, look.shadow.height});
        // At twofold size, half of the drawn shadow is shadow.size, so this centres it on the
        // feet.
        canvas.draw(shadow, {feet - shadow.size * (enlarged / 2), shadow.size * enlarged});
        figure_.draw(canvas, look, feet, enlarged, {now});
    }
}

}
