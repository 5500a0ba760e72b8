#pragma once

#include "engine/files/files.hpp"

#include <unistd.h>
#include <atomic>
#include <string>

// A user folder that exists as long as the test.
struct TestFolder {
    TestFolder() {
        static std::atomic<int> count = 0;
        path = std::filesystem::temp_directory_path() /
               ("qf_session_" + std::to_string(::getpid()) + "_" + std::to_string(++count)) / "Quillfane";
        std::filesystem::remove_all(path.parent_path());  // left by a killed test with the same number
        std::filesystem::create_directories(path);
        qf::files::set_user_folder(path);
    }
    ~TestFolder() { std::filesystem::remove_all(path.parent_path()); }
    TestFolder(const TestFolder&) = delete;

    // Puts a folder in place of a file, which prevents writing it even as root.
    static void block(const qf::files::Path& file) {
        std::filesystem::remove_all(file);
        std::filesystem::create_directories(file / "in the way");
    }
    static void unblock(const qf::files::Path& file) { std::filesystem::remove_all(file); }

    qf::files::Path path;
};
