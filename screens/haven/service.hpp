#pragma once

#include "screens/haven/haven.hpp"

namespace qf {

// A page that the Haven opens at a station or from its dock: a title, the way back, and rows that scroll.
// What it is about is written in `fill`, anew after each change.
class Service : public BlockingPanel {
public:
    static constexpr Vec2 normal{362, 252}, wide{536, 304};
    Service(HavenScreen& host, std::string_view name, Vec2 size = normal) : host(host), size_(size) {
        named(name);
    }

protected:
    HavenScreen& host;
    const HunterState& hunter() const { return host.session.hunter(); }

    virtual std::string title() const = 0;
    virtual std::string_view close_button() const { return "CloseService"; }  // the name of its button
    virtual void fill(ui::Control& rows) = 0;
    virtual bool only_text() const { return false; }  // then keys scroll it
    // What stands still: above the rows like a row of filters, and beside them like a card.
    virtual void add_above(ui::Control& /*column*/) {}
    virtual void add_beside(ui::Control& /*row*/) {}

    void resize(Vec2 size) { size_ = size; }  // from the next refresh on

    static void section(ui::Control& rows, std::string_view title);
    static void note(ui::Control& rows, std::string_view text);

private:
    void build() override;
    void draw(Canvas& canvas, Rect at) const override;
    Vec2 size_;
};

}
