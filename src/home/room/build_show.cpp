#include "home/room/build_show.h"

#include "assets/res_mgr.h"
#include "core/event_bus.h"
#include "core/log_help.h"
#include "engine/clips/tween.h"
#include "engine/platform/input.h"
#include "engine/scene/operation.h"
#include "engine/scene/registered.h"
#include "engine/time/clocks.h"
#include "engine/ui/pointer.h"
#include "foundation/analytics/ta_manager.h"
#include "foundation/saves/user_module.h"
#include "foundation/tables/config_mgr.h"
#include "home/main_loader.h"
#include "home/pages/home_view.h"
#include "home/pages/main_view.h"
#include "home/room/area_conf.h"
#include "home/room/area_module.h"
#include "home/room/room_view.h"
#include "inventory/prop_module.h"
#include "rewards/open_gift_view.h"
#include "tutorial/guide_main_data.h"
#include "ui/popups/ui_mgr.h"
#include "ui/settings/praise_helper.h"

namespace {

// Lets a character's clip event end the celebration.
class CharacterCtrl final : public Component {
public:
    void OnFinish() {
        UIMgr::Instance->CloseTopView(true);
        BuildShow::Instance->OnPlayAreaCompleteFinish();
    }
};

const Registered<BuildShow> BuildShowClass("BuildShow");
const Registered<CharacterCtrl> CharacterCtrlClass("CharacterCtrl");
const Operation<CharacterCtrl> Finish("OnFinish", &CharacterCtrl::OnFinish);
const Operation<BuildShow> Replay("OnReplayBuild", &BuildShow::OnReplayBuild);

constexpr double ContinueTimeout = 5;  // seconds until the "continue" prompt closes by itself

bool WasPressed() {
    const Touch* touch = GameInput().First();
    return touch && touch->phase == TouchPhase::Began;
}

void GrantGift(bool reportsAttireCoins) {
    const RewardList rewards = AreaProgress().GetCurFinishRewards();
    TAManager::CoinsChanged({TACoinBonus::RoomReward, Inventory().AddRewards(rewards)});
    AreaProgress().ReceivedRewards();
    TAManager::ClaimRoomGift({AreaProgress().Id, User().Level});
    if (!reportsAttireCoins) return;
    TAManager::AttireCoinsChanged({TAAttireCoinBonus::BuildGift, PropModule::ReturnAttireCoinsNum(rewards)});
}

void IsShowTaskView() {
    if (User().Level != 2) return;
    LogHelp::LogDebug(LogLabel::System, "IsHaveGuide:{}", GuideMainData::IsHaveGuide);
    if (GuideMainData::IsHaveGuide) HomeView::Instance->OnLevelClick();
}

}  // namespace

void BuildShow::OnStart() {
    const auto resumeTouch = [] {
        if (HomeView::Instance && !AreaProgress().IsFinishAndReceived()) HomeView::Instance->ResumeTouch();
    };
    HomeView::Instance->GetRoom()->OnPlayClipEnd.Add({this, resumeTouch});
    EnumEvent::Register(EventDefine::AreaTaskFinish, {this, &BuildShow::OnAreaTaskFinish});
    EnumEventIntParam::Register(EventDefine::AreaUnlock, {this, [this](int) { PlayStartBuild(); }});
    EnumEvent::Register(EventDefine::AreaReplayFinish, {this, &BuildShow::ShowContinue});
}

void BuildShow::OnAreaTaskFinish() {
    if (AreaProgress().CurFinishId < 1) return LogHelp::LogError(LogLabel::System, "AreaTaskFinish finsh but not id");
    HomeView::Instance->GetRoom()->UnLockNode(AreaProgress().CurFinishId);
    HomeView::Instance->StopTouch();
}

void BuildShow::PlayStartBuild() {
    Run(ShowStartSparks());
}

Routine BuildShow::ShowStartSparks() {
    InstantiateGroup& group = MainLoader::Instance().InstantiateGroup;
    if (group.IsReady(StartSparks) && !group.GetOrWait(StartSparks))
        group.ReleaseOne(StartSparks);  // the last instance has destroyed itself
    const Ref<Node> sparks = group.GetOrWait(StartSparks);
    if (!sparks) co_return;
    sparks->SetParent(node, Keep::Local);
    sparks->SetOn(true);
    co_await Until([sparks] { return !sparks; });
    group.ReleaseOne(StartSparks);
    // Its popup would cancel a build, or close another popup.
    co_await Until([] { return EventSystem::TakesTouches() && HomeView::Instance->IsIdle(); });
    PraiseHelper::UnlockSceneTryReview();
}

// --- A finished room

std::string BuildShow::TitleKey() {
    return "AreaComplete/AreaComplete" + ConfigMgr::GetISO() + ".prefab";
}

void BuildShow::LoadAreaComplete() {
    UIMgr::Instance->TryPrepareView("OpenGift");
    UIMgr::Instance->TryPrepareView("AreaComplete");
    ResMgr::Instance->InstantiateGroup.TryPrepare(TitleKey());
}

void BuildShow::OpenGift(bool reportsAttireCoins) {
    const auto gift = UIMgr::Instance->Open<OpenGiftView>("OpenGift", PopType::CloseAll, PopupStyle::BgFade);
    if (!ConfigMgr::Get<AreaConf>().Find(AreaProgress().Id)) {
        return LogHelp::LogError(LogLabel::System, "SetRewards area id valid ={}", AreaProgress().Id);
    }
    if (!gift) {
        GrantGift(reportsAttireCoins);
        UIMgr::Instance->CloseAllPopView();
        return OnPlayAreaComplete();
    }
    gift->SetRewards(AreaProgress().GetCurFinishRewards());
    gift->OnReceivedRewards.Add([reportsAttireCoins] {
        GrantGift(reportsAttireCoins);
        if (HomeView::Instance) HomeView::Instance->StopTouch();  // the celebration follows the flying rewards
    });
    gift->OnFlyCompletedEvent.Add({this, &BuildShow::OnPlayAreaComplete});
    MainView::Instance->OnBackMain();
}

Routine BuildShow::FollowWithGift(Ref<BaseView> tasks, double delay, bool reportsAttireCoins) {
    const InputBlock block = Block(Input::Touches);
    co_await Seconds(delay);
    tasks->Style = PopupStyle::None;
    Instance->OpenGift(reportsAttireCoins);
}

void BuildShow::OnPlayAreaComplete() {
    const Ref<HomeView> home = HomeView::Instance;
    home->isPlayBuildCompleted = true;
    home->Open({"AreaComplete", PopType::Normal, PopupStyle::None}, {this, &BuildShow::OnPlayAreaCompleteFinish});
    home->StopTouch();
}

void BuildShow::OnPlayAreaCompleteFinish() {
    HomeView::Instance->GetRoom()->ReplayBuild();
}

void BuildShow::OnReplayBuild() {
    const Ref<HomeView> home = HomeView::Instance;
    if (home->IsUIOut()) return;
    home->isPlayBuildCompleted = true;  // so that the "continue" prompt slides the UI back in
    home->UIMoveOut({this, &BuildShow::OnPlayAreaCompleteFinish}, 0.5);
    home->StopTouch();
}

void BuildShow::ShowContinue() {
    if (_continue->IsOn() || !HomeView::Instance->isPlayBuildCompleted) return;  // called once per piece
    _continue->SetOn(true);
    _continue->SetScale(0);
    Scale(_continue, 1, 0.58).Ease(Ease::OutBack).Then(this, [this] { Scale(_continue, 1.1f, 0.7).Yoyo(); });
    Run(WaitForContinue());
}

Routine BuildShow::WaitForContinue() {
    const double end = GameTime().now + ContinueTimeout;
    const auto shouldContinue = [end] { return WasPressed() || GameInput().back || GameTime().now > end; };
    co_await Until(shouldContinue);
    KillTweens(_continue.Get());
    _continue->SetOn(false);
    OnContinue();
}

void BuildShow::OnContinue() {
    const Ref<HomeView> home = HomeView::Instance;
    if (!std::exchange(home->isPlayBuildCompleted, false)) return;
    home->UIMoveIn({this, &BuildShow::CheckTasksView});
    home->ResumeTouch();
}

void BuildShow::CheckTasksView() {
    LogHelp::LogDebug(LogLabel::System, "CheckTasksView {} {}", AreaProgress().IsFinish(), AreaProgress().Received);
    if (AreaProgress().IsFinish() && !AreaProgress().Received) {
        LoadAreaComplete();
        HomeView::Instance->Open({"TasksView", PopType::Normal});
    }
    IsShowTaskView();
}
