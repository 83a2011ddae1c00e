/*
 * Draws the stage that the collect event's total falls into, with its reward, and runs a countdown
 * to the period's end. InitProgress must be called again to show a new total; the countdown starts
 * by itself.
 */
#include "events/collect/collect_progress_item.h"

#include "core/time_util.h"
#include "engine/scene/registered.h"
#include "events/collect/collect_act_module.h"
#include "events/collect/collect_progress.h"

namespace {

const Registered<CollectProgressItem> CollectProgressItemClass("CollectProgressItem");

}  // namespace

void CollectProgressItem::InitProgress() {
    const CollectAwardConf& table = CollectEvent().GetCurCollectConf();
    const int total = CollectEvent().CollectNum, from = table.GetLastTotalCollect(total);
    const CollectBaseConf* stage = CollectEvent().GetCollectConfByTotalNum();
    if (!stage) return;
    const int done = std::min(total - from, stage->CollectNum);
    _number->SetText(std::to_string(done) + "/" + std::to_string(stage->CollectNum));
    _handle->SetOn(done > 0);
    // The third inset trims the unfilled part of the bar: 5 of 20 items trims 560 * 0.75 = 420 and
    // leaves 140. The max avoids a division by zero.
    _handle->SetInset({0, 0, FullWidth * (1 - float(done) / float(std::max(stage->CollectNum, 1))), 0});
    const bool isTomato = CollectEvent().IsTomato();
    _tomato->SetOn(isTomato);
    _bottle->SetOn(!isTomato);
    _title->SetKey(isTomato ? "^tomato_of_treasure" : "^juice_of_treasure");
    ShowStageReward(_reward, table.ReturnRewards(stage->Level));
}

void CollectProgressItem::OnStart() {
    _time->Start([] { return CollectEvent().PeriodsEndTime - TimeUtil::Now(); });
}
