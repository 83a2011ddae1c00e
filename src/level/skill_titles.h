// Announces the skills that are armed: a plaque at each side of the board, with a band of colour behind it. They stay
// until the round ends.
#pragma once
#include <vector>

#include "board/ball_types.h"
#include "engine/graphics/image.h"
#include "engine/scene/part.h"

class SkillTitles : public Component {
public:
    struct Fields {
        std::vector<Color> atBgColors;  // of each skill, of three together, of all
    } fields;

    void AddSkillAT(SkillType skill);  // one more

    void OnCreate() override;

private:
    void Show(size_t title, bool onlyRight);
    void CleanBallSkill();
    void OnCleanSkill();

    Part<Sprite> _atBgSpriteRd{this, "SkillATBg"};
    std::vector<SkillType> _useSkillList;
    Ref<Node> _leftAT, _rightAT;
};
