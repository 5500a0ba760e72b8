#include "screens/hud/hint_line.hpp"

#include "engine/text/lang.hpp"
#include "view/kit/reading_time.hpp"

namespace qf {

using namespace theme;
using lang::t;

namespace {

float time_for(std::string_view message) {
    constexpr float shortest_s = 5;
    return std::max(shortest_s, reading_time(message));
}

bool is_thin() { return settings().display.compact_hud; }

float width_in(HudLayout layout, Rect room) {
    constexpr std::array widths{628.0f, 320.0f, 211.0f};
    constexpr float edges = 12;
    const float widest = widths[static_cast<std::size_t>(layout)];
    return room == Rect() ? widest : std::min(widest, room.size.x - edges);
}

// The name of a living legend in this hunt, awake or asleep.
std::string_view legend_of(const Stage& stage) {
    for (const auto* bodies : {&stage.side(Side::creatures).all(), &stage.sleepers()})
        for (const Body* body : *bodies) {
            const CreatureLook* look = creature_look(*body);
            if (look && !body->dead && look->tag->rank == CreatureRank::legendary)
                return lang::pick(look->tag->name);
        }
    return "";
}

}

HintLine::HintLine(const HudContext& context, Rect room)
    : HudPart(context), width_(width_in(context.layout, room)), reminders_(context) {
    clear_message();
}

void HintLine::copy_state(const ui::Control& before) {
    const auto& last = static_cast<const HintLine&>(before);
    if (!last.message_.empty()) tell(last.message_);
    left_s_ = last.left_s_, waiting_ = last.waiting_;
    fallen_ = last.fallen_, has_rend_ = last.has_rend_;
    lessons_ = last.lessons_, reminders_ = last.reminders_;
    advance(0);
}

bool HintLine::is_read() const {
    constexpr float shortest_s = 2;
    return left_s_ <= time_for(message_) - std::max(shortest_s, reading_time(message_));
}

void HintLine::say(std::string_view message, float fresh_s) {
    if (waiting_.empty() && (message_ == message || is_read())) return tell(std::string(message));
    if (waiting_.empty() || waiting_.back().message != message)
        waiting_.push_back({std::string(message), fresh_s});
}

// After a fall, the line goes back to the controls. So it does with the first shadow stone, which adds one;
// where the controls are left out, a hint names that one.
void HintLine::notice_hunter() {
    constexpr float lasting = std::numeric_limits<float>::infinity();
    const bool rises = std::exchange(fallen_, context.hunter.dead) && !fallen_;
    const bool has_rend(context.hunter.slot(bestial_slot));
    const bool is_first = !std::exchange(has_rend_, has_rend).value_or(true) && has_rend;
    if (!is_thin()) return rises || is_first ? say("", lasting) : void();
    const std::string key = is_first ? context.keys.label("bestial") : "";
    if (!key.empty()) say(t("hunt_first_rend", key), lasting);
}

void HintLine::tell(std::string message) {
    if (message.empty()) return clear_message();
    message_ = std::move(message);
    left_s_ = time_for(message_);
    write(message_);
    advance(0);
}

void HintLine::clear_message() {
    message_.clear();
    left_s_ = 0;
    show(!is_idle());
    write(is_idle() ? "" : ambient_hint());
}

bool HintLine::is_idle() const { return left_s_ <= 0 && is_thin() && !warns() && advice_.empty(); }

// Hidden beside a panel, since nobody reads it there, except for the warning that nothing can be saved: it
// explains why a purchase is refused.
void HintLine::advance(float seconds) {
    for (Waiting& next : waiting_) next.fresh_s -= seconds;
    std::erase_if(waiting_, [](const Waiting& next) { return next.fresh_s < 0; });
    notice_hunter();
    if (context.beside_panel && !warns()) return show(false);
    since_looked_s_ += seconds;
    left_s_ = std::max(left_s_ - seconds, 0.0f);
    if (!waiting_.empty() && is_read()) {
        const std::string next = std::move(waiting_.front().message);
        waiting_.pop_front();
        tell(next);
    }
    const bool due = since_looked_s_ >= Reminders::check_interval_s;
    if (due) since_looked_s_ = 0;
    if (due) advice_ = advice();
    if (left_s_ <= 0 && (!advice_.empty() || warns())) clear_message();
    show(!is_idle());
    if (visible() && due && message_.empty()) write(ambient_hint());  // its key names can change
}

// Reminders wait until all messages have been read.
std::string HintLine::advice() {
    std::string lesson = lessons_ ? lessons_->current_hint(context) : "";
    if (left_s_ > 0 || !waiting_.empty() || warns()) return lesson;
    std::string reminder = reminders_.current_hint(context);
    return reminder.empty() ? lesson : reminder;
}

std::string HintLine::ambient_hint() const {
    if (warns()) return std::string(t("nothing_is_saved"));
    if (!advice_.empty()) return advice_;
    if (context.touch()) return std::string(FirstLessons::aiming_by_finger());
    std::string hint = t("hud_hint_base", context.keys.labels("attack"), context.keys.label("skill2"));
    if (context.hunter.slot(bestial_slot)) hint += t("hud_hint_rend", context.keys.label("bestial"));
    if (context.world.dungeon()) return hint;
    hint += t("hud_hint_regions");
    if (const std::string_view legend = legend_of(context.stage); !legend.empty())
        hint += t("hud_hint_leg", legend);
    return hint + std::string(t("hud_hint_endless"));
}

// A longer text makes the plate grow upwards.
void HintLine::write(std::string text) {
    if (text == text_ && !lines_.empty()) return;
    text_ = std::move(text);
    const TextStyle style = combat_hud::text_style(pale, context.touch());
    lines_ = wrapped(text_, style, width_ - 10);
    const float line = metrics(style).line_height, least = context.layout == HudLayout::compact ? 18 : 25;
    exactly(width_, std::max(least, std::ceil(line * static_cast<float>(lines_.size())) + 7));
}

void HintLine::draw(Canvas& canvas, Rect at) const {
    combat_hud::draw_plain_plate(canvas, at, accent, context.touch());
    TextStyle style = combat_hud::text_style(warns() ? bad : pale, context.touch());
    if (!context.touch()) style.outline = 0;
    const bool centered = context.layout == HudLayout::compact;
    if (centered) style.align = Align::center;
    const float height = metrics(style).line_height * static_cast<float>(lines_.size());
    canvas.text_lines(lines_, {at.pos + Vec2(5, std::round((at.size.y - height) / 2)), {width_ - 10, height}},
                      style);
}

}
