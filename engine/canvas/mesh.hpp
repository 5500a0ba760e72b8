#pragma once

#include <memory>

namespace qf {

// Something drawn once and shown many times, each time with a single call: a chunk's ground, its grass, its
// walls. `Canvas::mesh_of` creates it. It may be destroyed before the frame in which it was drawn ends.
class Mesh {
public:
    Mesh() = default;  // empty
    struct Data;
    explicit Mesh(std::shared_ptr<const Data> data) : data_(std::move(data)) {}
    explicit operator bool() const { return data_ != nullptr; }

    // Hides one of its sprites, or shows it again. `nth` counts sprites in drawing order; only sprites may
    // have been drawn before it.
    void show_sprite(int nth, bool shown) const;

    const std::shared_ptr<const Data>& data() const { return data_; }

private:
    std::shared_ptr<const Data> data_;
};

}
