#include "engine/scene/operation.h"
#include "engine/scene/registered.h"

namespace {

// At the end of an effect's clip: the effect hangs below a node that was made for it alone.
class DestoryAniEvent : public Component {
public:
    void AniEventDestory() {
        if (node->Parent()) node->Parent()->Destroy();
    }
};

const Registered<DestoryAniEvent> DestoryAniEventClass("DestoryAniEvent");
const Operation<DestoryAniEvent> Event("AniEventDestory", &DestoryAniEvent::AniEventDestory);

}  // namespace
