#include "game/session/save_writer.hpp"

#include "game/session/character_file.hpp"

#include <chrono>
#include <future>

namespace qf {

struct SaveWriter::Writing {
    const files::Path path;
    const CharacterSave save;  // may share parts with the hunter, so the main thread must release it
    std::optional<JsonSteps> text;
    std::future<bool> written;  // by a thread

    std::optional<bool> poll_thread(bool wait) {
        if (!wait && written.wait_for(std::chrono::seconds(0)) == std::future_status::timeout)
            return std::nullopt;
        return written.get();
    }

    // The file is only written when the text is complete.
    std::optional<bool> do_part(bool wait) {
        constexpr double part_ms = 1;  // about as long as the rest of a frame takes
        while (!text->work_for(part_ms))
            if (!wait) return std::nullopt;
        return character_file::write(path, text->take());
    }
};

SaveWriter::SaveWriter(bool has_threads) : has_threads_(has_threads) {}
SaveWriter::~SaveWriter() = default;

void SaveWriter::start(files::Path path, CharacterSave save) {
    writing_ = std::make_unique<Writing>(std::move(path), std::move(save));
    if (!has_threads_) {
        writing_->text.emplace(writing_->save, "\t");
        return;
    }
    // If no thread can be started, `outcome` writes the file.
    writing_->written = std::async(std::launch::async | std::launch::deferred, [&writing = *writing_] {
        return character_file::write(writing.path, to_json(writing.save, "\t"));
    });
}

std::optional<bool> SaveWriter::outcome(bool wait) {
    if (!busy()) return std::nullopt;
    const auto went_well = has_threads_ ? writing_->poll_thread(wait) : writing_->do_part(wait);
    if (went_well) writing_.reset();
    return went_well;
}

}
