#pragma once

#include "engine/records/json.hpp"

#include <functional>

namespace qf {

template <class T>
concept ListEntry = !json_values::is_ordered_map<std::vector<T>>;

// Writes a large record in many short steps, with the same result as to_json(). Meanwhile, the record must
// stay unchanged and in the same place.
class JsonSteps {
public:
    template <Record T>
    JsonSteps(const T& record, std::string_view indent) : out_(indent) {
        out_.begin_object();
        T::fields(*this, record);
        steps_.push_back([this] { out_.end_object(); });
    }
    JsonSteps(const JsonSteps&) = delete;

    bool work_for(double milliseconds);  // returns true when the text is complete
    std::string take() { return out_.take(); }

    // Called by the record's `fields`.
    template <class T, class... Limits>
    void operator()(std::string_view key, const T& value, const Limits&...) {
        steps_.push_back([this, key = std::string(key), &value] { JsonFieldWriter{out_}(key, value); });
    }
    template <ListEntry T, class... Limits>
    void operator()(std::string_view key, const std::vector<T>& list, const Limits&...) {
        steps_.push_back([this, key = std::string(key)] {
            out_.key(key);
            out_.begin_list();
        });
        for (const T& entry : list) steps_.push_back([this, &entry] { write_json(out_, entry); });
        steps_.push_back([this] { out_.end_list(); });
    }

private:
    JsonWriter out_;
    std::vector<std::function<void()>> steps_;
    std::size_t next_ = 0;
};

}
