#include "game/session/guild_victories.hpp"
#include "tests/game/session/folder.hpp"

#include <gtest/gtest.h>

using namespace qf;

TEST(GuildVictories, are_counted_per_character) {
    TestFolder folder;
    Session session;
    session.login("Mira");
    EXPECT_TRUE(guild_victories::add(session));
    EXPECT_TRUE(guild_victories::add(session));
    EXPECT_EQ(guild_victories::count(session), 2);
    EXPECT_TRUE(session.create_solo_world("Margem", 7));
    EXPECT_EQ(guild_victories::count(session), 0);
    EXPECT_TRUE(guild_victories::add(session));
    session.leave_character();
    session.login("Bram");
    EXPECT_TRUE(session.create_solo_world("Margem", 7));  // its file has the same name as Mira's
    EXPECT_EQ(guild_victories::count(session), 0);
    session.leave_character();
    session.login("Mira");
    EXPECT_EQ(guild_victories::count(session), 2);
    session.set_coop_role(CoopRole::lobby);
    EXPECT_EQ(guild_victories::count(session), 0);
    EXPECT_FALSE(guild_victories::add(session));
}

TEST(GuildVictories, are_read_even_from_invalid_files) {
    TestFolder folder;
    Session session;
    session.login("Mira");
    const files::Path file = guild_victories::file_of(session.save_path());
    EXPECT_EQ(file, folder.path / "guild-battles" / "mira.json");
    const std::pair<std::string_view, int> cases[]{{"{\"victories\": 3}", 3},
                                                   {"{\"victories\": \"many\"}", 0},
                                                   {"{\"victories\": -4}", 0},
                                                   {"{\"victories\": 1e300}", 2147483646},
                                                   {"{\"victor", 0}};
    for (const auto& [text, victories] : cases) {
        files::write(file, text);
        EXPECT_EQ(guild_victories::count(session), victories) << text;
    }
    TestFolder::block(file);
    EXPECT_FALSE(guild_victories::add(session));
}
