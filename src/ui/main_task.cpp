#include "ui/main_task.h"

#include <memory>
#include <set>

std::string_view NameOf(EMainTaskType type) {
    constexpr std::string_view Names[] = {
        "None",        "Guide",           "DailySign",        "GameBack",        "TreasureGift",  "TreasureFinish",
        "Collect",     "CollectPopStart", "TreasureGameBack", "NewcomeGift",     "VersionTip",    "VersionUpdateReward",
        "PiggyBank",   "PiggyBankStart",  "PiggyNoShow",      "TurnTable",       "CakePage",      "LevelReady",
        "Praise",      "MagicHat",        "MagicHatNoShow",   "BuyLife",         "Race",          "RaceNoShow",
        "PromptView",  "RoleGuide",       "GoldPassPopStart", "GoldPassRewards", "ChristmasGift", "NewYearGift",
        "RaceRewards", "AdConsent",       "ValentineGift",    "ReturnRewards",   "ATTConsent",    "NewcomeGiftFinal",
        "DeepLink"};
    static_assert(std::size(Names) == size_t(EMainTaskType::DeepLink) + 1);
    return Names[size_t(type)];
}

std::vector<MainTaskBase>& MainTaskFactory::Registry() {
    static std::vector<MainTaskBase> all;
    return all;
}

MainTaskBase MainTaskFactory::Create(EMainTaskType type) {
    const auto parts = std::make_shared<std::vector<MainTaskBase>>();
    for (const MainTaskBase& task : Registry()) {
        if (task.TaskType == type) parts->push_back(task);
    }
    if (parts->size() == 1) return parts->front();
    const auto isEnable = [parts] {
        std::erase_if(*parts, [](const MainTaskBase& part) { return !part.IsEnable(); });
        return !parts->empty();
    };
    const auto run = [parts](const Action& done) {
        const auto ended = std::make_shared<std::set<size_t>>();
        for (size_t i = 0, count = parts->size(); i < count; i++) {
            (*parts)[i].Run([ended, i, count, done] {
                ended->insert(i);
                if (ended->size() == count) done();
            });
        }
    };
    return {type, isEnable, run};
}
