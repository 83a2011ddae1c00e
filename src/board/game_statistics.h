// Counters and flags of what happened in a round, for code that reacts to the play.
#pragma once
#include "board/pieces/ball_types.h"

struct GameStatistics {
    int DropNum = 0, RemoveNum = 0, NormalWipeNum = 0;
    int FlyLine = 0;            // rows climbed
    bool AddProgress = false;   // a flower was cleared
    bool BassProgress = false;  // the boss was hit
    bool UseSkill = false, BossUseSkill = false;

    void DropOne() { DropNum++; }
    void RemoveOne() { RemoveNum++; }
    void NormalWipeOne() { NormalWipeNum++; }
    void SetUseSkill(SkillType skill) { UseSkill |= skill != SkillType::None; }
};
