// The race on the home screen: its button and its home tasks.
#include <algorithm>

#include "assets/aab_define.h"
#include "core/coroutine_help.h"
#include "core/event_bus.h"
#include "core/log_help.h"
#include "core/time_util.h"
#include "engine/clips/clip_player.h"
#include "engine/graphics/image.h"
#include "engine/scene/registered.h"
#include "events/install.h"
#include "events/race/race_view.h"
#include "foundation/tables/global_config.h"
#include "home/arrival/home_task.h"
#include "home/pages/home_icon.h"
#include "home/pages/preview_view.h"
#include "level/run/game_data_mgr.h"
#include "level_ui/neighbours.h"
#include "rewards/effect_mgr.h"
#include "rewards/reward_jump.h"
#include "ui/popups/ui_mgr.h"
#include "ui/widgets/countdown.h"
#include "ui/widgets/red_point.h"

namespace {

bool HasAdvanced() {  // in the level just played
    return GameDataMgr::Instance().IsGameBack && Race().IsInRaceRound() &&
           !Race().RaceRound.GetRacePlayerYou().IsSynedItem();
}
bool IsNextRoundWaiting() {  // no round is joined, or the last one's result has been shown
    const RaceRound& round = Race().RaceRound;
    return !round.IsJoined() || (round.IsFinished() && !round.HasRewardToClaim() && round.IsSynedAlert());
}

// --- The button

class RaceButton final : public HomeIcon {
public:
    static inline Ref<RaceButton> Instance;

    bool IsOpen() override { return PreviewHelper::IsInRacePreviewLevel() || Race().IsOpen(); }

    void OnPress() override {
        if (PreviewHelper::IsInRacePreviewLevel()) return PreviewHelper::Open(&PreviewView::ShowRacePreview);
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
        StartClock();
        ShowIconAni();
        JudgeShowRedPoint();
    }
    void OnDisable() override { _tipRoot->SetOn(false); }

    Routine ShowRaceIconAni() {
        const InputBlock block = Block(Input::Touches);
        co_await PlayGetRewardJump(Race().IsAirShip() ? "Other/OneAirShip" : "Other/OneBalloon", GetRacePostion(),
                                   Ref<Node>(node), 1);
        SplashIconRanking();
        SplashIconTxt();
        StartClock();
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

    // Not called by the game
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
        if (HasAdvanced()) return;  // keep the old rank until the flying icon lands
        Race().AllPlayerSynItem();
        SplashIconTxt();
    }

    Point GetRacePostion() const { return node->WorldPosition() + Point{2, 0}; }

    void ShowPreview() {
        _airShip->SetOn(true);
        _balloon->SetOn(false);
        HideDisPlayRanking();
        _redPoint->Hide();
        PreviewHelper::ShowOnIcon(*_previewText, GlobalConfig::RacePreviewLevel, AABDefine::RacePreview);
    }

    void ShowWhitchIcon() {
        if (!Race().IsOpen()) return;
        _airShip->SetOn(Race().IsAirShip());
        _balloon->SetOn(!Race().IsAirShip());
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
        for (const Ref<Node>& label : {Ref<Node>(_time->node), _claimTxt.Get(), _raceTxt.Get()}) {
            if (label != shown) label->SetOn(false);
        }
        shown->SetOn(true);  // last: an expired countdown changes the label
    }

    void SplashIconTxt() {
        if (!Race().HasRewardToClaim()) return ShowLabel(_time->node);
        ShowLabel(_claimTxt);
        LogHelp::LogDebug(LogLabel::System, "Show Claim!!!!!");
        JudgeShowRedPoint();
    }

    void StartClock() {
        if (!Race().IsOpen()) return;
        _time->StartOffer([] { return Race().GetEndDate() - TimeUtil::Now(); }, {this, &RaceButton::OnTimeEnd});
    }
    void OnTimeEnd() {
        const bool hasReward = Race().HasRewardToClaim();
        ShowLabel(hasReward ? _claimTxt.Get() : _raceTxt.Get());
        LogHelp::LogDebug(LogLabel::System, "Show {}!!!!!", hasReward ? "Claim" : "Finish");
        JudgeShowRedPoint();
    }

    void JudgeShowRedPoint() {
        const bool needsAttention = !Race().IsFinished() && (Race().HasRewardToClaim() || IsNextRoundWaiting());
        _redPoint->node->SetOn(Race().IsFirstPopStartView() || needsAttention);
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
        TweenValue(ship, 1, 0, 1.5, [ship](float position) { ship->fields.shine = position; });
    }

    Routine ShowGameBackAni() {
        const Ref<Clips> clips = node->Get<Clips>();
        if (Race().IsAirShip()) ResetAirship();
        clips->Play(Race().IsAirShip() ? "Ani_UI_RaceBtnIdle_Ship_launch" : "Ani_UI_RaceBtnIdle_Balloon_Spread");
        co_await Seconds(3);
        if (Race().IsAirShip()) {
            clips->Play("Ani_UI_RaceBtnIdle_Ship_Landing");
            co_await Seconds(5);
        }
        co_await Idle();
    }

    Routine Idle() {
        const Ref<Clips> clips = node->Get<Clips>();
        if (Race().IsAirShip()) ResetAirship();
        while (true) {
            if (Race().IsAirShip()) {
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

    Part<Countdown> _time{this, "ShowTime"};
    Part<Node> _raceTxt{this, "RaceTxt"}, _claimTxt{this, "ClaimTxt"};
    Part<Node> _airShip{this, "AirShipRoot"}, _balloon{this, "BalloonRoot"}, _preview{this, "ShowPreview"};
    Part<Node> _smoke{this, "Smoke"}, _tipRoot{this, "TipRoot"};
    Part<Text> _previewText{this, "ShowPreview/ShowTxt"};
    Part<Text> _airShipRanking{this, "AirShipRoot/Airship/RankingTxt"};
    Part<Text> _balloonRanking{this, "BalloonRoot/Bottom/RankingTxt"};
    Part<Image> _shipPicture{this, "AirShipRoot/Airship"};
    Part<RedPoint> _redPoint{this, "GameObject/RedPoint"};
    RoutineHandle _raceAniIE;
    bool _isInit = false, _isShowAni = false;
};
const Registered<RaceButton> RaceButtonClass("RaceButton");

// --- Home tasks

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
const RegisterMainTask Progress({.TaskType = EMainTaskType::TreasureGameBack,
                                 .IsEnable = HasAdvanced,
                                 .Run = ShowProgress,
                                 .part = "RaceGameBack"});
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
    Neighbours::runningRace = [] { return !Race().IsInRaceRound() ? "" : Race().IsAirShip() ? "AirShip" : "Balloon"; };
}
