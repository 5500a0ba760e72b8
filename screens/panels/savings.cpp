#include "screens/panels/savings.hpp"

#include "engine/text/lang.hpp"
#include "engine/ui/shapes.hpp"

namespace qf {

void add_savings(ui::Control& rows, std::int64_t gold, std::int64_t price) {
    if (gold >= price) return;
    rows.add<ui::ProgressBar>(gold, price).text(lang::t("savings", gold, price)).named("Savings");
}

}
