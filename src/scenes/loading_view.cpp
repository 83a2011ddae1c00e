/*
 * Moves the curtain and reports when each movement ends. Enabling the view puts it straight into
 * its closed pose and blocks touches and the back key. PlayStartAni's clip ends in OnStartEndClip,
 * which tells LoadingMgr. PlayEndAni goes through Rise, whose clip ends in OnEndFinishClip, and
 * that turns the node off and dispatches LoadingFinish.
 */
#include "scenes/loading_view.h"

#include <fmt/core.h>

#include "core/event_bus.h"
#include "engine/graphics/painter.h"
#include "engine/scene/operation.h"
#include "engine/scene/registered.h"
#include "engine/time/clocks.h"
#include "foundation/cache.h"
#include "scenes/loading_mgr.h"

namespace {

const Registered<LoadingView> LoadingViewClass("LoadingView");
const Operation<LoadingView> OnStartEndClip("OnStartEndClip", &LoadingView::OnStartEndClip);
const Operation<LoadingView> OnEndFinishClip("OnEndFinishClip", &LoadingView::OnEndFinishClip);

// Style 2 gives "2End"; the animator needs a state of that name for each style.
std::string EndState() {
    return std::to_string(Cache.LoadingStyle) + "End";
}

}  // namespace

void LoadingView::OnEnable() {
    for (int style = 0; style < 3; style++) {
        if (const Ref<Node> picture = node->Find(fmt::format("Root/{}", style)))
            picture->SetOn(style == Cache.LoadingStyle);
    }
    _touchBlock->SetOn(true);
    _backKey = Block(Input::BackKey);
    _animator->Sample(EndState());
}

void LoadingView::PlayStartAni() {
    _animator->Play("Start");
}

void LoadingView::PlayEndAni() {
    // A second call while Rise is still waiting must not start another one.
    if (!_rising) _rising = Run(Rise());
}

Routine PicturesReady() {
    if (!Painter::IsDrawing()) co_return;
    const double latest = GameTime().unscaledNow + 1;
    co_await NextFrame();  // drawing a frame requests the textures
    const auto isReady = [latest] { return !Pictures::IsLoading() || GameTime().unscaledNow > latest; };
    co_await Until(isReady);
}

Routine LoadingView::Rise() {
    co_await PicturesReady();
    // Touches pass from here on, but the back key stays blocked until OnDisable.
    _touchBlock->SetOn(false);
    _animator->Play(EndState());
}

void LoadingView::OnStartEndClip() {
    LoadingMgr::ReadyOK();
}

void LoadingView::OnEndFinishClip() {
    node->SetOn(false);
    EnumEvent::Dispatch(EventDefine::LoadingFinish);
}
