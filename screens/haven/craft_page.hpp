#pragma once

#include "engine/audio/sound.hpp"
#include "game/career/workshop.hpp"
#include "screens/haven/craft_scene.hpp"
#include "screens/haven/craft_table.hpp"
#include "screens/haven/service.hpp"

namespace qf {

// What the forge and the enchanter have in common: a piece of gear on the table, the moment in which it
// changes, and the recipes of the workshop.
class CraftPage : public Service {
protected:
    CraftPage(HavenScreen& haven, std::string_view name, CraftTable& table);

    const ItemRecord* on_table() const;  // none: nothing was chosen, or it belongs to the hunter no more

    void add_news(ui::Control& row);
    // The work as it is seen, from the upper left corner on, and room beside it for what there is to know.
    static ui::Control& add_scene(ui::Control& rows, std::function<void(Canvas& canvas, Vec2 at)> draw);
    void add_recipe(ui::Control& rows, std::string_view key, const ItemRecord* gear = nullptr);
    // Beside the work, what can be laid on the table.
    static ui::Control& add_choices(ui::Control& row, std::string_view title, std::string_view rules);
    // One of the pieces that can be chosen, with what tells it from others; `whole` is all of it in one line,
    // and `focus` what its player will want to press next.
    void add_choice(ui::Control& rows, const ItemRecord& item, std::string_view facts, std::string_view whole,
                    std::vector<std::string> focus);
    static std::string_view place_of(bool worn);

    // What was done, once: until its moment is over, the next press still means the last one.
    struct Work {
        std::function<std::string()> news;
        const Sound& sound;
        bool failed = false;
        std::vector<std::string> focus{};  // what its player may want to press again; kept in sight
    };
    void show(const Work& work);
    void celebrate(const Sound& sound, bool failed, std::vector<std::string> focus = {});
    CraftScene scene() const;

private:
    void add_cost(ui::Control& rows, const WorkshopRecipe& recipe);
    void craft(std::string_view key, std::int64_t gear);
    void refresh_from_top(std::vector<std::string> focus = {});

    CraftTable& table_;
    double worked_s_ = -100;
    bool failed_ = false;
    Picture made_;  // a new thing, which is seen before it goes into the bag
};

}
