#pragma once

#include "view/kit/theme.hpp"

#include <deque>
#include <optional>
#include <string>

namespace qf {

// What is told over the hunt: one thing after the other, each until it could be read. Whoever has something
// to tell needn't know of the others.
class News {
public:
    struct Item {
        std::string title, below;
        float seconds = 5;
        std::optional<Color> letters = {};  // large ones, without a plate
    };
    static Item name(std::string title, Color letters = theme::pale, std::string below = "") {
        return {std::move(title), std::move(below), 3.5f, letters};
    }

    void tell(Item item);  // again: it stays for longer; with no seconds: it is taken back
    void forget() { items_.clear(); }
    void step();
    const Item* current() const { return items_.empty() ? nullptr : &items_.front().item; }
    float opacity() const;  // the share of it, as it comes and goes

private:
    struct QueuedItem {
        Item item;
        float shown_s = 0, waited_s = 0;
        float left_s(bool others_wait) const;
    };
    std::deque<QueuedItem> items_;
};

}
