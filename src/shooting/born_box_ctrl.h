// The launcher on the table: the cup with the ball that is shot next, the saucer with those that follow.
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

    // --- Its balls
    void InitBabyBalls();      // the level's, when play is about to begin
    void BuyBalls(int count);  // play goes on after a defeat
    // Balls have come or gone in play: so many are left now, and so many were before.
    void UpdateEmitterBall(int resultNum, bool isAdd);
    void UpdateEmitterBall(int resultNum, int remainNum, bool isAdd);
    void UpdateBallCount(int resultNum, bool isAdd);
    void OnPlayBall2_3();  // a third place opens
    void UpdateRemainNum();
    void ClearRemainNum() { SetRemainText(0); }
    void BottomNumShake();

    // --- A shot
    Ref<BallCtrl> BallStartFly();  // the first ball leaves the cup; none when there is none
    void BornNextBall(float speed = 1);
    Ref<BallCtrl> GetLaunchBall() const { return _launchBall; }  // the one that has left and isn't on the board yet
    Ref<BallCtrl> RemoveFirstBall();                             // hands it over

    // --- An armed skill
    void ShowInitiateEffect(Ref<Node> effect);  // one has been armed just now
    void SetSkillBallSprite();                  // the ball in the cup shows the armed skill
    void CleanSkillBallSprite();                // and now the ball that has just been shot
    void CleanLineSkillBallSprite();            // the laser was shot: no ball flies
    void DestroySkillBall();

    void OnCreate() override;
    void OnStart() override;
    void OnFrame() override;
    void OnDestroy() override;

private:
    friend class BornMiddleCtrl;

    void OnTap();
    void OnSwitchBall();
    void ChangeSpeed(float speed) { _middle->speed = speed; }
    Ref<BallCtrl> NewBallCtrl(BallBase& ball);  // at the shoot point
    void PlayMiddle(const char* clip, float speed = 1);
    void OnAnimatorStopped(const std::string& clip);
    void UpdateFakeBall();  // as they lie in it now
    void ShowMoving();      // those that clips carry from place to place
    void SetSectionSprite();
    void ResetBall();  // both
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
    // What moves from place to place in clips
    Part<Sprite> _fakeOneBall{this, "Middle/TreeRoot1-1/TwoBall-1"}, _fakeTwoBall{this, "Middle/TreeRoot4/FourBall"};
    // The band of the cup in the colour of its ball, and in that of the next one
    Part<Sprite> _sectionRenderer{this, "Middle/Section"}, _section1{this, "Middle/BallColorRoot/BallColor"},
        _section2{this, "Middle/BallColorRoot/BallColor2"};
    Part<Node> _saucer{this, "Middle/TreeRoot4"}, _swapGo{this, "Middle/bg_014"};

    Ref<BallCtrl> _launchBall;
    Ref<Node> _skillGo;
    int _taps = 0;         // swaps that are wanted, the running one included
    float _swapTime = -1;  // idle seconds until the hint; -1: not counted
    bool _isShowSwap = false, _isRemainNumAni = false;
    float _lean = 0, _wantedLean = 0;
};
