#include "events/sign_in/sign_brand_view.h"

#include "assets/dynamic_image.h"
#include "engine/assets/assets.h"
#include "engine/clips/clip_player.h"
#include "engine/particles/particles.h"
#include "engine/scene/operation.h"
#include "engine/scene/registered.h"
#include "engine/text/text.h"
#include "events/sign_in/sign_act_module.h"
#include "rewards/prop_view.h"

namespace {

const Registered<SignBrandView> SignBrandViewClass("SignBrandView");
const Operation<SignBrandView> TomorrowStamp("TomorrowStampEnd", &SignBrandView::TomorrowStampEnd);

const char* PictureOf(PropID id, bool isLarge) {
    switch (id) {
        case PropID::Gold:
            return isLarge ? "Props/main_icon_018" : "Props/common_icon_021";
        case PropID::InfiniteLife:
            return "Props/common_icon_022";
        case PropID::FiveMovesBooster:
            return "Props/main_icon_016";
        case PropID::EnergyBooster:
            return "Props/main_icon_017";
        case PropID::RocketGun:
            return "Props/skill_icon_001";
        case PropID::RainbowBall:
            return "Props/skill_icon_002";
        case PropID::Whirlwind:
            return "Props/skill_icon_003";
        default:
            return "Props/main_icon_015";
    }
}

}  // namespace

void SignBrandView::InitBrandInfo(int day, int today) {
    _curIndex = day;
    _dayIndex = today;
    SignViewState();
    SetItemInfo();
}

void SignBrandView::SignViewState() {
    node->Get<Clips>()->Stop();
    node->SetRotation(0);  // it may have stopped in mid-wobble
    const bool isToday = _curIndex == _dayIndex;
    _chosen->SetOn(isToday);
    _next->SetOn(false);
    _glow->SetOn(false);
    _finish->SetOn(_curIndex < _dayIndex || (isToday && HasSignedToday()));
    _dayName->node->SetOn(!isToday);
    if (_curIndex == _dayIndex + 1) {
        _dayName->SetKey("^dailybonus.tomorrow");
    } else {
        _dayName->SetKey("^dailybonus.signdays", {std::to_string(_curIndex)});
    }
}

void SignBrandView::SetItemInfo() {
    const std::vector<Prop> awards = SignIn().GetSignAwardList(_curIndex);
    const bool isOutfit = !awards.empty() && awards.back().Id == PropID::RoleClothes;
    _clothes->SetOn(isOutfit);
    _awardImg->SetOn(!isOutfit && !awards.empty());
    if (!awards.empty()) SetItemIcon(awards.front());
    if (_curIndex != LastSignDay) return;
    _badge->SetOn(!isOutfit);
    _awardBtn->SetOn(!isOutfit);
    if (isOutfit) return;
    for (const Ref<Node>& slot : _preview->Children()) slot->SetOn(false);
    PropView::ShowList(_preview, ToRewards(awards));
}

void SignBrandView::SetItemIcon(const Prop& prop) {
    DynamicStringImage::Show(*_awardImg, DynamicAtlasType::Props, PictureOf(prop.Id, _curIndex == LastSignDay));
    const bool isTimed = prop.Id == PropID::InfiniteLife;
    _awardNum->SetText(isTimed ? std::to_string(prop.Num / 60) + "m" : "x" + std::to_string(prop.Num));
}

void SignBrandView::ShowAwardEffect() {
    _glow->SetOn(_curIndex == _dayIndex && !HasSignedToday());
}

void SignBrandView::PlaySignInEffect() {
    _finish->SetOn(true);
    node->Get<Clips>()->Play("Ani_UI_SignIn");
}

void SignBrandView::PlayTomorrowEffect() {
    node->SetSiblingIndex(node->Parent()->ChildCount());
    node->Get<Clips>()->Play("Ani_UI_Tomorrow");
}

void SignBrandView::TomorrowStampEnd() {
    if (_stampEffect) _stampEffect->Destroy();
    const Ref<Node> effect = _stampEffect = Assets::Make("FX_UI_SignInTomorrow", node);
    effect->SetWorldPosition(_next->WorldPosition());
    effect->Find("Sparks (1)")->Get<EffectSource>()->ended.Add({effect.Get(), [effect] { effect->Destroy(); }});
}

void SignBrandView::OnDisable() {
    _next->SetOn(false);
    if (_stampEffect) _stampEffect->Destroy();
}
