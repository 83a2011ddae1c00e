#include "events/race/race_view.h"

#include <fmt/core.h>

#include <algorithm>

#include "engine/graphics/image.h"
#include "engine/scene/registered.h"
#include "events/race/race_conf.h"
#include "foundation/data_manager.h"
#include "ui/countdown.h"
#include "ui/ui_mgr.h"

namespace {

constexpr float Beyond = 800;  // the finish line or the start, out of every screen
constexpr double MoveTime = 1, ArriveCount = 0.5;

RaceModule& Event() {
    return DataManager::Get<RaceModule>();
}

void SetPicture(const Ref<Node>& node, const char* picture) {
    node->Get<Image>()->SetPicture(picture);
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

private:
    const char* PrizePicture(const RacePlayer& player) const override {
        return RaceConfig::AirShipBoxes[player.Ranking - 1];
    }
    Part<Node> _meteor{this, "Meteor"};
};
const Registered<AirShipRaceView> AirShipRaceViewClass("AirShipRaceView");

// Each round has one more balloon, three at most.
class BalloonRaceView final : public RaceView {
public:
    BalloonRaceView() : RaceView(BalloonLook) {}
    void StartInit() override {
        RaceView::StartInit();
        _box->SetPicture(RaceConfig::BalloonLargeBoxes[Balloons() - 1]);
    }

private:
    static int Balloons() { return std::clamp(Event().Round, 1, 3); }

    void Prepare(const Racer& racer) override {
        for (int i = 1; i <= Balloons(); i++) racer.node->Find(fmt::format("Balloon/balloon0{}root", i))->SetOn(true);
    }
    void Burst(const Racer& racer, bool isBurst) override {
        const char* hit = racer.node->Name() == "Balloon1" ? "Eff_BalloonHit_red" : "Eff_BalloonHit_blue";
        for (int i = 1; i <= Balloons(); i++) {
            const Ref<Node> root = racer.node->Find(fmt::format("Balloon/balloon0{}root", i));
            root->Find(fmt::format("balloon0{}", i))->SetOn(!isBurst);
            root->Find(hit)->SetOn(isBurst);
        }
    }
    const char* PrizePicture(const RacePlayer&) const override { return RaceConfig::BalloonBoxes[Balloons() - 1]; }

    Part<Image> _box{this, "box1"};
};
const Registered<BalloonRaceView> BalloonRaceViewClass("BalloonRaceView");

}  // namespace

const char* RaceViewName(RaceChallengeType type) {
    return type == RaceChallengeType::Balloon ? "Breakthroughballoon" : "Breakthroughspaceship";
}

void ShowRacer(Ref<Node> face, const RacePlayer& player) {
    face->Get<Image>()->SetPicture("Avatar/" + player.GetFrameID());
    face->Find("Avatar")->Get<Image>()->SetPicture("Avatar/" + player.GetAvatarID());
}

// --- As it was seen last

void RaceView::StartInit() {
    BaseView::StartInit();
    Event().RoundCheckLevelProgress();
    const RaceRound& round = Event().RaceRound;
    _goal = std::max(round.GetLevels(), 1);
    const Point start = node->Find("StartPos")->Position(), end = node->Find("EndPos")->Position();
    _start = _look.isUpwards ? start.y : start.x;
    _length = (_look.isUpwards ? end.y : end.x) - _start;
    for (size_t i = 0; i < _racers.size(); i++) {
        const std::string track = std::to_string(i + 1);
        Racer& racer = _racers[i];
        racer.node = node->Find(_look.racer + track);
        racer.face = node->Find("AvatarItem" + track);
        racer.prize = node->Find("End" + track + "/ClaimBox");
        racer.clips = racer.node->Find(_look.figure)->Get<Clips>();
        racer.levels = racer.node->Find(_look.levels)->Get<Text>();
        Prepare(racer);
        const RacePlayer& player = round.RacePlayers[i];
        ShowRacer(racer.face, player);
        racer.clips->node->Find("Pilot")->Get<Image>()->SetPicture("Avatar/" + player.GetAvatarID());
        racer.levels->SetText(std::to_string(player.LevelsDisplayAlert));
        const bool isGone = player.IsFinished && player.IsSynedAlert();
        SetPlace(racer, isGone ? PlaceOf(float(_goal)) + Beyond : PlaceOf(float(player.LevelsDisplayAlert)));
        if (isGone) ShowPrize(racer, player);
    }
    const Ref<Node> title = node->Find("TitleBg");
    title->Find("TitleTxt")->Get<Text>()->SetKey(_look.title, {std::to_string(_goal)});
    title->GetBelow<Countdown>()->Start(Event().GetEndDate());
    InitButton("GameObject/HelpBtn",
               [this] { UIMgr::Instance->PopView(_look.help, PopType::Overlay, PopupStyle::None); });
    InitButton("GameObject/Close", [this] { OnCloseClicked(); });
    OnBlackClicked = {this, [this] {  // the back key
                          OnCloseClicked();
                          return true;
                      }};
    if (!round.IsSynedAlert()) {
        Run(ShowProgress());
        return;
    }
    for (size_t i = 0; i < _racers.size(); i++) {
        if (round.RacePlayers[i].IsFinished) continue;
        ShowMedal(_racers[i], round.RacePlayers[i].Ranking, true);
        _racers[i].clips->Play(_look.idle);
    }
}

void RaceView::ShowPopupStyle(bool isHide) {
    if (!isHide) BaseView::ShowPopupStyle(false);  // else something above it has closed
}

float RaceView::PlaceOf(float levels) const {
    return _start + _length * levels / float(_goal);
}

void RaceView::SetPlace(const Racer& racer, float place) {
    _look.isUpwards ? racer.node->SetY(place) : racer.node->SetX(place);
}

Tween RaceView::MoveTo(const Racer& racer, float place) {
    return _look.isUpwards ? MoveY(racer.node, place, MoveTime) : MoveX(racer.node, place, MoveTime);
}

// --- What happened since

Routine RaceView::ShowProgress() {
    const RaceRound& round = Event().RaceRound;
    const TouchBlock block = BlockTouches();
    for (size_t i = 0; i < _racers.size(); i++) {  // who arrives is awaited by a medal
        const RacePlayer& player = round.RacePlayers[i];
        if (player.IsFinished && !player.IsSynedAlert()) ShowMedal(_racers[i], player.Ranking, false);
    }
    co_await Seconds(0.3);
    for (size_t i = 0; i < _racers.size(); i++) Run(GoOn(i));
    Event().AllPlayerSynItem();
    if (round.IsFinished()) Event().TARaceRoundEnd();
    co_await Seconds(1.5);
}

Routine RaceView::GoOn(size_t track) {
    const RacePlayer player = Event().RaceRound.RacePlayers[track];
    if (player.IsFinished && player.IsSynedAlert()) co_return;
    Event().SynAlert(track);
    const Racer& racer = _racers[track];
    int shown = player.LevelsDisplayAlert;
    if (player.Levels == shown) {
        racer.clips->Play(_look.idle);
        co_await Seconds(1);
        if (!player.IsFinished) ShowMedal(racer, player.Ranking, true);
        co_return;
    }
    if (player.Levels < shown) {
        Burst(racer, true);
        racer.levels->node->SetOn(false);
        co_await MoveTo(racer, _start - Beyond);
        Burst(racer, false);
        racer.levels->node->SetOn(true);
        shown = 0;
    }
    racer.clips->Play(_look.move);
    MoveTo(racer, PlaceOf(float(player.Levels)) + (player.IsFinished ? Beyond : 0));
    const auto count = [label = racer.levels](float levels) { label->SetText(std::to_string(int(levels))); };
    const Tween counting = Vary(racer.levels, shown, player.Levels, player.IsFinished ? ArriveCount : MoveTime,
                                {racer.levels.Get(), count});
    co_await counting;
    if (!player.IsFinished) {
        ShowMedal(racer, player.Ranking, true);
    } else if (player.Ranking <= Event().RaceRound.Winners()) {
        ShowPrize(racer, player);
        racer.prize->Get<Clips>()->Play(_look.prize);
        Run(BreakMedal(player.Ranking));
    }
}

// It stands on the racer's track. Only places that win have one.
void RaceView::ShowMedal(const Racer& racer, int ranking, bool pops) {
    const Ref<Node> medal = node->Find(std::to_string(ranking) + "rankingroot");
    if (!medal) return;
    const Point face = racer.face->Position();
    _look.isUpwards ? medal->SetX(face.x) : medal->SetY(face.y);
    medal->SetOn(true);
    if (!pops) return;
    medal->SetScale(0);
    Sequence(medal)
        .Append(Scale(medal, 1.2f, 0.1).Ease(Ease::OutQuad))
        .Append(Scale(medal, 1, 0.1).Ease(Ease::OutQuad));
}

Routine RaceView::BreakMedal(int ranking) {
    const std::string name = std::to_string(ranking) + "ranking";
    const Ref<Node> medal = node->Find(name + "root");
    medal->Find(name)->SetOn(false);
    medal->Find(name + "Hit")->SetOn(true);
    co_await Seconds(0.3);
    medal->SetOn(false);
}

void RaceView::ShowPrize(const Racer& racer, const RacePlayer& player) {
    const RaceRound& round = Event().RaceRound;
    if (player.Ranking > round.Winners()) return;
    const bool isYou = player.PlayerType == PlayerType::You;
    const Ref<Node> claim = racer.prize->Find("ClaimBtn");
    racer.prize->Find("YouBg")->SetOn(isYou);
    racer.prize->Find("NpcBg")->SetOn(!isYou);
    claim->SetOn(isYou && round.HasRewardToClaim());
    if (isYou) claim->Get<Button>()->onClick.AddOnce({this, &RaceView::OnCloseClicked});
    SetPicture(racer.prize->Find("Box"), PrizePicture(player));
    SetPicture(racer.prize->Find("Medal"), RaceConfig::AirShipMedals[player.Ranking - 1]);
    racer.prize->SetOn(true);
}

// --- Leaving

// What is over leads on: a prize to its box, everything else to what comes next.
void RaceView::OnCloseClicked() {
    if (IsFreeze()) return;
    const bool hasReward = Event().HasRewardToClaim();
    if (!hasReward && !Event().IsFinished() && !Event().RaceRound.IsFinished()) return BaseView::OnCloseClicked();
    HandMainTaskTo(hasReward ? UIMgr::Instance->PopView("RaceGift", PopType::CloseParent, PopupStyle::BgFade)
                             : UIMgr::Instance->PopView("RaceStartView", PopType::CloseParent, PopupStyle::Bounce));
}
