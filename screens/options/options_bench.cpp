#include "engine/app/control_screen.hpp"
#include "engine/app/screen_maker.hpp"
#include "engine/records/json.hpp"
#include "game/settings/settings_file.hpp"
#include "screens/options/options_panel.hpp"

// The scenes `options` and `combat-options`: each page alone, and what it writes into the player's files.
// `--guest` and `--touch` show the second one as guests and players with a touch screen see it, `--full-disk`
// both while nothing can be written.
namespace qf {

namespace {

struct SettingsOwner {
    SettingsFile file;
    Session session;
    KeyBindings keys;
    explicit SettingsOwner(Devices& devices) : keys(devices.input.actions) {}
};

class OptionsScreen : SettingsOwner, public ControlScreen {
public:
    OptionsScreen(Devices& devices, const Arguments& given)
        : SettingsOwner(devices), needs{devices, session, keys}, panels(controls, devices.input.actions) {
        settings_are_saved() = !given.has("full-disk");
    }

    const ScreenNeeds needs;
    OpenPanels panels;

    void control_input(InputEvent& event) override { panels.take(event); }
    void draw(Canvas& canvas) override {
        canvas.rect({{0, 0}, canvas.size()}, Color(0x24352b));
        ControlScreen::draw(canvas);
    }
    std::vector<std::string> state_lines() const override {
        auto lines = ControlScreen::state_lines();
        lines.push_back(panels ? "open " + panels.top()->name() : "no panel");
        const_cast<SettingsFile&>(file).save();  // so that the lines below show what would be written
        if (auto kept = files::read(files::user_folder() / "settings.json"))
            lines.push_back("kept " + JsonDocument::parse(*kept).root().raw());
        std::string names;  // the same in every language
        for (Key key : keys.keys().skills) names += key_name(key) + " ";
        lines.push_back("keys " + names + "attack " +
                        (keys.keys().attack == Key::none ? "none" : key_name(keys.keys().attack)));
        return lines;
    }
};

const bench::ScreenMaker options{"options", [](Devices& devices, const Arguments& given) {
                                     auto screen = std::make_unique<OptionsScreen>(devices, given);
                                     screen->panels.open<OptionsPanel>(screen->needs, screen->panels);
                                     return screen;
                                 }};

const bench::ScreenMaker combat_options{"combat-options", [](Devices& devices, const Arguments& given) {
                                            auto screen = std::make_unique<OptionsScreen>(devices, given);
                                            if (given.has("touch"))
                                                devices.input.actions.use(InputDevice::touch);
                                            const CombatOptions::Player player{.in_hunt = given.has("hunts"),
                                                                               .guest = given.has("guest")};
                                            screen->panels.open<CombatOptions>(screen->needs, player);
                                            return screen;
                                        }};

}

}
