/*
 * Plays the scenes that follow progress in the home, as routines that wait for each other's
 * animations. Two events start the building of a piece and the sparks of a new area. A finished
 * room goes from OpenGift through GrantGift to ShowArea, which celebrates, replays the room and
 * gives the controls back.
 */
#include "home/build_show.h"

#include "core/event_bus.h"
#include "engine/assets/assets.h"
#include "engine/clips/tween.h"
#include "engine/platform/input.h"
#include "engine/scene/registered.h"
#include "engine/time/clocks.h"
#include "foundation/data_manager.h"
#include "foundation/ta_manager.h"
#include "foundation/user_module.h"
#include "home/area_module.h"
#include "home/home_view.h"
#include "home/room_view.h"
#include "rewards/open_gift_view.h"
#include "rewards/prop_module.h"
#include "ui/praise_helper.h"
#include "ui/ui_mgr.h"

namespace {

const Registered<BuildShow> BuildShowClass("BuildShow");

constexpr double LongestWait = 5;  // seconds; then it goes on by itself

// A finger that was already down doesn't count; the touch must begin in this frame.
bool WasPressed() {
    const Touch* touch = GameInput().First();
    return touch && touch->phase == TouchPhase::Began;
}

}  // namespace

void BuildShow::OnStart() {
    EnumEvent::Register(EventDefine::AreaTaskFinish, {this, [this] { Run(ShowTask()); }});
    EnumEventIntParam::Register(EventDefine::AreaUnlock, {this, [this](int) { Run(ShowNewArea()); }});
}

Routine BuildShow::ShowTask() {
    // Touches stay off until the room has finished building, so the routine must get to its
    // resume.
    HomeView::Instance->StopTouch();
    co_await HomeView::Instance->GetRoom()->Build(DataManager::Get<AreaModule>().CurFinishId);
    HomeView::Instance->ResumeTouch();
}

Routine BuildShow::ShowNewArea() {
    const Ref<Node> sparks = Assets::Make("FX_UI_Sparks_Start", node);
    // The reference turns false once the effect's node is gone, which marks its end.
    co_await Until([&] { return !sparks; });
    PraiseHelper::UnlockSceneTryReview();
}

// --- A finished room

void BuildShow::OpenGift() {
    HomeView::Instance->staysOut = true;
    const Ref<Node> popup = UIMgr::Instance->PopView("OpenGift", PopType::CloseAll, PopupStyle::BgFade);
    // If the popup can't be made, the rewards are granted at once and the celebration follows, so
    // the player loses nothing.
    if (!popup) {
        GrantGift();
        return (void)Run(ShowArea());
    }
    const Ref<OpenGiftView> gift = popup->Get<OpenGiftView>();
    gift->SetRewards(DataManager::Get<AreaModule>().GetCurFinishRewards());
    // Granting and celebrating hang on separate events: the rewards are booked on receipt, and the
    // show begins when they have flown to their places.
    gift->OnReceivedRewards.Add({this, &BuildShow::GrantGift});
    gift->OnFlyCompletedEvent.Add({this, [this] { Run(ShowArea()); }});
}

void BuildShow::GrantGift() {
    auto& area = DataManager::Get<AreaModule>();
    // Read before ReceivedRewards marks them as taken, and used for both the grant and the coin
    // reports.
    const std::vector<int> rewards = area.GetCurFinishRewards();
    const int gold = DataManager::Get<PropModule>().AddRewards(rewards);
    const int buttons = PropModule::ReturnAttireCoinsNum(rewards);
    area.ReceivedRewards();
    TAManager::CoinsChanged({TACoinBonus::RoomReward, gold});
    TAManager::ClaimRoomGift({area.Id, DataManager::Get<UserModule>().Level});
    TAManager::AttireCoinsChanged({TAAttireCoinBonus::BuildGift, buttons});
}

Routine BuildShow::ShowArea() {
    const Ref<HomeView> home = HomeView::Instance;
    home->StopTouch();
    // Cleared before the popup opens, as its callback sets the flag that the wait below looks at.
    _isCelebrated = false;
    const Action celebrated{this, [this] { _isCelebrated = true; }};
    home->Open({"AreaComplete", PopType::CloseAll, PopupStyle::None}, celebrated);
    co_await Until([this] { return _isCelebrated; });
    PraiseHelper::UnlockScenePrepare();
    co_await home->GetRoom()->Replay();

    _continue->SetOn(true);
    _continue->SetScale(0);
    // Grows from nothing with a slight overshoot, then swells between 1 and 1.1 until the tweens
    // are killed below.
    Scale(_continue, 1, 0.58).Ease(Ease::OutBack).Then(this, [this] { Scale(_continue, 1.1f, 0.7).Yoyo(); });
    const double since = GameTime().now;
    // A new touch, the back key or time ends the wait. If it began at second 12, it goes on by
    // itself just after 17.
    co_await Until([&] { return WasPressed() || GameInput().back || GameTime().now > since + LongestWait; });
    KillTweens(_continue.Get());
    _continue->SetOn(false);
    home->staysOut = false;
    home->ResumeTouch();
    // Runs as the callback of UIMoveIn and asks for the area's state only then. A finished room
    // with rewards still unclaimed leads to the tasks.
    const Action check{this, [home] {
                           auto& area = DataManager::Get<AreaModule>();
                           if (area.IsFinish() && !area.Received) home->Open({"TasksView", PopType::Normal});
                       }};
    home->UIMoveIn(check);
}
