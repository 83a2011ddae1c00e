// Animates what a shot sets off, and calls the steps of the round (game_base.h) between the animations: the shot joins
// the board, wipes run outwards from it, unsupported balls fall, camera and board come to rest. The same again for the
// fairies that were sent out; initiative_phase.h ends the round.
#pragma once
#include <functional>
#include <map>

#include "board/pieces/element_ball_info.h"
#include "board/views/level_stage.h"

class RoundStage : public LevelStage {
public:
    int GameMaxIndex() const { return _gameMaxIndex; }  // the deepest ball at rest when this small round began

    // For the collect event's counters
    Listeners<int, Point, SkillType> OnTomatoes;  // so many plain red balls go here by this skill
    Listeners<int, int> OnBottlesFall;            // the id of the highest plain ball that falls, and how many fall
    Listeners<int, Point> OnBottleRow;            // so many plain balls of one row start to fall here

    Listeners<> MeshMoveBegin, MeshMoveEnd;  // around a slide of the board within a round

    // A shot, as its flight tells of it
    void BallStartFly() override;
    bool StayOver() override;
    void PlayHitAnim(int cell) override;
    void BallFlyEnd() override;
    void BallLineSkillWipe(Point direction) override;
    void SmallRoundBallDrop() override;

    void DestroyNormalWipe(int cell) override;  // what this cell sets off goes now
    void WaitFor(Ref<Component> fairy) override { _fairies.push_back(fairy); }
    void ReplaceBallBase(int cell) override;
    void ReplaceBallBase(BallCtrl& old, int newBallId);  // the new view takes the old one's place
    void RefreshBallCtrl(int cell);                      // shows the elements that its ball has now
    void DestroyBallLockElem();                          // locks and chains that were opened without a wipe to show it
    void WipeLeftovers();  // balls and elements that the rules have removed and no wipe has shown

    // The balls that the rules have let fall
    using Row = std::vector<Ref<BallCtrl>>;
    using Rows = std::map<int, Row, std::greater<>>;  // the lowest first
    Rows CalculateDropUpBall() const;                 // those that still hang
    void DropUpBall();
    Routine TierDropUpBall();  // row after row, each with a hop
    void TierDropUpBall(int row, const Row& balls);

    Routine EndStandby();   // balls that aircraft have carried off fly to their new cells
    Routine SettleBoard();  // the board slides to its place

    void OnCreate() override;

private:
    void NewBallJoinMap(int cell);
    void WipeBallByIndex(int cell);
    void WipeBall(BallCtrl& ball);
    std::vector<int> GetBallList(const std::vector<int>& lastRing, std::vector<int>& seen) const;
    void PlayHitAnimCor(BallCtrl& ball, Point hit, float force);
    Routine EndHit();
    void SetLineSkillEffect(Point direction);
    Routine RunAbsorb(int hole, Ref<BallCtrl> shot);
    void UpdateStatus(BallBase& hole);  // it has swallowed the shot

    // --- Wipes: round_wipes.cpp
    using Steps = std::vector<std::vector<int>>;  // cells by their distance from the one that set off the wipe
    void OnWipeBallList(int cell);
    void FirstTriBall(int cell);
    void BeginWipes();
    Routine PlayWipes();
    bool IsQuiet();  // no record is playing and no fairy is flying
    Routine DestroyBallsArray(int cell);
    Routine NormalSkillWipeArray(WipeRecord record);
    Routine ColSkillWipeArray(WipeRecord record);
    Routine SkillWipeArray(WipeRecord record, Steps steps, SkillType skill);
    void WipeStep(const ElementBallInfo& record, const std::vector<int>& cells);
    void WipeBallOnEliminate(const ElementBallInfo& record, int cell);
    void WipeNeighbor(int cell);  // tells the views around it that its ball has gone
    std::vector<int> DelayBalls(const ElementBallInfo& record);
    void CalculateWipeTomato(const ElementBallInfo& record);
    void CalculateReplaceTomato(int cell);

    // --- What follows them
    void FreeStandbyCells();
    void WipeBallIsOver();
    void OnCameraHome();
    void SmallRoundEnd();
    void OnRoundEnd();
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
