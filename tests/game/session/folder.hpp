#pragma once

#include "engine/files/files.hpp"

#include <unistd.h>
#include <atomic>
#include <string>

// A user folder that lives as long as the test.
struct TestFolder {
    TestFolder() {
        static std::atomic<int> count = 0;
        path = std::filesystem::temp_directory_path() /
               ("qf_session_" + std::to_string(::getpid()) + "_" + std::to_string(++count)) / "Quillfane";
        std::filesystem::remove_all(path.parent_path());  // left by a killed test of the same number
        std::filesystem::create_directories(path);
        qf::files::set_user_folder(path);
    }
    ~TestFolder() { std::filesystem::remove_all(path.parent_path()); }
    TestFolder(const TestFolder&) = delete;

    // A folder in its place keeps a file from being written, for root too.
    static void block(const qf::files::Path& file) {
        std::filesystem::remove_all(file);
        std::filesystem::create_directories(file / "in the way");
    }
    static void unblock(const qf::files::Path& file) { std::filesystem::remove_all(file); }

    qf::files::Path path;
};
