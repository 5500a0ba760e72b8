#include "game/hunter/buffs.hpp"

#include <glm/common.hpp>

#include <algorithm>

namespace qf {

void Buffs::take_form(std::string_view form, float seconds, const BuffMults& mults) {
    form_ = {std::string(form), seconds, seconds, mults};
}

void Buffs::clear() {
    timed_.clear();
    clear_form();
}

void Buffs::step(float seconds, double real_time) {
    std::erase_if(timed_, [&](const Timed& buff) { return buff.until < real_time; });
    if (form_.left <= 0) return;
    form_.left -= seconds;
    if (form_.left <= 0) clear_form();
}

void Buffs::shift(double seconds) {
    for (Timed& buff : timed_) buff.until += seconds;
}

BuffMults Buffs::now() const {
    BuffMults all = form_.mults;
    for (const Timed& buff : timed_) {
        all.damage *= buff.mults.damage;
        all.move *= buff.mults.move;
        all.attack_speed *= buff.mults.attack_speed;
        all.armor *= buff.mults.armor;
        all.leech += buff.mults.leech;
    }
    return all;
}

Color form_accent(std::string_view form) {
    if (form == "colossus") return Color(0xec574c);
    if (form == "pyre") return Color(0xff9d40);
    if (form == "rime") return Color(0x8ee6ff);
    if (form == "eclipse") return Color(0xac93ff);
    return form == "double" ? Color(0xd1acff) : Color();
}

Color form_tint(std::string_view form, float seconds_left) {
    if (form.empty()) return {};
    const Color lit = form_accent(form).mixed({1, 1, 1}, 0.36f);
    return Color().mixed(Color(1.2f * lit.r, 1.2f * lit.g, 1.2f * lit.b),
                         glm::smoothstep(0.0f, 0.62f, seconds_left) * 0.54f);
}

}
