#pragma once

#include <memory>

namespace qf {

// Something that was drawn once and is shown many times, at the cost of one call: a chunk's ground, its
// grass, its walls. `Canvas::mesh_of` makes it. A drawn mesh may die before the frame ends.
class Mesh {
public:
    Mesh() = default;  // empty
    struct Data;
    explicit Mesh(std::shared_ptr<const Data> data) : data_(std::move(data)) {}
    explicit operator bool() const { return data_ != nullptr; }

    // Hides one of its sprites, or shows it again. They are counted as they were drawn, and only where
    // nothing but sprites was drawn before.
    void show_sprite(int nth, bool shown) const;

    const std::shared_ptr<const Data>& data() const { return data_; }

private:
    std::shared_ptr<const Data> data_;
};

}
