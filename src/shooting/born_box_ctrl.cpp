#include "shooting/born_box_ctrl.h"

#include <cmath>

#include "assets/particle_pools.h"
#include "assets/sound_base.h"
#include "assets/sprite_atlas_mgr.h"
#include "board/model.h"
#include "board/views/create_ball.h"
#include "core/device.h"
#include "core/event_bus.h"
#include "engine/assets/assets.h"
#include "engine/base/log.h"
#include "engine/particles/particles.h"
#include "engine/scene/operation.h"
#include "engine/scene/registered.h"
#include "engine/time/clocks.h"
#include "shooting/ball_skill_mgr.h"
#include "shooting/born_box_mgr.h"
#include "shooting/effect_define.h"

// Receives the clip events of the cup.
class BornMiddleCtrl : public Component {
public:
    void Begin() { BornBoxCtrl::Instance->ShowMoving(); }
    void Change() { BornBoxCtrl::Instance->UpdateFakeBall(); }
    void BeginAndChange() {
        Begin();
        Change();
    }
    void End() { BornBoxCtrl::Instance->ResetBall(); }
};

namespace {

const Registered<BornBoxCtrl> BornBoxCtrlClass("BornBoxCtrl");
const Registered<BornMiddleCtrl> BornMiddleCtrlClass("BornMiddleCtrl");
const Operation<BornMiddleCtrl> BornMiddleCtrlOperations[] = {
    {"OnShoot2Change", &BornMiddleCtrl::BeginAndChange},
    {"OnShoot2End", &BornMiddleCtrl::End},
    {"OnShoot3Begin", &BornMiddleCtrl::Begin},
    {"OnShoot3Change", &BornMiddleCtrl::Change},
    {"OnShoot3End", &BornMiddleCtrl::End},
    {"OnSwitchBall2", &BornMiddleCtrl::Change},
    {"OnSwitchBall2Finish", &BornMiddleCtrl::End},
    {"OnSwitchBall3Begin", &BornMiddleCtrl::Begin},
    {"OnSwitchBall3", &BornMiddleCtrl::Change},
    {"OnSwitchBall3Finish", &BornMiddleCtrl::End},
    {"OnSwitchBall3_2Begin", &BornMiddleCtrl::Change},
    {"OnSwitchBall3_2Finish", &BornMiddleCtrl::End},
};

constexpr int LastLevelWithHint = 20, FewBalls = 5;
constexpr float IdleSeconds = 3, LeanSpeed = 18;
constexpr auto ShotRuns = StandbyState(int(StandbyState::BallFly) | int(StandbyState::PlayEffect));

BornBoxMgr& Supply() {
    return BornBoxMgr::Instance();
}

Picture Slice(int slot) {
    return SpriteAtlasMgr::GetGameSprite("transmitter_slice_" + std::to_string(int(Supply().GetBabyColor(slot))));
}

const char* GetShootAniName() {
    static constexpr const char* clips[2][4] = {{"ShootBall1", "ShootBall2_1", "ShootBall2", "ShootBall2"},
                                                {"ShootBall1", "ShootBall2_1", "ShootBall3_2", "ShootBall3"}};
    return clips[Supply().MaxBabyNum() == 3][std::min(Supply().GetRemainNum(), 3)];
}

const char* GetSwitchAniName() {
    return Supply().MaxBabyNum() == 3 && Supply().GetRemainNum() != 2 ? "SwitchBall3" : "SwitchBall2";
}

void PlayEffect(Ref<Node> effect, Ref<Node> at) {
    if (!effect) return;
    effect->SetParent(at, Keep::Local);
    effect->SetPosition({});
    effect->SetOn(true);
}

// Creates the armed skill's ball effect; null if it has none. `isLow` turns its particles off.
Ref<Node> MakeSkillBall(Ref<Node> parent, bool isLow) {
    const std::string key = BallSkillMgr::GetSkillBallIndex(Model().BallSkill());
    const Ref<Node> ball = key.empty() ? nullptr : Assets::Make(key, parent);
    if (!ball) return nullptr;
    ball->SetName("skillGo");
    if (const Ref<Particles> sparks = ball->Get<Particles>()) sparks->SetEnabled(!isLow);
    return ball;
}

// The clip to play when balls are gained or lost in play. Many combinations have no clip.
struct Refill {
    int before, after, size;  // -1: any
    bool isAdd;
    const char* clip;
};
const char* FindRefill(std::span<const Refill> refills, const Refill& now) {
    for (const Refill& refill : refills) {
        const auto fits = [](int wanted, int is) { return wanted == -1 || wanted == is; };
        if (refill.isAdd == now.isAdd && fits(refill.before, now.before) && fits(refill.after, now.after) &&
            fits(refill.size, now.size)) {
            return refill.clip;
        }
    }
    return nullptr;
}

}  // namespace

void BornBoxCtrl::OnCreate() {
    if (Instance) return node->Destroy();
    Instance = this;
    _button->onClick.Add({this, &BornBoxCtrl::OnTap});
    _middle->ended.Add({this, &BornBoxCtrl::OnAnimatorStopped});
    EnumEvent::Register(EventDefine::GameRoundEnd, {this, &BornBoxCtrl::OnRoundEnd});
    EnumEvent::Register(EventDefine::GameVictory, {this, &BornBoxCtrl::OnGameVictory});
    EnumEvent::Register(EventDefine::GameUseSkill, {this, &BornBoxCtrl::UpdateSwapTime});
    EnumEvent::Register(EventDefine::GameStandbyStateChg, {this, &BornBoxCtrl::UpdateSwapTime});
}

void BornBoxCtrl::OnStart() {
    SetIsShowSwap();
}

void BornBoxCtrl::SetIsShowSwap() {
    _isShowSwap = Model().Level().Id <= LastLevelWithHint;
    if (_isShowSwap) {
        SwapGoBreathe();
    } else {
        HideSwapGo();
    }
}

void BornBoxCtrl::OnFrame() {
    if (const float way = _wantedLean - _lean; way != 0) {
        _lean =
            std::abs(way) < 0.05f ? _wantedLean : _lean + way * (1 - std::exp(-LeanSpeed * float(GameTime().delta)));
        _middle->node->SetRotation(_lean);
        _saucer->SetRotation(-_lean);
        // Counter-rotate the balls so that they stay in position.
        const Point ball =
            TransformDirection(TransformMatrix({}, -_lean), _shootTF->Position() - _middle->node->Position());
        for (Node* holder : {_oneBall->node->Parent(), _fakeOneBall->node->Parent()}) {
            holder->SetPosition(ball);
            holder->SetRotation(-_lean);
        }
    }
    if (_isShowSwap || _swapTime < 0 || _swapTime > IdleSeconds) return;
    _swapTime += float(GameTime().delta);
    if (_swapTime > IdleSeconds) SwapGoBreathe();
}

// --- Display

void BornBoxCtrl::UpdateFakeBall() {
    int index = 0;
    for (const Ref<Sprite> slot : {_oneBall.Get(), _twoBall.Get(), _threeBall.Get()}) {
        const Picture ball = Supply().GetBabySprite(index++);
        slot->node->SetOn(bool(ball));
        if (ball) slot->SetPicture(ball);
    }
}

void BornBoxCtrl::ShowMoving() {
    _fakeOneBall->SetPicture(_twoBall->fields.picture);
    _fakeTwoBall->SetPicture(_threeBall->fields.picture);
}

void BornBoxCtrl::SetSectionSprite() {
    _sectionRenderer->SetPicture(Slice(0));
    _section1->SetPicture(Slice(0));
    _section2->SetPicture(Slice(1));
}

void BornBoxCtrl::ResetBall() {
    UpdateFakeBall();
    SetSectionSprite();
}

void BornBoxCtrl::UpdateRemainNum() {
    SetRemainText(Supply().GetRemainNum());
}

void BornBoxCtrl::SetRemainText(int count) {
    _remainText->SetText(std::to_string(count));
    _redRemainText->SetText(std::to_string(count));
    if (_isRemainNumAni == (count <= FewBalls)) return;
    _isRemainNumAni = !_isRemainNumAni;
    if (_isRemainNumAni) {
        if (GameTypeMgr::Instance().GameState() == GameState::Playing) SoundBase::Play("balls_low");
        return BreatheRemainText();
    }
    KillTweens(_remainText->node);
    KillTweens(_redRemainText.Get());
    _remainText->node->SetScale(1);
    _redRemainText->SetAlpha(0);
}

void BornBoxCtrl::BreatheRemainText() {
    Scale(_remainText->node, 1.3f, 1).Yoyo();
    Fade(_redRemainText, 1, 1).Yoyo();
}

void BornBoxCtrl::UpdateBallCount(int resultNum, bool isAdd) {
    _addNumTxt->node->SetOn(false);
    SetRemainText(resultNum);
    if (!isAdd) return;
    SoundBase::Play("target_enter");
    _addNumTxt->SetText(std::to_string(resultNum));
    _chgNumAni->Play("AddNum");
}

void BornBoxCtrl::BottomNumShake() {
    const Ref<Node> number = _remainText->node;
    Sequence(number)
        .AppendWait(0.1)
        .Append(Scale(number, 0.8f, 0.08).Ease(Ease::InOutSine))
        .Append(Scale(number, 1.2f, 0.08).Ease(Ease::InOutSine))
        .Append(Scale(number, 1, 0.08).Ease(Ease::InOutQuad));
}

void BornBoxCtrl::HideSwapGo() {
    KillTweens(_swapGo.Get());
    _swapGo->SetOn(false);
}

void BornBoxCtrl::SwapGoBreathe() {
    KillTweens(_swapGo.Get());
    _swapGo->SetOn(true);
    _swapGo->SetScale(0);
    Scale(_swapGo, 0.9f, 0.4).Then(this, [this] { Scale(_swapGo, 1.1f, 0.7).Yoyo(); });
}

void BornBoxCtrl::UpdateSwapTime() {
    if (_isShowSwap) return;
    _swapTime = GameTypeMgr::Instance().StateIsPlayGame() ? 0 : -1;
    if (_swapGo->IsOn()) HideSwapGo();
}

void BornBoxCtrl::OnGameVictory() {
    _swapTime = -1;
    HideSwapGo();
}

// --- Clips

void BornBoxCtrl::PlayMiddle(const char* clip, float speed) {
    _middle->Finish();  // a clip that was cut off would leave its balls in mid-air
    ChangeSpeed(speed);
    if (!_middle->Play(clip)) OnAnimatorStopped(clip);
}

void BornBoxCtrl::OnAnimatorStopped(const std::string&) {
    ResetBall();
    if (_taps == 0) return;
    if (--_taps > 0) return OnSwitchBall();
    GameTypeMgr::Instance().RemoveStandbyState(StandbyState::SwitchBornBall);
}

// --- Balls

void BornBoxCtrl::InitBabyBalls() {
    Supply().Init();
    UpdateRemainNum();
    ResetBall();
    _threeBall->node->SetOn(false);  // appears when its booster arrives
}

void BornBoxCtrl::BuyBalls(int count) {
    Supply().InitAddBalls(count);
    Supply().InitBabyBalls();
    UpdateRemainNum();
    ResetBall();
    EnumEvent::Dispatch(EventDefine::BornFirstBallChg);
    PlayMiddle(Supply().BabyNum() == 3 ? "ReviveBall3" : "ReviveBall2");
}

void BornBoxCtrl::UpdateEmitterBall(int resultNum, bool isAdd) {
    static constexpr Refill refills[] = {
        {-1, 2, -1, true, "ReviveBall2"},      {-1, 1, -1, true, "ReviveBall1"},
        {-1, 3, 3, true, "SwitchBall3_1+2"},   {-1, 4, 3, true, "SwitchBall3_2+1"},
        {-1, 3, 2, true, "SwitchBall2_1+1"},   {-1, 2, 3, false, "SwitchBall3_3-1"},
        {-1, 1, -1, false, "SwitchBall2_2-1"}, {-1, 0, -1, false, "SwitchBall2_1-1"},
    };
    ShowRefill(FindRefill(refills, {-1, resultNum, Supply().MaxBabyNum(), isAdd}));
}

void BornBoxCtrl::UpdateEmitterBall(int resultNum, int remainNum, bool isAdd) {
    constexpr int More = 3;  // stands for three or more
    static constexpr Refill refills[] = {
        {2, More, 3, true, "SwitchBall3_2+1"}, {1, 2, -1, true, "SwitchBall2_1+1"},
        {1, More, 2, true, "SwitchBall2_1+1"}, {1, More, 3, true, "SwitchBall3_1+2"},
        {0, 2, -1, true, "ReviveBall2"},       {0, 1, -1, true, "ReviveBall1"},
        {0, More, 2, true, "ReviveBall2"},     {0, More, 3, true, "ReviveBall3"},
    };
    ShowRefill(FindRefill(refills, {remainNum, std::min(resultNum, More), Supply().MaxBabyNum(), isAdd}));
}

void BornBoxCtrl::ShowRefill(const char* clip) {
    if (_taps > 0) return;  // the end of the swap shows the new balls
    ResetBall();
    if (clip) PlayMiddle(clip);
}

void BornBoxCtrl::OnPlayBall2_3() {
    PlayMiddle("SwitchBall3_2+1");
}

void BornBoxCtrl::OnRoundEnd() {
    if (!Supply().CheckResetBall() || _middle->IsPlaying()) return;  // a running clip refreshes them when it ends
    ResetBall();
}

void BornBoxCtrl::OnTap() {
    const GameTypeMgr& game = GameTypeMgr::Instance();
    if (!Host().IsUseFuction(GuideSwitch::Swap) || game.GameState() != GameState::Playing) return;
    if (game.IsStandHaveState(ShotRuns)) return;
    if (_taps > 0) {
        ChangeSpeed(0.8f * float(++_taps));
        return;
    }
    if (Supply().BabyNum() < 2) return;
    _middle->Finish();  // before the model changes
    ChangeSpeed(1);
    _taps = 1;
    GameTypeMgr::Instance().AddStandbyState(StandbyState::SwitchBornBall);
    OnSwitchBall();
    Host().CompleteSwapBallGuide();
}

void BornBoxCtrl::OnSwitchBall() {
    Supply().SwitchBabyBall();
    SoundBase::Play("game_swith_ball");
    PlayMiddle(GetSwitchAniName(), _middle->speed);
}

// --- Shooting

Ref<BallCtrl> BornBoxCtrl::NewBallCtrl(BallBase& ball) {
    const Ref<BallCtrl> view = CreateBall::Instance->CreateNewBallObject(ball, node, LaunchBallPos());
    view->node->SetSiblingIndex(0);  // draw order: behind the cup's rim
    return view;
}

Ref<BallCtrl> BornBoxCtrl::BallStartFly() {
    BallBase* ball = Supply().GetFirstBabyBall();
    if (!ball) {
        LogError("BallStartFly newBallList.Count == 0");
        return nullptr;
    }
    _middle->Finish();
    _launchBall = NewBallCtrl(*ball);
    PlayShootEffect(ball->ColorType());
    Supply().BallFly();
    return _launchBall;
}

void BornBoxCtrl::PlayShootEffect(EColorType color) {
    const int index = BubbleFactory::TypeToIndex(color);
    const Ref<Node> effect = TryGetShootEffect(index);
    if (!effect) LogError("PlayShootEffect index err = {}", index);
    PlayEffect(effect, _shootTF);
}

Ref<Node> BornBoxCtrl::TryGetShootEffect(int index) {
    if (size_t(index) >= std::size(EffectDefine::ShootPrefabsName)) return nullptr;
    return ParticlePools::Instance->GetParticleEffect(EffectDefine::ShootPrefabsName[index]);
}

void BornBoxCtrl::BornNextBall(float speed) {
    Supply().NewOneBabyBall();
    UpdateRemainNum();
    PlayMiddle(GetShootAniName(), speed);
}

Ref<BallCtrl> BornBoxCtrl::RemoveFirstBall() {
    if (!_launchBall) LogError("RemoveFirstBall no find launch!!!!");
    return std::exchange(_launchBall, {});
}

// --- Armed skill

void BornBoxCtrl::ShowInitiateEffect(Ref<Node> effect) {
    PlayEffect(effect, _skillParentTf);
}

void BornBoxCtrl::SetSkillBallSprite() {
    const GameTypeMgr& game = GameTypeMgr::Instance();
    if (game.GameState() != GameState::Playing || game.IsStandHaveState(ShotRuns)) return;
    DestroySkillBall();
    _skillGo = MakeSkillBall(_skillParentTf, Device::ISLow());
}

void BornBoxCtrl::CleanSkillBallSprite() {
    DestroySkillBall();
    if (_launchBall) _launchBall->SetSkillBallEffect(MakeSkillBall(_launchBall->node, true));
}

void BornBoxCtrl::CleanLineSkillBallSprite() {
    if (Model().BallSkill() != SkillType::None) DestroySkillBall();
}

void BornBoxCtrl::DestroySkillBall() {
    if (_skillGo) _skillGo->Destroy();
}
