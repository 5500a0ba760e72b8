#pragma once

#include <memory>

namespace qf {

// A large value that copies hold together until one of them changes it: copying costs next to nothing.
// All copies belong to one thread; another may read one while its owner keeps it alive.
template <class T>
class Shared {
public:
    const T& operator*() const { return value_ ? *value_ : nothing(); }
    const T* operator->() const { return &**this; }

    T& edit() {
        if (!value_)
            value_ = std::make_shared<T>();
        else if (value_.use_count() > 1)
            value_ = std::make_shared<T>(*value_);
        return *value_;
    }
    bool operator==(const Shared& other) const { return value_ == other.value_ || **this == *other; }

private:
    static const T& nothing() {
        static const T value{};
        return value;
    }
    std::shared_ptr<T> value_;
};

}
