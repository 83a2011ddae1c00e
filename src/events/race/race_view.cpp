#include "events/race/race_view.h"

#include <fmt/core.h>

#include <algorithm>
#include <map>

#include "assets/dynamic_image.h"
#include "assets/sound_base.h"
#include "core/time_util.h"
#include "engine/graphics/image.h"
#include "engine/scene/registered.h"
#include "engine/scene/world.h"
#include "events/race/race_avatar_item.h"
#include "events/race/race_conf.h"
#include "home/pages/home_view.h"
#include "ui/popups/ui_mgr.h"
#include "ui/widgets/countdown.h"

namespace {

constexpr float Overshoot = 500;   // least distance past the finish line or before the start
constexpr float RacerReach = 260;  // from a racer's position to the far edge of its pictures
constexpr double MoveTime = 1, FinishCountTime = 0.5;

std::map<RaceChallengeType, Ref<Node>> ShownScreens;

// If a home task opened the race screen, `done` completes it when the start popup closes.
void DelayPopRaceStartView(const Action& done) {
    Wait(HomeView::Instance, 0.2).Then([done, block = Block(Input::Touches)]() mutable {
        block.Release();
        HomeView::Instance->Open({"RaceStartView", PopType::CloseParent}, done);
    });
}

constexpr RaceLook AirShipLook = {
    .racer = "SpaceShip",
    .figure = "SpaceShip",
    .levels = "SpaceShip/LevelTxt/txt",
    .move = "Ani_BT_SpaceShip_Move",
    .idle = "Ani_BT_SpaceShip_Idle",
    .prize = "Ani_bt_AirShipEnd1",
    .title = "^breakout_illustrate_space",
    .help = "Breakthroughelp2",
    .isUpwards = false,
};
constexpr RaceLook BalloonLook = {
    .racer = "Balloon",
    .figure = "Balloon",
    .levels = "Balloon/dog/bt_dog_bone_1/LevelTxt",
    .move = "Ani_BT_Balloon_fly",
    .idle = "Ani_BT_Balloon_Idle",
    .prize = "Ani_bt_BalloonEnd1",
    .title = "^breakout_illustrate_balloon",
    .help = "Breakthroughelp1",
    .isUpwards = true,
};

class AirShipRaceView final : public RaceView {
public:
    AirShipRaceView() : RaceView(AirShipLook) {}
    void OnShowCompleted() override {
        RaceView::OnShowCompleted();
        _meteor->SetOn(true);
    }

    void HideInFade() override {
        _meteor->SetOn(false);
        RaceView::HideInFade();
    }

private:
    Ref<Node> Medal(int ranking) const override { return node->Find(fmt::format("{}rankingroot", ranking)); }
    void ShowBreakMedal(int ranking) override {
        const Ref<Node> medal = Medal(ranking);
        medal->Find(fmt::format("{}ranking", ranking))->SetOn(false);
        medal->Find(fmt::format("{}rankingHit", ranking))->SetOn(true);
        Wait(this, 0.3).Then(this, [medal] { medal->SetOn(false); });
    }
    void ShowPrizePictures(Ref<Node> box, const RacePlayer& player) const override {
        using namespace RaceConfig;
        constexpr const char* Boxes[] = {AirShipFirstRankingBox, AirShipSecRankingBox, AirShipThirdRankingBox};
        ShowRacePicture(box->Find("Box"), Boxes[player.Ranking - 1]);
        ShowRacePicture(box->Find("Medal"), AirShipMedals[player.Ranking - 1]);
    }

    Part<Node> _meteor{this, "Meteor"};
};
const Registered<AirShipRaceView> AirShipRaceViewClass("AirShipRaceView");

// Each round has one more balloon, three at most.
class BalloonRaceView final : public RaceView {
public:
    BalloonRaceView() : RaceView(BalloonLook) {}
    bool IsShowBlackMark() const override { return false; }
    void StartInit() override {
        RaceView::StartInit();
        ShowWhitchBox();
    }

private:
    static int Balloons() { return std::clamp(Race().Round, 1, 3); }

    void ShowWhitchBox() { _box->SetPicture(fmt::format("Race/breakthrough_icon_10{}", Balloons())); }

    void ShowWhichBalloon(const Racer& racer) override {
        for (int i = 1; i <= Balloons(); i++) racer.node->Find(fmt::format("Balloon/balloon0{}root", i))->SetOn(true);
    }
    void BalloonBreak(const Racer& racer) override { ShowBurst(racer, true); }
    void ResumeBalloon(const Racer& racer) override { ShowBurst(racer, false); }
    static void ShowBurst(const Racer& racer, bool isBurst) {
        const char* hit = racer.node->Name() == "Balloon1" ? "Eff_BalloonHit_red" : "Eff_BalloonHit_blue";
        for (int i = 1; i <= Balloons(); i++) {
            const Ref<Node> root = racer.node->Find(fmt::format("Balloon/balloon0{}root", i));
            root->Find(fmt::format("balloon0{}", i))->SetOn(!isBurst);
            root->Find(hit)->SetOn(isBurst);
        }
    }
    void OnArrived(const Racer& racer) override { racer.levels->node->SetOn(false); }

    Ref<Node> Medal(int ranking) const override { return ranking == 1 ? _medal.Get() : nullptr; }
    void ShowBreakMedal(int) override {
        _medal->SetOn(false);
        _medalEff->SetPosition(_medal->Position());
        _medalEff->SetOn(true);
    }
    void ShowPrizePictures(Ref<Node> box, const RacePlayer&) const override {
        using namespace RaceConfig;
        constexpr const char* Boxes[] = {BalloonFirstRoundBox, BalloonSecondRoundBox, BalloonThirdRoundBox};
        ShowRacePicture(box->Find("Box"), Boxes[Balloons() - 1]);
    }

    Part<Image> _box{this, "box1"};
    Part<Node> _medal{this, "Medal"}, _medalEff{this, "MedalEff"};
};
const Registered<BalloonRaceView> BalloonRaceViewClass("BalloonRaceView");

}  // namespace

const char* RaceViewName(RaceChallengeType type) {
    return type == RaceChallengeType::Balloon ? "Breakthroughballoon" : "Breakthroughspaceship";
}

void StartRaceClock(Countdown& clock) {
    clock.Start([] { return Race().GetEndDate() - TimeUtil::Now(); });
}

void ShowRacePicture(Ref<Node> node, const char* name) {
    node->Get<DynamicStringImage>()->SetSpriteByName(name, "Race");
}

// --- The standings as last shown

// A preloaded screen that was never shown holds no stale round, so it stays cached.
void RaceView::DropCached(RaceChallengeType type) {
    if (const Ref<Node> screen = ShownScreens[type]) UIMgr::Instance->RemoveViewInRecycle(screen, RaceViewName(type));
}

void RaceView::StartInit() {
    BaseView::StartInit();
    ShownScreens[Race().OpenType] = node;
    const RaceRound& round = Race().RaceRound;
    _goal = std::max(round.GetLevels(), 1);
    const Point start = _startPos->Position(), end = _endPos->Position();
    _start = _look.isUpwards ? start.y : start.x;
    _length = (_look.isUpwards ? end.y : end.x) - _start;
    for (size_t i = 0; i < _racers.size(); i++) InitRacer(i);
    _title->SetKey(_look.title, {std::to_string(_goal)});
    // Elsewhere they would show only while the screen bounces in and out.
    _curtains->SetOn(World::ScreenSize().width > _curtains->GetSize().width);
    StartRaceClock(*_titleBg->GetBelow<Countdown>());
    InitButton("GameObject/HelpBtn", [this] { OnClickHelpBtn(); });
    InitButton("GameObject/Close", [this] { OnCloseClicked(); });
    OnBlackClicked = {this, [this] {  // the back key
                          OnCloseClicked();
                          return true;
                      }};
}

void RaceView::ReinvokeInOnEnable() {
    if (std::exchange(_isActivated, true)) return;
    Race().RoundCheckLevelProgress();
    BaseView::ReinvokeInOnEnable();
    ShowRacers(true);
    for (size_t i = 0; i < _racers.size(); i++) PlaceRacer(i);
    if (Race().RaceRound.IsSynedAlert()) return ShowAllRanking();
    Run(DelayAirShipMove());
}

void RaceView::InitRacer(size_t track) {
    const RacePlayer& player = Race().RaceRound.RacePlayers[track];
    const std::string number = std::to_string(track + 1);
    Racer& racer = _racers[track];
    racer.node = node->Find(_look.racer + number);
    racer.avatar = node->Find("AvatarItem" + number);
    racer.prize = node->Find("End" + number + "/ClaimBox");
    racer.clips = racer.node->Find(_look.figure)->Get<Clips>();
    racer.levels = racer.node->Find(_look.levels)->Get<Text>();
    ShowWhichBalloon(racer);
    racer.avatar->Get<RaceAvatarItem>()->InitRaceAvatarItem(track);
    racer.levels->SetText(std::to_string(player.Levels));
}

// Also undoes a fall that was cut short by closing the screen.
void RaceView::PlaceRacer(size_t track) {
    const RacePlayer& player = Race().RaceRound.RacePlayers[track];
    const Racer& racer = _racers[track];
    KillTweens(racer.node);
    ResumeBalloon(racer);
    racer.levels->node->SetOn(true);
    racer.clips->node->Find("Pilot")->Get<Image>()->SetPicture("Avatar/" + player.GetAvatarID());
    const bool hasArrived = player.IsFinished && player.isSynedAlert();
    const float position = hasArrived ? PastFinish() : PositionOf(player.LevelsDisplayAlert);
    if (_look.isUpwards) {
        racer.node->SetY(position);
    } else {
        racer.node->SetX(position);
    }
    if (!hasArrived) return;
    OnArrived(racer);
    if (player.Ranking <= Race().RaceRound.Winners()) InitRankingAndBox(racer, player);
}

void RaceView::ShowAllRanking() {
    for (size_t i = 0; i < _racers.size(); i++) {
        const RacePlayer& player = Race().RaceRound.RacePlayers[i];
        if (!player.IsFinished || !player.isSynedAlert()) ShowRanking(i, player.RankingDisplayAlert, true);
    }
}

void RaceView::HideAllRanking() {
    for (const RacePlayer& player : Race().RaceRound.RacePlayers) {
        if (const Ref<Node> medal = Medal(player.RankingDisplayAlert)) medal->SetOn(false);
    }
}

void RaceView::JudgeShowRanking() {
    for (size_t i = 0; i < _racers.size(); i++) {
        const RacePlayer& player = Race().RaceRound.RacePlayers[i];
        if (player.IsFinished && !player.isSynedAlert()) ShowRanking(i, player.Ranking, false);
    }
}

void RaceView::ShowRacers(bool areShown) {
    for (const Racer& racer : _racers) {
        racer.node->SetOn(areShown);
        if (areShown) racer.clips->Play(_look.idle);  // hiding stopped its clip
    }
}

void RaceView::ShowPopupStyle(bool isHide) {
    if (isHide) return ShowRacers(true);  // the help above it has closed
    BaseView::ShowPopupStyle(false);
}

void RaceView::HideInFade() {
    ShowRacers(false);
    BaseView::HideInFade();
}

float RaceView::PositionOf(int levels) const {
    return _start + _length * float(levels) / float(_goal);
}

float RaceView::OffScreen() const {
    const Size screen = World::ScreenSize();
    return (_look.isUpwards ? screen.height : screen.width) / 2 + RacerReach;
}

float RaceView::PastFinish() const {
    return std::max(PositionOf(_goal) + Overshoot, OffScreen());
}

Tween RaceView::MoveTo(const Racer& racer, float position) {
    return _look.isUpwards ? MoveY(racer.node, position, MoveTime) : MoveX(racer.node, position, MoveTime);
}

Tween RaceView::CountLevels(const Racer& racer, int from, int to, double seconds) {
    const auto show = [label = racer.levels](float levels) { label->SetText(std::to_string(int(levels))); };
    return TweenValue(racer.levels, from, to, seconds, {racer.levels.Get(), show});
}

// --- Progress animation

Routine RaceView::DelayAirShipMove() {
    const RaceRound& round = Race().RaceRound;
    const InputBlock block = Block(Input::Touches);
    HideAllRanking();
    JudgeShowRanking();
    co_await Seconds(0.3);
    for (size_t i = 0; i < _racers.size(); i++) Run(MoveRacer(i));
    SplashRaceIconRanking();
    if (round.IsFinished()) Race().TARaceRoundEnd();
    co_await Seconds(1.5);
}

Routine RaceView::MoveRacer(size_t track) {
    const RacePlayer player = Race().RaceRound.RacePlayers[track];
    if (player.IsFinished && player.isSynedAlert()) co_return;
    Race().SynAlert(track);
    const Racer& racer = _racers[track];
    const int shown = player.LevelsDisplayAlert;
    if (player.Levels < shown) {
        co_await Fall(track);
        co_return;
    }
    if (player.Levels == shown) {
        racer.clips->Play(_look.idle);
        co_await Seconds(1);
    } else {
        racer.clips->Play(_look.move);
        MoveTo(racer, player.IsFinished ? PastFinish() : PositionOf(player.Levels));
        co_await CountLevels(racer, shown, player.Levels, player.IsFinished ? FinishCountTime : MoveTime);
    }
    if (!player.IsFinished) {
        const bool hasPassed = player.Ranking < player.RankingDisplayAlert;
        if (hasPassed && player.PlayerType == PlayerType::You) SoundBase::Play("race_pass");
        ShowRanking(track, player.Ranking, true);
        co_return;
    }
    OnArrived(racer);
    if (player.Ranking > Race().RaceRound.Winners()) co_return;
    InitRankingAndBox(racer, player);
    racer.prize->Get<Clips>()->Play(_look.prize);
    ShowBreakMedal(player.Ranking);
}

Routine RaceView::Fall(size_t track) {
    const RacePlayer player = Race().RaceRound.RacePlayers[track];
    const Racer& racer = _racers[track];
    BalloonBreak(racer);
    racer.levels->node->SetOn(false);
    co_await MoveTo(racer, std::min(_start - Overshoot, -OffScreen()));
    ResumeBalloon(racer);
    racer.clips->Play(_look.move);
    ShowRanking(track, player.Ranking, true);
    CountLevels(racer, 0, player.Levels, MoveTime);
    co_await MoveTo(racer, PositionOf(player.Levels));
    racer.levels->node->SetOn(true);
}

// Shows the medal for `ranking` on the racer's track.
void RaceView::ShowRanking(size_t track, int ranking, bool pops) {
    const Ref<Node> medal = Medal(ranking);
    if (!medal) return;
    const Point avatar = _racers[track].avatar->Position();
    if (_look.isUpwards) {
        medal->SetX(avatar.x);
    } else {
        medal->SetY(avatar.y);
    }
    medal->SetOn(true);
    if (!pops) return;
    medal->SetScale(0);
    Sequence(medal).Append(Scale(medal, 1.2f, 0.1)).Append(Scale(medal, 1, 0.1));
}

void RaceView::InitRankingAndBox(const Racer& racer, const RacePlayer& player) {
    const bool isYou = player.PlayerType == PlayerType::You;
    const Ref<Node> claim = racer.prize->Find("ClaimBtn");
    racer.prize->Find("YouBg")->SetOn(isYou);
    racer.prize->Find("NpcBg")->SetOn(!isYou);
    claim->SetOn(isYou && Race().HasRewardToClaim());
    if (isYou) claim->Get<Button>()->onClick.AddOnce({this, &RaceView::OpenGiftView});
    ShowPrizePictures(racer.prize, player);
    racer.prize->SetOn(true);
}

// --- Leaving

void RaceView::OnClickHelpBtn() {
    if (UIMgr::Instance->PopView(_look.help, PopType::Overlay, PopupStyle::None)) ShowRacers(false);
}

void RaceView::OpenGiftView() {
    if (IsFreeze() || !Race().HasRewardToClaim()) return;
    ShowRacers(false);
    Race().ClaimRewards();
    const Action rewardsCallBack = TakeMainTask();
    const auto box = UIMgr::Instance->Open("RaceGift", PopType::CloseParent, PopupStyle::BgFade);
    if (!box) return BaseView::OnCloseClicked();
    box->RegisterMainTaskCallBackEvent([rewardsCallBack] {
        HideRaceIconRanking();
        if (HomeView::Instance) DelayPopRaceStartView(rewardsCallBack);
    });
}

// A finished round leads to its prize, or to the popup that starts the next round or ends the race.
void RaceView::OnCloseClicked() {
    if (IsFreeze()) return;
    if (Race().HasRewardToClaim()) return OpenGiftView();
    if (!Race().IsFinished() && !Race().RaceRound.IsFinished()) return BaseView::OnCloseClicked();
    ShowRacers(false);
    HandMainTaskTo(UIMgr::Instance->Open("RaceStartView", PopType::CloseParent));
}
