#pragma once

#include "engine/audio/sound.hpp"
#include "game/career/workshop.hpp"
#include "screens/haven/craft_scene.hpp"
#include "screens/haven/craft_table.hpp"
#include "screens/haven/service.hpp"

namespace qf {

// What the forge and the enchanter have in common: the piece of gear on the table, the animation when it
// changes, and the workshop's recipes.
class CraftPage : public Service {
protected:
    CraftPage(HavenScreen& haven, std::string_view name, CraftTable& table);

    const ItemRecord* on_table() const;  // null if none was chosen, or if the hunter no longer has it

    void add_news(ui::Control& row);
    // Adds the picture of the work, drawn from its upper left corner, and returns the column beside it.
    static ui::Control& add_scene(ui::Control& rows, std::function<void(Canvas& canvas, Vec2 at)> draw);
    void add_recipe(ui::Control& rows, std::string_view key, const ItemRecord* gear = nullptr);
    // Adds a list of the pieces that can be chosen, beside the work.
    static ui::Control& add_choices(ui::Control& row, std::string_view title, std::string_view rules);
    // Adds one of those pieces. `facts` distinguishes it from the others, `whole` is its description in one
    // line, and `focus` is what players will want to press next.
    void add_choice(ui::Control& rows, const ItemRecord& item, std::string_view facts, std::string_view whole,
                    std::vector<std::string> focus);
    static std::string_view place_of(bool worn);

    // The result of a press, and how to show it.
    struct Work {
        std::function<std::string()> news;
        const Sound& sound;
        bool failed = false;
        std::vector<std::string> focus{};  // what players may want to press again; kept visible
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
    Picture made_;  // a new item, which is shown before it goes into the bag
};

}
