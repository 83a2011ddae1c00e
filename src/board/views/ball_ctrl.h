// Base class of ball views: a ball in flight, on the board or falling. Ball kinds override the animations; the model
// (BallBase) decides what happens.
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
    int GetBallIndex() const { return _index; }  // its cell in BallViews, or -1
    void SetBallCtrlIndex(int index) { _index = index; }

    // --- Overridden by ball kinds
    virtual void SetBallInfo(BallBase& ball);  // binds the model; may be called again
    virtual bool IsLinePenetrate() const;      // the aim line passes through it
    virtual bool IsRotateOnRotateMap() const { return true; }
    virtual void ChgBallColor();      // its model has been dyed
    virtual void IsPlayBallEffect();  // the board is at rest: starts the idle animation if on screen
    virtual void ShowStatic();
    virtual void ShowEffect();
    virtual int BallOnEliminate(SkillType skill);  // plays a hit; returns the hit result (ball_types.h)
    virtual void DelBallCtrl();                    // destroys it with its effect and sound
    virtual const char* GetWipeSound() const;
    virtual std::string GetHitEffectName() const { return "FX_Base_Fall"; }
    virtual Ref<Node> GetHideEffect() const;  // the pooled effect that DelBallCtrl plays
    virtual void PlayNeighborEffect(int) {}   // a neighbour was wiped in this cell
    virtual void OnInitiative();              // its model has acted at the round's end
    virtual void PlayIdle() {}                // called periodically for a few balls on screen
    virtual void AddRigidbody();              // starts its fall
    virtual void Aimed();
    virtual void CancelAimed();
    virtual void LockedAim();
    virtual bool IsAimed() const;

    // --- Called by the level
    void EnterFlyState();
    void SetIconHide(bool isHidden);  // its elements stay visible
    bool IsIconHidden() const { return _isHidden; }
    void PlayDestoryEffect(SkillType skill);  // None: a match
    void PlayTouchBottom();                   // it fell off the board
    void OnWipeNeighbor(int wipeIndex);
    void OnReadyWipe();    // a wipe has reached it; notifies its elements
    void UpdateBallPos();  // snaps to its cell
    void OnEnterStandby();
    void OnEndStandby();
    void SetSkillBallEffect(Ref<Node> effect);      // attaches the armed skill's effect
    void EndGameAni(Point direction, float speed);  // thrown out of the launcher after a win
    void SetKnockBorderColor();

    // --- Elements
    bool HasElement() const { return !_elements.empty() || _curBall->HasElement(); }
    void UpdateElementCtrl();  // syncs the element views with the model
    void RemoveElemDic(int elemId);

    void OnContact(Ref<Node> other) override;
    void OnDestroy() override;

    // Not called by the game
    template <class T>
    T* GetElementCtrl() const;  // the first view of this class, or null

protected:
    void DestoryAction();  // first step of any removal
    void InitBall();       // looks up the nodes that its template has
    void SetBallColor();   // sets the sprite from its config
    void PlayNormalEffect();
    void DestroyBall();
    void PlayWipeSound() const;
    int HitElements();  // removes the element that absorbs the hit; returns its id, or 0
    void PlayElementDestory();
    void Burst(Ref<Node> effect);  // plays the effect at its position and destroys the ball
    void SetBallSprite(const Picture& picture);

    Ref<BallBase> _curBall;
    Ref<Sprite> _ballSprite;
    Ref<Node> _iconGo, _effectGo, _skillEffect;  // static icon, idle animation, skill effect; may be null
    std::vector<Ref<ElementCtrl>> _elements;     // in mounting order
    SkillType _wipeSkill = SkillType::None;      // the skill that removed it
    int _index = -1;
    bool _isPlayEffect = false, _isAimed = false, _isHidden = false;

private:
    // Adds the rigid body on first use, so that resting balls cost no physics time.
    Ref<Body> Rigidbody();
    template <class F>
    void EachElement(F&& call) const;
    Routine DelayDelBall();
    Routine TouchBottom();
    Routine Throw(Point direction, float speed);

    std::vector<std::pair<Ref<Node>, float>> _hiddenParts;  // with their original alpha
};

template <class T>
T* BallCtrl::GetElementCtrl() const {
    for (const Ref<ElementCtrl>& element : _elements) {
        if (T* found = dynamic_cast<T*>(element.Get())) return found;
    }
    return nullptr;
}
