// The garden's steps when a level starts or is won and when the home loads, and its answers to lower layers.
#include "events/install.h"

#include "assets/main_object_loader.h"
#include "events/treasure/gift_bag_module.h"
#include "events/treasure/treasure_helper.h"
#include "events/treasure/treasure_room.h"
#include "foundation/neighbours.h"
#include "foundation/saves/data_manager.h"
#include "inventory/prop_module.h"
#include "level/run/game_data_mgr.h"

void BeginTreasureLevel(GameDataMgr& run) {
    GiftBagModule& garden = GiftBagModule::Get();
    if (!garden.IsInTreasureRoom) return;
    run.Report.JoinNum = garden.JoinNum;
    run.Report.RoundId = garden.GiftLevel;
    if (run.HasAdProp()) return;
    garden.SetOldProgress(garden.GetKeyProgress());
    DataManager::Runtime().ClaerRunMedalInBtn();
}

void PayTreasureWin(GameDataMgr& run) {
    if (!GiftBagModule::Get().IsInTreasureRoom) return;
    GiftBagModule::Get().AddGiftLevel();
    const int count = run.IsDoubleReward() ? 2 : 1;
    Inventory().AddMedal(count);
    Inventory().Add(PropID::GiftKey, count);
    DataManager::Runtime().SetDoubleTreasure(run.IsDoubleReward());
}

Routine LoadTreasureGarden() {
    if (!TreasureHelper::JudgeInitInTreasure()) co_return PrepareTreasureGarden();  // in the background
    const std::vector<std::string> keys = {MainObjectLoader::Garden};
    co_await MainObjectLoader::Instance().WaitLoadGroup(keys);
}

void PrepareTreasureGarden() {
    if (GiftBagModule::Get().IsOpenTreasure || TreasureHelper::JudgeOpenTreasure()) TreasureHelper::PrepareRes();
}

void InstallTreasure() {
    AskNeighbours().returnToRoom = [] { TreasureRoom::Instance->ReturnNormalRoom(); };
    constexpr auto isIn = [] { return GiftBagModule::Get().IsInTreasureRoom; };
    AskNeighbours().isInGarden = isIn;
    AskNeighbours().treasureLevel = [isIn] { return isIn() ? GiftBagModule::Get().ReturnGiftLevel() : 0; };
    AskNeighbours().joinedTreasureRound = [] {
        const GiftBagModule& garden = GiftBagModule::Get();
        return garden.IsOpenTreasure ? std::optional(garden.GiftLevel) : std::nullopt;
    };
    AskNeighbours().treasureRound = [isIn] { return isIn() ? GiftBagModule::Get().GiftLevel : 0; };
}
