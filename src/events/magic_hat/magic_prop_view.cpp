/*
 * Adapts the reward icon that PropView builds to the magic hat round. The constructor changes
 * picture, scale or amount label by item type, and the other methods work on that same PropView.
 */
#include "events/magic_hat/magic_prop_view.h"

#include "engine/graphics/image.h"
#include "engine/text/text.h"
#include "foundation/tables/config_mgr.h"
#include "inventory/prop_conf.h"
#include "rewards/effect_mgr.h"

MagicPropView::MagicPropView(Ref<Node> slot, PropID id, int num) : _view(PropView::Show(slot, id, num)) {
    const Ref<Node> icon = slot->Find("Icon");
    const PropType type = ConfigMgr::Get<PropConf>().GetPropType(id);
    if (id == PropID::Gold) icon->Get<PictureComponent>()->SetPicture(PropView::SmallPicture(PropID::HandfulGold));
    // Returns before the scaling below, so BigGold keeps the look that PropView gave it, whatever
    // its type.
    if (id == PropID::BigGold) return;
    if (type == PropType::Gold && !_view->IsWorld()) icon->SetScale(0.9f);
    if (type == PropType::AttireCoins) MoveAmount("GoldNum", "Num", "x" + std::to_string(num));
    if (type == PropType::GoldPass) MoveAmount("GoldPassNum", "Num", "x" + std::to_string(num));
    if (type == PropType::Infinitelife) MoveAmount("Limit", "LimitLife", DurationText(num));
}

void MagicPropView::MoveAmount(const char* from, const char* to, const std::string& text) {
    // The plain label goes off before the other comes on, so the amount isn't shown twice.
    _view->node->Find(from)->SetOn(false);
    const Ref<Node> label = _view->node->Find(to);
    label->GetBelow<Text>()->SetText(text);
    label->SetOn(true);
}

void MagicPropView::SetParam(int value) {
    if (value != 0) _view->DisableNumAnimation();
}

void MagicPropView::TurnToGray() {
    _view->TurnToGray();
    // Reset after the whole view has turned grey; in the other order the badge would lose its
    // colour.
    const Ref<PictureComponent> badge = _view->node->Find("LimitLife")->Get<PictureComponent>();  // keeps its colour
    badge->fields.color = {};
    badge->fields.grey = 0;
}

Tween MagicPropView::RunFlyEffect() {
    return EffectMgr::Instance->RunRewardsFly({&_view, 1});
}
