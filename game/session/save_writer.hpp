#pragma once

#include "engine/base/platform.hpp"
#include "engine/files/files.hpp"

#include <memory>
#include <optional>

namespace qf {

struct CharacterSave;

// Writes character files in the background, one at a time. Without threads, each call of `outcome` does a
// part of the work.
class SaveWriter {
public:
    explicit SaveWriter(bool has_threads = !in_browser);
    ~SaveWriter();
    void start(files::Path path, CharacterSave save);
    bool busy() const { return writing_ != nullptr; }
    std::optional<bool> outcome(bool wait = false);  // once per write: whether it succeeded

private:
    struct Writing;
    const bool has_threads_;
    std::unique_ptr<Writing> writing_;
};

}
