// One level. The names of its fields are those of the level files, and what a file lacks is as in a blank level.
#pragma once
#include <vector>

enum class BubbleType;
enum class EColorType;
enum class SkillType;
enum class GameType { CleanAll, SavePet, Upwards, ChaseBoss, RotateMap };
enum class HardType { Normal, Hard, SuperHard };
enum class PropSkillType { None = 0, RocketGun = 1, RainbowBall = 2, Whirlwind = 4 };  // bits

struct BubbleConf {
    int Index = 0;         // the cell
    std::vector<int> Ids;  // a ball (9999: a cell that the tutorial marks), then the elements mounted on it
};
struct RotateTotolColor {
    std::vector<EColorType> ColorTypes;
};
struct BallPoolConf {
    int PoolId = 0;  // nobody looks it up: a pool is known by its place in the list
    std::vector<int> Ids;
    std::vector<int> BallIds;  // the cells of the gift balls that draw from Ids
};
struct ButtonLinkConf {
    int LinkId = 0;
    std::vector<int> Indexs;  // the cells of the linked buttons
};

struct LevelConf {
    static constexpr int DefBallId = 5, DefBallCount = 30;

    int Id = 0;
    GameType gameMold = GameType::SavePet;
    ::HardType HardType{};
    std::vector<int> BallList = std::vector<int>(DefBallCount, DefBallId);  // one for each shot
    std::vector<BubbleConf> ChessList;
    std::vector<EColorType> TotolColors;
    std::vector<RotateTotolColor> RotateColor;  // the colours of each stage of a turning board
    SkillType BaseSkill = SkillType(15);        // bits
    PropSkillType PropSkill = PropSkillType(7);
    int BossHp = 5;
    std::vector<int> BossBalls;
    std::vector<int> SpriteBallsId;
    std::vector<BubbleType> SpriteBallTypes;  // what fairies aim at; twice counts twice
    std::vector<BallPoolConf> GiftBallPools;
    std::vector<::ButtonLinkConf> ButtonLinkConf;

    int GetGiftBallPoolId(int index) const;  // the place of the cell's pool; a cell in none belongs to the first
    int GiftBallRandom(int index) const;     // the ball that the gift on this cell holds
    int GetLinkIdByIndex(int index) const;   // 0: not linked
    const std::vector<int>* GetLinkListByIndex(int index) const;  // none when it isn't linked
    bool IsHaveSkill(SkillType skill) const;                      // every one of them

    // For the level editor.
    void Reset();                              // the default shots
    void AddGiftBall(int ballId, int poolId);  // begins the first pool, if there is none
    void UpdateBulletNum(int count);           // below 1: the default
};
