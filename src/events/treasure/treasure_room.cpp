#include "events/treasure/treasure_room.h"

#include "assets/aab_define.h"
#include "assets/res_mgr.h"
#include "core/time_util.h"
#include "engine/assets/assets.h"
#include "engine/scene/registered.h"
#include "events/install.h"
#include "events/treasure/gift_bag_module.h"
#include "foundation/cache.h"
#include "foundation/data_manager.h"
#include "foundation/level_conf_mgr.h"
#include "foundation/neighbours.h"
#include "foundation/user_module.h"
#include "home/home_icon.h"
#include "home/home_view.h"
#include "home/main_view.h"
#include "home/room_view.h"
#include "level/game_data_mgr.h"
#include "scenes/loading_mgr.h"
#include "ui/main_task_controller.h"
#include "ui/ui_mgr.h"

namespace {

const Registered<TreasureRoom> TreasureRoomClass("TreasureRoom");

constexpr char Garden[] = "GardenGate";

GiftBagModule& Event() {
    return DataManager::Get<GiftBagModule>();
}

bool IsPastLastLevel() {
    return LevelConfMgr::IsLevelMax(DataManager::Get<UserModule>().Level);
}

// Who has joined comes home into the garden, but first sees what the last of the usual levels has brought.
bool BeginsInGarden() {
    if (Event().IsInTreasureRoom) return true;
    return Event().IsOpenTreasure && IsPastLastLevel() && !GameDataMgr::Instance().IsGameBack;
}

Routine LoadGarden() {
    if (!BeginsInGarden()) co_return;
    const std::vector<std::string> keys = {Garden};
    co_await ResMgr::Instance->PrefabGroup.WaitLoadGroup(keys);
}

const RegisterMainTask End({EMainTaskType::TreasureFinish,
                            [] { return Event().IsInTreasureRoom && Event().IsTreasureTimeEnd(); },
                            [](const Action& done) {
                                UIMgr::Instance->SetAutoMoveIn(true);
                                TreasureRoom::Instance->ShowEnd(done);
                            }});

Routine WaitForHome() {
    co_await Until([] {
        return !HomeView::Instance->IsMoving() && !UIMgr::Instance->HasPopView() && !AskNeighbours().areRewardsFlying();
    });
}

}  // namespace

void TreasureRoom::OnStart() {
    _bonusBtn->Get<Button>()->onClick.Add({this, &TreasureRoom::OnBonusClick});
    _treasureLevelBtn->Get<Button>()->onClick.Add({this, &TreasureRoom::OnLevelClick});
    Event().SetIsInTreasureRoom(BeginsInGarden());
    Show();
}

void TreasureRoom::Show() {
    const bool isIn = Event().IsInTreasureRoom;
    const bool isInvited = !isIn && IsPastLastLevel() && (Event().IsOpenTreasure || GiftBagModule::JudgeOpenTreasure());
    _tasksBtn->SetOn(!isIn);
    _levelBtn->SetOn(!isIn && !isInvited);
    _bonusBtn->SetOn(isInvited);
    _treasureLevelBtn->SetOn(isIn);
    _levelText->SetText(std::to_string(Event().GiftLevel));
    _gift->SetOn(isIn);
    JudgeIcons();
    const Ref<RoomView> room = HomeView::Instance->GetRoom();
    if (isIn && !_garden) _garden = Assets::Make(Garden, room->node);
    if (!isIn && _garden) _garden->Destroy();
    room->ShowInstead(_garden, Picture(AABDefine::TreasureBg));
}

void TreasureRoom::Enter() {
    Event().SetIsInTreasureRoom(true);
    Show();
    Assets::Make("FX_UI_Sparks_Start", node);
    Run(EndSoon());
}

Routine TreasureRoom::Go(bool in) {
    constexpr double Closed = 0.5;  // then the curtain hides everything
    LoadingMgr::ShowLoadingView();
    co_await Seconds(Closed);
    if (in) {
        Enter();
    } else {
        Event().SetIsInTreasureRoom(false);
        Show();
    }
    MainView::Instance->OnBackMainDic();
    co_await LoadingMgr::HideLoadingView();
}

// --- Into it

void TreasureRoom::OnBonusClick() {
    const bool isOpen = UtcTimeUtil::Now() <= GiftBagModule::OfferEnd();
    const bool isUnpaid = Event().IsOpenTreasure && !Event().IsGetMedalRewards;
    HomeView::Instance->Open({isOpen || isUnpaid ? "TreasureView" : "TreasureFinishView"});
}

void TreasureRoom::Join() {
    const bool isOpen = UtcTimeUtil::Now() <= GiftBagModule::OfferEnd();
    if (!isOpen && (!Event().IsOpenTreasure || Event().IsGetMedalRewards)) {
        HomeView::Instance->Open({"TreasureFinishView"});
        return;
    }
    if (!Event().IsOpenTreasure) GameDataMgr::Instance().ResetGameBack();
    Event().InitEndTime();
    Event().SetJoinTreasure();
    Enter();
}

void TreasureRoom::OnLevelClick() {
    const Ref<HomeView> home = HomeView::Instance;
    if (Event().IsTreasureTimeEnd()) {
        home->Open({"TreasureFinishView", PopType::Normal});
    } else {
        home->OpenLevel(PopType::Normal, PopupStyle::Bounce);
    }
}

// --- Its end

void TreasureRoom::ShowEnd(Action done) {
    Run(End(std::make_shared<Action>(std::move(done))));
}

Routine TreasureRoom::End(std::shared_ptr<Action> done) {
    co_await WaitForHome();
    if (!Event().IsGetMedalRewards) {
        co_await HomeView::Instance->OpenAndWait("MedalView");
        co_await WaitForHome();
    }
    if (Event().IsOpenTreasure) co_await HomeView::Instance->OpenAndWait("TreasureFinishView");
    (*done)();
}

Routine TreasureRoom::EndSoon() {
    constexpr double FirstLook = 0.8;
    co_await Seconds(FirstLook);
    if (Event().IsTreasureTimeEnd() && !UIMgr::Instance->HasPopView()) ShowEnd();
}

void TreasureRoom::Finish() {
    Event().FinishTreasure();
    Show();
    if (!GiftBagModule::JudgeOpenTreasure()) ResMgr::Instance->PrefabGroup.ReleaseOne(Garden);
}

Routine LoadTreasureGarden() {
    return LoadGarden();
}

void PrepareTreasureGarden() {
    if (!Event().IsOpenTreasure && !GiftBagModule::JudgeOpenTreasure()) return;
    ResMgr::Instance->PrefabGroup.TryPrepare(Garden);
    Picture(AABDefine::TreasureBg).Prepare();
}
