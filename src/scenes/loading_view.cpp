// The curtain between two scenes.
#include <array>

#include "engine/clips/clip_player.h"
#include "engine/scene/registered.h"
#include "foundation/cache.h"

namespace {

class LoadingView final : public Component {
public:
    void OnEnable() override {
        for (int style = 0; style < 3; style++) {
            const Ref<Node> picture = node->Find("Root/" + std::to_string(style));
            if (picture) picture->SetOn(style == Cache.LoadingStyle);
        }
    }
};

const Registered<LoadingView> LoadingViewClass("LoadingView");

}  // namespace
