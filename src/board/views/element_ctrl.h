// Base class of element views, which are children of their ball's view. Element kinds override the animations.
#pragma once
#include "board/pieces/element_base.h"
#include "engine/graphics/image.h"

class BallCtrl;

class ElementCtrl : public Component {
public:
    void SetElemInfo(ElementBase& element, BallCtrl& ball);
    ElementBase& Element() const { return *_element; }
    bool IsAimed() const { return _isAimed; }

    virtual void Init() {}                              // called once the element and sprite are set
    virtual bool IsRemove() const { return true; }      // false: it survives a removal and can be hit again
    virtual void RemoveElementCtrl();                   // plays the removal effect and destroys it
    virtual int EleOnEliminate();                       // returns its id if it absorbed the hit, else 0
    virtual bool EleOnWipeNeighbor() { return false; }  // true: handled, later elements are skipped
    virtual void OnReadyWipe() {}                       // it was hit and will be removed after the wipes
    virtual void EleOnInitiative() {}                   // it has acted at the round's end
    virtual void OnInvisible() {}                       // its ball becomes a ghost
    virtual void OnVisible() {}
    virtual void OnEnterStandby() {}  // its ball is carried off
    virtual void OnEndStandby() {}    // its ball has a landing cell
    virtual void Aimed() {}
    virtual void CancelAimed() { _isAimed = false; }
    virtual void LockedAim() {}  // the aimed shot was fired

protected:
    void PlayRemoval() const;  // sound and effect
    bool RemoveIfWiped();      // true if its model had been removed

    ElementBase* _element = nullptr;
    Ref<BallCtrl> _ballCtrl;
    Ref<Sprite> _elemSprite;
    Ref<Node> _elemPrefab;  // instance of its template; null if it is only a sprite
    bool _isAimed = false;

private:
    void SetElemSprite();
};
