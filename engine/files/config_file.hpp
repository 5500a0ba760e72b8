#pragma once

#include "engine/files/files.hpp"
#include "engine/records/json.hpp"

#include <initializer_list>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace qf {

// A small settings text that players may edit: [section] lines, and key=value lines below them. A value is
// written as in JSON: 2, "text", [1, 2, 3]. Order is kept.
class ConfigFile {
public:
    static ConfigFile parse(std::string_view text);  // without the lines that can't be understood
    // An empty one where there is no file. One that is not whole, or lacks a key that is always written, is
    // kept aside as it was; whoever reads it writes it anew.
    static ConfigFile read(const files::Path& path, std::initializer_list<std::string_view> keys);
    bool is_whole() const { return is_whole_; }
    std::string written() const;

    template <class T>
    // False: absent or of another kind.
    bool get(std::string_view section, std::string_view key, T& value) const {
        return read_json(get(section, key).root(), value);
    }
    JsonDocument get(std::string_view section, std::string_view key) const;  // missing when it is absent
    std::vector<std::string> keys(std::string_view section) const;
    template <class T>
    void set(std::string_view section, std::string_view key, const T& value) {
        set_text(section, key, to_json(value));
    }

private:
    struct Entry {
        std::string section, key, value;
    };
    const std::string* find(std::string_view section, std::string_view key) const;
    void set_text(std::string_view section, std::string_view key, std::string value);
    std::vector<Entry> entries_;
    bool is_whole_ = true;
};

}
