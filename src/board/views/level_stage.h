// The level's scene as balls, skills and the launcher see it. The level's controller overrides what it shows; the
// answers here are those of a scene without one.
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

    // For what counts and collects: a ball with energy goes from here; a fallen one has reached the bottom.
    Listeners<const BallBase&, Point> OnBallEnergy, OnBallBottom;
    Listeners<Point> OnThrownBallEnd;  // a ball left over from a won level has burst here

    // The start
    virtual void ShowGameAimView() {}  // the camera has come down: the goal is shown
    virtual void GameStart() {}        // the launcher stands ready

    // A colour skill is armed: shows its title. Answers how many are armed now, 0 when this one was before.
    virtual int AddSkillAT(SkillType) { return 0; }
    virtual int UsedSkillNum() const { return 0; }  // colour skills that have their title
    virtual void DelayedItemSkillEffect() {}        // a booster is armed: its title and its ball follow
    virtual void SetLucencyUpwards(int) {}          // the aim points at this cell; -1: at none

    // A shot, as its flight tells of it
    float DelayTime = 0.2f;                    // seconds in which the balls around a hit give way and come back
    virtual void StopRotateMap() {}            // it is about to be released
    virtual void BallStartFly() {}             // the launcher's first ball is on its way
    virtual bool StayOver() { return false; }  // it has arrived: true when a black hole swallows it
    virtual void PlayHitAnim(int) {}           // it touches this cell's neighbours
    virtual void BallFlyEnd() {}               // the sound of it
    virtual void RotateMap() {}                // a rotating board turns by DrawLine::Path()
    virtual void BallLineSkillWipe(Point) {}   // the laser strikes in this direction
    virtual void DestroyNormalWipe(int) {}     // what this cell sets off is wiped
    virtual void WaitFor(Ref<Component>) {}    // a fairy is on its way: the wipes aren't over before it has gone
    virtual void ReplaceBallBase(int) {}       // the rules have put another ball or a new element into this cell
    virtual void SmallRoundBallDrop() {}       // what lost its hold falls
};
