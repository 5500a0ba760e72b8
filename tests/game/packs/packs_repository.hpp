/*
 * Gives each test a throwaway repository with an unapproved copy of first_frost, which it may edit
 * freely and which is deleted afterwards.
 */
#pragma once

#include "game/league/repository.hpp"

#include <gtest/gtest.h>
#include <unistd.h>

namespace qf {

// A separate repository with a copy of this game's pack.
class PacksTest : public testing::Test {
protected:
    PacksTest() {
        std::filesystem::create_directories(folder);
        std::filesystem::copy(find_repository() / "packsmith/releases/first_frost", folder);
        // An approval copied along would give the pack a state that the tests don't expect.
        std::filesystem::remove(folder / "approval.json");
    }
    ~PacksTest() override { std::filesystem::remove_all(repository); }

    // Replaces `before` in a file of the pack.
    void change(const std::string& file, const std::string& before, const std::string& after) {
        std::string text = files::read(folder / file).value_or("");
        const std::size_t at = text.find(before);
        // Only the first occurrence is replaced; a text that isn't found fails the test.
        ASSERT_NE(at, text.npos) << before;
        files::write(folder / file, text.replace(at, before.size(), after));
    }

    // The process id keeps test programs that run at the same time apart.
    const files::Path repository =
        std::filesystem::temp_directory_path() / ("quillfane-packs-" + std::to_string(::getpid()));
    const files::Path folder = repository / "packsmith/releases/first_frost";
};

}
