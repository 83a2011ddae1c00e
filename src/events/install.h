// Entry points of the events, called by wiring.cpp at start-up, on scene changes and when a level starts or ends.
#pragma once
#include "engine/scene/routine.h"

class GameDataMgr;

void InstallCollect();
void InstallMagicHat();
void InstallRace();
void InstallTreasure();

void ChooseCollectItem(GameDataMgr& run);
void CountCollectWin(GameDataMgr& run);
void PrepareDailyPopups();
void PrepareRacerAvatars();
void PrepareLevelEndPictures();
void PrepareMagicHats();
void PrepareRace();
void FinishExpiredRace();
void CloseAbandonedRaceLevel();
void BeginRaceLevel(GameDataMgr& run);
void CountRaceWin(GameDataMgr& run);
void CountRaceLoss(GameDataMgr& run);
void BeginTreasureLevel(GameDataMgr& run);
void PayTreasureWin(GameDataMgr& run);
Routine LoadTreasureGarden();
void PrepareTreasureGarden();
