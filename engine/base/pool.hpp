#pragma once

#include "engine/base/ref.hpp"

#include <optional>
#include <utility>
#include <vector>

namespace qf {

// A fixed number of places that are reused. A full pool refuses; what to give up is its owner's rule.
template <class T>
class Pool {
public:
    explicit Pool(std::size_t capacity) : places_(capacity) {}

    Ref<T> add(T value) {
        for (std::size_t tries = 0; tries < places_.size(); ++tries) {
            std::size_t slot = next_;
            next_ = (next_ + 1) % places_.size();
            Place& place = places_[slot];
            if (place.value) continue;
            place = {std::move(value), ++last_id_};
            ++size_;
            return {static_cast<std::uint32_t>(slot), last_id_};
        }
        return {};
    }

    T* find(Ref<T> ref) {
        if (!ref || ref.slot >= places_.size()) return nullptr;
        Place& place = places_[ref.slot];
        return place.value && place.id == ref.id ? &*place.value : nullptr;
    }

    bool remove(Ref<T> ref) {
        if (!find(ref)) return false;
        places_[ref.slot].value.reset();
        --size_;
        return true;
    }

    // Calls each(ref, value) for every value; `each` may remove the one it is given.
    template <class Each>
    void for_each(Each&& each) {
        for (std::size_t slot = 0; slot < places_.size(); ++slot)
            if (places_[slot].value)
                each(Ref<T>{static_cast<std::uint32_t>(slot), places_[slot].id}, *places_[slot].value);
    }

    std::size_t size() const { return size_; }
    std::size_t capacity() const { return places_.size(); }

private:
    struct Place {
        std::optional<T> value;
        std::uint64_t id = 0;
    };
    std::vector<Place> places_;
    std::size_t next_ = 0, size_ = 0;
    std::uint64_t last_id_ = 0;
};

}
