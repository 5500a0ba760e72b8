#pragma once

#include "game/packs/content_pack.hpp"

namespace qf {

// A sheet of pictures and how its clips play: art/NAME/atlas.json of a bundle.
struct PackArtAtlas {
    struct Clip {
        std::string name = "?";
        std::vector<int> frames;
        std::optional<double> fps;
        std::optional<bool> loop;
        std::vector<std::vector<double>> rects;  // x, y, width, height on the sheet
        std::vector<double> frame_ticks;
        FIELDS(name, frames, fps, loop, rects, frame_ticks)
    };
    std::string albedo = "albedo.png";
    std::vector<Clip> clips;
    std::vector<std::string> blockers;
    std::vector<double> anchor;
    FIELDS(albedo, clips, blockers, anchor)
};

// A pack prepared for a person to look at: its files, the atlas of each picture, and a page that shows
// everything. The folder is named after the digest of its content, and never changes.
class PackBundle {
public:
    explicit PackBundle(const ContentPack& pack);

    const std::string& digest() const { return digest_; }
    std::string place() const;  // relative to the repository
    files::Path folder() const { return pack_.repository() / place(); }
    bool exists() const;
    bool is_whole() const;  // unchanged since it was built
    std::vector<std::string> blockers() const;
    std::string build() const;  // returns an error message, or ""

private:
    std::string write_into(const files::Path& folder, const PackPlan& plan) const;
    ContentPack pack_;
    std::string digest_;
};

}
