#pragma once

#include "engine/canvas/picture.hpp"
#include "engine/canvas/text_style.hpp"

#include <array>
#include <memory>
#include <optional>
#include <span>

// The canvas: each frame, whoever has something to show says so, with a depth and, among bodies, the y of its feet.
// The canvas sorts, batches and draws. There is no tree of drawing nodes.
namespace qf {

class Mesh;      // triangles built once: a chunk's ground, its grass
class Program;   // a shader from content/shaders
class Target;    // a picture that is drawn into

enum class Blend { normal, add };

struct Stroke {
    float width = 1;
    bool smooth = true;  // antialiased
};

// How a picture that stands in the world is drawn.
struct Sprite {
    bool flip = false;
    Color tint;                            // above 1 it brightens
    float turn = 0;                        // radians
    Vec2 scale{1, 1};
    std::optional<Vec2> root;              // the point of the picture that lies at its place; its own by default
    std::array<float, 4> custom{0, 0, 0, 0};  // for the program that draws it
};

struct Vertex {
    Vec2 place{0, 0};
    Color color;
    Vec2 uv{0, 0};  // logical pixels of the picture
};

// One of many squares drawn in one call by a program of their own.
struct Quad {
    Transform transform;  // of the square from -0.5 to 0.5
    Color color;
    std::array<float, 4> custom{0, 0, 0, 0};
};

class Canvas {
public:
    // --- state: push() gives back what it was when the answer dies ---
    class Scope;
    [[nodiscard]] Scope push();
    void transform(const Transform& more);   // below what is in force
    void tint(Color more);
    void blend(Blend blend);
    void clip(Rect rect);                    // narrows; untouched by later turns
    void depth(int depth);                   // lower is drawn first; equal depths keep the order of the calls
    void sort_by(float foot_y);              // among bodies of one depth, who stands lower is in front

    // --- pictures ---
    void sprite(const Picture& picture, Vec2 place, const Sprite& how = {});
    void draw(const Picture& picture, Rect into, Color tint = {}, bool flip = false);
    void nine_patch(const Picture& picture, float border, Rect into, Color tint = {}, bool tile_edges = false);

    // --- shapes ---
    void rect(Rect rect, Color color);
    void outline(Rect rect, Color color, float width = 1);       // inside the rectangle
    void line(Vec2 from, Vec2 to, Color color, Stroke stroke = {});
    void polyline(std::span<const Vec2> points, Color color, Stroke stroke = {}, bool closed = false);
    void segments(std::span<const Vec2> pairs, Color color, Stroke stroke = {});
    void disk(Vec2 center, float radius, Color color);
    void ring(Vec2 center, float radius, Color color, Stroke stroke = {});
    void arc(Vec2 center, float radius, float from, float to, Color color, Stroke stroke = {});
    void polygon(std::span<const Vec2> convex, Color color);
    void triangles(std::span<const Vertex> vertices, std::span<const std::uint16_t> indices,
                   const Picture& picture = {});

    // --- text; `place` is the base line's left end, middle or right end ---
    void text(std::string_view text, Vec2 place, const TextStyle& style);
    void text_lines(std::span<const std::string> lines, Rect into, const TextStyle& style);  // from the top

    // --- what is built once, or drawn by a program of its own ---
    void mesh(const Mesh& mesh, const Program* program = nullptr);
    void quads(const Program& program, std::span<const Quad> quads, const Picture& picture = {});
    void target(const Target& target, Rect into, Color tint = {});

    Vec2 size() const;          // logical pixels, 640 x 360 unless the window asks for more
    float window_scale() const; // window pixels to one logical pixel
};

}
