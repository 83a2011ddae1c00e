// Base class of element models: a shell, lock or helmet mounted on a ball. The ball forwards its hooks to them.
#pragma once
#include <memory>
#include <vector>

#include "board/pieces/ball_config.h"

class BallBase;

class ElementBase {
public:
    virtual ~ElementBase() = default;

    // Hooks. Hit results: 0 lets the hit through, positive absorbs it, -1 is immune.
    virtual void SetElemConfig(const BallConfig& config);
    virtual bool IsRemove() const { return true; }  // may be removed from its ball now
    virtual bool IsForbidWipe() const { return false; }
    virtual int IsEliminate() const { return Eliminated; }   // the hit result, without side effects
    virtual int ElimFairyAimType() const { return 0; }       // see BallBase::FairyAimType; 0: the ball decides
    virtual bool IsNormalEliminate() const { return true; }  // false keeps the ball out of colour groups
    virtual int OnEliminateElem() { return IsEliminate(); }  // its ball is hit
    virtual bool OnWipeNeighElem() { return true; }          // a neighbour was wiped; false: handled
    virtual void OnInitiativeElem() {}                       // its turn at the end of the round
    virtual bool OnCrash() { return false; }                 // a shot landed beside it; true: handled

    void WipeElement();  // removes it from its ball if IsRemove()
    bool IsWiped() const { return _wipeType != ::WipeType::None; }

    BallBase* MountBall() const { return _mountBall; }
    void SetMountBall(BallBase& ball) { _mountBall = &ball; }
    const BallConfig& ElemConfig() const { return *_elemConfig; }
    int ElemId() const { return _elemConfig->Id; }
    BubbleType GetElementType() const { return _elemConfig->ClassType; }
    FettersType Fetters() const;                 // None unless it is a lock or a chain
    bool WipeFlag() const { return _wipeFlag; }  // it has been removed from its ball
    ::InitiativeType InitiaType() const { return _InitiaType; }
    ::WipeType WipeType() const { return _wipeType; }  // how it was hit; not None: it is due for removal
    void SetWipeType(::WipeType type) { _wipeType = type; }
    std::unique_ptr<ElementBase> Copy() const { return _copy(*this); }

protected:
    const BallConfig* _elemConfig = nullptr;
    BallBase* _mountBall = nullptr;
    ::InitiativeType _InitiaType = ::InitiativeType::None;
    ::WipeType _wipeType = ::WipeType::None;

private:
    friend class BallBase;
    friend class BallKinds;
    bool _wipeFlag = false;
    std::unique_ptr<ElementBase> (*_copy)(const ElementBase&) = nullptr;
};

// A ball's elements. Copying the list copies them.
class ElementStack : public std::vector<std::unique_ptr<ElementBase>> {
public:
    ElementStack() = default;
    ElementStack(const ElementStack& other);
    ElementStack(ElementStack&&) = default;
    ElementStack& operator=(ElementStack&&) = default;
};
