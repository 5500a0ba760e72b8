#include "engine/ui/tabs.hpp"

namespace qf::ui {

Tabs::Tabs() : Kind(0.0f) {
    strip_ = &add<Row>(2);
    leaves_ = &add<Panel>().variation("TabPanel").tall();
}

Control& Tabs::leaf(std::string_view title, std::string_view name) {
    int index = static_cast<int>(leaves_->children().size());
    auto& button = strip_->add<Button>(title, "Tab").toggles(index == chosen_);
    button.named(name).on_press([this, index] { choose(index); });
    return leaves_->add<Column>(4).hidden(index != chosen_);
}

void Tabs::turn_to(int index) {
    if (index < 0 || index >= static_cast<int>(leaves_->children().size())) return;
    chosen_ = index;
    for (std::size_t i = 0; i < leaves_->children().size(); ++i) {
        bool here = static_cast<int>(i) == index;
        leaves_->children()[i]->show(here);
        static_cast<Button&>(*strip_->children()[i]).set_on(here);
    }
}

void Tabs::choose(int index) {
    bool other = index != chosen_;
    turn_to(index);
    auto tell = on_choose_;
    if (other && tell) tell(index);
}

}
