#include "engine/app/screen_loop.hpp"
#include "engine/app/window.hpp"
#include "engine/audio/audio.hpp"
#include "engine/base/log.hpp"
#include "engine/files/files.hpp"
#include "engine/input/input.hpp"
#include "engine/jobs/jobs.hpp"
#include "engine/text/lang.hpp"
#include "screens/welcome/welcome.hpp"

using namespace qf;

int main() {
    Window window("Quillfane");
    if (!window.has_window()) {
        log::error("Quillfane needs a display: " + window.problem());
        return 1;
    }
    bool keeps_things = files::user_folder_keeps_files();
    if (!keeps_things) log::warning(ProtoLang::t("welcome_nothing_kept"));

    Input input;
    Audio audio;
    Jobs jobs;
    Devices devices{input, audio, jobs, window};
    ScreenLoop loop(devices, [&](const Next& next) -> std::unique_ptr<Screen> {
        if (next.screen == "welcome") return std::make_unique<WelcomeScreen>(keeps_things);
        return nullptr;
    });
    loop.open({"welcome", {}});
    window.run(loop, input);
}
