#pragma once

#include "engine/ui/control.hpp"

#include <span>

// What gives other controls their places. A plain Control lays all it holds over one another, each as large
// as itself.
namespace qf::ui {

// What one control of a line needs: at least so much, and a share of what is free.
struct Need {
    float least = 0, share = 0;
};

// Shares a length out in whole pixels. Those with a share get equal parts of what the others leave, by their
// shares; who needs more than its part keeps what it needs.
std::vector<float> distributed(float length, std::span<const Need> needs);

// Side by side. Whoever is `wide` shares the free width; without one, the row keeps to its beginning.
class Row : public Fluent<Row> {
public:
    explicit Row(float gap = 4) : gap_(gap) {}

protected:
    float content_width() const override;
    float content_height(float width) const override;
    void arrange() override;

private:
    std::vector<float> widths(float width) const;
    float gap_;
};

// One above the other. Whoever is `tall` shares the free height.
class Column : public Fluent<Column> {
public:
    explicit Column(float gap = 4) : gap_(gap) {}

protected:
    float content_height(float width) const override;
    void arrange() override;

private:
    float gap_;
};

// Cells filled row by row. A column is as wide as its widest cell, and `wide` when one of its cells is.
class Grid : public Fluent<Grid> {
public:
    explicit Grid(int columns, float horizontal_gap = 4, float vertical_gap = 4)
        : columns_(static_cast<std::size_t>(columns)), gap_(horizontal_gap, vertical_gap) {}

protected:
    float content_width() const override;
    float content_height(float width) const override;
    void arrange() override;

private:
    std::vector<Control*> cells() const;
    std::vector<Need> column_needs() const;
    std::vector<float> widths(float width) const;
    std::vector<Need> row_needs(std::span<const float> widths) const;
    std::size_t columns_;
    Vec2 gap_;
};

// Side by side, and on to the next line where the width ends.
class Flow : public Fluent<Flow> {
public:
    explicit Flow(float horizontal_gap = 4, float vertical_gap = 4) : gap_(horizontal_gap, vertical_gap) {}

protected:
    float content_height(float width) const override;
    void arrange() override;

private:
    template <class Each>
    float walk(float width, Each&& each) const;  // gives the height
    Vec2 gap_;
};

// Keeps what it holds away from its edges.
class Margin : public Fluent<Margin> {
public:
    explicit Margin(Sides sides) : sides_(sides) {}

protected:
    Sides margins() const override { return sides_; }

private:
    Sides sides_;
};

// Holds each control in its middle, as small as that can be.
class Center : public Fluent<Center> {
protected:
    void arrange() override;
};

// Each control stands where its anchor says; the layer needs no room of its own.
class Layer : public Fluent<Layer> {
protected:
    float content_width() const override { return 0; }
    float content_height(float) const override { return 0; }
    void arrange() override;
};

// A plate with the theme's frame, which stops the pointer. "InsetPanel" and the like are variations of it.
class Panel : public Fluent<Panel> {
public:
    Panel() { use_look("Panel"), stops_pointer_ = true; }

protected:
    Sides margins() const override { return look().box[State::normal].margin; }
    void draw(Canvas& canvas, Rect at) const override { look().box[State::normal].draw(canvas, at); }
};

}
