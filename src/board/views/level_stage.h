// Interface of the level scene for balls, skills and the launcher. RoundStage and MainGame implement it; the defaults
// serve a scene without them.
#pragma once
#include "board/views/ball_views.h"
#include "engine/base/delegate.h"
#include "engine/scene/component.h"

class BallBase;
enum class SkillType;

class LevelStage : public Component, public BallViews {
public:
    static inline Ref<LevelStage> Instance;

    virtual Ref<Node> DropBallTf() const { return node; }     // parent of falling balls
    virtual Ref<Node> SkillEffectTf() const { return node; }  // parent of effects in front of the board

    // For counters and collect effects: a ball that gives energy was removed here; a falling ball reached the bottom.
    Listeners<const BallBase&, Point> OnBallEnergy, OnBallBottom;
    Listeners<Point> OnThrownBallEnd;  // a leftover ball burst here after a win

    // Level start
    virtual void ShowGameAimView() {}  // the opening camera pan has ended: shows the goal
    virtual void GameStart() {}        // the launcher is ready

    // Shows the title of an armed colour skill. Returns how many are armed now, or 0 if this one already was.
    virtual int AddSkillAT(SkillType) { return 0; }
    virtual int UsedSkillNum() const { return 0; }  // colour skills whose title is shown
    virtual void DelayedItemSkillEffect() {}        // an item skill was armed: shows its title and ball after a delay
    virtual void SetLucencyUpwards(int) {}          // the aimed cell has changed; -1: no target

    // Called by BallFlyCtrl during a shot
    float DelayTime = 0.2f;                    // duration of the recoil around a hit, in seconds
    virtual void StopRotateMap() {}            // just before the release
    virtual void BallStartFly() {}             // the shot has left the launcher
    virtual bool StayOver() { return false; }  // on arrival; true if a black hole swallows the shot
    virtual void PlayHitAnim(int) {}           // recoil of this cell's neighbours
    virtual void BallFlyEnd() {}               // plays the hit sound
    virtual void RotateMap() {}                // a rotating board turns by DrawLine::Path()
    virtual void BallLineSkillWipe(Point) {}   // the laser strikes in this direction
    virtual void DestroyNormalWipe(int) {}     // plays this cell's wipe record
    virtual void WaitFor(Ref<Component>) {}    // the wipes don't end until this fairy is destroyed
    virtual void ReplaceBallBase(int) {}       // the rules have put another ball or a new element into this cell
    virtual void SmallRoundBallDrop() {}       // drops the unsupported balls
};
