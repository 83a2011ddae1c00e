// The balls of a level in their lists, what is on screen, and the colours that may come next. The rules of a shot build
// on it (game_base.h).
#pragma once
#include <algorithm>
#include <memory>
#include <span>
#include <vector>

#include "board/board_balls.h"
#include "board/grid/screen_info.h"
#include "board/pieces/element_ball_info.h"
#include "board/rules/color_energy.h"
#include "board/rules/launcher_colors.h"
#include "engine/base/delegate.h"
#include "engine/base/geometry.h"
#include "foundation/tables/level_conf.h"

class BoardState : public Object, public BoardBalls, public LauncherColors, public ColorEnergy {
public:
    explicit BoardState(const LevelConf& level);
    const LevelConf& Level() const { return *_level; }

    // Building the board
    virtual void InitAllBallData();  // every ball of the level file, then InitBallsDic
    virtual void InitBallsDic();
    // A ball that is nowhere yet, from its id and those of its elements. `index`: the cell a gift is for.
    BallBase& CreateNewBallData(std::span<const int> ids, int index = -1);
    BallBase& CreateNewBallData(int id) { return CreateNewBallData(std::span(&id, 1)); }
    static std::unique_ptr<ElementBase> CreateElementData(int id);   // null for an unknown id
    static std::vector<int> GetBallConfigIds(const BallBase& ball);  // its record and those of its elements

    // Changing balls in place
    void ReplaceBallsDic(int index, BallBase& ball);  // it takes over cell and elements
    void ChgIndexMapId(int oldIndex, int id);         // a ball has moved to its new cell
    void AddBallIndex(const BallBase& ball);          // maps its cell again; an error if that is taken
    void OnBallColorChange(const BallChangeColorParam& change);
    void RemoveBallColor(BallBase& ball, EColorType color);
    void RecountSurplusColor();
    void UpdateMirrorBallColor();
    Listeners<BallBase&> NewBallEvent;  // the rules put a ball into an empty cell; it needs a view

    // What is on screen
    static constexpr int ScreenRow = 10;   // rows above the deepest ball
    virtual int CalculateMeshPos() const;  // rows by which the board is scrolled up; -1: it doesn't fill the screen
    virtual void UpdateCurMaxOffset();     // the board moves to that place
    virtual void InitCurMinMaxIndex();
    void InitCurScreenBalls();
    OneScreenInfo& CurScreenInfo() { return _curScreenInfo; }
    int FirstScreenCell() const;
    std::vector<int> GetScreenAllBallList() const;  // the occupied cells from there on
    bool CurBallIsInScreen(int index) const;
    int GetMaxBallIndex(bool ignoreShooter) const;  // the deepest ball at rest, -1 on an empty board
    int TriggerIndex() const { return _triggerBall ? _triggerBall->Index() : -1; }

    // Colours there, and colours by chance
    bool IsScreenAllBallColor(EColorType color) const;
    std::vector<EColorType> StatisticsScreenColor() const;
    virtual const std::vector<EColorType>& GetTotolColors() const;  // those of the level
    bool IsRoundRandomBallsColor(EColorType color) const;
    EColorType RandomScreenBallExistColor() const;
    EColorType RandomCurScreenColor() const;
    EColorType RandomExistColor() const;
    EColorType GetRandomColor() const;
    EColorType RandomColor(EColorType exclude) const;
    static EColorType GetBornBallColor();  // one that the launcher's first ball doesn't have

    // Aiming
    virtual bool IsEmpty(int index) const;
    bool IsFree(int index) const;          // for a shot: nothing lies there, or something that lets it in
    bool IsBallAdjacent(int index) const;  // an empty cell beside something that a shot sticks to
    // This cell, or the one beside it on the side of a point that is seen from its middle: the free one, or the nearer.
    int FreeCellBeside(int index, Point from) const;
    std::vector<Hex> GetRemoveColorNeighbor(int index) const;
    void AddGuideIndex(int index) { _guideIndexs.insert(index); }
    bool IsGuideIndex(int index) const { return _guideIndexs.contains(index); }

    // Balls that left since the shot
    bool IsWapeBallById(int id) const { return _wipeBallId.contains(id); }
    bool IsDropBallById(int id) const { return _dropBalls.contains(id); }
    bool IsWapeBallByIndex(int index) const;  // an empty cell counts as wiped
    bool IsDropBallByIndex(int index) const { return IsDropBallById(GetBallIdByIndex(index)); }
    BallBase* GetWipeBallById(int id) const { return IsWapeBallById(id) ? GetMadeBall(id) : nullptr; }
    const OrderedSet<int>& WipeBalls() const { return _wipeBallId; }
    const OrderedSet<int>& DropBalls() const { return _dropBalls; }  // in this small round

    int AllBallNum = 0, TomatoNum = 0;  // plain balls of the level, and the red ones

protected:
    bool AddBallsDic(int index, BallBase& ball);  // false when the cell is taken
    void AddBallColor(BallBase& ball);
    void ListBall(BallBase& ball);    // enters it in the colour table and the sets of special balls
    void UnlistBall(BallBase& ball);  // takes it out of all of them
    void PlaceLevelBall(int index, BallBase& ball);
    void BossAddNewBall(int index, BallBase& ball);
    template <class F>
    void EachBall(int from, int to, F&& visit) const;  // the balls of these cells in their order; true stops

    std::shared_ptr<const LevelConf> _level;
    int _curMinRow = -1, _curMaxRow = -1, _curMinIndex = -1, _curMaxIndex = -1;  // what is on screen
    int _curMaxOffset = 0;             // the deepest ball when the board was last moved
    BallBase* _triggerBall = nullptr;  // the shot
    OrderedSet<int> _wipeBallId, _dropBalls;
    std::array<OrderedSet<int>, 3> _initiaBalls;  // by InitiativeType
    OrderedSet<int> _roundEndSkillBalls, _mirrorBallDic;
    OneScreenInfo _curScreenInfo;
    std::vector<EColorType> _curScreenColor;

private:
    // The sets of special balls. Each takes only the kinds that belong in it.
    void AddInitiaBalls(const BallBase& ball);
    void AddRoundEndSkillBall(const BallBase& ball);
    void AddMirrorBallDic(const BallBase& ball);
    void RemoveInitiaBalls(const BallBase& ball);
    void RemoveRoundEndSkillBall(int id) { _roundEndSkillBalls.erase(id); }
    void RemoveMirrorBallDic(int id) { _mirrorBallDic.erase(id); }

    static bool IsEmptyBall(const BallBase& ball);  // a shot passes through it
    template <class F>
    void EachScreenBall(F&& visit) const;  // that count when colours are looked for
    int GetMaxIndexIgnoreTriBall() const;
    static EColorType RandomOf(const std::vector<EColorType>& colors);

    OrderedSet<int> _guideIndexs;
};

template <class F>
void BoardState::EachBall(int from, int to, F&& visit) const {
    for (int index = std::max(from, 0); index <= std::min(to, GetMaxDicIndex()); index++) {
        BallBase* ball = GetBallBaseByIndex(index);
        if (ball && visit(*ball)) return;
    }
}
