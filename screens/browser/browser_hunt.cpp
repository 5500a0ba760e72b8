#include "screens/browser/browser_hunt.hpp"

#include "engine/app/display.hpp"
#include "engine/base/utf8.hpp"
#include "engine/text/lang.hpp"
#include "game/content/tiles.hpp"
#include "game/session/deeds/looks.hpp"
#include "screens/title/starter_build_picker.hpp"

namespace qf {

namespace {

// What the page is told, with the names and numbers that the page uses.
struct LastPlace {
    HuntResume stood;
};
struct OfferedHunter {
    std::string name;
    int level;
    std::array<int, 2> look;
    std::string class_id;
    LastPlace resume;
    FIELDS(name, level, look, class_id, resume)
};
struct LaunchOffer {
    std::vector<OfferedHunter> hunters;
    int look_version = 1;  // the version of the numbers for dyes and capes
    std::map<std::string, std::string> classes;
    bool persistent;
    FIELDS(hunters, look_version, classes, persistent)
};

void write_json(JsonWriter& out, const LastPlace& last) {
    if (last.stood.empty()) return out.null();
    auto tile = [](double place) { return std::int64_t{std::llround(place / tile_px)}; };
    qf::write_json(out, std::map<std::string, std::int64_t>{
                            {"seed", last.stood.seed}, {"x", tile(last.stood.x)}, {"y", tile(last.stood.y)}});
}

OfferedHunter offered(const SaveListRow& saved) {
    return {saved.name, saved.level, saved.look.numbers(), saved.class_id, {saved.resume}};
}

constexpr std::string_view name_invalid = "nameInvalid", name_taken = "nameTaken",
                           unavailable = "profileUnavailable";

// A hunter's name is also the name of a file, which must be valid on every system.
bool is_valid_file_name(std::string_view name) {
    return accounts::is_valid_name(name) && name != "." && name != ".." &&
           name.find_first_of(":/\\?*\"|%<>") == name.npos;
}

}

BrowserHunt::BrowserHunt(const ScreenNeeds& needs) : needs_(needs), page_(needs.devices.page) {
    connections_ = {page_.said.connect([this](std::string_view what, const WebPage::Words& values) {
                        if (what == "enter") handle_request(values);
                    }),
                    needs.session.notice.connect([this](const std::string& text) {
                        std::string& notice = needs_.session.next_hunt.notice;
                        notice += (notice.empty() ? "" : "\n") + text;
                    })};
    offer_hunters();
}

void BrowserHunt::offer_hunters() {
    accounts::rename_misnamed_saves();
    LaunchOffer offer{.persistent = files::user_folder_keeps_files()};
    std::ranges::transform(accounts::list_saves(), std::back_inserter(offer.hunters), offered);
    for (const HunterClass& one : hunter_classes) offer.classes.emplace(one.id, lang::both(one.name).en);
    page_.call_and_listen("quillfaneHunt.choose", "enter", to_json(offer));
}

// --- what the page asks for ---

std::optional<BrowserHunt::Request> BrowserHunt::Request::read(const WebPage::Words& values) {
    if (values.size() != 4 && values.size() != 6) return std::nullopt;
    Request asked{values[0], std::string(utf8::trimmed(values[1])), values[2], values[3], {}};
    if (values.size() == 6) asked.look = TrailLook::read(values[4], values[5]);
    return asked;
}

void BrowserHunt::handle_request(const WebPage::Words& values) {
    const std::optional<Request> asked = Request::read(values);
    const std::string_view refusal = asked ? answer(*asked) : unavailable;
    if (!refusal.empty()) page_.call("quillfaneHunt.reject", refusal, values.empty() ? "" : values[0]);
}

std::string_view BrowserHunt::answer(const Request& asked) {
    if (asked.mode == "create") return answer_new_hunter(asked);
    const bool resumes = asked.mode == "resume", chosen_world = asked.mode == "seed";
    if (!resumes && !chosen_world && asked.mode != "new") return unavailable;

    Session& session = needs_.session;
    if (accounts::is_free(asked.name) || !session.login(asked.name, {}, true)) return unavailable;
    if (resumes && session.hunter().travels.hunt_resume.empty()) return unavailable;
    if (chosen_world && !parse_hunt_seed(asked.seed)) return unavailable;
    if (asked.look && !deeds::set_hunter_look(session, *asked.look, true)) return unavailable;

    begin_hunt(resumes ? std::nullopt : chosen_world ? parse_hunt_seed(asked.seed) : new_seed());
    return "";
}

std::string_view BrowserHunt::answer_new_hunter(const Request& asked) {
    if (!is_valid_file_name(asked.name)) return name_invalid;
    if (accounts::character_save_exists(asked.name)) return name_taken;
    const bool is_class = std::ranges::find(class_ids, asked.class_id) != class_ids.end();
    if (!is_class || !hunt_seed_valid(asked.seed)) return unavailable;
    if (!picker_) choose_skills(asked);
    return "";
}

// --- a new hunter ---

void BrowserHunt::choose_skills(const Request& asked) {
    picker_ = &controls.root().add<StarterBuildPicker>(asked.class_id, needs_.keys,
                                                       needs_.devices.display.touch_screen());
    picker_->confirmed = [this, asked](const auto& skills) { create_hunter(asked, skills); };
    picker_->cancelled = [this] {
        picker_->remove();
        page_.call("quillfaneHunt.cancelBuild");
    };
    page_.call("quillfaneHunt.chooseBuild");
}

void BrowserHunt::create_hunter(const Request& asked, const std::vector<std::string>& skills) {
    const NewHunter chosen{asked.class_id, skills, asked.look.value_or(TrailLook())};
    const Answer made = needs_.session.create_hunter(asked.name, chosen);
    if (!made) return picker_->show_save_error(made.problem);
    picker_->show(false);
    page_.call("quillfaneHunt.preparingHunt");
    prepared_ = {parse_hunt_seed(asked.seed)};
}

// The courtyard is behind the picker, as on the page.
void BrowserHunt::draw(Canvas& canvas) {
    if (picker_) canvas.draw(picture("haven/arena-courtyard"), {{0, 0}, canvas.size()});
    ControlScreen::draw(canvas);
}

// --- the hunt ---

void BrowserHunt::frame_step(const FrameTime& time) {
    ControlScreen::frame_step(time);
    if (prepared_ && --prepared_->frames_left == 0)
        begin_hunt(prepared_->seed ? *prepared_->seed : new_seed());
}

void BrowserHunt::begin_hunt(std::optional<HuntSeed> seed) {
    needs_.session.next_hunt.seed = seed;
    go("hunt");
    page_.call_when_drawn("quillfaneHunt.ready");
}

// Returns the seed of another world than the one in which the hunter was last.
HuntSeed BrowserHunt::new_seed() {
    HuntSeed seed = 0;
    do seed = static_cast<HuntSeed>(needs_.session.rng().next());
    while (seed == needs_.session.hunter().travels.hunt_resume.seed);
    return seed;
}

}
