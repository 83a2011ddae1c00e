// Time budgets: loading all records 5 ms, a save 0.2 ms of a frame, all tables 15 ms, a level 0.3 ms.
#include <benchmark/benchmark.h>

#include <filesystem>

#include "core/singleton.h"
#include "engine/base/log.h"
#include "engine/io/file_writer.h"
#include "engine/io/files.h"
#include "events/collect/collect_award_conf.h"
#include "events/magic_hat/joker_conf.h"
#include "events/race/race_conf.h"
#include "events/race/race_module.h"
#include "events/sign_in/sign_act_module.h"
#include "events/treasure/medal_conf.h"
#include "events/treasure/treasure_gift_conf.h"
#include "foundation/cache.h"
#include "foundation/saves/data_manager.h"
#include "foundation/saves/user_module.h"
#include "foundation/tables/config_mgr.h"
#include "foundation/tables/global_conf.h"
#include "foundation/tables/level_conf_mgr.h"
#include "home/room/area_conf.h"
#include "home/room/area_module.h"
#include "home/wardrobe/role_clothes_conf.h"
#include "inventory/prop_conf.h"
#include "inventory/prop_module.h"
#include "shop/piggy_bank_conf.h"
#include "shop/shop_conf.h"

namespace {

// A player who has played for years and owns everything.
class LongTimePlayer {
public:
    LongTimePlayer() {
        SetConsoleLevel(LogLevel::Error);
        std::filesystem::remove_all(_folder);
        ProgramFolders().documents = ProgramFolders().persistent = _folder;
        FreeSingletons();
        Cache = {};
        auto& user = User();
        for (int outfit = 3; outfit <= 14; outfit++) user.RoleClothesList.push_back(outfit);
        user.InActivitiesClotehsList = user.AlreadyShowRedClothesList = user.RoleClothesList;
        user.PlayerName = std::string(60, '%');
        for (const auto& [id, row] : ConfigMgr::Get<PropConf>().Rows()) Inventory().Add(id, 10);
        for (int task = 1; task <= 30; task++) AreaProgress().FinishTaskIds.push_back(task);
        SignIn().RefreshSignAward();
        Race().RaceRound.RacePlayers.resize(5);
        DataManager::Instance().Save();
        SaveWriter().Finish();
    }
    ~LongTimePlayer() {
        SaveWriter().Finish();
        FreeSingletons();
        std::filesystem::remove_all(_folder);
    }

private:
    const std::string _folder = std::filesystem::temp_directory_path() / "teacup-benchmark";
};

void LoadAllRecords(benchmark::State& state) {
    const LongTimePlayer player;
    for (auto _ : state) {
        DataManager::Instance().Init();
        state.PauseTiming();
        SaveWriter().Finish();
        state.ResumeTiming();
    }
}
BENCHMARK(LoadAllRecords)->Unit(benchmark::kMillisecond);

template <class Record>
void Save(benchmark::State& state) {
    const LongTimePlayer player;
    for (auto _ : state) DataManager::Get<Record>().Save();
}
BENCHMARK(Save<UserModule>)->Unit(benchmark::kMillisecond);
BENCHMARK(Save<PropModule>)->Unit(benchmark::kMillisecond);
BENCHMARK(Save<RaceModule>)->Unit(benchmark::kMillisecond);

template <class... Tables>
void LoadTables(benchmark::State& state) {
    const LongTimePlayer player;
    for (auto _ : state) {
        ConfigMgr::Free();
        (ConfigMgr::Get<Tables>(), ...);
    }
}
BENCHMARK(LoadTables<PropConf, GlobalConf, AreaConf, ShopConf, SignAwardConf, MedalConf, TreasureGiftConf,
                     CollectAwardConf, CollectDropConf, PiggyBankConf, JokerConf, RaceConf, RoleClothesConf>)
    ->Name("LoadAllTables")
    ->Unit(benchmark::kMillisecond);

void LoadLevel(benchmark::State& state) {
    for (auto _ : state) benchmark::DoNotOptimize(LevelConfMgr::LoadFile(int(state.range())));
}
BENCHMARK(LoadLevel)->Arg(1)->Arg(100)->Arg(200)->Unit(benchmark::kMillisecond);  // the last is the largest

}  // namespace
