#pragma once

#include "engine/ui/button.hpp"
#include "game/items/worth.hpp"

namespace qf {

std::string item_title(const ItemRecord& item);     // with what the forge made of it: "Ironmaw +3"
std::string item_caption(const ItemRecord& item);   // and how many of it: "Abyssal Remnant ×7"
std::string rarity_title(std::string_view rarity);  // "Epic": the word that stands by itself
std::string slot_title(std::string_view slot);

// A thing as a square to press, in the colour of its rarity.
class ItemTile : public ui::Fluent<ItemTile, ui::Button> {
public:
    static constexpr float side = 27, gap = 2;  // to the next one in a bag
    static constexpr int per_row = 7;           // of a bag
    ItemTile(const ItemRecord& item, bool chosen);

    ItemTile& caption(std::string_view text, Color color);  // along the lower edge, instead of how many it is
    ItemTile& beats(stats::Beats worn) { return beats_ = worn, *this; }  // an arrow says so

private:
    void draw(Canvas& canvas, Rect at) const override;

    Picture picture_;
    std::string note_;
    Color note_color_;
    stats::Beats beats_ = stats::Beats::no;
};

// The same as a line of a list, with what a press does.
class ItemRow : public ui::Fluent<ItemRow, ui::Button> {
public:
    ItemRow(const ItemRecord& item, std::string_view text);

    ItemRow& beats(stats::Beats worn) { return beats_ = worn, *this; }
    ItemRow& facts(std::string_view text);  // at the end of the line, where they are never cut off

private:
    void draw(Canvas& canvas, Rect at) const override;

    stats::Beats beats_ = stats::Beats::no;
    std::string facts_;
};

}
