#include "shooting/item_skill_ctrl.h"

#include "assets/particle_pools.h"
#include "assets/sound_base.h"
#include "board/board_hosts.h"
#include "board/model.h"
#include "board/views/level_stage.h"
#include "core/event_bus.h"
#include "engine/scene/registered.h"
#include "foundation/saves/user_module.h"
#include "foundation/tables/global_conf.h"
#include "inventory/prop_module.h"
#include "rewards/effect_mgr.h"
#include "shooting/born_box_ctrl.h"
#include "ui/popups/ui_mgr.h"
#include "ui/widgets/count_badge.h"

namespace {

const Registered<ItemSkillCtrl> ItemSkillCtrlClass("ItemSkillCtrl");

struct ItemSkill {
    SkillType skill;
    GuideSwitch guide;
    const char *effect, *tip;
};
constexpr ItemSkill ItemSkills[] = {
    // by ItemSkillType
    {SkillType::LineLaser, GuideSwitch::Rocket, "FX_Skill_RocketBall_Initiate", "RocketGun"},
    {SkillType::RemoveColor, GuideSwitch::RemoveColor, "FX_Skill_RainbowBall_Initiate", "RainbowBall"},
    {SkillType::FourSkill, GuideSwitch::FourSkill, "FX_Skill_PineappleBall_Initiate", "Whirlwind"},
};

}  // namespace

SkillType ItemSkillCtrl::Skill() const {
    return ItemSkills[size_t(fields.CurSkillType)].skill;
}
PropID ItemSkillCtrl::ItemId() const {
    return SkillProp(Skill());
}

void ItemSkillCtrl::OnStart() {
    _button->onClick.Add({this, &ItemSkillCtrl::OnTap});
    EnumEventIntParam::Register(EventDefine::PropUse, {this, &ItemSkillCtrl::OnPropUseEvent});
    EnumEventIntParam::Register(EventDefine::PropAdd, {this, &ItemSkillCtrl::OnPropUseEvent});
    EnumEvent::Register(EventDefine::PropAddInGame, {this, &ItemSkillCtrl::SetItemNumImg});
    EnumEvent::Register(EventDefine::GuideChange, {this, &ItemSkillCtrl::UpdateGuide});
    SetItemNumImg();
    SetLockState();
}

void ItemSkillCtrl::OnPropUseEvent(int item) {
    if (PropID(item) == ItemId()) SetItemNumImg();
}

void ItemSkillCtrl::UpdateGuide() {
    if (!Host().IsHaveGuide()) SetItemNumImg();
}

void ItemSkillCtrl::SetItemNumImg() {
    const int count = Inventory().GetPropNum(ItemId());
    if (count > 0) _numBgImg->SetOn(true);  // a locked button hides the badge otherwise
    _redBg->SetOn(count > 0);
    _numText->node->SetOn(count > 0);
    _plusImg->SetOn(count == 0);
    _infinityImg->SetOn(false);
    _infinityEffect->SetOn(false);
    _numText->fields.size = count < 100 ? 35 : count < 1000 ? 30 : 25;
    _numText->SetText(std::to_string(count));
    FitBadge(*_numBgImg, *_numText);
    if (Host().ItemSkillIsFree(Skill())) SetItemInfinity();
}

void ItemSkillCtrl::SetItemInfinity() {
    _redBg->SetOn(false);
    _plusImg->SetOn(false);
    _numText->node->SetOn(false);
    _infinityImg->SetOn(true);
    _infinityEffect->SetOn(true);
}

// --- Locked until a later level

void ItemSkillCtrl::SetLockState() {
    _isLock = Host().IsLock(ItemId());
    _lockIcon->SetOn(_isLock);
    _iconImg->fields.grey = _isLock;
    _iconImg->SetAlpha(_isLock ? 0.6f : 1);
    if (_isLock) _numBgImg->SetOn(Inventory().GetPropNum(ItemId()) > 0);
    SetUnlockLevel();
}

void ItemSkillCtrl::SetUnlockLevel() {
    _unlockTip = node->Parent()->Parent()->Find(ItemSkills[size_t(fields.CurSkillType)].tip);
    if (!_unlockTip) return;
    _unlockTip->Find("Text")->Get<Text>()->SetKey("^unlock_tip",
                                                  {std::to_string(GlobalConf::GetPropUnlockLv(ItemId()))});
}

void ItemSkillCtrl::OnLockClicked() {
    if (_unlockTip) EffectMgr::OpenTip(_unlockTip, _button);
}

// --- Arming

void ItemSkillCtrl::OnTap() {
    if (_isLock) return OnLockClicked();
    const ItemSkill& skill = ItemSkills[size_t(fields.CurSkillType)];
    if (!GameTypeMgr::Instance().StateIsPlayGame() || !Host().IsUseFuction(skill.guide)) return;
    if (!CostItem() || !Model().AddPropSkill(skill.skill)) return;
    SoundBase::Play("game_skill_common04");
    BornBoxCtrl::Instance->ShowInitiateEffect(GetAddEffectGo());
    LevelStage::Instance->DelayedItemSkillEffect();
}

Ref<Node> ItemSkillCtrl::GetAddEffectGo() const {
    return ParticlePools::Instance->GetParticleEffect(ItemSkills[size_t(fields.CurSkillType)].effect);
}

// Returns whether the item is free or in stock; otherwise opens the purchase popup. Consumes nothing.
bool ItemSkillCtrl::CostItem() {
    if (Host().ItemSkillIsFree(Skill())) return true;
    if (Inventory().IsEnough(ItemId(), 1)) return true;
    SoundBase::Play("common_bubble");
    User().SetSelectBooster(ItemId());
    UIMgr::Instance->PopView("BuyBooster", PopType::HideParent, PopupStyle::Bounce);
    return false;
}
