// What happened in a round, for whoever watches the game and reacts.
#pragma once

struct GameStatistics {
    int DropNum = 0, RemoveNum = 0, NormalWipeNum = 0;
    int FlyLine = 0;            // rows climbed
    bool AddProgress = false;   // a flower was cleared
    bool BassProgress = false;  // the boss was hit
    bool UseSkill = false, BossUseSkill = false;
};
