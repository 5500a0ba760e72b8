#pragma once

#include "game/content/lair_rooms.hpp"
#include "paint/lairs/masonry.hpp"

namespace qf::paint {

// One part of a lair while it is painted and furnished: first its ground, then its walls, then the things in
// it. Nothing blocks the way: large things stand at the far wall, water is shallow, and the ground is calm
// where a guardian waits. Places are relative to the upper left corner of its floor.
class Part {
public:
    Part(const DungeonLayout& layout, const LairPart& part);

    const Masonry& masonry() const { return masonry_; }
    void lay(const Floor& floor = {}) { lay_floor(picture_, water_, stretch(), floor); }
    void raise(const Wall& wall = {});
    void stand(const Painting& thing, int x, int y);
    // Places a thing `out` pixels before the far wall, wherever that runs.
    void lean(const Painting& thing, int x, int out = 6);
    void pour(int x, int half);  // water, down the far wall

    Picture finished();
    Picture water() const { return water_.finish("", 1); }  // what moves on it

private:
    Stretch stretch() const { return {masonry_, hollow_, part_.area.pos, lair_corner}; }

    const LairPart part_;
    const Masonry& masonry_;
    const LairRoomLights* lights_;  // null in ways and small rooms
    const Hollow hollow_;
    Painting picture_, water_;
};

}
