// Animates the results of a shot and calls the steps of the round (game_base.h) in between: the shot joins the board,
// wipes spread from it, unsupported balls fall, camera and board settle. This repeats for each wave of fairies;
// initiative_phase.h ends the round.
#pragma once
#include <functional>
#include <map>

#include "board/pieces/element_ball_info.h"
#include "board/views/level_stage.h"

class RoundStage : public LevelStage {
public:
    int GameMaxIndex() const { return _gameMaxIndex; }  // cell of the lowest resting ball when this small round began

    // For the collect event's counters
    Listeners<int, Point, SkillType> OnTomatoes;  // plain red balls wiped: count, position, skill
    Listeners<int, int> OnBottlesFall;            // plain balls fall: id of the highest, count
    Listeners<int, Point> OnBottleRow;            // a row of plain balls starts to fall: count, position

    Listeners<> MeshMoveBegin, MeshMoveEnd;  // before and after the board scrolls within a round

    // Called by BallFlyCtrl during a shot
    void BallStartFly() override;
    bool StayOver() override;
    void PlayHitAnim(int cell) override;
    void BallFlyEnd() override;
    void BallLineSkillWipe(Point direction) override;
    void SmallRoundBallDrop() override;

    void DestroyNormalWipe(int cell) override;  // starts playing this cell's wipe record
    void WaitFor(Ref<Component> fairy) override { _fairies.push_back(fairy); }
    void ReplaceBallBase(int cell) override;
    void ReplaceBallBase(BallCtrl& old, int newBallId);  // replaces the view in the same cell
    void RefreshBallCtrl(int cell);                      // syncs the element views with the model
    void DestroyBallLockElem();  // removes locks and chains that were opened without a wipe animation
    void WipeLeftovers();        // removes views that the model has removed but no wipe has animated

    // Dropping the views of the balls that the model has dropped
    using Row = std::vector<Ref<BallCtrl>>;
    using Rows = std::map<int, Row, std::greater<>>;  // the lowest first
    Rows CalculateDropUpBall() const;                 // those whose views haven't started to fall
    void DropUpBall();
    Routine TierDropUpBall();  // row after row, each with a hop
    void TierDropUpBall(int row, const Row& balls);

    Routine EndStandby();   // flies the standby balls to their new cells; ends when they have landed
    Routine SettleBoard();  // scrolls the board to the model's position; ends when it is there

    void OnCreate() override;

private:
    void NewBallJoinMap(int cell);
    void WipeActingBall(int cell);
    void WipeBallByIndex(int cell);
    void WipeBall(BallCtrl& ball);
    std::vector<int> GetBallList(const std::vector<int>& lastRing, std::vector<int>& seen) const;
    void PlayHitAnimCor(BallCtrl& ball, Point hit, float force);
    Routine EndHit();
    void SetLineSkillEffect(Point direction);
    Routine RunAbsorb(int hole, Ref<BallCtrl> shot);
    void UpdateStatus(BallBase& hole);  // after the black hole has swallowed the shot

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
    void WipeNeighbor(int cell);  // notifies the neighbouring views of a removal
    std::vector<int> DelayBalls(const ElementBallInfo& record);
    void CalculateWipeTomato(const ElementBallInfo& record);
    void CalculateReplaceTomato(int cell);

    // --- After the wipes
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
    int _playing = 0;                      // number of records being played
    OrderedSet<int> _triWipeDic;           // cells whose records have begun
    std::vector<Ref<Component>> _fairies;  // in flight; their records have yet to start
    OrderedSet<int> _collectHash;          // red balls that were counted in this level
};
