// The garden in the list of rooms: until when it is open, and the way there and back.
#include "core/time_util.h"
#include "engine/scene/registered.h"
#include "engine/text/text.h"
#include "engine/ui/button.h"
#include "engine/ui/scroll.h"
#include "events/treasure/gift_bag_module.h"
#include "events/treasure/treasure_room.h"
#include "foundation/data_manager.h"
#include "home/area_module.h"
#include "home/areas_list_item.h"
#include "rewards/effect_mgr.h"
#include "ui/countdown.h"

namespace {

GiftBagModule& Event() {
    return DataManager::Get<GiftBagModule>();
}

void Go(bool in) {
    const Ref<TreasureRoom> garden = TreasureRoom::Instance;
    garden->Run(garden->Go(in));
}

class GiftBagRoom final : public Component {
public:
    void OnStart() override {
        _enterBtn->onClick.Add([] { Go(true); });
        _tipBtn->onClick.Add({this, &GiftBagRoom::OnTipClick});
        Show();
    }
    void OnEnable() override { Show(); }

private:
    void Show() {
        Event().JudgeNewEvent();
        const bool isIn = Event().IsInTreasureRoom, isJoined = Event().IsOpenTreasure;
        const bool isFinished = Event().TreasureState == TreasureState::Finished;
        _enterBtn->node->SetOn(isJoined && !isIn);
        _tipBtn->node->SetOn(!isJoined);
        _time->node->SetOn(!isFinished);
        const Action over = isJoined ? Action() : Action(this, &GiftBagRoom::Show);
        if (!isFinished) _time->Start(TimeUtil::Now() + Event().TimeLeft(), over);
        OfferRoom(isIn);
    }

    // The player's own room shows the way back.
    void OfferRoom(bool isIn) {
        const Ref<Node> list = node->GetAbove<Scroll>()->Content();
        const Ref<Node> row = list->Find(std::to_string(DataManager::Get<AreaModule>().Id));
        if (!row) return;  // they are still to come
        row->Find("Root")->Get<AreasListItem>()->OfferEnter(isIn ? Action([] { Go(false); }) : Action());
    }

    void OnTipClick() {
        constexpr float TopInSight = 692;
        const bool hasRoomAbove = node->GetAbove<Scroll>()->Content()->Position().y < TopInSight;
        const Ref<Node> tip = node->Find(hasRoomAbove ? "Tip" : "TipDown");
        const bool isFinished = Event().TreasureState == TreasureState::Finished;
        tip->Find("TipText")->Get<Text>()->SetKey(isFinished ? "^treasurechallenge.hint.continue"
                                                             : "^treasurechallenge.hint.play");
        EffectMgr::OpenTip(tip, _tipBtn);
    }

    Part<Button> _enterBtn{this, "EnterBtn"}, _tipBtn{this, "TipBtn"};
    Part<Countdown> _time{this, "Time"};
};
const Registered<GiftBagRoom> GiftBagRoomClass("GiftBagRoom");

}  // namespace
