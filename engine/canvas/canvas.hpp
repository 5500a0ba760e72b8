#pragma once

#include "engine/canvas/picture.hpp"
#include "engine/canvas/text_style.hpp"

#include <array>
#include <functional>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <string_view>

// The canvas: each frame, whoever has something to show says so, with a depth and, among bodies, the y of its
// feet. The canvas sorts, batches and draws. There is no tree of drawing nodes.
namespace qf {

class Mesh;          // something drawn once and shown many times: a chunk's ground, its grass
class Program;       // a shader from content/shaders
class RenderTarget;  // a picture that is drawn into
class Texture;       // pixels made while the game runs
class Recording;     // what was said in this frame
struct PackedVertex;

enum class Blend { normal, add };

struct Stroke {
    float width = 1;
    bool smooth = true;  // antialiased
};

// Up to eight numbers that a program finds beside each thing it draws: a rim, a pose, a dye.
using Custom = std::array<float, 8>;

// How a picture that stands in the world is drawn.
struct Sprite {
    bool flip = false;
    Color tint;      // above 1 it brightens
    float turn = 0;  // radians
    Vec2 scale{1, 1};
    std::optional<Vec2> root;  // the point of the picture that lies at its place; its own by default
    Custom custom{};           // for the program that draws it
};

struct Vertex {
    Vec2 place{0, 0};
    Color color;
    Vec2 uv{0, 0};  // logical pixels of the picture
    Custom custom{};
};

// One of many squares that a program of their own draws.
struct Quad {
    Transform transform;  // of the square from -0.5 to 0.5
    Color color;
    Custom custom{};
};

// What all programs see of a picture that is being drawn: `view` in canvas.glsl.
struct View {
    struct Light {
        Vec2 place;
        float radius = 0, energy = 0;
        Color color;
    };

    Transform camera;                    // from the world to the canvas
    float time = 0;                      // seconds
    Color sun;                           // its light; alpha is its height, 0 to 1
    Vec2 sun_direction{0, 1};            // where shadows fall
    std::span<const Light> lights = {};  // in the world; the first 16 count
};

class Canvas {
public:
    Canvas(Recording& recording, Vec2 size, float window_scale);

    // --- state: push() gives back what it was when the answer dies ---
    class Scope;
    [[nodiscard]] Scope push();
    void transform(const Transform& more);                           // below what is in force
    const Transform& transform() const { return state_.transform; }  // from here to logical pixels
    void tint(Color more);
    void blend(Blend blend);
    void clip(Rect rect);                  // narrows; untouched by later turns
    void depth(int depth);                 // lower is drawn first; equal depths keep the order of the calls
    void sort_by(float foot_y);            // among bodies of one depth, who stands lower is in front
    void soft(bool soft);                  // enlarged pictures without hard pixels: glows, masks
    void program(const Program* program);  // draws what follows, with its present values; nullptr: the canvas

    // --- pictures ---
    void sprite(const Picture& picture, Vec2 place, const Sprite& how = {});
    void draw(const Picture& picture, Rect into, Color tint = {}, bool flip = false);
    void tile(const Picture& picture, Rect over, Color tint = {});  // repeated; the last pieces are cut off

    // --- shapes ---
    void rect(Rect rect, Color color);
    void dot(Vec2 at, Color color, float size = 1);         // a square in whole pixels
    void outline(Rect rect, Color color, float width = 1);  // inside the rectangle
    void line(Vec2 from, Vec2 to, Color color, Stroke stroke = {});
    void polyline(std::span<const Vec2> points, Color color, Stroke stroke = {}, bool closed = false);
    void segments(std::span<const Vec2> pairs, Color color, Stroke stroke = {});
    void disk(Vec2 center, float radius, Color color);
    void ring(Vec2 center, float radius, Color color, Stroke stroke = {});
    void arc(Vec2 center, float radius, float from, float to, Color color, Stroke stroke = {});
    void polygon(std::span<const Vec2> outline, Color color);  // any whose edges don't cross
    void triangles(std::span<const Vertex> vertices, std::span<const std::uint16_t> indices,
                   const Picture& picture = {});

    // --- text; `place` is the base line's left end, middle or right end ---
    void text(std::string_view text, Vec2 place, const TextStyle& style);
    void text_lines(std::span<const std::string> lines, Rect into, const TextStyle& style);  // from the top

    // --- what is built once, or drawn by a program of its own ---
    Mesh mesh_of(const std::function<void(Canvas&)>& draw) const;  // no text, clips, programs or textures
    void mesh(const Mesh& mesh, const Program* program = nullptr);
    void quads(const Program& program, std::span<const Quad> quads, const Picture& picture = {});
    void texture(const Texture& texture, Rect into, Color tint = {});
    void target(const RenderTarget& target, Rect into, Color tint = {});

    // Draws into a picture at once, over what it holds unless a background is given.
    void paint(const RenderTarget& target, const std::function<void(Canvas&)>& draw,
               std::optional<Color> background = Color(0, 0, 0, 0));

    // Programs that draw from this depth on, or from here on at the same one, read what is below as `screen`.
    void read_screen();
    void view(const View& view);  // the last one said holds for the whole picture

    Vec2 size() const { return size_; }  // logical pixels, 640 x 360 unless the window asks for more
    float window_scale() const { return window_scale_; }  // window pixels to one logical pixel

private:
    struct State {
        Transform transform;
        Color tint;
        Blend blend = Blend::normal;
        bool soft = false;
        int depth = 0;
        float foot_y = 0;
        std::uint32_t batch = 0;  // of the recording: program and clip
    };

    std::uint64_t order() const;
    float pixel() const;  // the width of a window's pixel where we draw
    PackedVertex filled(Color color) const;
    PackedVertex pictured(const Picture& picture, Color color) const;
    void quad(const Transform& transform, Rect place, Rect uv, PackedVertex corner);
    void letters(std::string_view text, Vec2 place, const TextStyle& style, float outline, Color color);
    void stroke(std::span<const Vec2> points, Color color, Stroke stroke, bool closed);

    State state_;
    Recording& recording_;
    Vec2 size_;
    float window_scale_;
};

// Keeps the canvas's state and gives it back at the end of its life.
class Canvas::Scope {
public:
    explicit Scope(Canvas& canvas) : canvas_(canvas), state_(canvas.state_) {}
    ~Scope() { canvas_.state_ = state_; }
    Scope(const Scope&) = delete;
    Scope& operator=(const Scope&) = delete;

private:
    Canvas& canvas_;
    State state_;
};

inline Canvas::Scope Canvas::push() { return Scope(*this); }

}
