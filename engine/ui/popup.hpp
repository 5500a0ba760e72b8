#pragma once

#include "engine/ui/button.hpp"
#include "engine/ui/containers.hpp"

namespace qf::ui {

// An entry of a list.
struct Option {
    std::string text, tooltip;
    bool enabled, heading = false;

    template <std::convertible_to<std::string_view> Text>
    Option(const Text& text, std::string_view tooltip = "", bool enabled = true)
        : text(text), tooltip(tooltip), enabled(enabled) {}
    static Option part(std::string_view title) {  // a heading, which can't be picked
        Option heading(title);
        heading.heading = true;
        return heading;
    }
};

// A list on top of everything else, next to the control that opened it. It closes when an entry is picked,
// when the player presses outside, or on cancel.
class Popup : public Fluent<Popup, Layer> {
public:
    using Pick = std::function<void(int index)>;
    Popup(Rect beside, const std::vector<Option>& options, int current, Pick pick, float line = 0);

    bool press(Vec2) override { return remove(), true; }
    bool command(Command command, bool repeated) override;
};

// Shows the current choice, and opens a list of all options. With a caption it is a menu.
//
//     row.add<DropDown>().options({t("rarity"), t("power")}).on_pick([this](int index) { sort(index); });
class DropDown : public Fluent<DropDown, Button> {
public:
    DropDown();

    DropDown& caption(std::string_view text) { return text_ = text, has_caption_ = true, changed(), *this; }
    DropDown& options(std::vector<Option> options, int picked = 0);
    DropDown& on_pick(Popup::Pick handler) { return on_pick_ = std::move(handler), *this; }
    int picked() const { return picked_; }
    void pick(int index);  // without calling the handler

protected:
    bool mark_at_end() const override { return true; }
    float caption_width() const override;

private:
    void open();
    std::vector<Option> options_;
    int picked_ = 0;
    bool has_caption_ = false;
    Popup::Pick on_pick_;
};

// A question on top of everything else. Its answers are buttons named "Answer1" and so on. Cancelling closes
// it without an answer.
class Dialog : public Fluent<Dialog, Layer> {
public:
    Dialog(std::string_view title, std::string_view text);
    Dialog& answer(std::string_view text, std::function<void()> then = {}, std::string_view look = "Button");
    Dialog& focus_last_answer();        // for a last answer that does no harm
    Control& body() { return *body_; }  // for more than text

    bool command(Command command, bool repeated) override;

protected:
    void draw(Canvas& canvas, Rect at) const override;

private:
    Column* body_;
    Row* answers_;
};

}
