#pragma once

#include "engine/canvas/canvas.hpp"
#include "engine/canvas/mesh.hpp"
#include "engine/canvas/program.hpp"

#include <vector>

namespace qf {

struct Gpu;

// How canvas.glsl draws a vertex; it defines the same numbers.
enum class Look : std::uint8_t { fill, picture, stroke, ring };
constexpr std::uint8_t soft_pixels = 16, jagged_edge = 32, added_light = 128;

// The only vertex format. Colours aren't premultiplied; 65535 stands for 8, so that tints can brighten.
struct PackedVertex {
    Vec2 place, uv{0, 0};                   // in logical pixels; in pixels of the page or texture
    std::array<std::uint16_t, 4> region{};  // the picture's place there, in 1/8 pixels
    std::array<std::uint16_t, 4> color{};
    std::uint8_t layer = 0, normal_layer = 0, look = 0;
    Custom custom{};
};

std::array<std::uint16_t, 4> packed(Color color);
std::array<std::uint16_t, 4> packed(Rect region);

// Things with equal batches can be drawn in one call.
struct Batch {
    std::shared_ptr<Program::Values> program;  // null: the canvas's own
    std::shared_ptr<Texture::Data> texture;
    std::optional<Rect> clip;  // in logical pixels
    std::shared_ptr<const Mesh::Data> mesh;
    Transform mesh_transform;
    Color mesh_tint;
    bool reads_screen = false;  // draws nothing, but copies the frame so far

    bool operator==(const Batch&) const = default;
};

// All calls to a canvas, in their original order until they are sorted and drawn.
class Recording {
public:
    explicit Recording(Gpu& gpu) : gpu(gpu) { clear(); }
    void clear();

    // The corners' order: upper left, upper right, lower right, lower left.
    static std::array<std::uint32_t, 6> quad_indices(std::uint32_t first) {  // as two triangles
        return {first, first + 1, first + 2, first, first + 2, first + 3};
    }
    void quad(std::uint64_t order, std::uint32_t batch, const std::array<PackedVertex, 4>& corners);
    void triangles(std::uint64_t order, std::uint32_t batch, std::span<const PackedVertex> corners,
                   std::span<const std::uint32_t> indices);
    void alone(std::uint64_t order, const Batch& batch);  // a mesh, or a copy of the screen

    std::uint32_t batch_like(const Batch& batch);
    const Batch& batch(std::uint32_t index) const { return batches_[index]; }

    // Indices that are drawn in one call.
    struct Run {
        std::uint32_t batch = 0, first = 0, count = 0;
    };
    struct Sorted {
        std::vector<std::uint32_t> indices;
        std::vector<Run> runs;
    };
    const Sorted& sorted();

    std::span<const PackedVertex> corners() const { return corners_; }
    int pieces() const { return static_cast<int>(pieces_.size()); }

    Gpu& gpu;
    View view;
    std::vector<View::Light> lights;

private:
    struct Piece {
        std::uint64_t order;
        std::uint32_t number, batch, first, count;
    };
    void extend(std::uint64_t order, std::uint32_t batch, std::uint32_t indices);

    std::vector<PackedVertex> corners_;
    std::vector<std::uint32_t> indices_;
    std::vector<Piece> pieces_;
    std::vector<Batch> batches_;
    Sorted sorted_;
};

}
