// Answers the board's questions during a run. The tutorial, which has more to say, derives its own host from this one.
#pragma once
#include "board/board_hosts.h"

class RunHost : public LevelHost {
public:
    bool IsLock(PropID item) override;
    bool PayItem(SkillType skill, PropID item) override;
    void GameOver() override;
    void AddInvalidRound() override;
    bool HasUseProp(PropID item) override;
    bool IsInTreasureRoom() override;
};
