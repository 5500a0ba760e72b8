#include "screens/hunt/low_plate.hpp"

#include "engine/ui/label.hpp"
#include "engine/ui/scroll.hpp"

namespace qf {

using namespace ui;

LowPlate LowPlate::on(Control& page, std::string_view title) {
    constexpr float width = 440, height = 132;
    auto& rows =
        page.add<Panel>().anchored(Anchor::point({0.5f, 1}, {0, -6})).exactly(width, height).add<Column>(5);
    rows.add<Label>(title).variation("Title");
    auto& text = rows.add<Scroll>().named("Words").tall().add<Column>(5);
    return {text, rows.add<Row>(6)};
}

Button& LowPlate::answer(std::string_view text, std::string_view name) {
    return answers.add<Button>(text).named(name).wide().min_size(0, 20);
}

}
