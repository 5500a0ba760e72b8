#pragma once

#include "engine/canvas/canvas.hpp"
#include "engine/canvas/mesh.hpp"
#include "engine/canvas/program.hpp"

#include <vector>

namespace qf {

struct Gpu;

// What canvas.glsl makes of a corner; the numbers stand there too.
enum class Look : std::uint8_t { fill, picture, stroke, ring };
constexpr std::uint8_t soft_pixels = 16, jagged_edge = 32, added_light = 128;

// The one vertex format. Colours are straight, 65535 standing for 8, so that tints may brighten.
struct PackedVertex {
    Vec2 place, uv{0, 0};                   // logical pixels; pixels of the page or texture
    std::array<std::uint16_t, 4> region{};  // the picture's place there, in eighths of a pixel
    std::array<std::uint16_t, 4> color{};
    std::uint8_t layer = 0, normal_layer = 0, look = 0;
    Custom custom{};
};

std::array<std::uint16_t, 4> packed(Color color);
std::array<std::uint16_t, 4> packed(Rect region);

// Things that can be drawn in one call.
struct Batch {
    std::shared_ptr<Program::Values> program;  // none: the canvas's own
    std::shared_ptr<Texture::Data> texture;
    std::optional<Rect> clip;  // in logical pixels
    std::shared_ptr<const Mesh::Data> mesh;
    Transform mesh_transform;
    Color mesh_tint;
    bool reads_screen = false;  // draws nothing, but copies what is there so far

    bool operator==(const Batch&) const = default;
};

// Everything said to a canvas, kept in the order of the calls until it is sorted and drawn.
class Recording {
public:
    explicit Recording(Gpu& gpu) : gpu(gpu) { clear(); }
    void clear();

    // Corners go round: upper left, upper right, lower right, lower left.
    static std::array<std::uint32_t, 6> quad_indices(std::uint32_t first) {  // two triangles
        return {first, first + 1, first + 2, first, first + 2, first + 3};
    }
    void quad(std::uint64_t order, std::uint32_t batch, const std::array<PackedVertex, 4>& corners);
    void triangles(std::uint64_t order, std::uint32_t batch, std::span<const PackedVertex> corners,
                   std::span<const std::uint32_t> indices);
    void alone(std::uint64_t order, const Batch& batch);  // a mesh, or reading the screen

    std::uint32_t batch_like(const Batch& batch);
    const Batch& batch(std::uint32_t index) const { return batches_[index]; }

    // Corners that are drawn in one call, in the order in which they are to be seen.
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
