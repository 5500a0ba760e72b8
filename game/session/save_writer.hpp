#pragma once

#include "engine/files/files.hpp"

#include <memory>
#include <optional>

namespace qf {

struct CharacterSave;

// Writes characters beside the running game, one at a time. Whoever must know the outcome waits for it.
class SaveWriter {
public:
    SaveWriter();
    ~SaveWriter();
    void start(files::Path path, CharacterSave save);
    bool busy() const { return writing_ != nullptr; }
    std::optional<bool> outcome(bool wait = false);  // once, when a write has ended: whether it went well

private:
    struct Writing;
    std::unique_ptr<Writing> writing_;
};

}
