#include "screens/guild/battle_view.hpp"

#include "engine/base/hash.hpp"

#include <fmt/format.h>

#include <algorithm>

namespace qf {

namespace {

using Result = GuildBattle::Result;

constexpr Color banner_gold{0xf0c86d};
constexpr float valley_top = 56;
constexpr int raised_steps = 26;  // how long a company holds up its banner after taking up an order

army_sheet::Figure figure_of(const Soldier& soldier) {
    if (soldier.rides) return army_sheet::Figure::rider;
    switch (soldier.arms) {
        case Arms::spears: return army_sheet::Figure::spearman;
        case Arms::bows: return army_sheet::Figure::archer;
        default: return army_sheet::Figure::swordsman;
    }
}

// Cheers run outwards from the banner in rings.
int cheering(const Soldier& soldier, int steps) {
    const float away = glm::distance(soldier.at, GuildBattle::objective_position());
    const float wave = std::sin(0.22f * static_cast<float>(steps) - away / 11);
    return wave > 0.45f ? army_sheet::jumps : wave > -0.3f ? army_sheet::cheers : army_sheet::stands;
}

int pose_of(const Soldier& soldier, int steps, int own_beat) {
    const int beat = steps + own_beat;
    switch (soldier.doing) {
        case Doing::stands: return soldier.rests > 0 ? army_sheet::draws : army_sheet::stands;
        case Doing::walks: return beat / 5 % 2 ? army_sheet::walks : army_sheet::treads;
        case Doing::runs: return beat / 3 % 2 ? army_sheet::walks : army_sheet::treads;
        case Doing::strikes: return soldier.since < 4 ? army_sheet::draws : army_sheet::strikes;
        case Doing::cheers: return cheering(soldier, steps);
        case Doing::fallen: break;
    }
    return army_sheet::lies;
}

}

void BattleView::clear() {
    ground_.clear();
    steps_since_order_.clear();
    ended_ = steps_ = strikes_ = 0;
}

void BattleView::step(const GuildBattle& battle) {
    ++steps_;
    ground_.step(battle);
    look_for_orders(battle);
    const GuildBattle::Snapshot now = battle.snapshot();
    if (std::exchange(strikes_, now.strikes) < now.strikes)
        ground_.raise_dust(battle.hero_position(1), 0.22f, GuildBattle::strike_radius);
    if (now.result != Result::open) ++ended_;
}

void BattleView::look_for_orders(const GuildBattle& battle) {
    steps_since_order_.resize(battle.companies().size(), raised_steps);
    for (std::size_t i = 0; i < steps_since_order_.size(); ++i)
        steps_since_order_[i] =
            battle.companies()[i].obeys ? std::min(steps_since_order_[i] + 1, raised_steps) : 0;
}

// --- drawing ---

void BattleView::draw(Canvas& canvas, const GuildBattle& battle, float step_fraction, double time_s) {
    canvas.view({.time = static_cast<float>(time_s)});
    set_mood(battle);
    gather(battle, step_fraction, time_s);
    draw_ground(canvas);
    draw_objective(canvas);
    draw_armies(canvas, battle, time_s);
    draw_arrows(canvas, battle, step_fraction);
    auto scope = canvas.push();
    canvas.program(&dust_);
    canvas.rect({{0, valley_top}, {canvas.size().x, picture("battle/field/0").size.y}}, {});
}

void BattleView::set_mood(const GuildBattle& battle) {
    const Vec2 banner = on_canvas(GuildBattle::objective_position());
    const Result result = battle.snapshot().result;
    const Color mood(static_cast<float>(ended_) * GuildBattle::step_s,
                     result == Result::won    ? 1.0f
                     : result == Result::lost ? -1.0f
                                              : 0.0f,
                     banner.x, banner.y);
    const Vec2 size = GuildBattle::field * field_scale;
    for (Program* program : {&field_, &army_, &dust_}) {
        program->set("ground", ground_.texture());
        program->set("field", Color(field_center.x, field_center.y, size.x, size.y));
        program->set("mood", mood);
    }
}

void BattleView::draw_ground(Canvas& canvas) const {
    auto scope = canvas.push();
    canvas.program(&field_);
    const Picture left = picture("battle/field/0"), right = picture("battle/field/1");
    canvas.draw(left, {{0, valley_top}, left.size});
    canvas.draw(right, {{left.size.x, valley_top}, right.size});
}

void BattleView::draw_objective(Canvas& canvas) {
    const Vec2 at = on_canvas(GuildBattle::objective_position());
    const float radius = GuildBattle::objective_radius() * field_scale;
    canvas.disk(at, radius, Color(0xcfab5a, 0.2f));
    canvas.ring(at, radius, banner_gold.with_alpha(0.6f));
}

// --- the soldiers ---

void BattleView::gather(const GuildBattle& battle, float step_fraction, double time_s) {
    figures_.clear(), fallen_.clear(), order_.clear();
    const std::span<const Soldier> soldiers = battle.soldiers();
    for (std::size_t i = 0; i < soldiers.size(); ++i) gather_soldier(soldiers[i], i, step_fraction);
    gather_banners(battle, step_fraction, time_s);
}

void BattleView::gather_soldier(const Soldier& soldier, std::size_t number, float step_fraction) {
    const int own = static_cast<int>(number * 37 % 64);
    const float light = 0.9f + 0.2f * static_cast<float>(own) / 64;  // so that no two soldiers look the same
    Figure figure{figure_of(soldier), pose_of(soldier, steps_, own), soldier.ours,
                  soldier.looks_left, Color(light, light, light),    static_cast<float>(own) / 64};
    const Vec2 foot = on_canvas(soldier.drawn_at(step_fraction));
    add(figure, foot);
    if (!soldier.has_companion) return;
    figure.kind = army_sheet::Figure::beast;
    const float ahead = soldier.doing == Doing::strikes ? 7 : 4;
    add(figure, foot + Vec2(soldier.looks_left ? -ahead : ahead, 1.5f));
}

void BattleView::gather_banners(const GuildBattle& battle, float step_fraction, double time_s) {
    const auto beat = static_cast<int>(time_s * 9);
    const std::span<const Company> companies = battle.companies();
    for (std::size_t i = 0; i < companies.size(); ++i) {
        const Company& company = companies[i];
        if (company.runs || company.standing < GuildBattle::company_size / 8) continue;
        const bool high = i < steps_since_order_.size() && steps_since_order_[i] > 0 &&
                          steps_since_order_[i] < raised_steps;
        const float light = high ? 1.35f : 1;
        add({army_sheet::Figure::banner, (beat + static_cast<int>(i) * 3) % army_sheet::pose_count,
             company.ours, false, Color(light, light, light)},
            on_canvas(company.drawn_at(step_fraction)) - Vec2(0, high ? 4 : 0));
    }
}

void BattleView::add(const Figure& figure, Vec2 foot) {
    constexpr float density = army_sheet::density;
    const army_sheet::Cell cell = army_sheet::cell(figure.ours, figure.kind, figure.pose);
    const Vec2 size = Vec2(cell.size) / density, flip(figure.flip ? -1 : 1, 1);
    const Vec2 stands = glm::round(foot * density) / density;  // whole pixels of the picture
    const Vec2 middle = stands + (Vec2(cell.size) / 2.0f - Vec2(cell.foot)) / density * flip;
    const Quad quad{Transform::move(middle) * Transform::scale(size * flip),
                    figure.tint,
                    {static_cast<float>(cell.corner.x), static_cast<float>(cell.corner.y),
                     static_cast<float>(cell.size.x), static_cast<float>(cell.size.y), 0, figure.phase}};
    const bool lies = figure.pose == army_sheet::lies && figure.kind < army_sheet::Figure::banner;
    if (!lies) order_.push_back({stands.y, figures_.size()});
    (lies ? fallen_ : figures_).push_back(quad);
}

void BattleView::draw_armies(Canvas& canvas, const GuildBattle& battle, double time_s) {
    const Picture sheet = picture("battle/army");
    std::ranges::sort(order_, {}, &Standing::foot_y);
    shadows_.clear(), sorted_.clear();
    for (const Standing& standing : order_) {
        sorted_.push_back(figures_[standing.quad]);
        shadows_.push_back(shadow_of(sorted_.back(), standing.foot_y));
    }
    canvas.quads(army_, fallen_, sheet);
    canvas.quads(army_, shadows_, sheet);
    const float banner_y = on_canvas(GuildBattle::objective_position()).y;
    const auto behind = static_cast<std::size_t>(
        std::ranges::upper_bound(order_, banner_y, {}, &Standing::foot_y) - order_.begin());
    canvas.quads(army_, std::span(sorted_).first(behind), sheet);
    draw_standard(canvas, battle, time_s);
    canvas.quads(army_, std::span(sorted_).subspan(behind), sheet);
}

// A shadow is the figure itself, laid down from its feet to the right, away from the low sun.
Quad BattleView::shadow_of(Quad figure, float foot_y) {
    const float up = foot_y - figure.transform.origin.y;
    figure.transform.y = Vec2(-0.75f, -0.2f) * figure.transform.y.y;
    figure.transform.origin += Vec2(0.75f, 1.2f) * up;
    figure.custom[4] = 1;
    return figure;
}

void BattleView::draw_standard(Canvas& canvas, const GuildBattle& battle, double time_s) const {
    const GuildBattle::Snapshot now = battle.snapshot();
    const bool theirs = now.result == Result::lost || now.their_capture > now.capture;
    const auto beat = static_cast<int>(time_s * 8) % army_sheet::pose_count;
    const Picture cloth = picture(fmt::format("battle/standard/{}/{}", theirs ? "theirs" : "ours", beat));
    auto scope = canvas.push();
    canvas.program(&army_);
    canvas.sprite(cloth, on_canvas(GuildBattle::objective_position()),
                  {.custom = {0, 0, cloth.pixels.size.x, cloth.pixels.size.y}});
}

// Draws each volley as lines that rise and fall over the field.
void BattleView::draw_arrows(Canvas& canvas, const GuildBattle& battle, float step_fraction) const {
    constexpr int arrows = 26;
    constexpr float height = 46, length = 0.035f;
    std::vector<Vec2> strokes;
    for (const GuildBattle::Volley& volley : battle.volleys())
        for (int i = 0; i < arrows; ++i) {
            const auto salt = static_cast<std::int64_t>(volley.from.x + volley.from.y);
            const Vec2 scatter(chance_at({i, 1}, salt) - 0.5f, chance_at({i, 2}, salt) - 0.5f);
            const float late = 0.16f * chance_at({i, 3}, salt);
            const float flown = (static_cast<float>(volley.age) + step_fraction) / GuildBattle::flight_steps;
            auto place = [&](float share) {
                const Vec2 on_ground =
                    lerp(volley.from + scatter * 60.0f, volley.to + scatter * 66.0f, share);
                return on_canvas(on_ground) - Vec2(0, 6 + height * 4 * share * (1 - share));
            };
            const float share = flown * 1.16f - late;
            if (share <= 0 || share >= 1) continue;
            strokes.push_back(place(share - length)), strokes.push_back(place(share));
        }
    canvas.segments(strokes, Color(0xf6e6c0, 0.85f), {.width = 0.7f});
}

}
