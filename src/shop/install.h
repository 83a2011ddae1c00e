// What wiring.cpp calls in this folder.
#pragma once

class GameDataMgr;

void InstallShop();

void OpenStore();
void PrepareShopItems();
void ArmCakePack(GameDataMgr& run);
void FillPiggyBank(GameDataMgr& run);
