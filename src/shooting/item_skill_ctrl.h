// Item skill button below the launcher: shows the item count and arms the skill on a tap. The item is consumed when the
// shot is fired.
#pragma once
#include <array>
#include <string_view>

#include "board/pieces/ball_types.h"
#include "engine/graphics/image.h"
#include "engine/scene/part.h"
#include "engine/text/text.h"
#include "engine/ui/button.h"
#include "foundation/prop_id.h"

enum class ItemSkillType { LineLaser, RemoveColor, FourSkill };
inline std::array<std::string_view, 3> NamesOf(ItemSkillType) {
    return {"LineLaser", "RemoveColor", "FourSkill"};
}

class ItemSkillCtrl : public Component {
public:
    struct Fields {
        ItemSkillType CurSkillType{};
    } fields;

    SkillType Skill() const;
    PropID ItemId() const;

    void OnStart() override;

private:
    void OnTap();
    bool CostItem();
    void OnPropUseEvent(int item);
    void UpdateGuide();
    void SetItemNumImg();
    void SetItemInfinity();            // shows the item as free
    Ref<Node> GetAddEffectGo() const;  // shown on the cup when it is armed
    void SetLockState();
    void SetUnlockLevel();
    void OnLockClicked();

    Part<Button> _button{this, ""};
    Part<Image> _iconImg{this, "SkillIcon"};
    Part<Node> _lockIcon{this, "LockIcon"}, _numBgImg{this, "NumBg"}, _redBg{this, "NumBg/RedBg"},
        _plusImg{this, "NumBg/PlusImg"}, _infinityImg{this, "NumBg/InfinityImg"}, _infinityEffect{this, "Effect"};
    Part<Text> _numText{this, "NumBg/Num"};
    Ref<Node> _unlockTip;
    bool _isLock = false;
};
