// Shows what a shot sets off. The model has decided each step when it begins; they come in the order of
// headless_game.cpp: the shot joins the board, wipes run outwards from it, what lost its hold falls, camera and board
// come to rest. The same again for the fairies that were sent out; then initiative_phase.h.
#pragma once
#include <functional>

#include "board/element_ball_info.h"
#include "board/views/level_stage.h"

class RoundStage : public LevelStage {
public:
    int GameMaxIndex() const { return _gameMaxIndex; }  // the deepest ball at rest when this small round began

    // For what collects them: so many plain red balls go here by this skill.
    Listeners<int, Point, SkillType> OnTomatoes;

    // A shot, as its flight tells of it
    void BallStartFly() override;
    bool StayOver() override;
    void PlayHitAnim(int cell) override;
    void BallFlyEnd() override;
    void BallLineSkillWipe(Point direction) override;
    void SmallRoundBallDrop() override;

    void DestroyNormalWipe(int cell) override;  // what this cell sets off goes now
    void WaitFor(Ref<Component> fairy) override { _fairies.push_back(fairy); }
    void WipeBallByIndex(int cell);           // the ball there goes by itself
    void ReplaceBallBase(int cell);           // the rules put another ball there, or changed what it carries
    void ShowReplacedBalls();                 // the same for all that they replaced
    void DropUpBall();                        // what the rules let fall
    Routine TierDropUpBall(int fromRow = 0);  // the same, row after row
    Routine EndStandby();                     // balls that aircraft have carried off fly to their new cells

    Routine SettleBoard();  // it slides to its place

    void OnCreate() override;

private:
    void NewBallJoinMap(int cell);
    Routine EndHit();
    Routine RunAbsorb(int hole, Ref<BallCtrl> shot);

    // --- Wipes: round_wipes.cpp
    using Steps = std::vector<std::vector<int>>;  // cells by their distance from the one that set off the wipe
    void OnWipeBallList(int cell);
    void BeginWipes();
    Routine PlayWipes();
    bool IsQuiet();  // nothing goes, and nobody is on the way
    Routine DestroyBallsArray(int cell);
    Routine NormalSkillWipeArray(WipeRecord record);
    Routine ColSkillWipeArray(WipeRecord record);
    Routine SkillWipeArray(WipeRecord record, Steps steps, SkillType skill);
    void WipeStep(const ElementBallInfo& record, const std::vector<int>& cells);
    void WipeBallOnEliminate(const ElementBallInfo& record, int cell);
    void CalculateWipeTomato(const ElementBallInfo& record);

    // --- What follows them
    std::vector<Ref<BallCtrl>> TakeDropped(int fromRow = 0);
    void WipeBallIsOver();
    void PayLauncher();
    void OnCameraHome();
    void SmallRoundEnd();
    void OnRoundEnd();
    void OnModeRoundEnd(std::function<void()> goOn);
    void OnBoardRest();
    void OnGameEventCrash();
    void OnDelayWipeElement();

    int _gameMaxIndex = 0;
    RoutineHandle _wipes;                  // of this small round
    int _playing = 0;                      // records, just now
    OrderedSet<int> _triWipeDic;           // cells whose records have begun
    std::vector<Ref<Component>> _fairies;  // on their way to set off theirs
    OrderedSet<int> _collectHash;          // red balls that were counted in this level
};
