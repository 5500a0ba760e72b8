#pragma once

#include <cstdint>
#include <functional>
#include <string>

namespace qf {

// The piece on a resident's table in the Haven, and what they last said about it. Reset when the hunter
// leaves.
struct CraftTable {
    std::int64_t gear = -1;
    std::function<std::string()> news;  // returns it in the current language
    bool bad_news = false;
};

}
