// The view of a ball in flight, on the board or falling. Each kind overrides what it shows; what happens is decided by
// its model.
#pragma once
#include <string>
#include <vector>

#include "board/pieces/ball_base.h"
#include "board/views/element_ctrl.h"
#include "engine/graphics/image.h"
#include "engine/physics/collider.h"
#include "engine/physics/physics.h"

enum class BallState { BORN, FLIES, STATIC, FALLEN, REMOVE };

class BallCtrl : public Component, public ContactListener {
public:
    BallState CurState = BallState::STATIC;

    BallBase* GetCurBall() const { return _curBall.Get(); }
    int Id() const { return _curBall->Id(); }
    int ConfigId() const { return _curBall->ConfigId(); }
    Point BallPosition() const { return node->WorldPosition(); }
    int GetBallIndex() const { return _index; }  // the cell under which the level has filed it, -1 for none
    void SetBallCtrlIndex(int index) { _index = index; }

    // --- What a kind may do differently
    virtual void SetBallInfo(BallBase& ball);  // what it shows from now on; a view may be used again
    virtual bool IsLinePenetrate() const;      // the aim passes through it
    virtual bool IsRotateOnRotateMap() const { return true; }
    virtual void ChgBallColor();      // its model has been dyed
    virtual void IsPlayBallEffect();  // the board has come to rest: balls on screen start their idle animation
    virtual void ShowStatic();
    virtual void ShowEffect();
    virtual int BallOnEliminate(SkillType skill);  // hit: 0 when it goes, else who took the hit
    virtual void DelBallCtrl();                    // goes with its effect and its sound
    virtual const char* GetWipeSound() const;
    virtual std::string GetHitEffectName() const { return "FX_Base_Fall"; }  // for kinds that choose theirs by name
    virtual Ref<Node> GetHideEffect() const;                                 // what DelBallCtrl shows, out of the pools
    virtual void PlayNeighborEffect(int) {}                                  // a neighbour was wiped in this cell
    virtual void OnInitiative();                                             // its model has acted at the round's end
    virtual void PlayIdle() {}                                               // now and then, for a few on screen
    virtual void AddRigidbody();                                             // loses its hold and falls
    virtual void Aimed();
    virtual void CancelAimed();
    virtual void LockedAim();
    virtual bool IsAimed() const;

    // --- What happens to it
    void EnterFlyState();
    void SetIconHide(bool isHidden);  // the ball itself; its elements stay in sight
    bool IsIconHidden() const { return _isHidden; }
    void PlayDestoryEffect(SkillType skill);  // None: a match
    void PlayTouchBottom();                   // it has fallen out
    void OnWipeNeighbor(int wipeIndex);
    void OnReadyWipe();    // a wipe has reached it, and an element on it will go after the wipes
    void UpdateBallPos();  // onto its cell at once
    void OnEnterStandby();
    void OnEndStandby();
    void SetSkillBallEffect(Ref<Node> effect);      // while it is armed
    void EndGameAni(Point direction, float speed);  // thrown out of the launcher after a win
    void SetKnockBorderColor();

    // --- Its elements
    bool HasElement() const { return !_elements.empty() || _curBall->HasElement(); }
    void UpdateElementCtrl();  // as its model has them now
    void RemoveElemDic(int elemId);
    template <class T>
    T* GetElementCtrl() const;  // the first view of this class, or null

    void OnContact(Ref<Node> other) override;
    void OnDestroy() override;

protected:
    virtual void DestoryAction();  // the start of any removal
    void InitBall();               // finds its parts
    void SetBallColor();           // the picture of its record
    void PlayNormalEffect();
    void DestroyBall();
    void PlayWipeSound() const;
    int HitElements();  // who takes the hit, 0 for none; takes it off
    void PlayElementDestory();
    void Burst(Ref<Node> effect);  // the ball has gone, and this is seen in its place
    void SetBallSprite(const Picture& picture);

    Ref<BallBase> _curBall;
    Ref<Sprite> _ballSprite;
    Ref<Node> _iconGo, _effectGo, _skillEffect;  // its still and its animated look; may be null
    std::vector<Ref<ElementCtrl>> _elements;     // as they were mounted
    SkillType _wipeSkill = SkillType::None;      // that removed it
    int _index = -1;
    bool _isPlayEffect = false, _isAimed = false, _isHidden = false;

private:
    // Falling, flying and thrown balls have a body. Those at rest don't: they cost nothing.
    Ref<Body> Rigidbody();
    template <class F>
    void EachElement(F&& call) const;
    Routine DelayDelBall();
    Routine TouchBottom();
    Routine Throw(Point direction, float speed);

    std::vector<std::pair<Ref<Node>, float>> _hiddenParts;  // with the alpha they had
};

template <class T>
T* BallCtrl::GetElementCtrl() const {
    for (const Ref<ElementCtrl>& element : _elements) {
        if (T* found = dynamic_cast<T*>(element.Get())) return found;
    }
    return nullptr;
}
