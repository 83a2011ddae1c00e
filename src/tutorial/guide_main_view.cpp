#include "tutorial/guide_main_view.h"

#include <algorithm>
#include <cmath>

#include "engine/clips/tween.h"
#include "engine/platform/input.h"
#include "engine/scene/draw_order.h"
#include "engine/scene/registered.h"
#include "engine/ui/pointer.h"
#include "home/main_view.h"
#include "ui/escape_mgr.h"

namespace {

const Registered<GuideMainView> GuideMainViewClass("GuideMainView");

constexpr float Darkness = 0.7f;
constexpr double FadeTime = 0.2, SignDelay = 0.2;
constexpr float WordsGap = 4;                    // to the middle of the target, world units
constexpr float ArrowGap = 0.7f, ArrowWay = 30;  // from its middle; back and forth, canvas units
constexpr float HandRoom = 3;                    // a hand beyond this place lies to the left of its finger

}  // namespace

void GuideMainView::OnFrame() {
    const Touch* touch = GameInput().First();
    if (!touch) return;
    const bool isOnTarget = std::ranges::any_of(
        _guideBtnList, [&](const Ref<Node>& target) { return !target || TopmostAt(touch->position, target); });
    if (_isTouchEndGuide || (touch->phase == TouchPhase::Ended && isOnTarget)) EndGuide();
}

void GuideMainView::EndGuide() {
    for (const Ref<Node>& target : _guideBtnList) PutBack(target);
    node->Destroy();
}

void GuideMainView::SetGuideBtn(Ref<Node> target, GuideSign sign) {
    BringToFront(target);
    _guideBtnList.push_back(target);
    if (sign != GuideSign::None) Run(PointAt(target, sign));
}

Routine GuideMainView::PointAt(Ref<Node> target, GuideSign sign) {
    Point before, now = target->WorldPosition();
    do {  // it may still be sliding in
        before = now;
        co_await Seconds(SignDelay);
        if (!target) co_return;
        now = target->WorldPosition();
    } while (now != before);
    sign == GuideSign::Finger ? ShowFinger(*target) : ShowArrow(now);
}

void GuideMainView::ShowFinger(const Node& target) {
    const Point middle = target.WorldPosition();
    const float side = middle.x > HandRoom ? -1 : 1;
    const Point besideWords = {side * target.GetSize().width / 400, 0};
    _guideFinger->SetFingerPostion(middle + besideWords, GuideFingerCtrl::Taps);
    _guideFinger->node->SetScale({side, 1});
    BringToFront(_guideFinger->node);
}

// It stands on the side of the screen's middle.
void GuideMainView::ShowArrow(Point target) {
    const Point way = target / std::max(Length(target), 0.01f);
    _arrow->SetWorldPosition(target - way * ArrowGap);
    _arrow->SetTurn(std::atan2(way.y, way.x) * float(180 / M_PI));
    _arrow->SetOn(true);
    BringToFront(_arrow);
    Punch(_arrow, -way * ArrowWay, 1).Loop();
}

void GuideMainView::SetGuideExplain(const std::string& key) {
    const float target = _guideBtnList.front()->WorldPosition().y;
    _explain->SetKey(key);
    _explainBg->SetWorldPosition({0, target + (target > 0 ? -WordsGap : WordsGap)});
    _explainBg->SetOn(true);
    Fade(_blackImg, Darkness, FadeTime);
}
