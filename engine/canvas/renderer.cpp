/*
 * Records each frame as a list, draws that list into a texture and then copies the texture into
 * the window. begin() sizes the textures and hands out the canvas, and end() draws the recording
 * and shows it. read() repeats only that last copy, into a temporary texture of the window's size,
 * so it relies on the Stretch and the textures left by the latest begin() and end().
 */
#include "engine/canvas/renderer.hpp"

#include "engine/canvas/gpu.hpp"
#include "engine/canvas/render_target.hpp"
#include "engine/canvas/texture_data.hpp"

#include <GLES3/gl3.h>

#include <algorithm>
#include <cmath>

namespace qf {

// --- the window ---

float Stretch::factor() const {
    // The tighter axis decides: a 1280x800 window fits a 640x360 canvas 2 times across and 2.22
    // times down, so the factor is 2. The lower bounds keep it above zero because to_canvas() and
    // fit() divide by it. With integer_scale it stays at least 1, so a canvas larger than the
    // window reaches past its edges.
    Vec2 fits = Vec2(window) / canvas;
    float factor = std::max(std::min(fits.x, fits.y), 0.01f);
    return integer_scale ? std::max(std::floor(factor), 1.0f) : factor;
}

Rect Stretch::area() const {
    // The small addition makes up for rounding errors: a height of 719.999 would otherwise lose a
    // whole pixel.
    Vec2 size = glm::floor(canvas * factor() + 0.01f);
    return {glm::floor((Vec2(window) - size) * 0.5f), size};
}

Vec2 Stretch::to_canvas(Vec2 window_point) const { return (window_point - area().pos) / factor(); }

// --- reading pixels ---

Color Pixels::at(int x, int y) const {
    if (x < 0 || y < 0 || x >= size.x || y >= size.y) return {0, 0, 0, 0};
    const std::uint8_t* pixel = &rgba[static_cast<std::size_t>(y * size.x + x) * 4];
    return {pixel[0] / 255.0f, pixel[1] / 255.0f, pixel[2] / 255.0f, pixel[3] / 255.0f};
}

// --- frames ---

struct Renderer::Parts {
    // The recording refers to the GPU state and the canvas to the recording, so this order of
    // members matters: they are destroyed in reverse.
    Gpu gpu;
    Recording recording{gpu};
    std::optional<Canvas> canvas;
    std::optional<RenderTarget> frame, small;  // in window pixels; in logical pixels
    Stretch stretch;
    Color background;
    unsigned reader = 0;
    bool has_window = false;

    const RenderTarget& drawn() const { return stretch.at_canvas_size ? *small : *frame; }
    // show_in() can enlarge by whole factors itself.
    bool needs_enlarging() const {
        // At a factor of 1.5, copying the nearest pixels would make some of them twice as wide as
        // others, so such frames are first drawn into `frame`.
        return stretch.at_canvas_size && stretch.factor() != std::floor(stretch.factor());
    }
    const RenderTarget& shown() const { return needs_enlarging() ? *frame : drawn(); }
    void enlarge();
    void show_in(unsigned framebuffer, bool first_row_on_top) const;
};

namespace {

void fit(std::optional<RenderTarget>& target, Vec2 pixels, float scale) {
    // The texture is replaced only when its scale or its size in pixels changes, so a steady
    // window reuses it.
    if (!target || target->scale() != scale || target->texture().size() != Vec2i(pixels))
        target.emplace(pixels / scale, scale);
}

}

void Renderer::Parts::enlarge() {
    Recording recording(gpu);
    // `small` has one pixel per logical pixel, so its own size is the right rectangle here, and
    // the frame's scale does the enlarging.
    Canvas(recording, frame->size(), frame->scale()).target(*small, {{0, 0}, small->size()});
    gpu.draw(recording, *frame->texture().data(), frame->scale(), background);
}

void Renderer::Parts::show_in(unsigned framebuffer, bool first_row_on_top) const {
    glBindFramebuffer(GL_READ_FRAMEBUFFER, reader);
    glFramebufferTexture2D(GL_READ_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D,
                           shown().texture().data()->name, 0);
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, framebuffer);
    glClearColor(0, 0, 0, 1);
    glClear(GL_COLOR_BUFFER_BIT);
    Vec2i size = shown().texture().size(), from = stretch.area().pos, to = stretch.area().end();
    // The window's rows count from the bottom. In a 720 pixel high window an area from 0 to 720
    // becomes 720 to 0, and the reversed corners make the blit flip the picture.
    if (!first_row_on_top) {
        from.y = stretch.window.y - from.y;
        to.y = stretch.window.y - to.y;
    }
    glBlitFramebuffer(0, 0, size.x, size.y, from.x, from.y, to.x, to.y, GL_COLOR_BUFFER_BIT, GL_NEAREST);
}

Renderer::Renderer() : parts_(std::make_unique<Parts>()) {
    glGenFramebuffers(1, &parts_->reader);
    glBindFramebuffer(GL_FRAMEBUFFER, 0);
    // Checked only once: browsers finish all earlier drawing before they answer.
    parts_->has_window = glCheckFramebufferStatus(GL_FRAMEBUFFER) == GL_FRAMEBUFFER_COMPLETE;
}

Renderer::~Renderer() { glDeleteFramebuffers(1, &parts_->reader); }

Canvas& Renderer::begin(const Stretch& stretch, Color background) {
    Parts& parts = *parts_;
    parts.stretch = stretch;
    parts.stretch.window = glm::max(stretch.window, Vec2i(1));
    parts.stretch.canvas = glm::max(stretch.canvas, Vec2(1));
    parts.background = background;
    fit(parts.frame, parts.stretch.area().size, parts.stretch.factor());
    if (stretch.at_canvas_size) fit(parts.small, glm::round(parts.stretch.canvas), 1);
    parts.gpu.pages.start_frame();
    parts.gpu.programs.start_frame();
    parts.gpu.glyphs.start_frame();
    parts.gpu.draw_calls = parts.gpu.pieces = parts.gpu.triangles = 0;
    parts.recording.clear();
    // This must follow both calls of fit(), since drawn() dereferences one of the targets. The
    // canvas gets the scale of the texture that it ends up in: 1 at canvas size, otherwise the
    // window's factor.
    parts.canvas.emplace(parts.recording, parts.stretch.canvas, parts.drawn().scale());
    return *parts.canvas;
}

void Renderer::end() {
    Parts& parts = *parts_;
    parts.gpu.draw(parts.recording, *parts.drawn().texture().data(), parts.drawn().scale(), parts.background);
    if (parts.needs_enlarging()) parts.enlarge();
    parts.recording.clear();  // releases what was drawn
    glBindFramebuffer(GL_FRAMEBUFFER, 0);
    // Without a window the finished frame just stays in its texture, where read() finds it.
    if (parts.has_window) parts.show_in(0, false);
}

Pixels Renderer::read() const {
    if (!parts_->frame) return {};
    Vec2i size = parts_->stretch.window;
    RenderTarget window{Vec2(size)};
    unsigned framebuffer = 0;
    glGenFramebuffers(1, &framebuffer);
    glBindFramebuffer(GL_FRAMEBUFFER, framebuffer);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, window.texture().data()->name,
                           0);
    parts_->show_in(framebuffer, true);

    Pixels pixels{size, std::vector<std::uint8_t>(static_cast<std::size_t>(size.x * size.y) * 4)};
    // show_in() left its own framebuffer bound for reading, so this one has to be bound again
    // before glReadPixels.
    glBindFramebuffer(GL_FRAMEBUFFER, framebuffer);
    glReadPixels(0, 0, size.x, size.y, GL_RGBA, GL_UNSIGNED_BYTE, pixels.rgba.data());
    glBindFramebuffer(GL_FRAMEBUFFER, 0);
    glDeleteFramebuffers(1, &framebuffer);
    return pixels;
}

Renderer::Statistics Renderer::statistics() const {
    return {parts_->gpu.draw_calls, parts_->gpu.pieces, parts_->gpu.triangles};
}

}
