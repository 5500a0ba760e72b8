#include "game/stage/wound_log_bench.hpp"

namespace qf {

// `Hurt` is told before the health changes.
WoundLog::WoundLog(Stage& stage)
    : stage_(stage), connection_(stage.hear<Hurt>([this](const Hurt& told) {
          finish_wound();
          const Body* by = stage_.find(told.hit.source);
          wounds_.push_back({.who = told.who.id(),
                             .name = told.who.localized_name().en,
                             .whose = by ? by->localized_name() : Bilingual(),
                             .skill = std::string(told.hit.by)});
          before_ = told.who.hp;
          open_ = true;
      })) {}

void WoundLog::finish_wound() {
    if (!std::exchange(open_, false)) return;
    const Body* who = stage_.find(wounds_.back().who);
    wounds_.back().lost = before_ - (who ? std::max(who->hp, 0.0f) : 0);
    if (wounds_.back().lost <= 0) wounds_.pop_back();
}

std::vector<WoundLog::Wound> WoundLog::since_last() {
    finish_wound();
    return std::exchange(wounds_, {});
}

}
