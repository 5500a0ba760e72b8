#pragma once

#include "engine/files/files.hpp"

#include <memory>

namespace qf {

struct CharacterSave;

// Writes characters beside the running game, one at a time. Whoever must know the outcome waits for it.
class SaveWriter {
public:
    SaveWriter();
    ~SaveWriter();
    void start(files::Path path, CharacterSave save);
    bool busy() const { return writing_ != nullptr; }
    bool failed(bool wait = false);  // whether the write that has just ended went wrong

private:
    struct Writing;
    std::unique_ptr<Writing> writing_;
};

}
