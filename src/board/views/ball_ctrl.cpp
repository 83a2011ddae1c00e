#include "board/views/ball_ctrl.h"

#include "assets/particle_pools.h"
#include "assets/sound_base.h"
#include "assets/sprite_atlas_mgr.h"
#include "board/model.h"
#include "board/time_define.h"
#include "board/views/create_ball.h"
#include "board/views/game_res_mgr.h"
#include "board/views/level_stage.h"
#include "board/views/view_kinds.h"
#include "core/game_theme.h"
#include "engine/base/random.h"
#include "engine/clips/tween.h"
#include "engine/time/clocks.h"

template <class F>
void BallCtrl::EachElement(F&& call) const {
    for (const Ref<ElementCtrl>& element : std::vector(_elements)) {
        if (element) call(*element);
    }
}

// --- Appearance

void BallCtrl::SetBallInfo(BallBase& ball) {
    _curBall = &ball;
    InitBall();
    if (ball.IsOnBorn()) CurState = BallState::BORN;
    _elements.clear();
    UpdateElementCtrl();
    SetBallColor();
}

void BallCtrl::InitBall() {
    _ballSprite = node->Get<Sprite>();
    _iconGo = node->Find("Icon");
    _effectGo = node->Find("Effect");
}

void BallCtrl::SetBallColor() {
    SetBallSprite(SpriteAtlasMgr::GetGameSprite(_curBall->BallConfig().Sp()));
}

void BallCtrl::SetBallSprite(const Picture& picture) {
    if (_ballSprite && picture) _ballSprite->SetPicture(picture);
}

void BallCtrl::ChgBallColor() {
    if (!_curBall || !std::exchange(_curBall->IsWaitChangeColor, false)) return;
    if (_curBall->ColorType() == EColorType::None) return;
    const BallConfig* config = BallConfClassify::GetBubbleConfigByColor(_curBall->BubbleType(), _curBall->ColorType());
    if (config) SetBallSprite(SpriteAtlasMgr::GetGameSprite(config->Sp()));
}

void BallCtrl::IsPlayBallEffect() {
    if (_isPlayEffect || !_iconGo || !_effectGo || !_curBall || _curBall->IsWiped()) return;
    const ElementBase* shark = _curBall->GetElement(BubbleType::OnOffPet);
    if (_curBall->HasElementByType(BubbleType::GiftBall) || (shark && shark->IsForbidWipe())) return;
    if (!Model().CurBallIsInScreen(_curBall->Index())) return;
    _isPlayEffect = true;
    ShowEffect();
}

void BallCtrl::ShowStatic() {
    if (_iconGo) _iconGo->SetOn(true);
    if (_effectGo) _effectGo->SetOn(false);
}

void BallCtrl::ShowEffect() {
    if (_iconGo) _iconGo->SetOn(false);
    if (_effectGo) _effectGo->SetOn(true);
}

// Uses alpha, because subclasses keep switching their child nodes on and off while hidden.
void BallCtrl::SetIconHide(bool isHidden) {
    if (std::exchange(_isHidden, isHidden) == isHidden) return;
    if (_ballSprite) _ballSprite->SetEnabled(!isHidden);
    for (const auto& [part, alpha] : std::exchange(_hiddenParts, {})) {
        if (part) part->SetAlpha(alpha);
    }
    if (!isHidden) return;
    for (const Ref<Node>& part : node->Children()) {
        if (part->Get<ElementCtrl>()) continue;
        _hiddenParts.emplace_back(part, part->Alpha());
        part->SetAlpha(0);
    }
}

void BallCtrl::SetKnockBorderColor() {
    if (_ballSprite) _ballSprite->fields.color = {0, 0, 1, 1};
}

void BallCtrl::SetSkillBallEffect(Ref<Node> effect) {
    if (!effect) return;
    _skillEffect = effect;
    effect->SetParent(node, Keep::Local);
    effect->SetPosition({});
}

// --- Elements

void BallCtrl::UpdateElementCtrl() {
    std::erase(_elements, Ref<ElementCtrl>());
    for (const auto& element : _curBall->ElementList()) {
        const auto shows = [&](const Ref<ElementCtrl>& view) { return view->Element().ElemId() == element->ElemId(); };
        if (element->WipeFlag() || std::ranges::any_of(_elements, shows)) continue;
        if (const auto view = CreateBall::Instance->CreateElementObject(*element, *this)) _elements.push_back(view);
    }
    EachElement([this](ElementCtrl& view) {
        if (view.Element().WipeFlag()) RemoveElemDic(view.Element().ElemId());
    });
}

void BallCtrl::RemoveElemDic(int elemId) {
    EachElement([&](ElementCtrl& view) {
        if (view.Element().ElemId() != elemId) return;
        if (view.IsRemove()) std::erase(_elements, Ref<ElementCtrl>(&view));
        view.RemoveElementCtrl();
    });
}

void BallCtrl::PlayElementDestory() {
    EachElement([](ElementCtrl& view) { view.RemoveElementCtrl(); });
}

void BallCtrl::OnWipeNeighbor(int wipeIndex) {
    bool done = false;
    EachElement([&](ElementCtrl& view) { done = done || view.EleOnWipeNeighbor(); });
    PlayNeighborEffect(wipeIndex);
}

void BallCtrl::OnReadyWipe() {
    EachElement([](ElementCtrl& view) { view.OnReadyWipe(); });
}
void BallCtrl::OnInitiative() {
    UpdateElementCtrl();
    EachElement([](ElementCtrl& view) { view.EleOnInitiative(); });
}
void BallCtrl::OnEnterStandby() {
    EachElement([](ElementCtrl& view) { view.OnEnterStandby(); });
}
void BallCtrl::OnEndStandby() {
    EachElement([](ElementCtrl& view) { view.OnEndStandby(); });
}

// --- Aiming

bool BallCtrl::IsLinePenetrate() const {
    return CurState != BallState::STATIC || !_curBall || _curBall->IsWiped();
}

void BallCtrl::Aimed() {
    EachElement([](ElementCtrl& view) { view.Aimed(); });
}
void BallCtrl::CancelAimed() {
    _isAimed = false;
    EachElement([](ElementCtrl& view) { view.CancelAimed(); });
}
void BallCtrl::LockedAim() {
    EachElement([](ElementCtrl& view) { view.LockedAim(); });
}
bool BallCtrl::IsAimed() const {
    bool aimed = _isAimed;
    EachElement([&](ElementCtrl& view) { aimed |= view.IsAimed(); });
    return aimed;
}

// --- Removal

int BallCtrl::HitElements() {
    int result = Eliminated;
    EachElement([&](ElementCtrl& view) {
        if (result <= 0) result = view.EleOnEliminate();
    });
    LogGame("BallOnEliminate!!! {} ballid={} wipeId={}", _elements.size(), Id(), result);
    if (result != Eliminated) RemoveElemDic(result);
    return result;
}

int BallCtrl::BallOnEliminate(SkillType skill) {
    const int result = HitElements();
    if (result != Eliminated) return result;
    if (!_curBall->IsWiped()) return KeepsBall;
    PlayDestoryEffect(skill);
    return Eliminated;
}

void BallCtrl::DestoryAction() {
    if (CurState == BallState::REMOVE) return;
    CurState = BallState::REMOVE;
    if (_skillEffect) _skillEffect->SetOn(false);
    KillTweens(node);
    if (_curBall && _curBall->WipeEnergy() > 0 && _curBall->IsAddEnergy()) {
        LevelStage::Instance->OnBallEnergy(*_curBall, BallPosition());
    }
}

void BallCtrl::PlayDestoryEffect(SkillType skill) {
    _wipeSkill = skill;
    LogGame("PlayDestoryEffect: {} -> {}", Id(), int(skill));
    DestoryAction();
    if (skill != SkillType::RemoveColor) return DelBallCtrl();
    GameResMgr::PlayEffectAt(*node, ParticlePools::Instance->GetParticleEffect("FX_Skill_Rainbow"));
    Run(DelayDelBall());
}

Routine BallCtrl::DelayDelBall() {
    co_await Seconds(0.15);
    DelBallCtrl();
}

const char* BallCtrl::GetWipeSound() const {
    return ViewKinds::OfBall(_curBall->BubbleType()).sound;
}

// Skills have a sound of their own, which replaces that of the coloured balls.
void BallCtrl::PlayWipeSound() const {
    if (_curBall->ColorType() == EColorType::None || _wipeSkill == SkillType::None) SoundBase::Play(GetWipeSound());
}

Ref<Node> BallCtrl::GetHideEffect() const {
    const EColorType color = _curBall->ColorType();
    const BubbleType kind = color == EColorType::None ? _curBall->BubbleType() : BubbleType::Rezoru;
    return GameResMgr::GetBubbleHideEffect(kind, color);
}

void BallCtrl::DelBallCtrl() {
    PlayElementDestory();
    PlayWipeSound();
    Burst(GetHideEffect());
}

void BallCtrl::Burst(Ref<Node> effect) {
    GameResMgr::PlayEffectAt(*node, effect);
    DestroyBall();
}

void BallCtrl::DestroyBall() {
    LogGame("DestroyBall: cell {}", _index);
    node->Destroy();
}

void BallCtrl::PlayTouchBottom() {
    DestoryAction();
    PlayNormalEffect();
}

void BallCtrl::PlayNormalEffect() {
    SoundBase::Play("game_drop_bubbles");
    Burst(GameResMgr::GetBubbleHideEffect(BubbleType::None, EColorType::None));
}

void BallCtrl::OnDestroy() {
    KillTweens(node);
}

// --- Movement

void BallCtrl::EnterFlyState() {
    CurState = BallState::FLIES;
    node->SetScale(1);
}

void BallCtrl::UpdateBallPos() {
    KillTweens(node);
    node->SetWorldPosition(CreateBall::Instance->GetSquareByIndex(_index));
}

Ref<Body> BallCtrl::Rigidbody() {
    const Ref<Body> body = node->Get<Body>();
    return body ? body : node->Add<Body>();
}

void BallCtrl::AddRigidbody() {
    CurState = BallState::FALLEN;
    KillTweens(node);
    node->SetParent(LevelStage::Instance->DropBallTf(), Keep::World);
    const Ref<BoxCollider> circle = node->Get<BoxCollider>();
    if (!circle) {
        LogHelp::LogError(LogLabel::Game, "ball {} has no circle collider to fall with", ConfigId());
        return DestroyBall();
    }
    circle->SetEnabled(true);
    circle->SetTrigger(false);
    node->collisionLayer = CollisionLayer::Ball;
    const Ref<Body> body = Rigidbody();
    const double speed = TimeDefine::Now.DropSpeed;
    body->SetGravity(1);
    body->SetSpeed({float(LookRandom().Real(-3, 3)), float(LookRandom().Real(speed - 10, speed))});
}

void BallCtrl::OnContact(Ref<Node> other) {
    if (other->Name() == "BottomBorder" && CurState == BallState::FALLEN) Run(TouchBottom());
}

Routine BallCtrl::TouchBottom() {
    co_await Seconds(0.15);
    if (CurState == BallState::REMOVE) co_return;
    const Ref<Body> body = Rigidbody();
    body->SetGravity(0);
    body->SetSpeed({});
    LevelStage::Instance->OnBallBottom(*_curBall, BallPosition());
    PlayTouchBottom();
}

void BallCtrl::EndGameAni(Point direction, float speed) {
    node->SetOn(true);
    Run(Throw(direction, speed));
}

Routine BallCtrl::Throw(Point direction, float speed) {
    const Ref<Body> body = Rigidbody();
    body->SetGravity(1.21f);
    body->Push(direction * (110 / Length(direction)));
    const double end = GameTime().now + 1;
    while (body->Speed().y > speed && GameTime().now < end) co_await NextFrame();
    body->SetGravity(0);
    body->SetSpeed({});
    LevelStage::Instance->OnThrownBallEnd(BallPosition());
    Burst(ParticlePools::Instance->GetParticleEffect("FX_Base_ClearBall"));
}
