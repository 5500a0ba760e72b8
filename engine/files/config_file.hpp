#pragma once

#include "engine/files/files.hpp"
#include "engine/records/json.hpp"

#include <initializer_list>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace qf {

// A settings file that players may edit: [section] lines, each followed by key=value lines. Values are
// written as in JSON: 2, "text", [1, 2, 3]. The order is kept.
class ConfigFile {
public:
    static ConfigFile parse(std::string_view text);  // skips lines that can't be parsed
    // Returns an empty one if there is no file. Of a file that is damaged or lacks one of `keys`, a copy is
    // kept under another name. is_whole() is then false, and the caller should write a new file.
    static ConfigFile read(const files::Path& path, std::initializer_list<std::string_view> keys);
    bool is_whole() const { return is_whole_; }
    std::string written() const;

    // Returns false if the value is missing or of another type.
    template <class T>
    bool get(std::string_view section, std::string_view key, T& value) const {
        return read_json(get(section, key).root(), value);
    }
    // Missing if there is no such key.
    JsonDocument get(std::string_view section, std::string_view key) const;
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
