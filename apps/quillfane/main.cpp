#include "engine/app/screen_loop.hpp"
#include "engine/app/window.hpp"
#include "engine/audio/audio.hpp"
#include "engine/base/log.hpp"
#include "engine/files/files.hpp"
#include "engine/input/input.hpp"
#include "engine/jobs/jobs.hpp"
#include "engine/text/lang.hpp"
#include "game/settings/settings_file.hpp"
#include "screens/welcome/welcome.hpp"
#include "view/kit/apply_settings.hpp"

using namespace qf;

int main(int count, char** given) {
    const std::vector<std::string> arguments(given + 1, given + count);
    Window window("Quillfane");
    if (!window.has_window()) {
        log::error("Quillfane needs a display: " + window.problem());
        return 1;
    }
    SettingsFile settings_file(files::user_folder() / "settings.json", arguments);
    bool keeps_things = files::user_folder_keeps_files();
    if (!keeps_things) log::warning(ProtoLang::t("welcome_nothing_kept"));

    Input input;
    Audio audio;
    Jobs jobs;
    ProtoDisplay::apply_saved(window);
    ProtoDisplay::apply_frame_pacing(window);
    ProtoAudio::apply_saved(audio);

    Devices devices{input, audio, jobs, window};
    ScreenLoop loop(devices, [&](const Next& next) -> std::unique_ptr<Screen> {
        if (next.screen == "welcome") return std::make_unique<WelcomeScreen>(keeps_things);
        return nullptr;
    });
    auto keeping =
        loop.frame_began.connect([&](const FrameTime& time) { settings_file.step(time.real_seconds, jobs); });
    loop.open({"welcome", {}});
    window.run(loop, input);
}
