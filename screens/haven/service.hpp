#pragma once

#include "screens/haven/haven.hpp"

namespace qf {

// A page that a station or the dock of the Haven opens: a title, a close button, and rows that scroll. `fill`
// writes the rows, and is called again after each change.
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
    virtual float highest_rows() const { return 0; }  // until then, the page grows with its rows
    // Parts that don't scroll: above the rows, like filters, or beside them, like a card.
    virtual void add_above(ui::Control& /*column*/) {}
    virtual void add_beside(ui::Control& /*row*/) {}

    void resize(Vec2 size) { size_ = size; }  // takes effect with the next refresh

    static void section(ui::Control& rows, std::string_view title);
    static void note(ui::Control& rows, std::string_view text);

private:
    void build() override;
    void draw(Canvas& canvas, Rect at) const override;
    Vec2 size_;
};

}
