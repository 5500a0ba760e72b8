/*
 * Fills the one theme with a look for each kind of control, and makes the styles that single
 * controls lay over it. Nearly all plates come from box and rail, so margins and edges follow the
 * same proportions. make_theme runs the add functions in an order where a look that builds on
 * another comes after it, such as Tab after Button and ListRow after PopupEntry. The static maker
 * at the end hands make_theme to the interface library while the program starts.
 */
#include "view/kit/theme.hpp"

#include "view/kit/marks.hpp"

namespace qf::theme {

using ui::Box;
using ui::Look;
using ui::State;
using ui::Theme;

// --- plates ---

Box box(Color fill, Color border, int radius, float margin, float border_width) {
    // Rows stay low because the vertical margin is 0.6 of the horizontal one: 6 gives 3.6.
    return {.fill = fill,
            .edge = border,
            .border = border_width,
            .radius = radius,
            .margin = {margin, margin * 0.6f}};
}

// Starts from a box without a border and then sets the widths in the order left, top, right,
// bottom, so the sides stay bare.
Box rail(Color fill, Color edge, float margin, float top, float bottom) {
    Box plate = box(fill, edge, 2, margin, 0);
    plate.border = {0, top, 0, bottom};
    return plate;
}

// The fill gets 0.65 of the alpha asked for: 0.14 becomes 0.091. The border starts at 0 and is
// widened on the left alone, which leaves a bar there. The vertical margin of 3 that box works out
// is replaced by 2.
Box chip_box(Color accent, float bg_alpha, float border_width) {
    Box chip = box(accent.with_alpha(bg_alpha * 0.65f), accent.with_alpha(0.4f), 1, 5, 0);
    chip.border.left = border_width;
    chip.margin.top = chip.margin.bottom = 2;
    return chip;
}

// --- styles for single controls ---

static void chosen(Look& look, const Box& plate) {
    // Both states share one plate, so a chosen control does not change when the pointer passes
    // over it.
    look.box[State::pressed] = look.box[State::hover_pressed] = plate;
}

Style navigation(float margin) {
    // Captures by value, because the style is applied after this function has returned. States
    // that are not set here, such as disabled and focus, keep what the look already had.
    return [=](Look& look) {
        look.box[State::normal] = rail(clear, steel_edge, margin, 0, 1);
        look.box[State::hover] = rail(btn_bg_hover, brass_light, margin, 0, 1);
        chosen(look, rail(btn_bg_pressed, lumen, margin, 0, 2));
        look.text[State::normal] = dim;
    };
}

Style socket_button(Color accent, bool selected, float margin) {
    return [=](Look& look) {
        // The line below is 2 in all these states; the chosen plate adds one above. A selected
        // socket uses that plate for normal and hover as well, so it looks pressed without being
        // so.
        Box active = rail(btn_bg_pressed, lumen, margin, 1, 2);
        look.box[State::normal] = selected ? active : rail(recess, darkened(accent, 0.28f), margin, 0, 2);
        look.box[State::hover] = selected ? active : rail(btn_bg_hover, accent, margin, 0, 2);
        chosen(look, active);
    };
}

Style accent_button(Color accent) {
    return [=](Look& look) {
        // The edge nears the accent step by step: a share of 0.2 at rest, 0.52 under the pointer
        // and the full accent when pressed.
        look.box[State::normal] = rail(btn_bg, panel_border.mixed(accent, 0.2f), 6, 0, 1);
        look.box[State::hover] = rail(btn_bg_hover, panel_border.mixed(accent, 0.52f), 6, 0, 1);
        chosen(look, rail(btn_bg_pressed.mixed(accent, 0.08f), accent, 6, 0, 2));
        look.text[State::normal] = accent.mixed(pale, 0.56f);
        look.text[State::hover] = pale;
        look.text[State::pressed] = accent.mixed(pale, 0.23f);
    };
}

// --- the theme ---

static void add_panels(Theme& theme) {
    // Has a painter and a margin in place of the fill and edge that the other panels use.
    theme.add("Panel").all_boxes({.margin = 8, .paint = paint_shell});
    theme.add("InsetPanel").all_boxes(rail(recess, steel_edge, 5, 1, 1));
    theme.add("HeaderPanel").all_boxes(rail(btn_bg, brass_shade, 5, 0, 1));
    theme.add("TabPanel").all_boxes(rail(recess, steel_edge, 6, 1, 0));
    theme.add("Tooltip").all_boxes(box(recess, brass_light, 2, 6, 1));
    theme.add("Shade").all_boxes({.fill = Color(0x080c14, 0.79f)});
    theme.add("Separator").all_boxes({.fill = steel_edge});
}

static void add_texts(Theme& theme) {
    Look& label = theme.add("Label");
    label.all_texts(pale);
    label.text[State::disabled] = dim;
    theme.add("TooltipText", "Label");
    theme.add("Hint", "Label").all_texts(dim);
    theme.add("Accent", "Label").all_texts(gold);
    Look& title = theme.add("Title", "Accent");
    title.font = Font::heading;
    title.text_size = size_title;
}

static void add_buttons(Theme& theme) {
    Look& button = theme.add("Button");
    button.box[State::normal] = rail(btn_bg, steel_edge, 6, 0, 1);
    button.box[State::hover] = rail(btn_bg_hover, brass_light, 6, 0, 1);
    button.box[State::pressed] = rail(btn_bg_pressed, lumen, 6, 0, 2);
    // The margins go from 3.6 and 3.6 to 4.6 and 2.6. Their sum stays 7.2, so the shift adds no
    // height; change both together.
    button.box[State::pressed].margin.top += 1;  // the caption sinks
    button.box[State::pressed].margin.bottom -= 1;
    button.box[State::hover_pressed] = rail(btn_bg_hover, lumen, 6, 0, 2);
    button.box[State::disabled] = rail(recess, darkened(steel_edge, 0.5f), 6, 0, 1);
    button.box[State::focus] = box(clear, focus, 2, 6, 1);
    button.all_texts(pale);
    button.text[State::hover] = Color(1, 0.98f, 0.92f);
    button.text[State::pressed] = button.text[State::hover_pressed] = focus;
    button.text[State::disabled] = dim;

    Look& primary = theme.add("PrimaryButton", "Button");
    // Normal and hover alone get new plates; the other states stay those of Button.
    primary.box[State::normal] = rail(Color(0x234541), lumen, 6, 0, 2);
    primary.box[State::hover] = rail(Color(0x315b53), focus, 6, 0, 2);
    primary.text[State::normal] = focus;

    theme.add("Switch", "Button").mark = {{26, 13}, paint_switch};
    theme.add("CheckBox", "Button").mark = {{11, 11}, paint_tick};
    theme.add("DropDown", "Button").mark = {{9, 5}, paint_arrow};

    Look& tab = theme.add("Tab", "Button");
    tab.box[State::normal] = rail(recess, steel_edge, 7, 0, 1);
    tab.box[State::hover] = rail(btn_bg_hover, brass_light, 7, 0, 1);
    chosen(tab, rail(btn_bg_pressed, lumen, 7, 0, 2));
    tab.text[State::normal] = dim;
}

static void add_lists(Theme& theme) {
    theme.add("PopupMenu").all_boxes(box(recess, brass_shade, 0, 5, 1));
    Look& entry = theme.add("PopupEntry", "Button");
    Box quiet = rail(clear, clear, 4, 0, 0), lit = rail(btn_bg_pressed, lumen, 4, 0, 1);
    // Lights all states first and then takes back the quiet ones. In the other order all_boxes
    // would overwrite them.
    entry.all_boxes(lit);
    entry.box[State::normal] = entry.box[State::disabled] = quiet;
    // An empty box removes the focus frame that comes from Button. ListRow sets one again below.
    entry.box[State::focus] = {};
    entry.text[State::hover] = focus;
    Look& heading = theme.add("PopupHeading", "Hint");
    heading.text_size = size_micro;

    Look& row = theme.add("ListRow", "PopupEntry");
    row.box[State::hover] = rail(btn_bg_hover, clear, 4, 0, 0);
    row.box[State::focus] = box(clear, focus, 2, 4, 1);
}

static void add_fields(Theme& theme) {
    Look& field = theme.add("TextField", "Button");
    // Replaces all the plates of Button, the sunken pressed one too, so text does not shift when
    // the field is clicked.
    field.all_boxes(box(recess, panel_border, 2, 6, 1));
    field.all_texts(pale);
    field.text[State::disabled] = dim;  // also the placeholder in an empty field
    field.text[State::focus] = ember;   // the caret

    Box track = box(recess, recess, 0, 2, 0);
    track.margin.top = track.margin.bottom = 2;
    theme.add("ScrollTrack").all_boxes(track);
    Look& thumb = theme.add("ScrollThumb");
    // The thumb reuses the box of the track with another fill, so both keep the same margins.
    track.fill = brass_shade;
    thumb.all_boxes(track);
    thumb.box[State::hover].fill = brass_light;

    Box groove = box(recess, panel_border, 1, 2, 1);
    groove.margin.top = groove.margin.bottom = 2;
    Look& slider = theme.add("Slider", "Button");
    slider.all_boxes(groove);
    slider.mark = {{10, 13}, paint_rune};
    Look& filled = theme.add("SliderFill");
    // As with the thumb, the filled part differs from the groove in colour but not in margins or
    // border, so the two line up.
    groove.fill = darkened(lumen, 0.5f);
    filled.all_boxes(groove);
    filled.box[State::hover].fill = darkened(lumen, 0.3f);
    filled.box[State::hover].edge = gold;

    Look& bar = theme.add("ProgressBar", "Label");
    bar.all_boxes(box(recess, panel_border, 1, 4, 1));
    theme.add("ProgressFill")
        .all_boxes({.fill = darkened(lumen, 0.5f), .edge = darkened(lumen, 0.2f), .border = {0, 1, 0, 0}});
}

static Theme make_theme() {
    Theme theme;
    theme.add("").all_texts(pale);
    add_panels(theme);
    add_texts(theme);
    add_buttons(theme);
    add_lists(theme);
    add_fields(theme);
    return theme;
}

static const ui::ThemeMaker maker{make_theme};

}
