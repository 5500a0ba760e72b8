#include "engine/ui/tabs.hpp"

namespace qf::ui {

bool TabRow::command(Command command, bool) {
    const bool whole = by_ == By::shoulders;
    const Command back = whole ? Command::previous_tab : Command::previous_subtab;
    const Command on = whole ? Command::next_tab : Command::next_subtab;
    if (command != back && command != on) return false;
    std::vector<Button*> buttons;
    std::size_t chosen = 0;
    for (const auto& child : children_) {
        auto* button = dynamic_cast<Button*>(child.get());
        if (!button || !button->enabled() || !button->is_toggle()) continue;
        if (button->on()) chosen = buttons.size();
        buttons.push_back(button);
    }
    if (buttons.size() < 2) return false;
    buttons[(chosen + (command == on ? 1 : buttons.size() - 1)) % buttons.size()]->act();
    return true;
}

Tabs::Tabs() : Fluent(0.0f) {
    strip_ = &add<TabRow>(2);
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
