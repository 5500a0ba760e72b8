#pragma once

#include "engine/files/files.hpp"
#include "engine/jobs/jobs.hpp"
#include "game/settings/settings.hpp"

#include <span>

namespace qf {

// Keeps the settings and the language in settings.json. It notices changes by itself and writes them a moment
// after the last one, and when it goes. A program makes one at its start:
//
//     SettingsFile file;
//     auto keeping = loop.frame_began.connect([&](auto& time) { file.step(time.real_seconds, jobs); });
//
// Everything in the file that this program doesn't know, or that nobody changed, stays as it was written.
class SettingsFile {
public:
    // The arguments "--preview-scenery" and "--r434-cosmetic-art" switch those on for this run.
    explicit SettingsFile(files::Path path = files::user_folder() / "settings.json",
                          std::span<const std::string> arguments = {});
    ~SettingsFile();
    SettingsFile(const SettingsFile&) = delete;
    SettingsFile& operator=(const SettingsFile&) = delete;

    void step(double real_seconds, Jobs& jobs);
    bool save();  // now, if there is anything to write; false when it could not be kept
    bool was_broken() const { return was_broken_; }  // it could not be read, and was kept aside

private:
    struct Write : Job {
        files::Path path;
        std::string text;
        bool written = false;
        bool work() override { return written = files::write(path, text), true; }
    };

    void load();
    bool changed() const;
    Write changes();
    void note(const Write& write);

    using Section = UnknownKeys;  // JSON texts by key
    files::Path path_;
    Section root_, display_, audio_;  // as they stand in the file
    Settings kept_;                   // what they say
    std::string kept_lang_;
    Settings seen_;  // at the last step
    std::string seen_lang_;
    double quiet_s_ = 0;
    bool was_broken_ = false, unwritten_ = false;
    Started<Write> writing_;
};

}
