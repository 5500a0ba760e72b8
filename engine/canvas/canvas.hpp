#pragma once

#include "engine/canvas/picture.hpp"
#include "engine/canvas/text_style.hpp"

#include <array>
#include <functional>
#include <limits>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <string_view>

// Each frame, everything visible is drawn by calls to the canvas, with a depth and, for bodies, the y of
// their feet. The canvas sorts these calls, batches them and draws them. There is no tree of nodes.
namespace qf {

class Mesh;          // drawn once and shown many times: a chunk's ground, its grass
class Program;       // a shader from content/shaders
class RenderTarget;  // a picture that can be drawn into
class Texture;       // pixels created at run time
class Recording;     // the calls of one frame
struct PackedVertex;

enum class Blend { normal, add };

struct Stroke {
    float width = 1;
    bool smooth = true;  // antialiased
};

// Up to eight numbers that a program receives with each thing it draws: a rim, a pose, a dye.
using Custom = std::array<float, 8>;

// How to draw a picture in the world.
struct Sprite {
    bool flip = false;
    Color tint;      // above 1 brightens
    float turn = 0;  // radians
    Vec2 scale{1, 1};
    std::optional<Vec2> root;  // the picture's point that is put at the given place; by default, its own root
    Custom custom{};           // for the program in use
};

struct Vertex {
    Vec2 place{0, 0};
    Color color;
    Vec2 uv{0, 0};  // logical pixels of the picture
    Custom custom{};
};

// A depth at which bodies stand: those whose feet have a greater y are in front of the others. Flat things of
// an equal depth lie below all of them.
struct StandingDepth {
    int value = 0;
};

// One of many squares drawn by a custom program.
struct Quad {
    Transform transform;  // of the square from -0.5 to 0.5
    Color color;
    Custom custom{};
};

// What every program knows about the frame being drawn: `view` in canvas.glsl.
struct View {
    struct Light {
        Vec2 place;
        float radius = 0, energy = 0;
        Color color;
    };

    Transform camera;                    // from world to canvas
    float time = 0;                      // seconds
    Color sun;                           // the colour of its light; alpha is its height, 0 to 1
    Vec2 sun_direction{0, 1};            // the direction in which shadows fall
    std::span<const Light> lights = {};  // in the world; only the first 16 are used
};

class Canvas {
public:
    Canvas(Recording& recording, Vec2 size, float window_scale);

    // --- state: the scope that push() returns restores it when destroyed ---
    class Scope;
    [[nodiscard]] Scope push();
    void transform(const Transform& more);                           // relative to the current one
    const Transform& transform() const { return state_.transform; }  // from here to logical pixels
    void tint(Color more);
    void blend(Blend blend);
    void clip(Rect rect);   // narrows the current one; later rotations don't affect it
    void depth(int depth);  // lower is drawn first; equal depths keep the order of the calls
    void depth(StandingDepth depth, float foot_y);
    void soft(bool soft);                  // smooths enlarged pictures: glows, masks
    void program(const Program* program);  // for what follows, with its current values; null: the default

    // --- pictures ---
    void sprite(const Picture& picture, Vec2 place, const Sprite& how = {});
    void draw(const Picture& picture, Rect into, Color tint = {}, bool flip = false);
    void tile(const Picture& picture, Rect over, Color tint = {});  // repeated; cut off at the end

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
    void polygon(std::span<const Vec2> outline, Color color);  // any outline that doesn't cross itself
    void triangles(std::span<const Vertex> vertices, std::span<const std::uint16_t> indices,
                   const Picture& picture = {});

    // --- text; `place` is the left end, middle or right end of the baseline ---
    void text(std::string_view text, Vec2 place, const TextStyle& style);
    // The first line is at the top of `into`.
    void text_lines(std::span<const std::string> lines, Rect into, const TextStyle& style);

    // --- prebuilt things, and custom programs ---
    // `draw` must not use text, clips, programs or textures.
    Mesh mesh_of(const std::function<void(Canvas&)>& draw) const;
    void mesh(const Mesh& mesh, const Program* program = nullptr);
    void quads(const Program& program, std::span<const Quad> quads, const Picture& picture = {});
    void texture(const Texture& texture, Rect into, Color tint = {});
    void target(const RenderTarget& target, Rect into, Color tint = {});

    // Draws into a picture immediately. Its old content is kept only if `background` is nullopt.
    void paint(const RenderTarget& target, const std::function<void(Canvas&)>& draw,
               std::optional<Color> background = Color(0, 0, 0, 0));

    // Lets programs read as `screen` what is drawn below this depth, or before this call at the same depth.
    void read_screen();
    void view(const View& view);  // the last call applies to the whole frame

    Vec2 size() const { return size_; }  // logical pixels: 640 x 360, unless the window asks for more
    float window_scale() const { return window_scale_; }  // window pixels per logical pixel

private:
    static constexpr float flat = -std::numeric_limits<float>::infinity();

    struct State {
        Transform transform;
        Color tint;
        Blend blend = Blend::normal;
        bool soft = false;
        int depth = 0;
        float foot_y = flat;
        std::uint32_t batch = 0;  // index in the recording: program and clip
    };

    std::uint64_t order() const;
    float pixel() const;  // the width of a window pixel in the current transform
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

// Stores the canvas's state and restores it when destroyed.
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
