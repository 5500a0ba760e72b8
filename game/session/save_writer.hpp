#pragma once

#include "engine/files/files.hpp"

#include <memory>
#include <optional>

namespace qf {

struct CharacterSave;

// Writes character files in the background, one at a time.
class SaveWriter {
public:
    SaveWriter();
    ~SaveWriter();
    void start(files::Path path, CharacterSave save);
    bool busy() const { return writing_ != nullptr; }
    std::optional<bool> outcome(bool wait = false);  // once per write: whether it succeeded

private:
    struct Writing;
    std::unique_ptr<Writing> writing_;
};

}
