/*
 * Turns recordings into OpenGL ES calls. draw() uploads the corners and sorted indices into
 * `frame_`, attaches the target picture to the framebuffer, fills the uniform block, binds the
 * shared textures and then passes each run to draw_run(). mesh_of() instead puts a recording into
 * buffers of its own, which batches of later recordings can show. Pictures, glyphs and clear
 * colours all have to fit the premultiplied blending that draw() sets up.
 */
#include "engine/canvas/gpu.hpp"

#include "engine/canvas/texture_data.hpp"

#include <GLES3/gl3.h>

#include <algorithm>
#include <cstddef>

namespace qf {

// --- vertices on the card ---

namespace {

struct Attribute {
    int count;
    unsigned type;
    std::size_t offset;
};

// Describes PackedVertex to the bound vertex array, reading from the bound GL_ARRAY_BUFFER. The
// position in the list is the attribute location, so reordering entries breaks the shaders.
// `custom` needs two locations because one attribute holds at most four numbers.
void arrange_corners() {
    const Attribute attributes[] = {{2, GL_FLOAT, offsetof(PackedVertex, place)},
                                    {2, GL_FLOAT, offsetof(PackedVertex, uv)},
                                    {4, GL_UNSIGNED_SHORT, offsetof(PackedVertex, region)},
                                    {4, GL_UNSIGNED_SHORT, offsetof(PackedVertex, color)},
                                    {3, GL_UNSIGNED_BYTE, offsetof(PackedVertex, layer)},
                                    {4, GL_FLOAT, offsetof(PackedVertex, custom)},
                                    {4, GL_FLOAT, offsetof(PackedVertex, custom) + 4 * sizeof(float)}};
    for (unsigned i = 0; i < std::size(attributes); ++i) {
        const Attribute& attribute = attributes[i];
        auto* offset = reinterpret_cast<const void*>(attribute.offset);
        glEnableVertexAttribArray(i);
        // Layers have to reach the shader as integers. Of the others only the colour is
        // normalized, so 65535 becomes 1.0, while a region keeps its numeric value.
        if (attribute.type == GL_UNSIGNED_BYTE)
            glVertexAttribIPointer(i, attribute.count, attribute.type, sizeof(PackedVertex), offset);
        else
            glVertexAttribPointer(i, attribute.count, attribute.type,
                                  attribute.offset == offsetof(PackedVertex, color), sizeof(PackedVertex),
                                  offset);
    }
}

}

Mesh::Data::Data() {
    glGenVertexArrays(1, &vertex_array);
    glGenBuffers(1, &corners);
    glGenBuffers(1, &indices);
    // The vertex array has to be bound first: it remembers the index buffer and, through the
    // attribute pointers, the corner buffer.
    glBindVertexArray(vertex_array);
    glBindBuffer(GL_ARRAY_BUFFER, corners);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, indices);
    arrange_corners();
}

Mesh::Data::~Data() {
    glDeleteVertexArrays(1, &vertex_array);
    glDeleteBuffers(1, &corners);
    glDeleteBuffers(1, &indices);
}

void Mesh::Data::fill(std::span<const PackedVertex> new_corners, std::span<const std::uint32_t> new_indices,
                      bool once) {
    unsigned use = once ? GL_STATIC_DRAW : GL_STREAM_DRAW;
    // The index upload below goes to the index buffer of whichever vertex array is bound. Without
    // this line it would overwrite the indices of another mesh.
    glBindVertexArray(vertex_array);
    glBindBuffer(GL_ARRAY_BUFFER, corners);
    glBufferData(GL_ARRAY_BUFFER, static_cast<GLsizeiptr>(new_corners.size_bytes()), new_corners.data(), use);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, static_cast<GLsizeiptr>(new_indices.size_bytes()),
                 new_indices.data(), use);
    index_count = static_cast<int>(new_indices.size());
    // The assignment swaps the counts, and the temporary then subtracts the old one, so refilling
    // every frame doesn't add up.
    memory = GpuMemory(new_corners.size_bytes() + new_indices.size_bytes());
}

// Overwrites the sprite's six indices in place and leaves the corners alone, so it can be shown
// again. Sprite 3 starts at corner 12 and at byte 72 of the indices. The mesh must not be empty.
void Mesh::show_sprite(int nth, bool shown) const {
    constexpr int corners = 4, indices = 6;
    const auto first = static_cast<std::uint32_t>(nth * corners);
    std::array<std::uint32_t, indices> order{};  // all indices 0 make an empty triangle: nothing is drawn
    if (shown) order = Recording::quad_indices(first);
    glBindVertexArray(data_->vertex_array);
    glBufferSubData(GL_ELEMENT_ARRAY_BUFFER, static_cast<GLintptr>(nth * sizeof order), sizeof order,
                    order.data());
}

// --- drawing ---

namespace {

// Must match the layout in canvas.glsl.
struct ViewBlock {
    Vec2 extent;
    float window_scale, time;
    Vec2 camera_x, camera_y, camera_origin, sun_direction;
    Color sun;
    // `unused` pads the count to 16 bytes, so that `lights` starts on a 16-byte boundary. Each
    // light fills two groups of four floats.
    int light_count, unused[3];
    float lights[16][8];
};

// Leaves the unit active, so texture calls that follow act on this texture. copy_screen() relies
// on that.
void bind(Unit unit, unsigned kind, unsigned texture) {
    glActiveTexture(GL_TEXTURE0 + static_cast<unsigned>(unit));
    glBindTexture(kind, texture);
}

}

Gpu::Gpu() {
    glGenFramebuffers(1, &framebuffer_);
    glGenBuffers(1, &view_);
    glBindBuffer(GL_UNIFORM_BUFFER, view_);
    glBufferData(GL_UNIFORM_BUFFER, sizeof(ViewBlock), nullptr, GL_STREAM_DRAW);
    // The canvas needs linear filtering for the pictures it draws, whatever filter programs use for the same
    // texture.
    glGenSamplers(1, &picture_sampler_);
    for (unsigned side : {GL_TEXTURE_MIN_FILTER, GL_TEXTURE_MAG_FILTER})
        glSamplerParameteri(picture_sampler_, side, GL_LINEAR);
    for (unsigned side : {GL_TEXTURE_WRAP_S, GL_TEXTURE_WRAP_T})
        glSamplerParameteri(picture_sampler_, side, GL_CLAMP_TO_EDGE);
}

Gpu::~Gpu() {
    glDeleteFramebuffers(1, &framebuffer_);
    glDeleteBuffers(1, &view_);
    glDeleteSamplers(1, &picture_sampler_);
}

Mesh Gpu::mesh_of(Recording& recording) {
    if (recording.corners().empty()) return {};
    constexpr int eighths = 8;
    // The mesh stores fixed places on the pages, so the cells it uses must not be given to other
    // pages. Regions count eighths of a pixel: 4096 is pixel 512.
    for (const PackedVertex& corner : recording.corners())
        pages.keep(corner.layer, Vec2i(corner.region[0], corner.region[1]) / eighths);
    auto data = std::make_shared<Mesh::Data>();
    // Only the indices are kept, not the runs: clip, program and texture come from the batch that
    // shows the mesh.
    data->fill(recording.corners(), recording.sorted().indices, true);
    return Mesh(std::move(data));
}

void Gpu::set_view(const Recording& recording, Vec2 extent, float scale) {
    const View& view = recording.view;
    ViewBlock block{};
    block.extent = extent;
    block.window_scale = scale;
    block.time = view.time;
    block.camera_x = view.camera.x;
    block.camera_y = view.camera.y;
    block.camera_origin = view.camera.origin;
    block.sun_direction = view.sun_direction;
    block.sun = view.sun;
    // Lights beyond the 16th are left out: with 20 recorded, the first 16 are sent.
    block.light_count = static_cast<int>(std::min(recording.lights.size(), std::size(block.lights)));
    for (int i = 0; i < block.light_count; ++i) {
        const View::Light& light = recording.lights[static_cast<std::size_t>(i)];
        const float values[] = {light.place.x, light.place.y, light.radius,  light.energy,
                                light.color.r, light.color.g, light.color.b, light.color.a};
        std::copy(std::begin(values), std::end(values), block.lights[i]);
    }
    glBindBufferBase(GL_UNIFORM_BUFFER, 0, view_);
    glBufferSubData(GL_UNIFORM_BUFFER, 0, sizeof block, &block);
}

// Runs for every draw, because uploads of glyphs and pages change the bindings, and a page array
// gets a new name when it grows.
void Gpu::bind_textures() {
    bind(Unit::pages, GL_TEXTURE_2D_ARRAY, pages.texture(PageLayer::color));
    bind(Unit::normals, GL_TEXTURE_2D_ARRAY, pages.texture(PageLayer::normal));
    bind(Unit::screen, GL_TEXTURE_2D, screen_ ? screen_->name : 0);
    glBindSampler(static_cast<unsigned>(Unit::picture), picture_sampler_);
}

void Gpu::copy_screen(Vec2i size) {
    if (!screen_ || screen_->size != size) screen_ = Texture(size, Texture::Format::rgba8, true).data();
    bind(Unit::screen, GL_TEXTURE_2D, screen_->name);
    // Reads from the framebuffer that draw() has bound, so the copy holds what the earlier runs
    // drew. Programs sample this copy because a texture can't be reliably read while it is being
    // drawn into.
    glCopyTexSubImage2D(GL_TEXTURE_2D, 0, 0, 0, 0, 0, size.x, size.y);
}

void Gpu::draw_run(const Batch& batch, const Recording::Run& run, Vec2i size, float scale) {
    // Such a batch draws nothing itself. It only refreshes the copy for the batches after it.
    if (batch.reads_screen) return copy_screen(size);
    if (batch.clip) {
        // Rounds both edges instead of the size, so that neighbouring clips meet. At scale 1.25, a
        // clip from 1 to 3 covers pixels 1 to 4, and one that begins at 3 continues at pixel 4.
        Vec2i from = glm::round(batch.clip->pos * scale), to = glm::round(batch.clip->end() * scale);
        // OpenGL rejects a negative size and would keep the previous rectangle.
        Vec2i shown = glm::max(to - from, Vec2i(0));
        glScissor(from.x, from.y, shown.x, shown.y);
    }
    (batch.clip ? glEnable : glDisable)(GL_SCISSOR_TEST);
    if (batch.texture) bind(Unit::picture, GL_TEXTURE_2D, batch.texture->name);
    programs.use(batch.program.get(), batch.texture != nullptr);
    programs.place_mesh(batch.mesh_transform, batch.mesh_tint);

    const Mesh::Data& mesh = batch.mesh ? *batch.mesh : frame_;
    // A mesh is drawn whole, whatever the run says. Otherwise the run selects part of the frame's
    // indices, with its start given in bytes: index 300 is byte 1200.
    int count = batch.mesh ? mesh.index_count : static_cast<int>(run.count);
    glBindVertexArray(mesh.vertex_array);
    glDrawElements(GL_TRIANGLES, count, GL_UNSIGNED_INT,
                   reinterpret_cast<const void*>(batch.mesh ? 0 : run.first * sizeof(std::uint32_t)));
    ++draw_calls;
    triangles += count / 3;
}

// Row 0 is the top row of every picture, including the frame. Only showing it in the window flips it.
void Gpu::draw(Recording& recording, const Texture::Data& into, float scale,
               std::optional<Color> background) {
    const Recording::Sorted& sorted = recording.sorted();
    frame_.fill(recording.corners(), sorted.indices, false);
    pieces += recording.pieces();

    glBindFramebuffer(GL_FRAMEBUFFER, framebuffer_);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, into.name, 0);
    glViewport(0, 0, into.size.x, into.size.y);
    // glClear() obeys the scissor test, so a leftover rectangle would limit the clearing.
    glDisable(GL_SCISSOR_TEST);
    // Without a background, the picture keeps its content and is drawn over.
    if (background) {
        // Premultiplied to match the blending: red 0.8 at alpha 0.5 is stored as 0.4.
        glClearColor(background->r * background->a, background->g * background->a,
                     background->b * background->a, background->a);
        glClear(GL_COLOR_BUFFER_BIT);
    }
    glEnable(GL_BLEND);
    glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    // The extent is in units before scaling: 1920 pixels at scale 1.5 are 1280 units.
    set_view(recording, Vec2(into.size) / scale, scale);
    bind_textures();
    for (const Recording::Run& run : sorted.runs) draw_run(recording.batch(run.batch), run, into.size, scale);
    glDisable(GL_SCISSOR_TEST);
}

}
