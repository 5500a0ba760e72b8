#pragma once

#include "engine/ui/page.hpp"

namespace qf {

// What covers a hunt that goes on meanwhile. The hunter stands still until it closes.
class BlockingPanel : public ui::Page {
public:
    std::function<void()> closed;
    std::string_view toggled_by;  // the action that opened it closes it, too

    void close() {
        auto tell = std::move(closed);
        remove();
        tell();
    }

protected:
    bool cancel() override { return close(), true; }
};

}
