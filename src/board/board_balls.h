// Ball storage: maps cell indexes to balls. Owns every ball until the level ends, whether it is on the board, in the
// launcher or already removed.
#pragma once
#include <memory>
#include <vector>

#include "board/pieces/ball_base.h"
#include "engine/base/ordered_map.h"

class BoardBalls {
public:
    BoardBalls() = default;
    BoardBalls(const BoardBalls& other);
    BoardBalls(BoardBalls&&) = default;
    BoardBalls& operator=(BoardBalls&&) = default;

    // Null for an empty cell and for -1. While a shot occupies a ghost firefly's cell, lookups by that cell or by the
    // shot's id return the shot; NoCache returns the firefly.
    BallBase* GetBallBaseByIndex(int index) const;
    BallBase* GetBallNoCacheByIndex(int index) const;
    BallBase* GetBallBaseByBallId(int id) const;
    BallBase* GetMadeBall(int id) const;  // includes balls that are not on the board
    int MadeBallNum() const { return int(_balls.size()); }
    int GetBallIdByIndex(int index) const { return size_t(index) < _cells.size() ? _cells[size_t(index)] : -1; }
    int GetBallIndexById(int id) const;  // -1 when it isn't on the board
    int GetCacheBallId() const { return _cacheBall ? _cacheBall->Id() : -1; }
    int GetCacheBallIndex() const { return _cacheIndex; }
    bool IsHaveBallInIndex(int index) const { return GetBallIdByIndex(index) >= 0; }  // the cell is mapped
    bool IsHaveBallInDic(int index) const;  // mapped, and its ball is on the board
    int GameBallNum() const { return _ballNum; }
    int GetMaxDicIndex() const { return _cells.empty() ? 0 : int(_cells.size()) - 1; }  // the last occupied cell
    // Occupied cells in the order in which the rules visit them, see ordered_map.h.
    const OrderedSet<int>& OccupiedCells() const { return _order; }

protected:
    BallBase& Keep(std::unique_ptr<BallBase> ball);  // takes ownership and assigns the id
    void EnterBall(BallBase& ball);                  // marks it as on the board; doesn't map a cell
    void LeaveBall(BallBase& ball);
    void MapCell(int index, int id);
    void RemoveIndex(int index);  // frees the cell; its ball may be moving to another one
    void ClearBalls();

    BallBase* _cacheBall = nullptr;  // the shot in a firefly's cell
    int _cacheIndex = -1;

private:
    std::vector<std::unique_ptr<BallBase>> _balls;  // by id
    std::vector<bool> _onBoard;                     // by id
    std::vector<int> _cells;                        // ids by cell, -1: empty; the last one is occupied
    OrderedSet<int> _order;
    int _ballNum = 0;
};
