#pragma once

#include "view/kit/theme.hpp"

#include <deque>
#include <optional>
#include <string>

namespace qf {

// A queue of the announcements over the hunt: one at a time, each long enough to be read. Callers needn't
// know of each other's.
class News {
public:
    struct Item {
        std::string title, below;
        float seconds = 5;
        std::optional<Color> letters = {};  // for large letters without a plate
        bool urgent = false;                // comes first, and stays for its whole time
    };
    static Item name(std::string title, Color letters = theme::pale, std::string below = "") {
        return {std::move(title), std::move(below), 3.5f, letters};
    }

    void tell(Item item);  // repeating it restarts its time; 0 seconds removes it
    void forget() { items_.clear(); }
    void step();
    const Item* current() const { return items_.empty() ? nullptr : &items_.front().item; }
    float opacity() const;  // for fading in and out

private:
    struct QueuedItem {
        Item item;
        float shown_s = 0, waited_s = 0;
        float left_s(bool others_wait) const;
    };
    std::deque<QueuedItem> items_;
};

}
