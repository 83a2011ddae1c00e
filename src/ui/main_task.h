// What opens by itself at home: results of the level, gifts, offers. Each task is registered by the room that knows it:
//     const RegisterMainTask sign({EMainTaskType::DailySign, IsSignOpen, [](const Action& done) { ... }});
#pragma once
#include <functional>
#include <string_view>
#include <vector>

#include "engine/base/delegate.h"

enum class EMainTaskType {
    None,
    Guide,
    DailySign,
    GameBack,
    TreasureGift,
    TreasureFinish,
    Collect,
    CollectPopStart,
    TreasureGameBack,
    NewcomeGift,
    VersionTip,
    VersionUpdateReward,
    PiggyBank,
    PiggyBankStart,
    PiggyNoShow,
    TurnTable,
    CakePage,
    LevelReady,
    Praise,
    MagicHat,
    MagicHatNoShow,
    BuyLife,
    Race,
    RaceNoShow,
    PromptView,
    RoleGuide,
    GoldPassPopStart,
    GoldPassRewards,
    ChristmasGift,
    NewYearGift,
    RaceRewards,
    AdConsent,
    ValentineGift,
    ReturnRewards,
    ATTConsent,
    NewcomeGiftFinal,
    DeepLink
};
std::string_view NameOf(EMainTaskType type);

struct MainTaskBase {
    EMainTaskType TaskType = EMainTaskType::None;
    std::function<bool()> IsEnable;  // asked once a visit, whatever the others answer
    // Shows it, with input on. The task completes when `done` is first called, or when its last copy is destroyed, so
    // a show that is cut short can't stall the queue.
    std::function<void(const Action& done)> Run;
    double DelayTime = 0.1;      // seconds until the next one begins
    std::string_view part = {};  // its name, where several rooms register for one kind
};

struct MainTaskFactory {
    // Never enabled if nobody registered the kind. Where several did, the enabled ones run side by side.
    static MainTaskBase Create(EMainTaskType type);
    static std::vector<MainTaskBase>& Registry();
};

struct RegisterMainTask {
    explicit RegisterMainTask(MainTaskBase task) { MainTaskFactory::Registry().push_back(std::move(task)); }
};
