#include "events/treasure/medal_btn.h"

#include <algorithm>

#include "core/sec_clock.h"
#include "core/time_util.h"
#include "engine/clips/tween.h"
#include "engine/scene/registered.h"
#include "events/treasure/gift_bag_module.h"
#include "events/treasure/treasure_room.h"
#include "foundation/data_manager.h"
#include "home/home_view.h"
#include "rewards/prop_module.h"

namespace {

const Registered<MedalBtn> MedalBtnClass("MedalBtn");

GiftBagModule& Event() {
    return DataManager::Get<GiftBagModule>();
}
int Medals() {
    return DataManager::Get<PropModule>().GetPropNum(PropID::Medal);
}

}  // namespace

bool MedalBtn::IsOpen() {
    return Event().IsInTreasureRoom;
}

void MedalBtn::OnPress() {
    if (Event().IsTreasureTimeEnd()) return TreasureRoom::Instance->ShowEnd();
    HomeView::Instance->Open({"MedalView", PopType::Normal});
}

void MedalBtn::OnEnable() {
    _medal->SetPicture("Medal/medal_icon_10" + std::to_string(Event().MedalAwardLevel));
    ShowMedals(float(Medals() - DataManager::Runtime().RunMedalInBtn));
    SecClock::AddListener({this, &MedalBtn::ShowTime});
    ShowTime();
    Run(DrawAttention(_medal));
}

void MedalBtn::OnDisable() {
    SecClock::RemoveListener({this, &MedalBtn::ShowTime});
}

void MedalBtn::UpdateProgress() {
    const int added = std::exchange(DataManager::Runtime().RunMedalInBtn, 0);
    if (added > 0) Vary(this, Medals() - added, Medals(), 0.3, {this, &MedalBtn::ShowMedals});
}

void MedalBtn::ShowMedals(float medals) {
    const float need = float(std::max(Event().MedalNeed(), 1));
    const bool isMax = Event().IsMedalLevelMax();
    _progress->fields.fill.amount = isMax ? 1 : std::clamp(medals / need, 0.f, 1.f);
    const bool isDue = isMax || Event().IsTreasureTimeEnd() ? !Event().IsGetMedalRewards : medals >= need;
    _redPoint->SetOn(isDue);
}

void MedalBtn::ShowTime() {
    const bool isOver = Event().IsTreasureTimeEnd();
    _showTime->SetOn(!isOver);
    _showFinished->SetOn(isOver);
    if (!isOver) return _cdTime->SetText(TimeUtil::SecStringFormat(Event().TimeLeft()));
    if (!Event().IsGetMedalRewards) _redPoint->SetOn(true);
}
