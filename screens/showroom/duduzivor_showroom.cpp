/*
 * Shows five pieces of art, one per page, in a small lit scene. select() is the centre: the
 * buttons, the digit keys and the constructor all go through it, and it resets the time, fits the
 * art into its box and rebuilds the controls. Each frame then moves time_s_ on, which drives both
 * the animations and the lights. draw() paints from back to front: backdrop, art, light, hunter,
 * and the controls on top. Where a picture is missing, a plain block or a notice takes its place.
 */
#include "screens/showroom/duduzivor_showroom.hpp"

#include "engine/base/log.hpp"
#include "engine/ui/button.hpp"
#include "engine/ui/label.hpp"
#include "engine/ui/page.hpp"
#include "engine/ui/shapes.hpp"
#include "game/content/tiles.hpp"
#include "game/hunter/dressing.hpp"
#include "screens/showroom/showroom_light.hpp"
#include "view/bodies/body_pictures.hpp"
#include "view/kit/depths.hpp"
#include "view/kit/theme.hpp"

#include <fmt/format.h>

namespace qf {

using namespace ui;
using lang::t;

namespace {

constexpr Vec2 canvas_size{640, 360}, center{320, 250}, hunter_feet{416, 278};

// What a page shows, its largest size, and where its feet are.
struct Exhibit {
    std::string_view name, picture;  // empty for the wyrm, which is drawn as a body
    Vec2 box, feet;
    bool concept_only;
    Color floor;
};
// Indexed by Page, so the order must match that enum; the digit keys and the buttons follow it
// too. The last two have no floor colour because draw_backdrop() returns before it draws a floor
// for them.
const std::array<Exhibit, DuduzivorShowroom::page_count> pieces{
    {{"gate", "showroom/gate", {350, 223}, center, false, Color(0x60565d)},
     {"shrine", "showroom/shrine", {270, 205}, center, false, Color(0x565474)},
     {"wyrm", "", {250, 176}, center, true, Color(0x516777)},
     {"obol", "showroom/obol", {218, 218}, {240, 272}, true, {}},
     {"lookout", "chronicle/lookout", canvas_size, {320, 360}, true, {}}}};

// The name is also the button's name and appears in state_lines(), so renaming a piece changes its
// text key as well.
std::string text_key(const Exhibit& piece) { return fmt::format("review_duduzivor_{}", piece.name); }

// Each clip takes one second, so that it starts again with the page's loop.
void hold_at(AnimState& anim, float time_s) {
    // An animation without a set or without an idle clip is left as it is.
    const Clip* clip = anim.set() ? anim.set()->clip_or_donor("idle") : nullptr;
    if (!clip) return;
    const auto frames = static_cast<int>(clip->frames.size());
    // The time is turned into a frame number and wrapped. With 8 frames, 0.3 s gives frame 2, and
    // 1.5 s gives 12, which wraps to 4.
    anim.hold(static_cast<int>(time_s * static_cast<float>(frames)) % frames);
}

void draw_chips(Canvas& canvas, Vec2 at) {
    constexpr Color stone(0x191521), edge(0x605065);
    const auto chip = [&](Vec2 p, float width, float height) {
        // Starts at the lower left and goes round over the top. For a width of 9 and a height of
        // 2, the lit edge between the second and third points runs from (1, -2) to (5, -4).
        const std::array<Vec2, 5> outline{p + Vec2(-2, 3), p + Vec2(1, -height),
                                          p + Vec2(width - 4, -height - 2), p + Vec2(width, 2),
                                          p + Vec2(width - 3, 5)};
        canvas.polygon(outline, stone);
        canvas.line(outline[1], outline[2], edge);
    };
    chip(at, 9, 2);
    chip(at + Vec2(-8, 3), 5, 0);
    chip(at + Vec2(12, 4), 6, 1);
}

}

// --- the controls ---

class DuduzivorShowroom::Controls : public ui::Page {
public:
    explicit Controls(DuduzivorShowroom& room) : room_(room) {}

private:
    void build() override {
        // On the canvas of 640×360 this leaves a margin of 8 at the left, right and bottom.
        auto& bar = add<Panel>().anchored(Anchor::point({0, 0}, {8, 324})).exactly(624, 28).add<Row>(8);
        for (int i = 0; i < page_count; ++i)
            bar.add<Button>(t(text_key(pieces[static_cast<std::size_t>(i)])))
                .choice("page", i == room_.page_)
                .named(pieces[static_cast<std::size_t>(i)].name)
                .restyle(theme::navigation())
                .on_press([this, i] { room_.select(static_cast<DuduzivorShowroom::Page>(i)); });
        // An empty label takes up the spare width and pushes the back button to the right end.
        bar.add<Label>().wide();
        bar.add<Button>(t("opt_back")).named("ShowroomBack").on_press([this] { room_.go("title"); });
        add_status();
        if (room_.page_ == obol) add_samples();
    }
    void add_status() {
        // A missing picture matters more than the concept note, so its text wins when both apply.
        const bool idea = pieces[static_cast<std::size_t>(room_.page_)].concept_only;
        if (!room_.has_art() || idea)
            add<Panel>()
                .anchored(Anchor::point({0, 0}, {8, 8}))
                .add<Label>(t(room_.has_art() ? "review_duduzivor_concept" : "review_duduzivor_missing"));
    }
    // The icon in its real size, as in the bag, and enlarged four times.
    void add_samples() {
        constexpr float place = 56;
        const Picture icon = picture("icons/tollkeepers_coin/14");
        auto& rows = add<Panel>().anchored(Anchor::point({0, 0}, {423, 103})).add<Column>(8);
        rows.add<Label>(t("review_duduzivor_inventory_size"));
        auto& samples = rows.add<Row>(12);
        for (int zoom : {1, 4}) {
            auto& sample = samples.add<Column>(4);
            sample
                .add<Drawing>([icon, zoom](Canvas& canvas, Rect at) {
                    // The picture keeps its own size times the zoom, whatever the box. An icon 14
                    // wide would just fill the 56 at zoom 4. Rounding puts its corner on a whole
                    // canvas unit.
                    const Vec2 size = icon.size * static_cast<float>(zoom);
                    canvas.draw(icon, {glm::round(at.center() - size / 2.0f), size});
                })
                .min_size(place, place);
            sample.add<Label>(fmt::format("{}×", zoom)).align(Placing::center);
        }
    }

    DuduzivorShowroom& room_;
};

// --- choosing ---

DuduzivorShowroom::DuduzivorShowroom(const ScreenNeeds& needs)
    : needs_(needs), wyrm_(frame_set("ashen_thundercrest_wyrm")) {
    // The hunter wears the default class's look and doesn't depend on the player's own. It is
    // flipped because it stands to the right of the piece.
    WornLook worn;
    worn.class_id = default_class;
    hunter_ = standing_hunter(worn);
    hunter_.body.place.flip = true;
    wyrm_.play("idle");
    Controls& page = controls.root().add<Controls>(*this);
    // Must be set before select(), which refreshes the controls through this pointer. The hunter
    // and the wyrm are also ready by then, since select() poses them.
    controls_ = &page;
    select(gate);
    controls.focus(pieces.front().name);
}

void DuduzivorShowroom::select(Page page) {
    constexpr Rect placeholder{{208, 107}, {224, 143}};
    // Comes first because art() and has_art() look at page_.
    page_ = page;
    // Puts the wyrm on its first frame before it is measured, so its box doesn't depend on when
    // the page was opened.
    pose(0);
    const Exhibit& piece = pieces[static_cast<std::size_t>(page)];
    // The placeholder stands on the same spot as the art of the first three pages: its middle is
    // at x 320 and its bottom at y 250.
    architecture_ = has_art() ? standing(art().size, piece.box, piece.feet) : placeholder;
    if (!has_art()) log::warning(fmt::format("Showroom alpha asset unavailable: {}", piece.picture));
    controls_->refresh();
}

void DuduzivorShowroom::pose(float time_s) {
    // Wrapped to the loop, so the time stays small however long a page is open.
    time_s_ = std::fmod(time_s, showroom_loop_s);
    hold_at(hunter_.body.anim, time_s_);
    hold_at(wyrm_, time_s_);
}

Rect DuduzivorShowroom::standing(Vec2 size, Vec2 box, Vec2 feet) {
    // The smaller ratio fits the art into the box without distortion, and small art is enlarged.
    // For the gate, a picture of 100×50 has the ratios 3.5 and 4.46; it becomes 350×175 at (145,
    // 75), with its bottom at the feet's y of 250.
    const Vec2 shown = glm::round(size * std::min(box.x / size.x, box.y / size.y));
    return {glm::round(feet - Vec2(shown.x / 2, shown.y)), shown};
}

Picture DuduzivorShowroom::art() const {
    const std::string_view name = pieces[static_cast<std::size_t>(page_)].picture;
    // The wyrm has no picture name; its art is the frame it is held at, so this result changes
    // with the time.
    return name.empty() ? picture_of(wyrm_) : picture(name);
}

// A picture that couldn't be found counts as one without width.
bool DuduzivorShowroom::has_art() const { return art().pixels.size.x > 0; }

// --- input and time ---

void DuduzivorShowroom::game_input(InputEvent& event) {
    // Releases and repeats are ignored and stay untaken for others.
    if (!event.pressed || event.repeat) return;
    // The distance from the 1 key is the page: 1 gives 0, the gate, and 5 gives 4, the lookout.
    // Other keys fall outside the range, and events that aren't keys are ruled out by the check of
    // kind below.
    const int digit = static_cast<int>(event.key) - static_cast<int>(Key::digit_1);
    if (needs_.devices.input.actions.matches(event, "ui_cancel")) {
        go("title");
        event.taken = true;
    } else if (event.kind == InputEvent::Kind::key && digit >= 0 && digit < page_count) {
        select(static_cast<Page>(digit));
        event.taken = true;
    }
}

void DuduzivorShowroom::frame_step(const FrameTime& time) {
    ControlScreen::frame_step(time);
    // The lookout is a still picture, so its time stays at the 0 that select() set.
    if (page_ != lookout) pose(time_s_ + static_cast<float>(time.seconds));
}

// --- the picture ---

void DuduzivorShowroom::draw(Canvas& canvas) {
    {
        // The inner block ends this scope before the controls are drawn, so that the scene's
        // depths don't carry over to them.
        auto scope = canvas.push();
        canvas.depth(depth::ground);
        draw_backdrop(canvas);
        canvas.depth(depth::architecture);
        if (has_art() && page_ == wyrm) {
            const Picture first = art();
            const Vec2 scale = architecture_.size / first.size;
            // A sprite is placed by its root, not by its corner. Adding the scaled root brings the
            // corner to architecture_.pos: a root of (40, 60) at scale 2 moves the point by (80,
            // 120).
            canvas.sprite(first, architecture_.pos + first.root * scale, {.scale = scale});
        } else if (has_art()) {
            canvas.draw(art(), architecture_);
        }
        if (page_ == gate) draw_gate_light(canvas, architecture_, time_s_);
        if (page_ == shrine) draw_shrine_light(canvas, architecture_, time_s_);
        // Relies on the page order: gate, shrine and wyrm come before obol, and only they have a
        // floor to stand on.
        if (page_ < obol) draw_hunter(canvas);
    }
    auto scope = canvas.push();
    canvas.depth(depth::screen::hud);
    ControlScreen::draw(canvas);
}

void DuduzivorShowroom::draw_hunter(Canvas& canvas) const {
    constexpr Color warm(1.34f, 1.24f, 1.16f), cool(1.14f, 1.3f, 1.35f);
    constexpr float enlarged = 1.5f;  // like the pieces
    auto scope = canvas.push();
    // Factors above 1 brighten the hunter, mostly in red at the gate and in blue on the other two
    // pages, to match the light there.
    canvas.tint(page_ == gate ? warm : cool);
    // Drawn 12 below hunter_feet, where draw_backdrop() puts the glow and the shadow. Both offsets
    // must change together.
    figure_.draw(canvas, hunter_, hunter_feet + Vec2(0, 12), enlarged, {time_s_});
}

void DuduzivorShowroom::draw_backdrop(Canvas& canvas) const {
    constexpr Color night(0x211b29), vault(0x171923);
    canvas.rect({{0, 0}, canvas_size}, page_ == obol ? vault : night);
    // The lookout's box is the whole canvas, so there is nothing to build up behind it.
    if (page_ == lookout) return;
    if (page_ == obol) return draw_pool(canvas, {240, 168}, {214, 171}, Color(0x775835, 0.47f));
    draw_floor(canvas);
    // The wyrm gets no coloured light behind it, just the dark pool beneath that the other two
    // pages have as well.
    if (page_ != wyrm)
        draw_pool(canvas, {320, 206}, {276, 200},
                  page_ == shrine ? Color(0x7360b1, 0.55f) : Color(0xac6536, 0.3f));
    draw_pool(canvas, {320, 253}, {212, 36}, Color(0x130e18, 0.88f));
    const Vec2 beneath = hunter_feet + Vec2(0, 12);
    draw_pool(canvas, beneath, {43, 22}, page_ == gate ? Color(0xc48852, 0.28f) : Color(0x7360b1, 0.24f));
    draw_pool(canvas, beneath, {17, 6}, Color(0x0c0812, 0.69f));
    for (Vec2 at : {Vec2(69, 150), Vec2(128, 229), Vec2(114, 323), Vec2(505, 143), Vec2(543, 290)})
        draw_chips(canvas, at);
    // Only gate, shrine and wyrm get this far, so only they show the block in place of missing
    // art.
    if (has_art()) return;
    canvas.rect(architecture_, Color(0x2d2235));
    canvas.outline(architecture_.grown(-3), Color(0x524056), 2);
}

// Darker to the sides and to the back, with an aisle down the middle.
void DuduzivorShowroom::draw_floor(Canvas& canvas) const {
    constexpr int columns = 40, rows = 23;
    constexpr float stone_is_dark = 2.1f;
    const Picture pavers = picture("ground/pavers");
    const int band = static_cast<int>(page_ == shrine ? Paver::veilbone : Paver::ash);
    for (int y = 0; y < rows; ++y)
        for (int x = 0; x < columns; ++x) {
            const auto across = static_cast<float>(x), down = static_cast<float>(y);
            // Six columns wide, from 17 to 22, and so centred on 19.5 like the shading; it starts
            // at row 14, in front of the piece.
            const bool aisle = x >= 17 && x <= 22 && y >= 14;
            const float aside = std::abs(across - 19.5f) / 19.5f;
            // Three factors: distance from the middle, distance from the back, and a small ripple
            // that depends only on the tile and so never flickers. Without the ripple, a middle
            // tile in the front row gets 2.1 × 0.9 × 1 = 1.89, and a back corner 2.1 × 0.36 × 0.57
            // = 0.43.
            const float light = stone_is_dark * lerp(0.9f, 0.36f, glm::smoothstep(0.42f, 1.0f, aside)) *
                                (0.57f + 0.43f * glm::smoothstep(0.07f, 0.85f, down / 22)) *
                                (1 + 0.033f * std::cos(13 * across + 4 * down));
            const Color floor =
                pieces[static_cast<std::size_t>(page_)].floor.mixed({1, 1, 1}, aisle ? 0.11f : 0);
            // The pattern repeats every paver_cells tiles, and the band moves down to the rows of
            // the chosen stone. If paver_cells were 4, tile (9, 6) in band 1 would use cell (1,
            // 6).
            const Vec2 cell(x % paver_cells, y % paver_cells + band * paver_cells);
            canvas.draw(pavers.part({cell * tile_px, Vec2(tile_px)}), {Vec2(x, y) * tile_px, Vec2(tile_px)},
                        floor * Color(light, light, light));
        }
}

std::vector<std::string> DuduzivorShowroom::state_lines() const {
    auto lines = ControlScreen::state_lines();
    // Adds the page by its name, for example "page gate", after the lines of the base screen.
    lines.push_back(fmt::format("page {}", pieces[static_cast<std::size_t>(page_)].name));
    return lines;
}

}
