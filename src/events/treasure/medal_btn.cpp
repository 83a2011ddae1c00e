/*
 * Draws the medal icon's picture, fill bar, red point and countdown. On creation it shows the
 * count without the freshly won medals; once these have landed, the progress update tweens the bar
 * up to the full count. Both paths consume the same run counter, so whichever runs first takes the
 * new medals out of it.
 */
#include "events/treasure/medal_btn.h"

#include <algorithm>

#include "engine/clips/tween.h"
#include "engine/scene/registered.h"
#include "events/treasure/gift_bag_module.h"
#include "events/treasure/treasure_room.h"
#include "foundation/saves/runtime_data.h"

namespace {

const Registered<MedalBtn> MedalBtnClass("MedalBtn");

// With a need of 20, 5 medals give 0.25 and 30 give 1. A need of zero counts as 1, which avoids a
// division by zero.
float ShareOfNeed(int medals) {
    return std::clamp(float(medals) / float(std::max(Garden().MedalNeed(), 1)), 0.f, 1.f);
}

int TakeNewMedals() {
    const int won = Runtime().GetRunMedalBtnNum();
    Runtime().ClaerRunMedalInBtn();
    return won;
}

}  // namespace

bool MedalBtn::IsOpen() {
    return Garden().IsInTreasureRoom;
}

void MedalBtn::OnPress() {
    TreasureRoom::Instance->OnMedalClick();
}

void MedalBtn::OnCreate() {
    Instance = this;
    InitProgress();
}

void MedalBtn::OnEnable() {
    UpdateMedalButton();
    Run(DrawAttention(_medal));
}

void MedalBtn::InitProgress() {
    const GiftBagModule& garden = Garden();
    const bool isTop = garden.IsMedalLevelMax();
    // With 7 medals saved and 3 of them just won, the bar starts at 4. Reading the counter also
    // clears it, so a second call would show all 7.
    const int shown = garden.Medals() - TakeNewMedals();
    _medal->SetPicture("Medal/medal_icon_10" + std::to_string(garden.MedalAwardLevel));
    _progress->fields.fill.amount = isTop ? 1 : ShareOfNeed(shown);
    // At the top level the point marks an unclaimed reward, below it a count that reaches the next
    // level.
    _redPoint->SetOn(isTop ? !garden.IsGetMedalRewards : shown >= garden.MedalNeed());
}

void MedalBtn::UpdateProgress() {
    const GiftBagModule& garden = Garden();
    // The result is dropped because the tween starts from the amount on screen. The counter must
    // still be emptied, or the next InitProgress would subtract these medals again.
    TakeNewMedals();
    if (garden.IsMedalLevelMax()) return;
    const Delegate<void(float)> fill(this, [this](float amount) { _progress->fields.fill.amount = amount; });
    TweenValue(this, _progress->fields.fill.amount, ShareOfNeed(garden.Medals()), 0.3, fill).Then(this, [this] {
        if (_progress->fields.fill.amount >= 1) _redPoint->SetOn(true);
    });
}

void MedalBtn::MedalShake() {
    const Ref<Node> medal = _medal->node;
    Sequence(medal).Append(Scale(medal, 0.85f, 0.05)).Append(Scale(medal, 1, 0.07).Ease(Ease::InOutQuad));
}

void MedalBtn::UpdateMedalButton() {
    const GiftBagModule& garden = Garden();
    const bool isOver = garden.IsTreasureTimeEnd();
    _time->node->SetOn(!isOver);
    _showFinished->SetOn(isOver);
    // The countdown calls this method again at its end, which then swaps the clock for the
    // finished mark.
    if (!isOver) return _time->Start([] { return Garden().TimeLeft(); }, {this, &MedalBtn::UpdateMedalButton});
    if (!garden.IsGetMedalRewards) _redPoint->SetOn(true);
}
