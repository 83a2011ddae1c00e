// Tooltip before a level: its multiplier for the collect event's items, and for the garden's.
#include "engine/graphics/image.h"
#include "engine/scene/part.h"
#include "engine/scene/registered.h"
#include "engine/text/text.h"
#include "events/collect/collect_act_module.h"
#include "foundation/neighbours.h"
#include "level_ui/multiple_tip.h"
#include "rewards/prop_view.h"
#include "rewards/rewards_tip.h"

namespace {

// The layout is chosen once, at creation, while AddMultiple sets picture, numbers and garden parts
// anew at each call, so it can be repeated with another multiplier.
class DoubleRewardTipCtrl final : public MultipleTip {
public:
    struct Fields {
        PropTipType TipType = PropTipType::Middle;
    } fields;

    void OnCreate() override {
        _middle->SetOn(fields.TipType == PropTipType::Middle);
        // Left serves for every tip type other than Middle, so exactly one of the two is on.
        _left->SetOn(fields.TipType != PropTipType::Middle);
    }
    void AddMultiple(int multiple) override {
        const bool isTomato = CollectEvent().IsTomato();
        _collectImg->SetPicture(PropView::SmallPicture(isTomato ? PropID::Tomato : PropID::Juice));
        // The three labels get the same text, "x2" for a multiplier of 2. Two of them also belong
        // to the garden parts, so outside the garden they are filled in but hidden by the loop
        // below.
        for (const Ref<Text> text : {_text.Get(), _text1.Get(), _text2.Get()})
            text->SetText("x" + std::to_string(multiple));
        for (const Part<Node>& part : _gardenParts) part->SetOn(Neighbours::isInGarden());
    }

private:
    Part<Image> _collectImg{this, "Rewards/CollectImg"};
    // Only the garden pays keys and medals.
    Part<Node> _gardenParts[4] = {
        {this, "Rewards/Key"}, {this, "Rewards/Text (1)"}, {this, "Rewards/Medal"}, {this, "Rewards/Text (2)"}};
    Part<Node> _middle{this, "Rewards/Middle"}, _left{this, "Rewards/Left"};
    Part<Text> _text{this, "Rewards/Text"}, _text1{this, "Rewards/Text (1)"}, _text2{this, "Rewards/Text (2)"};
};
const Registered<DoubleRewardTipCtrl> DoubleRewardTipCtrlClass("DoubleRewardTipCtrl");

}  // namespace
