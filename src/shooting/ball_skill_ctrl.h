// A colour's energy beside the cup. It fills up as balls of the colour go; full, it arms the colour's skill for the
// next shot.
#pragma once
#include <string>

#include "board/ball_types.h"
#include "engine/clips/tween.h"
#include "engine/graphics/image.h"
#include "engine/scene/part.h"
#include "engine/ui/button.h"

class BallSkillCtrl : public Component {
public:
    struct Fields {
        std::string CurSkillType;
    } fields;
    static inline Ref<BallSkillCtrl> Buying;  // whose energy the popup "BuySkill" offers

    SkillType Skill() const;
    EColorType GetColorType() const;
    bool IsShowSkill() const;  // the level has this skill
    Ref<Node> FullGo() const { return _fullGo; }

    void AddOneSkillEnergy();  // a piece of a ball has arrived
    void ShowAddPowerAni();    // it was filled at once
    void ShowHintEffect(bool isShown);

    void OnStart() override;
    void OnDestroy() override;

private:
    void OnTap();
    void OnGameRestart();
    void UseNormalSkill();
    void FillTo(int energy, float seconds);
    void ShowEnergy(float energy);

    Part<Button> _button{this, ""};
    Part<Node> _fullGo{this, "Full"}, _energyGo{this, "SkillEnergy"}, _hintEffect{this, "HintEffect"};
    Part<Image> _fillGo{this, "SkillEnergy/Fill"};
    Tween _filling;
    float _shownEnergy = 0;
};
