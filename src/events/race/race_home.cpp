// The race at home: its button, and what announces a race, its next round and its end.
#include <algorithm>

#include "core/coroutine_help.h"
#include "core/event_bus.h"
#include "core/log_help.h"
#include "core/sec_clock.h"
#include "core/time_util.h"
#include "engine/clips/clip_player.h"
#include "engine/graphics/image.h"
#include "engine/scene/registered.h"
#include "events/install.h"
#include "events/race/race_view.h"
#include "foundation/neighbours.h"
#include "foundation/saves/data_manager.h"
#include "foundation/tables/global_conf.h"
#include "foundation/tables/global_config.h"
#include "home/arrival/home_task.h"
#include "home/pages/home_icon.h"
#include "level/run/game_data_mgr.h"
#include "level_ui/leave_level.h"
#include "rewards/effect_mgr.h"
#include "rewards/reward_jump.h"
#include "ui/main_task_controller.h"
#include "ui/popups/preview_view.h"
#include "ui/popups/ui_mgr.h"
#include "ui/widgets/countdown.h"
#include "ui/widgets/red_point.h"

namespace {

bool IsAirShip() {
    return Race().OpenType == RaceChallengeType::AirShip;
}
bool HasGoneOn() {  // in the level that the player comes from
    return GameDataMgr::Instance().IsGameBack && Race().IsInRaceRound() &&
           !Race().RaceRound.GetRacePlayerYou().IsSynedItem();
}
bool IsNextRoundWaiting() {  // the last one was seen to its end
    const RaceRound& round = Race().RaceRound;
    return !round.IsJoined() || (round.IsFinished() && !round.HasRewardToClaim() && round.IsSynedAlert());
}

// --- The button

class RaceButton final : public HomeIcon {
public:
    static inline Ref<RaceButton> Instance;

    bool IsOpen() override { return PreviewHelper::IsInRacePreviewLevel() || Race().IsOpen(); }

    void OnPress() override {
        if (PreviewHelper::IsInRacePreviewLevel()) {
            HomeView::Instance->UIMoveOut([] {
                const Ref<Node> preview = UIMgr::Instance->PopView("Preview", PopType::Normal, PopupStyle::Bounce);
                preview->Get<PreviewView>()->ShowRacePreview();
            });
            return;
        }
        _redPoint->Hide();
        const bool isStart = IsNextRoundWaiting() || Race().IsFinished();
        HomeView::Instance->Open({isStart ? "RaceStartView" : RaceViewName(Race().OpenType)});
    }

    void OnCreate() override { Instance = this; }

    void OnEnable() override {
        const bool isPreview = PreviewHelper::IsInRacePreviewLevel();
        _preview->SetOn(isPreview);
        if (isPreview) return ShowPreview();
        if (!_isInit) Init();
        ShowWhitchIcon();
        if (!Race().IsExpired()) SecClock::AddListener({this, &RaceButton::UpdataTimeTxt});
        UpdataTimeTxt();
        ShowIconAni();
        JudgeShowRedPoint();
    }
    void OnDisable() override {
        _tipRoot->SetOn(false);
        SecClock::RemoveListener({this, &RaceButton::UpdataTimeTxt});
    }

    Routine ShowRaceIconAni() {
        const TouchBlock block = BlockTouches();
        co_await PlayGetRewardJump(IsAirShip() ? "Other/OneAirShip" : "Other/OneBalloon", GetRacePostion(),
                                   Ref<Node>(node), 1);
        SplashIconRanking();
        SplashIconTxt();
        UpdataTimeTxt();
        _raceAniIE.End();
        _raceAniIE = Run(ShowGameBackAni());
    }

    void SplashIconRanking() {
        Race().AllPlayerSynItem();
        ShowDisPlayRanking();
    }
    void HideDisPlayRanking() {
        for (const Ref<Text>& text : {_airShipRanking.Get(), _balloonRanking.Get()}) text->node->SetOn(false);
    }

    void PlayAirShipIdle() { node->Get<Clips>()->Play("Ani_UI_RaceBtnIdle_Ship_Idle"); }
    bool OnTipBlankClicked() {
        EffectMgr::CloseTip(_tipRoot);
        return true;
    }
    void JudgeShowRaceViewByRewards() {
        if (!Race().IsExpired() || !Race().HasRewardToClaim()) return;
        LogHelp::LogDebug(LogLabel::System, "Have Reward To Claim!!!!");
        OnPress();
    }

private:
    void Init() {
        _isInit = true;
        EnumEvent::Register(EventDefine::RaceStartNewRound, {this, &RaceButton::ShowWhitchIcon});
        EnumEvent::Register(EventDefine::RaceStartNewRound, {this, &RaceButton::SplashIconTxt});
        if (HasGoneOn()) return;  // the old place stands until the icon's flight has landed
        Race().AllPlayerSynItem();
        SplashIconTxt();
    }

    Point GetRacePostion() const { return node->WorldPosition() + Point{2, 0}; }

    void ShowPreview() {
        _airShip->SetOn(true);
        _balloon->SetOn(false);
        HideDisPlayRanking();
        const std::vector<int>* levels = GlobalConf::GetArray(GlobalConfig::RacePreviewLevel);
        _preview->Find("ShowTxt")->Get<Text>()->SetKey("^icon_level", {std::to_string(levels->back())});
        _redPoint->Hide();
    }

    void ShowWhitchIcon() {
        if (!Race().IsOpen()) return;
        _airShip->SetOn(IsAirShip());
        _balloon->SetOn(!IsAirShip());
        for (int round = 1; round <= 3; round++) {
            _balloon->Find("Round" + std::to_string(round))->SetOn(round == std::clamp(Race().Round, 1, 3));
        }
        ShowDisPlayRanking();
    }

    void ShowDisPlayRanking() {
        const std::string ranking = std::to_string(Race().RaceRound.GetRacePlayerYou().RankingDisplayItem);
        for (const Ref<Text>& text : {_airShipRanking.Get(), _balloonRanking.Get()}) {
            text->node->SetOn(Race().IsInRaceRound());
            text->SetText(ranking);
        }
    }

    void ShowLabel(Ref<Node> shown) {
        for (const Ref<Node>& label : {_showTime.Get(), _claimTxt.Get(), _raceTxt.Get()}) label->SetOn(label == shown);
    }

    void SplashIconTxt() {
        if (!Race().HasRewardToClaim()) return ShowLabel(_showTime);
        ShowLabel(_claimTxt);
        LogHelp::LogDebug(LogLabel::System, "Show Claim!!!!!");
        JudgeShowRedPoint();
    }

    void UpdataTimeTxt() {
        if (!Race().IsOpen()) return;
        const int64_t left = Race().GetEndDate() - TimeUtil::Now();
        if (left >= 0) return _time->SetText(TimeUtil::SecStringFormat(left));
        const bool hasReward = Race().HasRewardToClaim();
        ShowLabel(hasReward ? _claimTxt.Get() : _raceTxt.Get());
        LogHelp::LogDebug(LogLabel::System, "Show {}!!!!!", hasReward ? "Claim" : "Finish");
        SecClock::RemoveListener({this, &RaceButton::UpdataTimeTxt});
        JudgeShowRedPoint();
    }

    void JudgeShowRedPoint() {
        const bool waits = !Race().IsFinished() && (Race().HasRewardToClaim() || IsNextRoundWaiting());
        _redPoint->node->SetOn(Race().IsFirstPopStartView() || waits);
    }

    // --- Animations

    void ShowIconAni() {
        if (GameDataMgr::Instance().IsGameBack && !std::exchange(_isShowAni, true)) {
            return LogHelp::LogDebug(LogLabel::System, "GameBack Return!!!");  // ShowGameBackAni starts it
        }
        if (Race().IsOpen()) _raceAniIE = Run(Idle());
    }

    void ResetAirship() {
        const Ref<Clips> clips = node->Get<Clips>();
        clips->Sample("Ani_UI_RaceBtnIdle_Ship_Landing", 1);
        clips->Stop();
        _smoke->SetOn(false);
    }

    void ShowLight() {
        const Ref<Image> ship = _shipPicture;
        TweenValue(ship, 1, 0, 1.5, [ship](float place) { ship->fields.shine = place; });
    }

    Routine ShowGameBackAni() {
        const Ref<Clips> clips = node->Get<Clips>();
        if (IsAirShip()) ResetAirship();
        clips->Play(IsAirShip() ? "Ani_UI_RaceBtnIdle_Ship_launch" : "Ani_UI_RaceBtnIdle_Balloon_Spread");
        co_await Seconds(3);
        if (IsAirShip()) {
            clips->Play("Ani_UI_RaceBtnIdle_Ship_Landing");
            co_await Seconds(5);
        }
        co_await Idle();
    }

    Routine Idle() {
        const Ref<Clips> clips = node->Get<Clips>();
        if (IsAirShip()) ResetAirship();
        while (true) {
            if (IsAirShip()) {
                co_await Seconds(1.5);
                ShowLight();
                co_await Seconds(2);
                clips->Play("Ani_UI_RaceBtnIdle_Ship_launch");
                co_await Seconds(3);
                clips->Play("Ani_UI_RaceBtnIdle_Ship_Landing");
            } else {
                clips->Play("Ani_UI_RaceBtnIdle_Balloon_Idle");
                co_await Seconds(9);
                clips->Play("Ani_UI_RaceBtnIdle_Balloon_Spread");
            }
            co_await Seconds(3);
        }
    }

    Part<Node> _showTime{this, "ShowTime"}, _raceTxt{this, "RaceTxt"}, _claimTxt{this, "ClaimTxt"};
    Part<Node> _airShip{this, "AirShipRoot"}, _balloon{this, "BalloonRoot"}, _preview{this, "ShowPreview"};
    Part<Node> _smoke{this, "Smoke"}, _tipRoot{this, "TipRoot"};
    Part<Text> _time{this, "ShowTime/CdTime"};
    Part<Text> _airShipRanking{this, "AirShipRoot/Airship/RankingTxt"};
    Part<Text> _balloonRanking{this, "BalloonRoot/Bottom/RankingTxt"};
    Part<Image> _shipPicture{this, "AirShipRoot/Airship"};
    Part<RedPoint> _redPoint{this, "GameObject/RedPoint"};
    RoutineHandle _raceAniIE;
    bool _isInit = false, _isShowAni = false;
};
const Registered<RaceButton> RaceButtonClass("RaceButton");

// --- A race begins, goes on with the next round, or is over

class RaceStartView final : public BaseView {
public:
    bool IsNeedConClude() const override { return false; }

    void StartInit() override {
        BaseView::StartInit();
        node->Find(IsAirShip() ? "AirShipBg" : "BalloonBg")->SetOn(true);
        _title->SetKey(IsAirShip() ? "^breakout_title_space" : "^breakout_title_balloon");
        StartRaceClock(*_clock);
        const RaceRound& round = Race().RaceRound;
        if (Race().IsFinished()) {
            _text->SetKey(IsAirShip() ? "^breakout_finsih_space" : "^breakout_finsih_balloon");
            _playText->SetKey("^ok");
        } else if (Race().IsFirstPopStartView()) {
            _text->SetKey("^breakout_open");
        } else if (round.IsClaimedRewards) {
            _text->SetKey(IsAirShip() ? "^breakout_finish_win_space" : "^breakout_finish_win_balloon");
        } else {
            _text->SetKey(IsAirShip() ? "^breakout_finish_lose_space" : "^breakout_finish_lose_balloon");
        }
        InitButton("PlayBtn", [this] { OnOpenBtnClick(); });
    }

    void OnCloseClicked() override {
        if (IsFreeze()) return;
        if (GoOn()) UIMgr::Instance->TryPrepareView(RaceViewName(Race().OpenType));
        BaseView::OnCloseClicked();
    }

private:
    void OnOpenBtnClick() {
        MainTaskController::ClearTaskQueue();
        if (!GoOn()) return BaseView::OnCloseClicked();
        LogHelp::LogDebug(LogLabel::System, "RaceChallengeType():{}", IsAirShip() ? "AirShip" : "Balloon");
        UIMgr::Instance->PopView(RaceViewName(Race().OpenType), PopType::CloseAll, PopupStyle::Bounce);
    }

    static bool GoOn() {  // false: the race is over
        if (Race().IsFinished()) {
            Race().FinishThisRace();
            JudgeIcon("RaceButton");
        } else {
            LogHelp::LogDebug(LogLabel::System, "DeleteView {}!!!", IsAirShip() ? "AirShip" : "Balloon");
            RaceView::DropCached(Race().OpenType);
            Race().JoinNextRace();
            EnumEvent::Dispatch(EventDefine::RaceStartNewRound);
        }
        return Race().IsOpen();
    }

    Part<Text> _title{this, "Image/TitleText"}, _text{this, "txt04"}, _playText{this, "PlayBtn/txtbtn01"};
    Part<Countdown> _clock{this, "ClockBg"};
};
const Registered<RaceStartView> RaceStartViewClass("RaceStartView");

void PrepareView() {
    if (Race().IsOpen()) UIMgr::Instance->TryPrepareView(RaceViewName(Race().OpenType));
}
bool IsStartDue() {
    if (!Race().IsCanOpen()) return false;
    const bool isBalloon = Race().NextType() == RaceChallengeType::Balloon;
    LogHelp::LogDebug(LogLabel::System, "Prepare {}", isBalloon ? "Balloon" : "SpaceShip");
    UIMgr::Instance->TryPrepareView(RaceViewName(Race().NextType()));
    return true;
}
void ShowExpiredRewards(const Action& done) {
    Race().ClaimRewards();
    const Action closed = [done] {
        FinishExpiredRace();
        JudgeIcon("RaceButton");
        done();
    };
    HomeView::Instance->Open({"RaceGift", PopType::CloseParent, PopupStyle::BgFade, false}, closed);
}
void Begin() {
    Race().OpenNewRace();
    JudgeIcon("RaceButton");
    PrepareView();
}
void ShowRewards(const Action& done) {
    UIMgr::Instance->SetAutoMoveIn(true);
    HomeView::Instance->Open({RaceViewName(Race().OpenType), PopType::Normal}, done);
}
void ShowProgress(const Action& done) {
    if (!RaceButton::Instance || !RaceButton::Instance->node->IsActive()) return done();  // the race has just ended
    RunThen(*RaceButton::Instance, RaceButton::Instance->ShowRaceIconAni(), done);
}

const HomeTask MaintaskRace(EMainTaskType::Race, IsStartDue, {"RaceStartView", PopType::CloseParent}, {.begin = Begin});
const RegisterMainTask Progress(
    {.TaskType = EMainTaskType::TreasureGameBack, .IsEnable = HasGoneOn, .Run = ShowProgress, .part = "RaceGameBack"});
const RegisterMainTask MainTaskRaceNoShow({EMainTaskType::RaceNoShow,
                                           [] { return Race().HasRewardToClaim() && Race().IsExpired(); },
                                           ShowExpiredRewards});
const RegisterMainTask MainTaskRaceRewards({EMainTaskType::RaceRewards, [] { return Race().HasRewardToClaim(); },
                                            ShowRewards});

}  // namespace

void SplashRaceIconRanking() {
    if (RaceButton::Instance) return RaceButton::Instance->SplashIconRanking();
    Race().AllPlayerSynItem();
}

void HideRaceIconRanking() {
    if (RaceButton::Instance) RaceButton::Instance->HideDisPlayRanking();
}

void PrepareRace() {
    PrepareView();
}

void InstallRace() {
    AskNeighbours().runningRace = [] { return !Race().IsInRaceRound() ? "" : IsAirShip() ? "AirShip" : "Balloon"; };
}
