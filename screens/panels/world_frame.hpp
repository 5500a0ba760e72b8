#pragma once

#include "engine/ui/containers.hpp"

namespace qf {

// The background of menus outside the Haven: a dimmed landscape in a frame of bronze and gold.
class WorldFrame : public ui::Fluent<WorldFrame, ui::Layer> {
public:
    static constexpr Color dusk{0x74686e};

    // Landscapes that were painted at night need no dusk.
    explicit WorldFrame(std::string_view landscape, Color light = dusk)
        : landscape_(landscape), light_(light) {
        anchored(ui::Anchor::all());
    }

protected:
    void draw(Canvas& canvas, Rect at) const override;

private:
    std::string landscape_;  // the name of its picture
    Color light_;
};

}
