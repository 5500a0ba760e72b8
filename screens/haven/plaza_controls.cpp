#include "screens/haven/plaza_controls.hpp"

#include "engine/app/display.hpp"
#include "engine/base/utf8.hpp"
#include "engine/text/lang.hpp"
#include "engine/ui/button.hpp"
#include "engine/ui/label.hpp"
#include "game/content/haven_places.hpp"
#include "game/content/settlement_graph.hpp"
#include "game/items/roll_item.hpp"
#include "screens/haven/haven.hpp"
#include "screens/panels/item_tile.hpp"
#include "view/kit/theme.hpp"

#include <fmt/format.h>

namespace qf {

using namespace ui;
using lang::t;

namespace {

Anchor at(Rect place) { return Anchor::point({0, 0}, place.pos); }

template <std::derived_from<Control> C>
C& put(C& control, Rect place) {
    control.anchored(at(place)).exactly(place.size.x, place.size.y);
    return control;
}

// The button of a resident: as large as they are, with their plate below them.
class StationButton : public Fluent<StationButton, Button> {
public:
    StationButton(const HavenScreen& haven, const Station& station)
        : Fluent<StationButton, Button>(t(station.text)),
          haven_(haven),
          station_(station),
          has_reward_(station.has_reward && station.has_reward(haven.session)) {}

protected:
    void draw(Canvas& canvas, Rect at) const override {
        using namespace theme;
        const bool chosen = haven_.is_chosen(station_.name);
        const TextStyle style{
            .size = size_body, .color = chosen ? theme::focus : pale, .align = Align::center};
        const Vec2 size(std::round(text_width(text_, style)) + 20, 15);
        const Rect plate{{std::round(at.center().x - size.x / 2), at.end().y - size.y}, size};
        box(chosen ? btn_bg_hover : Color(recess.r, recess.g, recess.b, 0.86f),
            chosen ? lumen : darkened(station_.accent, 0.45f), 2, 0)
            .draw(canvas, plate);
        draw_sign(canvas, plate.pos + 4.0f);
        canvas.text(text_, {plate.center().x + 5, plate.pos.y + 11}, style);
        if (has_reward_) draw_reward_mark(canvas, {at.center().x, at.pos.y - 6});
    }
    void draw_over(Canvas&, Rect) const override {}

private:
    // An exclamation mark over their head, so that players don't forget a reward.
    void draw_reward_mark(Canvas& canvas, Vec2 above) const {
        const Vec2 top = glm::round(above + Vec2(0, 2 * std::sin(3 * haven_.time_s())));
        canvas.rect({top - Vec2(3, 1), {6, 13}}, theme::recess);
        canvas.rect({top - Vec2(2, 0), {4, 7}}, theme::gold);
        canvas.rect({top + Vec2(-2, 8), {4, 3}}, theme::gold);
    }
    void draw_sign(Canvas& canvas, Vec2 corner) const {
        for (std::size_t y = 0; y < station_.sign.size(); ++y)
            for (std::size_t x = 0; x < station_.sign[y].size(); ++x)
                if (station_.sign[y][x] == '#') canvas.rect({corner + Vec2(x, y), {1, 1}}, station_.accent);
    }

    const HavenScreen& haven_;
    const Station& station_;
    const bool has_reward_;
};

}

void PlazaControls::build() {
    if (!haven_.somebody_speaks()) add_titles();
    // Hidden while a panel is open, since these buttons can't be pressed then.
    auto& layer = add<Layer>().anchored(Anchor::all()).hidden(static_cast<bool>(haven_.panels));
    add_stations(layer);
    add_watch(layer);
    add_gate(layer);
    add_help(layer);
    add_dock(layer);
}

static std::string all_stats(const HunterState& hunter) {
    const ItemRecord& weapon = hunter.items.equipment[GearSlot::weapon];
    return t("hv_stats", hunter.level, hunter.gold, hunter.kills, hunter.training.attribute_points,
             hunter.stones, hunter.snares, hunter.companions.pets.size(), companions::max_pets,
             hunter.items.inventory.size(), items::inventory_cap,
             weapon.empty() ? std::string(t("hv_unarmed")) : item_title(weapon));
}

void PlazaControls::add_titles() {
    const Session& session = haven_.session;
    const HunterState& hunter = session.hunter();
    auto& title = put(add<Panel>().variation("HeaderPanel"), {{12, 8}, {192, 34}}).add<Column>(1);
    title.add<Label>(utf8::upper(t("hv_title"))).variation("Title");
    const std::string who = fmt::format("{}  ·  {}", session.player_name(), accounts::class_display(hunter));
    title.add<Label>(who).named("HunterLine").shortened().tooltip(who);

    const std::size_t carried = hunter.items.inventory.size();
    auto& stats = put(add<Panel>().variation("HeaderPanel"), {{454, 8}, {174, 27}});
    stats.add<Label>(t("hv_plaza_stats", hunter.level, hunter.gold, carried, items::inventory_cap))
        .tooltip(all_stats(hunter))
        .align_text(Align::center);
}

void PlazaControls::add_stations(Control& layer) {
    constexpr Vec2 size(84, 67);  // larger buttons would overlap
    for (const Station& station : stations()) {
        auto& button = layer.add<StationButton>(haven_, station);
        button.named(station.name).tooltip(settlement_graph().resident(station.resident)->name);
        put(button, {station.at - Vec2(size.x / 2, 45), size});
        button.neighbours(station.keys).on_press([this, &station] { haven_.meet(station); });
    }
}

void PlazaControls::add_watch(Control& layer) {
    constexpr float outline = 2;
    put(layer.add<Label>(t("hv_exhibition")), {{192, 42}, {256, 20}})
        .variation("Title")
        .outlined(outline, theme::shadow_edge)
        .align_text(Align::center);
    put(layer.add<Button>(t(haven_.duel_paused() ? "hv_exhibition_resume" : "hv_exhibition_pause")),
        {{270, 68}, {100, 18}})
        .named("WatchControl")
        .neighbours({.up = "WatchControl", .down = "HuntExit", .left = "Forge", .right = "Enchanter"})
        .on_press([this] { haven_.toggle_duel(); });
}

void PlazaControls::add_gate(Control& layer) {
    put(layer.add<Button>(t("hv_go_hunting")).variation("PrimaryButton"), {{252, 296}, {136, 24}})
        .named("HuntExit")
        .neighbours({.up = "WatchControl", .down = "BiomeJournal", .left = "Stash", .right = "Contracts"})
        .on_press([this] { haven_.go_hunting(); });
}

void PlazaControls::add_help(Control& layer) {
    put(layer.add<Panel>().variation("HeaderPanel"), {{12, 302}, {220, 20}})
        .add<Label>(haven_.help())
        .color(haven_.session.cannot_save() ? theme::bad : theme::pale)
        .shortened();
}

void PlazaControls::add_dock(Control& layer) {
    auto& row = put(layer.add<Panel>().variation("HeaderPanel"), {{12, 325}, {616, 32}}).add<Row>(4);
    for (const DockButton& button : dock())
        row.add<Button>(t(button.text))
            .named(button.name)
            .wide()
            .min_size(0, 20)
            .restyle(theme::navigation())
            .neighbours({.up = std::string(button.above), .down = std::string(button.name)})
            .on_press([this, &button] { button.opens(haven_); });
}

}
