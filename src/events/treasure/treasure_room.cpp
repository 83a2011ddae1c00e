/*
 * Switches the home page between its ordinary, bonus and garden layouts and leads the player
 * through the garden event. Joining fixes the end time and shows the garden; after each round the
 * won key and medal fly to their widgets, and the home's main tasks then open due boxes and check
 * for the end. At the end the medal popup comes first if its reward is unclaimed, then the closing
 * popup, which calls FinishTreasure to reset everything. Steps that the home waits for report back
 * through stored callbacks.
 */
#include "events/treasure/treasure_room.h"

#include "assets/res_mgr.h"
#include "assets/sprite_atlas_mgr.h"
#include "core/log_help.h"
#include "core/time_util.h"
#include "engine/scene/registered.h"
#include "events/treasure/gift_bag_module.h"
#include "events/treasure/medal_btn.h"
#include "events/treasure/treasure_gift.h"
#include "events/treasure/treasure_helper.h"
#include "events/treasure/treasure_mgr.h"
#include "foundation/saves/runtime_data.h"
#include "foundation/tables/config_mgr.h"
#include "foundation/tables/global_conf.h"
#include "home/main_loader.h"
#include "home/pages/home_view.h"
#include "home/pages/main_view.h"
#include "home/room/build_show.h"
#include "home/room/room_view.h"
#include "level/run/game_data_mgr.h"
#include "rewards/reward_jump.h"
#include "scenes/loading_mgr.h"
#include "ui/main_task.h"
#include "ui/popups/ui_mgr.h"

namespace {

const Registered<TreasureRoom> TreasureRoomClass("TreasureRoom");

constexpr HomePopup MedalPopup = {"MedalView", PopType::Normal}, FinishPopup = {"TreasureFinishView", PopType::Normal};

// Still true after the player's own event has ended if he has an unclaimed medal reward.
bool MayEnter() {
    const GiftBagModule& garden = Garden();
    // A joined player is measured by a personal end time, which may lie after the configured one.
    if (garden.IsOpenTreasure) return !garden.IsTreasureTimeEnd() || !garden.IsGetMedalRewards;
    return UtcTimeUtil::Now() <= GlobalConf::GetTreasureEnd();
}

// The flight starts beside its target, on the same height: keys come from 2.5 to the right, medals
// from 2 to the left.
Routine Fly(const char* key, Ref<Node> target, float fromSide, int count, bool isDouble) {
    const Point start = target->WorldPosition() + Point{fromSide, 0};
    return isDouble ? PlayDoubleReward(key, false, start, target, count) : PlayGetRewardJump(key, start, target, count);
}

void RunFinishTask(const Action& done) {
    UIMgr::Instance->SetAutoMoveIn(true);
    TreasureRoom::Instance->JudgeFinishTreasure(done);
}

bool IsInGarden() {
    return Garden().IsInTreasureRoom;
}

// Due while the game-back flag is set. ShowTreasureReward resets that flag, so a round's rewards
// are shown once.
const RegisterMainTask MainTaskTreasureGameBack(
    {EMainTaskType::TreasureGameBack, [] { return IsInGarden() && GameDataMgr::Instance().IsGameBack; },
     [](const Action& done) { TreasureRoom::Instance->ShowTreasureReward(done); }});
const RegisterMainTask MainTaskTreasureGift(
    {EMainTaskType::TreasureGift, [] { return IsInGarden() && Garden().IsBoxDue(); },
     [](const Action& done) { TreasureGift::Instance->TreasureGiftTask(done); }});
const RegisterMainTask MainTaskTreasureFinish({EMainTaskType::TreasureFinish,
                                               [] { return IsInGarden() && Garden().IsTreasureTimeEnd(); },
                                               RunFinishTask});

}  // namespace

void TreasureRoom::OnStart() {
    _bonusBtn->Get<Button>()->onClick.Add({this, &TreasureRoom::OnBonusClick});
    _treasureLevelBtn->Get<Button>()->onClick.Add({this, &TreasureRoom::OnLevelClick});
    JudgeTreasureOpen();
}

// --- Home layout

void TreasureRoom::JudgeTreasureOpen() {
    if (TreasureHelper::JudgeInitInTreasure()) {
        if (Garden().IsInTreasureRoom || !GameDataMgr::Instance().IsGameBack) return GiftRoomInitInHome();
        // Stay in the room for now, so that the last level's rewards are shown there.
        LogHelp::LogDebug(LogLabel::Treasure, "Delay TreasureTime OpenTreasure!");
    }
    const bool isOpen = TreasureHelper::JudgeOpenTreasure();
    if (isOpen) Garden().SetIsAllowOpenTreasure(true);
    Show(isOpen ? Mode::Bonus : Mode::Normal);
}

void TreasureRoom::GiftRoomInitInHome() {
    // Set before Show, which has the medal icon judged; the icon's IsOpen reads this flag.
    Garden().SetIsInTreasureRoom(true);
    Show(Mode::Garden);
    UpdateTreasureLevels();
    ConfigMgr::Instance().LoadCurLevelConf();  // chooses the next round's level
}

void TreasureRoom::UpdateTreasureLevels() {
    _levelText->SetText(std::to_string(Garden().GiftLevel));
}

void TreasureRoom::Show(Mode mode) {
    const bool isIn = mode == Mode::Garden;
    _tasksBtn->SetOn(!isIn);
    _levelBtn->SetOn(mode == Mode::Normal);
    _bonusBtn->SetOn(mode == Mode::Bonus);
    _treasureLevelBtn->SetOn(isIn);
    _gift->node->SetOn(isIn);
    _medalBtn->Judge();
    const Ref<RoomView> room = HomeView::Instance->GetRoom();
    // Remembers whether the garden was on screen. The room is put back only after a real change,
    // not on a first ordinary layout.
    const bool wasIn = std::exchange(_isGardenShown, isIn);
    if (isIn) {
        TreasureHelper::LoadTreasureBG();
        // If the player can still return to the garden, the room is merely resumed; otherwise the
        // garden's area is destroyed.
        room->OpenTreasureArea(ResMgr::GetTreasureRoom());
    } else if (wasIn && (Garden().IsOpenTreasure || TreasureHelper::JudgeOpenTreasure())) {
        room->ResumeArea();
    } else if (wasIn) {
        room->DestoryTreasureArea();
    }
}

// --- Entering and leaving

void TreasureRoom::OnBonusClick() {
    LogHelp::LogDebug(LogLabel::Treasure, "OnBonusClick");
    if (GlobalConf::GetTreasureEnd() == 0) return;
    HomeView::Instance->Open({MayEnter() ? "TreasureView" : "TreasureFinishView"});
}

void TreasureRoom::OnTreasureViewBtnCick() {
    if (GlobalConf::GetTreasureEnd() == 0) return;
    // The event may have ended while the entry popup was open.
    if (!MayEnter()) return HomeView::Instance->Open({"TreasureFinishView"});
    // Must come before the join, as it does nothing once the garden is open.
    TreasureHelper::InitEndTime();
    Garden().SetJoinTreasure();
    GiftRoomInitInHome();
    CelebrateEntry();
}

void TreasureRoom::CelebrateEntry() {
    BuildShow::Instance->PlayStartBuild();
    LogHelp::LogDebug(LogLabel::Treasure, "TreasureGiftJudge");
    Run(DelayJudgeGift());
}

// The layout is switched while the loading view covers the screen, so the player sees neither room
// half built.
Routine TreasureRoom::ChangeRoom(bool toGarden) {
    co_await LoadingMgr::DropLoadingView();
    if (toGarden) {
        GiftRoomInitInHome();
    } else {
        co_await MainLoader::Instance().WaitLoadRoomRes();  // or the curtain could rise before the room is there
        Garden().SetIsInTreasureRoom(false);
        // Chosen anew after the flag has changed, as the next round now belongs to the ordinary
        // home.
        ConfigMgr::Instance().LoadCurLevelConf();
        Show(TreasureHelper::IsPastLastLevel() ? Mode::Bonus : Mode::Normal);
        HomeView::Instance->UpdateLevels();
    }
    MainView::Instance->OnBackMainDic();
    co_await LoadingMgr::HideLoadingView();
    // Waits until the loading view is gone, so that the effect can be seen.
    if (toGarden) CelebrateEntry();
}

void TreasureRoom::OnLevelClick() {
    // Once the time is up no further round can be started from here.
    if (Garden().IsTreasureTimeEnd()) return HomeView::Instance->Open(FinishPopup);
    HomeView::Instance->OnLevelClick();
}

// --- After a round

void TreasureRoom::ShowTreasureReward(Action done) {
    LogHelp::LogDebug(LogLabel::Treasure, "ShowTreasureReward");
    // Read before it is reset, so that the doubling applies to this round alone.
    const bool isDouble = Runtime().ReturnIsDoubleTreasure();
    Runtime().SetDoubleTreasure(false);
    GameDataMgr::Instance().ResetGameBack();
    // Both flights run side by side, but only the key's takes the callback: the task ends when the
    // key bar has filled.
    _onRoundShown = std::move(done);
    Run(FlyRoundKey(isDouble));
    Run(FlyRoundMedal(isDouble));
}

Routine TreasureRoom::FlyRoundKey(bool isDouble) {
    // Taken out before the first wait, so that a later call cannot replace it.
    const Action done = std::exchange(_onRoundShown, {});
    const InputBlock block = Block(Input::Touches);
    co_await Until([] { return !LoadingMgr::IsSceneCovered(); });
    co_await FlyKeys(1, isDouble);
    // The lambda holds the block, so touches stay off until the bar has finished moving, not just
    // until the key has landed.
    _gift->ProgressUp([done, block] { done(); });
}

Routine TreasureRoom::FlyRoundMedal(bool isDouble) {
    co_await Until([] { return !LoadingMgr::IsSceneCovered(); });
    co_await FlyMedals(1, isDouble);
    // Called after the landing, as the bar must not rise before the medal arrives.
    _medalBtn->UpdateProgress();
}

void TreasureRoom::ShowRewardInTreasure(int keyNum, int medalNum) {
    Run(FlyKeys(keyNum, false));
    Run(FlyMedals(medalNum, false));
}

void TreasureRoom::JumpRewardTest() {
    Run(FlyMedals(1, true));
    Run(FlyKeys(1, true));
}

Routine TreasureRoom::FlyKeys(int count, bool isDouble) {
    return Fly("Other/OneKey", TreasureMgr::Instance->BoxAnchor(), 2.5f, count, isDouble);
}

Routine TreasureRoom::FlyMedals(int count, bool isDouble) {
    return Fly("Other/OneMedal", _medalBtn->node, -2, count, isDouble);
}

// --- End of the event

Routine TreasureRoom::DelayJudgeGift() {
    co_await Seconds(0.8);
    // An open popup means that something else is under way, so the check is skipped.
    if (!UIMgr::Instance->HasPopView()) JudgeFinishTreasure();
}

void TreasureRoom::JudgeFinishTreasure(Action done) {
    const GiftBagModule& garden = Garden();
    // With no end to show, the callback runs at once and the waiting home task can go on.
    if (!garden.IsInTreasureRoom || !garden.IsTreasureTimeEnd()) return done();
    // With the closing popup already on its way, a second popup would get in its way.
    if (!_finishView) OnMedalClick();
    // Several callers may be waiting for the same end. The first WaitForEnd to finish calls them
    // all and leaves the list empty for the others.
    _onEndShown.Add(std::move(done));
    Run(WaitForEnd());
}

// Each of the closing popups opens the next; this waits until all are gone.
Routine TreasureRoom::WaitForEnd() {
    // A pending closing popup counts as well, since no popup is open during the 1.5 seconds before
    // it appears.
    co_await Until(
        [this] { return !_finishView && !HomeView::Instance->IsMoving() && !UIMgr::Instance->HasPopView(); });
    std::exchange(_onEndShown, {})();
}

void TreasureRoom::OnMedalClick() {
    const GiftBagModule& garden = Garden();
    // After the end an unclaimed reward still leads to the medal popup, where it can be claimed.
    HomeView::Instance->Open(garden.IsTreasureTimeEnd() && garden.IsGetMedalRewards ? FinishPopup : MedalPopup);
}

void TreasureRoom::PopFinishViewSoon() {
    // Repeated calls during the pause do not schedule a second popup.
    if (!_finishView) _finishView = Run(DelayFinishView());
}

Routine TreasureRoom::DelayFinishView() {
    // Held for the whole pause, so that the player cannot open anything in between.
    const InputBlock block = Block(Input::Touches);
    co_await Seconds(1.5);
    LogHelp::LogDebug(LogLabel::Treasure, "PopFinishView");
    // The garden may have been finished during the pause.
    if (Garden().IsOpenTreasure) HomeView::Instance->Open(FinishPopup);
}

void TreasureRoom::FinishTreasure() {
    // Read first, because the next call ends the garden.
    const bool hasJoined = Garden().IsOpenTreasure;
    Garden().FinishTreasure();
    // Someone who never joined has no garden progress or widgets to reset, so the ordinary layout
    // is enough.
    if (!hasJoined) return Show(Mode::Normal);
    ConfigMgr::Instance().ClearLevelConf();
    GameDataMgr::Instance().ResetGameBack();
    // Both widgets are redrawn from the reset garden, so that no old progress shows if it is
    // joined again.
    _medalBtn->InitProgress();
    _gift->InitProgress();
    // May bring back the bonus button if the configured event is still running.
    JudgeTreasureOpen();
    HomeView::Instance->UpdateLevels();
    // The assets are kept while the player could join again.
    if (!TreasureHelper::JudgeOpenTreasure()) {
        TreasureHelper::ReleaseRes();
        SpriteAtlasMgr::ReleaseAtlas("TreasureAtlasAtlas");
    }
    // Drops the recycled popups, which were set up for the finished garden.
    for (const char* view : {"MedalView", "TreasureView"}) UIMgr::Instance->RemoveViewInRecycle({}, view);
}
