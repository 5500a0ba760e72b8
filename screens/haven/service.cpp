#include "screens/haven/service.hpp"

#include "engine/text/lang.hpp"
#include "engine/ui/button.hpp"
#include "engine/ui/label.hpp"
#include "engine/ui/scroll.hpp"
#include "engine/ui/shapes.hpp"
#include "view/kit/theme.hpp"

namespace qf {

using namespace ui;

void Service::build() {
    auto& frame =
        add<Panel>().anchored(Anchor::point({0.5f, 0.5f})).min_size(size_.x, size_.y).add<Column>(5);
    auto& top = frame.add<Row>(6);
    top.add<Label>(title()).variation("Title").wrapped().wide();
    top.add<Button>(lang::t("hv_return_plaza"))
        .named(close_button())
        .min_size(62, 20)
        .align(Placing::fill, Placing::begin)
        .on_press([this] { close(); });
    frame.add<Separator>();
    add_above(frame);
    auto& columns = frame.add<Row>(8).tall();
    fill(columns.add<Scroll>().grows_to(highest_rows()).named("ServiceRows").wide().add<Column>(3));
    add_beside(columns);
}

// Darkens the courtyard.
void Service::draw(Canvas& canvas, Rect at) const { canvas.rect(at, Color(0x080c14, 0.74f)); }

void Service::section(Control& rows, std::string_view title) {
    rows.add<Separator>();
    rows.add<Label>(title).variation("Accent").wrapped();
}

void Service::note(Control& rows, std::string_view text) {
    rows.add<Label>(text).wrapped().color(theme::dim);
}

}
