#include "game/frames/trail_look.hpp"

#include <charconv>

namespace qf {

template <class Enum>
static Enum numbered(std::string_view text) {
    std::size_t number = 0;
    const char* end = text.data() + text.size();
    const bool is_number = std::from_chars(text.data(), end, number).ptr == end;
    return is_number && number < words<Enum>.size() ? static_cast<Enum>(number) : Enum();
}

TrailLook TrailLook::read(std::string_view dye, std::string_view cape) {
    return {numbered<HunterDye>(dye), numbered<HunterCape>(cape)};
}

}
