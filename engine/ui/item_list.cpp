/*
 * Fills a scroll with one toggle button per item and keeps pointers to them in rows_, where a
 * row's position equals its item's index. The buttons themselves hold the choice, so is_chosen and
 * chosen read it from there.
 */
#include "engine/ui/item_list.hpp"

#include "engine/ui/containers.hpp"

#include <algorithm>
#include <utility>

namespace qf::ui {

ItemList& ItemList::items(std::span<const Item> items, int chosen) {
    clear();
    // These pointers refer to the rows just cleared, so they must go too.
    rows_.clear();
    auto& column = add<Column>(0);
    for (const Item& item : items) {
        int index = static_cast<int>(rows_.size());
        auto& row = column.add<Button>(item.text, "ListRow").align_text(Align::left).shortened();
        row.tooltip(item.tooltip);
        if (item.icon) row.icon(item.icon);
        if (item.color) row.color(*item.color);
        row.toggles(index == chosen).focusable(item.selectable).stops_pointer(item.selectable);
        row.on_press([this, index] {
            // In a single choice, pressing the chosen row has just switched it off; passing true
            // switches it on again.
            choose(index, multi_ ? is_chosen(index) : true);  // the press has already toggled the row
            // The copy outlives the call even if the handler replaces on_choose_ or this list.
            auto tell = on_choose_;
            if (tell) tell(index);
        });
        rows_.push_back(&row);
    }
    return *this;
}

void ItemList::choose(int index, bool on) {
    for (std::size_t i = 0; i < rows_.size(); ++i) {
        bool this_one = static_cast<int>(i) == index;
        if (this_one)
            rows_[i]->set_on(on);
        else if (!multi_)
            rows_[i]->set_on(false);
    }
}

bool ItemList::is_chosen(int index) const {
    return index >= 0 && index < static_cast<int>(rows_.size()) &&
           rows_[static_cast<std::size_t>(index)]->on();
}

void ItemList::arrange() {
    Scroll::arrange();
    if (!std::exchange(opens_, false)) return;
    // The first arrange gives the rows their places, which reveal needs; the second places them
    // again after it. A list that took over an older one's state skips this and keeps its offset.
    const auto row = std::ranges::find_if(rows_, &Button::on);
    if (row == rows_.end()) return;
    reveal((*row)->canvas_rect());
    Scroll::arrange();
}

std::vector<int> ItemList::chosen() const {
    std::vector<int> indices;
    for (int i = 0; i < static_cast<int>(rows_.size()); ++i)
        if (is_chosen(i)) indices.push_back(i);
    return indices;
}

}
