#pragma once

#include "engine/ui/control.hpp"

#include <span>

// Containers that arrange other controls. A plain Control places all its children in the same place, each as
// large as itself.
namespace qf::ui {

// What a control in a line needs: a minimum length, and a share of the free length.
struct Need {
    float least = 0, share = 0;
};

// Divides a length into whole pixels. Controls with a share divide what the others leave, in proportion to
// their shares, but each gets at least its minimum.
std::vector<float> distributed(float length, std::span<const Need> needs);

// Controls side by side. Those that are `wide` share the free width; without any, all are aligned to the
// left.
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

// Controls one below the other. Those that are `tall` share the free height.
class Column : public Fluent<Column> {
public:
    explicit Column(float gap = 4) : gap_(gap) {}

protected:
    float content_height(float width) const override;
    void arrange() override;

private:
    float gap_;
};

// Cells filled row by row. A column is as wide as its widest cell, and `wide` if one of its cells is.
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

// Controls side by side, wrapped into lines.
class Flow : public Fluent<Flow> {
public:
    explicit Flow(float horizontal_gap = 4, float vertical_gap = 4) : gap_(horizontal_gap, vertical_gap) {}

protected:
    float content_height(float width) const override;
    void arrange() override;

private:
    template <class Each>
    float walk(float width, Each&& each) const;  // returns the height
    Vec2 gap_;
};

// Adds a margin around its content.
class Margin : public Fluent<Margin> {
public:
    explicit Margin(Sides sides) : sides_(sides) {}

protected:
    Sides margins() const override { return sides_; }

private:
    Sides sides_;
};

// Centres each control at its minimum size.
class Center : public Fluent<Center> {
protected:
    void arrange() override;
};

// Places each control by its anchor; the layer itself has no minimum size.
class Layer : public Fluent<Layer> {
protected:
    float content_width() const override { return 0; }
    float content_height(float) const override { return 0; }
    void arrange() override;
};

// A plate with the theme's frame, which stops the pointer. Variations of it include "InsetPanel".
class Panel : public Fluent<Panel> {
public:
    Panel() { use_look("Panel"), stops_pointer_ = true; }

protected:
    Sides margins() const override { return look().box[State::normal].margin; }
    void draw(Canvas& canvas, Rect at) const override { look().box[State::normal].draw(canvas, at); }
};

}
