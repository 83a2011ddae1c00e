// The garden's entry in the room list: its countdown, its enter button and a tooltip.
#include "core/log_help.h"
#include "engine/scene/registered.h"
#include "engine/text/text.h"
#include "engine/ui/button.h"
#include "events/treasure/gift_bag_module.h"
#include "events/treasure/treasure_helper.h"
#include "events/treasure/treasure_room.h"
#include "foundation/tables/global_conf.h"
#include "home/room/areas_view.h"
#include "rewards/effect_mgr.h"
#include "ui/widgets/countdown.h"

namespace {

class GiftBagRoom final : public Component {
public:
    void OnStart() override {
        _enterBtn->onClick.Add([] { TreasureRoom::Instance->EnterGiftRoom(); });
        _tipBtn->onClick.Add({this, &GiftBagRoom::OnTipClick});
    }
    void OnEnable() override {
        // Comes first because the buttons depend on the state that it may change, and the
        // countdown on the end time.
        InitEndTime();
        JudageShowBtn();
        _time->Start([] { return Garden().TimeLeft(); }, {this, &GiftBagRoom::OnTimeEnd});
    }

private:
    static void InitEndTime() {  // a different end time means a new event
        GiftBagModule& garden = Garden();
        const int64_t end = GlobalConf::GetTreasureEnd();
        // A player who has joined keeps the end time they joined with. An unchanged end time keeps
        // the state as well, so a Finished event isn't unlocked again each time the room is shown.
        if (garden.IsOpenTreasure || end == 0 || end == garden.EndTime) return;
        garden.SetEndTime(end);
        garden.SetTreasureState(TreasureState::Unlock);
    }

    void JudageShowBtn() {
        // Must stay in the order of the TreasureState enum, whose value is the index.
        constexpr const char* Names[] = {"Unlock", "InActivity", "TimeEnd", "Finished"};
        const GiftBagModule& garden = Garden();
        LogHelp::LogDebug(LogLabel::Treasure, "JudageShowBtn!! {}",
                          Names[size_t(garden.TreasureState) % std::size(Names)]);
        // The enter button and the tip button exclude each other, and both are hidden once a
        // joined player is inside the garden.
        _enterBtn->node->SetOn(garden.IsOpenTreasure && !garden.IsInTreasureRoom);
        _tipBtn->node->SetOn(!garden.IsOpenTreasure);
        _time->node->SetOn(garden.TreasureState != TreasureState::Finished);
    }

    void OnTimeEnd() {
        GiftBagModule& garden = Garden();
        // Only players who never joined lose the event here. For the others the state stays, and
        // the enter button still depends on IsOpenTreasure alone when they are outside.
        if (!garden.IsOpenTreasure) garden.SetTreasureState(TreasureState::Finished);
        JudageShowBtn();
    }

    void OnTipClick() {
        // One flag picks both the bubble and its text, so the key is set on the bubble that opens.
        const bool fitsAbove = node->GetAbove<AreasView>()->TreasureTipShowUpOrDown();
        const Ref<Node> tip = fitsAbove ? _tipUp.Get() : _tipDown.Get();
        const bool isFinished = Garden().TreasureState == TreasureState::Finished;
        const Ref<Text> text = fitsAbove ? _tipUpText.Get() : _tipDownText.Get();
        text->SetKey(isFinished ? "^treasurechallenge.hint.continue" : "^treasurechallenge.hint.play");
        EffectMgr::OpenTip(tip, _tipBtn);
    }

    Part<Button> _enterBtn{this, "EnterBtn"}, _tipBtn{this, "TipBtn"};
    Part<Countdown> _time{this, "Time"};
    Part<Node> _tipUp{this, "Tip"}, _tipDown{this, "TipDown"};
    Part<Text> _tipUpText{this, "Tip/TipText"}, _tipDownText{this, "TipDown/TipText"};
};
const Registered<GiftBagRoom> GiftBagRoomClass("GiftBagRoom");

}  // namespace
