/*
 * Builds a page of display and sound settings that change the real settings and take effect at
 * once. A control writes its value into settings(), then the matching apply function passes it to
 * the device, and a button also refreshes the page so that its text agrees. The screen around the
 * page steps the settings file each frame, and saves and reads it back when its state is asked
 * for.
 */
#include "engine/app/control_screen.hpp"
#include "engine/app/screen_maker.hpp"
#include "engine/records/json.hpp"
#include "engine/text/lang.hpp"
#include "engine/ui/label.hpp"
#include "engine/ui/page.hpp"
#include "engine/ui/shapes.hpp"
#include "engine/ui/slider.hpp"
#include "game/settings/display.hpp"
#include "game/settings/settings_file.hpp"
#include "view/kit/apply_settings.hpp"
#include "view/kit/theme.hpp"

#include <fmt/format.h>

// The scene `settings`: the settings of display and sound at work.
namespace qf {

using namespace ui;
using ProtoLang::t;

namespace {

// Its handlers hold references to the settings and devices, not copies, so both must outlive the
// page.
class SettingsPage : public Page {
public:
    explicit SettingsPage(Devices& devices) : devices_(devices) {}

private:
    void build() override {
        auto& rows = add<Panel>().anchored(Anchor::point({0.5f, 0.5f})).min_size(420).add<Column>(8);
        rows.add<Label>(t("menu_options")).variation("Title");
        rows.add<Separator>();
        auto& groups = rows.add<Row>(8);
        add_display(section(groups, "opt_display_group"));
        add_sound(section(groups, "opt_sound_group"));
    }

    // Returns the column inside the new panel, so that the caller's rows land under the title.
    static Column& section(Control& parent, std::string_view title) {
        auto& rows = parent.add<Panel>().variation("InsetPanel").wide().add<Column>(5);
        rows.add<Label>(t(title)).variation("Accent");
        return rows;
    }

    // A press goes on to the next value, and the page shows it.
    void add_cycle(Control& parent, std::string_view title, std::string_view value,
                   std::function<void()> next) {
        auto& row = parent.add<Row>(6);
        row.add<Label>(t(title)).wide();
        // The button is named by its key and not by its text, so the name stays the same in any
        // language and at any value. The text is fixed when the row is built, hence the refresh
        // after `next`.
        row.add<Button>(value).named(title).min_size(75, 20).on_press([this, next] { next(), refresh(); });
    }

    void add_display(Control& parent) {
        DisplaySettings& display = settings().display;
        // Joins a prefix and the word of the value into a key for translation, so each value needs
        // a text under that key.
        auto text_of = [](std::string_view key, auto value) {
            return t(fmt::format("{}{}", key, word_of(value)));
        };
        add_cycle(parent, "opt_mode", text_of("opt_mode_", display.mode), [&] {
            // Write first, then apply: apply_saved is given only the device and takes the values
            // from the settings.
            display.mode = ProtoDisplay::next_of(display.mode);
            ProtoDisplay::apply_saved(devices_.display);
        });
        add_cycle(parent, "opt_fps", ProtoDisplay::frame_pacing_label(), [&] {
            display.frame_pacing = ProtoDisplay::next_of(display.frame_pacing);
            ProtoDisplay::apply_frame_pacing(devices_.display);
        });
        add_cycle(parent, "opt_fit", text_of("opt_scale_", display.scale), [&] {
            // This call moves the setting on by itself, so nothing is assigned here.
            ProtoDisplay::cycle_scale();
            ProtoDisplay::apply_saved(devices_.display);
        });
        add_cycle(parent, "kit_language", t("kit_language_name"),
                  [] { ProtoLang::set_lang(ProtoLang::lang() == "pt" ? "en" : "pt"); });
        ProtoDisplay::visibility_row(parent);
    }

    void add_sound(Control& parent) {
        AudioSettings& audio = settings().audio;
        add_volume(parent, "opt_music", audio.music, audio.music_vol);
        add_volume(parent, "opt_sfx", audio.sfx, audio.sfx_vol);
        // Unlike the volumes, this is just written to the settings; no device is told.
        parent.add<Switch>(t("opt_show_blood"), settings().display.show_blood)
            .named("opt_show_blood")
            .on_toggle([](bool on) { settings().display.show_blood = on; });
    }

    // `on` and `volume` must refer to fields of the settings, because the handlers write through
    // them long after this call has returned.
    void add_volume(Control& parent, std::string_view title, bool& on, float& volume) {
        auto& rows = parent.add<Column>(2);
        add_cycle(rows, title, t(on ? "opt_on" : "opt_off"),
                  [&] { on = !on, ProtoAudio::apply_saved(devices_.audio); });
        // Goes from 0 to 1 in steps of 0.05, under a name such as "opt_music_vol". A change is
        // applied to the sound at once but does not refresh the page, as a press on the button
        // above does.
        rows.add<Slider>(0, 1, 0.05, volume).named(fmt::format("{}_vol", title)).on_change([&](double value) {
            volume = static_cast<float>(value);
            ProtoAudio::apply_saved(devices_.audio);
        });
    }

    Devices& devices_;
};

class SettingsScreen : public ControlScreen {
public:
    explicit SettingsScreen(Devices& devices) : devices_(devices) {
        controls.root().add<SettingsPage>(devices);
    }

    void frame_step(const FrameTime& time) override {
        ControlScreen::frame_step(time);
        // Real seconds, so that the file keeps its pace whatever the speed of the game's own time.
        file_.step(time.real_seconds, devices_.jobs);
    }
    std::vector<std::string> state_lines() const override {
        auto lines = ControlScreen::state_lines();
        // Saving comes before reading, so that the line shows the present settings and not those
        // of an earlier save.
        file_.save();
        auto kept = files::read(files::user_folder() / "settings.json");
        // If the file cannot be read, the line is left out and the others are still returned.
        if (kept) lines.push_back("kept " + JsonDocument::parse(*kept).root().raw());
        return lines;
    }

private:
    Devices& devices_;
    // Mutable because state_lines is const and yet saves.
    mutable SettingsFile file_;  // whoever asks how things stand wants them written
};

// Makes a new screen on request, under the name "settings".
const bench::ScreenMaker screen{"settings", [](Devices& devices, const bench::Arguments&) {
                                    return std::make_unique<SettingsScreen>(devices);
                                }};

}

}
