#pragma once

#include "engine/ui/button.hpp"
#include "game/items/worth.hpp"

namespace qf {

std::string item_title(const ItemRecord& item);     // with its upgrades: "Ironmaw +3"
std::string item_caption(const ItemRecord& item);   // with its quantity: "Abyssal Remnant ×7"
std::string rarity_title(std::string_view rarity);  // "Epic", as a word on its own
std::string slot_title(std::string_view slot);

// An item as a square button in the colour of its rarity.
class ItemTile : public ui::Fluent<ItemTile, ui::Button> {
public:
    static constexpr float side = 27, gap = 2;  // gap: to the next one in a bag
    static constexpr int per_row = 7;           // in a bag
    ItemTile(const ItemRecord& item, bool chosen);

    ItemTile& caption(std::string_view text, Color color);  // at the lower edge, instead of the quantity
    ItemTile& beats(stats::Beats worn) { return beats_ = worn, *this; }  // shown by an arrow

private:
    void draw(Canvas& canvas, Rect at) const override;

    Picture picture_;
    int dashes_ = 0;  // of the line at its lower edge: one more for each rarity
    Color line_;
    std::string note_;
    Color note_color_;
    stats::Beats beats_ = stats::Beats::no;
};

// An item as a row of a list: its picture and a text.
class ItemRow : public ui::Fluent<ItemRow, ui::Button> {
public:
    ItemRow(const ItemRecord& item, std::string_view text);

    ItemRow& beats(stats::Beats worn) { return beats_ = worn, *this; }
    ItemRow& facts(std::string_view text);  // at the end of the row, never cut off

private:
    void draw(Canvas& canvas, Rect at) const override;

    stats::Beats beats_ = stats::Beats::no;
    std::string facts_;
};

}
