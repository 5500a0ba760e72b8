#pragma once

#include "engine/app/control_screen.hpp"
#include "engine/app/web_page.hpp"
#include "game/session/accounts.hpp"
#include "game/session/hunt_seeds.hpp"
#include "screens/panels/panel_host.hpp"

namespace qf {

class StarterBuildPicker;

// The way in from a page of the web. The page shows the hunters that it is offered and asks for one of them
// or for a new one; here that is checked, and the hunt begins. Only the first skills are chosen on this
// screen.
class BrowserHunt : public ControlScreen {
public:
    explicit BrowserHunt(const ScreenNeeds& needs);
    void frame_step(const FrameTime& time) override;
    void draw(Canvas& canvas) override;

private:
    // What the page sends: a mode, a name, a class, a seed, and perhaps a dye and a cape.
    struct Request {
        std::string mode, name;
        std::string class_id;  // of a new hunter
        std::string seed;      // as it was typed
        std::optional<TrailLook> look;

        static std::optional<Request> read(const WebPage::Words& values);  // none: it is none
    };

    void offer_hunters();
    void handle_request(const WebPage::Words& values);
    std::string_view answer(const Request& asked);  // why it is refused; "": it isn't
    std::string_view answer_new_hunter(const Request& asked);
    void choose_skills(const Request& asked);
    void create_hunter(const Request& asked, const std::vector<std::string>& skills);
    void begin_hunt(std::optional<HuntSeed> seed);
    HuntSeed new_seed();

    const ScreenNeeds needs_;
    WebPage& page_;
    ui::Handle<StarterBuildPicker> picker_;
    struct Prepared {  // the page gets a picture to say so
        std::optional<HuntSeed> seed;
        int frames_left = 2;
    };
    std::optional<Prepared> prepared_;
    std::array<Connection, 2> connections_;
};

}
