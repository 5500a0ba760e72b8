#pragma once

#include "engine/base/arguments.hpp"
#include "engine/files/files.hpp"
#include "engine/jobs/jobs.hpp"
#include "game/settings/settings.hpp"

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
    // The arguments "--preview-scenery", "--preview-actor-art", "--preview-marsh-drake" and
    // "--r434-cosmetic-art" switch those on for this run.
    explicit SettingsFile(files::Path path = files::user_folder() / "settings.json",
                          const Arguments& arguments = {});
    ~SettingsFile();
    SettingsFile(const SettingsFile&) = delete;
    SettingsFile& operator=(const SettingsFile&) = delete;

    void step(double real_seconds, Jobs& jobs);
    bool save();  // now, if there is anything to write; false when it could not be kept
    bool was_broken() const { return was_broken_; }  // it could not be read, and was kept aside

private:
    struct Snapshot {
        Settings settings;
        std::string lang;
        bool operator==(const Snapshot&) const = default;
    };
    static Snapshot now();
    static bool is_now(const Snapshot& kept);

    // The file as it stands: JSON texts by key.
    struct Texts {
        UnknownKeys root, display, audio;
        void change(const Snapshot& before, const Snapshot& now);
    };
    static std::optional<Texts> read(const files::Path& path);

    // Changes go into the file as it is by then, since another game may have changed it as well.
    struct Write : Job {
        files::Path path;
        Texts texts;  // as they were last seen, for a file that is gone
        Snapshot before, now;
        bool written = false;
        bool work() override;
    };

    void load();
    Write changes() const;
    void note(const Write& write);

    files::Path path_;
    Texts texts_;
    Snapshot saved_;  // what the file says of this game's settings
    Snapshot seen_;   // at the last step
    double quiet_s_ = 0;
    bool was_broken_ = false;
    JobHandle<Write> writing_;
};

}
