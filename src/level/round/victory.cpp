#include "level/round/victory.h"

#include <algorithm>

#include "assets/aab_util.h"
#include "assets/music_base.h"
#include "assets/sound_base.h"
#include "board/board_hosts.h"
#include "board/views/ball_ctrl.h"
#include "core/event_bus.h"
#include "engine/base/random.h"
#include "engine/clips/clip_player.h"
#include "engine/particles/particles.h"
#include "engine/platform/input.h"
#include "engine/scene/operation.h"
#include "engine/scene/registered.h"
#include "engine/text/text.h"
#include "engine/time/clocks.h"
#include "foundation/cache.h"
#include "foundation/tables/config_mgr.h"
#include "level/main_game.h"
#include "level/modes/upwards_game_view.h"
#include "level/neighbours.h"
#include "level/run/game_data_mgr.h"
#include "level/run/interstitial.h"
#include "rewards/area_effect.h"
#include "shooting/born_box_ctrl.h"
#include "shooting/born_box_mgr.h"
#include "ui/popups/ui_mgr.h"
#include "ui/settings/praise_helper.h"

namespace {

const Registered<Victory> VictoryClass("Victory");

// Receives the banner's clip event and fades it out.
class LevelCompleteCtrl final : public Component {
public:
    void OnLevelCompleted() {
        Fade(node, 0, 0.3).Then(this, [this] { node->SetOn(false); });
    }
};
const Registered<LevelCompleteCtrl> BannerClass("LevelCompleteCtrl");
const Operation<LevelCompleteCtrl> OnLevelCompleted("OnLevelCompleted", &LevelCompleteCtrl::OnLevelCompleted);

// Launch directions of the unused balls, used in turn, with the range of upward speed at which each bursts.
struct Launch {
    Point direction;
    double least, most;
};
constexpr Launch Launches[] = {{{-15, 65}, 14.7, 18.5}, {{45, 60}, 6.8, 10}, {{15, 65}, 14.7, 18.5},
                               {{0, 70}, 14.5, 19},     {{-30, 60}, 12, 15}, {{-45, 60}, 6.8, 10},
                               {{30, 60}, 12, 15}};

constexpr double GoalTimeout = 5, CoinTimeout = 4;
constexpr int AboveMaskOrder = 71;  // draw order: above the dark overlay

bool IsTreasureLevel() {
    return Host().IsInTreasureRoom();
}
Ref<Node> Panel(const char* path) {
    return MainGame::Instance->GamePanel()->Find(path);
}

}  // namespace

void Victory::OnCreate() {
    EnumEvent::Register(EventDefine::GameVictory, {this, &Victory::OnGameVictory});
    node->Get<MainGame>()->OnThrownBallEnd.Add({this, &Victory::OnThrownBallEnd});
}

Routine Victory::OnGameVictoryEnd() {
    const double deadline = GameTime().now + GoalTimeout;
    co_await Until([deadline] { return MainGame::Instance->IsFullProgress() || GameTime().now >= deadline; });
    if (UpwardsGameView::Instance) co_await UpwardsGameView::Instance->GameVictoryAnitor();
    co_await PlayGameVictoryEffect();
}

Routine Victory::PlayGameVictoryEffect() {
    MainGame& stage = *MainGame::Instance;
    PraiseHelper::LevelPassPrepare(GameDataMgr::Instance().Level);  // the saved level has moved on already
    stage.EachBallCtrl([](BallCtrl& ball) {
        if (ball.CurState != BallState::FALLEN) ball.AddRigidbody();
    });
    stage.OnVictory();
    _balls = BornBoxMgr::Instance().GetRemainNum();
    _blackMask->SetOn(true);
    _blackMask->SetAlpha(0);
    Fade(_blackMask.Get(), 1, 0.18);
    BornBoxCtrl::Instance->node->order = AboveMaskOrder;
    for (const double delay : {0.5, 0.9, 1.3, 1.7}) Run(PlayFireworks(delay));
    PlayLevelComplete();
    SoundBase::Play("level_completed");
    MusicBase::StopMusic();
    if (!IsTreasureLevel()) {
        SwapGoalForGold();
        ShowTopGold(0);
    }
    Run(AllowSkip());
    if (_balls == 0) {
        co_await Seconds(1.5);
    } else {
        co_await EndGameLaunch();
    }
    ShowGetStars();
}

// The full goal leaves slowly enough to be read, and the coins take its place.
void Victory::SwapGoalForGold() {
    constexpr float Above = 300;
    constexpr double GoalLeaves = 0.5, GoldComes = 0.3;
    const Ref<Node> goal = Panel("GoalUI/Goal"), gold = Panel("GoalUI/Title/TopGold");
    MoveY(goal, goal->Position().y + Above, GoalLeaves).Ease(Ease::InBack).Then(this, [goal] { goal->SetOn(false); });
    const float rest = gold->Position().y;
    gold->SetPosition({gold->Position().x, rest + Above});
    gold->SetOn(true);
    MoveY(gold, rest, GoldComes).Delay(GoalLeaves - 0.1).Ease(Ease::OutBack);
}

void Victory::PlayLevelComplete() {
    const std::string name = "LevelComplete" + ConfigMgr::GetISO();
    _levelComplete = AABUtil::InstantiateGamePrefab("LevelComplete/" + name + ".prefab", node);
    if (_levelComplete) _levelComplete->Get<Animator>()->Play(name);
}

Routine Victory::PlayFireworks(double delay) {
    co_await Seconds(delay);
    SoundBase::Play("firework");  // only the first of each chain
    const std::vector<Point> positions = fields.posLine->WorldPoints();
    while (!_breakFinish && !positions.empty()) {
        const Ref<Node> firework = AABUtil::InstantiateGamePrefab("FX_Scene_FireWork", node);
        const Ref<Particles> sparks = firework ? firework->GetBelow<Particles>() : nullptr;
        if (!sparks) co_return;
        firework->order = AboveMaskOrder;
        firework->SetWorldPosition(positions[size_t(LookRandom().Below(int(positions.size())))]);
        co_await Until([sparks] { return !sparks || !sparks->IsPlaying(); });
        if (firework) firework->Destroy();
    }
}

// --- Unused balls

Routine Victory::EndGameLaunch() {
    co_await Seconds(0.9);
    for (int i = 0; i < _balls && !_breakFinish; i++) {
        BornBoxCtrl& launcher = *BornBoxCtrl::Instance;
        const Launch& launch = Launches[size_t(i) % std::size(Launches)];
        if (const Ref<BallCtrl> ball = launcher.BallStartFly()) {
            launcher.BornNextBall(1.6f);
            ball->EndGameAni(launch.direction, float(LookRandom().Real(launch.least, launch.most)));
        }
        co_await Seconds(0.15);
    }
    const double deadline = GameTime().now + CoinTimeout;
    co_await Until([this, deadline] { return _landed >= _balls || GameTime().now >= deadline; });
}

void Victory::OnThrownBallEnd(Point at) {
    if (_breakFinish) return;
    if (IsTreasureLevel()) {
        TreasurePlayEnd();
    } else {
        CreateGoldCoin(at);
    }
}

void Victory::TreasurePlayEnd() {
    if (!BornBoxMgr::Instance().HasBall()) ShowGetStars();
}

void Victory::CreateGoldCoin(Point at) {
    const Tween coin = AreaEffect::Instance->PlayOneGoldCoin(at, Panel("GoalUI/Title/TopGold/Icon"));
    coin.Then(this, &Victory::OnGoldCoinPlayEnd);
    _goldTweenList.push_back(coin);
}

void Victory::OnGoldCoinPlayEnd() {
    ShowTopGold(++_landed);
}

// Displays the win's base gold plus an equal share of the rest for each coin that has landed.
void Victory::ShowTopGold(int coins) {
    const GameDataMgr& attempt = GameDataMgr::Instance();
    const int base = std::min(attempt.CalcWinBaseGold(), attempt.RewardGoldNum);  // a play test pays nothing
    const int more = _balls > 0 ? coins * (attempt.RewardGoldNum - base) / _balls : 0;
    Panel("GoalUI/Title/TopGold/Number")->Get<Text>()->SetText(std::to_string(base + more));
}

// --- Skipping and ending

Routine Victory::AllowSkip() {
    co_await Seconds(1.8);
    if (_breakFinish) co_return;
    MainGame::Instance->OnMaySkip();
    co_await Until([this] { return _breakFinish || GameInput().HasPressed(); });
    SkipAnimation();
}

void Victory::SkipAnimation() {
    if (_breakFinish) return;
    for (const Tween& coin : std::exchange(_goldTweenList, {})) coin.Finish();
    if (!IsTreasureLevel()) {
        ShowTopGold(_balls);
        const Ref<Node> counter = Panel("GoalUI/Title/TopGold");
        counter->SetScale(0.9f);
        Scale(counter, 1, 0.5).Ease(Ease::OutBack);
    }
    BornBoxCtrl::Instance->ClearRemainNum();
    ShowGetStars();
}

void Victory::ShowGetStars() {
    if (std::exchange(_breakFinish, true)) return;
    _goldTweenList.clear();
    if (_levelComplete) _levelComplete->SetOn(false);
    if (Cache.IsPlayTest) return OpenSettlement();
    _waitsForPiggy = true;
    if (!Neighbours::showPiggyBank(Action(this, &Victory::ContinueTryWinAd))) return ContinueTryWinAd();
    Run(CheckPiggyGoldAni());
}

Routine Victory::CheckPiggyGoldAni() {
    co_await Seconds(6);
    if (_waitsForPiggy) UIMgr::Instance->CloseTopView(true);  // the popup continues the win
    ContinueTryWinAd();                                       // unless it was closing already
}

void Victory::ContinueTryWinAd() {
    if (std::exchange(_waitsForPiggy, false)) TryWinAd();
}

void Victory::TryWinAd() {
    ShowInterstitial(&RuntimeData::AddInterstitialWin,
                     [] { MainGame::Instance->node->Get<Victory>()->OpenSettlement(); });
}

// The board stays dark until the popup's own mask has taken over, so that it never flashes up.
void Victory::OpenSettlement() {
    UIMgr::Instance->PopView(IsTreasureLevel() ? "GetKey" : "GetStars", PopType::Normal, PopupStyle::Bounce);
    Sequence(this).Insert(0.2, Fade(_blackMask.Get(), 0, 0.2)).Then([mask = _blackMask.Get()] { mask->SetOn(false); });
}
