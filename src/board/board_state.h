// Board state: the level's balls and their lookup sets, the visible rows, and random colour picks. GameBase
// (game_base.h) adds the rules of a shot.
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

    // What a mode may override. GameBase has the hooks for its rounds and its goal.
    virtual void InitAllBallData();  // creates the level file's balls, then calls InitBallsDic
    virtual void InitBallsDic();
    virtual int CalculateMeshPos() const;  // rows by which the board is scrolled up; -1: it doesn't fill the screen
    virtual void UpdateCurMaxOffset();     // call when the board scrolls
    virtual void InitCurMinMaxIndex();     // the visible range
    virtual const std::vector<EColorType>& GetTotolColors() const;  // the level's colours
    virtual bool IsEmpty(int index) const;

    // Building the board
    // Creates an unplaced ball from its config id followed by those of its elements. `index` is the cell, which selects
    // a gift ball's content.
    BallBase& CreateNewBallData(std::span<const int> ids, int index = -1);
    BallBase& CreateNewBallData(int id) { return CreateNewBallData(std::span(&id, 1)); }
    static std::unique_ptr<ElementBase> CreateElementData(int id);  // null for an unknown id

    // Changing balls in place
    void ReplaceBallsDic(int index, BallBase& ball);  // inherits the old ball's cell and elements
    void ChgIndexMapId(int oldIndex, int id);         // call after a ball has moved to a new cell
    void AddBallIndex(const BallBase& ball);          // maps its cell again; logs an error if that is taken
    void OnBallColorChange(const BallChangeColorParam& change);
    void RemoveBallColor(BallBase& ball, EColorType color);
    void UpdateMirrorBallColor();
    Listeners<BallBase&> NewBallEvent;  // a ball was added to an empty cell and needs a view

    // What is on screen
    static constexpr int ScreenRow = 10;  // visible rows above the lowest ball
    void InitCurScreenBalls();
    OneScreenInfo& CurScreenInfo() { return _curScreenInfo; }
    int FirstScreenCell() const;
    std::vector<int> GetScreenAllBallList() const;  // occupied cells from FirstScreenCell on
    bool CurBallIsInScreen(int index) const;
    int GetMaxBallIndex(bool ignoreShooter) const;  // cell of the lowest resting ball, -1 on an empty board
    int TriggerIndex() const { return _triggerBall ? _triggerBall->Index() : -1; }

    // Colour queries and random colours
    bool IsScreenAllBallColor(EColorType color) const;
    std::vector<EColorType> StatisticsScreenColor() const;
    bool IsRoundRandomBallsColor(EColorType color) const;
    EColorType RandomScreenBallExistColor() const;
    EColorType RandomCurScreenColor() const;
    EColorType RandomExistColor() const;
    EColorType GetRandomColor() const;
    EColorType RandomColor(EColorType exclude) const;

    // Aiming
    bool IsFree(int index) const;          // a shot can land here: empty, or a ball it passes through
    bool IsBallAdjacent(int index) const;  // an empty cell beside something that a shot sticks to
    // Picks this cell or its diagonal neighbour towards `from`, an offset from the cell's centre: the free one, or the
    // nearer if both are free.
    int FreeCellBeside(int index, Point from) const;
    std::vector<Hex> GetRemoveColorNeighbor(int index) const;
    void AddGuideIndex(int index) { _guideIndexs.insert(index); }
    bool IsGuideIndex(int index) const { return _guideIndexs.contains(index); }

    // Balls removed since the shot
    bool IsWapeBallById(int id) const { return _wipeBallId.contains(id); }
    bool IsDropBallById(int id) const { return _dropBalls.contains(id); }
    bool IsWapeBallByIndex(int index) const;  // an empty cell counts as wiped
    bool IsDropBallByIndex(int index) const { return IsDropBallById(GetBallIdByIndex(index)); }
    BallBase* GetWipeBallById(int id) const { return IsWapeBallById(id) ? GetMadeBall(id) : nullptr; }
    const OrderedSet<int>& DropBalls() const { return _dropBalls; }  // in this small round

    int AllBallNum = 0, TomatoNum = 0;  // plain balls of the level, and the red ones

    // Not called by the game
    static std::vector<int> GetBallConfigIds(const BallBase& ball);  // its config id, then its elements'
    void RecountSurplusColor();
    static EColorType GetBornBallColor();  // differs from the colour of the launcher's first ball

protected:
    bool AddBallsDic(int index, BallBase& ball);  // false when the cell is taken
    void AddBallColor(BallBase& ball);
    void ListBall(BallBase& ball);    // adds it to the colour counts and the special-ball sets
    void UnlistBall(BallBase& ball);  // the reverse of ListBall
    void PlaceLevelBall(int index, BallBase& ball);
    void BossAddNewBall(int index, BallBase& ball);
    template <class F>
    void EachBall(int from, int to, F&& visit) const;  // in index order; `visit` returns true to stop

    std::shared_ptr<const LevelConf> _level;
    int _curMinRow = -1, _curMaxRow = -1, _curMinIndex = -1, _curMaxIndex = -1;  // the visible range
    int _curMaxOffset = 0;             // cell of the lowest ball at the last scroll
    BallBase* _triggerBall = nullptr;  // the shot
    OrderedSet<int> _wipeBallId, _dropBalls;
    std::array<OrderedSet<int>, 3> _initiaBalls;  // by InitiativeType
    OrderedSet<int> _roundEndSkillBalls, _mirrorBallDic;
    OneScreenInfo _curScreenInfo;
    std::vector<EColorType> _curScreenColor;

private:
    // The special-ball sets. Each Add ignores balls of other kinds.
    void AddInitiaBalls(const BallBase& ball);
    void AddRoundEndSkillBall(const BallBase& ball);
    void AddMirrorBallDic(const BallBase& ball);
    void RemoveInitiaBalls(const BallBase& ball);
    void RemoveRoundEndSkillBall(int id) { _roundEndSkillBalls.erase(id); }
    void RemoveMirrorBallDic(int id) { _mirrorBallDic.erase(id); }

    static bool IsEmptyBall(const BallBase& ball);  // a shot passes through it
    template <class F>
    void EachScreenBall(F&& visit) const;  // skips mirror balls and removed balls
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
