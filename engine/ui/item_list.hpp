#pragma once

#include "engine/ui/button.hpp"
#include "engine/ui/scroll.hpp"

#include <span>

namespace qf::ui {

struct Item {
    std::string text, tooltip;
    std::optional<Color> color;
    Picture icon;
    bool selectable = true;

    template <std::convertible_to<std::string_view> Text>
    Item(const Text& text) : text(text) {}
};

// Rows to choose from, one or several at a time. `on_choose` gets the index of the player's choice. When the
// list opens, it scrolls to what is chosen.
class ItemList : public Fluent<ItemList, Scroll> {
public:
    ItemList& items(std::span<const Item> items, int chosen = -1);
    ItemList& multi_select() { return multi_ = true, *this; }
    ItemList& on_choose(std::function<void(int index)> handler) {
        return on_choose_ = std::move(handler), *this;
    }
    bool is_chosen(int index) const;
    std::vector<int> chosen() const;
    void choose(int index, bool on = true);  // without calling the handler

protected:
    void arrange() override;
    void copy_state(const Control& before) override { opens_ = false, Scroll::copy_state(before); }

private:
    std::vector<Button*> rows_;
    bool multi_ = false, opens_ = true;
    std::function<void(int)> on_choose_;
};

}
