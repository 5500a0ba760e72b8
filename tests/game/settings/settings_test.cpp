#include "engine/base/log.hpp"
#include "engine/records/json.hpp"
#include "engine/text/lang.hpp"
#include "game/settings/display.hpp"
#include "game/settings/settings_file.hpp"

#include <gtest/gtest.h>

#include <unistd.h>
#include <functional>

namespace qf {

class SettingsTest : public testing::Test {
protected:
    files::Path folder =
        std::filesystem::temp_directory_path() / ("qf_settings_" + std::to_string(::getpid()));
    files::Path path = folder / "settings.json";

    ~SettingsTest() override {
        std::filesystem::remove_all(folder);
        lang::set_lang("en");
    }
    std::string written() const { return files::read(path).value_or(""); }
    bool holds(std::string_view section, std::string_view key, std::string_view json) const {
        JsonDocument document = JsonDocument::parse(written());
        JsonValue value = section.empty() ? document.root()[key] : document.root()[section][key];
        return value ? value.raw() == json : json.empty();
    }
    Jobs jobs{0};
    void wait(SettingsFile& file, double seconds) {
        for (double passed = 0; passed < seconds; passed += 0.05) {
            file.step(0.05, jobs);
            jobs.work_for(1000);
        }
    }
};

TEST_F(SettingsTest, saves_only_changes_a_moment_after_the_last_one) {
    SettingsFile file(path);
    EXPECT_EQ(settings(), Settings());
    for (int i = 0; i < 20; ++i) {
        display::set_visibility(static_cast<float>(i) / 40);
        file.step(0.1, jobs);
        ASSERT_EQ(written(), "") << "written in the middle of a drag";
    }
    wait(file, 0.4);
    EXPECT_EQ(written(), "{\n  \"display\": {\n    \"visibility\": 0.475\n  }\n}\n");
}

TEST_F(SettingsTest, does_not_change_anything_else_in_the_file) {
    files::write(path, R"({"lang":"pt","audio":{"music_vol":0.7,"bass":[1,2]},"later":{"b":1,"a":[{}]},
        "display":{"visibility":0.75,"cooldown_ready":false,"hunt_zoom":2.0,"new_key":"x"}})");
    {
        SettingsFile file(path);
        EXPECT_EQ(lang::code(), "pt");
        EXPECT_FLOAT_EQ(settings().display.visibility, 0.75f);
        EXPECT_FALSE(settings().display.cooldown_ready);
        EXPECT_FLOAT_EQ(display::hunt_zoom(), 1.5f);
        settings().display.vibration = false;
    }
    EXPECT_TRUE(holds("display", "vibration", "false"));
    EXPECT_TRUE(holds("display", "screen_shake", "")) << "it was never changed";
    EXPECT_TRUE(holds("display", "hunt_zoom", "2.0")) << written();
    EXPECT_TRUE(holds("display", "new_key", "\"x\""));
    EXPECT_TRUE(holds("audio", "music_vol", "0.7"));
    EXPECT_TRUE(holds("audio", "bass", "[1,2]"));
    EXPECT_TRUE(holds("", "lang", "\"pt\""));
    EXPECT_TRUE(holds("", "later", R"({"b":1,"a":[{}]})") || holds("", "later", R"({"a":[{}],"b":1})"))
        << written();
}

TEST_F(SettingsTest, two_running_games_keep_the_changes_of_both) {
    files::write(path, R"({"display": {"vibration": true, "show_blood": true}})");
    SettingsFile file(path);
    const std::string other_game = R"({"lang": "pt", "display": {"vibration": false, "show_blood": true}})";
    files::write(path, other_game);
    settings().display.show_blood = false;
    settings().audio.music_vol = 0.5f;
    EXPECT_TRUE(file.save());
    EXPECT_TRUE(holds("display", "vibration", "false")) << written();
    EXPECT_TRUE(holds("display", "show_blood", "false")) << written();
    EXPECT_TRUE(holds("", "lang", "\"pt\""));

    std::filesystem::remove(path);
    settings().display.show_blood = true;
    EXPECT_TRUE(file.save());
    EXPECT_TRUE(holds("audio", "music_vol", "0.5")) << "as it was known last";
}

TEST_F(SettingsTest, a_broken_file_is_set_aside) {
    files::write(path, "{\"lang\": \"pt\", \"display\": {");
    log::Captured lines;
    SettingsFile file(path);
    EXPECT_TRUE(file.was_broken());
    EXPECT_EQ(settings(), Settings());
    settings().display.show_blood = false;
    EXPECT_TRUE(file.save());
    EXPECT_EQ(files::read(path.string() + ".bad"), "{\"lang\": \"pt\", \"display\": {");
    EXPECT_TRUE(lines.mentions("settings.json.bad"));
}

TEST_F(SettingsTest, an_unreadable_file_is_not_overwritten) {
    std::filesystem::create_directories(path);  // unreadable, like another user's file
    SettingsFile file(path);
    EXPECT_TRUE(file.was_broken());
    settings().display.show_blood = false;
    EXPECT_TRUE(file.save());
    EXPECT_TRUE(std::filesystem::is_directory(path.string() + ".bad"));
}

TEST_F(SettingsTest, a_file_that_cannot_be_written_is_reported_once) {
    files::write(folder, "a file where the folder should be");
    log::Captured lines;
    SettingsFile file(path);
    settings().display.show_blood = false;
    wait(file, 25);
    EXPECT_FALSE(settings().display.show_blood);
    EXPECT_EQ(lines.lines().size(), 1u);
    EXPECT_FALSE(settings_are_saved());
    std::filesystem::remove(folder);
    settings().display.vibration = false;
    wait(file, 25);
    EXPECT_TRUE(holds("display", "show_blood", "false")) << "with what changed since";
    EXPECT_TRUE(settings_are_saved());
}

TEST_F(SettingsTest, unusual_values_are_read_by_the_rule_of_their_key) {
    const std::pair<const char*, std::function<bool()>> cases[] = {
        {R"("screen_shake": 0)", [] { return settings().display.screen_shake; }},
        {R"("skip_hidden_loot": 1)", [] { return !settings().display.skip_hidden_loot; }},
        {R"("show_blood": 0)", [] { return !settings().display.show_blood; }},
        {R"("preview_regalia": 2)", [] { return settings().display.class_mantles; }},
        {R"("show_blood": "no")", [] { return settings().display.show_blood; }},
        {R"("touch_quickcast": 1)", [] { return !settings().display.touch_quickcast; }},
        {R"("visibility": "dark")", [] { return settings().display.visibility == 0.9f; }},
        {R"("hunt_zoom": 0.1)", [] { return display::hunt_zoom(true) == 0.3f; }},
        {R"("sky": "hail")", [] { return settings().display.sky == Sky::local; }},
        {R"("hidden_loot_rarities": ["rare", "odd", 3, "common"])",
         [] {
             return settings().display.hidden_loot_rarities == std::vector<std::string>{"common", "rare"};
         }},
        {R"("hidden_loot_rarities": "rare")", [] { return display::loot_rarity_visible("rare"); }},
    };
    for (const auto& [json, holds] : cases) {
        files::write(path, std::string("{\"display\": {") + json + "}}");
        SettingsFile file(path);
        EXPECT_TRUE(holds()) << json;
    }
}

TEST_F(SettingsTest, an_old_stretch_setting_becomes_the_default) {
    files::write(path, R"({"display": {"scale": "integer"}})");
    {
        SettingsFile file(path);
        EXPECT_EQ(settings().display.scale, WindowScale::fit);
        EXPECT_TRUE(holds("display", "scale", "\"fit\""));
        display::cycle_scale();
    }
    SettingsFile again(path);
    EXPECT_EQ(settings().display.scale, WindowScale::integer);
}

TEST_F(SettingsTest, an_argument_enables_a_preview_for_one_run) {
    files::write(path, R"({"display": {"preview_scenery": false}})");
    {
        const std::vector<std::string> given{"--preview-scenery", "--preview-marsh-drake"};
        SettingsFile file(path, Arguments(given));
        EXPECT_TRUE(settings().display.swaying_scenery);
        EXPECT_TRUE(settings().display.painted_marsh_drake);
        settings().display.vibration = false;
    }
    EXPECT_TRUE(holds("display", "preview_scenery", "false"));
}

TEST_F(SettingsTest, hidden_rarities_stay_sorted) {
    SettingsFile file(path);
    display::set_loot_rarity_visible(false, "rare");
    display::set_loot_rarity_visible(false, "common");
    display::set_loot_rarity_visible(false, "shiny");
    EXPECT_EQ(settings().display.hidden_loot_rarities, (std::vector<std::string>{"common", "rare"}));
    display::set_loot_rarity_visible(true, "common");
    EXPECT_TRUE(display::loot_rarity_visible("common"));
}

TEST(DisplayRules, a_window_is_centred_at_a_whole_scale) {
    const std::pair<Vec2, Rect> cases[] = {
        {{1920, 1040}, {{320, 160}, {1280, 720}}},
        {{2560, 1400}, {{320, 160}, {1920, 1080}}},
        {{1366, 728}, {{363, 184}, {640, 360}}},
        {{600, 300}, {{-20, -30}, {640, 360}}},
    };
    for (const auto& [usable, window] : cases)
        EXPECT_EQ(display::fitted_window({{0, 0}, usable}), window) << usable.x;
}

TEST_F(SettingsTest, the_first_change_of_the_sound_saves_all_its_settings) {
    SettingsFile file(path);
    settings().audio.sfx_vol = 0.35f;
    settings().audio.sfx = false;
    EXPECT_TRUE(file.save());
    EXPECT_TRUE(holds("", "audio", R"({"music":true,"music_vol":1,"sfx":false,"sfx_vol":0.35})"))
        << written();
    EXPECT_TRUE(holds("", "display", ""));
}

}
