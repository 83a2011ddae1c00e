// The data of one level. Field names match the level files; a missing field keeps its default.
#pragma once
#include <vector>

enum class BubbleType;
enum class EColorType;
enum class GameType;
enum class SkillType;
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
    int PoolId = 0;  // unused: pools are identified by their index in the list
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
    GameType gameMold = GameType(1);  // SavePet
    ::HardType HardType{};
    std::vector<int> BallList = std::vector<int>(DefBallCount, DefBallId);  // one for each shot
    std::vector<BubbleConf> ChessList;
    std::vector<EColorType> TotolColors;
    std::vector<RotateTotolColor> RotateColor;  // the colours of each stage of a rotating board
    SkillType BaseSkill = SkillType(15);        // bits
    PropSkillType PropSkill = PropSkillType(7);
    int BossHp = 5;
    std::vector<int> BossBalls;
    std::vector<int> SpriteBallsId;
    std::vector<BubbleType> SpriteBallTypes;  // the fairies' targets; a repeated type counts twice
    std::vector<BallPoolConf> GiftBallPools;
    std::vector<::ButtonLinkConf> ButtonLinkConf;

    int GetGiftBallPoolId(int index) const;  // index of the cell's pool; 0 if the cell is in no pool
    int GiftBallRandom(int index) const;     // the ball that the gift on this cell holds
    const std::vector<int>* GetLinkListByIndex(int index) const;  // null if it isn't linked
    bool IsHaveSkill(SkillType skill) const;                      // true if it has all the given bits

    // For the level editor.
    void Reset();                     // the default shots
    void UpdateBulletNum(int count);  // below 1: the default

    // Not called by the game
    int GetLinkIdByIndex(int index) const;     // 0: not linked
    void AddGiftBall(int ballId, int poolId);  // creates the first pool if it is missing
};
