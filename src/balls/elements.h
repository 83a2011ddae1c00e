// What can be mounted on a ball.
#pragma once
#include <vector>

#include "board/element_base.h"
#include "engine/base/delegate.h"

// Opens the chains that run from its ball in its directions.
class LockElement : public ElementBase {
public:
    void SetElemConfig(const BallConfig& config) override;
    int OnEliminateElem() override;

private:
    std::vector<int> _curLockDir;
};

// A cover that opens and closes every round.
class SwitchElement : public ElementBase {
public:
    SwitchElement() { _InitiaType = ::InitiativeType::Normal; }
    void SetElemConfig(const BallConfig& config) override;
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

// A cover that opens while the aim lies on its ball. A shot beside it knocks it off.
class HemletElement : public SwitchElement {
public:
    void SetElemConfig(const BallConfig& config) override { ElementBase::SetElemConfig(config); }
    void OnInitiativeElem() override;
    bool OnCrash() override;
    void SetOpenStatus(bool open) override { _isOpen = open; }
};

// Carries its ball to another cell instead of letting it fall.
class AircraftElement : public ElementBase {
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
    Action OnReadyWipe;  // for its view

private:
    void Open(::WipeType type);
};

// Takes every hit for its ball, level by level. The last hit takes all buttons along that are linked with it.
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
    bool DirectWipe() const { return _directWipe; }  // it goes with a linked one
    bool IsLink() const;
    int GetNextBallDiffIndex() const;  // own cell minus that of the next in its link, 0 for the last

private:
    void Hit(::WipeType type);
    void Mark(::WipeType type);

    int _level = 1;
    bool _directWipe = false, _allowRemove = false;
};
