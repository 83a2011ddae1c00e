// Home tasks: things that open automatically at home (level results, gifts, offers). Each feature registers its own:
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
    std::function<bool()> IsEnable;  // evaluated once per home visit, before any task runs
    // Runs the task, with input enabled. It completes when `done` is first called or its last copy is destroyed, so an
    // interrupted animation can't stall the queue.
    std::function<void(const Action& done)> Run;
    double DelayTime = 0.1;      // seconds until the next one begins
    std::string_view part = {};  // its name, if several features register the same type
};

struct MainTaskFactory {
    // An unregistered type is never enabled. If several tasks share the type, the enabled ones run concurrently.
    static MainTaskBase Create(EMainTaskType type);
    static std::vector<MainTaskBase>& Registry();
};

struct RegisterMainTask {
    explicit RegisterMainTask(MainTaskBase task) { MainTaskFactory::Registry().push_back(std::move(task)); }
};
