// LevelHost for a real level attempt: connects the board to the inventory and GameDataMgr. The tutorial derives its own
// host from it.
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
