#include "board/board_balls.h"

BoardBalls::BoardBalls(const BoardBalls& other)
    : _onBoard(other._onBoard), _cells(other._cells), _order(other._order), _ballNum(other._ballNum) {
    assert(!other._cacheBall && "a board is copied between shots");
    _balls.reserve(other._balls.size());
    for (const auto& ball : other._balls) _balls.push_back(ball && !ball->IsWiped() ? ball->Copy() : nullptr);
}

BallBase* BoardBalls::GetMadeBall(int id) const {
    return size_t(id) < _balls.size() ? _balls[size_t(id)].get() : nullptr;
}

BallBase* BoardBalls::GetBallBaseByBallId(int id) const {
    if (size_t(id) >= _balls.size()) return nullptr;
    BallBase* ball = _balls[size_t(id)].get();
    return _onBoard[size_t(id)] || ball == _cacheBall ? ball : nullptr;
}

BallBase* BoardBalls::GetBallNoCacheByIndex(int index) const {
    const int id = GetBallIdByIndex(index);
    return id < 0 ? nullptr : _balls[size_t(id)].get();
}

BallBase* BoardBalls::GetBallBaseByIndex(int index) const {
    return _cacheBall && index == _cacheIndex ? _cacheBall : GetBallNoCacheByIndex(index);
}

bool BoardBalls::IsHaveBallInDic(int index) const {
    const int id = GetBallIdByIndex(index);
    return id >= 0 && _onBoard[size_t(id)];
}

int BoardBalls::GetBallIndexById(int id) const {
    const BallBase* ball = GetBallBaseByBallId(id);
    return ball ? ball->Index() : -1;
}

BallBase& BoardBalls::Keep(std::unique_ptr<BallBase> ball) {
    ball->SetBallId(int(_balls.size()));
    _balls.push_back(std::move(ball));
    _onBoard.push_back(false);
    return *_balls.back();
}

void BoardBalls::EnterBall(BallBase& ball) {
    if (_onBoard[size_t(ball.Id())]) return;
    _onBoard[size_t(ball.Id())] = true;
    _ballNum++;
}

void BoardBalls::LeaveBall(BallBase& ball) {
    if (!_onBoard[size_t(ball.Id())]) return;
    _onBoard[size_t(ball.Id())] = false;
    _ballNum--;
}

void BoardBalls::MapCell(int index, int id) {
    if (size_t(index) >= _cells.size()) _cells.resize(size_t(index) + 1, -1);
    _cells[size_t(index)] = id;
    _order.insert(index);
}

void BoardBalls::RemoveIndex(int index) {
    if (GetBallIdByIndex(index) < 0) return;
    _cells[size_t(index)] = -1;
    while (!_cells.empty() && _cells.back() < 0) _cells.pop_back();
    _order.erase(index);
}

void BoardBalls::ClearBalls() {
    for (size_t id = 0; id < _onBoard.size(); id++) _onBoard[id] = false;
    _cells.clear();
    _order.clear();
    _ballNum = 0;
    _cacheBall = nullptr;
    _cacheIndex = -1;
}
