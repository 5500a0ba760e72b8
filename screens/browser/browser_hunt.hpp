#pragma once

#include "engine/app/control_screen.hpp"
#include "engine/app/web_page.hpp"
#include "game/session/accounts.hpp"
#include "game/session/hunt_seeds.hpp"
#include "screens/panels/panel_host.hpp"

namespace qf {

class StarterBuildPicker;

// The way into the game from a web page. The page shows the hunters that it is offered, and asks for one of
// them or for a new one. This screen checks the request and begins the hunt. The only thing that it shows
// itself is the choice of a new hunter's first skills.
class BrowserHunt : public ControlScreen {
public:
    explicit BrowserHunt(const ScreenNeeds& needs);
    void frame_step(const FrameTime& time) override;
    void draw(Canvas& canvas) override;

private:
    // What the page sends: a mode, a name, a class, a seed, and perhaps a dye and a cape.
    struct Request {
        std::string mode, name;
        std::string class_id;  // for a new hunter
        std::string seed;      // as typed
        std::optional<TrailLook> look;

        static std::optional<Request> read(const WebPage::Words& values);  // returns nullopt if malformed
    };

    void offer_hunters();
    void handle_request(const WebPage::Words& values);
    std::string_view answer(const Request& asked);  // returns why it refuses, or ""
    std::string_view answer_new_hunter(const Request& asked);
    void choose_skills(const Request& asked);
    void create_hunter(const Request& asked, const std::vector<std::string>& skills);
    void begin_hunt(std::optional<HuntSeed> seed);
    HuntSeed new_seed();

    const ScreenNeeds needs_;
    WebPage& page_;
    ui::Handle<StarterBuildPicker> picker_;
    // The hunt begins two frames later, so that the page can say first that it is being prepared.
    struct Prepared {
        std::optional<HuntSeed> seed;
        int frames_left = 2;
    };
    std::optional<Prepared> prepared_;
    std::array<Connection, 2> connections_;
};

}
