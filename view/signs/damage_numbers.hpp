#pragma once

#include "engine/canvas/canvas.hpp"
#include "game/stage/stage.hpp"
#include "view/kit/pool.hpp"
#include "view/kit/theme.hpp"
#include "view/world/camera.hpp"

namespace qf {

// Gold that has reached its hunter. Several amounts add up to one sum, which grows while they arrive.
struct GoldArrived {
    Vec2 at{0, 0};
    int amount = 0;
};

// Numbers and words that rise from bodies that are hit, healed or strengthened. Words that many say at once
// are written once.
class DamageNumbers {
public:
    static constexpr std::size_t capacity = 48;

    explicit DamageNumbers(Stage& stage, BodyId watched = 0);

    EffectsQuality quality;
    float over_head = 0;   // pixels that something else takes there
    bool compact = false;  // for duels that are only watched: small, short and close together, without words

    void step(float seconds);
    // Sets the point of view, in each frame. No label covers the player's own hunter: what happens to them is
    // written over their head, everything else beside them.
    void set_camera(const Camera& camera, std::optional<Vec2> hunter = {});
    void draw(Canvas& canvas) const;  // on the screen, where they keep their size

    struct Label {
        Vec2 at{0, 0};
        std::string text;
        Color colour;
        bool is_number = false, crit = false;
        bool minor = false;              // one of many: small and faint
        float stagger = 0, scatter = 0;  // pixels higher, and aside by the end
        float aside = 0;                 // pixels aside from the beginning, to make room for others
        float life = 0, age = 0;
        float rises_s = 1;  // words stay for longer: until they can be read

        float text_size = theme::size_body;
        int gold = 0;  // the sum, if it counts gold

        float share() const { return age / life; }
        float risen() const;  // pixels since it began
    };
    std::span<const Label> labels() const { return labels_; }
    std::size_t peak() const { return peak_; }

private:
    void add(Label label);
    void say(Label label);
    void add_up(const GoldArrived& told);
    bool is_alive(const Label& label) const { return label.age < label.life; }
    bool is_crowded() const;
    bool befalls_hunter(const Label& label) const;
    float beside_hunter(const Label& label) const;
    float free_place(const Label& label) const;
    float free_height(const Label& label) const;
    float width_of(const Label& label) const;
    Vec2 begins_at(const Label& label) const;    // on the canvas
    float digit_size(const Label& label) const;  // how large each of its pixels is
    void draw_number(Canvas& canvas, const Label& label, Vec2 at, float alpha) const;

    std::array<Label, capacity> labels_;
    std::size_t next_ = 0, stacked_ = 0, peak_ = 0;
    float since_last_s_ = 1;
    Camera camera_;
    std::optional<Vec2> hunter_;
    Rng rng_{11};
    std::array<Connection, 5> connections_;
};

// 999, 1k, 1.5k
std::string abbreviated(float amount);

}
