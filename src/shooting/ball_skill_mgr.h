// Skill rules: the cells each skill hits, the fairies it releases, its wipe timing, and its armed ball's effect and
// icon.
#pragma once
#include <string>
#include <vector>

#include "board/board_hosts.h"
#include "board/grid/hex.h"
#include "board/pieces/element_ball_info.h"
#include "core/singleton.h"

class BallSkillMgr : public Singleton<BallSkillMgr>, public BoardSkills {
public:
    bool UseSkill(BallBase& ball, SkillType skill) override;

    // The cells that an armed skill hits around a target; only the target for a skill without an area. Some may be off
    // the board.
    static std::vector<Hex> SkillCells(const Hex& target, SkillType skill);
    // The cells of the row part of a combined row and column wipe, which is animated separately.
    static std::vector<Hex> CalculateSkillAimBall(const Hex& target, SkillType skill);
    static int GetRotateMapDir();  // the `turn` (see hex.h) that points up on the rotating board as it stands now

    // Skills of special balls
    void FairyBallSkill(int fairies, BallBase& ball, SkillType skill);
    void RadialBallSkill(BallBase& ball, int direction);
    void CalculateFistBoxBall(BallBase& ball, int energy);

    static float GetWipeWaitTime(SkillType skill);  // seconds between two steps of a wipe
    // An extra delay before a wipe's second step; if a row and a column are wiped together, before the first.
    static float GetWipeBeginWaitTime(SkillType skill);
    static std::string GetSkillBallIndex(SkillType skill);  // the effect on an armed ball, "" for none

    // Not called by the game
    // Wipes the ball and its neighbours at once, and sends one fairy for each neighbour.
    void UseNebulSkill1(BallBase& ball, SkillType skill);
    static std::string GetSkillBallSprite(SkillType skill);  // its icon in the game atlas, "" for none

private:
    WipeRecord WipeBallHex(BallBase& ball, SkillType skill, std::vector<Hex> cells);
    void CreatFairySkill(int fairies, SkillType skill, ElementBallInfo& record);
    void UseNebulSkill(BallBase& ball);
};
