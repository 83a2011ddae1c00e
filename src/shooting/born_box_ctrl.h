// Launcher view: the cup with the next ball and the saucer with those that follow. Handles swap taps, the
// remaining-ball counter and the armed skill's effect. Its model is BornBoxMgr.
#pragma once
#include "board/views/ball_ctrl.h"
#include "engine/clips/clip_player.h"
#include "engine/clips/tween.h"
#include "engine/scene/part.h"
#include "engine/text/text.h"
#include "engine/ui/button.h"

class BornBoxCtrl : public Component {
public:
    static inline Ref<BornBoxCtrl> Instance;  // of the level's scene

    Point LaunchBallPos() const { return _shootTF->WorldPosition(); }  // where shots begin
    Point RemainNumPos() const { return _remainText->node->WorldPosition(); }
    void LeanTo(float degrees) { _wantedLean = degrees; }  // counter-clockwise

    // --- Balls
    void InitBabyBalls();      // loads the level's balls just before play begins
    void BuyBalls(int count);  // refills the launcher after a defeat
    // Animates balls gained or lost in play. `resultNum` is the new count, `remainNum` the previous one.
    void UpdateEmitterBall(int resultNum, bool isAdd);
    void UpdateEmitterBall(int resultNum, int remainNum, bool isAdd);
    void UpdateBallCount(int resultNum, bool isAdd);
    void OnPlayBall2_3();  // animates the third slot opening
    void UpdateRemainNum();
    void ClearRemainNum() { SetRemainText(0); }
    void BottomNumShake();

    // --- Shooting
    Ref<BallCtrl> BallStartFly();  // creates the first ball's view; null if empty
    void BornNextBall(float speed = 1);
    Ref<BallCtrl> GetLaunchBall() const { return _launchBall; }  // the ball in flight, or null
    Ref<BallCtrl> RemoveFirstBall();                             // returns the ball in flight and forgets it

    // --- Armed skill
    void ShowInitiateEffect(Ref<Node> effect);  // plays when a skill is armed
    void SetSkillBallSprite();                  // shows the armed skill on the ball in the cup
    void CleanSkillBallSprite();                // moves that effect to the ball in flight
    void CleanLineSkillBallSprite();            // for the laser, where no ball flies
    void DestroySkillBall();

    void OnCreate() override;
    void OnStart() override;
    void OnFrame() override;

private:
    friend class BornMiddleCtrl;

    void OnTap();
    void OnSwitchBall();
    void ChangeSpeed(float speed) { _middle->speed = speed; }
    Ref<BallCtrl> NewBallCtrl(BallBase& ball);  // at the shoot point
    void PlayMiddle(const char* clip, float speed = 1);
    void OnAnimatorStopped(const std::string& clip);
    void UpdateFakeBall();  // syncs the slot sprites with the model
    void ShowMoving();      // sets the sprites that the clips move between slots
    void SetSectionSprite();
    void ResetBall();  // UpdateFakeBall and SetSectionSprite
    void ShowRefill(const char* clip);
    void PlayShootEffect(EColorType color);
    static Ref<Node> TryGetShootEffect(int index);  // null for an index without one
    void SetRemainText(int count);
    void BreatheRemainText();
    void SetIsShowSwap();
    void SwapGoBreathe();
    void HideSwapGo();
    void OnRoundEnd();
    void OnGameVictory();
    void UpdateSwapTime();

    Part<Button> _button{this, ""};
    Part<Node> _shootTF{this, "FirstPos"}, _skillParentTf{this, "SkillPos"};
    Part<Animator> _middle{this, "Middle"}, _chgNumAni{this, "Middle/ChangNum"};
    Part<Text> _remainText{this, "Middle/RemainNum"}, _redRemainText{this, "Middle/RemainNum/RedNum"};
    Part<Text> _addNumTxt{this, "Middle/ChangNum/AddNum"};
    Part<Sprite> _oneBall{this, "Middle/TreeRoot1/OneBall"}, _twoBall{this, "Middle/TreeRoot4/Tree3Root/TwoBall"},
        _threeBall{this, "Middle/TreeRoot4/Tree5Root/ThreeBall"};
    // Sprites that the clips move between slots
    Part<Sprite> _fakeOneBall{this, "Middle/TreeRoot1-1/TwoBall-1"}, _fakeTwoBall{this, "Middle/TreeRoot4/FourBall"};
    // The band of the cup in the colour of its ball, and in that of the next one
    Part<Sprite> _sectionRenderer{this, "Middle/Section"}, _section1{this, "Middle/BallColorRoot/BallColor"},
        _section2{this, "Middle/BallColorRoot/BallColor2"};
    Part<Node> _saucer{this, "Middle/TreeRoot4"}, _swapGo{this, "Middle/bg_014"};

    Ref<BallCtrl> _launchBall;
    Ref<Node> _skillGo;
    int _taps = 0;         // queued swaps, including the running one
    float _swapTime = -1;  // idle seconds so far, for the swap hint; -1: not counting
    bool _isShowSwap = false, _isRemainNumAni = false;
    float _lean = 0, _wantedLean = 0;
};
