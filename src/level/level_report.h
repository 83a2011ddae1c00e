// What is reported of a run when it has ended.
#pragma once

enum class LevelType { None, Main, Treasure };
enum class LevelEndStatus { Unknow, Success, Fail, Exit };
enum class PlayOnFree { None, Guide, Video };

struct LevelReport {
    ::LevelType LevelType{};
    int LevelID = 0;
    int PlayOnNum = 0;       // how often play went on after a defeat
    int PlayOnCoinsNum = 0;  // and of these for gold
    ::PlayOnFree PlayOnFree{};
    int PlayOnDisplayNum = 0;      // how often that was offered
    int PlayOnFreeDisplayNum = 0;  // also for a video
    int PlayOnFree1DisplayNum = 0;
    int PlayOnFree3DisplayNum = 0;  // for up to three videos
    int UsedCoins = 0;              // gold for going on
    int GameUsedCoins = 0;          // for everything within the level
    LevelEndStatus EndStatus{};
    int JoinNum = 0;  // of the treasure room, as the next
    int RoundId = 0;
    int ReplenishNum = 0;  // skills filled for gold
    int InvalidNum = 0;    // shots that removed nothing

    void Send() const;
};
