#pragma once

#include <cstdint>
#include <functional>
#include <string>

namespace qf {

// The piece on a resident's table in the Haven, and their last words about it, until the hunter leaves.
struct CraftTable {
    std::int64_t gear = -1;
    std::function<std::string()> news;  // returns it in the current language
    bool bad_news = false;
};

}
