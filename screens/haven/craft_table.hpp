#pragma once

#include <cstdint>
#include <functional>
#include <string>

namespace qf {

// What lies on somebody's table in the Haven and what they last said about it, until the hunter leaves.
struct CraftTable {
    std::int64_t gear = -1;
    std::function<std::string()> news;  // in today's language
    bool bad_news = false;
};

}
