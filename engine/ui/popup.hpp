#pragma once

#include "engine/ui/button.hpp"
#include "engine/ui/containers.hpp"

namespace qf::ui {

// One entry of a list to pick from.
struct Option {
    std::string text, tooltip;
    bool enabled, heading = false;

    template <std::convertible_to<std::string_view> Text>
    Option(const Text& text, std::string_view tooltip = "", bool enabled = true)
        : text(text), tooltip(tooltip), enabled(enabled) {}
    static Option part(std::string_view title) {  // parts the list, and can't be picked
        Option heading(title);
        heading.heading = true;
        return heading;
    }
};

// A list over everything else, beside the control that opened it. It closes when something is picked, with a
// press outside, or when the player cancels.
class Popup : public Fluent<Popup, Layer> {
public:
    using Pick = std::function<void(int index)>;
    Popup(Rect beside, const std::vector<Option>& options, int current, Pick pick, float line = 0);

    bool press(Vec2) override { return remove(), true; }
    bool command(Command command, bool repeated) override;
};

// Shows what is picked and opens the list of all there is. With a caption of its own it is a menu.
//
//     row.add<DropDown>().options({t("rarity"), t("power")}).on_pick([this](int index) { sort(index); });
class DropDown : public Fluent<DropDown, Button> {
public:
    DropDown();

    DropDown& caption(std::string_view text) { return text_ = text, has_caption_ = true, changed(), *this; }
    DropDown& options(std::vector<Option> options, int picked = 0);
    DropDown& on_pick(Popup::Pick handler) { return on_pick_ = std::move(handler), *this; }
    int picked() const { return picked_; }
    void pick(int index);  // without telling anybody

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

// A question over everything else, with its answers as buttons: "Answer1" and so on. Cancelling closes it
// without an answer.
class Dialog : public Fluent<Dialog, Layer> {
public:
    Dialog(std::string_view title, std::string_view text);
    Dialog& answer(std::string_view text, std::function<void()> then = {}, std::string_view look = "Button");
    Dialog& focus_last_answer();        // the last answer harms nobody, and has the focus
    Control& body() { return *body_; }  // for more than a text

    bool command(Command command, bool repeated) override;

protected:
    void draw(Canvas& canvas, Rect at) const override;

private:
    Column* body_;
    Row* answers_;
};

}
