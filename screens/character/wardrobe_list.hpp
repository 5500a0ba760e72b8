#pragma once

#include "engine/canvas/picture.hpp"
#include "screens/character/gear_preview.hpp"

namespace qf {

// What players read about a piece of the wardrobe, or about the class mantle.
struct WardrobePiece {
    std::string kind, name, source;
    Picture icon;
    bool worn = false;
};
WardrobePiece wardrobe_piece(const HunterState& hunter, std::string_view id);

// All cosmetic pieces that the hunter has earned, and the one slot on the back.
class WardrobeList {
public:
    WardrobeList(ui::Page& page, Session& session, GearPreview& preview)
        : page_(page), session_(session), preview_(preview) {}

    void build(ui::Control& rows);
    std::string_view back_action() const;  // the first button for the back; "": none

private:
    void add_piece(ui::Control& rows, const CosmeticRecord& piece);
    void add_back(ui::Control& rows);
    void toggle(std::string id, std::vector<std::string> focus);

    ui::Page& page_;
    Session& session_;
    GearPreview& preview_;
};

}
