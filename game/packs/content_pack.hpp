#pragma once

#include "engine/base/geometry.hpp"
#include "engine/files/files.hpp"
#include "engine/records/fields.hpp"

namespace qf {

// The pictures of a clip stand side by side on its sheet.
struct PackClip {
    std::string name;
    std::vector<int> first;  // picture: x, y, width, height
    int frames = 1;
    double fps = 10;
    bool loop = true;
    std::vector<int> frame_ticks;  // how many periods each is held; 1 when nothing is said

    static void fields(auto& field, auto& clip) {
        field("name", clip.name);
        field("first", clip.first, at_most(4));
        field("frames", clip.frames, between(1, 256));
        field("fps", clip.fps, between(1, 60));
        field("loop", clip.loop);
        field("frame_ticks", clip.frame_ticks, at_most(256));
    }
};

struct PackArt {
    std::string id;       // of the record that it shows
    std::string picture;  // a file of the pack
    std::string source;   // how it was made
    std::string sha256;   // of the picture that was made so
    std::vector<std::string> required_clips;
    std::vector<PackClip> clips;
    std::vector<int> anchor;  // the point that stands on the ground
    FIELDS(id, picture, source, sha256, required_clips, clips, anchor)
};

struct PackPlan {  // pack.json
    std::string title, season;
    std::string from;  // the pack that it was drafted from
    std::vector<PackArt> art;
    FIELDS(title, season, from, art)
};

// What a person has said about a pack. It holds for exactly what they have seen.
struct PackApproval {  // approval.json
    std::string decision = "?", who = "?", when = "?";
    std::optional<std::string> note, reason;
    std::string digest;
    FIELDS(decision, who, when, note, reason, digest)
};

// New records and pictures that wait for their place in the game: a folder below packsmith/releases, without
// folders of its own. Whatever its name may be, nothing outside that folder is read.
class ContentPack {
public:
    ContentPack(files::Path repository, std::string_view name);
    static std::vector<ContentPack> all(const files::Path& repository);  // by name
    static bool may_be_called(std::string_view name);                    // "first_frost"

    const std::string& name() const { return name_; }
    const files::Path& repository() const { return repository_; }
    files::Path folder() const { return repository_ / "packsmith/releases" / name_; }
    bool exists() const;

    std::optional<PackPlan> plan() const;    // nothing: its file can't be read
    std::vector<std::string> files() const;  // all that it is made of
    std::optional<std::string> read(std::string_view file) const;
    std::string digest() const;  // of all its files
    std::optional<PackApproval> approval() const;

private:
    files::Path repository_;
    std::string name_;
};

bool is_plain_name(std::string_view name);               // a file in this folder and in no other
std::string short_id(std::string_view id);               // what stands behind its last dot
std::optional<Vec2i> size_of_png(std::string_view png);  // nothing when it is none

}
