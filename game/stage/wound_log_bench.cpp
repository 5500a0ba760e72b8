#include "game/stage/wound_log_bench.hpp"

namespace qf {

// A blow is told before it lands.
WoundLog::WoundLog(Stage& stage)
    : stage_(stage), heard_(stage.hear<Hurt>([this](const Hurt& told) {
          settle();
          const Body* by = stage_.find(told.hit.source);
          wounds_.push_back({.who = told.who.id(),
                             .name = told.who.called().en,
                             .whose = by ? by->called() : Bilingual(),
                             .skill = std::string(told.hit.by)});
          before_ = told.who.hp;
          open_ = true;
      })) {}

void WoundLog::settle() {
    if (!std::exchange(open_, false)) return;
    const Body* who = stage_.find(wounds_.back().who);
    wounds_.back().lost = before_ - (who ? std::max(who->hp, 0.0f) : 0);
    if (wounds_.back().lost <= 0) wounds_.pop_back();
}

std::vector<WoundLog::Wound> WoundLog::since_last() {
    settle();
    return std::exchange(wounds_, {});
}

}
