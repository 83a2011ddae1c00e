// Launcher model: the loaded balls, the queue behind them, the ball in flight, and the colour of each new ball.
#pragma once
#include <vector>

#include "board/board_hosts.h"
#include "board/pieces/ball_base.h"
#include "core/singleton.h"
#include "engine/graphics/picture.h"

class BornBoxMgr : public Singleton<BornBoxMgr>, public BoardLauncher {
public:
    void Clear() override;  // for a new board; sets the capacity to two or three balls
    void Init();            // loads the level's balls just before play begins
    void InitBalls(const std::vector<int>& ballList);
    void InitBabyBalls();  // fills the launcher's free slots

    int MaxBabyNum() const { return _babyNum; }
    int GetRemainNum() const { return int(_ballQueue.size() + _babyBalls.size()); }  // without the one in flight
    bool HasBall() const override { return GetRemainNum() > 0; }
    BallBase* GetBabyBall(int slot) const;  // 0 is shot next; null beyond the last
    BallBase* GetFirstBabyBall() const { return GetBabyBall(0); }
    int BabyNum() const { return int(_babyBalls.size()); }
    bool HasBabyBall() const { return !_babyBalls.empty(); }
    Picture GetBabySprite(int slot) const;  // empty beyond the last
    EColorType GetBabyColor(int slot) const;
    EColorType GetFirstBabyColor() const override { return GetBabyColor(0); }

    void BallFly();                    // marks the first ball as in flight
    BallBase* NewOneBabyBall();        // loads the next queued ball; null if the queue is empty
    BallBase* DequeueBaby() override;  // removes and returns the ball in flight, else the first one
    bool SwitchBabyBall();             // the first ball goes to the back
    bool CheckResetBall();             // recolours balls whose colour is gone; true if any changed

    void InitAddBalls(int count);        // queues bought or granted balls
    void AddBallByQueueSize(int count);  // the same; nothing for a count below 1
    void AddBallQueueSize();             // queues the extra balls from the chosen boosters
    int AddBalls(int count);             // gained in play; returns the new total
    int SubBalls(int count);
    int PayFor(BallBase& burst) override;

private:
    void Take(int id);
    static int GenBabyNum();
    int GenBornId();
    static int TryGetBollId(int id);

    int _babyNum = 2, _flyingBall = -1;
    std::vector<int> _babyBalls;  // ball ids
    std::vector<int> _ballQueue;  // config ids of the balls not yet created
};
