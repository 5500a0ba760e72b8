#pragma once

#include "engine/app/screen.hpp"
#include "view/bodies/bodies_view.hpp"
#include "view/effects/fields_view.hpp"
#include "view/effects/stage_effects.hpp"
#include "view/signs/damage_numbers.hpp"
#include "view/signs/warnings_view.hpp"

namespace qf {

// Draws a stage that has no world around it, anywhere on a canvas.
class DuelView {
public:
    enum class ViewedFrom { close, far };  // far: small numbers, and no words
    DuelView(Stage& stage, const Program* light, ViewedFrom from = ViewedFrom::close);

    void frame(const FrameTime& time);
    void draw(Canvas& canvas, const Camera& camera);

private:
    const Stage& stage_;
    float share_ = 0;  // of the current step
    StageEffects fx_;
    BodiesView bodies_;
    WarningsView warnings_;
    FieldsView fields_;
    DamageNumbers numbers_;
};

}
