#include "paint/bodies/small_drawing.hpp"

// The earlier look of some actors, drawn by hand on a few pixels. Players can still choose it.
namespace qf::paint {

namespace {

constexpr Color line{0x0d151a}, burnt_line{0x160a04};

Picture finished(const SmallDrawing& drawing) {
    const Image& image = drawing.image_;
    Image flat(image.width(), image.height());
    for (int y = 0; y < image.height(); ++y)
        for (int x = 0; x < image.width(); ++x)
            if (image.packed(x, y) >> 24) flat.set(x, y, {0.5f, 0.5f, 1, 0});
    return {"", image, flat, {image.width() / 2, image.height() / 2}, 1};
}

// Rows that start at `left` and grow or shrink step by step: all wings here are built of them.
struct Rows {
    int top, count, left, right;
    float left_step, right_step;
};
void rows(SmallDrawing& d, const Rows& r, Color color, std::optional<Color> edge = std::nullopt) {
    for (int i = 0; i < r.count; ++i) {
        int left = r.left + static_cast<int>(std::lround(r.left_step * static_cast<float>(i)));
        int right = r.right + static_cast<int>(std::lround(r.right_step * static_cast<float>(i)));
        d.row(left, right, r.top + i, color);
        if (edge && left <= right) d.dot(left, r.top + i, *edge);
    }
}

void embers(SmallDrawing& d, std::span<const Vec2i> places, int first) {
    for (int i = 0; i < 3; ++i) {
        Vec2i place = places[static_cast<std::size_t>(first + 2 * i) % places.size()];
        d.dot(place.x, place.y, i == 0 ? Color(0xffcf6a) : Color(0xff8a33));
    }
}

// The positions of a wing through a beat; the last frame is like the second.
enum class Beat { raised, level, lowered };
Beat beat_of(int frame) {
    return frame % 4 == 0 ? Beat::raised : frame % 4 == 2 ? Beat::lowered : Beat::level;
}

}

Picture small_hunter(const Moment& moment) {
    constexpr Color hood{0x1d4b56}, hood_shade{0x143741}, hood_light{0x2a6274}, face{0xe8d2b0},
        face_shade{0xcfb28c}, eye{0x14262c}, leg{0x10262c}, boot{0x0b1a1f}, blade{0xdfe8ea}, grip{0x55341f};
    const bool attacks = moment.is("attack"), walks = moment.is("walk");
    const int frame = moment.frame,
              bob = (moment.is("idle") && frame == 1) || (walks && frame % 2 == 1) ? 1 : 0;
    SmallDrawing d(26, 26);
    auto stands = [&](int x) { d.rect(x, 18, 2, 5, leg), d.rect(x, 22, 2, 2, boot); };
    if (walks && frame == 0) {
        stands(8), d.rect(7, 22, 3, 2, boot);
        d.rect(13, 18, 2, 4, leg), d.rect(13, 21, 2, 2, boot);
    } else if (walks && frame == 2) {
        stands(13), d.rect(13, 22, 3, 2, boot);
        d.rect(8, 18, 2, 4, leg), d.rect(7, 21, 2, 2, boot);
    } else {
        stands(9), stands(12);
    }
    d.rect(8, 10 + bob, 6, 3, hood), d.rect(7, 13 + bob, 8, 3, hood), d.rect(7, 16 + bob, 8, 2, hood_shade);
    d.rect(7, 13 + bob, 2, 3, hood_shade);
    d.dots({{13, 10 + bob}, {13, 13 + bob}}, hood_light);
    d.row(9, 12, 3 + bob, hood), d.rect(8, 4 + bob, 6, 6, hood), d.rect(8, 4 + bob, 2, 5, hood_shade),
        d.row(9, 12, 9 + bob, hood_shade);
    d.row(10, 12, 3 + bob, hood_light);
    d.rect(11, 5 + bob, 3, 3, face);
    d.dot(11, 7 + bob, face_shade), d.dot(12, 6 + bob, eye), d.dot(13, 4 + bob, hood_shade);
    if (attacks && frame == 0) {
        d.dots({{14, 11}, {15, 10}}, hood_shade), d.dot(16, 8, grip);
        d.rect(16, 5, 1, 3, blade), d.dot(17, 4, Color(0xffffff));
    } else if (attacks) {
        d.dots({{14, 12}, {15, 12}}, hood_shade), d.dot(16, 12, grip);
        d.row(17, 20, 12, blade), d.dot(20, 12, Color(0xffffff));
    } else {
        d.dots({{14, 13 + bob}, {15, 13 + bob}}, hood_shade), d.dot(16, 14 + bob, grip);
        d.dots({{17, 15 + bob}, {18, 16 + bob}, {19, 17 + bob}}, blade);
    }
    d.shade_edges(0.16f);
    d.dot(12, 12 + bob, Color(0x6fe3ff)), d.dot(12, 13 + bob, Color(0x2e6b76));
    d.outline(line);
    if (attacks && frame == 1)
        d.dots({{21, 8}, {22, 9}, {23, 11}, {23, 13}, {22, 15}, {21, 16}}, {0.75f, 0.96f, 1, 0.5f});
    return finished(d);
}

Picture small_stalker(const Moment& moment) {
    constexpr Color body{0x372c4e}, light{0x4b3d68}, mid{0x2e2542}, dark{0x241c33}, eye{0xcf9dff};
    const Color brow = light.mixed(eye, 0.45f);
    const bool lunges = moment.is("lunge"), walks = moment.is("walk");
    const int frame = moment.frame;
    SmallDrawing d(24, 14);
    if (lunges && frame == 1) {  // the leap
        d.row(0, 3, 6, dark), d.row(4, 16, 5, light), d.rect(3, 6, 15, 3, body), d.row(4, 16, 9, dark);
        d.rect(17, 4, 6, 2, light), d.rect(17, 5, 7, 2, body), d.row(18, 22, 7, dark), d.dot(19, 5, mid);
        d.shade_edges(0.18f);
        d.dots({{19, 4}, {21, 4}}, eye), d.dots({{19, 3}, {21, 3}}, brow);
        for (int x : {7, 9, 14, 16}) d.rect(x, 10, 1, 2, dark);
        d.outline(line);
        return finished(d);
    }
    const int y = lunges ? 2 : moment.is("idle") && frame == 1 ? 1 : 0;
    d.dots({{1, 4 + y}, {2, 5 + y}, {3, 6 + y}, {4, 6 + y}}, dark);
    d.row(6, 15, 4 + y, light), d.rect(5, 5 + y, 12, 4, body), d.row(6, 15, 8 + y, mid),
        d.row(6, 15, 9 + y, dark);
    d.dots({{8, 3 + y}, {12, 3 + y}}, dark);
    d.rect(16, 3 + y, 5, 2, light), d.rect(16, 4 + y, 6, 3, body), d.row(16, 22, 6 + y, body),
        d.row(17, 21, 7 + y, dark);
    d.shade_edges(0.18f);
    d.dots({{18, 4 + y}, {20, 4 + y}}, eye), d.dots({{18, 3 + y}, {20, 3 + y}}, brow);
    std::array<int, 4> legs{6, 9, 13, 16}, lift{0, 0, 0, 0};
    if (walks && frame == 0) legs = {5, 10, 12, 17}, lift = {0, 1, 0, 1};
    if (walks && frame == 2) legs = {7, 9, 14, 16}, lift = {1, 0, 1, 0};
    for (std::size_t i = 0; i < legs.size(); ++i)
        d.rect(legs[i], 10, 1, std::max(3 - lift[i] - (lunges ? 1 : 0), 1), dark);
    d.outline(line);
    return finished(d);
}

Picture small_wisp(const Moment& moment) {
    const bool flares = moment.is("lunge"), second = moment.frame == 1;
    const Color edge(flares ? 0x7a5fd8 : 0x5e46b8), mid(flares ? 0xbda6ff : 0x8e6cf0),
        core(flares ? 0xffffff : 0xd9c8ff), eyes(flares ? 0x241245 : 0x3a2470);
    const float radius = second ? 5.0f : 4.2f;
    SmallDrawing d(18, 14);
    d.ellipse({11.5f, 7}, Vec2(radius, 0.9f * radius), edge);
    d.ellipse({11.5f, 7}, Vec2(0.66f, 0.6f) * radius, mid);
    d.ellipse({10.9f, 6.2f}, Vec2(0.34f, 0.3f) * radius, core);
    d.dots({{10, 6}, {12, 6}}, eyes);
    d.dot(10, 5, Color(0x7fe7ff)), d.dot(12, 8, Color(second ? 0x7fe7ff : 0x59d6e6));
    const std::array<Vec2i, 3> trail = second ? std::array<Vec2i, 3>{{{5, 8}, {3, 6}, {1, 8}}}
                                              : std::array<Vec2i, 3>{{{5, 6}, {4, 8}, {2, 7}}};
    const std::array<float, 3> faint{0.85f, 0.63f, 0.41f};
    for (std::size_t i = 0; i < 3; ++i) d.dot(trail[i].x, trail[i].y, {0.62f, 0.52f, 0.95f, faint[i]});
    d.outline(Color(0x140b26));
    return finished(d);
}

Picture small_matriarch(const Moment& moment) {
    constexpr Color body{0xa8481a}, light{0xd06828}, dark{0x6e2c0e}, wing{0x8a3a12}, far_wing{0x5e250b},
        edge{0xe07030}, stripe{0xe88a45}, beak{0xd89040}, beak_shade{0x8a5a20}, eye{0xffd166},
        pupil{0x2a1206};
    const bool strikes = moment.is("attack") || moment.is("lunge");
    const Beat beat = beat_of(moment.frame);
    const int out = strikes ? 2 : 0;
    SmallDrawing d(48, 36);
    if (strikes)
        rows(d, {6, 7, 16, 27, 1, 1}, far_wing);
    else if (beat == Beat::raised)
        rows(d, {8, 8, 25, 37, 0.6f, -0.9f}, far_wing);
    else if (beat == Beat::level)
        rows(d, {14, 3, 29, 41, 0, -2}, far_wing);
    else
        rows(d, {17, 6, 29, 37, 0.6f, -0.8f}, far_wing);
    for (int i = 0; i < 5; ++i) d.row(12 + 2 * std::abs(i - 2), 18, 20 + i, body);
    d.dot(12, 22, edge);
    d.ellipse({26, 22}, {9.5f, 6}, body), d.ellipse({26, 20}, {7.5f, 3.5f}, light),
        d.ellipse({25, 18.8f}, {5.5f, 1.4f}, stripe);
    d.ellipse({26, 25.5f}, {6.5f, 2.2f}, dark);
    d.ellipse(Vec2(32 + out, 19), {3.5f, 3}, body), d.ellipse(Vec2(36 + out, 16), {4, 3.6f}, body),
        d.ellipse(Vec2(35 + out, 14.8f), {2.6f, 1.6f}, light);
    d.dots({{34 + out, 12}, {36 + out, 11}}, edge), d.dot(35 + out, 12, wing);
    if (strikes) {
        d.row(40 + out, 44 + out, 15, beak), d.row(40 + out, 42 + out, 16, beak_shade),
            d.row(40 + out, 43 + out, 17, beak);
    } else {
        d.row(40, 43, 16, beak), d.row(40, 44, 17, beak), d.dots({{44, 18}, {43, 18}}, beak_shade);
    }
    d.dot(36 + out, 15, pupil), d.dot(37 + out, 15, eye), d.dot(37 + out, 14, light.mixed(eye, 0.5f));
    if (strikes)
        rows(d, {7 + 2 * moment.frame, 10, 8, 17, 1.6f, 0.9f}, wing, edge);
    else if (beat == Beat::raised)
        rows(d, {7, 11, 10, 19, 1.0f, 0.9f}, wing, edge);
    else if (beat == Beat::level)
        rows(d, {15, 4, 9, 25, 2, 0}, wing, edge), d.dot(8, 15, edge);
    else
        rows(d, {17, 9, 18, 28, 0.5f, -0.5f}, wing, edge);
    d.shade_edges(0.14f);
    d.outline(burnt_line);
    constexpr std::array<Vec2i, 6> sparks{{{20, 27}, {31, 24}, {24, 14}, {18, 20}, {29, 27}, {22, 18}}};
    embers(d, sparks, 2 * (moment.frame % 4) + (strikes ? 1 : 0));
    return finished(d);
}

Picture small_drake(const Moment& moment) {
    constexpr Color mid{0xb34f16}, light{0xe07a30}, dark{0x77270a}, deep{0x531806}, belly{0xc68d52},
        belly_shade{0x96602e}, skin{0x7c250b}, skin_shade{0x511605}, bone{0xd06828}, horn{0xe8d9c0},
        horn_shade{0xa8906c}, leather{0x3a2413}, leather_light{0x6e4526}, cloth{0x1d4b56}, buckle{0xc8a441},
        eye{0xffd166}, pupil{0x2a1206}, glint{0xff8a33};
    const bool idles = moment.is("idle");
    const int frame = moment.frame, droop = idles && frame == 1 ? 1 : 0,
              sway = frame == 1             ? 1
                     : !idles && frame == 3 ? -1
                                            : 0;
    const Beat beat = idles ? Beat::level : beat_of(frame);
    SmallDrawing d(56, 44);
    if (beat == Beat::raised)
        rows(d, {6, 9, 26, 42, 0.5f, -1}, skin_shade);
    else if (beat == Beat::level)
        rows(d, {12 + droop, 3, 28, 42, 0, -2}, skin_shade);
    else
        rows(d, {16, 5, 29, 40, 0.7f, -1}, skin_shade);
    for (int i = 0; i < 4; ++i)
        d.row(8 + i, 17, 20 + i, mid), d.row(2 + 2 * i, 9 + i, 20 + i + sway, i < 2 ? mid : dark);
    d.ellipse({20, 25}, {4, 3.2f}, dark), d.ellipse({19.5f, 24}, {2.6f, 1.8f}, mid);
    for (int x : {18, 31}) d.rect(x, 28, 2, 3, dark), d.row(x, x + 1, 31, horn_shade);
    d.ellipse({26, 22}, {11, 6.2f}, mid), d.ellipse({33.5f, 23}, {4.5f, 5.4f}, mid),
        d.ellipse({25, 19.5f}, {9, 3}, light);
    d.ellipse({27, 26.5f}, {8.5f, 2.5f}, belly);
    for (int i = 0; i < 5; ++i) d.dot(20 + 3 * i, 27, belly_shade);
    d.row(21, 33, 25, belly_shade);
    d.dots({{18, 17}, {32, 16}, {35, 17}}, dark);
    d.ellipse({34, 17}, {3.6f, 4}, mid), d.ellipse({37, 13}, {3.2f, 3.6f}, mid),
        d.ellipse({39, 11}, {3, 3}, mid), d.ellipse({35.5f, 14}, {1.4f, 3}, light);
    d.rect(39, 7, 6, 5, mid), d.rect(45, 8, 8, 2, mid), d.row(40, 50, 7, light), d.row(44, 50, 10, dark),
        d.row(42, 48, 11, dark);
    d.dots({{46, 11}, {49, 11}}, horn), d.dot(52, 8, deep), d.dot(44, 12, horn_shade);
    for (int i = 0; i < 4; ++i)
        d.dot(39 - i, 6 - i, i < 3 ? horn : horn_shade), d.dot(42 - i / 2, 6 - i, i < 3 ? horn : horn_shade);
    d.rect(22, 15, 9, 2, leather), d.row(22, 30, 14, leather_light), d.row(21, 31, 17, cloth),
        d.rect(26, 18, 1, 8, leather), d.dot(26, 26, buckle);
    if (beat == Beat::raised) {
        rows(d, {2, 14, 14, 22, 0.3f, 0.1f}, skin, skin_shade);
        for (int i = 0; i < 13; ++i) d.dot(16 + i / 2, 2 + i, bone);
        d.dots({{18, 5}, {19, 7}, {17, 9}, {18, 11}, {20, 9}, {21, 12}}, bone), d.dot(17, 1, horn);
    } else if (beat == Beat::level) {
        rows(d, {11 + droop, 6, 3, 20, 3, 0}, skin, skin_shade);
        d.row(4, 20, 10 + droop, bone), d.row(7, 20, 11 + droop, bone), d.dot(2, 9 + droop, horn);
    } else {
        rows(d, {16, 11, 15, 24, 0.2f, -0.4f}, skin, skin_shade);
        for (int i = 0; i < 10; ++i) d.dot(22 - i / 2, 16 + i, bone);
        d.dots({{19, 18}, {18, 20}, {17, 22}, {17, 24}}, bone), d.dot(15, 27, horn);
    }
    d.shade_edges(0.15f);
    d.dot(42, 8, pupil), d.dot(43, 8, eye), d.dot(43, 7, light.mixed(eye, 0.55f));
    d.dots({{50, 10}, {38, 15}}, glint);
    constexpr std::array<Vec2i, 7> sparks{
        {{24, 20}, {30, 22}, {35, 20}, {21, 23}, {28, 26}, {33, 25}, {37, 12}}};
    embers(d, sparks, 3 * frame + (idles ? 1 : 0));
    d.outline(burnt_line);
    return finished(d);
}

std::vector<Body> small_actors() {
    auto actor = [](std::string name, Vec2 size, std::vector<Clip> clips, Picture (*draw)(const Moment&)) {
        Body body;
        body.set.name = "drawn_" + std::move(name);
        body.set.width = size.x, body.set.height = size.y;
        body.set.clips = std::move(clips);
        body.draw = draw;
        return body;
    };
    std::vector<Body> all{
        actor("hunter", {26, 26},
              {clip("idle", 2, 2.2f, true), clip("walk", 4, 8, true), clip("attack", 2, 12)}, small_hunter),
        actor("stalker", {24, 14},
              {clip("idle", 2, 2.5f, true), clip("walk", 4, 9, true), clip("lunge", 2, 8)}, small_stalker),
        actor("wisp", {18, 14}, {clip("idle", 2, 3, true), clip("walk", 2, 4, true), clip("lunge", 2, 10)},
              small_wisp),
        actor("matriarch", {48, 36},
              {clip("idle", 4, 6, true), clip("fly", 4, 7, true), clip("walk", 4, 7, true),
               clip("attack", 2, 8), clip("lunge", 2, 8)},
              small_matriarch),
        actor("drake", {56, 44},
              {clip("fly", 4, 7, true), clip("walk", 4, 7, true), clip("idle", 3, 3, true)}, small_drake)};
    all[0].set.armor_hunter_rig = HunterRig::baseline;
    return all;
}

}
