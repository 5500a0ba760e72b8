/*
 * Runs each chosen screen without a window for up to 60 frames per language, then prints its
 * faults and a total. `check_screens` picks screens and languages, and `check_screen` gives each
 * pair fresh devices and its own loop. Missing texts are added at the end.
 */
#include "engine/app/control_screen.hpp"
#include "engine/app/screen_loop.hpp"
#include "engine/app/screen_maker.hpp"
#include "engine/canvas/offscreen.hpp"
#include "engine/text/lang.hpp"
#include "engine/ui/layout_faults.hpp"

#include <fmt/format.h>

// workbench screens: opens every registered screen in both languages, and reports what doesn't fit.
namespace qf {

static int check_screen(const bench::ScreenMaker& maker, std::string_view lang, const Arguments& given) {
    constexpr int steps = 60;
    lang::set_lang(lang);
    bench::BenchDevices devices(given);
    // The requested name is ignored, so a screen that asks for another one is followed by a new
    // copy of itself.
    ScreenLoop loop(*devices, [&](Next) { return maker.make(*devices, given); });
    loop.open({maker.name, {}});
    for (int i = 0; i < steps && loop.running(); ++i) loop.frame();
    std::vector<std::string> faults;
    // Must come first: `screen()` dereferences a null pointer once the loop has ended.
    if (!loop.running())
        faults.emplace_back("closes by itself");
    else if (auto* screen = dynamic_cast<ControlScreen*>(&loop.screen()))
        faults = ui::layout_faults(screen->controls);
    for (const std::string& fault : faults) fmt::print("{} ({}): {}\n", maker.name, lang, fault);
    return static_cast<int>(faults.size());
}

static int check_screens(const Arguments& given) {
    Offscreen offscreen;  // some screens create textures when they open
    int checked = 0, faults = 0;
    for (const bench::ScreenMaker* maker : bench::screen_makers()) {
        if (given.word_count() > 0 && given.word(0) != maker->name) continue;
        ++checked;
        // Without --lang, the fallback equals `lang`, so both languages run.
        for (std::string_view lang : {"en", "pt"})
            if (given.option("lang", lang) == lang) faults += check_screen(*maker, lang, given);
    }
    for (const std::string& key : lang::missing_texts()) {
        fmt::print("there is no text called \"{}\"\n", key);
        ++faults;
    }
    fmt::print("{} screens, {} faults\n", checked, faults);
    // A NAME that matches no screen leaves `checked` at 0 and also fails.
    return checked == 0 || faults > 0 ? 1 : 0;
}

static const bench::Command screens{
    "screens", "[NAME] [--lang pt]  checks that every screen fits in both languages", check_screens};

}
