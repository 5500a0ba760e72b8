#pragma once

#include <string>
#include <string_view>

namespace qf {

// Turns an id into a readable name: "ember_wisp" becomes "Ember Wisp".
inline std::string capitalised(std::string_view slug) {
    std::string name(slug);
    for (std::size_t i = 0; i < name.size(); ++i) {
        if (name[i] == '_')
            name[i] = ' ';
        else if ((i == 0 || name[i - 1] == ' ') && name[i] >= 'a' && name[i] <= 'z')
            name[i] += 'A' - 'a';
    }
    return name;
}

}
