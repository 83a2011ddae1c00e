#include "engine/scene/operation.h"
#include "engine/scene/registered.h"

namespace {

// Animation event that ends an effect. It destroys the parent, a wrapper node created for this effect alone.
class DestoryAniEvent : public Component {
public:
    void AniEventDestory() {
        if (node->Parent()) node->Parent()->Destroy();
    }
};

const Registered<DestoryAniEvent> DestoryAniEventClass("DestoryAniEvent");
const Operation<DestoryAniEvent> Event("AniEventDestory", &DestoryAniEvent::AniEventDestory);

}  // namespace
