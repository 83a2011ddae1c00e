// Colour skill button beside the launcher. Its energy gauge fills as balls of that colour are removed; when it is full,
// a tap arms the skill for the next shot.
#pragma once
#include <array>
#include <string_view>

#include "board/board_hosts.h"
#include "engine/clips/tween.h"
#include "engine/graphics/image.h"
#include "engine/scene/part.h"
#include "engine/ui/button.h"

enum class ColorSkillType { ThreeCircle, OneCol, OneRow, ThreeArea };
inline std::array<std::string_view, 4> NamesOf(ColorSkillType) {
    return {"ThreeCircle", "OneCol", "OneRow", "ThreeArea"};
}

class BallSkillCtrl : public Component {
public:
    struct Fields {
        ColorSkillType CurSkillType{};
    } fields;
    static inline Ref<BallSkillCtrl> Buying;  // the button that opened the "BuySkill" popup

    SkillType Skill() const;
    EColorType GetColorType() const;
    GuideSwitch GetGuideSwitch() const;
    bool IsShowSkill() const;  // the level has this skill
    Ref<Node> FullGo() const { return _fullGo; }

    void AddOneSkillEnergy();  // a fragment of a ball has arrived
    void ShowAddPowerAni();    // animates an instant refill
    void ShowHintEffect(bool isShown);

    void OnStart() override;

private:
    void OnTap();
    void ShowBuySkillView();
    Ref<Node> GetAddEffectGo() const;  // shown on the cup when the skill is armed
    void OnGameRestart();
    void UseNormalSkill();
    void OnColorEnergyChange();
    void SetProgress(int progress);
    Routine PlaySkillEnergy();
    void DigitalAnimation(double seconds);
    void SetHeight(float height);
    void TryShowFillGo();
    void SetFullState();
    void SetEmtpyState();
    Routine ShowArmed();

    Part<Button> _button{this, ""};
    Part<Node> _fullGo{this, "Full"}, _energyGo{this, "SkillEnergy"}, _hintEffect{this, "HintEffect"};
    Part<Image> _fillGo{this, "SkillEnergy/Fill"};
    Part<Sprite> _skillSp{this, "SkillEnergy/Icon"};
    RoutineHandle _rising;
    Tween _filling;
    int _curProgress = 0;  // last energy value read from the board
    float _oldEnergy = 0;  // displayed value
    int _newEnergy = 0;    // target of the fill animation
};
