#pragma once

#include "engine/base/geometry.hpp"
#include "engine/files/files.hpp"
#include "engine/records/fields.hpp"

namespace qf {

// The frames of a clip are side by side on its sheet.
struct PackClip {
    std::string name;
    std::vector<int> first;  // first frame: x, y, width, height
    int frames = 1;
    double fps = 10;
    bool loop = true;
    std::vector<int> frame_ticks;  // the periods that each frame lasts; 1 if missing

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
    std::string source;   // how the picture was made
    std::string sha256;   // of the picture made in that way
    std::vector<std::string> required_clips;
    std::vector<PackClip> clips;
    std::vector<int> anchor;  // the point that touches the ground
    FIELDS(id, picture, source, sha256, required_clips, clips, anchor)
};

struct PackPlan {  // pack.json
    std::string title, season;
    std::string from;  // the pack that it was copied from
    std::vector<PackArt> art;
    FIELDS(title, season, from, art)
};

// A person's decision about a pack. It only holds for exactly the files that they have seen.
struct PackApproval {  // approval.json
    std::string decision = "?", who = "?", when = "?";
    std::optional<std::string> note, reason;
    std::string digest;
    FIELDS(decision, who, when, note, reason, digest)
};

// New records and pictures that aren't part of the game yet: a folder below packsmith/releases, without
// subfolders. Whatever the name is, nothing outside that folder is read.
class ContentPack {
public:
    ContentPack(files::Path repository, std::string_view name);
    static std::vector<ContentPack> all(const files::Path& repository);  // sorted by name
    static bool may_be_called(std::string_view name);                    // such as "first_frost"

    const std::string& name() const { return name_; }
    const files::Path& repository() const { return repository_; }
    files::Path folder() const { return repository_ / "packsmith/releases" / name_; }
    bool exists() const;

    std::optional<PackPlan> plan() const;    // empty if its file can't be read
    std::vector<std::string> files() const;  // all files of the pack, except for its approval
    std::optional<std::string> read(std::string_view file) const;
    std::string digest() const;  // of these files
    std::optional<PackApproval> approval() const;

private:
    files::Path repository_;
    std::string name_;
};

bool is_plain_name(std::string_view name);               // a file in this folder, not in another one
std::string short_id(std::string_view id);               // the part after its last dot
std::optional<Vec2i> size_of_png(std::string_view png);  // empty if it is no PNG

}
