#pragma once

#include "engine/canvas/renderer.hpp"
#include "engine/canvas/texture.hpp"
#include "engine/files/files.hpp"
#include "engine/ui/control.hpp"

namespace qf {

// The sheet of a pack's pictures. It is read from a file that may come from anywhere.
class PackSheet {
public:
    bool load(const files::Path& png);  // returns false if it can't be read; then the sheet is empty
    Vec2i size() const { return pixels_.size; }
    Texture part(Rect part) const;  // clipped to the sheet

private:
    Pixels pixels_;
};

// A part of the sheet, as large as its place allows.
class SheetPart : public ui::Fluent<SheetPart> {
public:
    using Part = std::function<Rect()>;
    SheetPart(const PackSheet& sheet, Part part) : sheet_(sheet), part_(std::move(part)) {}

protected:
    void draw(Canvas& canvas, Rect at) const override;

private:
    const PackSheet& sheet_;
    Part part_;
    mutable Rect drawn_;
    mutable std::optional<Texture> picture_;  // of the part that was drawn last
};

// The whole sheet, as wide as its place.
class WholeSheet : public ui::Fluent<WholeSheet> {
public:
    explicit WholeSheet(const PackSheet& sheet) : sheet_(sheet) {}

protected:
    float content_height(float width) const override;
    void draw(Canvas& canvas, Rect at) const override;

private:
    const PackSheet& sheet_;
    mutable std::optional<Texture> picture_;
};

}
