// What the board asks of the rooms that build on it: the launcher and the skills (shooting), and whoever runs the
// level.
#pragma once
#include <memory>
#include <utility>

#include "board/pieces/ball_types.h"
#include "foundation/prop_id.h"

class BallBase;

// The item skills, each with the item that pays for it.
constexpr std::pair<SkillType, PropID> SkillPropDic[] = {{SkillType::LineLaser, PropID::RocketGun},
                                                         {SkillType::RemoveColor, PropID::RainbowBall},
                                                         {SkillType::FourSkill, PropID::Whirlwind}};
constexpr PropID SkillProp(SkillType skill) {  // None for other skills
    for (const auto& [known, item] : SkillPropDic) {
        if (known == skill) return item;
    }
    return PropID::None;
}

class BoardLauncher {
public:
    virtual ~BoardLauncher() = default;
    virtual void Clear() = 0;
    virtual bool HasBall() const = 0;  // in the launcher or still to come
    virtual EColorType GetFirstBabyColor() const = 0;
    virtual BallBase* DequeueBaby() = 0;      // the ball in flight, else the first one; null when there is none
    virtual int PayFor(BallBase& wiped) = 0;  // adds or takes the balls that it is worth, once; answers how many
};

class BoardSkills {
public:
    virtual ~BoardSkills() = default;
    // Wipes the skill's shape around a ball. False for a skill without a shape: that is a match.
    virtual bool UseSkill(BallBase& ball, SkillType skill) = 0;
};

// What a step of the tutorial can forbid: bits.
enum class GuideSwitch {
    None = 0,
    Launch = 1,
    Swap = 2,
    ThreeCircle = 4,
    OneCol = 8,
    OneRow = 16,
    ThreeArea = 32,
    Rocket = 64,
    RemoveColor = 128,
    FourSkill = 256
};

// The answers here are those for a board that is played on its own.
class LevelHost {
public:
    virtual ~LevelHost() = default;
    virtual bool IsHaveGuide() { return false; }               // a step of the tutorial is running
    virtual bool IsUseFuction(GuideSwitch) { return true; }    // it doesn't forbid this
    virtual bool IsComBallArriveGuide(int) { return true; }    // it lets a shot go to this cell, and takes note of it
    virtual void IsItemSkillGuide(SkillType) {}                // a shot with this skill is on its way
    virtual bool ItemSkillIsFree(SkillType) { return false; }  // it costs no item this time
    virtual void CompleteSwapBallGuide() {}
    virtual void CompleteRoundEndGuide() {}
    virtual void IsComAddSkillGuide(SkillType) {}             // these skills are armed now
    virtual bool IsLock(PropID) { return false; }             // opens at a later level
    virtual bool PayItem(SkillType, PropID) { return true; }  // takes one, unless it is free this time
    virtual void GameOver() {}                                // won: grants everything before anybody hears of it
    virtual void AddInvalidRound() {}                         // a shot that removed nothing
    virtual bool HasUseProp(PropID) { return false; }         // a booster was chosen for this level
    virtual bool IsInTreasureRoom() { return false; }
};

struct BoardHosts {
    std::unique_ptr<LevelHost> level = std::make_unique<LevelHost>();
};
BoardHosts& Hosts();
