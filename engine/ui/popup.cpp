/*
 * Builds the layers that open above a screen: lists of options and dialogs with answers. A
 * DropDown opens a Popup in the overlay, which places its list beside the button and passes the
 * picked index back. Popups and dialogs are modal, remove themselves on cancel or a choice, and
 * then call the handler of that choice. Those that a DropDown opens also close with its page.
 */
#include "engine/ui/popup.hpp"

#include "engine/ui/interface.hpp"
#include "engine/ui/label.hpp"
#include "engine/ui/page.hpp"
#include "engine/ui/scroll.hpp"

#include <algorithm>

namespace qf::ui {

// --- Popup ---

// Places a list next to the control that opened it: below, or above if there is more room, but never outside
// the canvas.
class BesideOwner : public Fluent<BesideOwner, Layer> {
public:
    explicit BesideOwner(Rect owner) : owner_(owner) {}

protected:
    void arrange() override {
        Control& list = *children_.front();
        // As wide as the control that opened it, or wider if the entries need it, but no wider
        // than the canvas. This also keeps the upper limit of the clamp below from going under 0.
        float width = std::min(std::max(list.min_width(), owner_.size.x), rect_.size.x);
        float below = rect_.size.y - owner_.end().y, above = owner_.pos.y;
        float height = list.min_height(width);
        // On a canvas 360 high with the owner from 300 to 320, there are 40 pixels below and 300
        // above. A list of 100 goes above, from 200 to 300; one of 400 is cut to 300 and scrolls.
        bool under = height <= below || below >= above;
        height = std::min(height, under ? below : above);
        float x = std::clamp(owner_.pos.x, 0.0f, rect_.size.x - width);
        list.place({{x, under ? owner_.end().y : owner_.pos.y - height}, {width, height}});
    }

private:
    Rect owner_;
};

// A scroll's own minimum height is 0, but a list should be shown completely if possible.
class WholeScroll : public Fluent<WholeScroll, Scroll> {
protected:
    // Skips Scroll's own version to ask for the height of all rows; BesideOwner then limits it to
    // the room there is.
    float content_height(float width) const override { return Control::content_height(width); }
};

// In a list, the entry with the keyboard focus looks like the one under the pointer.
class Entry : public Fluent<Entry, Button> {
public:
    explicit Entry(std::string_view text) : Fluent(text, "PopupEntry") { align_ = Align::left; }
    State state() const override { return focus_shown() ? State::hover : Button::state(); }
};

Popup::Popup(Rect beside, const std::vector<Option>& options, int current, Pick pick, float line) {
    modal();
    auto& rows =
        add<BesideOwner>(beside).add<Panel>().variation("PopupMenu").add<WholeScroll>().add<Column>(0);
    for (std::size_t i = 0; i < options.size(); ++i) {
        const Option& option = options[i];
        if (option.heading) {
            rows.add<Label>(option.text).variation("PopupHeading");
            continue;
        }
        // Headings count too, so the index passed to `pick` is the position in `options`.
        int index = static_cast<int>(i);
        auto& row = rows.add<Entry>(option.text).min_size(0, line).tooltip(option.tooltip);
        row.disabled(!option.enabled).on_press([this, pick, index] {
            // The list goes first, so the handler can open another popup or rebuild the page
            // without this one in the way. An empty `pick` is allowed.
            remove();
            if (pick) pick(index);
        });
        // DropDown::open finds the row by this name to give it the focus. With a `current` of -1,
        // no row gets it.
        if (index == current)
            row.named("picked").restyle(
                [](Look& look) { look.text[State::normal] = theme().look("Accent").text[State::normal]; });
    }
}

bool Popup::command(Command command, bool) {
    if (command != Command::cancel) return false;
    remove();
    return true;
}

// --- DropDown ---

static constexpr float line_for_fingers = 32;

DropDown::DropDown() : Fluent("", "DropDown") {
    align_ = Align::left;
    on_press([this] { open(); });
}

DropDown& DropDown::options(std::vector<Option> options, int picked) {
    options_ = std::move(options);
    // Comes after the options are stored, because pick reads the caption from them.
    pick(picked);
    return *this;
}

void DropDown::pick(int index) {
    picked_ = index;
    // An index outside the options, such as -1, is stored but leaves the caption as it was. The
    // handler isn't called from here.
    if (!has_caption_ && index >= 0 && index < static_cast<int>(options_.size()))
        text(options_[static_cast<std::size_t>(index)].text);
    changed();
}

// The widest option counts, so that the width doesn't change with the choice.
float DropDown::caption_width() const {
    float widest = Button::caption_width();
    if (has_caption_) return widest;
    for (const Option& option : options_)
        widest = std::max(widest, text_width(option.text, look().text_style()));
    return widest;
}

void DropDown::open() {
    Interface* all = interface();
    if (!all) return;
    // The page may be rebuilt while the list is open, so the handler is copied.
    auto picked = [self = Handle<DropDown>(this), tell = on_pick_](int index) {
        // The handle follows the control to its replacement after a rebuild, and is empty if there
        // is none. Picking comes first, so the handler already finds the new choice.
        if (self) self->pick(index);
        if (tell) tell(index);
    };
    // With a fixed caption, the list works as a menu and marks no current entry.
    auto& popup = all->overlay().add<Popup>(visible_rect(), options_, has_caption_ ? -1 : picked_, picked,
                                            all->finger() ? line_for_fingers : 0);
    popup.closes_with(Page::page_of(this));
    // Lets the keyboard start from the current choice.
    if (Control* current = popup.find("picked")) current->focus();
}

// --- Dialog ---

Dialog::Dialog(std::string_view title, std::string_view text) {
    modal();
    auto& rows = add<Panel>().anchored(Anchor::point({0.5f, 0.5f})).add<Column>(8);
    rows.add<Label>(title).variation("Title");
    // body_ and answers_ point into the tree of children, which owns them.
    body_ = &rows.add<Column>(4);
    if (!text.empty()) body_->add<Label>(text).wrapped(300);
    answers_ = &rows.add<Row>(6);
}

Dialog& Dialog::answer(std::string_view text, std::function<void()> then, std::string_view look) {
    // Counts the existing answers, so the names run Answer1, Answer2 and so on in the order of the
    // calls.
    const std::string name = "Answer" + std::to_string(answers_->children().size() + 1);
    answers_->add<Button>(text, look).named(name).min_size(72).wide().on_press([this, then] {
        remove();
        if (then) then();
    });
    return *this;
}

// Needs at least one answer added before, since back() of an empty vector is undefined.
Dialog& Dialog::focus_last_answer() { return answers_->children().back()->focus(), *this; }

bool Dialog::command(Command command, bool) {
    if (command != Command::cancel) return false;
    remove();
    return true;
}

void Dialog::draw(Canvas& canvas, Rect at) const {
    // Covers the whole area of the layer. In a theme without "Shade", the plain look has a
    // transparent box and draws nothing.
    theme().look("Shade").box[State::normal].draw(canvas, at);
}

}
