// Countdown of the double-reward item, shown on the level button.
#include "core/event_bus.h"
#include "core/sec_clock.h"
#include "core/time_util.h"
#include "engine/scene/part.h"
#include "engine/scene/registered.h"
#include "engine/text/text.h"
#include "inventory/prop_module.h"

namespace {

class DoubleRewardTime final : public Component {
public:
    void OnEnable() override {
        SecClock::AddListener({this, &DoubleRewardTime::TimeClick});
        EnumEventIntParam::Register(EventDefine::PropAdd, {this, &DoubleRewardTime::OnPropAdd});
        TimeClick();
    }
    void OnDisable() override {
        SecClock::RemoveListener({this, &DoubleRewardTime::TimeClick});
        EnumEventIntParam::UnRegister(EventDefine::PropAdd, {this, &DoubleRewardTime::OnPropAdd});
    }

private:
    void OnPropAdd(int) { TimeClick(); }
    void TimeClick() {
        const int64_t left = Inventory().GetInfiniteItemTime(PropID::DoubleReward);
        _showTime->SetOn(left > 0);
        if (left <= 0) return;
        const std::string text = TimeUtil::SecStringFormat(left);
        _cdTime->fields.size = text.size() < 6 ? 38 : 30;
        _cdTime->SetText(text);
    }

    Part<Node> _showTime{this, "ShowTime"};
    Part<Text> _cdTime{this, "ShowTime/CdTime"};
};

const Registered<DoubleRewardTime> DoubleRewardTimeClass("DoubleRewardTime");

}  // namespace
