// Title banners of the armed skills: a plaque at each screen edge over a coloured band, until the round ends.
#pragma once
#include <vector>

#include "board/pieces/ball_types.h"
#include "engine/graphics/image.h"
#include "engine/scene/part.h"

class SkillTitles : public Component {
public:
    struct Fields {
        std::vector<Color> atBgColors;  // of each colour skill, of three together, of all four
    } fields;

    int AddSkillAT(SkillType skill);  // returns how many colour skills are armed now; 0 if this one already was
    int UsedSkillNum() const { return int(_useSkillList.size()); }
    void ShowUltimateAT();  // for all four colours, and for a booster
    void CleanBallSkill();

    void OnCreate() override;

private:
    void CreateSkillAT(size_t title, bool isRight);  // isRight: the left plaque stays
    void DestoryAT(bool isRight);
    size_t GetATColorIndex(SkillType skill) const;
    void ShowATBg(SkillType skill);

    Part<Sprite> _atBgSpriteRd{this, "SkillATBg"};
    std::vector<SkillType> _useSkillList;
};
