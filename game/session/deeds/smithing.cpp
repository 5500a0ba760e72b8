#include "game/session/deeds/smithing.hpp"

#include "game/items/forge.hpp"

namespace qf::deeds {

Forging upgrade_gear(Session& session, const ItemRecord& shown) {
    if (!smithing::can_upgrade(session.hunter(), shown)) return Forging::refused;
    session.change_gold(-items::upgrade_cost(shown), "forge_attempt");
    ItemRecord& gear = *smithing::find_gear(session.edit(), shown.uid);
    return session.mark_changed(items::try_upgrade(session.rng(), gear)) ? Forging::done : Forging::failed;
}

bool enchant_gear(Session& session, const ItemRecord& shown) {
    return session.mark_changed(smithing::enchant(session.edit(), shown, session.rng()));
}

}
