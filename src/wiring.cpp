// Installs the layers' callbacks (foundation/neighbours.h) and lists the steps of each phase in order.
#include "wiring.h"

#include "assets/install.h"
#include "board/install.h"
#include "devtools/install.h"
#include "engine/base/log.h"
#include "events/install.h"
#include "events/treasure/treasure_helper.h"
#include "foundation/analytics/ab_test_controller.h"
#include "foundation/app_life_cycle.h"
#include "foundation/cache.h"
#include "foundation/install.h"
#include "foundation/neighbours.h"
#include "home/install.h"
#include "level/install.h"
#include "level/run/game_data_mgr.h"
#include "rewards/install.h"
#include "scenes/install.h"
#include "services/install.h"
#include "shooting/install.h"
#include "shop/install.h"
#include "tutorial/install.h"

namespace {

void InstallCallbacks() {
    InstallAssets();
    InstallServices();
    InstallRewards();
    InstallShooting();
    InstallLevel();
    InstallHome();
    InstallTutorial();
    InstallShop();
    InstallMagicHat();
    InstallRace();
    InstallCollect();
    InstallTreasure();
    for (const std::string& name : Neighbours::Unassigned()) LogError("Neighbours::{} is not assigned", name);
}

// The controllers that listen for the whole session. The others are created on first use.
namespace ControllerManager {

void Init() {
    ABTestController::Instance().Init();
    WatchAreaUnlocks();
}

}  // namespace ControllerManager

// On the way back from a level. After launch, the home prepares these itself once it has started.
void PrepareHomeAgain() {
    if (Cache.IsFirstOpen) return;
    PrepareTreasureGarden();
    PrepareMagicHats();
    PrepareWardrobe();
}

Routine LoadRoomUnlessInGarden() {
    if (!TreasureHelper::JudgeInitInTreasure()) co_await LoadCurrentRoom();
}

void ListAppSteps() {
    using AppLifeCycle::LoadSteps, AppLifeCycle::Steps;

    Steps(AppPhase::SplashStart) = {
        StartRunLog,  // first, so that it records every log line
        StartMemoryLog, ListenForAudioSettings, ReportAppLaunch, FetchRemoteConfig, ReadLaunchLink,
    };
    Steps(AppPhase::OnDataReadyOK) = {
        ControllerManager::Init,  // before the version change is announced
        MigratePlayerVersion,     // the steps after it read the flags that it sets
        VerifyHomeGuide,         CloseAbandonedRaceLevel, ListenForDeepLinks, OpenStore,
    };

    Steps(AppPhase::ToHome) = {LoadNextLevelFile, LoadRoomBackground, PrepareHomeAgain};
    LoadSteps(SceneType::Main) = {LoadRoomUnlessInGarden, LoadMainView, LoadWornOutfit, LoadTreasureGarden};
    Steps(AppPhase::EnterHomepage) = {
        FinishExpiredRace, StartHomeAudio, RaiseCurtain, SetHomeBackKey, ShowGmButton, PreloadWebps, PrepareAds,
    };
    Steps(AppPhase::ReadyLeaveHomepage) = {RecycleCurrentRoom, ReleaseMainView, ReleaseRoomThumbnails, ReleaseWardrobe};

    LoadSteps(SceneType::Game) = {DimRoomForLevel, LoadBallViews, LoadLevelGuide};
    Steps(AppPhase::EnterGame) = {LoadLevelSounds, RaiseCurtain, SetLevelBackKey, PrepareLevelEndPictures};
    Steps(AppPhase::ReadyLeaveGame) = {AnnounceLeavingLevel};

    Steps(AppPhase::TryPrepareBaseRes) = {
        MakeAudioPlayers,  // loads finish in this order, so what is needed soonest comes first
        PrepareOuterPages,  PrepareHomeGuide, PrepareLevelsReady,  PrepareCurtain,
        PrepareWardrobe,    PrepareMagicHats, PrepareRace,         PrepareTreasureGarden,
        PrepareDailyPopups, PrepareShopItems, PrepareRacerAvatars,
    };
}

void ListRunSteps() {
    GameDataMgr::Steps(RunPhase::Ready) = {ChooseCollectItem, BeginTreasureLevel};
    GameDataMgr::Steps(RunPhase::Play) = {BeginRaceLevel};
    GameDataMgr::Steps(RunPhase::Won) = {
        AdvanceHomeGuide, CountCollectWin, PayTreasureWin, ArmCakePack, FillPiggyBank,
    };
    GameDataMgr::Steps(RunPhase::WinReported) = {CountRaceWin};
    GameDataMgr::Steps(RunPhase::Lost) = {CountRaceLoss};
}

}  // namespace

void InstallGame() {
    InstallCallbacks();
    ListConfigTables();
    ListAppSteps();
    ListRunSteps();
}
