#pragma once

#include "game/packs/pack_bundle.hpp"

namespace qf {

// Plays the clips of one sheet of a bundle.
class ArtReview {
public:
    // Shows the sheet. Returns false if its file can't be read.
    using ShowSheet = std::function<bool(const files::Path& png)>;
    explicit ArtReview(ShowSheet show_sheet) : show_sheet_(std::move(show_sheet)) {}

    void open(const files::Path& bundle, const std::string& art_id);
    void close(std::string_view why);
    void choose(std::size_t clip);
    void step(double seconds);
    bool playing = true;

    const std::string& note() const { return note_; }
    const PackArtAtlas& atlas() const { return atlas_; }
    std::vector<std::string> clip_lines() const;
    std::size_t chosen() const { return clip_; }
    bool has_sheet() const { return has_sheet_; }
    Rect shown_part() const { return part_; }  // of the sheet; empty if there is none
    const std::string& frame_note() const { return frame_note_; }

private:
    const PackArtAtlas::Clip* clip() const;
    void show_frame();

    ShowSheet show_sheet_;
    PackArtAtlas atlas_;
    std::string note_, frame_note_;
    std::size_t clip_ = 0, frame_ = 0;
    double frame_s_ = 0;  // how long the current frame has been shown
    bool has_sheet_ = false;
    Rect part_;
};

}
