#pragma once

#include "engine/base/arguments.hpp"
#include "engine/files/files.hpp"
#include "engine/jobs/jobs.hpp"
#include "game/settings/settings.hpp"

namespace qf {

// Keeps the settings and the language in settings.json. It notices changes, and writes them a moment after
// the last one and when it is destroyed. A program creates one at startup:
//
//     SettingsFile file;
//     auto keeping = loop.frame_began.connect([&](auto& time) { file.step(time.real_seconds, jobs); });
//
// Everything in the file that this program doesn't know or didn't change stays as it was written.
class SettingsFile {
public:
    // Each of the arguments "--preview-scenery", "--preview-actor-art", "--preview-marsh-drake" and
    // "--r434-cosmetic-art" switches a display setting on for this run.
    explicit SettingsFile(files::Path path = files::user_folder() / "settings.json",
                          const Arguments& arguments = {});
    ~SettingsFile();
    SettingsFile(const SettingsFile&) = delete;
    SettingsFile& operator=(const SettingsFile&) = delete;

    void step(double real_seconds, Jobs& jobs);
    bool save();  // at once, if anything changed; false if it can't be written
    bool was_broken() const { return was_broken_; }  // it was unreadable, and was renamed

private:
    struct Snapshot {
        Settings settings;
        std::string lang;
        bool operator==(const Snapshot&) const = default;
    };
    static Snapshot now();
    static bool is_now(const Snapshot& kept);

    // The content of the file: JSON texts by key.
    struct Texts {
        UnknownKeys root, display, audio;
        void change(const Snapshot& before, const Snapshot& now);
    };
    static std::optional<Texts> read(const files::Path& path);

    // Applies the changes to the file's current content, since another running game may have changed it, too.
    struct Write : Job {
        files::Path path;
        Texts texts;  // the last known content, in case the file is gone
        Snapshot before, now;
        bool written = false;
        bool work() override;
    };

    void load();
    Write changes() const;
    void note(const Write& write);

    files::Path path_;
    Texts texts_;
    Snapshot saved_;  // this game's settings as the file has them
    Snapshot seen_;   // at the last step
    double quiet_s_ = 0;
    bool was_broken_ = false;
    JobHandle<Write> writing_;
};

}
