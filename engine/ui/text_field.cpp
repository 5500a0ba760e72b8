#include "engine/ui/text_field.hpp"

#include "engine/base/clock.hpp"
#include "engine/base/utf8.hpp"
#include "engine/input/clipboard.hpp"
#include "engine/input/event.hpp"
#include "engine/ui/interface.hpp"

#include <algorithm>
#include <cmath>

namespace qf::ui {

constexpr float cross_room = 10;

TextField::TextField(std::string_view text) {
    use_look("TextField");
    focusable_ = stops_pointer_ = true;
    set(text);
}

void TextField::set(std::string_view text) {
    text_ = submitted_ = text;
    put_caret(utf8::length(text_));
}

void TextField::put_caret(std::size_t character) {
    caret_ = std::min(character, utf8::length(text_));
    all_chosen_ = false;
}

void TextField::copy_state(const Control& before) {
    const auto& field = static_cast<const TextField&>(before);
    // Without a handler for changes, only the old field knows what was typed since the page was built.
    if (!on_change_ && submitted_ == field.submitted_) text_ = field.text_;
    put_caret(field.caret_);
    all_chosen_ = field.all_chosen_;
}

// --- typing ---

void TextField::insert(std::string_view typed) {
    const std::size_t before = all_chosen_ ? 0 : utf8::length(text_);
    std::size_t room = most_ - std::min(most_, before), taken = 0;
    std::string fitting;
    for (std::string_view left = typed; !left.empty() && taken < room;) {
        char32_t letter = utf8::next(left);
        if (letter < ' ' || letter == 127 || (digits_ && (letter < '0' || letter > '9') && letter != '-'))
            continue;
        utf8::append(fitting, letter);
        ++taken;
    }
    if (fitting.empty()) return;
    if (std::exchange(all_chosen_, false)) text_.clear(), caret_ = 0;
    text_.insert(utf8::first(text_, caret_).size(), fitting);
    caret_ += taken;
    auto tell = on_change_;
    if (tell) tell(text_);
}

void TextField::erase(std::size_t from, std::size_t to) {
    to = std::min(to, utf8::length(text_));
    if (from >= to) return;
    std::size_t begin = utf8::first(text_, from).size(), end = utf8::first(text_, to).size();
    text_.erase(begin, end - begin);
    put_caret(from);
    auto tell = on_change_;
    if (tell) tell(text_);
}

void TextField::submit() {
    submitted_ = text_;
    auto tell = on_submit_;
    if (tell) tell(std::string(text_));
}

bool TextField::type(const InputEvent& event) {
    if (!enabled()) return false;
    if (event.kind == InputEvent::Kind::text) return insert(event.text), true;
    if (!event.pressed) return false;
    std::size_t all = utf8::length(text_);
    if (all_chosen_ && (event.key == Key::backspace || event.key == Key::delete_)) return erase(0, all), true;
    switch (layout_key(event.key)) {
        case Key::backspace: return erase(event.ctrl || caret_ == 0 ? 0 : caret_ - 1, caret_), true;
        case Key::delete_: return erase(caret_, event.ctrl ? all : caret_ + 1), true;
        case Key::home: return put_caret(0), true;
        case Key::end: return put_caret(all), true;
        case Key::left: return caret_ > 0 ? (put_caret(caret_ - 1), true) : event.repeat;
        case Key::right: return caret_ < all ? (put_caret(caret_ + 1), true) : event.repeat;
        case Key::a:
            if (event.ctrl) all_chosen_ = all > 0;
            return true;
        case Key::enter:
        case Key::pad_enter: return submit(), true;
        case Key::up:
        case Key::down:
        case Key::tab:
        case Key::escape: return false;
        case Key::v:
            if (event.ctrl) insert(clipboard::text());
            return true;
        case Key::c:
            if (event.ctrl) clipboard::copy(text_);
            return true;
        default: return event.key < Key::f1 || event.key > Key::f12;  // letters arrive as text events
    }
}

bool TextField::command(Command command, bool) { return command == Command::accept; }

void TextField::focus_changed(bool focused) {
    all_chosen_ = focused && !text_.empty();
    // A number takes effect when the field loses the focus.
    if (!focused && digits_ && text_ != submitted_) submit();
}

// --- the pointer, and drawing ---

float TextField::width_before(std::size_t character) const {
    return text_width(utf8::first(text_, character), look().text_style());
}

// A text longer than the field scrolls so that the caret is visible.
float TextField::text_left(Rect inner) const {
    float whole = text_width(text_, look().text_style()), caret = width_before(caret_);
    if (whole > inner.size.x) return inner.pos.x - std::max(caret - inner.size.x + 1, 0.0f);
    if (align_ == Align::center) return inner.pos.x + (inner.size.x - whole) / 2;
    return align_ == Align::right ? inner.end().x - whole : inner.pos.x;
}

Rect TextField::cross(Rect at) const {
    return {{at.end().x - cross_room - 3, at.pos.y}, {cross_room + 3, at.size.y}};
}

std::size_t TextField::character_at(Vec2 place) const {
    float left = text_left(look().box[State::normal].margin.inside(canvas_rect()));
    std::size_t all = utf8::length(text_);
    for (std::size_t i = 0; i < all; ++i)
        if (place.x - left < (width_before(i) + width_before(i + 1)) / 2) return i;
    return all;
}

bool TextField::press(Vec2 at) {
    if (!enabled()) return true;
    if (clearable_ && !text_.empty() && cross(canvas_rect()).contains(at))
        return erase(0, utf8::length(text_)), true;
    put_caret(character_at(at));
    return true;
}

void TextField::drag(Vec2 at) {
    if (const std::size_t character = character_at(at); character != caret_) put_caret(character);
}

float TextField::content_height(float) const {
    return metrics(look().text_style()).line_height + look().box[State::normal].margin.sum().y;
}

void TextField::draw(Canvas& canvas, Rect at) const {
    const Box& box = look().box[!enabled() ? State::disabled : hovered() ? State::hover : State::normal];
    box.draw(canvas, at);
    if (focused()) look().box[State::focus].draw(canvas, at);

    Rect inner = box.margin.inside(at);
    if (clearable_ && !text_.empty()) {
        Vec2 middle = cross(at).center();
        Color color = look().text[State::disabled];
        canvas.line(middle - Vec2(2), middle + Vec2(2), color);
        canvas.line(middle + Vec2(-2, 2), middle + Vec2(2, -2), color);
        inner.size.x -= cross_room;
    }
    TextStyle style = look().text_style(enabled() ? State::normal : State::disabled);
    TextMetrics font = metrics(style);
    float base = inner.center().y - font.line_height / 2 + font.ascent;
    auto scope = canvas.push();
    canvas.clip({{inner.pos.x - 1, at.pos.y}, {inner.size.x + 2, at.size.y}});
    if (text_.empty() && !placeholder_.empty()) {
        style.color = look().text[State::disabled];
        canvas.text(qf::shortened(placeholder_, style, inner.size.x), {inner.pos.x, base}, style);
    } else {
        const Rect chosen{{text_left(inner) - 1, std::floor(base - font.ascent)},
                          {width_before(utf8::length(text_)) + 2, std::ceil(font.line_height)}};
        if (focused() && all_chosen_) canvas.rect(chosen, look().text[State::focus].with_alpha(0.3f));
        canvas.text(text_, {text_left(inner), base}, style);
    }
    bool blinks_off = std::fmod(clock::seconds(), 1.0) > 0.55;
    if (!focused() || !interface()->wants_text() || blinks_off) return;
    float x = std::floor(text_left(inner) + width_before(caret_) + 0.5f);
    canvas.rect({{x, std::floor(base - font.ascent)}, {1, std::ceil(font.line_height)}},
                look().text[State::focus]);
}

}
