/*
 * Copies the pictures and records of a pack into a folder, renders an HTML page from them and
 * notes the digest of each of these files in bundle.json. The digest of the pack, taken once in
 * the constructor, picks the folder, so a pack with other content gets another one. build has
 * write_into fill a temporary folder and then renames it. exists, is_whole and blockers start from
 * bundle.json, which is therefore written last.
 */
#include "game/packs/pack_bundle.hpp"

#include "engine/files/digest.hpp"
#include "engine/records/json.hpp"
#include "game/packs/pack_audit.hpp"

#include <fmt/format.h>
#include <unistd.h>

namespace qf {

namespace {

struct Manifest {  // bundle.json
    std::string pack, digest;
    std::vector<std::string> blockers;
    std::map<std::string, std::string> files;  // file to its digest
    FIELDS(pack, digest, blockers, files)
};

Manifest manifest_in(const files::Path& folder) {
    return from_json<Manifest>(files::read(folder / "bundle.json").value_or(""));
}

PackArtAtlas atlas_of(const PackArt& art, const std::vector<PackFinding>& findings) {
    PackArtAtlas atlas;
    atlas.anchor.assign(art.anchor.begin(), art.anchor.end());
    for (const PackClip& clip : art.clips) {
        PackArtAtlas::Clip baked{.name = clip.name, .fps = clip.fps, .loop = clip.loop};
        baked.frame_ticks.assign(clip.frame_ticks.begin(), clip.frame_ticks.end());
        // The frames lie side by side, to the right of the first one: with first = {0, 32, 16, 16}
        // and 3 frames, the rects start at x = 0, 16 and 32, all at y = 32. A clip whose first
        // rect doesn't have four numbers stays in the atlas, but without frames.
        for (int i = 0; i < clip.frames && clip.first.size() == 4; ++i) {
            const double width = clip.first[2];
            baked.frames.push_back(i);
            baked.rects.push_back({clip.first[0] + i * width, static_cast<double>(clip.first[1]), width,
                                   static_cast<double>(clip.first[3])});
        }
        atlas.clips.push_back(std::move(baked));
    }
    // Findings of level "warn" don't block a picture, so they don't get into the atlas.
    for (const PackFinding& finding : findings)
        if (finding.level == "bad") atlas.blockers.push_back(finding.message);
    return atlas;
}

// --- the page ---

std::string escaped(std::string_view text) {
    std::string safe;
    for (char sign : text) switch (sign) {
            case '&': safe += "&amp;"; break;
            case '<': safe += "&lt;"; break;
            case '>': safe += "&gt;"; break;
            case '"': safe += "&quot;"; break;
            default: safe += sign;
        }
    return safe;
}

constexpr std::string_view page_style =
    "body{background:#0c141b;color:#f1e8d7;font:15px/1.5 sans-serif;max-width:64em;margin:2em auto;padding:0 "
    "1em}"
    "h1,h2{color:#efc58b}img{image-rendering:pixelated;width:100%;background:#1b2b35}"
    "pre{background:#0e1821;padding:1em;overflow:auto}.bad{color:#ff5a5a}.dim{color:#aab6be}";

// The page links to albedo.png by a fixed name, which has to match the default of
// PackArtAtlas::albedo, under which write_into stores the picture.
std::string about_art(const PackArt& art, const PackArtAtlas& atlas) {
    const std::string name = escaped(short_id(art.id));
    std::string page =
        fmt::format("<h2>{}</h2>\n<p class=dim>{}</p>\n<img src=\"art/{}/albedo.png\" alt=\"\">\n<ul>\n",
                    escaped(art.id), escaped(art.source), name);
    for (const PackClip& clip : art.clips)
        page += fmt::format("<li>{}: {} at {} per second{}</li>\n", escaped(clip.name), clip.frames, clip.fps,
                            clip.loop ? ", in a loop" : "");
    for (const std::string& blocker : atlas.blockers)
        page += fmt::format("<li class=bad>{}</li>\n", escaped(blocker));
    return page + "</ul>\n";
}

}

PackBundle::PackBundle(const ContentPack& pack) : pack_(pack), digest_(pack.digest()) {}

// Twelve characters of the digest keep the path short: a pack "marsh" with the digest
// 0123456789abcdef… goes to packsmith/bundles/marsh-0123456789ab. is_whole compares the full
// digest, so two digests that begin alike aren't confused.
std::string PackBundle::place() const {
    constexpr std::size_t shown = 12;
    return fmt::format("packsmith/bundles/{}-{}", pack_.name(), digest_.substr(0, shown));
}

bool PackBundle::exists() const { return std::filesystem::exists(folder() / "bundle.json"); }

bool PackBundle::is_whole() const {
    const Manifest manifest = manifest_in(folder());
    // A missing bundle.json is read as empty text, and a manifest without files would pass the
    // loop below without a single comparison.
    if (manifest.digest != digest_ || manifest.files.empty()) return false;
    for (const auto& [file, sum] : manifest.files)
        if (sha256(files::read(folder() / file).value_or("")) != sum) return false;
    return true;
}

std::vector<std::string> PackBundle::blockers() const { return manifest_in(folder()).blockers; }

// An existing bundle is never overwritten: if it is whole, there is nothing to do, and otherwise a
// person has to remove it first.
std::string PackBundle::build() const {
    if (exists())
        return is_whole() ? "" : place() + " was changed since it was built: remove it to build it again";
    const auto plan = pack_.plan();
    if (!plan) return "its pack.json can't be read";
    // Written elsewhere and then renamed, so that others only ever see a complete bundle.
    const files::Path unfinished = folder().parent_path() / fmt::format(".{}.{}", pack_.name(), ::getpid());
    std::error_code failed;
    std::filesystem::create_directories(unfinished, failed);
    std::string problem = write_into(unfinished, *plan);
    if (problem.empty()) {
        // Both folders have the same parent, so this is a rename within one directory. It fails if
        // another process has put a filled folder there in the meantime.
        std::filesystem::rename(unfinished, folder(), failed);
        if (failed) problem = place() + " can't be written: " + failed.message();
    }
    // After a successful rename there is nothing left to remove; after a failure, this clears the
    // half-written folder.
    std::filesystem::remove_all(unfinished, failed);
    return problem;
}

std::string PackBundle::write_into(const files::Path& folder, const PackPlan& plan) const {
    Manifest manifest{.pack = pack_.name(), .digest = digest_};
    std::string problem;
    // Notes the digest of the text along with writing it. A failure doesn't stop the work: the
    // last one is returned at the end, and build then discards the folder.
    auto write = [&](const std::string& file, const std::string& text) {
        std::error_code failed;
        std::filesystem::create_directories((folder / file).parent_path(), failed);
        manifest.files[file] = sha256(text);
        if (!files::write(folder / file, text)) problem = file + " can't be written";
    };
    std::string page =
        fmt::format("<!doctype html><meta charset=utf-8><title>{0}</title><style>{1}</style>\n<h1>{0}</h1>\n",
                    escaped(plan.title), page_style);
    for (const PackArt& art : plan.art) {
        const std::vector<PackFinding> findings = look_at(pack_, art);
        const PackArtAtlas atlas = atlas_of(art, findings);
        // Collected before the check below, so that a picture that can't be shown still leaves its
        // blockers in the manifest.
        for (const std::string& blocker : atlas.blockers)
            manifest.blockers.push_back(art.id + ": " + blocker);
        const auto picture = pack_.read(art.picture);
        // The short id becomes a folder name, so an id that isn't a plain name must not get as far
        // as the paths below.
        if (!picture || !size_of_png(*picture) || !is_plain_name(short_id(art.id))) continue;
        const std::string own = "art/" + short_id(art.id) + "/";
        write(own + atlas.albedo, *picture);
        write(own + "atlas.json", to_json(atlas, "  "));
        page += about_art(art, atlas);
    }
    for (const std::string& file : pack_.files())
        if (file.ends_with(".json") && file != "pack.json") {
            const std::string text = pack_.read(file).value_or("");
            write("records/" + file, text);
            page += fmt::format("<h2>{}</h2>\n<pre>{}</pre>\n", escaped(file), escaped(text));
        }
    write("index.html", page);
    // Written directly and not through the lambda, because the manifest can't contain its own
    // digest.
    if (!files::write(folder / "bundle.json", to_json(manifest, "  ")))
        problem = "bundle.json can't be written";
    return problem;
}

}
