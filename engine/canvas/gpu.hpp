#pragma once

#include "engine/canvas/glyphs.hpp"
#include "engine/canvas/pages.hpp"
#include "engine/canvas/programs.hpp"
#include "engine/canvas/recording.hpp"

namespace qf {

// Vertices and indices on the graphics card.
struct Mesh::Data {
    unsigned vertex_array = 0, corners = 0, indices = 0;
    int index_count = 0;
    GpuMemory memory;

    Data();
    Data(const Data&) = delete;
    Data& operator=(const Data&) = delete;
    ~Data();
    void fill(std::span<const PackedVertex> corners, std::span<const std::uint32_t> indices, bool once);
};

// Executes recordings with OpenGL ES.
struct Gpu {
    Pages pages;
    Glyphs glyphs{pages};
    Programs programs;
    int draw_calls = 0, pieces = 0, triangles = 0;  // since they were last reset to 0

    Gpu();
    ~Gpu();
    Gpu(const Gpu&) = delete;
    Gpu& operator=(const Gpu&) = delete;

    Mesh mesh_of(Recording& recording);
    void draw(Recording& recording, const Texture::Data& into, float scale, std::optional<Color> background);

private:
    void bind_textures();
    void set_view(const Recording& recording, Vec2 extent, float scale);
    void draw_run(const Batch& batch, const Recording::Run& run, Vec2i size, float scale);
    void copy_screen(Vec2i size);

    Mesh::Data frame_;                       // the vertices of the current recording
    std::shared_ptr<Texture::Data> screen_;  // a copy of the frame so far, for programs that read it
    unsigned framebuffer_ = 0, view_ = 0, picture_sampler_ = 0;
};

}
