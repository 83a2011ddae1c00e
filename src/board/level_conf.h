// One level, as its file holds it.
#pragma once
#include <string>
#include <vector>

#include "board/ball_types.h"

enum class GameType { CleanAll, SavePet, Upwards, ChaseBoss, RotateMap };
enum class HardType { Normal, Hard, SuperHard };

struct BubbleConf {
    int Index = 0;
    std::vector<int> Ids;  // the ball, then its elements; 9999 marks a cell for the tutorial
};
struct RotateTotolColor {
    std::vector<EColorType> ColorTypes;
};
struct BallPoolConf {
    int PoolId = 0;
    std::vector<int> Ids, BallIds;  // what is drawn, and the cells that draw from it
};
struct ButtonLinkConf {
    int LinkId = 0;
    std::vector<int> Indexs;
};

struct LevelRecord {
    int Id = 0;
    GameType gameMold = GameType::SavePet;
    ::HardType HardType = ::HardType::Normal;
    std::vector<int> BallList;
    std::vector<BubbleConf> ChessList;
    std::vector<EColorType> TotolColors;
    std::vector<RotateTotolColor> RotateColor;
    int BaseSkill = 15, PropSkill = 7, BossHp = 5;
    std::vector<int> BossBalls, SpriteBallsId;
    std::vector<BubbleType> SpriteBallTypes;
    std::vector<BallPoolConf> GiftBallPools;
    std::vector<::ButtonLinkConf> ButtonLinkConf;

    int GiftBallRandom(int index) const;
    const std::vector<int>* GetLinkListByIndex(int index) const;  // none when the cell has no link
    bool IsHaveSkill(SkillType skill) const { return (BaseSkill & int(skill)) == int(skill); }
};
using LevelConf = LevelRecord;

bool ReadLevel(const std::string& text, LevelConf& level);
