// Element kinds: locks, covers, aircraft, gift boxes and buttons mounted on balls.
#pragma once
#include <vector>

#include "board/pieces/element_base.h"
#include "board/roles.h"
#include "engine/base/delegate.h"

// Opens the chains that run from its ball in its directions.
class LockElement : public ElementBase {
public:
    void SetElemConfig(const BallConfig& config) override;
    int OnEliminateElem() override;

private:
    std::vector<int> _curLockDir;
};

// Shields its ball while it is closed.
class CoverElement : public ElementBase {
public:
    CoverElement() { _InitiaType = ::InitiativeType::Normal; }
    bool IsForbidWipe() const override { return !_isOpen; }
    int ElimFairyAimType() const override { return _isOpen ? 0 : 1; }
    bool IsNormalEliminate() const override { return _isOpen; }
    bool OnWipeNeighElem() override { return _isOpen; }
    void OnInitiativeElem() override;
    bool OnCrash() override { return !_isOpen; }
    bool IsOpen() const { return _isOpen; }

protected:
    bool _isOpen = false;
};

// Opens and closes round by round.
class SwitchElement : public CoverElement {
public:
    void SetElemConfig(const BallConfig& config) override;
    void OnInitiativeElem() override;
};

// Opens while the aim is beside its ball. A shot that lands there knocks it off.
class HemletElement : public CoverElement {
public:
    bool OnCrash() override;
    void SetOpenStatus(bool open);
};

// Carries its ball to another cell instead of letting it fall.
class AircraftElement : public ElementBase, public CarriesBall {
public:
    void SetFlyTarget(int index) override;
};

// Hides the ball of a gift cell until something touches it.
class RandGiftElement : public ElementBase {
public:
    bool IsForbidWipe() const override { return true; }
    int IsEliminate() const override { return Immune; }
    bool IsNormalEliminate() const override { return false; }
    int OnEliminateElem() override;
    bool OnWipeNeighElem() override;
    bool OnCrash() override;
    Action OnReadyWipe;  // for the view: it was hit

private:
    void DelayWipe(::WipeType type);
};

// Absorbs every hit on its ball, losing one level each time. The last hit also removes all linked buttons.
class ButtonBall : public ElementBase {
public:
    void SetElemConfig(const BallConfig& config) override;
    bool IsRemove() const override { return _allowRemove || _directWipe; }
    int ElimFairyAimType() const override { return _directWipe ? Immune : 0; }
    bool IsNormalEliminate() const override { return false; }
    int OnEliminateElem() override;
    bool OnWipeNeighElem() override;
    bool OnCrash() override;
    int GetCurLevel() const { return _level; }
    bool IsLink() const;
    int GetNextBallDiffIndex() const;  // own cell minus that of the next in its link, 0 for the last

private:
    int GetLinkNextIndex() const;  // the next cell in its link, or -1
    void Hit(::WipeType type);
    void Mark(::WipeType type);

    int _level = 1;
    bool _directWipe = false, _allowRemove = false;
};
