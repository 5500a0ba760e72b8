#include "game/settlements/conversation.hpp"

#include "game/settlements/talk.hpp"

namespace qf {

void Conversation::follow(Stage& stage, Vec2 speaker, float hearing, bool willing) {
    if (!hunter_) return;
    const Hunter* hunter = stage.find(hunter_);
    if (willing && hunter && hunter->present() && glm::distance(hunter->place, speaker) <= hearing) return;
    if (hunter) stage.tell(TalkEnded{hunter->id()});
    hunter_ = {};
}

}
