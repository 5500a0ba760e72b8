#include "screens/hud/minimap.hpp"

#include "engine/text/lang.hpp"
#include "game/session/deeds/companions.hpp"
#include "screens/hud/quest_lines.hpp"
#include "view/kit/canvas_geometry.hpp"

namespace qf {

using namespace theme;
using lang::t;

namespace {

constexpr float rim = 3, shrine_icon_width = 16;
constexpr float brighter = 1.35f;  // land looks darker than it is at this size
constexpr Color dark = MapWindow::void_color, shrine_color(0xe6c58c);
const Color waypoint_color = Color::from_hex(waypoints::color, {});

Rect square(Vec2 middle, float side) { return {middle - std::floor(side / 2), Vec2(side)}; }

// Draws a line between the points of each pair, all of them with a dark outline.
void draw_strokes(Canvas& canvas, std::span<const Vec2> pairs, Color color) {
    canvas.segments(pairs, dark, {.width = 4});
    canvas.segments(pairs, color, {.width = 1.8f});
}

}

// --- contents ---

float Minimap::side_of(const HudContext& context) {
    const bool compact = settings().display.compact_hud;
    if (context.touch()) return compact ? 108 : 120;
    return compact ? 96 : 144;
}

Minimap::Minimap(const HudContext& context)
    : HudPart(context),
      side_(side_of(context)),
      row_height_(context.touch() ? 17 : 15),
      window_(std::make_shared<MapWindow>(context.world)) {
    exactly(side_ + 2 * rim, side_ + 2 * rim);
}

void Minimap::copy_state(const ui::Control& before) {
    const auto& last = static_cast<const Minimap&>(before);
    window_ = last.window_;
}

void Minimap::step() {
    constexpr float check_interval_s = 0.25f;
    since_update_s_ += Body::step_s;
    window_->follow(context.hunter.place);
    if (since_update_s_ >= check_interval_s) update_marks();
}

void Minimap::update_marks() {
    constexpr float inset = 5;
    since_update_s_ = 0;
    marks_ = collect_map_marks(context, window_->shows_dungeon(),
                               [this](Vec2 place) { return within(on_map(place), inset); });
    write_captions();
    write_quests();
}

void Minimap::write_captions() {
    captions_.clear();
    const TextStyle style = combat_hud::text_style(pale, context.touch());
    auto add = [&](std::string text, Color color, bool shrine = false) {
        const float width = std::ceil(text_width(text, style)) + 8 + (shrine ? shrine_icon_width : 0);
        captions_.push_back({std::move(text), color, shrine, std::max(width, side_)});
    };
    if (marks_.signs.swarm_front) add(std::string(t("swarm_map_incoming")), swarm_color);
    if (const CreatureRank threat = marks_.threat(); threat > CreatureRank::regular) {
        constexpr std::array keys{"", "hunt_map_elite", "hunt_map_boss", "hunt_map_legendary"};
        add(std::string(t(keys[static_cast<std::size_t>(threat)])), threat_color(threat));
    }
    if (marks_.waypoint)
        add(marks_.waypoint_title + " · " +
                waypoints::bearing(context.hunter.place, *marks_.waypoint, tile_size),
            waypoint_color);
    if (!marks_.signs.shrine.empty()) add(marks_.signs.shrine, shrine_color, true);
}

void Minimap::write_quests() {
    quests_.clear();
    if (!deeds::field_mount_quest_available(context.session)) return;  // quests can't be completed here
    const bool boss_near = marks_.threat() >= CreatureRank::boss;
    quests_ = quest_lines(context.session, marks_.signs.envoy_progress, boss_near);
    quest_title_ = !boss_near && quests_.size() < 4 && context.layout != HudLayout::compact;
    const TextStyle style = combat_hud::text_style(pale, context.touch());
    quest_width_ = quest_title_ ? text_width(t("hunt_quests"), style) : 0;
    for (const std::string& line : quests_) quest_width_ = std::max(quest_width_, text_width(line, style));
}

// --- fading where the player aims ---

Rect Minimap::plate() const {
    const Rect map = canvas_rect().grown(-rim);
    float width = side_;
    for (const Caption& caption : captions_) width = std::max(width, caption.width);
    const float height = side_ + row_height_ * static_cast<float>(captions_.size());
    return {{map.end().x - width, map.pos.y}, {width, height}};
}

// Beside the map. In the compact layout below it, to keep the middle of the screen free.
Rect Minimap::quest_plate() const {
    const float line = row_height_ - 3;
    const float lines = static_cast<float>(quests_.size() + (quest_title_ ? 1 : 0));
    const Vec2 size(std::ceil(quest_width_) + 14, lines * line + 7);
    const float below = side_ + 2 * rim + row_height_ * static_cast<float>(captions_.size());
    if (context.layout == HudLayout::compact) return {{side_ + rim - size.x, below}, size};
    return {{-size.x - 8, context.touch() ? 50 : 42}, size};  // below the bars of two bosses
}

Rect Minimap::quests() const {
    if (quests_.empty()) return {};
    const Rect plate = quest_plate();
    return {canvas_rect().pos + rim + plate.pos, plate.size};
}

void Minimap::frame(float seconds, std::optional<Vec2> target) {
    constexpr float hidden = 0.14f, hides = 12, returns = 6, near = 6;  // opacity, rates per second, pixels
    const bool covers = target && (plate().grown(near).contains(*target) ||
                                   (!quests_.empty() && quests().grown(near).contains(*target)));
    if (covers)
        opacity_ = std::max(opacity_ - hides * seconds, hidden);
    else
        opacity_ = std::min(opacity_ + (target ? hides : returns) * seconds, 1.0f);
}

bool Minimap::within(Vec2 at, float inset) const {
    return at.x >= inset && at.y >= inset && at.x <= side_ - inset && at.y <= side_ - inset;
}

// --- drawing ---

void Minimap::draw(Canvas& canvas, Rect at) const {
    auto scope = canvas.push();
    canvas.tint({1, 1, 1, opacity_});
    HudPart::draw(canvas, at);
    canvas.transform(Transform::move(at.pos + rim));
    canvas.texture(window_->picture(), {{0, 0}, Vec2(side_)},
                   {brighter, brighter, brighter, context.touch() ? 0.72f : 0.85f});
    draw_marks(canvas);
    draw_captions(canvas);
    if (!quests_.empty() && !quests_hidden) draw_quests(canvas);
}

void Minimap::draw_marks(Canvas& canvas) const {
    const Vec2 hunter = glm::round(glm::clamp(on_map(context.hunter.place), Vec2(1), Vec2(side_ - 2)));
    draw_threats(canvas);
    for (Vec2 companion : marks_.companions)
        canvas.rect({glm::round(glm::clamp(on_map(companion), Vec2(1), Vec2(side_ - 2))), {2, 2}},
                    Color(0x59d6e6));
    for (Vec2 ally : marks_.allies) {  // if they are off the map, at its edge in their direction
        const Vec2 at =
            within(on_map(ally), 2) ? glm::round(on_map(ally)) : edge_point(on_map(ally), hunter, side_);
        canvas.rect(square(at, 5), dark);
        canvas.rect(square(at, 3), combat_hud::ally);
    }
    draw_places(canvas);
    if (marks_.signs.swarm_front) draw_swarm(canvas, hunter);
    if (marks_.waypoint) draw_waypoint(canvas, hunter);
    canvas.rect(square(hunter, 5), dark);
    canvas.rect({hunter - Vec2(1, 0), {3, 1}}, pale);
    canvas.rect({hunter - Vec2(0, 1), {1, 3}}, pale);
}

void Minimap::draw_threats(Canvas& canvas) const {
    for (Vec2 body : marks_.crowd)
        canvas.rect({glm::floor(on_map(body)), {1, 1}}, threat_color(CreatureRank::regular));
    for (const MapMarks::Ranked& mark : marks_.ranked) {
        const Vec2 at = glm::round(on_map(mark.at));
        const Color color = threat_color(mark.rank);
        switch (mark.rank) {
            case CreatureRank::boss:
                canvas.disk(at + 0.5f, 3.5f, dark);
                canvas.disk(at + 0.5f, 2.5f, color);
                break;
            case CreatureRank::legendary:
                canvas.polygon(diamond(at + 0.5f, Vec2(5)), dark);
                canvas.polygon(diamond(at + 0.5f, Vec2(3.5f)), color);
                break;
            default: canvas.rect(square(at, 5), dark); canvas.outline(square(at, 3), color);
        }
    }
}

void Minimap::draw_places(Canvas& canvas) const {
    constexpr Color hearth(0xe6a45c), wall(0xd9cdb8), open(0xbde6bf), closed(0xffd497), objective(0xedb364);
    for (Vec2 refuge : marks_.refuges) {
        const Vec2 at = glm::round(on_map(refuge));
        if (!within(at, 4)) continue;
        const std::array<Vec2, 3> roof{at + Vec2(-4, 0), at + Vec2(0.5f, -4), at + Vec2(5, 0)};
        canvas.rect(square(at, 7), dark);
        canvas.polygon(roof, hearth);
        canvas.rect({at + Vec2(-2, 0), {5, 3}}, wall);
        canvas.rect({at + Vec2(0, 1), {1, 2}}, dark);
    }
    if (marks_.gate) {
        const Vec2 at = glm::round(on_map(marks_.gate->at));
        if (within(at, 4)) {
            canvas.rect(square(at, 7), dark);
            if (marks_.gate->open)
                canvas.rect(square(at, 5), open);
            else
                canvas.outline(square(at, 5), closed);
        }
    }
    for (const std::vector<Vec2>* places : {&marks_.signs.sights, &marks_.signs.objectives})
        for (Vec2 place : *places) {
            const Vec2 at = glm::round(on_map(place));
            if (!within(at, 3)) continue;
            canvas.rect(square(at, 5), dark);
            if (places == &marks_.signs.sights)
                canvas.rect(square(at, 3), objective);
            else
                canvas.outline(square(at, 3), objective);
        }
}

void Minimap::draw_swarm(Canvas& canvas, Vec2 hunter) const {
    const SwarmFront& front = *marks_.signs.swarm_front;
    const Vec2 way = front.direction == Vec2(0) ? Vec2(1, 0) : direction_of(front.direction);
    const Vec2 at = edge_point(on_map(front.position), hunter, side_), wing = Vec2(-way.y, way.x) * 4.0f,
               tip = at + way * 6.0f, rear = at - way * 5.0f;
    const std::array arrow{rear + wing,         tip, tip, rear - wing,  // with a smaller arrow in it
                           rear + wing * 0.55f, at,  at,  rear - wing * 0.55f};
    draw_strokes(canvas, arrow, swarm_color);
}

// A diamond at the mark, or an arrow at the map's edge that points to it.
void Minimap::draw_waypoint(Canvas& canvas, Vec2 hunter) const {
    const Vec2 at = glm::round(on_map(*marks_.waypoint));
    if (within(at, 6)) {
        const auto [top, right, bottom, left] = diamond(at, Vec2(4));
        const std::array sides{top, right, right, bottom, bottom, left, left, top};
        return draw_strokes(canvas, sides, waypoint_color);
    }
    const Vec2 way = direction_of(*marks_.waypoint - context.hunter.place),
               aside = Vec2(-way.y, way.x) * 3.0f, edge = edge_point(at, hunter, side_);
    const std::array arrow{edge - way * 4.0f + aside, edge + way * 4.0f, edge + way * 4.0f,
                           edge - way * 4.0f - aside};
    draw_strokes(canvas, arrow, waypoint_color);
}

void Minimap::draw_captions(Canvas& canvas) const {
    float top = side_ + rim;
    for (const Caption& caption : captions_) {
        const Rect row{{side_ - caption.width, top}, {caption.width, row_height_}};
        TextStyle style = combat_hud::text_style(caption.color, context.touch());
        combat_hud::draw_plain_plate(canvas, row, accent, context.touch());
        const float line = combat_hud::baseline(style, row);
        top += row_height_;
        if (!caption.shrine) {
            style.align = Align::center;
            canvas.text(caption.text, {row.center().x, line}, style);
            continue;
        }
        const Vec2 icon(row.pos.x + shrine_icon_width / 2, row.center().y);
        std::array<Vec2, 7> shrine{{{-4, 2}, {-2, 0}, {-2, -2}, {0, -4}, {2, -2}, {2, 0}, {4, 2}}};
        for (Vec2& point : shrine) point += icon;
        canvas.polyline(shrine, shrine_color, {.width = 1}, true);
        canvas.disk(icon + Vec2(0, 4), 1, shrine_color);
        canvas.text(caption.text, {row.pos.x + shrine_icon_width, line}, style);
    }
}

void Minimap::draw_quests(Canvas& canvas) const {
    auto scope = canvas.push();
    const bool matters_less = marks_.threat() >= CreatureRank::boss || context.layout == HudLayout::compact;
    if (matters_less) canvas.tint({1, 1, 1, 0.65f});
    const Rect plate = quest_plate();
    combat_hud::draw_plate(canvas, plate, shrine_color, context.touch());
    Rect line{plate.pos + Vec2(7, 3), {quest_width_, row_height_ - 3}};
    auto write = [&](std::string_view text, Color color) {
        const TextStyle style = combat_hud::text_style(color, context.touch());
        canvas.text(text, {line.pos.x, combat_hud::baseline(style, line)}, style);
        line.pos.y += line.size.y;
    };
    if (quest_title_) write(t("hunt_quests"), shrine_color);
    for (const std::string& quest : quests_) write(quest, pale);
}

}
