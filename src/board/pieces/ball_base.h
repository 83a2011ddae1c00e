// Base class of ball models, on the board or in the launcher. Ball kinds override the hooks, which the rules call.
#pragma once
#include <memory>
#include <utility>
#include <vector>

#include "board/grid/hex.h"
#include "board/pieces/ball_config.h"
#include "board/pieces/element_base.h"
#include "engine/base/delegate.h"

class BallBase : public Object {
public:
    BallBase() = default;
    BallBase(const BallBase&) = default;  // use Copy(), which also mounts the copied elements
    BallBase& operator=(const BallBase&) = delete;

    // Hooks. The Eliminate hooks return a hit result (ball_types.h): 0 the ball is removed, positive an element or a
    // second colour absorbed the hit, -1 immune. An override calls the base first and acts only if that returns 0.
    virtual bool IsLaunchTarget() const { return false; }  // a shot may land in its cell
    virtual bool IsCrashSkill() const { return false; }    // its skill triggers when a shot lands beside it
    virtual void SetBallOffset(int index);                 // sets its cell; ignores -1
    virtual void SetBallConfig(const BallConfig& config);
    virtual bool NormalEliminate(const BallBase& near, EColorType color) const;  // belongs to this colour's group
    virtual int GetEliminateType() const;
    virtual int FairyAimType() const;  // target priority: 0 first choice, 1 second choice, -1 never
    virtual int OnEliminateBall();
    virtual int OnSuccessionEliminate(EColorType color);  // hit as part of a group
    virtual bool OnCrash(BallBase& landed);
    virtual void OnInitiative();                              // its turn at the end of the round
    virtual void OnInitiativeRoundEnd() {}                    // for kinds that IsRoundEndBall names
    virtual bool OnWipeNeighbor(BallBase&) { return false; }  // true: handled, skip further neighbours
    virtual void OnDropBall() {}
    virtual int ChangeNormalColor(EColorType) { return 0; }  // 1: accepted
    virtual void RemoveGameDic() {}                          // called when it leaves the board
    virtual bool CanVariant() const;
    virtual bool IsCanWipe() const;
    virtual bool IsMatchColor(EColorType color) const;
    virtual void TriggerSkill();  // fires at most once

    EColorType ColorType() const { return _colorType; }
    EColorType ViceColor() const { return _viceColor; }  // of a two-colour ball, else None
    int WipeEnergy() const { return _ballConfig->WipeEnergy; }
    const ::BallConfig& BallConfig() const { return *_ballConfig; }
    ::BubbleType BubbleType() const { return _ballConfig->ClassType; }
    int ConfigId() const { return _ballConfig->Id; }
    int Id() const { return _id; }  // assigned in creation order
    void SetBallId(int id) { _id = id; }
    int Index() const { return _index; }
    int GetBallOffset() const { return _isOnBorn ? -1 : _index; }
    const Hex& BallHex() const { return _ballHex; }
    bool IsOnBorn() const { return _isOnBorn; }  // still in the launcher
    bool IsGhost() const { return _isGhost; }    // shots fly through it and nothing harms it
    bool IsFloat() const { return _isFloat; }    // an anchor: supports its neighbours like the top row
    ::InitiativeType InitiaType() const { return _InitiaType; }
    SkillType BallSkill() const { return _ballSkill; }
    bool IsSkillBall() const { return _ballSkill != SkillType::None; }
    bool IsMatchBallColor(const BallBase& other) const { return IsMatchColor(other.ColorType()); }
    int VariantId() const { return _variantId; }  // id of the ball that a variant ball replaced it with, or -1
    void SetVariantBall(int id) { _variantId = id; }
    bool IsWiped() const { return _isWiped; }
    ::BubbleState BubbleState() const { return _bubbleState; }
    void SetBubbleState(::BubbleState state) { _bubbleState = state; }
    ::WipeType WipeType() const { return _wipeType; }
    bool IsAddEnergy() const { return _isAddEnergy; }
    void SucAddEnergy() { _isAddEnergy |= WipeEnergy() > 0; }
    void SetBallWipe();
    void DropBall();                    // starts its fall, or its flight when an aircraft carries it
    void BornBallSetOffset(int index);  // as SetBallOffset, for a shot that has landed

    // Elements, one per layer. Hooks go to the outermost first.
    const ElementStack& ElementList() const { return _elements; }
    bool HasElement() const { return !_elements.empty(); }
    bool AddElementList(std::unique_ptr<ElementBase> element);  // false when its layer is taken or 0
    void RemoveElement(ElementBase& element);                   // does nothing unless element.IsRemove()
    void ReplaceElements(ElementStack elements);                // mounts each of them
    ElementStack TakeElements() { return std::exchange(_elements, {}); }
    void RemoveElemExceptFetters(bool force = false);  // `force` also removes those that refuse (IsRemove)
    ElementBase* GetElement(::BubbleType type) const;
    template <class T>
    T* GetElement() const;  // the innermost one of this class, or null
    bool HasElementByType(::BubbleType type) const { return GetElement(type) != nullptr; }
    FettersType ElementFettersType() const;  // of the outermost lock or chain
    bool IsLocked() const;                   // held by a chain
    bool IsForbidWipe() const;
    bool IsLockOrClose() const { return IsLocked() || IsForbidWipe(); }
    bool IsCloseSwitchEle() const;
    bool IsParcelElement() const { return IsCloseSwitchEle() || ElementFettersType() != FettersType::None; }
    bool IsFreeBalloon() const { return BubbleType() == ::BubbleType::Empty && !IsParcelElement(); }
    bool EliNormalEliminate() const;  // no element keeps it out of colour groups
    ElementBase* GetElementFetters() const;
    bool RemoveFettersEle();  // these three return whether there was one
    bool RemoveLockEle();
    bool RemoveFogShellElem();
    bool OnWipeNeighBallElem(BallBase& wiped);
    // Removes the elements that were hit, if they allow it, and calls back with each hit element's id. Those that stay
    // can be hit again.
    template <class F>
    void ElementWipe(F&& removed);

    std::unique_ptr<BallBase> Copy() const;

    bool IsWaitChangeColor = false;  // its view has yet to show the new colour
    Action OnCrashEvent;             // for the view: it reacted to a shot landing beside it

protected:
    int HitElements();  // first non-zero hit result from the outside in, else 0
    void TellColorChange(EColorType from, EColorType to) const;  // keeps the board's colour counts current

    const ::BallConfig* _ballConfig = nullptr;
    Hex _ballHex;
    int _id = 0, _index = 0, _variantId = -1;
    EColorType _colorType = EColorType::None, _viceColor = EColorType::None;
    SkillType _ballSkill = SkillType::None;
    ::InitiativeType _InitiaType = ::InitiativeType::None;
    ::BubbleState _bubbleState = ::BubbleState::None;
    ::WipeType _wipeType = ::WipeType::None;
    bool _isOnBorn = true, _isFloat = false, _isGhost = false, _isWiped = false, _isAddEnergy = false,
         _istriggerSkill = false;

private:
    friend class BallKinds;
    std::vector<ElementBase*> WipedElements() const;
    void TakeOff(ElementBase& element);

    ElementStack _elements;  // by layer
    ElementStack _takenOff;  // kept alive: an element removes itself inside its own hook, and its view still reads it
    std::unique_ptr<BallBase> (*_copy)(const BallBase&) = nullptr;
};

template <class T>
T* BallBase::GetElement() const {
    for (const auto& element : _elements) {
        if (T* found = dynamic_cast<T*>(element.get())) return found;
    }
    return nullptr;
}

template <class F>
void BallBase::ElementWipe(F&& removed) {
    for (ElementBase* element : WipedElements()) {
        RemoveElement(*element);
        element->SetWipeType(::WipeType::None);
        removed(element->ElemId());
    }
}
