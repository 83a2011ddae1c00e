// Interfaces through which the board calls higher layers: the launcher and the skills (shooting/), and the level host
// (tutorial, inventory, rewards).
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
    virtual bool HasBall() const = 0;  // in the launcher or queued
    virtual EColorType GetFirstBabyColor() const = 0;
    virtual BallBase* DequeueBaby() = 0;      // the ball in flight, else the first one; null when there is none
    virtual int PayFor(BallBase& burst) = 0;  // adds or removes its bonus balls, once; returns their number each time
};

class BoardSkills {
public:
    virtual ~BoardSkills() = default;
    // Wipes the skill's area around a ball. Returns false for a skill without an area, which is handled as a match.
    virtual bool UseSkill(BallBase& ball, SkillType skill) = 0;
};

// Bit flags for what a tutorial step allows.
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
constexpr GuideSwitch operator|(GuideSwitch a, GuideSwitch b) {
    return GuideSwitch(int(a) | int(b));
}

// The board's link to the tutorial and the inventory. The defaults serve a board that is played without them.
class LevelHost {
public:
    virtual ~LevelHost() = default;
    virtual bool IsHaveGuide() { return false; }             // a tutorial step is running
    virtual bool IsUseFuction(GuideSwitch) { return true; }  // the tutorial allows this action
    // Whether the tutorial allows a shot to this cell; records the shot.
    virtual bool IsComBallArriveGuide(int) { return true; }
    virtual void IsItemSkillGuide(SkillType) {}                // a shot with this skill was fired
    virtual bool ItemSkillIsFree(SkillType) { return false; }  // the skill costs no item this time
    virtual void CompleteSwapBallGuide() {}
    virtual void CompleteRoundEndGuide() {}
    virtual void IsComAddSkillGuide(SkillType) {}             // these skills are armed now
    virtual bool IsLock(PropID) { return false; }             // the item unlocks at a later level
    virtual bool PayItem(SkillType, PropID) { return true; }  // consumes one, unless it is free
    virtual void GameOver() {}                         // won: grants the rewards before GameVictory is dispatched
    virtual void AddInvalidRound() {}                  // counts a shot that removed nothing
    virtual bool HasUseProp(PropID) { return false; }  // a booster was chosen for this level
    virtual bool IsInTreasureRoom() { return false; }
};

LevelHost& Host();                              // of the current level
void SetHost(std::unique_ptr<LevelHost> host);  // null: the defaults

inline bool IsChosen(PropID booster) {  // for this level, itself or its unlimited form
    return Host().HasUseProp(booster) || Host().HasUseProp(PropIdHomologous(booster));
}
