// The garden's steps when a level starts or is won and when the home loads, and its answers to lower layers.
#include "events/install.h"

#include "assets/main_object_loader.h"
#include "events/treasure/gift_bag_module.h"
#include "events/treasure/treasure_helper.h"
#include "events/treasure/treasure_room.h"
#include "foundation/neighbours.h"
#include "foundation/saves/runtime_data.h"
#include "home/neighbours.h"
#include "inventory/prop_module.h"
#include "level/run/game_data_mgr.h"
#include "level_ui/neighbours.h"
#include "scenes/neighbours.h"

void BeginTreasureLevel(GameDataMgr& run) {
    GiftBagModule& garden = Garden();
    if (!garden.IsInTreasureRoom) return;
    // The report is filled in before the check for an ad prop, so those runs carry the event's
    // numbers too.
    run.Report.JoinNum = garden.JoinNum;
    run.Report.RoundId = garden.GiftLevel;
    if (run.HasAdProp()) return;
    // Keeps the progress from before the round, so that the bar can later grow from there to
    // include the keys won.
    garden.SetOldProgress(garden.GetKeyProgress());
    Runtime().ClaerRunMedalInBtn();
}

void PayTreasureWin(GameDataMgr& run) {
    if (!Garden().IsInTreasureRoom) return;
    // The win popup shows GiftLevel - 1 and relies on this step: winning round 5 makes GiftLevel
    // 6, and the popup shows 5.
    Garden().AddGiftLevel();
    const int count = run.IsDoubleReward() ? 2 : 1;
    Inventory().AddMedal(count);
    Inventory().Add(PropID::GiftKey, count);
    // The popup reads this to show 2 instead of 1, so it must match the count granted above.
    Runtime().SetDoubleTreasure(run.IsDoubleReward());
}

Routine LoadTreasureGarden() {
    // Only a home that starts in the garden waits for its objects.
    if (!TreasureHelper::JudgeInitInTreasure()) co_return PrepareTreasureGarden();  // in the background
    const std::vector<std::string> keys = {MainObjectLoader::Garden};
    co_await MainObjectLoader::Instance().WaitLoadGroup(keys);
}

void PrepareTreasureGarden() {
    if (Garden().IsOpenTreasure || TreasureHelper::JudgeOpenTreasure()) TreasureHelper::PrepareRes();
}

void InstallTreasure() {
    // The answers read Garden() at each call, so they follow later changes of the save.
    Neighbours::returnToRoom = [] { TreasureRoom::Instance->ReturnNormalRoom(); };
    Neighbours::isGardenOver = [] { return Garden().IsOpenTreasure && Garden().IsTreasureTimeEnd(); };
    constexpr auto isIn = [] { return Garden().IsInTreasureRoom; };
    Neighbours::isInGarden = isIn;
    // Not a plain read: asking inside the garden may draw the level, and save it.
    Neighbours::treasureLevel = [isIn] { return isIn() ? Garden().ReturnGiftLevel() : 0; };
    // Depends on having joined, not on being inside: after joining it gives the round from the
    // normal rooms too, where treasureRound gives 0.
    Neighbours::joinedTreasureRound = [] {
        const GiftBagModule& garden = Garden();
        return garden.IsOpenTreasure ? std::optional(garden.GiftLevel) : std::nullopt;
    };
    Neighbours::treasureRound = [isIn] { return isIn() ? Garden().GiftLevel : 0; };
}
