// The launcher's balls: those in it, those still to come, the one in flight, and which colour each new one takes.
#pragma once
#include <vector>

#include "board/board_hosts.h"
#include "board/pieces/ball_base.h"
#include "core/singleton.h"
#include "engine/graphics/picture.h"

class BornBoxMgr : public Singleton<BornBoxMgr>, public BoardLauncher {
public:
    void Clear() override;  // for a new board; fixes the size, two or three balls
    void Init();            // the level's balls, when play is about to begin
    void InitBalls(const std::vector<int>& ballList);
    void InitBabyBalls();  // fills the empty launcher

    int MaxBabyNum() const { return _babyNum; }
    int GetRemainNum() const { return int(_ballQueue.size() + _babyBalls.size()); }  // without the one in flight
    bool HasBall() const override { return GetRemainNum() > 0; }
    BallBase* GetBabyBall(int place) const;  // 0 is shot next; none beyond the last
    BallBase* GetFirstBabyBall() const { return GetBabyBall(0); }
    int BabyNum() const { return int(_babyBalls.size()); }
    bool HasBabyBall() const { return !_babyBalls.empty(); }
    Picture GetBabySprite(int place) const;  // empty beyond the last
    EColorType GetBabyColor(int place) const;
    EColorType GetFirstBabyColor() const override { return GetBabyColor(0); }

    void BallFly();                    // the first ball is on its way
    BallBase* NewOneBabyBall();        // the next one moves up; none when there is none
    BallBase* DequeueBaby() override;  // hands over the ball in flight, else the first one
    bool SwitchBabyBall();             // the first ball goes to the back
    bool CheckResetBall();             // after a round: colours that have gone change; true when one did

    void InitAddBalls(int count);        // bought or given
    void AddBallByQueueSize(int count);  // the same; nothing for a count below 1
    void AddBallQueueSize();             // what the boosters chosen for the level bring
    int AddBalls(int count);             // won in play; answers how many remain
    int SubBalls(int count);
    int PayFor(BallBase& wiped) override;

private:
    void Take(int id);
    static int GenBabyNum();
    int GenBornId();
    static int TryGetBollId(int id);

    int _babyNum = 2, _flyingBall = -1;
    std::vector<int> _babyBalls;  // ids of balls
    std::vector<int> _ballQueue;  // ids of their records, still to be made
};
