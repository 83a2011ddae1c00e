// The view of an element, below that of its ball. Each kind overrides what it shows.
#pragma once
#include "board/pieces/element_base.h"
#include "engine/graphics/image.h"

class BallCtrl;

class ElementCtrl : public Component {
public:
    void SetElemInfo(ElementBase& element, BallCtrl& ball);
    ElementBase& Element() const { return *_element; }
    bool IsAimed() const { return _isAimed; }

    virtual void Init() {}                              // it has its element and its picture
    virtual bool IsRemove() const { return true; }      // false: it stays when it is taken off, and can be again
    virtual void RemoveElementCtrl();                   // at once; its effect is seen in its place
    virtual int EleOnEliminate();                       // its ball is hit: its id when it took the hit, else 0
    virtual bool EleOnWipeNeighbor() { return false; }  // true: that was for it, later ones are not asked
    virtual void OnReadyWipe() {}                       // it has been hit, and goes after the wipes
    virtual void EleOnInitiative() {}                   // it has acted at the round's end
    virtual void OnInvisible() {}                       // its ball becomes a ghost
    virtual void OnVisible() {}
    virtual void OnEnterStandby() {}  // its ball is carried off
    virtual void OnEndStandby() {}    // and has a new cell
    virtual void Aimed() {}
    virtual void CancelAimed() { _isAimed = false; }
    virtual void LockedAim() {}  // the shot is on its way here

protected:
    void PlayRemoval() const;  // its sound and its effect
    bool RemoveIfWiped();      // true when its model has been taken off

    ElementBase* _element = nullptr;
    Ref<BallCtrl> _ballCtrl;
    Ref<Sprite> _elemSprite;
    Ref<Node> _elemPrefab;  // its own template; none where a picture is enough
    bool _isAimed = false;

private:
    void SetElemSprite();
};
