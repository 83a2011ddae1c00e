#include "scenes/loading_view.h"

#include "core/event_bus.h"
#include "engine/clips/clip_player.h"
#include "engine/scene/operation.h"
#include "engine/scene/registered.h"
#include "foundation/cache.h"

namespace {

const Registered<LoadingView> LoadingViewClass("LoadingView");
const Operation<LoadingView> OnEndFinishClip("OnEndFinishClip", &LoadingView::OnEndFinishClip);

}  // namespace

void LoadingView::OnEnable() {
    const std::string shown = std::to_string(Cache.LoadingStyle);
    for (const char* style : {"0", "1", "2"}) {
        if (const Ref<Node> picture = node->Find(std::string("Root/") + style)) picture->SetOn(style == shown);
    }
    _end = shown + "End";
    node->Get<Animator>()->Sample(_end);
}

void LoadingView::PlayEndAni() {
    node->Get<Animator>()->Play(_end);
}

void LoadingView::OnEndFinishClip() {
    node->SetOn(false);
    EnumEvent::Dispatch(EventDefine::LoadingFinish);
}
