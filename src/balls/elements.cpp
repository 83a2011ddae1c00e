#include "balls/elements.h"

#include <algorithm>

#include "board/model.h"
#include "board/pieces/ball_kinds.h"
#include "core/event_bus.h"
#include "engine/base/log.h"

namespace {

// Breaks instead of its ball.
class IceShellElem : public ElementBase {
public:
    int IsEliminate() const override { return ElemId(); }
    int OnEliminateElem() override {
        WipeElement();
        return ElemId();
    }
};

// Removed by the first hit, which it lets through.
class FogShellElem : public ElementBase {
public:
    int OnEliminateElem() override {
        WipeElement();
        return Eliminated;
    }
    bool OnWipeNeighElem() override {
        WipeElement();
        return true;
    }
    bool OnCrash() override {
        _wipeType = ::WipeType::Crash;
        Model().MatchInfo().AddActionBall(MountBall()->Id());
        return false;
    }
};

// Holds its ball until a lock opens the chain.
class FettersElement : public ElementBase {
public:
    int IsEliminate() const override { return Immune; }
    int ElimFairyAimType() const override { return Immune; }
    bool IsNormalEliminate() const override { return false; }
    bool OnCrash() override { return true; }
};

const ElementKind<IceShellElem> Ice(BubbleType::IceShell);
const ElementKind<FogShellElem> Fog(BubbleType::FogShell);
const ElementKind<FettersElement> Fetters(BubbleType::LineFetters), EndFetters(BubbleType::EndFetters);
const ElementKind<LockElement> OneLock(BubbleType::OneLock), LineLock(BubbleType::LineLock),
    Angle60Lock(BubbleType::Angle60Lock), Angle120Lock(BubbleType::Angle120Lock);
const ElementKind<SwitchElement> Switch(BubbleType::OnOffPet);
const ElementKind<HemletElement> Hemlet(BubbleType::Hemlet);
const ElementKind<AircraftElement> Aircraft(BubbleType::Aircraft);
const ElementKind<RandGiftElement> Gift(BubbleType::GiftBall);
const ElementKind<ButtonBall> Button(BubbleType::ButtonBall);

std::vector<int> LockDirections(BubbleType type) {
    switch (type) {
        case BubbleType::LineLock:
            return {0, 3};
        case BubbleType::Angle60Lock:
            return {2, 3};
        case BubbleType::Angle120Lock:
            return {3, 1};
        default:
            return {3};
    }
}

}  // namespace

void LockElement::SetElemConfig(const BallConfig& config) {
    ElementBase::SetElemConfig(config);
    _curLockDir = LockDirections(config.ClassType);
    for (int& direction : _curLockDir) direction = (direction + config.Param()) % 6;
}

int LockElement::OnEliminateElem() {
    Model().AddUnlockDic(MountBall()->Index(), _curLockDir);
    WipeElement();
    return Eliminated;
}

void SwitchElement::SetElemConfig(const BallConfig& config) {
    ElementBase::SetElemConfig(config);
    _isOpen = config.Param() != 0;
}

void CoverElement::OnInitiativeElem() {
    EnumEventIntParam::Dispatch(EventDefine::AddInitiative, MountBall()->Id());
}

void SwitchElement::OnInitiativeElem() {
    _isOpen = !_isOpen;
    CoverElement::OnInitiativeElem();
}

// While it is open, its ball counts when the rainbow ball's colour is chosen.
void HemletElement::SetOpenStatus(bool open) {
    _isOpen = open;
    OneScreenInfo& screen = Model().CurScreenInfo();
    if (open) {
        screen.AddCanWipeBall(MountBall()->ColorType(), MountBall()->Index());
    } else {
        screen.RemoveCanWipeBall(MountBall()->ColorType(), MountBall()->Index());
    }
}

bool HemletElement::OnCrash() {
    _wipeType = ::WipeType::Crash;
    Model().MatchInfo().AddActionBall(MountBall()->Id());
    return !_isOpen;
}

void AircraftElement::SetFlyTarget(int index) {
    if (MountBall()) {
        MountBall()->SetBallOffset(index);
    } else {
        LogError("not find Aircraft! {}", index);
    }
}

void RandGiftElement::DelayWipe(::WipeType type) {
    _wipeType = type;
    Model().MatchInfo().AddDelayWipeElement(MountBall()->Id());
    OnReadyWipe();
}

int RandGiftElement::OnEliminateElem() {
    if (!IsWiped()) DelayWipe(::WipeType::Skill);
    return Immune;
}

bool RandGiftElement::OnWipeNeighElem() {
    if (IsWiped()) return false;
    DelayWipe(::WipeType::Neighbor);
    return true;
}

bool RandGiftElement::OnCrash() {
    DelayWipe(::WipeType::Crash);
    return true;
}

void ButtonBall::SetElemConfig(const BallConfig& config) {
    ElementBase::SetElemConfig(config);
    _level = std::max(1, config.Param());
}

void ButtonBall::Mark(::WipeType type) {
    _wipeType = type;
    Model().MatchInfo().AddDelayWipeElement(MountBall()->Id());
}

void ButtonBall::Hit(::WipeType type) {
    if (IsWiped()) return;  // its view has yet to show the last hit
    _allowRemove = _level < 2;
    Mark(type);
    if (_level > 1) {
        _level--;
        return;
    }
    const std::vector<int>* link = Model().Level().GetLinkListByIndex(MountBall()->Index());
    if (!link) return;
    for (int cell : *link) {
        const BallBase* ball = cell == MountBall()->Index() ? nullptr : Model().GetBallBaseByIndex(cell);
        auto* other = ball ? ball->GetElement<ButtonBall>() : nullptr;
        if (!other) continue;
        other->_directWipe = true;
        other->Mark(type);
    }
}

int ButtonBall::OnEliminateElem() {
    Hit(::WipeType::Skill);
    return Immune;
}

bool ButtonBall::OnWipeNeighElem() {
    Hit(::WipeType::Neighbor);
    return false;
}

bool ButtonBall::OnCrash() {
    Hit(::WipeType::Crash);
    return true;
}

bool ButtonBall::IsLink() const {
    return Model().Level().GetLinkListByIndex(MountBall()->Index()) != nullptr;
}

int ButtonBall::GetLinkNextIndex() const {
    const int cell = MountBall()->Index();
    const std::vector<int>* link = Model().Level().GetLinkListByIndex(cell);
    if (!link) return -1;
    const auto own = std::ranges::find(*link, cell);
    return own == link->end() || own + 1 == link->end() ? -1 : own[1];
}

int ButtonBall::GetNextBallDiffIndex() const {
    const int next = GetLinkNextIndex();
    return next < 0 ? 0 : MountBall()->Index() - next;
}
